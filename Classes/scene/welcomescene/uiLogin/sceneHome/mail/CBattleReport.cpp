/*
 * Turns the stored combat reports into the rows of the battle tab, replays their fights and
 * collects tolls when the list is cleared. Tolls lie in the same store as the fights but get no
 * row, so the methods sort them out by reportType. The title and text of a fight come from one
 * table, which the reading window uses too through getBattleReportWithReportType.
 */
#include "uiLogin/sceneHome/mail/CBattleReport.h"

#include <ranges>

#include "engine/core/Director.h"
#include "scene/warscene/WarScene.h"
#include "uiLogin/sceneHome/mail/msort.h"

namespace {

enum ReportType { kToll = 0, kRobbery = 1, kOccupation = 2 };

// One entry for each pair of type and outcome. Tolls have none, so a lookup for a toll finds
// nothing and leaves the caller's strings alone.
constexpr struct {
    ReportType type;
    bool succeeded;
    const char* title;
    const char* content;  // behind the attacker's name
} kTexts[] = {
    {kOccupation, false, "霸占未成功", "试图霸占你的房产，可你狠狠地教训了了他一顿！"},
    {kOccupation, true, "房产被霸占", "霸占了你的宝贵财产！此仇不报非君子，有房才有萌妹子！"},
    {kRobbery, false, "打劫未成功", "试图打劫你的房产，可你狠狠地教训了了他一顿！"},
    {kRobbery, true, "房产被打劫", "抢劫了你的大笔钱财！快用武力告诉他，朕不给，你不能抢！"},
};

}  // namespace

engine::Ref<CBattleReport> CBattleReport::create(const engine::Widget* rowTemplate, engine::Size size) {
    return createTab<CBattleReport>({kBattleMail, 100003, "回放", "暂无战报!"}, rowTemplate, size);
}

bool CBattleReport::BattleTesting() {
    return std::ranges::any_of(game()->getCombatEmails(), [](const auto* report) {
        return report->readFlag == 0 && report->reportType == kOccupation;
    });
}

void CBattleReport::getBattleReportWithReportType(const SmsLoadCombatEmailModule& report, std::string* title,
                                                  std::string* content) {
    for (const auto& texts : kTexts) {
        // Any count of 1 or more is a success: a robbery with `succeeded` 0 gives "打劫未成功", with 1
        // or 2 "房产被打劫".
        if (texts.type != report.reportType || texts.succeeded != (report.succeeded >= 1)) continue;
        if (title) *title = texts.title;
        if (content) *content = report.rivalName + texts.content;
    }
}

std::vector<CMailLayer::Row> CBattleReport::sortedRows() {
    auto& reports = game()->getCombatEmails();
    // Sorts the store itself, not a copy, by rising urgency; the loop then walks it backwards,
    // which puts the most urgent report on top.
    msort::quicklysort(reports, [](const auto* a, const auto* b) { return urgencyOf(a) < urgencyOf(b); });
    std::vector<Row> rows;
    for (const auto* report : reports | std::views::reverse) {
        if (report->reportType == kToll) continue;
        rows.push_back({report->id, report->rivalName, "", report->readFlag != 0});
        getBattleReportWithReportType(*report, &rows.back().outline, nullptr);
    }
    return rows;
}

void CBattleReport::actOn(std::uint64_t id) {
    if (const auto* report = findMail(game()->getCombatEmails(), id)) replayBattle(*report);
    readMail(id);
}

void CBattleReport::clearMailList() {
    // Added up before the base method runs, since clearing empties the store and the amounts would
    // be lost.
    int tolls = 0;
    for (const auto* report : game()->getCombatEmails()) {
        if (report->reportType == kToll && report->silver > 0) tolls = limitedSum(tolls, double(report->silver));
    }
    CMailLayer::clearMailList();
    // Reports still in the store mean that nothing was cleared, as when the base method finds no
    // rows and only shows a message. The silver is then not credited, so it cannot be counted
    // twice.
    if (game()->getCombatEmails().empty()) role()->addSliver(tolls);
}

void CBattleReport::replayBattle(const SmsLoadCombatEmailModule& report) {
    // Only the two kinds of fight have a replay type; anything else would fall into the occupation
    // branch below.
    if (report.reportType != kRobbery && report.reportType != kOccupation) return;
    const WAR_TYPE type = report.reportType == kRobbery ? WAR_TYPE_MAIL_REPLAY_1 : WAR_TYPE_MAIL_REPLAY_2;
    if (const auto replay = WarScene::scene(type, static_cast<std::int64_t>(report.battleRecordId), 0, 0, 0))
        engine::Director::instance().push(replay);
}
