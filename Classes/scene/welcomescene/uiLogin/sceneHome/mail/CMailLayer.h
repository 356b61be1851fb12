#pragma once

#include <string>
#include <vector>

#include "net/Message.h"
#include "uiCommon/control/myListView.h"
#include "uiLogin/sceneHome/mail/Mails.h"

/// What the three tabs of the mail window share: a list with a row for each mail, and reading, deleting and clearing.
/// The list is filled anew whenever the tab comes into view.
class CMailLayer : public engine::Layer {
public:
    void updateMailList();
    CMyListView* getListView() const { return list_; }

    /// Marks a mail as read, and tells the server the first time.
    void readMail(std::uint64_t id);
    /// What the delete button of a row or of the reading window does. False when it has only asked so far.
    virtual bool deleteMail(std::uint64_t id);
    /// The other button of the two: answer, replay or take.
    virtual void actOn(std::uint64_t id) = 0;
    /// What the window's clear button does.
    virtual void clearMailList();

    /// Takes the mail window out of the scene, or puts it back. False when there was nothing to do.
    static bool showMSGLayer(bool show);
    /// Shows or hides the reading window, if there is one.
    static void showContentLayer(bool visible);
    static void closeReadingWindow();

protected:
    struct Row {
        std::uint64_t id;
        std::string sender;
        std::string outline;
        bool read;
        bool canAct = true;
    };
    struct Tab {
        MailKind kind;
        int tag;
        const char* action;  // on the button that calls `actOn`
        const char* emptyPrompt;
    };

    template <class Layer>
    static engine::Ref<Layer> createTab(const Tab& tab, const engine::Widget* rowTemplate, engine::Size size) {
        const auto layer = engine::make<Layer>();
        layer->init(tab, rowTemplate, size);
        return layer;
    }
    void onEnter() override;
    /// Sorts the store's list and gives its rows, the top one first.
    virtual std::vector<Row> sortedRows() = 0;
    /// False when there was nothing to mark.
    virtual bool markAsRead(std::uint64_t id) = 0;
    virtual bool hasMail() const = 0;
    void delMailItem(std::uint64_t id);

private:
    void init(const Tab& tab, const engine::Widget* rowTemplate, engine::Size size);
    void checkHaveMail();
    engine::Ref<engine::Widget> createRow();
    void fillRow(engine::Widget* widget, const Row& row) const;
    void clickMSGItem(engine::Widget* button);
    void delMailCallBack(engine::Node*, const FullMessage& reply);
    void clearMailCallBack(engine::Node*, const FullMessage& reply);

    Tab tab_{};
    engine::Ref<CMyListView> list_;
    engine::Ref<engine::Widget> rowTemplate_;
    bool deleting_ = false;  // the list still shows a mail that is on its way out
};
