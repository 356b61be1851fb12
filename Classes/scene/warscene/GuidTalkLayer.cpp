/*
 * Fills the panel of the speaker's side with his picture, name and words, and hides the other.
 * `init` also starts the timer that allows closing; from then on a finished touch removes the
 * layer and tells the battle to go on.
 */
#include "scene/warscene/GuidTalkLayer.h"

#include "base/News.h"
#include "engine/action/Actions.h"

using engine::Text;
namespace act = engine::act;

namespace {

engine::Ref<engine::Action> arrowBtnAction() {
    // It never ends by itself and runs as long as the arrow exists.
    return act::forever(act::sequence({act::fadeTo(1.2f, 10), act::fadeTo(1.2f, 255)}));
}

}  // namespace

bool GuidTalkLayer::init(const GUAID_TALK_INFO* info) {
    // Also without its layout: the battle waits for the tap.
    run(act::sequence({act::delay(0.5f), act::call({this, &GuidTalkLayer::SetCanCloseLayer})}));
    if (!loadLayout("GuideTalk.csb")) return true;
    find("left")->setVisible(info->leftSide);
    find("right")->setVisible(!info->leftSide);

    const auto panel = find(info->leftSide ? "left" : "right");
    panel->find("tishi_donghua")->run(arrowBtnAction());
    // A line without a name belongs to a sentry, who gets a stock picture and name; `resCode` is
    // ignored then.
    const bool sentry = info->generalName.empty();
    panel->find<engine::ImageView>("wujiang")->setPicture("generalcar_" + (sentry ? "shao_bing" : info->resCode) +
                                                          ".png");
    panel->find<Text>("txt_name")->setText(sentry ? "哨兵" : info->generalName);
    panel->find<Text>("talk")->setText(info->talkText);
    return true;
}

void GuidTalkLayer::onTouchEnded(const engine::Touch&) {
    // An early tap is swallowed, not remembered: the player has to tap again.
    if (!canClose_) return;
    remove();
    engine::notify(news::kWarTalkNext);
}
