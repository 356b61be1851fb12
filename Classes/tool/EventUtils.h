#pragma once

#include "tool/XmlUtils.h"

/// Something that can happen on an event tile.
struct SubEvenInfo {
    int type = 0;  // of the tile
    int code = 0;
    int minProb = 0;  // the draws that bring it
    int maxProb = 0;
    int num = 0;          // silver, gold, or how long the buff lasts
    int buffcode = 0;     // the buff or the prop
    int confirmType = 0;  // 2 a prop, 5 silver, 6 gold, 9 a buff
    std::string title;
    std::string propFile;
    std::string name;
    std::string content;  // the text drawn last
    std::vector<std::string> contents;
};

struct EventCfg {
    int type = 0;
    std::vector<SubEvenInfo> events;
};

/// The events of the street ("codeContent.xml").
class EventUtils : public XmlUtils {
public:
    EventUtils() { initConfigFile(); }
    static EventUtils* shareInstance();
    /// Draws an event for a tile of that type, and one of its texts. Null: nothing happens.
    const SubEvenInfo* getcontent(int type);
    /// The first event that brings the buff, or null.
    const SubEvenInfo* getEvenInfo(int buffcode) const;

private:
    void initConfigFile();

    std::vector<EventCfg> types_;
};
