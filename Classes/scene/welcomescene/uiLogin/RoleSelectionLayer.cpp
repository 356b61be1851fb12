/*
 * Lets a new player pick one of two figures and a name, checks the name here and then asks the
 * server for the role. The pick is held as a number, 1 or 2, which is the tag of the figure's
 * widget and, less one, its index in kFigures. The create button passes the name through faultOf,
 * shows the waiting layer and sends the request. The reply closes that layer and either leaves the
 * player on the screen to try again or replaces the choice with the loading bar.
 */
#include "uiLogin/RoleSelectionLayer.h"

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/ui/Layout.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/RoleNameUtils.h"
#include "tool/SensitiveWordCfgUtils.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"

using engine::ImageView;
using engine::TextField;
using engine::TouchCode;
using engine::Widget;

namespace {

struct Figure {
    const char* widget;
    const char* chosen;
    const char* other;
    const char* sound;
    PROF_INFO profession;
};
// The order is tied to the tags: entry 0 belongs to tag 1, entry 1 to tag 2. PROF_INFO begins with
// second, so {4, ..., 1, ...} means second = 4 and first = 1.
const Figure kFigures[] = {
    {"roleMan",
     "v1_juesexuanzhejiemian_nanxiaowei_yixuanzhong01.png",
     "v1_juesexuanzhejiemian_nanxiaowei_weixuanzhong01.png",
     "role_nan_login_select.mp3",
     {4, "军士", 1, "军士的武将训练经验增加8%"}},
    {"roleWoman",
     "v1_juesexuanzhejiemian_nvshangrent_yixuanzhong_01 .png",
     "v1_juesexuanzhejiemian_nvshangrent_weixuanzhong_01 .png",
     "role_nv_login_select.mp3",
     {1, "商人", 2, "商人可获得额外5%的日常收益"}},
};

// Counted in characters, not bytes: four Chinese characters and a digit take 13 bytes but count as
// 5, so they pass.
constexpr int kLongestName = 5;

/// The last entry of a list never comes, unless it is the only one.
int anyOf(int count) { return GlobalFunction::randomNumber(0, count - 1); }

}  // namespace

// A byte below 0x80 is a character by itself. A longer one must be a lead byte from 0xE0 to 0xEF
// with two continuation bytes, and is counted at the third: E5 BC A0 61 gives 2. Lead bytes of
// two-byte and four-byte characters count as errors, so an accented letter or an emoji makes the
// result -1.
int check_utf8_chinese(const char* bytes, int length) {
    int characters = 0;
    int errors = 0;
    int state = 0;  // bytes read of a character of three
    for (int i = 0; i < length; ++i) {
        // Where char is signed, 0xE5 would be negative without the cast and would be taken for a
        // byte below 0x80.
        const auto byte = static_cast<unsigned char>(bytes[i]);
        const bool continues = (byte & 0xC0) == 0x80;
        if (byte < 0x80) {
            const bool allowed =
                (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') || (byte >= '0' && byte <= '9');
            if (!allowed) return -1;
            ++characters;
        } else if (state == 0) {
            (byte & 0xF0) == 0xE0 ? ++state : ++errors;
        } else if (state == 1 && continues) {
            ++state;
        } else {
            continues ? ++characters : ++errors;
            state = 0;
        }
    }
    return errors > 0 ? -1 : characters;
}

engine::Ref<engine::Scene> RoleSelectionLayer::scene() {
    auto scene = engine::Scene::create();
    if (const auto screen = create()) scene->addChild(screen);
    return scene;
}

engine::Ref<RoleSelectionLayer> RoleSelectionLayer::create() { return built(&RoleSelectionLayer::init); }

bool RoleSelectionLayer::init() {
    const auto root = engine::loadLayout("chooseRole.csb");
    if (!root) return false;
    for (Widget* panel : {root.get(), root->find<Widget>("main").get()}) {
        if (!panel) continue;
        panel->setAnchor({0, 0});
        panel->setPosition(0, 0);
    }
    addChild(root);

    if (const auto field = find<TextField>("TextField_6")) {
        // Without the field this weak reference stays null, and the random and create buttons then
        // neither set nor send a name.
        name_ = field.get();
        field->setTouchEnabled(true);
        // Looser than the limit for a name, which faultOf applies only when the player presses
        // create.
        field->setMaxLength(50);
        field->setMaxLengthEnabled(true);
        createEditBox({field}, field->size(), "角色昵称");
    }
    // Each name bound here must exist in the layout, because the widget is used at once. It is
    // returned so that the caller can add a tag or a scale.
    const auto bind = [this](const char* name, auto handler) {
        const auto widget = find<Widget>(name);
        widget->setTouchEnabled(true);
        widget->onTouch(this, handler);
        return widget;
    };
    bind("create", &RoleSelectionLayer::clickCreateRole);
    for (const int tag : {1, 2}) bind(kFigures[tag - 1].widget, &RoleSelectionLayer::clickRole)->setTag(tag);
    // This figure starts as the picked one, to agree with chosen_, which starts at 1.
    find<ImageView>("roleMan")->setScale(1.1f);
    find<ImageView>("roleMan")->setPicture(kFigures[0].chosen);
    bind("random", &RoleSelectionLayer::clickBuildName)->setScale(0.8f);

    find<Widget>("loading")->setVisible(false);
    loadingBar_ = find<engine::LoadingBar>("ProgressBar").get();
    find<Widget>("ProgressBar")->setVisible(false);
    // Fills in a first name as if the random button had been released; the null sender means that
    // no button is scaled.
    clickBuildName(nullptr, TouchCode::Ended);
    return true;
}

// --- Choosing ---

void RoleSelectionLayer::clickRole(Widget* sender, TouchCode code) {
    // Other tags have no entry in kFigures, so they must not reach the index chosen_ - 1.
    if (code != TouchCode::Ended || sender->tag() < 1 || sender->tag() > 2) return;
    chosen_ = sender->tag();
    AudioService::sharePlayMusic()->playEffectByType(kFigures[chosen_ - 1].sound, false);
    // Both figures are set again on each pick, so the one picked before goes back to its plain
    // picture without being remembered.
    for (const int tag : {1, 2}) {
        const Figure& figure = kFigures[tag - 1];
        const auto image = find<ImageView>(figure.widget);
        image->setScale(tag == chosen_ ? 1.05f : 1);
        image->setPicture(tag == chosen_ ? figure.chosen : figure.other);
    }
}

void RoleSelectionLayer::clickBuildName(Widget* sender, TouchCode code) {
    if (sender) sender->setScale(code == TouchCode::Began ? 1.1f : 0.8f);
    if (code != TouchCode::Ended || !name_) return;
    const RoleNameUtils* names = RoleNameUtils::shareInstance();
    // An empty list would make anyOf draw between 0 and -1, so if one of the three is empty the
    // field keeps its text.
    if (!names->getRoleShiSize() || !names->getRoleXingSize() || !names->getRoleMingSize()) return;
    const std::string middle = names->getRoleShi(anyOf(names->getRoleShiSize()));
    const std::string surname = names->getRoleXing(anyOf(names->getRoleXingSize()));
    name_->setText(surname + middle + names->getRoleMing(anyOf(names->getRoleMingSize())));
}

// The order of the checks matters. An empty name counts 0 characters and would pass both length
// tests, so it is caught first. The word check comes last and sees only names of 1 to 5 permitted
// characters.
const char* RoleSelectionLayer::faultOf(std::string name) {
    if (name.empty()) return "请输入角色名称";
    const int length = check_utf8_chinese(name.data(), static_cast<int>(name.size()));
    if (length < 0) return "名字中不允许有符号";
    if (length > kLongestName) return "名字最多为5个字";
    if (SensitiveWordCfgUtils::getInstance()->checkSensitiveWord(name, "*")) return "名字不能含有特殊符号或敏感词";
    return nullptr;
}

void RoleSelectionLayer::clickCreateRole(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !name_) return;
    const std::string name = name_->text();
    if (const char* fault = faultOf(name)) return GlobalFunction::showMsg(fault);
    WaitingLayer::showLayer();
    // With the second figure picked this gives first = 2 and second = 1, and the request takes
    // them in that order.
    profession_ = kFigures[chosen_ - 1].profession;
    setNewCreater(true);
    LoginService::getInstance()->createGameRole(name, static_cast<std::int8_t>(profession_.first),
                                                static_cast<std::int8_t>(profession_.second),
                                                {this, &RoleSelectionLayer::revCreateGameRole});
}

// --- Loading ---

void RoleSelectionLayer::revCreateGameRole(engine::Node*, const FullMessage& reply) {
    // Done before the result is looked at, so that the waiting layer also goes away when the role
    // was refused.
    WaitingLayer::closeLyaer();
    if (!LoginService::getInstance()->revCreateGameRole(reply)) {
        // The server's reason takes the place of the general text.
        if (!GlobalFunction::isMsgSuccess(reply.status)) {
            GlobalFunction::showMsg(GlobalFunction::getMsgCode(reply.status));
        }
        // The panel with the choice has not been hidden yet, so the player can change the name and
        // press create again.
        return;
    }
    // The bar is made visible and set to zero before the schedule that goes with it begins.
    showProgress();
    beginProgressSchedule();
    LoginService::getInstance()->load();
    showGuanyuRun();
    PlatFormDataWatch::login(name_->text());
    find<Widget>("back")->setVisible(false);
}

void RoleSelectionLayer::showProgress() {
    find<Widget>("loading")->setVisible(true);
    find<Widget>("main")->setVisible(false);
    find<engine::LoadingBar>("ProgressBar")->setVisible(true);
    find<engine::LoadingBar>("ProgressBar")->setPercent(0);
}

// --- Typing ---

void RoleSelectionLayer::clickTextName(TextField*, engine::FieldEvent event) {
    if (event == engine::FieldEvent::Attached) clickPushDownText();
    if (event == engine::FieldEvent::Detached) clickReleaseText();
    if (event == engine::FieldEvent::Inserted) changeInputCharEvent();
}

// This move and the one in clickReleaseText are relative and cancel out, +300 and -300, so they
// must come in pairs or the screen ends up shifted.
void RoleSelectionLayer::clickPushDownText() { run(engine::act::moveBy(0.1f, {0, 300})); }

void RoleSelectionLayer::clickReleaseText() { run(engine::act::moveBy(0.1f, {0, -300})); }

void RoleSelectionLayer::changeInputCharEvent() {
    if (name_ && includeValiedChar(name_->text())) GlobalFunction::showMsg("请输入英文数字或者中文");
}

// True when the text holds one of these six characters, so true means a bad input. Other symbols,
// such as a space, pass here and are stopped by faultOf.
bool RoleSelectionLayer::includeValiedChar(const std::string& text) {
    return text.find_first_of("'\"<>=|") != std::string::npos;
}
