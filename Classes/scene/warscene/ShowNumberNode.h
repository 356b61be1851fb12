#pragma once

#include "engine/node/Layer.h"

/// The looks of a number.
enum WAR_BLOOD_TYPE {
    WAR_BLOOD_WHITE = 0,   // with a minus
    WAR_BLOOD_YELLOW = 1,  // with a minus
    WAR_BLOOD_GREEN = 2,   // with a plus
};

/// A number made of pictures: damage, healing, money won. Who shows it moves and removes it.
class ShowNumberNode : public engine::Layer {
public:
    /// The sign depends on the look only, never on the number.
    static engine::Ref<ShowNumberNode> CreateShowNumberNode(int value, WAR_BLOOD_TYPE look, bool withSign);
};
