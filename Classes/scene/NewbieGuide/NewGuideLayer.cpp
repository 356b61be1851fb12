/*
 * Keeps the role's guide step and shows the overlay that belongs to it. After a log-in
 * initNewGuideInfoMap fills one shared table of texts by step; pointAt then builds an overlay,
 * looks up the pages of the current step and sets the circle on a node. Taps on the root turn the
 * pages, and after the last the circle appears; its release saves the next step, takes the overlay
 * away, runs the handler and posts the news. A step without pages shows its circle at once.
 */
#include "scene/NewbieGuide/NewGuideLayer.h"

#include <algorithm>
#include <map>

#include "base/News.h"
#include "base/ZOrder.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/NewGuideCfgUtils.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::Node;
using engine::Ref;
using engine::TouchCode;
using engine::Vec2;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr int kFirstStage = 110101;
constexpr float kPulse = 1.3f;  // how far the circle grows

/// A side of the circle that stays on the screen, whose edges lie at 0 and `end`.
float fitting(float side, float centre, float end) {
    // At full pulse the circle reaches side * 1.3 / 2 from its centre, which should not pass the
    // nearer edge: a centre 65 from it allows 2 * 65 / 1.3 = 100. The result stays between 40 and
    // `side`, so `side` must be at least 40; very near an edge the 40 wins.
    return std::clamp(2 * std::min(centre, end - centre) / kPulse, 40.0f, side);
}

struct Page {
    int step;
    int guide;
    const char* name;
};
constexpr Page kPages[] = {
    {kGuideSilkBags, 1, "打开锦囊前"},     {kGuideAdvancedBag, 1, "第一个锦囊"},
    {kGuideLeaveBags, 1, "第二个锦囊"},    {kGuideLeaveBags, 1, "关闭锦囊"},
    {kGuideFormation, 2, "布阵前"},        {kGuideTraining, 2, "武将训练"},
    {kGuidePointsTab, 2, "点击属性"},      {kGuideSpreadPoints, 2, "一键调点"},
    {kGuideLeaveGeneral, 2, "调点结束"},   {kGuideRecruiting, 3, "通关副本"},
    {kGuideAchievements, 4, "通关副本"},   {kGuideLeaveAchievements, 4, "领取结束"},
    {kGuideStreet, 4, "进入街区"},         {kGuideSkill, 5, "通关副本"},
    {kGuideRefining, 6, "通关副本"},       {kGuideRefiningPage, 6, "洗炼被动"},
    {kGuideBreakThrough, 7, "通关副本"},   {kGuideBreakThroughButton, 7, "武将突破"},
    {kGuideTavern, 9, "酒馆介绍"},         {kGuideTavern, 9, "轮盘说明"},
    {kGuideBlackMarket, 10, "黑市介绍"},   {kGuideBlackMarket, 10, "黑市说明"},
    {kGuideTrainGround, 12, "进入校场"},   {kGuideTrainGround, 12, "校场报名"},
    {kGuideTrainGround, 12, "校场膜拜"},   {kGuidePostHouse, 11, "驿站介绍"},
    {kGuideEvent, 13, "事件介绍"},         {kGuideRemoteDice, 13, "遥控傻子"},
    {kGuideRob, 14, "过路打劫"},           {kGuideOccupy, 15, "过路霸占"},
    {kGuidePayToll, 16, "过路交费"},       {kGuidePotions, 8, "通关副本"},
    {kGuidePotions, 8, "使用药剂"},        {kGuideDefence, 17, "关闭街区"},
    {kGuideDefenceTab, 17, "点击布阵tab"},
};

/// Several pages of a step in the order in which they were added. Null: the table has no such page.
std::multimap<int, const new_guide_cfg::content*> m_mapGuideInfo;

void save(int step) {
    // The role's own copy changes before the request goes out, so isThisStep answers for the new
    // step at once.
    role()->guide_step = step;
    game()->SaveGuideStep(step, {CBFun::getInstance(), &CBFun::NetCB_Fun});
}

}  // namespace

bool NewGuideLayer::isForcibleNewGuide() { return role()->guide_step < kGuideFree; }

bool NewGuideLayer::isThisStep(int step) { return role()->guide_step == step; }

void NewGuideLayer::gotoNewGuide(int step) {
    if (isThisStep(step)) return;
    engine::log("gotoNewGuide 上次:%d, 当前:%d", role()->guide_step, step);
    save(step);
}

void NewGuideLayer::nextNewGuide(std::source_location caller) {
    const int step = role()->guide_step;
    engine::log("新手引导步骤 上次:%d, 当前:%d", step, step + 1);
    engine::log("--------------------------");
    engine::log("调用该函数(nextNewGuide)位置 %s 第%d行", caller.file_name(), static_cast<int>(caller.line()));
    save(step + 1);
}

void NewGuideLayer::initNewGuideInfoMap() {
    // A filled table means that this has run: a second pass would add each page twice and reset a
    // step in progress.
    if (!m_mapGuideInfo.empty()) return;
    int& step = role()->guide_step;
    const bool forced = step >= kGuideSilkBags && isForcibleNewGuide();
    // A forced step falls back to its hundred: 1005 becomes 1000, and 903 or 999 becomes 900. Any
    // other step, or a first stage already won, becomes kGuideFinished. This changes the role in
    // memory and sends nothing to the server.
    step = forced && !ChaptersInfoUtils::shareInstance()->isPass(kFirstStage) ? step / 100 * 100 : int{kGuideFinished};
    for (const Page& page : kPages) insertGuideMap(page.step, page.guide, page.name);
}

void NewGuideLayer::insertGuideMap(int step, int guide, const std::string& name) {
    // Equal keys keep their order of insertion in a multimap, so the order of kPages is the order
    // of the speech.
    m_mapGuideInfo.emplace(step, NewGuideCfgUtils::getInstance()->getContent(guide, name));
}

void NewGuideLayer::clearGuideInfoMap() { m_mapGuideInfo.clear(); }

NewGuideLayer* NewGuideLayer::pointAt(Node* node, const std::string& name, const Widget::TouchHandler& onCircle,
                                      Node* parent) {
    if (!node) return nullptr;
    const auto guide = showGuidLayer(name, onCircle.target(), onCircle, {}, true, !parent);
    if (!guide) return nullptr;
    guide->setNewGuideInfo(role()->guide_step);
    guide->setPos(node);
    if (parent) parent->addChild(guide, kMessageZ);
    // The parent keeps the overlay alive after this Ref is gone; without one, as when no scene
    // runs, the pointer would dangle, so null is returned.
    return guide->parent() ? guide.get() : nullptr;
}

Ref<NewGuideLayer> NewGuideLayer::showGuidLayer(const std::string& name, engine::Object* target,
                                                const Widget::TouchHandler& onCircle,
                                                const Widget::TouchHandler& onRoot, bool advances, bool addToScene) {
    return built(&NewGuideLayer::init, name, target, onCircle, onRoot, advances, addToScene);
}

bool NewGuideLayer::init(const std::string& name, engine::Object* target, const Widget::TouchHandler& onCircle,
                         const Widget::TouchHandler& onRoot, bool advances, bool addToScene) {
    m_target = target;
    m_quanCallback = onCircle;
    m_rootCallback = onRoot;
    const Ref<Widget> layout = engine::loadLayout("guideArea.csb");
    if (!layout) return false;
    root_ = layout;
    circle_ = layout->find<Widget>("quan");
    circleSize_ = circle_->size();
    hand_ = layout->find<Widget>("hand");
    portrait_ = layout->find<engine::ImageView>("duibaikuang");
    text_ = layout->find<engine::Text>("text");
    text_->setText("");
    portrait_->setVisible(false);
    circle_->setAnchor({0.5f, 0.5f});
    circle_->onTouch(this, advances ? &NewGuideLayer::clickQuan : &NewGuideLayer::clickQuanNoneNotify);
    circle_->run(act::forever(act::sequence({act::scaleTo(0.5f, kPulse), act::scaleTo(0.5f, 1)})));
    // With a root handler, or without a target, one tap goes to clickEndRoot whatever pages are
    // left; otherwise clickRoot turns them first.
    root_->onTouch(this, onRoot || !target ? &NewGuideLayer::clickEndRoot : &NewGuideLayer::clickRoot);
    addChild(layout, 10);

    engine::Scene* scene = engine::Director::instance().scene();
    // An overlay left under the scene or under the target is taken away first, so that two don't
    // lie on one another. A target that is no node gives null and is skipped.
    for (Node* parent : {static_cast<Node*>(scene), dynamic_cast<Node*>(target)}) {
        if (!parent || !parent->child(kTag)) continue;
        engine::log("已经在%s下加入过同样的新手引导层了", name.c_str());
        parent->removeChild(kTag);
    }
    setTag(kTag);
    if (addToScene && scene) scene->addChild(this, kMessageZ);
    return true;
}

bool NewGuideLayer::setNewGuideInfo(int step) {
    std::vector<GuideInfo> pages;
    const auto [first, last] = m_mapGuideInfo.equal_range(step);
    for (auto page = first; page != last; ++page) {
        pages.push_back(page->second ? GuideInfo{page->second->face_image, page->second->value} : GuideInfo{});
    }
    if (pages.empty()) return false;
    showPages(std::move(pages));
    return true;
}

void NewGuideLayer::setText(const std::vector<std::string>& texts) {
    std::vector<GuideInfo> pages;
    for (const std::string& text : texts) pages.push_back({"", text});
    if (!pages.empty()) showPages(std::move(pages));
}

void NewGuideLayer::showPages(std::vector<GuideInfo> pages) {
    m_pages = std::move(pages);
    m_pageIndex = 0;
    _updateText();
    setQuanVisible(false);
    setRoleVisible(true);
}

void NewGuideLayer::_updateText() {
    if (m_pageIndex >= m_pages.size()) return;
    // The index names the next page, so it equals the number of pages when the last one is on
    // view.
    const GuideInfo& page = m_pages[m_pageIndex++];
    text_->setText(page.text);
    if (!page.face.empty()) portrait_->setPicture(page.face);
}

void NewGuideLayer::setPos(Node* node, int) {
    if (!node) return;
    m_pointNode = node;
    const engine::Size size = node->size();
    const Vec2 centre = root_->toLocal(node->toWorld({size.width / 2, size.height / 2}));
    const engine::Size screen = root_->size();
    // With a screen of 960 x 640, a usual circle of 150 x 150 and a node 200 wide centred at (480,
    // 39), the height shrinks to 2 * 39 / 1.3 = 60. The circle is now flat, so it widens to 1.2 *
    // 200 = 240 to surround the node, and is fitted to the screen's width only after that.
    engine::Size circle{circleSize_.width, fitting(circleSize_.height, centre.y, screen.height)};
    if (circle.height < circleSize_.height) circle.width = std::max(circle.width, 1.2f * size.width);  // flat, about it
    circle.width = fitting(circle.width, centre.x, screen.width);
    circle_->setSize(circle);
    circle_->setPosition(centre);
    hand_->setPosition(centre + Vec2{circle.width / 4, -circle.height / 4});
    hand_->stopAllActions();
    const Vec2 way{20, -circle.height / 4};
    hand_->run(act::forever(act::sequence({act::moveBy(0.5f, way), act::moveBy(0.5f, way * -1)})));
}

void NewGuideLayer::setQuanVisible(bool visible) {
    circle_->setVisible(visible);
    hand_->setVisible(visible);
}

void NewGuideLayer::end(const char* reason) {
    engine::log("%s remove", reason);
    remove();
}

void NewGuideLayer::callCircleHandler() {
    // Both references are weak: if the target or the node has gone by now, the handler isn't
    // called. A node that is no widget arrives as null.
    if (m_target && m_pointNode) m_quanCallback(dynamic_cast<Widget*>(m_pointNode.get()), TouchCode::Ended);
}

void NewGuideLayer::clickQuan(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    // The step is saved first and the overlay goes before the handler runs, so the handler reads
    // the new step; the news comes last, when the handler has done its work.
    nextNewGuide();
    end("clickQuan");
    callCircleHandler();
    engine::notify(news::kGuideStep);
}

void NewGuideLayer::clickQuanNoneNotify(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    end("clickQuanNoneNotify");
    callCircleHandler();
}

void NewGuideLayer::clickEndRoot(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    if (m_closeOnRootClick) return end("isClickRootClose");
    nextNewGuide();
    if (m_target) m_rootCallback(dynamic_cast<Widget*>(m_pointNode.get()), TouchCode::Ended);
    engine::notify(news::kGuideStep);
    end("clickEndRoot");
}

void NewGuideLayer::clickRoot(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    if (m_closeOnRootClick) return end("isClickRootClose");
    // With two pages the index is 1 once the first is shown: the first tap shows the second, the
    // next finds the index at 2 and brings out the circle, or ends the step if there is no node.
    if (m_pageIndex < m_pages.size()) {
        _updateText();
    } else if (m_pages.empty()) {
        return;
    } else if (m_pointNode) {
        setQuanVisible(true);
        setRoleVisible(false);
    } else {
        end("talk over");
        nextNewGuide();
        engine::notify(news::kGuideStep);
    }
}
