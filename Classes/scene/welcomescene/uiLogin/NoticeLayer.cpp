/*
 * Shows announcements in two ways, with a separate instance of the same class for each: a board
 * that scrolls, and a marquee that runs over the current scene. The marquee takes the front of its
 * queue, lays a text into a borrowed strip and moves it from right to left. At the end of the run
 * the notice goes to the back of the queue or is dropped, and the strip is cleared for the next.
 * One text runs at a time; a replay builds it anew and goes on from where it was.
 */
#include "uiLogin/NoticeLayer.h"

#include <algorithm>
#include <cstdio>

#include "base/GlobalFunction.h"
#include "base/JsonMember.h"
#include "base/ZOrder.h"
#include "data/ConfigUtils.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "engine/io/Http.h"
#include "engine/node/Sprite.h"
#include "tool/RichTextCfgUtils.h"
#include "uiCommon/control/TextEffect.h"

using engine::log;
using engine::Ref;
using engine::Text;
using engine::Vec2;

namespace {

constexpr const char* kBackground = "v1_tips_bg_1.png";
constexpr float kCheckSeconds = 2;
// For the whole way whatever its length, so long texts run faster: a way of 900 gives 60 a second,
// one of 1500 gives 100.
constexpr float kRunSeconds = 15;

Ref<NoticeLayer> board;
Ref<NoticeLayer> marquee;

engine::Scene* scene() { return engine::Director::instance().scene(); }

}  // namespace

// --- The board ---

Ref<NoticeLayer> NoticeLayer::createActivityNoticeLayer() {
    if (!board) {
        board = engine::make<NoticeLayer>();
        board->_initActivityNoticeLayer();
        engine::Director::instance().atShutdown([] { board = nullptr; });
    }
    // The board is kept between openings and would otherwise show where the player last stopped.
    board->find<engine::ScrollView>("ScrollView")->jumpToTop();
    return board;
}

void NoticeLayer::_initActivityNoticeLayer() {
    if (!loadLayout("bulletinBoard.csb")) return;
    find<engine::ScrollView>("ScrollView")->setBounce(true);
    // The texts are numbered from 1 without a gap. The first number missing ends the loop, so a
    // text5 without a text4 would get no stroke.
    for (int n = 1; const auto text = find<Text>("text" + std::to_string(n)); ++n) {
        TextEffect::textAddStroke(text, {48, 19, 6, 255}, "STHeitiSC-Medium", 2);
    }
}

void NoticeLayer::createClient() {
    const std::string address = ConfigUtils::shareInstance()->updateServer() + "/game_manager//s/ann.a";
    engine::Http::instance().post(address, address, {this, &NoticeLayer::getClientRequest});
    engine::Http::instance().setConnectTimeout(5);
}

void NoticeLayer::getClientRequest(const std::string& response) {
    std::string text = response;
    // JSON allows no raw line break inside a string, so this has to happen before parsing.
    GlobalFunction::string_replace(text, "\r\n", "<br>");
    const auto answer = parseJson(text);
    if (!jsonMember(answer, "RT")) return;
    for (const auto& announcement : jsonList(answer, "AN")) {
        for (const char* part : {"T", "C"}) {
            // The text goes to standard output; the board isn't changed here. A part that is
            // missing is passed over.
            if (const auto line = jsonText(announcement, part)) std::printf("%s\n", line->c_str());
        }
    }
}

// --- The marquee ---

NoticeLayer* NoticeLayer::getInstance() {
    if (!marquee) {
        marquee = engine::make<NoticeLayer>();
        marquee->init(kBackdrop);
        engine::Scheduler::instance().every(marquee.get(), &NoticeLayer::updateNotice, kCheckSeconds);
        engine::Director::instance().atShutdown(&NoticeLayer::destroyInstance);
    }
    return marquee;
}

void NoticeLayer::destroyInstance() { marquee = nullptr; }

// The strip leaves its own layout here and is put on the scene when a notice starts. With null the
// marquee has nowhere to run, and its check returns at once.
void NoticeLayer::setTargetScrollView(engine::ScrollView* strip) {
    scrollTarget_ = strip;
    if (!strip) return;
    strip->setTouchEnabled(false);  // it would cover what lies below
    strip->remove();
}

engine::Rect NoticeLayer::getTargetRect() const {
    // An empty rectangle without a strip. Otherwise world coordinates, since the background hangs
    // on the scene and not beside the strip.
    if (!scrollTarget_) return {};
    const Vec2 corner = scrollTarget_->toWorld({0, 0});
    return {corner.x, corner.y, scrollTarget_->size().width, scrollTarget_->size().height};
}

void NoticeLayer::_checkSystemNotice() {
    if (!scrollTarget_ || !scene()) return;
    const auto rich = getTopSystemNotice();
    // Null when the queue is empty, when a text is still running, or when the front notice can't
    // be drawn. In these cases the strip isn't touched.
    if (!rich) return;
    // A node can have only one parent, so it leaves the old one before it joins the scene.
    scrollTarget_->remove();
    scene()->addChild(scrollTarget_, kTopZ);
    scrollTarget_->addItem(rich);
}

Ref<MyRichText> NoticeLayer::getTopSystemNotice() {
    return notices_.empty() ? nullptr : _createSysNoticeText(notices_.front());
}

Ref<MyRichText> NoticeLayer::_createSysNoticeText(const SYSTEM_NOTICE_WORK::DOWN_DATA& notice) {
    // While a text runs no second one is built, so repeated checks do no harm.
    if (richCurSystemNotice_) return nullptr;
    const auto rich = RichTextCfgUtils::getInstance()->createRichTextByXml(notice.text);
    if (!rich || RichTextCfgUtils::getInstance()->getRichTextRenderSize().width <= 0) {
        log("richCurSystemNotice_ is nil!");
        // Dropped whatever its remaining showings, or it would stay in front and hold up the
        // notices behind it.
        notices_.pop_front();
        return nullptr;
    }
    richCurSystemNotice_ = rich;
    rich->run(_getSystemNoticeAction(rich));
    _addSystemNoticeEffect(rich);
    return rich;
}

Ref<engine::Action> NoticeLayer::_getSystemNoticeAction(MyRichText* rich) {
    // The size belongs to the text built last, so no other rich text may be created between that
    // and this line.
    const float width = RichTextCfgUtils::getInstance()->getRichTextRenderSize().width;
    const float stripWidth = getTargetRect().width;
    rich->setSize({width, rich->size().height});
    rich->setPositionByAnchor({stripWidth, 0}, {0, 0});

    const float way = stripWidth + width;
    float left = 1;  // the share of the way still to go
    if (resumeAt_ != Vec2{}) {
        // Strip 600 and text 300 make a way of 900. A text stopped after 450 has half left: it
        // runs 7.5 seconds over the other 450 and ends just outside the strip on the left. The
        // lower limit keeps time and distance from turning negative.
        left = std::max(0.0f, (way - (rich->position().x - resumeAt_.x)) / way);
        rich->setPosition(resumeAt_);
    }
    namespace act = engine::act;
    return act::sequence(
        {act::moveBy(kRunSeconds * left, {-way * left, 0}), act::call({this, &NoticeLayer::_popSystemNotice})});
}

void NoticeLayer::_addSystemNoticeEffect(MyRichText* rich) {
    for (const auto& line : rich->getElementRender()) {
        for (engine::Node* node : line) {
            // A line may hold other nodes than text; these get no shadow or outline.
            auto* text = dynamic_cast<Text*>(node);
            if (!text) continue;
            text->setShadow({0, 0, 0, 255}, {2, -2}, 5);
            text->setOutline({0, 0, 0, 255}, -2);
        }
    }
    // The band of an earlier notice goes first, or two would lie on top of each other.
    if (band_) band_->remove();
    const engine::Rect strip = getTargetRect();
    const auto background = engine::NineSlice::create(kBackground);
    background->setAnchor({0, 0});
    background->setSize(strip.size());
    background->setOpacity(127);
    background->setPosition(strip.x, strip.y);
    background->setName(kBackground);
    // One level below the strip, so that the text stays in front of the band.
    scene()->addChild(background, kTopZ - 1);
    band_ = background;
}

void NoticeLayer::_popSystemNotice() {
    if (notices_.empty()) return;
    SYSTEM_NOTICE_WORK::DOWN_DATA notice = notices_.front();
    notices_.pop_front();
    log("Quelta-down_data.show_times is %d", notice.show_times);
    // A notice with showings left goes to the end, so the others get their turn: A with two and B
    // with one run as A, B, A.
    if (--notice.show_times > 0) notices_.push_back(notice);
    _resetSystemNotice();
}

void NoticeLayer::_resetSystemNotice() {
    if (band_) band_->remove();
    if (scrollTarget_) {
        scrollTarget_->removeAllItems();
        scrollTarget_->remove();
    } else {
        log("Quelta-scrollTarget_ is nil!");
    }
    if (!richCurSystemNotice_) log("Quelta-_resetSystemNotice::rich is nil!");
    // Frees the place for the next text; _createSysNoticeText builds nothing while this is set.
    richCurSystemNotice_ = nullptr;
    resumeAt_ = {};
}

bool NoticeLayer::replaySystemNotice(engine::Node*) {
    if (!richCurSystemNotice_) {
        log("not have system notice now");
        return false;
    }
    // The position must be read before the reset lets go of the text, and stored after it, because
    // the reset clears resumeAt_. The notice is still at the front of the queue, so the same one
    // is built again and no showing is used up.
    const Vec2 position = richCurSystemNotice_->position();
    _resetSystemNotice();
    resumeAt_ = position;
    _checkSystemNotice();
    return true;
}
