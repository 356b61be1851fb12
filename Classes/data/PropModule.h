#pragma once

#include <cstdint>

/// One bag entry.
struct PropModule {
    int id = 0;  // low half of the server's
    int code = 0;
    int count = 0;  // 0 once it was used up; windows may still show it
    std::int8_t type = 0;
    int extra = 0;    // sale price
    int sortKey = 0;  // the bag window writes it before it sorts
};

/// A prop whose use the server hasn't confirmed.
struct PropUse {
    int code = 0;
    int effectType = 0;
    int spare = 0;
    float percentage = 0;
    int sequence = -1;  // of the request
    std::int64_t estateId = 0;
};

/// A prop put up for sale.
struct PropSale {
    int code = 0;
    int count = 0;
    int price1 = 0;
    int price2 = 0;
    int sequence = 0;
};
