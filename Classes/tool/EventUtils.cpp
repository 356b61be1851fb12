/*
 * Loads the street events grouped by tile type and draws one at random for a tile. The numbers of
 * a buff are written into the texts while the table is read, through BuffCfgUtils, so a draw only
 * picks a finished text.
 */
#include "tool/EventUtils.h"

#include <cstdlib>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "tool/BuffCfgUtils.h"

namespace {

void replaceFirst(std::string& text, const char* mark, const std::string& value) {
    const auto at = text.find(mark);
    // The 2 is the length of the mark, so marks must have two characters.
    if (at != std::string::npos) text.replace(at, 2, value);
}

SubEvenInfo readEvent(XmlRow row, int type) {
    SubEvenInfo event{.type = type,
                      .code = row.number("code"),
                      .minProb = row.number("minProb"),
                      .maxProb = row.number("maxProb"),
                      .num = row.number("num"),
                      .buffcode = row.number("buffcode"),
                      .confirmType = row.number("confirmType"),
                      .title = row.text("title"),
                      .propFile = row.text("propFile"),
                      .name = row.text("name")};
    const BuffCfgInfo* buff = BuffCfgUtils::shareInstance()->getBuffCfgInfo(event.buffcode);
    for (XmlRow child : row) {
        std::string text = child.text();
        if (buff) {
            // A buff with continueCount 3 and effectVal -20 turns XX into 3 and YY into 20%; the
            // sign is dropped, so the wording has to say whether it is a loss.
            replaceFirst(text, "XX", std::to_string(buff->continueCount));
            replaceFirst(text, "YY", strFormat("%d%%", std::abs(buff->effectVal)));
            // For a buff event the duration comes from the buff table and overrides the row's num.
            if (event.confirmType == 9) event.num = buff->continueCount;
        }
        event.content = text;
        event.contents.push_back(std::move(text));
    }
    return event;
}

}  // namespace

EventUtils* EventUtils::shareInstance() { return shared<EventUtils>(); }

void EventUtils::initConfigFile() {
    readRows("codeContent.xml", [this](XmlRow group) {
        EventCfg& cfg = types_.emplace_back();
        cfg.type = group.number("type");
        for (XmlRow row : group) cfg.events.push_back(readEvent(row, cfg.type));
    });
}

const SubEvenInfo* EventUtils::getcontent(int type) {
    for (EventCfg& cfg : types_) {
        if (cfg.type != type) continue;
        // Type 1 draws out of 1000 and so allows finer chances than the 100 of the other types.
        const int draw = GlobalFunction::randomNumber(1, type == 1 ? 1000 : 100);
        for (SubEvenInfo& event : cfg.events) {
            // Both bounds count as hits: 1 to 50 takes half the draws out of 100. When ranges
            // overlap the first event wins, and a draw in a gap brings nothing.
            if (draw < event.minProb || draw > event.maxProb) continue;
            const int texts = static_cast<int>(event.contents.size());
            // The text is stored in the shared event, so drawing that event again changes what an
            // earlier pointer shows.
            event.content = texts == 0 ? "" : event.contents[GlobalFunction::randomNumber(0, texts - 1)];
            return &event;
        }
    }
    return nullptr;
}

const SubEvenInfo* EventUtils::getEvenInfo(int buffcode) const {
    for (const EventCfg& cfg : types_) {
        if (const auto* event = findRow(cfg.events, &SubEvenInfo::buffcode, buffcode)) return event;
    }
    return nullptr;
}
