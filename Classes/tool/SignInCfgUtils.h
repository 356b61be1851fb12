#pragma once

#include "tool/XmlUtils.h"

/// A sign-in event: when it starts, and what each of its days brings.
struct _SIGN_IN {
    int year = 0;
    int month = 0;
    int day = 0;
    int hour = 0;
    int minute = 0;
    std::vector<std::vector<AchievementReward::VecData>> dayRewards;
};

/// The daily sign-in ("SignIn.xml").
class SignInCfgUtils : public XmlUtils {
public:
    SignInCfgUtils() { initConfigFile(); }
    static SignInCfgUtils* getInstance();
    const _SIGN_IN& getSignIn() const { return signIn_; }

private:
    void initConfigFile();
    void _initOpenClothing();

    _SIGN_IN signIn_;
};
