#pragma once

#include "engine/node/Node.h"
#include "tool/tool_war/SealTypes.h"

/// The small animations of the formation editor. Each becomes a child of the node it is given.
class EmbattleEffect {
public:
    static EmbattleEffect* getInstance();

    /// The sheets that hold their frames; without them the effects show nothing.
    static void addPlist();
    static void removePlist();

    /// The highlight of a cell.
    static void selectEmbattle(engine::Node* cell);
    /// The glow of a seal that lies in a cell. It goes with the node only.
    static void restStateMintMark(engine::Node* node, MintMarkType type);
    /// The picture of a seal on the finger.
    static void selectMintMark(engine::Node* node, MintMarkType type);
    /// A flash that removes itself.
    static void unlockAndLevelupMintMark(engine::Node* icon);
    /// Takes one highlight, picture or flash away.
    static void removeEffect(engine::Node* node);
};

/// What a seal's pictures are named with: "jin", "mu", "shui", "huo" or "tu". Null, and a programming error, for any
/// other type.
const char* elementOfSeal(MintMarkType type);
