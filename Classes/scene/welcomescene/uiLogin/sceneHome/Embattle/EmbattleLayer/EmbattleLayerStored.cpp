// The role's stored formations, as the editor and the battle scene read them.

#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"

using engine::expect;

// If the formations are there, done runs before this call returns, so the caller must be ready for
// it.
void EmbattleLayer::needStored(const engine::Callback<bool>& done) {
    if (role()->formation_loaded) return done(true);
    // done is captured by copy, as the reply comes after this call has returned.
    const auto onReply = [done](engine::Node*, const FullMessage& reply) {
        // The overlay is closed before done runs, because takeStored opens it again for the
        // pictures.
        WaitingLayer::closeLyaer();
        game()->revLoadEmbattle(reply);
        const bool there = role()->formation_loaded;  // the login's own reply may have come meanwhile
        if (!there) GlobalFunction::showMsg("布阵信息加载失败", nullptr, 2);
        done(there);
    };
    WaitingLayer::showLayer();
    game()->loadEmbattle({done.target(), onReply});
}

bool EmbattleLayer::cloneEmbattleSetting(EMBATTLE_MODE mode, Sets* sets) {
    constexpr const char* kName = "EmbattleLayer::cloneEmbattleSetting";
    if (!expect(std::ssize(*sets) <= kCells, kName, "pembattle_vec's size error !")) return false;
    const auto* seals = MintMarkCfgUtils::getInstance();
    const int *codes, *tian, *di;
    // Both kinds of seals are fetched before the list is touched, so on false it is as it was.
    if (!seals->getEmbattleSetting(mode, mmet_tian, codes, tian)) return false;
    if (!seals->getEmbattleSetting(mode, mmet_di, codes, di)) return false;

    const auto seal = [&](int stored) {
        expect(stored >= mmt_none && stored < mmt_count, kName, "type error!");
        const auto type = static_cast<MintMarkType>(stored);
        // The role stores just the kind of a seal; its level is looked up from the kind.
        return Embattle_Set::Seal{seals->getMintMarkLevel(type), type};
    };
    sets->resize(kCells);
    for (int i = 0; i < kCells; ++i) {
        Embattle_Set& cell = (*sets)[i];
        cell.code = codes[i];
        cell.mint_mark[mmet_tian] = seal(tian[i]);
        cell.mint_mark[mmet_di] = seal(di[i]);
        engine::log("clone embattle set_info: code: %d tian: %d di: %d", codes[i], tian[i], di[i]);
    }
    return true;
}

bool EmbattleLayer::isNeedEmbattleSetting(const Sets& sets, EMBATTLE_MODE mode) {
    constexpr const char* kName = "EmbattleLayer::isNeedEmbattleSetting";
    if (!expect(mode == em_attack || mode == em_defence, kName, "unsuppot type!")) return false;
    // After a log-out there is nothing left to compare the copies with.
    if (!role()->formation_loaded) return false;
    if (!expect(std::ssize(sets) >= kCells, kName, "nine cells")) return false;
    if (mode == em_attack ? role()->attack_unanswered : role()->defence_unanswered) return true;
    for (const MintMark_Embattle_Type layer : {mmet_tian, mmet_di}) {
        const int *codes, *types;
        MintMarkCfgUtils::getInstance()->getEmbattleSetting(mode, layer, codes, types);
        for (int i = 0; i < kCells; ++i) {
            // The level isn't compared, as it follows from the kind. A general moved from cell 0
            // to the empty cell 4 makes a difference at 0; once he is moved back, none is left and
            // nothing needs saving.
            if (sets[i].code != codes[i] || sets[i].mint_mark[layer].type != types[i]) return true;
        }
    }
    return false;
}
