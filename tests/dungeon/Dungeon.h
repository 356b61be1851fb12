#pragma once

#include "base/Format.h"
#include "support/Popup.h"
#include "tool/ChaptersInfoUtils.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

inline SectionsInfo& stageOf(int code) { return *ChaptersInfoUtils::shareInstance()->getSectionInfo(code); }

/// The dungeon window of a lord who is done with the guide, after these commands to the server.
inline engine::Ref<UIFuben> openDungeon(Session& session, std::initializer_list<const char*> commands = {}) {
    session.server.run("set guideStep 2803");
    for (const char* command : commands) EXPECT_EQ(session.server.run(command), "ok") << command;
    session.reload();
    // What it opens lies at z 0 of the scene: the window itself belongs to the home screen, which lies there first.
    const auto window = UIFuben::create();
    session.stage.show(window);
    return window;
}

/// Opens the pop-up of a stage of the chapter on view; its number counts from 1.
inline void tapFlag(Stage& stage, int number) {
    stage.tap(strFormat("pass%d/flag", number));
    stage.seconds(0.4);
}
