#pragma once

#include "tool/XmlUtils.h"

struct SEVEN_GIFT_XML {
    std::string name;
    int code = 0;  // of the item
    int count = 0;
    int type = 0;
};

/// The gifts of the first seven days ("sevenGifts.xml").
class SevenGifts : public XmlUtils {
public:
    static SevenGifts* shareInstance();
    /// By position, from 0; an empty record outside the table. Loads the table on the first call.
    SEVEN_GIFT_XML getGift(int index);

private:
    void initConfigFile();

    std::vector<SEVEN_GIFT_XML> gifts_;
};
