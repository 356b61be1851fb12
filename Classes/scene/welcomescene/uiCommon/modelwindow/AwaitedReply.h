#pragma once

#include "game/Game.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

/// The one request that a window waits for under the busy overlay. A finger that was down before the overlay came can
/// still close the window; it then calls `drop` as it leaves, or the overlay would stay for good.
///
///     game()->getMobiltPrice(awaited_.begin({this, &CBuyMobiltLayer::getMobiltPriceCB}));
class AwaitedReply {
public:
    /// Shows the overlay and hands the callback on.
    ReplyCallback begin(const ReplyCallback& callback) {
        WaitingLayer::showLayer();
        return callback_ = callback;
    }
    /// The reply has come: closes the overlay.
    void end() {
        callback_ = nullptr;
        WaitingLayer::closeLyaer();
    }
    /// Nobody wants the reply any more.
    void drop() {
        if (!callback_) return;
        game()->removeMainServiceEvent(callback_);
        end();
    }

private:
    ReplyCallback callback_;
};
