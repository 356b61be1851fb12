#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/ZOrder.h"
#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class CMyListView;
struct GeneralModule;
struct RoadInfo;

namespace engine {
class Action;
class ImageView;
class Node;
class ScrollView;
class Shapes;
class Widget;
enum class TouchCode;
struct Touch;
}  // namespace engine

/// A length of time, taken apart.
struct TimeParts {
    int days = 0;
    int hours = 0;
    int minutes = 0;
    int seconds = 0;
};

/// Small helpers that every screen uses. Each group below has a source file of its own.
class GlobalFunction {
public:
    // --- Results and messages ---

    static bool isMsgSuccess(int code);
    static std::string getMsgCode(int code);
    /// Shows a text that fades by itself, on the running scene when there is no parent. The last argument is unused.
    static void showMsg(const std::string& text, engine::Node* parent = nullptr, float seconds = 0.5f,
                        int zOrder = kMessageZ, int = 90);
    /// Adds a label to the parent unless it has one. (-1, -1) is its centre.
    static void addPromptMsg(engine::Node* parent, const char* text, engine::Vec2 position = {-1, -1});
    /// Opens a message box over the running scene; the callback belongs to its OK button.
    static void createUML(const std::string& message, int zOrder,
                          const engine::Callback<engine::Widget*, engine::TouchCode>& onOk);

    // --- Device ---

    static std::string createUUID();
    static std::string getKeyChainValue(const std::string& key);
    static void saveKeyChainValue(const std::string& value, const std::string& key);  // value first
    static void delKeyChainValue(const std::string& key);

    // --- Texts, numbers, time ---

    static std::string itos(int number);
    static std::string ltos(long number);
    static std::string formatTime(long seconds);
    static TimeParts formatTimeEx(long seconds);
    /// Between a and b; the greater one never comes.
    static int randomNumber(int a, int b);
    /// Milliseconds that wrap; only differences mean something.
    static std::int32_t getCurrentTime();
    static std::string printMemory(const unsigned char* bytes, int count);

    // --- Pace of battles and effects ---

    static float getCurFightingUnitTime();
    static float getCurSettleUnitTime();
    /// Factor 1, 2 or 4. Any other makes the time 0: the battle is skipped.
    static void setCurFightingUnitTime(int factor);
    static void setCurSettleUnitTime(int factor);
    static float getFullScreenScale();
    static void clearTexture();
    static engine::Ref<engine::Node> createScale9Sprite(engine::Size size, const char* file, float = 0, float = 0);
    static void valueChangeAction(engine::Node* node);
    /// The frame and the badge of a general's card.
    static void setGenerlFrame(int grade, engine::ImageView* frame, engine::ImageView* badge = nullptr);
    static engine::Ref<engine::Action> CreateIntervalAction(const char* fileFormat, int first, float secondsPerFrame);
    /// Null when the first frame is missing.
    static engine::Ref<engine::Action> CreateIntervalActionByPlist(const char* frameFormat, int first,
                                                                   float secondsPerFrame);
    /// The press look of a button. True when the touch ended on it, which is when it acts.
    static bool isTouchEnded(engine::Widget* sender, engine::TouchCode code, float pressedScale = 1.2f,
                             float normalScale = 1);
    static void runIntervalAction(engine::Node* parent, const char* fileFormat, engine::Vec2 position);
    static void endIntervalAction(engine::Node* node);
    static void showNum(engine::Node* parent, engine::Vec2 position, int number);
    static void doAffterShowNum(engine::Node* node);
    static engine::Node* addRedPoitMark(engine::Node* node, engine::Vec2 position);
    static void removeRedPoitMark(engine::Node* node);
    static engine::Ref<engine::Node> CreateGuanyuRun();
    static void addScrollBar(CMyListView* list);

    // --- Levels and economy ---

    static void initGeneralInfo(GeneralModule* general);
    /// True when the role's level changed.
    static bool computerRoleLv();
    static void computerLvWithExp(int& level, int maxLevel, int& exp);
    static int addGeneralExp(int generalCode, int exp);
    static int getOwnerYinbi(const RoadInfo* tile);
    static int getEarchPerMin(int estateType);
    static std::string getNextEmbattleLv(int deployedCount);

    // --- What belongs to a code ---

    static std::string getSkill2PNGNameByCode(int skillCode);
    static int getGeneralsPosition(int generalCode);
    static std::string getGuobiePng(int generalCode);
    /// The second number isn't written.
    static void getGeneralStar(int rank, int& star, int& second);
    static bool isGeneralTupo(int rank, int generalCode);
    static std::string getPropsQuality(int itemCode);
    static std::string getPropsImageName(int itemCode);
    static std::string getStringByType(int rewardType, int code);
    static std::string getDescription(int rewardType, int code, int count);
    static void setHeadPic(engine::Widget* widget, std::int8_t sex);
    static bool checkFreeJinnag();
    static bool IsNeedNewGuid();
    /// "zone%lld." of the role id: what the role's values on this device are named with.
    static std::string getStringByZoneAndRoleId();

    // --- Where nodes are, cutting holes, grey, texts ---

    static engine::Vec2 getCenter(engine::Node* node, bool usePosition);
    static engine::Vec2 getWorldPosition(engine::Node* node);
    static engine::Vec2 getPositionByAnchor(engine::Node* node, engine::Vec2 position, engine::Vec2 anchor);
    static engine::Vec2 getPositionByAnchor(engine::Node* node, engine::Vec2 anchor);
    static engine::Vec2 getWorldPositionByAnchor(engine::Node* node, engine::Vec2 anchor);
    static engine::Rect getRect(engine::Node* node);
    static engine::Rect getRectByWorld(engine::Node* node);
    /// Makes a node that hides what is drawn in its stencil, and gives the empty stencil.
    static engine::Shapes* getClipDrawNode_(engine::Node* node, engine::Ref<engine::Node>& clipping, float borderWidth,
                                            engine::Color fill, engine::Color border);
    static engine::Ref<engine::Node> clipNodeRect(engine::Node* node, engine::Rect rect, float borderWidth,
                                                  engine::Color fill, engine::Color border);
    static engine::Ref<engine::Node> clipNodePolygon(engine::Node* node, const engine::Vec2* points, int count,
                                                     float borderWidth, engine::Color fill, engine::Color border);
    static void addGray(engine::Node* node);
    static void removeGray(engine::Node* node);
    static void string_replace(std::string& text, const std::string& from, const std::string& to);
    static std::vector<std::string> splitEx(const std::string& text, const std::string& separator);
    static void scrollToCenter(engine::ScrollView* view, engine::Node* target);
    static void moveToCenter(const std::vector<engine::Widget*>& widgets, engine::Vec2 centre);
    static void setScale(engine::Node* node, float width, float height);
    static engine::Ref<engine::Action> GetInLayerAction(engine::Vec2 position, int drop);
    static void logNow();
    static bool onTouchBegan(const engine::Touch& touch);
    static bool onTouchMoved(const engine::Touch& touch);

private:
    static engine::Vec2 _posTouchPoint;
};
