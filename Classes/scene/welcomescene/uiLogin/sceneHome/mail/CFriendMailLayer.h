#pragma once

#include "uiLogin/sceneHome/mail/CMailLayer.h"

/// The tab with letters from other players.
class CFriendMailLayer : public CMailLayer {
public:
    static engine::Ref<CFriendMailLayer> create(const engine::Widget* rowTemplate, engine::Size size);
    /// Whether one is unread.
    static bool FreadTesting();
    /// Opens the letter form for an answer.
    void actOn(std::uint64_t id) override;

protected:
    std::vector<Row> sortedRows() override;
    bool markAsRead(std::uint64_t id) override { return markRead(game()->getFriendEmails(), id); }
    bool hasMail() const override { return !game()->getFriendEmails().empty(); }
};
