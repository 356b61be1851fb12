#pragma once

#include <cstdint>
#include <string>

#include "game/Game.h"
#include "uiCommon/control/CursorTextField.h"
#include "uiLogin/sceneHome/mail/MailSheet.h"

/// Writes a letter; one to the player himself is feedback for the makers. It hides the mail window or the mail being
/// read, and brings back what it hid, however it is closed.
class CMailSendLayer : public MailSheet, public CursorTextField {
public:
    static engine::Ref<CMailSendLayer> create(std::uint64_t recipientId, const std::string& recipientName) {
        return built(&CMailSendLayer::init, recipientId, recipientName);
    }

protected:
    void close() override;
    void beforeDraw() override { CursorTextField::visit(); }

private:
    bool init(std::uint64_t recipientId, const std::string& recipientName);
    void clickText(engine::TextField* field, engine::FieldEvent event);
    void clickMSGSend();
    void finishSendMail(engine::Node*, const FullMessage& reply);

    std::uint64_t recipientId_ = 0;
    bool hidMailWindow_ = false;
};
