#pragma once

// The engine layer as the game sees it. Files that need one thing include that thing's own header.
//
//     base/     objects and their references, callbacks, log, points and colours
//     core/     the frame and the scenes, timers, notifications
//     node/     what hangs in a scene: nodes, layers, sprites, particles, boards
//     ui/       widgets, texts, lists, and the layouts that hold them
//     action/   what happens to a node over time
//     input/    touches and keys for nodes that are no widgets
//     io/       files, settings, downloads
//     audio/    music and effects
//
// A window is a layer that loads its layout (Layout.h describes the files) and binds what it finds there by name:
//
//     class GreetingLayer : public engine::Layer {
//     public:
//         static engine::Ref<GreetingLayer> create() {
//             auto layer = engine::make<GreetingLayer>();
//             return layer->init() ? layer : nullptr;
//         }
//
//     private:
//         bool init() {
//             auto layout = engine::loadLayout("Greeting.csb");
//             if (!layout) return false;
//             addChild(layout);
//             layout->find<engine::Text>("title")->setText("你好");
//             layout->find<engine::Button>("close")->onTouch(this, &GreetingLayer::close);
//             return true;
//         }
//         void close(engine::Widget*, engine::TouchCode code) {
//             if (code == engine::TouchCode::Ended) remove();
//         }
//     };
//
//     engine::Director::instance().scene()->addChild(GreetingLayer::create());

#include "engine/action/Actions.h"
#include "engine/app/Application.h"
#include "engine/audio/Audio.h"
#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Notifications.h"
#include "engine/core/Scheduler.h"
#include "engine/input/Input.h"
#include "engine/io/AssetManager.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/node/Layer.h"
#include "engine/node/PanZoom.h"
#include "engine/node/Sprite.h"
#include "engine/node/TileMap.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Table.h"
#include "engine/ui/Text.h"
