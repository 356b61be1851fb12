/*
 * Drives the formation editor the way a player does, with touches at screen points, and reads back
 * what the window shows. An Editor opens the window or joins one that is already open, finds
 * cards, cells and figures by their nodes, and turns them into points for pull, lift, drag and
 * tap. Each step runs frames, so the grid can be read straight after it. The window belongs to the
 * scene, so these helpers work only until it is closed.
 */
#pragma once

#include "engine/input/Input.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "support/Shown.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"

using Cells = GameRoleModule::Cells;

/// A new lord has the first, on cell 0 of both formations; `recruit` brings the others.
enum : int { kFirst = 3003, kLuBu = 1001, kDiaoChan = 1002, kCaoCao = 2001 };
constexpr int kSave = 3113;

inline void recruit(Session& session) {
    for (const int code : {kLuBu, kDiaoChan, kCaoCao}) session.server.run(strFormat("give 1 %d 1", code));
    session.server.run("set guideStep 2803");
    // Comes last, so that what the client loads includes the generals and the guide step set
    // above.
    session.reload();
}

/// A player at the formation editor.
struct Editor {
    static constexpr engine::Vec2 kOutside{700, 560};

    /// Opens it, unless it is open.
    explicit Editor(Stage& stage) : stage(stage) {
        // Joining an open window lets two editors share it, but a test that wants a fresh one must
        // close the old one first.
        if (allShown<EmbattleLayer>().empty()) open<EmbattleLayer>(stage);
        stage.waitFor("zhanLiValue");
        window = allShown<EmbattleLayer>().at(0);
    }

    static engine::Vec2 middleOf(const engine::Node* node) {
        return node->toWorld({node->size().width / 2, node->size().height / 2});
    }
    // The general must have a card on show, because the search result is dereferenced without a
    // check.
    static GeneralAvatar* cardOf(int code) {
        const auto cards = allShown<GeneralAvatar>();
        return *std::ranges::find(cards, code, [](auto* card) { return card->getModule()->generalCode; });
    }
    // The remainder picks the name and the quotient the number, counted down: cell 0 is hou3, cell
    // 4 is zhong2 and cell 8 is qian1.
    engine::Node* cellNode(int i) const {
        return &*window->find(std::array{"hou", "zhong", "qian"}[i % 3] + std::to_string(3 - i / 3));
    }
    static engine::Vec2 card(int code) { return middleOf(cardOf(code)); }
    engine::Vec2 cell(int i) const { return middleOf(cellNode(i)); }
    // Needs somebody on the cell; at(0) throws when it is empty.
    engine::Vec2 figure(int i) const { return middleOf(allShown<GeneralWarSprite>(cellNode(i)).at(0)); }
    bool isLit(int i) const { return cellNode(i)->child("embattle_effect") != nullptr; }
    engine::Vec2 icon(const char* panel) const { return middleOf(&*window->find(panel)->find("bigIcon")); }

    // --- What he sees ---

    Cells standing() const {
        Cells codes{};
        for (int i = 0; i < 9; ++i) {
            for (auto* fighter : allShown<GeneralWarSprite>(cellNode(i))) {
                // Added up rather than assigned, so two fighters left on one cell give a sum that
                // a comparison with the expected code notices.
                codes[i] += fighter->getGeneralModule()->generalCode;
            }
        }
        return codes;
    }
    std::string read(const char* name) const { return textOf(window.get(), name); }
    int power() const { return std::stoi(read("zhanLiValue")); }

    // --- What he does ---

    /// Puts a finger down, pulls it to the right, and takes it there.
    void pull(engine::Vec2 from, engine::Vec2 to, int finger = 0) {
        engine::Input::instance().touchDown(finger, from);
        // The two short steps to the right come first because that direction takes a card out of
        // its list, while an upward pull scrolls it. The finger stays down until lift.
        for (const engine::Vec2 point : {from + engine::Vec2{12, 0}, from + engine::Vec2{24, 0}, to}) {
            engine::Input::instance().touchMove(finger, point);
            stage.frames(1);
        }
    }
    void lift(engine::Vec2 at, int finger = 0) {
        engine::Input::instance().touchUp(finger, at);
        stage.frames(1);
    }
    void drag(engine::Vec2 from, engine::Vec2 to) {
        pull(from, to);
        lift(to);
    }
    void tap(engine::Vec2 at) { stage.tap(strFormat("%g,%g", at.x, at.y)); }
    void close() {
        stage.tap("close");
        stage.waitGone("zhanLiValue");
    }

    Stage& stage;
    engine::WeakRef<EmbattleLayer> window;
};
