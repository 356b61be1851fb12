#pragma once

#include "engine/ui/Widget.h"
#include "game/RequestRecords.h"

/// What "silverExchange.csb" says when it sells a refill of stamina or of military orders.
struct RefillOffer {
    const char* title;
    const char* rule;
    const char* icon;
};

/// Fills that layout with the offer, its price and the purchases left today, and shows it. The button is the caller's.
///     showRefillOffer(layoutRoot(), {"体力购买", "每次购买体力恢复满！", "v1_home_icon_tili.png"}, today_);
void showRefillOffer(engine::Widget* layout, const RefillOffer& offer, const LOAD_MOBILT_PRICE::DOWN_DATA& today);
