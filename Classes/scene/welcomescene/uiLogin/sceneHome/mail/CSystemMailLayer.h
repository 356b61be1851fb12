#pragma once

#include "uiLogin/sceneHome/mail/CMailLayer.h"

/// The tab with mails from the game itself. They may bring things, and none is lost without a warning.
class CSystemMailLayer : public CMailLayer {
public:
    static engine::Ref<CSystemMailLayer> create(const engine::Widget* rowTemplate, engine::Size size);
    /// Whether one is unread or has something to take.
    static bool SystemTesting();
    /// Null when it has gone.
    static SmsLoadSysEmailModule* getSysMail(std::uint64_t id) { return findMail(game()->getSysEmails(), id); }
    static bool canGetReward(const SmsLoadSysEmailModule* mail) {
        return !mail->attachments.empty() && mail->takenFlag == 0;
    }
    /// Whether any mail has something to take.
    static bool haveReward();
    /// Shows text and attachments in place of the label "msgInfo" of a reading window.
    static void setRewardContent(engine::Widget* root, const SmsLoadSysEmailModule& mail);

    void actOn(std::uint64_t id) override { getSystemReward(id); }
    bool deleteMail(std::uint64_t id) override;
    void clearMailList() override;

protected:
    std::vector<Row> sortedRows() override;
    bool markAsRead(std::uint64_t id) override { return markRead(game()->getSysEmails(), id); }
    bool hasMail() const override { return !game()->getSysEmails().empty(); }

private:
    void clickCheckClearSysMail(engine::Widget* sender, engine::TouchCode code);
    /// Takes the attachments.
    void getSystemReward(std::uint64_t id);
    void finishGetReward(std::uint64_t id, const FullMessage& reply);
};
