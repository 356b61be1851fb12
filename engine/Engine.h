#pragma once

// The engine layer as the game sees it. Files that need one thing include that thing's own header.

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
#include "engine/node/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Table.h"
#include "engine/ui/Text.h"
