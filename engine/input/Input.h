#pragma once

#include <string>
#include <vector>

#include "engine/input/Touch.h"

namespace engine {

class Node;
class Scene;

/// Takes fingers, keys and typed text from the window, a test or a tour, and hands them to the running scene.
///
/// A touch goes to the topmost drawn listener or widget first, children before their parent (those with a negative z
/// after it), until one claims it; a claimed touch stays with its claimer. Events wait for the input phase of the next
/// frame. During a transition between scenes nothing is delivered.
class Input {
public:
    static Input& instance();

    /// Beside the picture, in the bars of a window of another shape, nothing can be pressed; a drag may go there.
    void touchDown(int id, Vec2 location);
    void touchMove(int id, Vec2 location);
    void touchUp(int id, Vec2 location);
    void touchCancel(int id);
    /// Takes all fingers away, as something covers the screen or the program is hidden. Whoever has one hears
    /// `cancelled` now, or as soon as the handler under way returns; a finger counts again once it was lifted.
    void cancelTouches();
    /// The mouse wheel was turned with the pointer there; away from the player is positive.
    void wheel(Vec2 location, float notches);
    void keyReleased(Key key);
    /// Text typed by the player, for the field that has the keyboard.
    void typed(std::string text);

    /// Whether that finger is on the screen.
    bool isDown(int id) const;

    /// For the frame loop.
    void deliver();
    /// Who has claimed that touch, topmost first.
    std::vector<Node*> claimers(int touchId) const;
    /// For `Node`: nothing more of its touches reaches the listeners of a node that leaves the scene.
    void forget(const Node* node);
    /// The text field that has the keyboard.
    void setKeyboardTarget(Object* target, std::function<void(const std::string&)> typed, std::function<void(Key)> key);
    Object* keyboardTarget() const { return keyboardTarget_.get(); }
    /// Who gets the mouse wheel, with location and notches. It rests while the node is off the screen, and while a
    /// layer that swallows touches, a window say, is on it.
    void setWheelTarget(Node* target, std::function<void(Vec2, float)> turned);

private:
    enum class Phase { Down, Move, Up, Cancel };
    struct Event {
        Phase phase = Phase::Down;
        Touch touch;
        Key key = Key::Other;
        std::string text;
        float notches = 0;
        enum { TouchEvent, KeyEvent, TextEvent, WheelEvent } kind = TouchEvent;
    };
    struct Claim {
        int touchId;
        WeakRef<Node> node;
        Ref<TouchListener> listener;
    };
    struct Finger {
        Touch touch;
        bool swallowed = false;
    };

    void letGo();
    /// Adds the touch to `open` when nobody swallowed it.
    void dispatchTouch(Phase phase, Touch touch, Touches& open);
    void dispatchTouches(Phase phase, const Touches& touches);
    bool claim(Scene& scene, const Touch& touch);
    void dispatchKey(Key key);
    void dispatchWheel(Vec2 location, float notches);

    std::vector<Event> events_;
    std::vector<Finger> fingers_;
    std::vector<Claim> claims_;
    bool delivering_ = false;
    bool cancelled_ = false;  // the fingers are to be let go
    WeakRef<Object> keyboardTarget_;
    std::function<void(const std::string&)> keyboardTyped_;
    std::function<void(Key)> keyboardKey_;
    WeakRef<Node> wheelTarget_;
    std::function<void(Vec2, float)> wheelTurned_;
};

}  // namespace engine
