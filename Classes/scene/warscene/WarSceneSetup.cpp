/*
 * Builds what the battle shows before the first blow: the ground, the controls, the formation
 * cells, the cards of the generals and the opening banner, which starts the war when it has gone.
 * The ground and the pictures of skills are remembered by name while they are set up, because
 * RemoveShareWarImage needs those names to release them at the end. Some steps build on earlier
 * ones: the clock needs the loaded layout, the card list needs the cards, and the cell positions
 * need the first cell.
 */
#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/NumberedFiles.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarScene.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/tool_war/SpecialUtils.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"

using engine::Ref;
using engine::Size;
using engine::Sprite;
using engine::Text;
using engine::Vec2;
using engine::Widget;
using engine::winSize;
namespace act = engine::act;

namespace {

// The ground lies lowest, the controls lie over the field, and the banner lies over the controls.
constexpr int kGroundZ = -99;
constexpr int kLayoutZ = 99;
constexpr int kBannerZ = 100;
constexpr const char* kPanelPicture = "v1_shop_wujiang_diban.png";

/// How often a day the stage with that code may be attacked, which tells generals and bosses from the rest. The id of a
/// report is read as a code too; 0 where that finds nothing.
int attacksADay(std::int64_t code) {
    const std::vector<ChaptersInfo>& chapters = *ChaptersInfoUtils::shareInstance()->getData();
    if (chapters.empty()) return 0;
    // Code 120305 gives 12 - 11 = 1, the second chapter, and 5 - 1 = 4, its fifth section. The two
    // digits between are ignored, since only the first point is searched. The chapter is clamped
    // because a report's id may lie far outside the stage codes.
    const auto chapter = std::clamp<std::int64_t>(code / 10000 - 11, 0, std::ssize(chapters) - 1);
    const auto section = std::max<std::int64_t>(code % 100 - 1, 0);
    const std::vector<PointInfo>& points = chapters[chapter].points;
    return !points.empty() && section < std::ssize(points[0].sections) ? points[0].sections[section].attackMax : 0;
}

}  // namespace

void WarScene::InitBackMap() {
    // Kept in a member, because RemoveShareWarImage takes the texture out of the cache by this
    // name.
    backMapName_ = groundPicture();
    backMap_ = Sprite::create(backMapName_);
    backMap_->setName("backMap");
    backMap_->setAnchor({0.02f, 0.02f});  // it overhangs the window, so that a shake bares no edge
    // With a picture 1000 wide, 1040 are drawn: about 21 beyond the left edge and 19 beyond the
    // right.
    backMap_->setScale(1.04f);
    addChild(backMap_, kGroundZ);
}

std::string WarScene::groundPicture() const {
    if (!isInDungeon()) return "warmap_bk_0.jpg";
    const int attacks = attacksADay(fighting_id_);
    if (attacks == 10 || attacks == 5) return "warmap_bk_jiang_ling.jpg";
    if (attacks == 3) return "warmap_bk_boos.jpg";
    // Other stages, and ids that attacksADay does not find, alternate between two grounds by odd
    // and even id.
    return fighting_id_ % 2 != 0 ? "warmap_bk_1.jpg" : "warmap_bk_2.jpg";
}

void WarScene::createWarUI() {
    const Ref<Widget> layout = engine::loadLayout("fight.csb");
    if (!layout) return;
    // Comes before the onTouch calls below; later it would drop their handlers too.
    layout->dropListeners();
    addChild(layout, kLayoutZ);
    layoutRoot_ = layout;

    leftButton_ = layout->find<Widget>("btn_left");
    leftButtonLabel_ = leftButton_->find<Text>("dajie");
    leftButton_->onTouch(this, &WarScene::changeEmbattle);
    leftButton_->setTouchEnabled(false);
    leftButton_->setVisible(false);
    startButton_ = layout->find<Widget>("btn_right");
    startButtonLabel_ = startButton_->find<Text>("bazhan");
    startButton_->onTouch(this, &WarScene::clickStartBtn);
    startButton_->setVisible(false);
    layout->find("back")->setVisible(false);
    // Looks for its text in layoutRoot_, so that has to be set by now.
    CreateTimeControl();
    createDrugs();
}

void WarScene::CreateTimeControl() {
    clockText_ = layoutRoot_->find<Text>("time");
    SetTimeControl(kClockSeconds);
}

// Makes both looks of each of the nine cells, normal and pressed, in the same place. The picture
// follows the slot modulo 3, so slots 0, 3 and 6 share one, just as they share a height in
// HERO_SRC_POINT. All cells start hidden.
void WarScene::createWarPosition() {
    static constexpr const char* kRows[] = {"hou", "zhong", "qian"};
    const auto addCell = [this](int index, const char* look) {
        auto cell = Sprite::create();
        cell->setPicture(strFormat("v1_zhenxing_%s_%s.png", kRows[index % 3], look));
        cell->setScale(0.8f);
        addChild(cell);
        return cell;
    };
    for (int i = 0; i < kSlotsPerSide; ++i) {
        // The cell has to be in the list before getWarPosition is called, which measures the first
        // one.
        attackCells_.push_back({addCell(i, "normal"), addCell(i, "press"), nullptr});
        WarPosition& cell = attackCells_.back();
        cell.normal->setName("cell" + std::to_string(i));
        cell.normal->setPosition(getWarPosition(i));
        cell.pressed->setPosition(getWarPosition(i));
        cell.setPositionType(WAR_POSITION_HIDDEN);
    }
}

// Moves a slot's corner by whole pixels, a third of the window and of a cell. With a window 960
// wide and cells of 100 by 60, the shift is 353 to the right and 20 down, so slot 0 lands at about
// (737, 370). Needs at least one cell, and an index from 0 to 8.
Vec2 WarScene::getWarPosition(int index) const {
    const Size cell = attackCells_.front().normal->size();
    return HERO_SRC_POINT[index] + Vec2{std::trunc(winSize().width / 3 + cell.width / 3), std::trunc(-cell.height / 3)};
}

// --- The cards ---

void WarScene::IntGeneral() {
    for (GeneralModule* general : game()->getGeneralsList()) {
        // Generals without a sort value above 0 get no card, so cardOf returns null for them.
        if (general->sortValue <= 0) continue;
        generalAvatars_.push_back(GeneralAvatar::create(general));
        GlobalFunction::initGeneralInfo(general);
    }
    IntLeftFrame();
}

void WarScene::IntLeftFrame() {
    const auto panel = engine::ImageView::create(kPanelPicture);
    panel->setSliced({});
    panel->setSize({310, 508});
    panel->setAnchor({0, 0});
    // The panel starts in its shut position.
    panel->setPosition(0, kPanelShutY);
    addChild(panel);
    leftPanel_ = panel.get();

    const auto list = createScroView(panel->size());
    panel->addChild(list);
    for (const auto& card : generalAvatars_) list->MyPushBackCustonItem(card);
    generalListView_ = list;
}

Ref<MoveItemMyListView> WarScene::createScroView(Size panel) {
    constexpr Vec2 kCorner{45, 55};
    auto list = MoveItemMyListView::create(this);
    list->setName("generals");
    list->setMode(MoveItemMyListViewSpace::AREA_RIGHT);
    // A panel of 310 by 508 leaves a list of 220 by 408, with 45 free on the left, right and top
    // and 55 at the bottom.
    list->setSize({panel.width - 2 * kCorner.x, panel.height - 100});
    list->setAnchor({0, 0});
    list->setPosition(kCorner);
    list->setItemModel(engine::loadLayout(GeneralAvatar::kLayout));
    list->MySetItemMargin(8, 6);
    list->autoMaxNumInListGroup();
    return list;
}

GeneralAvatar* WarScene::cardOf(int generalCode) const {
    for (const auto& card : generalAvatars_) {
        if (card->getModule()->generalCode == generalCode) return card;
    }
    return nullptr;
}

// --- Pictures ---

void WarScene::AddShareWarImage() {
    for (const char* picture : {"war_share.png", "war_blood.png"}) sharedImages_.addPreFile(picture);
    for (const char* format : {"pao_she_wu_%d.png", "keep_buff_%d.png"}) {
        for (const std::string& picture : numberedFiles(format)) sharedImages_.addPreFile(picture);
    }
    sharedImages_.LoadBegin({});
}

// Notes the skill as well as loading its pictures, so that RemoveShareWarImage finds the sheets of
// the same name.
void WarScene::AddSkillRes(const std::string& resCode, LoadImages& loader) {
    skillSheets_.insert(resCode);
    for (const std::string& picture : numberedFiles("skill_%s_%d.png", resCode.c_str())) loader.addPreFile(picture);
}

void WarScene::RemoveShareWarImage() {
    for (const char* sheet : {"war_share.plist", "war_blood.plist"}) WarGloableFun::removeSheet(sheet);
    for (const char* format : {"special_texiao%d.plist", "pao_she_wu_%d.plist", "keep_buff_%d.plist"}) {
        std::ranges::for_each(numberedFiles(format), WarGloableFun::removeSheet);
    }

    std::vector<std::string> withEffects;
    SpecialUtils::getNewInstance()->GetAllSkillNameVec(withEffects);
    // The skills that SpecialUtils knows join those noted by AddSkillRes, so one loop releases the
    // sheets of both.
    skillSheets_.insert(withEffects.begin(), withEffects.end());
    for (const std::string& skill : skillSheets_) {
        std::ranges::for_each(numberedFiles("skill_%s_%d.plist", skill.c_str()), WarGloableFun::removeSheet);
    }

    engine::TextureCache::instance().remove(backMapName_);
    engine::TextureCache::instance().remove(kPanelPicture);
}

// --- The banner ---

void WarScene::fightKaiChang() {
    const auto banner = engine::ImageView::create("begin_fighting.png");
    banner->setName(kBannerName);
    banner->setPosition(winSize().width / 2, winSize().height / 2);
    banner->setScale(0);
    addChild(banner, kBannerZ);
    // Grows for 0.2 seconds, stands for 0.5 and swells for 0.3, so the war starts after one
    // second. The fade ends 0.1 seconds before the swelling does, so the banner is already
    // invisible when it is removed.
    banner->run(act::sequence({act::scaleTo(0.2f, 1), act::delay(0.5f),
                               act::together({act::scaleTo(0.3f, 2), act::fadeOut(0.2f)}),
                               act::callWithNode({this, &WarScene::fightKaiChangAfter})}));
}

void WarScene::fightKaiChangAfter(engine::Node* banner) {
    banner->remove();
    startWar();
}
