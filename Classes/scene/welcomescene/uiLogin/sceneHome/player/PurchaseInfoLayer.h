#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Tells what a purchase brings, in the window of the silver exchange. Its button does nothing.
class PurchaseInfoLayer : public UIModelLayer {
protected:
    struct Texts {
        const char* title;
        const char* note;
        const char* amount;  // what one purchase brings
        const char* icon;
    };
    bool init(const Texts& texts);
};

/// That of stamina.
class PhysicalExchange : public PurchaseInfoLayer {
public:
    static engine::Ref<PhysicalExchange> create() { return built(&PhysicalExchange::init); }

private:
    bool init();
};

/// That of military orders.
class TokenChange : public PurchaseInfoLayer {
public:
    static engine::Ref<TokenChange> create() { return built(&TokenChange::init); }

private:
    bool init();
};
