#pragma once

#include "uiLogin/sceneHome/mail/CMailLayer.h"

/// The tab that tells who has attacked the player's estates.
class CBattleReport : public CMailLayer {
public:
    static engine::Ref<CBattleReport> create(const engine::Widget* rowTemplate, engine::Size size);
    /// Whether a report of an occupation is unread; robberies do not count.
    static bool BattleTesting();
    /// Either text may be null. Both stay as they are for a report of no fight.
    static void getBattleReportWithReportType(const SmsLoadCombatEmailModule& report, std::string* title,
                                              std::string* content);
    static void replayBattle(const SmsLoadCombatEmailModule& report);
    /// Replays the fight.
    void actOn(std::uint64_t id) override;
    /// Collects the tolls that wait among the reports.
    void clearMailList() override;

protected:
    std::vector<Row> sortedRows() override;
    bool markAsRead(std::uint64_t id) override { return markRead(game()->getCombatEmails(), id); }
    bool hasMail() const override { return !game()->getCombatEmails().empty(); }
};
