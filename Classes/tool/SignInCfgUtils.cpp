/*
 * Reads the start of the sign-in and the rewards of its days from "SignIn.xml" into `signIn_`.
 */
#include "tool/SignInCfgUtils.h"

SignInCfgUtils* SignInCfgUtils::getInstance() { return shared<SignInCfgUtils>(); }

void SignInCfgUtils::initConfigFile() {
    if (XmlUtils::initConfigFile("SignIn.xml")) _initOpenClothing();
    deleDocXml();
}

void SignInCfgUtils::_initOpenClothing() {
    const XmlRow start = root().child();
    const std::string time = start.text("time");
    signIn_ = {.year = start.number("year"),
               .month = start.number("month"),
               .day = start.number("day"),
               .hour = parseHour(time),
               .minute = parseSeconds(time)};
    // "day1" stands beside the start, each further day inside the one before.
    XmlRow day = start.next("day1");
    // Counts from 2 because day1 is already at hand. The first missing day ends the loop, so the
    // days need numbers without gaps; day1's rewards are stored at position 0.
    for (int number = 2; day; ++number) {
        initRewardData(day.child("data"), &signIn_.dayRewards.emplace_back());
        day = day.child(("day" + std::to_string(number)).c_str());
    }
}
