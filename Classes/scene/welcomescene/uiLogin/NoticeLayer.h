#pragma once

#include <deque>

#include "engine/ui/Scroll.h"
#include "net/work/WorkRecords.h"
#include "uiCommon/control/MyRichText.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Two things in one class. The notice board is a window with the announcements. The marquee runs the notices that the
/// server pushes, one after the other, over whatever scene is shown; it is in no scene itself.
class NoticeLayer : public UIModelLayer {
public:
    /// The board; the same one each time, so it is taken off its old parent before it is added.
    static engine::Ref<NoticeLayer> createActivityNoticeLayer();

    /// The marquee.
    static NoticeLayer* getInstance();
    static void destroyInstance();

    /// A notice runs as often as it says, taking turns with the others.
    void pushSystemNotice(const SYSTEM_NOTICE_WORK::DOWN_DATA& notice) { notices_.push_back(notice); }
    /// The strip of the screen in which they run. It hangs in the scene only while one does.
    void setTargetScrollView(engine::ScrollView* strip);
    /// Carries a running notice over to the scene that has just appeared.
    bool replaySystemNotice(engine::Node* = nullptr);
    /// Where the strip lies in the window.
    engine::Rect getTargetRect() const;

    /// Asks the server for the announcements, which go to the standard output.
    void createClient();
    void getClientRequest(const std::string& response);

private:
    void _initActivityNoticeLayer();

    void updateNotice(float) { _checkSystemNotice(); }
    void _checkSystemNotice();
    /// The text of the notice that is next, already moving; null when there is none or one is running.
    engine::Ref<MyRichText> getTopSystemNotice();
    engine::Ref<MyRichText> _createSysNoticeText(const SYSTEM_NOTICE_WORK::DOWN_DATA& notice);
    engine::Ref<engine::Action> _getSystemNoticeAction(MyRichText* rich);
    void _addSystemNoticeEffect(MyRichText* rich);
    void _popSystemNotice();
    void _resetSystemNotice();

    std::deque<SYSTEM_NOTICE_WORK::DOWN_DATA> notices_;  // the first one runs
    engine::Ref<MyRichText> richCurSystemNotice_;        // null while none does
    engine::Vec2 resumeAt_;                              // (0, 0): from the right edge
    engine::Ref<engine::ScrollView> scrollTarget_;
    engine::WeakRef<engine::Node> band_;  // behind the running text, in the scene where that began
};
