#pragma once

#include "game/NotBuilt.h"
#include "net/work/WorkRecords.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

namespace engine {
class ScrollView;
}

/// The notice board, a window, and the strip in which the server's notices run. Stand-in: no notices.
class NoticeLayer : public UIModelLayer {
public:
    /// The strip's.
    static NoticeLayer* getInstance() {
        static const engine::Ref<NoticeLayer> instance = engine::make<NoticeLayer>();
        return instance;
    }
    static void destroyInstance() {}
    /// The board; the same one each time, so it is taken off its old parent before it is added.
    static engine::Ref<NoticeLayer> createActivityNoticeLayer() {
        notBuilt("NoticeLayer::createActivityNoticeLayer");
        return engine::make<NoticeLayer>();
    }

    void pushSystemNotice(const SYSTEM_NOTICE_WORK::DOWN_DATA&) { notBuilt("NoticeLayer::pushSystemNotice"); }
    void setTargetScrollView(engine::ScrollView*) { notBuilt("NoticeLayer::setTargetScrollView"); }
    /// Carries a running notice over to the scene that has just appeared.
    bool replaySystemNotice(engine::Node*) { return false; }
    /// Where the strip lies in the window.
    engine::Rect getTargetRect() const { return {}; }
};
