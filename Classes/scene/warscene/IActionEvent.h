#pragma once

#include <variant>
#include <vector>

#include "engine/action/Actions.h"
#include "scene/warscene/WarTypes.h"

namespace act = engine::act;
using Fighters = std::vector<GeneralWarSprite*>;
using ActionRef = engine::Ref<engine::Action>;

/// What comes with an event:
///
///     bool       EMBATTLE: play at once.  Moves, throws, hits and PROTECT: it belongs to a skill attack
///     int        SHANG_ZHEN: the HP he enters with
///     DO_SETTLE  UPDATE, MODIFY_BUFF, BLOOD
///     ActionRef  PLAY_ACTION: the effect
using EventData = std::variant<std::monostate, bool, int, DO_SETTLE, ActionRef>;

/// The data of that type; false, 0, an empty record or null when the event came without.
template <class T>
T dataAs(const EventData& data) {
    const T* value = std::get_if<T>(&data);
    return value ? *value : T{};
}

/// The first of a list, null for an empty one.
inline GeneralWarSprite* firstOf(const Fighters& fighters) { return fighters.empty() ? nullptr : fighters.front(); }

/// Turns events of the battle into actions. A fighter has one handler for each event: that of his general, else that of
/// his skill, else the generic one (`EventCreators.cpp`). It is his child, and may keep what it must remember of him.
///
/// A handler builds, the playback runs. All actions of a record are built before the first one plays, so what has to
/// be up to date is read in a call-back. Each action leads to exactly one `GeneralWarSprite::playNext()`, also at unit
/// time 0 and without pictures: one too few hangs the battle, one too many plays two steps at once.
///
/// The generic handlers (`event/GenericEvents.h`) keep nothing, and their actions never call back into them. So a
/// handler of one general or skill passes on what it doesn't change, and wraps what it adds to:
///
///     class ActionEventSkillRoarImp : public IActionEvent {
///     public:
///         static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillRoarImp>(); }
///         ActionEventSkillRoarImp() : IActionEvent({WAR_EVENT_TEK_ATTACK}) {}
///         ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
///                                  const EventData& data) override {
///             return withSound("jn_roar.mp3", genericAction(code, attackers, defenders, data));
///         }
///     };
///
/// For one that changes a step in the middle, the generic handlers offer their pieces.
class IActionEvent : public engine::Node {
public:
    /// The action for an event, not running yet. Null when there is nothing to wait for: the event shows nothing, the
    /// handler has started it by itself, or a fighter that it needs is missing from the lists.
    ///
    /// Who moves, strikes or throws is the first attacker; who is struck is the first defender.
    virtual ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                                     const EventData& data) = 0;
    void GetEventTypeVec(std::vector<WAR_ACTION_EVENT>& out) const { out = codes; }

    /// The events it claims. Generic handlers claim none: they get what is left.
    const std::vector<WAR_ACTION_EVENT> codes;

protected:
    explicit IActionEvent(std::vector<WAR_ACTION_EVENT> claimed = {}) : codes(std::move(claimed)) {}
};

/// What a fighter is made from.
struct GeneralCreateParam {
    std::string resCode;  // names his sheets and his file
    int skillCode = 0;
    int slot = kNoSlot;
    float scale = 0;                         // of his body; 0 is the usual 1.5
    engine::Ref<IActionEvent> generalEvent;  // the handlers of his own, or null
    engine::Ref<IActionEvent> skillEvent;
};
