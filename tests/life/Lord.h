#pragma once

#include "life/Hands.h"
#include "server/GameServer.h"

struct GeneralModule;
struct SectionsInfo;

/// A sensible player who pays no money and comes once a day. He decides by what the client holds, and acts only through
/// the screens. Each deed begins and ends in the hub.
///
/// Lord.cpp has his coming and going, LordAtHome.cpp his household, LordAbroad.cpp stages and street.
class Lord {
public:
    Lord(Stage& stage, loopback::GameServer& server) : hands_(stage), server_(server) {}

    /// From the splash on. The first time he creates his role, watches the tutorial and follows the guide.
    void logIn();
    void logOut();
    /// Until his orders and his stamina are spent, or the last stage is won.
    void spendTheDay();

    /// The first stage that he hasn't won; null after the last.
    static const SectionsInfo* nextStage();
    /// The generals of his attack formation.
    static std::vector<const GeneralModule*> team();

    struct Deeds {
        int fights = 0, defeats = 0, throws = 0, trainings = 0, purchases = 0, sealings = 0;
    } deeds;

private:
    /// Goes along with whatever asks for him (guide, battle, notices, forks) until the screen has been calm for a
    /// while.
    void attend();
    bool answerNotice();
    bool followGuide();
    bool watchBattle();
    void goHome();
    void enter(const std::string& button);
    /// What the server's books hold. Its clock stands during his visit, so nothing grows back there.
    LOAD_GAME_ROLE::DOWN_DATA books();

    void takeGift();
    void claimAchievements();
    void useSupplies();
    void openSilkBags();
    void shop();
    void buy(int item, int count);
    void recruit();
    void developTeam();
    void develop(const GeneralModule& general, int silver);
    void train(const GeneralModule& general, int silver);
    void setOutTeam();
    void workOnSeals();

    void campaign();
    const SectionsInfo* stageToPractise(int orders) const;
    bool fight(const SectionsInfo& stage);
    void openChapter(int chapter);
    void openChests();
    void walkTheStreet();
    void dealWithEstate();

    Hands hands_;
    loopback::GameServer& server_;
    bool maySkip_ = false;  // the battle to come
};
