#pragma once

#include "net/Message.h"

/// Target for replies that need no handling but a word to the player when the server refused.
///     service->embattleSetting(cells, em_attack, {CBFun::getInstance(), &CBFun::NetCB_Fun});
class CBFun : public engine::Object {
public:
    static CBFun* getInstance();
    void NetCB_Fun(engine::Node*, const FullMessage& reply);
};
