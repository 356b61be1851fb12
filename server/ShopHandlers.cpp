/*
 * Answers the requests that spend silver or gold or collect gifts: the store and its purchases,
 * stamina and orders, the silver exchange, the black market and the VIP rewards. kRows ties
 * message codes to handlers, and shopRows() hands the table out. A handler reads its fields from
 * call.in in wire order, checks them, and then either refuses or books the change on the role and
 * writes its answer to call.out. The counters in role.today are shared state: the buying handlers
 * raise them, and the handlers that report prices and remaining purchases read them back.
 */
#include <algorithm>

#include "game/RequestRecords.h"
#include "server/Call.h"

namespace loopback {

namespace {

// Follows the number of tabs in the store's answer. It is an int, and that type decides what
// writeType() sends, so another type would shift the fields behind it.
constexpr int kStoreStamp = 1;

// The sale is in tenths of the list price: 50 at sale 8 gives 400 / 10 = 40, and 10 is the full
// price. Multiplying first loses less to rounding; 15 at sale 9 gives 135 / 10 = 13.
int unitPrice(const Json::Value& offer) { return offer["price"].asInt() * offer["sale"].asInt() / 10; }
bool isRecharge(const Json::Value& offer) { return offer["currency"].asInt() > 2; }

// Goes through the whole shop once for each tab, because the number of offers has to be written
// before the offers themselves. Offers keep the order of the table, and one whose tab is not in
// kTabs is not sent.
void loadStore(Call& call) {
    static const char* const kTabs[] = {"道具类", "月卡类", "财宝类"};
    MemWR& out = call.out;
    out.writeType(static_cast<std::uint8_t>(std::size(kTabs)));
    out.writeType(kStoreStamp);
    for (const char* tab : kTabs) {
        std::string title = tab;
        std::vector<const Json::Value*> offers;
        for (const auto& offer : call.world.rules.data["shop"])
            if (offer["tab"].asString() == tab) offers.push_back(&offer);
        out.writeFields(wire::text<32>(title), static_cast<std::uint8_t>(offers.size()));
        for (const auto* offer : offers) {
            const auto& o = *offer;
            out.writeFields(o["id"].asInt(), o["code"].asInt(), 0, o["limit"].asInt(), o["seconds"].asInt(),
                            static_cast<std::uint8_t>(o["kind"].asInt()), wire::gap<3>, std::uint8_t{1});
            // The price shown comes from the same unitPrice() that buy() charges with, so the two
            // cannot drift apart. The list price goes beside it without the sale.
            STORE_DATA::PAYMENT payment;
            payment.currency = static_cast<std::int8_t>(o["currency"].asInt());
            payment.discount = static_cast<std::uint8_t>(o["sale"].asInt());
            payment.listPrice = o["price"].asInt();
            payment.price = unitPrice(o);
            payment.write(out);
        }
    }
}

void loadPurchases(Call& call) {
    const auto& purchases = call.role().today.purchases;
    call.out.writeType(static_cast<std::uint8_t>(purchases.size()));
    for (const auto& [offer, count] : purchases) call.out.writeFields(offer, count);
}

// Checks come before the first change to the role, so a refused purchase costs nothing. A recharge
// or an order in state -1 skips the booking but still gets an order number and its state as the
// answer.
void buy(Call& call) {
    const int id = call.in.readType<std::int32_t>(), count = call.in.readType<std::int8_t>();
    const auto& offer = call.world.rules.offer(id);
    Role& role = call.role();
    // An unknown id yields a null offer. A count below 1 has to stop here, as a negative one would
    // make the price negative.
    if (offer.isNull() || count < 1) return call.refuse();
    const int state = call.next("order", 0);  // 1: to be confirmed, -1: not sold
    if (!isRecharge(offer) && state != -1) {  // the channel's payment brings a recharge
        const int price = unitPrice(offer) * count, limit = offer["limit"].asInt();
        // The total with this purchase, which is why it is assigned to the counter below and not
        // added. With a limit of 5 and 3 bought today, 3 more make 6 and are refused; a limit of 0
        // means none.
        const int bought = countIn(role.today.purchases, id) + count;
        const bool silver = offer["currency"].asInt() == 1;
        if ((silver ? role.base.silver : role.base.gold) < price || (limit > 0 && bought > limit)) return call.refuse();
        Book book = call.book();
        silver ? book.takeSilver(price) : book.takeGold(price);
        book.addProp(offer["code"].asInt(), count);
        role.today.purchases[id] = bought;
    }
    call.out.writeFields(call.world.newId(), static_cast<std::int8_t>(state));
}

void confirmPurchase(Call&) {}

// --- Stamina, orders, silver ---

void writePrice(Call& call, int left, int price) {
    // The number left goes out as a signed byte. It can fall below zero when the allowance is
    // smaller than what was already bought, so 3 - 5 = -2 is sent as 0.
    call.out.writeFields(static_cast<std::int8_t>(std::clamp(left, 0, 127)), wire::gap<3>, price);
}

// Today's allowance at the current VIP level less what was bought today. The result may be
// negative, so callers test for less than 1 and not for 0.
int mobilityLeft(Call& call) { return call.book().vip()["daMobility"].asInt() - call.role().today.mobilityBuys; }
int militaryLeft(Call& call) { return call.book().vip()["dayMilitary"].asInt() - call.role().today.militaryBuys; }
int exchangesLeft(Call& call) { return call.book().vip()["dayExchange"].asInt() - call.role().today.exchanges; }

int exchangePrice(Call& call) {
    const auto& prices = call.world.rules.data["exchangeGold"];
    // The price follows the number of exchanges already made today, and the last entry holds for
    // the rest: with 5 prices and 7 exchanges done the index is min(7, 4) = 4.
    const int done = std::min(call.role().today.exchanges, int(prices.size()) - 1);
    return prices[Json::ArrayIndex(done)].asInt();
}

void mobilityPrice(Call& call) { writePrice(call, mobilityLeft(call), call.world.rules.setting("mobility_price")); }
void militaryPrice(Call& call) { writePrice(call, militaryLeft(call), call.world.rules.setting("military_price")); }
void exchanges(Call& call) { writePrice(call, exchangesLeft(call), exchangePrice(call)); }

/// Fills up to the maximum.
void buyPoints(Call& call, std::int32_t& points, int maximum, int left, int& bought) {
    // points and bought refer to fields of the role, which lets one body serve both buyMobility()
    // and buyMilitary(). The caller works out left beforehand, from the counter that is raised at
    // the end.
    BUY_MOBILT::UP_DATA request;
    call.in.readFields(request.count, wire::gap<3>, request.price);
    if (left < 1 || points >= maximum || call.role().base.gold < request.price) return call.refuse();
    call.book().takeGold(request.price);
    // Sends the points gained, so it has to run before points is set: a maximum of 200 with 150
    // there gives 50.
    call.out.writeType(limitedSum(maximum, -double(points)));
    points = maximum;
    ++bought;
}

void buyMobility(Call& call) {
    buyPoints(call, call.role().base.mobility, call.world.rules.system("gamerole_mobility_max"), mobilityLeft(call),
              call.role().today.mobilityBuys);
}
void buyMilitary(Call& call) {
    buyPoints(call, call.role().base.military, call.world.rules.system("gamerole_military_max"), militaryLeft(call),
              call.role().today.militaryBuys);
}

void exchange(Call& call) {
    // This number is not used, but it has to be read to reach the price behind it.
    call.in.readType<std::int32_t>();
    const int price = call.in.readType<std::int32_t>();
    Role& role = call.role();
    if (exchangesLeft(call) < 1 || role.base.gold < price) return call.refuse();
    call.book().takeGold(price);
    add(role.base.silver, call.world.rules.setting("exchange_silver"));
    ++role.today.exchanges;
}

void buyReel(Call& call) {
    const int price = call.in.readType<std::int32_t>();
    if (call.role().base.gold < price) return call.refuse();
    call.book().takeGold(price);
    call.role().base.turntableCount = 1;
    call.out.writeType(1);
}

// Price, currency and goods come from the table row with the number asked for. The payment is
// taken before the goods are granted, and a number without a row is refused.
void buyBlackMarket(Call& call) {
    const int number = call.in.readType<std::int32_t>();
    const Json::Value* found = nullptr;
    for (const auto& row : call.world.rules.data["blackMarket"])
        if (row["no"].asInt() == number) found = &row;
    if (!found) return call.refuse();
    const int price = (*found)["price"].asInt();
    const bool silver = (*found)["currency"].asInt() == AchievementReward::kSilver;
    Role& role = call.role();
    if ((silver ? role.base.silver : role.base.gold) < price) return call.refuse();
    Book book = call.book();
    silver ? book.takeSilver(price) : book.takeGold(price);
    const Items items{{AchievementReward::kProp, 0, (*found)["code"].asInt(), (*found)["count"].asInt()}};
    call.out.writeFields((*found)["currency"].asInt(), price);
    call.out.writeList<std::int8_t>(items);
    book.grant(items);
}

// --- VIP ---

void vipState(Call& call) {
    Role& role = call.role();
    Book book = call.book();
    const int level = book.vipLevel();
    // Rounds up to whole days, so a card with one second left still counts as 1 day and 86401
    // seconds count as 2. A card that has run out gives 0.
    const auto monthLeft = std::max<std::int64_t>(0, role.vip.monthCardEnd - call.world.now() + 86399) / 86400;
    // The flags tell which gifts can be claimed now. They repeat the conditions of claimVip(), so
    // a change there belongs here too.
    call.out.writeFields(level, 0, role.vip.recharged, static_cast<int>(level > 0 && role.vip.weekGift != book.week()),
                         level > 0 ? book.vip()["vipWeekCode"].asInt() : 0, role.vip.monthCards,
                         static_cast<int>(monthLeft), static_cast<int>(monthLeft > 0 && !role.today.monthCard),
                         static_cast<int>(role.vip.firstRecharge == 1));
    // Levels count from 0 up to and including the player's own, so level 3 sends four entries,
    // each saying whether that level's gift is still there.
    call.out.writeType(static_cast<std::int8_t>(level + 1));
    for (int i = 0; i <= level; ++i)
        VipLvRewardModule{static_cast<std::uint8_t>(i), !role.vip.levelGifts.contains(i), 0}.write(call.out);
}

// Each branch marks its gift as taken while choosing the items, so a repeated claim finds the mark
// and ends in the refusal.
void claimVip(Call& call) {
    const int type = call.in.readType<std::int8_t>(), level = call.in.readType<std::int8_t>();
    Role& role = call.role();
    Book book = call.book();
    const Rules& rules = call.world.rules;
    Items items;
    // The insert stands last because it both tests and marks: it runs only for a level the player
    // has reached, and it fails when that gift was already taken.
    if (type == 1 && level >= 0 && level <= book.vipLevel() && role.vip.levelGifts.insert(level).second) {
        items = rules.reward(rules.vip(level)["vipLvCode"].asInt());
    } else if (type == 2 && book.vipLevel() > 0 && role.vip.weekGift != book.week()) {
        role.vip.weekGift = book.week();
        items = rules.reward(book.vip()["vipWeekCode"].asInt());
    } else if (type == 3 && role.vip.monthCardEnd > call.world.now() && !role.today.monthCard) {
        role.today.monthCard = true;
        const auto& cards = rules.data["monthCards"];
        // The number of cards picks the row; numbers beyond the table stay on its last row.
        const int row = std::min(role.vip.monthCards, int(cards.size()) - 1);
        items = {{AchievementReward::kGold, 0, 0, cards[Json::ArrayIndex(row)]["reward"].asInt()}};
    } else if (type == 4 && role.vip.firstRecharge == 1) {
        // 1 means the gift is waiting and 2 that it was taken. vipState() offers it only at 1.
        role.vip.firstRecharge = 2;
        items = rules.reward(7040);
    } else {
        return call.refuse();
    }
    call.out.writeList<std::int8_t>(items);
    book.grant(items);
}

constexpr Row kRows[] = {
    {4002, loadStore, 4, -1},    {3010, loadPurchases, 8},   {3013, mobilityPrice, 8}, {3014, militaryPrice, 8},
    {3015, exchanges, 8},        {3019, vipState, 8},        {3020, claimVip, 12},     {3501, buy, 16},
    {3532, confirmPurchase, 44}, {3502, buyMobility, 16},    {3503, buyMilitary, 16},  {3507, exchange, 16},
    {3508, buyReel, 12},         {3509, buyBlackMarket, 12},
};

}  // namespace

std::span<const Row> shopRows() { return kRows; }

}  // namespace loopback
