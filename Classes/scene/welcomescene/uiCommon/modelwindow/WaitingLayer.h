#pragma once

#include "engine/base/Object.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"

/// Covers a scene while the client waits, and takes every touch. Each of the three kinds is there at most once; shows
/// aren't counted.
///
/// A screen shows the busy overlay right before it sends a request and closes it in the reply handler, whatever the
/// outcome. An overlay left on a scene that another one covers blocks `showLayer` until it is closed.
class WaitingLayer : public LayerRegTouchEven {
public:
    /// Busy: on the running scene unless told otherwise.
    static void showLayer(engine::Scene* scene = nullptr);
    static void closeLyaer();
    /// The busy overlay that is there, or null.
    static WaitingLayer* busy() { return busy_.get(); }

    /// Connecting again; above everything else. May be closed from any thread.
    static void ShowConnectLayer();
    static void CloseConncetLayer();

    /// A rider on black, while the street loads.
    static void ShowGuanyuLayer();
    static void CloseGuanyuLayer();

private:
    bool init();
    bool initguanyu();
    static void show(engine::WeakRef<WaitingLayer>& slot, bool (WaitingLayer::*init)(), engine::Scene* scene, int z);
    static void close(engine::WeakRef<WaitingLayer>& slot);

    static engine::WeakRef<WaitingLayer> busy_;
    static engine::WeakRef<WaitingLayer> connect_;
    static engine::WeakRef<WaitingLayer> runner_;
    static bool m_isShowing;
    static bool m_isClosing;
};
