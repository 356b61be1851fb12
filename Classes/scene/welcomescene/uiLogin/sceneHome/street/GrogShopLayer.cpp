/*
 * Runs a slot machine that is paid for with wine and turns matching pictures into rewards. pour
 * draws the results and counts equal groups in tally_ before anything moves; the turning only
 * leads up to them. callScrollEventBack stops a reel at its drawn group, and endIntervalAction
 * settles the pour when the last one stands. poured_ is set from pour to settlement, which keeps a
 * second pour or a reel purchase out and lets onExit settle a pour that is cut short.
 */
#include "uiLogin/sceneHome/street/GrogShopLayer.h"

#include <algorithm>
#include <numeric>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/node/Sprite.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/GropRandom.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/Forbidden.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::ImageView;
using engine::Node;
using engine::Sprite;
using engine::Text;
using engine::Widget;
namespace act = engine::act;

// Ties a button to the prop it uses up, the number of reels it turns and its handler, so that
// loops over kWines can treat the wines alike.
struct GrogShopLayer::Wine {
    std::string name;  // of its widgets, behind "btn_" and "txt_"
    int propCode;
    int reels;
    const char* picture;
    const char* emptyPicture;
    void (GrogShopLayer::*onPress)();

    // One pour uses kBottles, so a smaller remainder counts as empty though its number is still
    // shown.
    bool isInStock() const { return game()->getPropCnt(propCode) >= kBottles; }
};

const std::array<GrogShopLayer::Wine, 3> GrogShopLayer::kWines{{
    {"zhuyeqing", 9012, 2, "v1_jiuguan_btn_normal1.png", "v1_jiuguan_btn_press1.png", &GrogShopLayer::clickZyqBtn},
    {"huadiao", 9013, 3, "v1_jiuguan_btn_normal2.png", "v1_jiuguan_btn_press2.png", &GrogShopLayer::clickHdBtn},
    {"nverhong", 9014, 4, "v1_jiuguan_btn_normal3.png", "v1_jiuguan_btn_press3.png", &GrogShopLayer::clickNerhBtn},
}};

namespace {

// Indexes into kWines; the order here must follow that table, or a button pours another wine.
enum WineIndex { kZhuyeqing, kHuadiao, kNverhong };

// Reels are counted from 0, so the wine with 4 reels takes indexes 0 to 3 and leaves index 4 for
// the bought one.
constexpr int kBoughtReel = 4;
constexpr int kEffectZ = 100;
constexpr engine::Color kBlack{0, 0, 0};

/// What a picture on a reel stands for.
struct ScrollItemData : engine::Object {
    ScrollItemData(int group, int reel) : group(group), reel(reel) {}
    int group;
    int reel;
};

int reelPrice() { return SystemCfgUtils::shareInstance()->getCfgIntValue("drink_site_cost"); }

/// Tells the player when he can't.
bool canAffordReel() {
    if (game()->checkGold(reelPrice())) return true;
    GlobalFunction::createUML(strFormat("元宝不足%d，不能购买轮盘位！", reelPrice()), kMessageZ, {});
    return false;
}

engine::Ref<ImageView> pictureFor(const Node& window, const std::string& file) {
    auto picture = ImageView::create(file);
    picture->setSize(window.size());
    picture->setAnchor({0, 0});
    return picture;
}

/// The question mark of a reel that doesn't turn.
void setListPic(Node& window) {
    window.removeAllChildren();
    window.addChild(pictureFor(window, "avatar_wen_hao.png"));
}

std::string pictureOf(const GROP_RAND_XML& group) {
    // One group is recognised by its description text: its picture is that of the general whose
    // code is in tavern_grade. If the text in the table changed, the group would fall back to its
    // own pic_name.
    return group.discribe == "武将碎片" ? WarGloableFun::getGenralNameByCode(role()->tavern_grade) : group.pic_name;
}

}  // namespace

bool GrogShopLayer::init() {
    if (!loadLayout("Grogshop.csb")) return false;
    time_ = find<Text>("time");
    TextEffect::enableShadowText(time_, TextEffect::kMedium, kBlack, {0, -2});
    TextEffect::enableShadowText(find<Text>("txt_title"), TextEffect::kMedium, {55, 29, 3}, {0, -2});
    for (const Wine& wine : kWines) {
        onReleased("btn_" + wine.name, wine.onPress);
        for (const std::string& text : {"txt_" + wine.name, "txt_" + wine.name + "1"}) {
            TextEffect::textAddStroke(find<Text>(text), kBlack, TextEffect::kMedium, 2);
        }
    }
    onReleased("btn_help", &GrogShopLayer::helpBtn, 1.2f);
    buyButton_ = find<Widget>("btn_lunpan");
    onReleased(buyButton_.get(), &GrogShopLayer::rouletteBtn, 1.2f);
    // The number goes up before use: reel 0 gets list_1 and the bought reel, index 4, gets list_5.
    for (int i = 0; Reel & reel : reels_) reel.window = find<Widget>(strFormat("list_%d", ++i));

    removeAllAction();
    showWines();
    updateTime();
    boughtReel_ = role()->turntable_count > 0;
    if (boughtReel_) endFiveAction();
    if (takeExpiry(role()->tavern_time)) LoginService::getInstance()->LoadGrogWuJiangAndTime();
    return true;
}

void GrogShopLayer::setAllBtnEnabled(bool enabled) {
    setUsable(buyButton_, enabled);
    for (const Wine& wine : kWines) setUsable(find<Widget>("btn_" + wine.name), enabled);
}

void GrogShopLayer::beforeDraw() {
    updateTime();
    UIModelLayer::beforeDraw();
}

void GrogShopLayer::updateTime() {
    time_->setText("下次刷新时间：" + GlobalFunction::formatTime(std::max(role()->tavern_time, 0)));
}

void GrogShopLayer::showWines() {
    for (const Wine& wine : kWines) {
        btnTesting(wine);
        txtTesting(wine);
    }
}

void GrogShopLayer::btnTesting(const Wine& wine) {
    const auto button = find<Widget>("btn_" + wine.name);
    button->setTouchEnabled(wine.isInStock());
    button->find<ImageView>("jiu_name")->setPicture(wine.isInStock() ? wine.picture : wine.emptyPicture);
}

void GrogShopLayer::txtTesting(const Wine& wine) {
    const auto count = find<Text>("txt_" + wine.name);
    count->setText(std::to_string(game()->getPropCnt(wine.propCode)));
    count->setColor(wine.isInStock() ? engine::Color{14, 255, 25} : engine::Color{223, 8, 10});
}

void GrogShopLayer::helpBtn() {
    const auto help = createDefault("Post_msg.csb", "msg_box");
    help->find("grog_shop_msg")->setVisible(true);
    help->find("baoming_msg")->setVisible(false);
    for (const char* line : {"", "_0", "_1", "_2", "_3", "_4"}) {
        TextEffect::textAddStroke(help->find<Text>(strFormat("text_miaoshu_jiuguan%s", line)), kBlack,
                                  TextEffect::kMedium, 2);
    }
    TextEffect::enableShadowText(help->find<Text>("text_guize"), TextEffect::kBold, {55, 29, 3}, {0, -2});
    openOnScene(help, z());
}

void GrogShopLayer::showReward(const Rewards& rewards) { ::showReward(rewards); }

// --- Guide ---

void GrogShopLayer::checkNewGuide() {
    if (!FirstVisit("grogShop", kGuideTavern).take()) return;
    NewGuideLayer::gotoNewGuide(kGuideTavern);
    engine::Notifications::instance().observe(this, &GrogShopLayer::showNewGuide, news::kGuideStep);
    showNewGuide();
}

// The first step points at the wine, the second at the close button; guide news calls this again
// to move from one to the other.
void GrogShopLayer::showNewGuide() {
    if (NewGuideLayer::isThisStep(kGuideTavern)) {
        NewGuideLayer::pointAt(find("btn_nverhong"), "GrogShopLayer", {this, &GrogShopLayer::clickNerhBtn});
    } else if (NewGuideLayer::isThisStep(kGuideLeaveTavern)) {
        NewGuideLayer::pointAt(closeButton(), "GrogShopLayer", {this, &GrogShopLayer::onClickClose});
    }
}

// --- A pour ---

void GrogShopLayer::clickZyqBtn() { pour(kWines[kZhuyeqing]); }
void GrogShopLayer::clickHdBtn() { pour(kWines[kHuadiao]); }
void GrogShopLayer::clickNerhBtn() { pour(kWines[kNverhong]); }

void GrogShopLayer::pour(const Wine& wine) {
    if (poured_ || !wine.isInStock()) return;
    std::vector<int> reels(wine.reels);
    // A wine with 3 reels gives 0, 1, 2; with the bought reel it becomes 0, 1, 2, 4, and the
    // unused reel 3 keeps its question mark.
    std::iota(reels.begin(), reels.end(), 0);
    if (boughtReel_) reels.push_back(kBoughtReel);
    getData(reels);
    // An empty tally means that the first draw already failed; leaving here costs no bottle and
    // moves no reel.
    if (tally_.empty()) return;

    const bool logged = &wine == &kWines[kNverhong];
    if (logged) engine::log("女儿红转动1");
    poured_ = &wine;
    // Sets the count of turning reels back to zero, so it must come before runAction counts them
    // up.
    removeAllAction();
    runLightsAction();
    for (const int reel : reels) runAction(reel);
    // The bottles leave the local bag at the start, so showWines already gives the new count; the
    // request goes out at settlement.
    game()->delProp(wine.propCode, kBottles);
    showWines();
    if (logged) engine::log("女儿红转动2");
}

void GrogShopLayer::getData(const std::vector<int>& reels) {
    tally_.clear();
    for (const int reel : reels) {
        const GROP_RAND_XML* group = GropRandom::getInstance()->getRandom();
        if (!group) return;
        reels_[reel].result = group->id;
        // Draws of 5, 7, 5 become the entries 5 twice and 7 once, in order of first appearance,
        // while each reel keeps its own draw to stop at.
        const auto counted = std::ranges::find(tally_, group->id, &LunPanData::id);
        if (counted == tally_.end()) {
            tally_.push_back({group->id, 1});
        } else {
            ++counted->count;
        }
    }
}

void GrogShopLayer::endIntervalAction() {
    if (--turningReels_ > 0) return;
    engine::log("酒馆转动结束");
    if (poured_ == &kWines[kZhuyeqing]) PlatFormDataWatch::consume("竹叶青", "道具", kBottles, "酒馆请酒");
    showReward(getTavernReward());
    kDeedPourWine.post();
}

void GrogShopLayer::onExit() {
    if (poured_) {
        // The bottles are already gone, so an interrupted pour still claims its reward, only
        // without showing it. After a settlement poured_ is null and nothing is claimed twice.
        getTavernReward();
        removeAllAction();
    }
    UIModelLayer::onExit();
}

GrogShopLayer::Rewards GrogShopLayer::convertTavernReward() const {
    GropRandom* table = GropRandom::getInstance();
    Rewards rewards;
    for (const auto& [id, count] : tally_) {
        // The count chooses the reward and must not exceed the group's entries: with 3 entries, a
        // count of 4 gives nothing for that group. std::cmp_greater compares the signed count with
        // the unsigned size by value.
        if (std::cmp_greater(count, table->getGropData(id)->vec_reward.size())) continue;
        const Rewards* list = table->getReward(id, count);
        rewards.insert(rewards.end(), list->rbegin(), list->rend());
    }
    return rewards;
}

GrogShopLayer::Rewards GrogShopLayer::getTavernReward() {
    // Needs a pour under way, since the wine is used below. Clearing the field here opens the shop
    // for the next pour and keeps onExit from settling again.
    const Wine* wine = std::exchange(poured_, nullptr);
    const Rewards rewards = convertTavernReward();
    engine::log("getTavernReward 用了%d个道具", kBottles);
    // The same list goes into the request and back to the caller for display, so what is shown is
    // what was sent.
    game()->usePropsToGetReward(wine->propCode, kBottles, rewards, {this, &GrogShopLayer::onUserPropsNetCallBack});
    stopLightAction();
    showWines();
    return rewards;
}

// --- Reels ---

void GrogShopLayer::removeAllAction() {
    turningReels_ = 0;
    for (Reel& reel : reels_) {
        reel.scroller = nullptr;
        // The window runs the scroller inside an endless action, so dropping the reference alone
        // would not stop it.
        reel.window->stopAllActions();
        setListPic(*reel.window);
    }
}

void GrogShopLayer::runAction(int index) {
    // Has to come first, because it creates the scroller that is run below.
    initListView(index);
    const Reel& reel = reels_[index];
    reel.window->removeAllChildren();
    reel.window->run(act::forever(reel.scroller));
    ++turningReels_;
}

void GrogShopLayer::initListView(int index) {
    Reel& reel = reels_[index];
    const auto [width, height] = reel.window->size();
    // This gives 0.15 to 0.20 seconds a picture, drawn separately for each reel, so they need not
    // turn in step.
    const float secondsPerPicture = static_cast<float>(GlobalFunction::randomNumber(15, 20)) / 100;
    reel.scroller = ScrollAction::create(secondsPerPicture, {0, -height}, engine::Rect{0, 0, width, height});
    reel.scroller->addScrollEventListener({this, &GrogShopLayer::callScrollEventBack});

    // A reel stops on its second picture, and on a strip of three the first would come to lie over it.
    const std::vector<GROP_RAND_XML> table = GropRandom::getInstance()->getAllData();
    std::vector<GROP_RAND_XML> groups = table;
    if (table.size() == 1 || table.size() == 3) groups.insert(groups.end(), table.begin(), table.end());
    std::ranges::reverse(groups);
    for (const GROP_RAND_XML& group : groups) {
        const auto picture = pictureFor(*reel.window, pictureOf(group));
        // The scroll event brings only a picture, so the picture itself carries its group and its
        // reel.
        picture->setUserObject(engine::make<ScrollItemData>(group.id, index));
        engine::log("filename :%s --> width %f height %f", pictureOf(group).c_str(), width, height);
        reel.scroller->addItem(picture);
    }
}

void GrogShopLayer::callScrollEventBack(Node* first, ScrollAEventType event) {
    if (event != SCROLLA_EVENT_ITEM_OUT) return;
    const Reel& reel = reels_[first->userObject<ScrollItemData>()->reel];
    const int coming = reel.scroller->getItem(1)->userObject<ScrollItemData>()->group;
    // The loop number has to be 1, so a drawn group that comes by earlier is let through. In that
    // loop, with 7 drawn, a 5 at index 1 turns on and a 7 stops the reel.
    if (reel.scroller->getLoopNum() != 1 || coming != reel.result) return;
    reel.scroller->endScrollAction();
    endIntervalAction();
}

void GrogShopLayer::runLightsAction() {
    const auto lights = Sprite::create();
    lights->setAnchor({0, 0});
    lights->run(act::forever(GlobalFunction::CreateIntervalAction("v1_jiuguan_game_light%d.png", 1, 0.2f)));
    find("caidengkuang")->addChild(lights, kEffectZ);
    lights_ = lights;
}

void GrogShopLayer::stopLightAction() {
    if (lights_) lights_->remove();
}

// --- The fifth reel ---

void GrogShopLayer::rouletteBtn() {
    // No purchase in mid-pour, because the set of reels was fixed when it began.
    if (poured_ || !canAffordReel()) return;
    GlobalFunction::createUML(strFormat("是否确定花费%d元宝购买轮盘位？", reelPrice()), kMessageZ,
                              {this, &GrogShopLayer::lunpanBuyCallBack});
}

void GrogShopLayer::lunpanBuyCallBack(Widget*, engine::TouchCode code) {
    if (code != engine::TouchCode::Ended || !canAffordReel()) return;
    boughtReel_ = true;
    runFrameAction();
    // The reply is bound to game() and not to this layer, so it doesn't depend on the shop still
    // being open; goldCAllBakc must not touch the shop's members.
    game()->buyTurntableNum({game(), &GrogShopLayer::goldCAllBakc});
}

void GrogShopLayer::goldCAllBakc(Node* sender, const FullMessage& reply) {
    BuyTurntableModule bought;
    if (!game()->revBuyTurntableNum(reply, &bought)) CBFun::getInstance()->NetCB_Fun(sender, reply);
}

void GrogShopLayer::runFrameAction() {
    buyButton_->setTouchEnabled(false);  // or it could be bought again while the lock breaks
    buyButton_->removeAllChildren();
    const auto addEffect = [this](const engine::Ref<Sprite>& sprite, int z, const engine::Ref<engine::Action>& action) {
        sprite->setPosition(buyButton_->size().width / 2, buyButton_->size().height / 2);
        sprite->run(action);
        buyButton_->addChild(sprite, z);
    };
    // The lock's two animations play once, and endFiveAction then removes both sprites; without
    // that last step the light below would turn forever.
    addEffect(Sprite::create(), kEffectZ,
              act::sequence({GlobalFunction::CreateIntervalAction("grop_shop_lock_%d.png", 0, 0.2f),
                             GlobalFunction::CreateIntervalAction("grop_shop_beat_%d.png", 0, 0.23f),
                             act::call({this, &GrogShopLayer::endFiveAction})}));
    addEffect(Sprite::create("grop_shop_light.png"), kEffectZ - 1, act::forever(act::rotateBy(2, 360)));
}

// The final state of a bought reel, reached after the animation or, for one bought earlier,
// straight from init.
void GrogShopLayer::endFiveAction() {
    buyButton_->removeAllChildren();
    buyButton_->setVisible(false);
    buyButton_->setTouchEnabled(false);
}
