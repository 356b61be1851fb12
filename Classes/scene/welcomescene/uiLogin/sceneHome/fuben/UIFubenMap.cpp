/*
 * Draws one chapter of the dungeon map and books the result of a fight that was started from it.
 * initJson loads the chapter's layout, addSection plants the flags, and updateChapter works out
 * from the stars which flags, flame and buttons show. A tapped flag opens UIFubenSub on the
 * stage's record in the shared chapter table, and lessenMilitary later writes stars, attacks and
 * orders for that same stage. attacked_ links the tap with the later result, while UIFubenSub's
 * static mark tells whether the fight began here. A first win is stored for the role until
 * answerFirstWin takes it and opens the next chapter or a guide lesson.
 */
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"

#include <algorithm>
#include <cstdlib>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/UserData.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/MonsterCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/fuben/Chapters.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::ImageView;
using engine::Ref;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kFlameTag = 102;
constexpr int kBossAttacks = 3;
constexpr int kMapPieces = 4;
constexpr const char* kFirstWin = "first_win";  // a value of the role on this device

// Chapters count from 0 but their files from 1, so chapter 0 loads fuben_chapter1.csb.
std::string layoutOf(int chapter) { return strFormat("fuben_chapter%d.csb", chapter + 1); }

/// How often a stage may be attacked tells who holds it.
const char* flagPicture(int attacksADay) {
    // The match is exact: 3 gives the boss, 5 or 10 the second picture, and any other number the
    // third.
    if (attacksADay == kBossAttacks) return "v1_fubenditu_boss.png";
    return attacksADay == 5 || attacksADay == 10 ? "v1_fubenditu_jiangjun.png" : "v1_fubenditu_xiaobing.png";
}

void initStar(ImageView* star, bool earned) {
    star->setPicture(earned ? "v1_fubenditu_xiaoxingxing_liang.png" : "v1_fubenditu_xiaoxingxing_an.png");
}

// A first win is kept until the map has answered it: before that the player may fight again or close the program.

void rememberFirstWin(int stageCode) {
    // There is one value for each role, so a second first win that comes before the answer
    // replaces the earlier one.
    UserData::shareUserData()->setUserData(GlobalFunction::getStringByZoneAndRoleId().c_str(), kFirstWin, stageCode);
}

/// The stage's code, or 0.
int takeFirstWin() {
    const std::string lord = GlobalFunction::getStringByZoneAndRoleId();
    const int won = UserData::shareUserData()->intUserData(lord.c_str(), kFirstWin, 0);
    // Clearing the value as it is read makes the answer happen once, however many callers ask.
    if (won != 0) UserData::shareUserData()->setUserData(lord.c_str(), kFirstWin, 0);
    return won;
}

// Collects frames numbered from 1 and stops at the first number the sheet lacks, so the animation
// may grow without a change here. With no frame at all it is empty, which updateLastChapterStd
// tests for.
engine::Animation loadFlame() {
    engine::FrameCache& frames = engine::FrameCache::instance();
    frames.addSheet("chp_fightting_std.plist");
    engine::Animation flame;
    for (int i = 1; const auto frame = frames.frame(strFormat("CHP_FIGHTTING_STD0%d.png", i)); ++i) {
        flame.frames.push_back({frame, 0.1f});
    }
    return flame;
}

}  // namespace

Ref<UIFubenMap> UIFubenMap::create(UIFuben* window) { return built(&UIFubenMap::init, window); }

bool UIFubenMap::init(UIFuben* window) {
    window_ = window;
    // The mark is static and would otherwise carry over from an earlier map.
    isFirstAttack_ = false;
    flameFrames_ = loadFlame();
    engine::Notifications& notifications = engine::Notifications::instance();
    notifications.observe(this, &UIFubenMap::lessenMilitary, news::kStageFought);
    notifications.observe(this, &UIFubenMap::closeFireScreenNotification, news::kExitWar);
    return true;
}

// The glow references and the mark of a started fight are static in UIFubenSub and outlive this
// map, so they are reset with it.
UIFubenMap::~UIFubenMap() { UIFubenSub::resetUIFubenSub(); }

// --- What the table says ---

int UIFubenMap::getLastMapIndex() {
    const int chapter = UIFuben::findLastChapter();
    return isChapterCleared(chapter) ? 0 : chapter;
}

int UIFubenMap::getChapterStarNum(int chapter) {
    if (!engine::expect(chapter >= 0 && chapter < chapterCount(), "UIFubenMap::getChapterStarNum",
                        "out of chapter_vec range!"))
        return 0;
    int stars = 0;
    // The table nests stages in groups, so a chapter's sum has to run through both levels.
    for (const PointInfo& group : (*ChaptersInfoUtils::shareInstance()->getData())[chapter].points) {
        for (const SectionsInfo& stage : group.sections) stars += stage.stars;
    }
    return stars;
}

int UIFubenMap::getCanAttackNum(int stageCode, bool* threeStars) {
    constexpr const char* kName = "UIFubenMap::getCanAttackNum";
    *threeStars = false;
    // The chapter starts at -1, so a code that leaves it untouched fails the range check below and
    // yields 0 attacks.
    int chapter = -1, group = 0, section = 0;
    ChaptersInfoUtils::changeSecToIndex(stageCode, chapter, group, section);
    if (!engine::expect(chapter >= 0 && chapter < chapterCount(), kName, "out of vec_chapter range!")) return 0;
    const auto stages = stagesOf(chapter);
    if (!engine::expect(section >= 0 && section < std::ssize(stages), kName, "out of sectionInfoVec range!")) return 0;
    *threeStars = stages[section].stars >= 3;
    return stages[section].attacksLeft;
}

int UIFubenMap::getOneKeyClearFubenNum(int stageCode, bool& threeStars, int& attacksLeft, int& tickets, int& orders) {
    attacksLeft = getCanAttackNum(stageCode, &threeStars);
    tickets = game()->getPropCnt(kSweepTicket);
    orders = role()->getMilitary();
    const int cost = ChaptersInfoUtils::shareInstance()->getSpecJunling(stageCode);
    // The scarcest of the three decides: with 3 attacks, 10 tickets and 25 orders at a cost of 10,
    // 25 / 10 gives 2 sweeps. A cost of 0 would divide by zero, so the attacks stand in for the
    // orders then.
    return std::min({attacksLeft, tickets, cost > 0 ? orders / cost : attacksLeft});
}

// --- Showing a chapter ---

void UIFubenMap::initJson(int chapter) {
    // The glow hangs on a flag of the layout that is about to be replaced.
    UIFubenSub::endSelectFlagAction();
    // A chapter with no stages or no layout file ends here, before layout_, chapter_ or flags_
    // change. answerFirstWin relies on this when it asks for the chapter after the last.
    if (stagesOf(chapter).empty() || !engine::Files::instance().exists(layoutOf(chapter))) return;
    const Ref<Widget> layout = engine::loadLayout(layoutOf(chapter));
    if (!layout) return;
    // The old layout goes only after the new one has loaded, so a failed load keeps the former map
    // on screen.
    removeChild(layout_);
    layout_ = layout;
    road_ = layout->find<engine::ScrollView>("passLayer");
    chapter_ = chapter;
    // Until a flag is tapped, the chapter's latest stage counts as the chosen one.
    attacked_ = UIFuben::findLastSection(chapter);
    // The order matters: addSection reads layout_ and chapter_, updateChapter needs the flags, and
    // scrollTo needs the reached_ that updateChapter sets.
    addSection();
    addChild(layout);
    updateChapter();
    scrollTo(reached_);
    setChapterTitle();
}

void UIFubenMap::addSection() {
    // The entries point into the previous layout. Emptied first, the list also makes flagOf answer
    // null if the model below fails to load.
    flags_.clear();
    const Ref<Widget> model = engine::loadLayout("fuben_passFlag.csb");
    if (!model) return;
    for (int i = 0; i < std::ssize(stagesOf(chapter_)); ++i) {
        const auto place = layout_->find<Widget>(strFormat("pass%d", i + 1));
        // Stopping at the first missing place keeps the index in flags_ equal to the stage's
        // index, though the list may then be shorter than the chapter.
        if (!place) break;
        const Ref<Widget> widget = model->clone();
        place->addChild(widget);
        // The label called "fightable" serves as the number, which initSection fills in.
        PassFlgInfo info{place, widget, widget->find<ImageView>("flag"), widget->find<Text>("fightable")};
        for (int star = 0; star < 3; ++star) info.stars[star] = widget->find<ImageView>(strFormat("star%d", star + 1));
        TextEffect::enableShadowText(info.number, TextEffect::kMedium, {0, 0, 0}, {0, -2});
        info.flag->setTouchEnabled(true);
        info.flag->onTouch(this, &UIFubenMap::clickFlag);
        // The tag carries the stage's index to clickFlag.
        info.flag->setTag(i);
        flags_.push_back(info);
    }
}

/// Everything that depends on the stars.
void UIFubenMap::updateChapter() {
    // This comes first, because initSection hides the flags beyond reached_ and the flame is put
    // on that stage.
    reached_ = UIFuben::findLastSection(chapter_);
    for (int i = 0; i < std::ssize(flags_); ++i) initSection(i);
    updateLastChapterStd();
    setPreNextBtn();
    window_->setChallengeStarCount(getChapterStarNum());
    window_->updateStarBox();
}

void UIFubenMap::initSection(int section) {
    const SectionsInfo& stage = stagesOf(chapter_)[section];
    const PassFlgInfo& info = flags_[section];
    info.flag->setPicture(flagPicture(stage.attackMax));
    if (stage.attackMax == kBossAttacks && info.stars[0]) {
        info.stars[0]->setPosition(info.stars[0]->parent()->position() - engine::Vec2{0, 20});
    }
    // Both numbers are shown from 1: chapter 0, stage 2 reads "1-3".
    info.number->setText(strFormat("%d-%d", chapter_ + 1, section + 1));
    // The stars light up from the left: 2 earned stars light indexes 0 and 1 and leave 2 dark.
    for (int star = 0; star < 3; ++star) initStar(&*info.stars[star], star < stage.stars);
    info.widget->setVisible(section <= reached_);
}

void UIFubenMap::updateLastChapterStd() {
    // The old flame goes before the checks, so a chapter that has just been cleared ends up
    // without one. The reference is weak because the flame may already have gone with its flag.
    if (flame_) flame_->remove();
    if (!layout_ || isChapterCleared(chapter_)) return;
    // The layout may offer fewer places than the table has stages; then there is no flag here, the
    // message asks to compare the two, and no flame is shown.
    const PassFlgInfo* next = flagOf(reached_);
    if (!engine::expect(next, "UIFubenMap::updateLastChapterStd",
                        "请检查fuben.csb中的旗帜数量是否和配置文件中的当前关卡数量一致!"))
        return;
    if (flameFrames_.empty()) return;
    const auto flame = engine::Sprite::create(flameFrames_.frames.front().frame.get());
    flame->setAnchor({0.5f, 0.6f});
    flame->setPosition(next->flag->size().width / 2, next->flag->size().height / 2);
    flame->setScale(0.8f);
    flame->run(engine::act::forever(engine::act::animate(flameFrames_)));
    // As a child of the flag, the flame scrolls with it and needs no position of its own on the
    // road.
    next->flag->addChild(flame, 0, kFlameTag);
    flame_ = flame;
}

void UIFubenMap::setChapterTitle() {
    const auto title = window_->find<Text>("chapterName");
    TextEffect::textAddStroke(title, {44, 16, 7}, TextEffect::kBold, 2);
    title->setText((*ChaptersInfoUtils::shareInstance()->getData())[chapter_].title);
    updateJunlingNum();
}

void UIFubenMap::setPreNextBtn() {
    window_->find("btnPrev")->setVisible(chapter_ > 0);
    // The way forward needs a cleared chapter and an existing layout for the next one.
    window_->find("btnNext")->setVisible(isChapterCleared(chapter_) &&
                                         engine::Files::instance().exists(layoutOf(chapter_ + 1)));
    // Loads the pictures of the neighbours that can be reached, so that turning the page need not
    // wait for them. From chapter 1, the previous one means chapter_map_1_1.jpg to
    // chapter_map_1_4.jpg and the next one chapter_map_3_1.jpg onwards.
    for (const auto& [button, chapter] : {std::pair{"btnPrev", chapter_ - 1}, {"btnNext", chapter_ + 1}}) {
        for (int i = 0; i < kMapPieces && window_->find(button)->isVisible(); ++i) {
            const std::string piece = strFormat("chapter_map_%d_%d.jpg", chapter + 1, i + 1);
            engine::TextureCache::instance().loadInBackground(piece, {});
        }
    }
}

void UIFubenMap::updateJunlingNum() {
    const auto label = window_->find<Text>("junlinNum");
    const int orders = role()->getMilitary();
    if (orders <= 0) {
        label->setText(GlobalFunction::formatTime(role()->military_time));
    } else if (std::exchange(shownOrders_, orders) != orders) {
        label->setText(strFormat("%d/%d", orders, role()->military_max));
    }
    // Not while the battle's scene is still running: the notice would go with it.
    if (wonStage_ != 0 && isEntered()) UnLock::checkPassFuben(std::exchange(wonStage_, 0));
}

void UIFubenMap::onEnter() {
    Widget::onEnter();
    every(this, &UIFubenMap::updateJunlingNum, 1);
    updateJunlingNum();  // a notice that comes later would take the press meant for the guide below it
    // The exchange uses up the mark: openSection has already scrolled and placed a pointer, and
    // the scrolling below would move the flag away from it. The next entry behaves normally again.
    if (std::exchange(pointedAt_, false) || !layout_) return;
    // After a fight begun here the view returns to the fought stage and its glow; any other entry
    // shows the newest stage and drops the glow.
    if (UIFubenSub::isEnterWithClick()) {
        scrollTo(attacked_);
        UIFubenSub::resumeSelectFlagAction();
    } else {
        updateChapter();
        scrollTo(reached_);
        UIFubenSub::endSelectFlagAction();
    }
}

// --- Flags ---

const UIFubenMap::PassFlgInfo* UIFubenMap::flagOf(int section) const {
    return section >= 0 && section < std::ssize(flags_) ? &flags_[section] : nullptr;
}

void UIFubenMap::scrollTo(int section) {
    if (const PassFlgInfo* info = flagOf(section)) GlobalFunction::scrollToCenter(road_, info->place);
}

void UIFubenMap::clickFlag(Widget* flag, engine::TouchCode code) {
    if (!GlobalFunction::isTouchEnded(flag, code, 1.1f) || flag->tag() > reached_) return;
    // This must run before attacked_ changes, or the glow on the earlier flag would no longer be
    // found.
    if (const PassFlgInfo* previous = flagOf(attacked_)) UIFubenSub::endSelectFlagAction(previous->flag);
    attacked_ = flag->tag();
    // A reference into the chapter table, not a copy: the window keeps its address, and
    // lessenMilitary later changes the same record.
    SectionsInfo& stage = stagesOf(chapter_)[attacked_];
    // Noted before the fight, since a win raises the stars and the question could not be answered
    // afterwards.
    isFirstAttack_ = stage.stars == 0;
    const auto popup = UIFubenSub::create(&stage);
    if (!popup) return;
    if (stage.stars > 0) UIFubenSub::runSelectFlagAction(flag);
    window_->layoutRoot()->addChild(popup, 2);
    popup->openModelLayer();
}

void UIFubenMap::openSection(int section) {
    const PassFlgInfo* info = flagOf(section);
    if (!info) return engine::log("is a error section_index %d", section);
    pointedAt_ = true;
    scrollTo(section);
    // The guide's tap goes through the same handler as the flag's own, so both open the stage
    // alike.
    const Widget::TouchHandler tap{this, &UIFubenMap::clickFlag};
    if (NewGuideLayer::isThisStep(kGuideFirstFlag)) {
        NewGuideLayer::pointAt(info->flag, "UIFubenMap", tap);
    } else if (const auto pointer = NewGuideLayer::showGuidLayer("UIFubenMap", this, tap, {}, false)) {
        pointer->setRootTouchEnabled(false);
        pointer->setPos(info->flag);
    }
}

// --- After a fight ---

void UIFubenMap::lessenMilitary(const engine::Payload& payload) {
    // Fights that were not started at the stage window must not change the stage tapped last.
    if (!UIFubenSub::isEnterWithClick() || !flagOf(attacked_)) return;
    SectionsInfo& stage = stagesOf(chapter_)[attacked_];
    // Text that does not begin with a number gives 0 and so counts as a defeat.
    const int stars = std::atoi(payload.text().c_str());
    if (stars < 1) {
        PlatFormDataWatch::fail(stage.name, "");
    } else {
        PlatFormDataWatch::complete(stage.name);
        // The test has to precede the new stars below, after which no win would look like the
        // first.
        if (stage.stars == 0) rememberFirstWin(stage.code);
        stage.attacksLeft = std::max(stage.attacksLeft - 1, 0);
        // The best result stays: 1 star after an earlier 3 leaves 3.
        stage.stars = std::max(stage.stars, stars);
        kDeedWin.post();
    }
    // Orders and experience are booked for defeats too, whereas an attack is used up only by a
    // win.
    role()->subMilitary(stage.needMilitary);
    const MonsterCfgInfo* enemies = ChaptersInfoUtils::shareInstance()->getMonsterBySection(&stage);
    role()->battle_exp = enemies ? enemies->gameroleExp * game()->getActivityMulInfo() : 0;
    role()->addExp(role()->battle_exp);
}

void UIFubenMap::closeFireScreenNotification() {
    if (!UIFubenSub::isEnterWithClick() || !flagOf(attacked_)) return;
    wonStage_ = stagesOf(chapter_)[attacked_].code;
    // This may switch to the next chapter, so updateChapter follows and refreshes whichever
    // chapter is then shown.
    answerFirstWin();
    updateChapter();
}

void UIFubenMap::answerFirstWin() {
    const int won = takeFirstWin();
    if (won == 0) return;
    wonStage_ = won;
    const auto stages = stagesOf(chapter_);
    // Only a win on the last stage of the chapter on display turns the page.
    if (!stages.empty() && stages.back().code == won) initJson(chapter_ + 1);
    showNewGuideFuben_(won);
    // Looks at wonStage_ at once if the map is on screen; otherwise the code waits for onEnter.
    updateJunlingNum();
}

/// Some stages of the first chapter bring something new, and the guide leads out of the window to it.
void UIFubenMap::showNewGuideFuben_(int stageCode) {
    static constexpr std::pair<int, int> kLessons[] = {{110101, kGuideTraining},     {110103, kGuideRecruiting},
                                                       {110105, kGuideAchievements}, {110106, kGuideSkill},
                                                       {110108, kGuideRefining},     {110110, kGuideBreakThrough}};
    for (const auto& [won, step] : kLessons) {
        // A stage that is not in the table passes through without a lesson.
        if (won != stageCode) continue;
        NewGuideLayer::gotoNewGuide(step);
        // The lesson lies outside the dungeon, so the pointer goes to the window's close button
        // and its tap runs clickClose.
        NewGuideLayer::pointAt(window_->closeButton(), "FubenMapGuide", {window_, &UIFuben::clickClose}, window_);
    }
}
