/*
 * Runs the household: gifts, achievements, bags, store, generals, formation and seals. The deeds
 * follow one pattern: decide by the client's data or the server's books, enter a building or
 * window, tap, and go home. Many then compare the data with what was expected and give up if
 * nothing came of it. Silver is shared out in developTeam(), which hands each general a budget
 * that develop() and train() keep to, apart from the price of a breakthrough.
 */
#include <cmath>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "life/Fate.h"
#include "life/Lord.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/generals/GeneralInfoLayer.h"
#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/items/PropItem.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::Node;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kManual = 9011, kOccupyOrder = 1201, kDrum = 1101;
constexpr int kTolls = 1500;  // silver that he keeps for the street

// Asked anew at each use, because his level may have risen in between.
GameRoleCfgInfo limits() {
    GameRoleCfgInfo row;
    GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, row);
    return row;
}

bool isOpen(int feature) {
    const int needed = UnLockCfgUtils::shareInstance()->getFunction(feature)->unlock_code;
    // One number serves as a level or as a stage's code: with 10, level 12 is enough, while a code
    // like 110118 lies far above his level and leaves the answer to isPass().
    return role()->level >= needed || ChaptersInfoUtils::shareInstance()->isPass(needed);
}

/// The first of that class on the screen that fits, or null.
template <class T>
T* first(auto&& fits) {
    // Hands::tap() turns a null from here into Stuck, so callers that tap needn't check.
    const auto all = allShown<T>();
    const auto found = std::ranges::find_if(all, fits);
    return found == all.end() ? nullptr : *found;
}

Text* reading(const std::string& words) {
    return first<Text>([&](const Text* text) { return text->text() == words; });
}

// Looks in the topmost window only; the text must begin with a number, or stoi throws.
int figure(const char* name) { return std::stoi(Hands::shown<UIModelLayer>()->find<Text>(name)->text()); }

/// The editor's name for a cell of the formation.
const Node* cellNode(int cell) {
    // The remainder picks the word and the quotient the number, counted down: cell 5 is "qian2",
    // cell 0 is "hou3".
    return &*Hands::shown<EmbattleLayer>()->find(std::array{"hou", "zhong", "qian"}[cell % 3] +
                                                 std::to_string(3 - cell / 3));
}

}  // namespace

std::vector<const GeneralModule*> Lord::team() {
    std::vector<const GeneralModule*> generals;
    for (const int code : role()->attack_code) {
        // A free place holds 0 and is left out, so the size is the number of generals set out.
        if (code > 0) generals.push_back(game()->getGeneral(code));
    }
    return generals;
}

// --- What is given ---

void Lord::takeGift() {
    if (!hands_.sees("giftBtn")) return;
    enter("giftBtn");
    // The days on the screen count from 1: with seven_day at 0 he taps "day1".
    hands_.tap(strFormat("day%d", role()->seven_day + 1));
    goHome();
}

void Lord::claimAchievements() {
    if (!isOpen(kUnlockAchievements)) return;
    enter("btn_chengjiu");
    for (const char* tab : {"tab1", "tab2"}) {
        enter(tab);
        // The words are looked up again after each claim, and the tab is done when none are left.
        for (int claims = 0; const Text* claim = reading("领取"); ++claims) {
            if (claims > 30) hands_.giveUp("an achievement can't be claimed");
            hands_.tap(claim);
            attend();
        }
    }
    goHome();
}

void Lord::openSilkBags() {
    const auto open = [this](const char* button) {
        // New rows for each bag, so its content doesn't hang on how many numbers were drawn before
        // it.
        turnLuck();
        enter(button);
    };
    // A bag that isn't free must leave something over: 100 gold or 10000 silver beyond its price.
    const auto price = [](const char* key) { return SystemCfgUtils::shareInstance()->getCfgIntValue(key); };
    // He wants one more than the line-up holds: with a limit of 5 he goes on at 5 generals and
    // stops at 6.
    const auto lacksGenerals = [] { return std::ssize(game()->getGeneralsList()) <= limits().lineupMax; };
    // Taken once, so both free bags are judged by the times before either was opened.
    const auto day = books();
    enter("jinnangBtn");
    if (day.freeJinnangTime <= 0) open("bag1/btn_open");
    if (day.secondJinnangTime <= 0) open("bag2/btn_open");
    while (lacksGenerals() && role()->gold >= price("gj_kit_price") + 100) open("bag2/btn_open");
    while (lacksGenerals() && role()->sliver >= price("pt_kit_price") + 10000) open("bag1/btn_open");
    goHome();
}

// --- Bag and store ---

void Lord::useSupplies() {
    // A gift box, pills for stamina, tokens for orders, the writ for a general.
    for (const int item : {1003, 1005, 1006, 1007, 1008, 1009, 1010, 5001, kDrum}) {
        const int held = game()->getPropCnt(item);
        // At 31 stamina the pills stay in the bag, at 30 they are used; the tokens wait in the
        // same way while he has more than 20 orders.
        const bool isWaste = (item >= 1005 && item <= 1007 && books().mobility > 30) ||
                             (item >= 1008 && item <= 1010 && books().military > 20);
        if (held == 0 || isWaste) continue;
        enter("btn_bag");
        const auto picture = engine::SpriteFrame::load(GlobalFunction::getPropsImageName(item))->texture;
        // The cell is recognised by the texture of its icon, the same one that the item's picture
        // loads.
        hands_.tap(first<PropItem>(
            [&](const PropItem* cell) { return cell->find<engine::ImageView>("icon")->frame()->texture == picture; }));
        enter("btn_use");
        if (hands_.sees("btn_buy")) {
            // The window starts at one, so 5 held take four taps. Items that show no such window
            // are used once.
            for (int more = 1; more < held; ++more) hands_.tap("jia");
            hands_.tap("btn_buy");
        }
        goHome();
        if (game()->getPropCnt(item) >= held) hands_.giveUp(strFormat("item %d can't be used", item));
    }
}

void Lord::shop() {
    if (!isOpen(kUnlockStore)) return;
    // Gold is read again before each purchase, so what comes first here is what he wants most.
    if (game()->getPropCnt(kOccupyOrder) == 0 && role()->gold >= 50) buy(kOccupyOrder, 1);
    if (role()->gold >= 150) buy(kDrum, 1);
    // With 9 left he buys five and has 14, then none until he is below 10 again.
    if (game()->getPropCnt(kManual) < 10 && role()->gold >= 250) buy(kManual, 5);
}

void Lord::buy(int item, int count) {
    const int held = game()->getPropCnt(item);
    enter("btn_shop");
    hands_.tap(reading(PropsInfoUtils::shareInstance()->getName(item)));
    for (int more = 1; more < count; ++more) hands_.tap("jia");
    hands_.tap("btn_buy");
    goHome();
    // The exact sum is asked for, so a tap on "jia" that went astray is noticed too.
    if (game()->getPropCnt(item) != held + count) hands_.giveUp(strFormat("item %d can't be bought", item));
    ++deeds.purchases;
}

// --- Generals ---

void Lord::recruit() {
    enter("building2");
    while (const auto* card = first<GeneralItemWidget>([](auto* one) { return one->canZhaomu(); })) {
        hands_.tap(&*card->find("btnZhaomu"));
        attend();
    }
    goHome();
}

/// The weakest come first, and each may have his share of what is left.
void Lord::developTeam() {
    auto generals = team();
    // Equals keep their order in the formation, so the same state shares out the silver in the
    // same way.
    std::ranges::stable_sort(generals, {}, &GeneralModule::level);
    enter("building2");
    for (int left = static_cast<int>(generals.size()); const GeneralModule* general : generals) {
        hands_.tap(first<GeneralItemWidget>([=](auto* card) { return card->getGeneralModule() == general; }));
        attend();
        // What one leaves goes to those after him: 7500 silver less the tolls makes 2000 for the
        // first of three; if he spends 1000, the second may have 2500. Below 1500 silver the share
        // is negative, which develop() and train() must bear.
        develop(*general, (role()->sliver - kTolls) / left--);
        enter("close");
    }
    goHome();
}

void Lord::develop(const GeneralModule& general, int silver) {
    // The floor is fixed before anything is spent, and the later steps measure what is left
    // against it.
    const int keeps = role()->sliver - silver;
    hands_.tap("tab3");
    const HierarchyCfgInfo* next = gradeRow(general.hierarchy + 1);
    // A breakthrough is held to its own price and not to the floor, so it may eat into the others'
    // shares.
    if (isOpen(kUnlockBreakThrough) && general.level >= 5 && mayBreakThrough(general) &&
        role()->sliver >= next->needVcurrency) {
        hands_.tap("btnTupo");
        enter("btnOK");
    }
    // Two thirds of what remains go into training: with a floor of 5500 and 7000 in hand that is
    // 1000, and the rest is for the skill.
    train(general, (role()->sliver - keeps) * 2 / 3);

    hands_.tap("tab1");
    if (isOpen(kUnlockSkillUpgrade)) {
        enter("btnUpgrade");
        // A raise must leave the floor untouched and the manuals must outnumber a quarter of the
        // skill's level, rounded down: at level 8 he needs three.
        while (general.promoteLevel < general.level && role()->sliver - figure("silverValue") >= keeps &&
               game()->getPropCnt(kManual) > general.promoteLevel / 4) {
            const int before = general.promoteLevel;
            hands_.tap("btn_upgrade");
            if (general.promoteLevel == before) hands_.giveUp("a skill can't be raised");
        }
        enter("close");
    }
    hands_.tap("tab2");
    if (general.freePoints > 0) hands_.tap("1key");
    hands_.tap("tab1");  // the points are sent as their page leaves
}

/// With the best material first, for as much silver at most.
void Lord::train(const GeneralModule& general, int silver) {
    const auto* window = Hands::shown<GeneralInfoLayer>();
    const auto price = [window] { return std::stoi(window->find<Text>("trainingPrice")->text()); };
    if (general.level >= limits().generalsLevMax) return;
    for (const int slot : {3, 2, 1}) {
        // Adds one piece at a time until the price passes the budget or stops rising, which means
        // that the slot takes no more. With 1000 silver and pieces at 300 it goes to 1200 and the
        // step below takes it back to 900; a next slot at 80 ends at 980.
        for (int before = -1; price() != before && price() <= silver;) {
            before = price();
            hands_.tap(strFormat("cailiao%d/icon", slot));
        }
        // With a negative budget nothing was added, and the floor of 0 keeps a price of 0 from
        // asking for a piece back.
        if (price() > std::max(silver, 0)) hands_.tap(strFormat("cailiao%d/btnMinus", slot));
    }
    if (price() == 0) return;
    enter("btnTraining");
    ++deeds.trainings;
}

// --- Formation and seals ---

/// The best of those who sit idle take the free places: fighters from the front, thinkers from the back.
void Lord::setOutTeam() {
    auto cells = role()->attack_code;
    std::vector<const GeneralModule*> idle;
    for (const GeneralModule* general : game()->getGeneralsList()) {
        if (!std::ranges::count(cells, general->generalCode)) idle.push_back(general);
    }
    // The code settles ties, so the order is the same in each run.
    std::ranges::sort(idle, std::greater{}, [](auto* general) {
        return std::tuple(general->hierarchy, general->level, general->generalCode);
    });
    // With a limit of 5, three set out and four idle, the best two remain.
    idle.resize(std::min(idle.size(), limits().lineupMax - team().size()));
    if (idle.empty()) return;

    enter("building3");
    for (const GeneralModule* general : idle) {
        std::array places{1, 2, 0, 4, 3, 5, 7, 6, 8};
        if (general->typeName == "智力") std::ranges::reverse(places);
        // With cells 1 and 2 taken, a fighter gets cell 0 and a thinker cell 8.
        const int cell = *std::ranges::find(places, 0, [&](int place) { return cells[place]; });
        hands_.pull(first<GeneralAvatar>([=](auto* card) { return card->getModule() == general; }), cellNode(cell));
        // Noted at once, so the next one doesn't get the same place; the whole plan is compared
        // with the game's at the end.
        cells[cell] = general->generalCode;
    }
    goHome();
    if (role()->attack_code != cells) hands_.giveUp("the formation isn't as he set it");
}

/// Three of them lie on the formation at a time, one on each line.
void Lord::workOnSeals() {
    static constexpr struct {
        MintMarkType type;
        const char* icon;
        int cell;
    } kSeals[] = {{mmt_jin, "panelJin", 5}, {mmt_mu, "panelMu", 2}, {mmt_shui, "panelShui", 8}};
    const MintMarkCfgUtils& rules = *MintMarkCfgUtils::getInstance();
    for (const auto& [type, icon, cell] : kSeals) {
        // Asked before the presses, which may unlock it and change the answer.
        const bool isNew = !rules.isMintMarkUnlock(type);
        // A locked seal is asked whether it may be unlocked, an open one whether it may be raised,
        // so one loop runs from the first into the second. The two figures are filled in by the
        // call and not used.
        const auto mayGoOn = [&, type = type] {
            int material = 0, silver = 0;
            return rules.isMintMarkUnlock(type) ? rules.canMintMarkLevelUp(type, material, silver)
                                                : rules.canMintMarkUnlock(type);
        };
        if (!mayGoOn()) continue;
        enter("building3");
        enter("btnKeYin");
        const Node* seal = &*Hands::shown<EmbattleLayer>()->find(icon)->find("bigIcon");
        hands_.tap(seal);
        for (int presses = 0; mayGoOn(); ++presses, ++deeds.sealings) {
            if (presses > 30) hands_.giveUp("a seal can't be raised");
            enter("btnJieFeng");
        }
        // The window must be gone before the seal beneath it can be dragged.
        enter("MintMarkLevelUpLayer/close");
        // A seal that was open before isn't placed again.
        if (isNew) hands_.pull(seal, cellNode(cell));
        goHome();
    }
}
