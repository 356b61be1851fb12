#pragma once

#include <map>

#include "support/Finger.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "uiLogin/sceneHome/items/PropDetailInfoLayer.h"

/// A role with money and these things, without a server.
inline void fillBag(const std::map<int, int>& counts) {
    fillRole();
    for (const auto& [code, count] : counts) game()->addProp({.code = code, .count = count});
}

/// Has the server give things and money, and loads them.
inline void give(Session& session, const std::map<int, int>& counts, int gold = 5000, int silver = 100000) {
    for (const auto& [code, count] : counts) {
        session.server.run("give 2 " + std::to_string(code) + " " + std::to_string(count));
    }
    session.server.run("set gold " + std::to_string(gold));
    session.server.run("set silver " + std::to_string(silver));
    session.server.run("set guideStep 2803");
    session.reload();
}

constexpr int kMonthCardOffer = 20;  // the offers of gold follow it

/// The channel reports a payment to the server, and the client hears what it brought.
inline void pay(Session& session, int offer) {
    game()->registPayResult({game(), &GameService::recvPayResult});  // as the hub does
    session.stage.posts.clear();
    session.server.run("push pay " + std::to_string(offer));
    ASSERT_TRUE(session.stage.waitUntil([&] { return session.stage.wasPosted(news::kVipLoaded); }));
    session.settle();
}

/// What the client has booked is what the server has.
inline void expectBooksAgree(Session& session) {
    session.settle();
    const std::string booked = Session::belongings();
    session.reload();
    EXPECT_EQ(booked, Session::belongings());
}

/// The hub holds its windows itself, so that whatever they put on the scene lies above them.
template <class Window>
engine::Ref<Window> openInHub(Stage& stage) {
    const auto window = Window::create();
    openOnScene(window);
    stage.seconds(0.6);
    return window;
}

inline void openDetail(Stage& stage, int itemCode) {
    const auto detail = PropDetailInfoLayer::create();
    detail->setPropInfo(game()->getProp(itemCode), 0);
    stage.show(detail);
}

template <class Picture>
bool shows(const engine::Node* node, const std::string& file) {
    const auto* picture = dynamic_cast<const Picture*>(node);
    return picture && picture->frame()->texture.get() == engine::TextureCache::instance().load(file).get();
}
