// A fighter's file:
//
//     <general attack="1" move_offset="20" skill_show="true" show_bk_type="…" yi_fu_type="…" wu_qi_type="…">
//       <await><frame value="NAME.png" time="0.12"/>…</await>  and the other lists of `kLists`
//       <commonattack main="2"><his frames/><frames on the target/></commonattack>
//       <technicalattack main="3"><his frames/><frames on the target power="1"/></technicalattack>

#include "engine/io/Files.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/XmlUtils.h"

namespace {

constexpr float kIdleFrameSeconds = 0.12f;

/// A list that stands in for another comes before it.
constexpr struct {
    WAR_ACTION_EVENT code;
    const char* element;
    WAR_ACTION_EVENT standIn{};  // for an empty one
    float frameSeconds = kWarFrameSeconds;
} kLists[] = {
    {WAR_EVENT_AWAIT, "await", {}, kIdleFrameSeconds},
    {WAR_EVENT_RECIEVE_HIT, "underfire"},
    {WAR_EVENT_MOVE, "move", WAR_EVENT_AWAIT},
    {WAR_EVENT_MOVE_BACK, "back", WAR_EVENT_MOVE},
    {WAR_EVENT_EMBATTLE, "buzhen", WAR_EVENT_AWAIT},
    {WAR_EVENT_THROW, "paoshewu_pu"},
    {WAR_EVENT_TEK_THROW, "paoshewu_ji"},
    {WAR_EVENT_ADD_BUFF, "xuli", WAR_EVENT_EMBATTLE},
    {WAR_EVENT_JNDJ, "jndj", WAR_EVENT_AWAIT, kIdleFrameSeconds},
    {WAR_EVENT_JIAN_YI, "jian_yi", WAR_EVENT_AWAIT},
    {WAR_EVENT_TEK_RECIEVE_HIT, "jnsj", WAR_EVENT_RECIEVE_HIT},
};

FrameList GetXMLConfigInfo(XmlRow list, float usualSeconds = kWarFrameSeconds) {
    FrameList frames;
    for (XmlRow frame : list) {
        const float seconds = frame.decimal("time");
        // A time that reads as 0 gives way to the list's usual one, so an idle frame without a
        // time lasts 0.12 seconds.
        frames.push_back({frame.text("value"), seconds == 0 ? usualSeconds : seconds});
    }
    return frames;
}

/// The seconds of the frames up to an index, that one included.
float secondsThrough(const FrameList& frames, int last) {
    // The second bound lets callers pass the frame count, or more, to get the whole length. Three
    // frames of 0.1 seconds give 0.2 for index 1 and 0.3 for index 3; a negative index gives 0.
    float seconds = 0;
    for (int i = 0; i <= last && i < std::ssize(frames); ++i) seconds += frames[i].time;
    return seconds;
}

}  // namespace

// False means that the file was empty or didn't parse, and then no field has been touched.
bool GeneralWarSprite::readFile() {
    const auto bytes = engine::Files::instance().readData(resName + ".xml");
    XmlUtils file;
    if (bytes.empty() || !file.parseXml({reinterpret_cast<const char*>(bytes.data()), bytes.size()})) return false;

    const XmlRow root = file.root();
    isFaraway_ = root.text("attack") == "1";
    moveOffset = root.number("move_offset");
    skillShow = root.flag("skill_show");
    // Only the special tip builds a picture name from this, and it is shown only with `skillShow`.
    if (skillShow) showBkType = root.text("show_bk_type");
    armourType_ = root.has("yi_fu_type") ? root.text("yi_fu_type") : "bu_jia";
    weaponType_ = root.has("wu_qi_type") ? root.text("wu_qi_type") : "dao";

    for (const auto& [code, element, standIn, frameSeconds] : kLists) {
        FrameList& list = frames_[code] = GetXMLConfigInfo(root.child(element), frameSeconds);
        if (list.empty() && standIn) list = frames_[standIn];
    }
    GetAtkConfigInfo(root.child("commonattack"));
    GetTecAtkConfigInfo(root.child("technicalattack"));
    return true;
}

// The two lists are found by position, not by element name: first his own frames, then those on
// the target.
void GeneralWarSprite::GetAtkConfigInfo(XmlRow attack) {
    const FrameList& frames = frames_[WAR_EVENT_ATTACK] = GetXMLConfigInfo(attack.child());
    frames_[WAR_EVENT_ATTACK_2] = GetXMLConfigInfo(attack.child().next());
    const int count = std::ssize(frames), main = attack.number("main");
    attackTime.commonMainFrame = main < 1 ? count : main;
    // The main frame is used as an index that counts too. With five frames of 0.1 seconds,
    // main="2" gives 0.3 of 0.5 seconds, and main="0" makes the main frame 5 and the time the full
    // 0.5.
    attackTime.commonTimeToMain = secondsThrough(frames, attackTime.commonMainFrame);
    attackTime.commonTotalTime = secondsThrough(frames, count);
}

void GeneralWarSprite::GetTecAtkConfigInfo(XmlRow attack) {
    const FrameList& frames = frames_[WAR_EVENT_TEK_ATTACK] = GetXMLConfigInfo(attack.child());
    tecHitFrames_ = GetXMLConfigInfo(attack.child().next());
    // The power stands on the second list itself, not on the attack element around it.
    powerLevel = attack.child().next().number("power");
    const int count = std::ssize(frames), main = attack.number("main");
    attackTime.tecMainFrame = main < 1 ? count : main;
    // This takes the number from the file, not `tecMainFrame`. With five frames of 0.1 seconds and
    // main="0" the main frame becomes 5, but the time covers just the first frame, 0.1.
    attackTime.tecTimeToMain = secondsThrough(frames, main);  // as written, unlike the ordinary blow's
    attackTime.tecTotalTime = secondsThrough(frames, count);
}

// A guard has no list of his own in the file; he shows the frames of being hit.
const FrameList* GeneralWarSprite::GetAcionXmlConfig(WAR_ACTION_EVENT code) const {
    return findKey(frames_, code == WAR_EVENT_PROTECT ? WAR_EVENT_RECIEVE_HIT : code);
}

// A divisor of 2 hands on half the unit time. It must not be 0.
ActionRef GeneralWarSprite::getVecAction(const FrameList& frames, float divisor) {
    return WarGloableFun::CreateActionWithActionUinit(frames, unitTime() / divisor);
}
