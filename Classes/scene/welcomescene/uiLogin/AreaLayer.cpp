/*
 * Fills the zone window with one button per zone and passes the chosen code to the login screen.
 * init builds the button of the last zone and the list, and records in zoneOf_ which code belongs
 * to which list button. clickSelChange looks the sender up there, hands the code on through
 * changeZone and closes the window. The table methods lay out the same entries in rows of two.
 */
#include "uiLogin/AreaLayer.h"

#include "engine/ui/Layout.h"
#include "uiCommon/control/myListView.h"
#include "uiLogin/LoginLayer.h"

using engine::Ref;
using engine::Widget;

namespace {

// Any status besides 2 and 3 gets the liuchang picture.
const char* statusPicture(int status) {
    if (status == 2) return "v1_jinruyouxi_busy.png";
    return status == 3 ? "v1_jinruyouxi_jinyong.png" : "v1_jinruyouxi_liuchang.png";
}

const std::vector<DEVICE_LOGIN::DOWN_DATA>& zones() { return LoginService::getInstance()->getZoneList(); }

}  // namespace

Ref<AreaLayer> AreaLayer::create(LoginLayer* owner) { return built(&AreaLayer::init, owner); }

bool AreaLayer::init(LoginLayer* owner) {
    owner_ = owner;
    if (!loadLayout("selectServer.csb")) return false;
    layoutRoot()->setTouchEnabled(false);
    const LoginService* login = LoginService::getInstance();
    // This button isn't entered in zoneOf_, so a tap on it closes the window and leaves the last
    // zone as the choice.
    initAreaItem(login->getZone(login->getLastZoneCode()), find<Widget>("lastServer"));

    const auto panel = find<Widget>("list");
    const auto list = CMyListView::create();
    list->setSize(panel->size());
    list->setItemModel(engine::loadLayout("selectServer_item.csb"));
    list->autoMaxNumInListGroup();
    list->setBounce(true);
    for (std::size_t i = 0; i < zones().size(); ++i) {
        const auto entry = initAreaItem(&zones()[i]);
        if (!entry) continue;
        list->MyPushBackCustonItem(entry);
        list->addItemButtonCallBack(static_cast<int>(i), "server", {this, &AreaLayer::clickSelChange});
        zoneOf_[entry->find<Widget>("server")] = zones()[i].code;
    }
    panel->addChild(list);
    return true;
}

// The result matters only when no button is passed: a button that is passed gets filled, yet the
// returned Ref is null.
Ref<Widget> AreaLayer::initAreaItem(const DEVICE_LOGIN::DOWN_DATA* zone, Widget* button) {
    if (!zone) return nullptr;
    Ref<Widget> entry;
    if (!button) {
        entry = engine::loadLayout("selectServer_item.csb");
        if (!entry) return nullptr;
        button = entry->find<Widget>("server");
    }
    // A layout without a "server" button is returned as it was loaded.
    if (!button) return entry;
    button->onTouch(this, &AreaLayer::clickSelChange);
    button->find<engine::Text>("serverName")->setText(std::to_string(zone->code) + "区 " + zone->name);
    button->find<engine::ImageView>("zhuangTai")->setPicture(statusPicture(zone->status));
    return entry;
}

void AreaLayer::clickSelChange(Widget* sender, engine::TouchCode code) {
    if (code != engine::TouchCode::Ended) return;
    const auto zone = zoneOf_.find(sender);
    if (zone != zoneOf_.end()) changeZone(zone->second);
    // Comes last, since the lookup and changeZone still need the window's members.
    remove();
}

void AreaLayer::changeZone(int code) {
    // The reference is weak: if the login screen is gone, the choice is dropped.
    if (owner_) owner_->changeZone(code);
}

// Rounds up, so that an odd last zone gets its own row: 5 zones give 6 / 2 = 3 rows, none give 1 /
// 2 = 0.
int AreaLayer::cellCount(engine::TableView&) { return static_cast<int>(zones().size() + 1) / 2; }

engine::Size AreaLayer::cellSize(engine::TableView&, int) { return {242, 52}; }

Ref<engine::Node> AreaLayer::cell(engine::TableView& table, int index) {
    if (auto spare = table.spareCell()) return spare;
    const auto row = engine::make<engine::Node>();
    for (const int column : {0, 1}) {
        // Row 2 shows zones 4 and 5; with only five zones, index 5 is past the end and the right
        // half stays empty.
        const std::size_t zone = 2 * index + column;
        const auto entry = zone < zones().size() ? initAreaItem(&zones()[zone]) : nullptr;
        if (!entry) continue;
        entry->setAnchor({0, 0});
        entry->setPosition(252.0f * column, 0);
        row->addChild(entry);
    }
    return row;
}
