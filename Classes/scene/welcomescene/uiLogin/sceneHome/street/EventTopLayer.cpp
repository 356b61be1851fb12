/*
 * Shows one shared bar above whichever estate panel is open and times that panel's entrance.
 * initMateInfo chooses between a visitor's view of the owner and the player's own message board;
 * both end in EndAction, which slides the bar up and then drops the panel in. A running search
 * delays this until its closing animation is over. Since the bar is reused, create must first
 * clear what the last panel left, and leaving the scene with the board open sends the message.
 */
#include "uiLogin/sceneHome/street/EventTopLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/NumberedFiles.h"
#include "engine/action/Actions.h"
#include "engine/base/Utf8.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::Director;
using engine::Ref;
using engine::Text;
using engine::Widget;
namespace act = engine::act;

Ref<EventTopLayer> EventTopLayer::eventTopLayer_;

namespace {

constexpr int kMessageCharacters = 15;
constexpr std::size_t kMessageBytes = 63;
constexpr engine::Vec2 kPhrasesAt{425, 241};

Ref<engine::Action> frames(const char* format) { return GlobalFunction::CreateIntervalActionByPlist(format, 1, 0.12f); }
Ref<engine::Action> passingFaces() { return frames("pi_pei_2_%d.png"); }

engine::Sprite* addSpriteInMiddle(engine::Node* parent, int z) {
    const auto sprite = engine::Sprite::create();
    sprite->setPosition(parent->size().width / 2, parent->size().height / 2);
    parent->addChild(sprite, z);
    return sprite;
}

/// As many whole characters as the request holds.
std::string cutToFit(const std::string& text) {
    // Here next is the end of the character just read and fitting the end of the last one within
    // 63 bytes. With three-byte characters 21 fill it exactly; the 22nd would end at 66 and is
    // left out whole.
    std::size_t fitting = 0;
    for (std::size_t next = 0; next < text.size(); fitting = next) {
        engine::nextCharacter(text, next);
        if (next > kMessageBytes) break;
    }
    return text.substr(0, fitting);
}

/// Null after a log-out.
RoleBaseModule* ownRecord() {
    const auto& roles = game()->getRoleBaseList();
    return roles.empty() ? nullptr : roles.front();
}

}  // namespace

Ref<EventTopLayer> EventTopLayer::create() {
    if (!eventTopLayer_) {
        eventTopLayer_ = built(&EventTopLayer::init);
        if (!eventTopLayer_) return nullptr;
        Director::instance().atShutdown([] { eventTopLayer_ = nullptr; });
    }
    // Taking the bar off its old parent comes first: if it is still in a running scene, onExit
    // sends the edited message before the field is filled anew.
    eventTopLayer_->remove();
    eventTopLayer_->stopAllActions();
    eventTopLayer_->setVisible(true);
    eventTopLayer_->updateData();
    return eventTopLayer_;
}

bool EventTopLayer::init() {
    Ref<Widget> layout = engine::loadLayout("event_topbox.csb");
    if (!layout) layout = Widget::create();  // the panel below comes after this bar
    root_ = layout;
    setSize(layout->size());
    addChild(layout);
    TextEffect::textAddStroke(find<Text>("lv"), {0, 0, 0}, TextEffect::kLight, 2);
    TextEffect::textAddStroke(find<Text>("name"), {28, 15, 5}, TextEffect::kLight, 2);

    wordsPanel_ = find<Widget>("PanelWords");
    wordsPanel_->setVisible(false);
    inputPanel_ = find<Widget>("PanelInput");
    inputPanel_->setVisible(false);
    onReleased(inputPanel_->find<Widget>("btnSubmit"), {this, &EventTopLayer::touchDownAction});
    input_ = inputPanel_->find<engine::TextField>("inputArea");
    input_->setFocused(true);
    input_->setMaxLength(kMessageCharacters);

    phrases_ = &*find<Widget>("PanelList");
    // The list leaves the layout so that it can hang on the scene; phrases_ keeps it alive while
    // it has no parent.
    phrases_->detach();
    // Counting stops at the first missing number, so a gap at txt4 would leave txt5 without a
    // handler.
    for (int i = 1; const auto phrase = phrases_->find<Text>(strFormat("txt%d", i)); ++i) {
        onReleased(phrase, {this, &EventTopLayer::listViewTouchEvent});
    }
    return true;
}

void EventTopLayer::updateData() {
    if (matching_) matching_->remove();
    if (shine_) shine_->remove();
}

void EventTopLayer::initMateInfo(const OtherPlayerWithDiceModule* opponent, Widget* panelRoot, bool stopMatching) {
    panel_ = panelRoot;
    inputPanel_->setVisible(!opponent);
    wordsPanel_->setVisible(opponent);
    if (!opponent) return initInfo();
    opponent_ = *opponent;
    // The copy above must exist by now, because the search's closing animation reads it later
    // through gxAction. Here the panel waits for that animation; without a search the bar starts
    // to slide at once.
    if (stopMatching && matching_) return removeMateAction();
    initMateUiInfo();
    EndAction();
}

void EventTopLayer::showCard(const std::string& name, int sex, int level) {
    find<engine::ImageView>("avatar")->setPicture(sex == 2 ? "v1_woman.png" : "v1_man.png");
    find<Text>("lv")->setText(std::to_string(level));
    find<Text>("name")->setText(name);
}

// --- The message board ---

void EventTopLayer::initInfo() {
    showPhrases(false);
    showCard(role()->name, role()->sex, role()->level);
    if (const RoleBaseModule* own = ownRecord()) input_->setText(own->message);
    EndAction();
}

void EventTopLayer::showPhrases(bool shown) {
    phrases_->detach();
    phrases_->setVisible(shown);
    phrases_->setPosition(kPhrasesAt);
    Director::instance().scene()->addChild(phrases_, kOverlayZ);
}

void EventTopLayer::listViewTouchEvent(Widget* phrase) { input_->setText(static_cast<Text*>(phrase)->text()); }

void EventTopLayer::onExit() {
    Layer::onExit();
    if (!inputPanel_->isVisible()) return;
    submitMsg();
    phrases_->setVisible(false);
    phrases_->detach();
}

void EventTopLayer::submitMsg() {
    if (!ownRecord()) return;
    // By the time of the reply the field may serve another panel.
    const std::string message = cutToFit(input_->text());
    // The local record changes only after a successful reply and is looked up anew, since the
    // player may have logged out in between.
    game()->setMessageForBuilding({.message = message}, {this, [message](engine::Node*, const FullMessage& reply) {
                                                             RoleBaseModule* own = ownRecord();
                                                             if (own && GlobalFunction::isMsgSuccess(reply.status))
                                                                 own->message = message;
                                                         }});
}

// --- The search ---

void EventTopLayer::createMateAction() {
    wordsPanel_->find<Text>("words")->setText("匹配中...");
    find<Text>("name")->setText("");  // the last owner's would show beside the passing faces
    loadActionImg();
    setScale(0.8f);
    const auto panel = find("PanelInfo");
    // Without the panel no search picture exists, and initMateInfo then goes straight to the
    // owner's card.
    if (!panel) return;
    matching_ = addSpriteInMiddle(panel, 101);
    // The opening frames and one round of faces play once, then finishAction repeats the faces
    // until an owner is given.
    matching_->run(
        act::sequence({frames("pi_pei_1_%d.png"), passingFaces(), act::call({this, &EventTopLayer::finishAction})}));
}

void EventTopLayer::loadActionImg() {
    for (const std::string& sheet : numberedFiles("pi_pei_%d.plist")) engine::FrameCache::instance().addSheet(sheet);
}

void EventTopLayer::finishAction() { matching_->run(act::forever(passingFaces())); }

void EventTopLayer::removeMateAction() {
    // One more round of faces, then the owner's card with its shine, then the search picture moves
    // 500 to the left; EndAction removes both sprites and goes on to the panel.
    matching_->run(act::sequence({passingFaces(), act::call({this, &EventTopLayer::gxAction}),
                                  act::moveBy(0.3f, {-500, 0}), act::call({this, &EventTopLayer::EndAction})}));
}

void EventTopLayer::gxAction() {
    initMateUiInfo();
    shine_ = addSpriteInMiddle(find("name"), 0);
    shine_->run(act::forever(frames("pi_pei_3_%d.png")));
}

void EventTopLayer::initMateUiInfo() {
    showCard(opponent_.ownerName, opponent_.sex, opponent_.level);
    wordsPanel_->find<Text>("words")->setText(opponent_.message);
}

// --- Making room for the panel ---

void EventTopLayer::EndAction() {
    updateData();
    setScale(1);
    // The three moves add up to 155 + 30 - 20 = 165 upwards in half a second, so a bar placed at
    // 300 comes to rest at 465.
    run(act::sequence({act::moveBy(0.3f, {0, 155}), act::moveBy(0.1f, {0, 30}), act::moveBy(0.1f, {0, -20}),
                       act::call({this, &EventTopLayer::openRobLayerAction})}));
}

void EventTopLayer::openRobLayerAction() {
    // The reference is weak: a panel closed during the slide is gone by now.
    if (!panel_) return;
    const float height = panel_->size().height;
    const float y = root_->position().y;
    panel_->setVisible(true);
    // One below the bar, so the panel drops in from behind it; endOpenRobLayer raises it when it
    // has arrived.
    panel_->setZ(z() - 1);
    panel_->setY(y + height);
    panel_->run(act::sequence({GlobalFunction::GetInLayerAction(panel_->position(), static_cast<int>(height - y)),
                               act::call({this, &EventTopLayer::endOpenRobLayer})}));
}

void EventTopLayer::endOpenRobLayer() {
    if (panel_) panel_->setZ(root_->z() + 2);
}
