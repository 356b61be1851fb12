/*
 * Keeps a list of row widgets in step with a store of mails and carries out reading, deleting and
 * clearing with the server. Subclasses supply the rows and the action, while updateMailList fits
 * the widgets to those rows each time the tab enters the scene or a reply arrives. Each button
 * carries its mail's id, and clickMSGItem uses the button's tag to choose between opening, acting
 * and deleting. Deletions show a waiting layer that their callbacks must close.
 */
#include "uiLogin/sceneHome/mail/CMailLayer.h"

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/mail/CMailContentLayer.h"

using engine::Text;
using engine::Widget;

namespace {

// The values are indices into kRowButtons and serve as the buttons' tags.
enum RowButton { kOpen = 0, kAction = 1, kDelete = 2 };
constexpr const char* kRowButtons[] = {"msglistItem", "reply", "delete"};
constexpr engine::Color kGrey{127, 127, 127};
constexpr int kPromptTag = 101;

/// The mails are gone from the store whatever the server says.
void tellOutcome(const FullMessage& reply, const char* success) {
    GlobalFunction::showMsg(GlobalFunction::isMsgSuccess(reply.status) ? success
                                                                       : GlobalFunction::getMsgCode(reply.status));
}

}  // namespace

void CMailLayer::init(const Tab& tab, const Widget* rowTemplate, engine::Size size) {
    tab_ = tab;
    setTag(tab.tag);
    setSize(size);
    // Cloned because the action's caption differs from tab to tab; writing it into the shared
    // template would change it for the others.
    rowTemplate_ = rowTemplate->clone();
    rowTemplate_->find<Text>("huifu")->setText(tab.action);
    list_ = CMyListView::create();
    list_->setSize(size);
    list_->setBounce(true);
    list_->setSpacing(5);
    addChild(list_);
}

void CMailLayer::onEnter() {
    Layer::onEnter();
    updateMailList();
}

// --- Rows ---

void CMailLayer::updateMailList() {
    deleting_ = false;
    checkHaveMail();
    // Widgets are reused: with 5 in the list, 3 mails drop two and 7 mails add two. All are then
    // filled again, so it does not matter which ones were dropped.
    const std::vector<Row> rows = sortedRows();
    while (list_->count() > std::ssize(rows)) list_->removeLast();
    while (list_->count() < std::ssize(rows)) list_->append(createRow());
    for (int i = 0; i < list_->count(); ++i) fillRow(list_->at(i), rows[i]);
    list_->layoutNow();
}

void CMailLayer::checkHaveMail() {
    if (hasMail()) {
        removeChild(kPromptTag);
    } else {
        GlobalFunction::addPromptMsg(this, tab_.emptyPrompt);
    }
}

engine::Ref<Widget> CMailLayer::createRow() {
    const auto row = rowTemplate_->clone();
    for (const int tag : {kOpen, kAction, kDelete}) {
        const auto button = row->find<Widget>(kRowButtons[tag]);
        button->setTag(tag);
        onReleased(button, {this, &CMailLayer::clickMSGItem});
    }
    return row;
}

void CMailLayer::fillRow(Widget* widget, const Row& row) const {
    widget->find<Text>("sender")->setText(row.sender);
    const auto outline = widget->find<Text>("outline");
    outline->setText(row.outline);
    // The unread colour is fetched from the template, since a reused row may still be grey from
    // its last mail.
    outline->setColor(row.read ? kGrey : rowTemplate_->find("outline")->color());
    const auto action = widget->find<Widget>(kRowButtons[kAction]);
    action->setColor(row.canAct ? engine::Color{255, 255, 255} : kGrey);
    action->setTouchEnabled(row.canAct);
    // The id is read from the button at the time of the click, so a reused row acts on the mail it
    // shows now.
    for (const char* name : kRowButtons) widget->find(name)->setUserValue(row.id);
}

void CMailLayer::clickMSGItem(Widget* button) {
    const auto id = button->userValue<std::uint64_t>(0);
    if (button->tag() == kDelete) {
        deleteMail(id);
    } else if (button->tag() == kAction) {
        // An unset id reads as 0, which delMailItem refuses.
        actOn(id);
    } else if (const auto window = CMailContentLayer::create(this, tab_.kind, id)) {
        engine::Director::instance().scene()->addChild(window);
        // Reached only if the window could be made, so a mail that has gone is not reported as
        // read.
        readMail(id);
    }
}

// --- Reading, deleting, clearing ---

void CMailLayer::readMail(std::uint64_t id) {
    // markAsRead is false for a mail already read, which keeps repeated openings from sending the
    // request again.
    if (markAsRead(id)) game()->readSms(id, tab_.kind, {game(), &GameService::unUseCallBack});
}

bool CMailLayer::deleteMail(std::uint64_t id) {
    delMailItem(id);
    return true;
}

void CMailLayer::delMailItem(std::uint64_t id) {
    if (id == 0) return;  // 0 would be all of them
    deleting_ = true;
    WaitingLayer::showLayer();
    game()->delSms(game()->getGameRoleID(), id, tab_.kind, {this, &CMailLayer::delMailCallBack});
}

void CMailLayer::delMailCallBack(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // updateMailList clears deleting_, so if the list was refilled while the request was under
    // way, success is not announced. A failure always is.
    if (deleting_ || !GlobalFunction::isMsgSuccess(reply.status)) tellOutcome(reply, "删除邮件成功");
    updateMailList();
    // Needed where the reading window stayed open for a confirmation; if it has closed already,
    // nothing happens.
    closeReadingWindow();
}

void CMailLayer::clearMailList() {
    // Counts rows, not stored mails, and sends no request for an empty list.
    if (list_->count() == 0) return GlobalFunction::showMsg("木有邮件了");
    WaitingLayer::showLayer();
    // An id of 0 stands for all mails of this kind.
    game()->delSms(game()->getGameRoleID(), 0, tab_.kind, {this, &CMailLayer::clearMailCallBack});
}

void CMailLayer::clearMailCallBack(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    updateMailList();
    tellOutcome(reply, "清空邮件成功");
}

// --- The other windows ---

bool CMailLayer::showMSGLayer(bool show) {
    CMSGLayer* window = CMSGLayer::getThis();
    // Nothing to do without a window, or when it is already as wanted: hiding one that has no
    // parent compares false with false and returns false. CMailContentLayer relies on the result
    // to know whether to show it again.
    if (!window || (window->parent() != nullptr) == show) return false;
    if (show) {
        // Put back at its own z, so it returns to the same depth among the scene's children.
        engine::Director::instance().scene()->addChild(window, window->z());
    } else {
        window->detach();
    }
    return true;
}

void CMailLayer::showContentLayer(bool visible) {
    if (CMailContentLayer* window = CMailContentLayer::current()) window->setVisible(visible);
}

void CMailLayer::closeReadingWindow() {
    if (CMailContentLayer* window = CMailContentLayer::current()) window->close();
}
