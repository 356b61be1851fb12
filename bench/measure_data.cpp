// Prints what it takes to load all tables of the package and to read a battle report, and fails when a goal is missed.

#include <malloc.h>

#include <filesystem>
#include <memory>
#include <tuple>

#include "bench/Goals.h"
#include "bench/Package.h"
#include "engine/io/Files.h"
#include "game/BattleRecords.h"
#include "tool/AchievementCfgUtils.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/ArenaCfgUtils.h"
#include "tool/BlackMarketCfgUtils.h"
#include "tool/BuffCfgUtils.h"
#include "tool/BuildingsUtils.h"
#include "tool/BuyEstateCfgUtils.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/CTechnicalUils.h"
#include "tool/ChallengeRewardsUtil.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/CodeMapCfgUtils.h"
#include "tool/DecomposesGeneralCardCfgUtils.h"
#include "tool/EventUtils.h"
#include "tool/FormulaCfgUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralCardCfgUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/GeneralsSkillUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/GropRandom.h"
#include "tool/GropWuJiang.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/InitGeneralsCfgUtils.h"
#include "tool/LevelUpData.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/MouthCfgUtils.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/NewGuideCfgUtils.h"
#include "tool/PackClassUtils.h"
#include "tool/PostHouseCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/RichTextCfgUtils.h"
#include "tool/RoadUtils.h"
#include "tool/RoleNameUtils.h"
#include "tool/SensitiveWordCfgUtils.h"
#include "tool/SevenGifts.h"
#include "tool/SignInCfgUtils.h"
#include "tool/SilverChangeUtils.h"
#include "tool/StreetNOInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/UnLockCfgUtils.h"
#include "tool/VipCfgUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "tool/tool_war/SpecialUtils.h"

namespace {

/// One reader of each kind.
using AllReaders =
    std::tuple<SystemCfgUtils, GeneralCfgUtils, BuffCfgUtils, PropsInfoUtils, ReWardCfgUtils, MonsterCfgUtils,
               AchievementCfgUtils, AllGeneralCfgUtils, ArenaCfgUtils, BlackMarketCfgUtils, BuildingsUtils,
               BuyEstateCfgUtils, CHouseInfoUtils, CTechnicalUils, ChallengeRewardsUtil, ChaptersInfoUtils,
               CodeMapCfgUtils, DecomposesGeneralCardCfgUtils, EventUtils, FormulaCfgUtils, GameRoleCfgUtils,
               GeneralCardCfgUtils, GeneralsSkillUtils, GeneralsTrainUtils, GropRandom, GropWuJiang, HierarchyCfgUtils,
               InitGeneralsCfgUtils, LevelUpData, MouthCfgUtils, MysteryGiftCfgUtils, NewGuideCfgUtils, PackClassUtils,
               PostHouseCfgUtils, RichTextCfgUtils, RoadUtils, RoleNameUtils, SensitiveWordCfgUtils, SevenGifts,
               SignInCfgUtils, SilverChangeUtils, StreetNOInfoUtils, UnLockCfgUtils, VipCfgUtils, MintMarkCfgUtils,
               SpecialUtils>;

std::unique_ptr<AllReaders> loadAll() {
    // Building the tuple builds every reader in it, and one like SpecialUtils reads its tables in
    // its constructor.
    auto readers = std::make_unique<AllReaders>();
    // These two are also told which street to load, so building them isn't enough for the
    // measurement.
    for (int street : {2, 3}) {
        std::get<BuildingsUtils>(*readers).initConfigFile(street);
        std::get<RoadUtils>(*readers).initConfigFile(street);
    }
    return readers;
}

// Bytes that malloc() counts as in use in its heap, whoever asked for them: 41,943,040 are 40 MB.
// Only the difference of two readings says something about the tables.
double heldMegabytes() { return static_cast<double>(mallinfo2().uordblks) / (1 << 20); }

void tables() {
    const double before = heldMegabytes();
    const double start = now();
    // The readers have to live until the heap is read again below, or what they hold would be
    // missing from the difference. There is one round only, since the first load is what counts.
    const auto readers = loadAll();  // with the shared ones that they ask
    report("all tables, first load", now() - start, 150, "ms");
    report("all tables, held", heldMegabytes() - before, 40, "MB");
    // Missing tables load quickly and take no room, so both goals above would be reached without
    // them. One road table and one system value stand for the rest, and a failure here fails the
    // run.
    if (!std::get<RoadUtils>(*readers).checkLoadedInfo(3) ||
        std::get<SystemCfgUtils>(*readers).getCfgIntValue("role_level_max") == 0) {
        std::printf("no tables: build the resources first\n");
        allReached = false;
    }
}

/// 255 actions that each hit the whole other side.
void battleReport() {
    // 255 is the most that a count of one byte can hold.
    constexpr std::uint8_t kActions = 255, kCells = 9;
    MemWR out;
    // The order has to match what AttackRecord reads. The number of actions comes last, right
    // before the actions, and must equal the rounds of the loop.
    out.writeFields(std::uint64_t{1}, wire::gap<64>, std::int8_t{3}, std::uint8_t{0}, std::uint8_t{0}, std::uint8_t{0},
                    kActions);
    for (int i = 0; i < kActions; ++i) {
        // Halved to fit a signed byte: the last i, 254, gives 127, its highest value. Two actions
        // in a row share each number.
        out.writeFields(static_cast<std::int8_t>(i / 2), std::int8_t{1}, std::int8_t{0}, std::int8_t{1},
                        std::int32_t{0});
        // A list starts with its length, here in one byte, followed by nine default records. The
        // nine cells of both lists make 18 records an action.
        out.writeList<std::uint8_t>(std::vector<RECORD::RefenseRecord>(kCells));
        out.writeList<std::uint8_t>(std::vector<RECORD::SettlementRecord>(kCells));
    }
    bool whole = true;
    const double milliseconds = quickest(10, 100, [&] {
        MemWR in(out.getMemData(), out.getWriteLength());
        // A new record for each run, so that no run finds the actions of the one before.
        AttackRecord record;
        // After one failure the rest of the runs skip the reading and look quick, so whole has to
        // be part of the result below.
        whole = whole && record.read(in) && record.actions.size() == kActions;
        record.addTimeStamps();
    });
    allReached = allReached && whole;
    // From milliseconds to microseconds: 0.08 becomes 80.
    report("a battle report of 255 actions", milliseconds * 1000, 100, "us");
}

/// Writing and reading a body, each with a buffer of its own as the game does it.
template <class Write, class Read>
void body(const std::string& what, Write write, Read read) {
    MemWR out;
    // Written once outside the clock, to learn the length and to have a body for the reading runs.
    write(out);
    const int length = out.getWriteLength();
    // Milliseconds a run become nanoseconds a byte: 0.0003 ms for 300 bytes are 300 ns, so 1 a
    // byte. The body mustn't be empty, as its length is the divisor.
    const auto perByte = [length](const std::function<void()>& work) { return quickest(20, 500, work) * 1e6 / length; };
    const std::string name = what + ", " + std::to_string(length) + " bytes";
    report((name + ", written").c_str(), perByte([&] {
               MemWR to;
               write(to);
           }),
           1, "ns/byte");
    bool whole = true;
    report((name + ", read").c_str(), perByte([&] {
               MemWR from(out.getMemData(), length);
               // The read stands before whole, so that it takes place in each run even after one
               // has failed, and the time stays that of real reading.
               whole = read(from) && whole;
           }),
           1, "ns/byte");
    allReached = allReached && whole;
}

void records() {
    const SMS_LOAD::UP_DATA mail{1, "来自主公的信", std::string(250, 'x'), 2, "赵子龙", 3, 1};
    body("a mail", [&](MemWR& out) { mail.write(out); }, [](MemWR& in) { return SMS_LOAD::UP_DATA().read(in); });
    // A hundred fit the list's count of one byte, which ends at 255.
    const std::vector<LOAD_GENERALS::DOWN_DATA> generals(100);
    body(
        "a list of generals", [&](MemWR& out) { out.writeList<std::uint8_t>(generals); },
        [](MemWR& in) {
            // Starts empty in each run, so that the growth of the list is part of the time.
            std::vector<LOAD_GENERALS::DOWN_DATA> list;
            return in.readList<std::uint8_t>(list);
        });
}

}  // namespace

int main() {
    // Has to come before tables(), whose readers find and decode their files through the search
    // paths and the hook set here. The other two measure bodies that they build in memory.
    openPackage();
    tables();
    battleReport();
    records();
    // A missed goal and a failed read both end up in this flag, so a script needs only the exit
    // code.
    return allReached ? 0 : 1;
}
