#pragma once

#include <array>
#include <string>
#include <vector>

#include "tool/tool_war/SealTypes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"

class EmbattleLayer;

/// A seal, and its icon in the list of seals.
struct MintMark_SelectInfo {
    MintMarkType type = mmt_none;
    engine::WeakRef<engine::Node> node;
};

/// The seals tab of the formation editor: lists the five seals, draws those of the formation in its cells, and lets the
/// player drag them on, around and off.
///
/// A formation has two layers of seals and uses the one on view. A seal covers a group of three cells: a line on the
/// tian layer, a depth on the di layer. Each drop goes into the editor's copy of the formation at once, each change of
/// the layer into the role's record.
class MintMarkLayer : public UIModelLayer {
public:
    /// A seal as it lies in one cell.
    struct Slot {
        MintMarkType type = mmt_none;
        engine::WeakRef<engine::Node> sprite;
    };

    /// Takes the panel with the five seals out of the editor's layout.
    static engine::Ref<MintMarkLayer> create(EmbattleLayer* editor, engine::Widget* panel) {
        return built(&MintMarkLayer::init, editor, panel);
    }
    /// The editor's cells and formations; both come before the first `changeEmbattleMode`.
    void setEmbattlePosition(const std::vector<EmbattlePosition>* cells) { _pvecEmabttlePosition = cells; }
    void setEmbattleSet(std::vector<Embattle_Set>* attack, std::vector<Embattle_Set>* defence);
    /// Shows that formation's seals, in the layer that it uses.
    void changeEmbattleMode(EMBATTLE_MODE mode);

    /// Shows each seal's level, effect and use, and the formation's power.
    void updateUseMintMark();
    /// How many generals stand on that seal, 0 to 3.
    int getUseMintMarkCount(MintMarkType type) const;
    MintMark_Embattle_Type getEmbattleType() const { return layer_; }
    /// The seals on view, by cell.
    const std::array<Slot, 9>& getMinMarkInfo() const { return slots_; }
    /// Whether the seal on the finger shows in that cell.
    bool _haveShowMintMark(int cell) const;
    /// The seal that lies in a cell.
    MintMarkType getTypeByEmbattleIndex(int cell) const { return slots_.at(cell).type; }
    /// The big icon.
    static std::string getPngNameByMintMarkType(MintMarkType type);

protected:
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch&) override { abortTouch(); }

private:
    enum class TouchState { Idle, OnIcon, OnCell, Dragging };
    using Group = std::array<int, 3>;

    bool init(EmbattleLayer* editor, engine::Widget* panel);
    engine::Found<engine::Widget> panelOf(MintMarkType type) const;
    std::vector<Embattle_Set>& shownSets() const { return mode_ == em_attack ? *attackSets_ : *defenceSets_; }
    int& layerInUse() const;
    void clickTianDi();
    void changeMintMarkType(MintMark_Embattle_Type layer);
    void showPanel(MintMarkType type);
    engine::Node* _createMintMarkInEmbattle(MintMarkType type, int cell) const;

    /// Draws the seal in the cell in place of what the slot held; `mmt_none` empties it.
    void fillSlot(Slot& slot, MintMarkType type, int cell);
    /// From the formation into the slots, and back.
    void initMintMark();
    void updateEmbattleSet();
    Group _getEmbattleIndex(int cell) const;

    MintMark_SelectInfo getTargetByTouch(const engine::Touch& touch) const;
    int getEmbattlePositionByTouch(const engine::Touch& touch) const;
    bool pickUp();
    void drag(const engine::Touch& touch);
    /// In the group of that cell, or nowhere.
    void showPreview(int cell);
    void drop(const engine::Touch& touch);
    /// Lays the picked seal where its preview shows.
    void _setMintMarkInEmbattle();
    void openSealWindow();
    /// Ends the touch: preview and moving icon go, nothing is picked.
    void _resetMoveInfo();
    /// Ends it as if it had never begun.
    void abortTouch();

    EmbattleLayer* _nodeTarget = nullptr;  // holds this layer, and the three lists below
    const std::vector<EmbattlePosition>* _pvecEmabttlePosition = nullptr;
    std::vector<Embattle_Set>* attackSets_ = nullptr;
    std::vector<Embattle_Set>* defenceSets_ = nullptr;
    EMBATTLE_MODE mode_ = em_attack;
    MintMark_Embattle_Type layer_ = mmet_tian;
    std::array<Slot, 9> slots_;  // of the formation and the layer on view

    TouchState state_ = TouchState::Idle;
    MintMark_SelectInfo picked_;
    int touchedCell_ = kNoSlot;
    engine::WeakRef<engine::Node> _sprMoveIcon;
    std::array<Slot, 3> _vecMintMarkShow;  // where the dragged seal would lie
    int previewCell_ = kNoSlot;            // the first of that group
};
