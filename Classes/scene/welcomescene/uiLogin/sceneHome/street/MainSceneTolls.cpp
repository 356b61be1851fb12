/*
 * Turns toll mails into silver. canGetRoadToll tells whether a mail with silver is waiting,
 * runGetRoadToll hangs a pulsing button on the back button, and releasing that runs
 * checkRoadTollMail, which credits the silver and deletes the mails. tollButton_ records the
 * button and holds off a second one.
 */
#include <ranges>

#include "game/Game.h"
#include "uiLogin/sceneHome/street/MainScene.h"

// Who stops on one of the player's estates pays a toll, which comes as a battle mail. Deleting the mail collects it.

namespace act = engine::act;

namespace {

using Mail = SmsLoadCombatEmailModule;

/// Copies, from the last mail to the first.
std::vector<Mail> tollMails() {
    constexpr int kToll = 0;
    // Whole mails are copied because the callers delete mails while they loop, which must not
    // disturb the list they go through.
    std::vector<Mail> mails;
    for (const Mail* mail : store()->getCombatEmails() | std::views::reverse) {
        if (mail->reportType == kToll) mails.push_back(*mail);
    }
    return mails;
}

void deleteMail(const Mail& mail) {
    constexpr std::int8_t kBattleMails = 2;
    game()->delSms(static_cast<std::uint64_t>(role()->role_id), mail.id, kBattleMails, {});
}

}  // namespace

/// Deletes the broken mails that it meets.
bool MainScene::canGetRoadToll() {
    if (tollButton_) return false;
    for (const Mail& mail : tollMails()) {
        // Stops at the first mail with silver, so broken mails behind it stay for a later call.
        if (mail.silver > 0) return true;
        engine::log("------------------------------------");
        engine::log("错误的战报邮件 %lld, 过路费 %lld 时间%d", static_cast<long long>(mail.id),
                    static_cast<long long>(mail.silver), mail.time);
        deleteMail(mail);
    }
    return false;
}

void MainScene::checkRoadTollMail() {
    engine::log("总共可收取 %d 次过路费邮件", static_cast<int>(store()->getCombatEmails().size()));
    int sum = 0;
    for (const Mail& mail : tollMails()) {
        if (mail.silver > 0) {
            const auto toll = static_cast<int>(mail.silver);
            engine::log("收取了 %d 过路费", toll);
            role()->addSliver(toll);
            sum = limitedSum(sum, toll);
        }
        // Runs for mails without silver too; they add nothing to the sum but are cleared away all
        // the same.
        deleteMail(mail);
    }
    // One number is shown for the whole sum, and none when no mail held silver.
    if (sum > 0) showNum(sum, kSilverGain);
}

void MainScene::runGetRoadToll() {
    if (tollButton_) return;
    const auto button = engine::ImageView::create("v1_shouqian.png");
    button->setName("roadToll");
    button->setTouchEnabled(true);
    button->setPosition(back_->size().width / 2, back_->size().height * 2);
    button->run(act::forever(act::sequence({act::scaleTo(0.5f, 1.3f), act::scaleTo(0.5f, 1)})));
    onReleased(button, {this, &MainScene::checkRoadTollMail});
    back_->addChild(button);
    tollButton_ = button.get();
}
