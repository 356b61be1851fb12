/*
 * Sends purchases, gains and events through PlatFormDataWatch and compares the calls that reach
 * the analytics library as text. An empty label is dropped together with its value.
 */
#include <gtest/gtest.h>

#include "platform/PlatFormDataWatch.h"

TEST(Analytics, ShapesItsReports) {
    // The list of calls is shared by the whole program, so entries of earlier tests have to go
    // first.
    Analytics::calls.clear();
    PlatFormDataWatch::onStart("key", "channel");
    PlatFormDataWatch::buy("张飞", "碎片", 1, 50, "金元宝");
    PlatFormDataWatch::get("张飞", "武将", 1, "锦囊");
    PlatFormDataWatch::onEvent("擂台", "", 5);
    PlatFormDataWatch::onEvent("擂台", "银币消费", 5);
    PlatFormDataWatch::onEvent("擂台", "银币消费");
    EXPECT_EQ(Analytics::calls,
              (std::vector<std::string>{"AnalyticsItem::buy(张飞_碎片, 碎片, 1, 50, 金元宝, )",
                                        "AnalyticsItem::get(张飞, 武将, 1, 锦囊)", "AnalyticsEvent::onEvent(擂台)",
                                        "AnalyticsEvent::onEvent(擂台, 银币消费=5;)",
                                        "AnalyticsEvent::onEvent(擂台, 银币消费)"}));
}
