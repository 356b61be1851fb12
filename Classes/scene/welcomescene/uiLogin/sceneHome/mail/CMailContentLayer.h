#pragma once

#include <string>

#include "uiLogin/sceneHome/mail/MailSheet.h"
#include "uiLogin/sceneHome/mail/Mails.h"

class CMailLayer;

/// One mail in full. It takes the place of the mail window and brings that back, however it is closed.
class CMailContentLayer : public MailSheet {
public:
    /// The buttons do what those of the mail's row in that tab do. Null when the mail has gone.
    static engine::Ref<CMailContentLayer> create(CMailLayer* tab, MailKind kind, std::uint64_t id) {
        return built(&CMailContentLayer::init, tab, kind, id);
    }
    /// The one on the running scene, or null.
    static CMailContentLayer* current();
    /// The local calendar day.
    static std::string MailFormatTime(int secondsSince1970);

    void close() override;

private:
    bool init(CMailLayer* tab, MailKind kind, std::uint64_t id);
    void initTextEffects();
    bool showMail(MailKind kind);
    void show(const std::string& sender, const std::string& subject, int time, const std::string& text,
              const char* action);
    void clickMSGContent(engine::Widget* button);

    engine::WeakRef<CMailLayer> tab_;
    std::uint64_t id_ = 0;
    bool hidMailWindow_ = false;
};
