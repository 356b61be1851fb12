#pragma once

#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

/// The training ground after a tournament: the champion, whom the player worships for a reward or challenges for his
/// place, each a few times a day.
class worshipAndChallenge : public TrainGround {
public:
    static engine::Ref<worshipAndChallenge> create() { return built(&worshipAndChallenge::init); }
    /// Whether the champion takes another fight with the player; else he reads why not.
    static bool mayChallenge();
    /// See TrainGroundShared.h.
    static bool setWujiang(std::vector<GUARD_GENERAL>& generals, engine::Node* root);
    static bool setWujiang(const GUARD_GENERAL& general, engine::Node* root, int slot);

    void updateData() override;
    void setAllBtnEnabled(bool enabled) override;

private:
    bool init();
    /// Whether there is a champion, he is somebody else, and the player has a turn left; else he reads why not.
    static bool mayApproach(const char* ownSelf, int turnsLeft, const char* usedUp);
    void clickHelp();

    void clickWorship();
    void worshipCallBack(engine::Node*, const FullMessage& reply);

    void clickChallenge();
    /// A battle is over, and may have changed the champion.
    void closeFireScreen();
    void challengeCallBack(engine::Node*, const FullMessage& reply);
};
