/*
 * Turns the scene on show into a list of what a finger could press, and at which point. `take`
 * walks the node tree from front to back, multiplying the transforms on the way down, and hands
 * each visible node to `note` until something covers all that lies behind. The walk knows the root
 * of a layout by its name, which the two loaders here give it; controls under an unnamed root
 * count to the window further up.
 */
#include "restless/Sight.h"

#include <fstream>

#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "restless/Hiding.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using namespace engine;

namespace {

template <class Root>
Ref<Root> named(Ref<Root> root, std::string_view file) {
    if (root) root->setName(std::string(file));
    return root;
}

bool isLayout(const std::string& name) { return name.ends_with(".csb") || name.ends_with(".json"); }

/// Goes through the scene from the front to the back, as a touch does.
struct Glance {
    void at(const Node& node, const Affine& parent, const std::string* window) {
        if (!node.isVisible()) return;
        // The set keeps its elements in place, so the pointer stays good while deeper nodes add
        // more windows. For the sake of this list the walk goes on even under a cover.
        if (isLayout(node.name())) window = &*sight.windows.insert(node.name()).first;
        const Affine world = parent * node.transform();
        const Children children = node.children();
        auto child = children.end();
        while (child != children.begin() && child[-1]->z() >= 0) at(**--child, world, window);
        if (!covered) note(node, world, *window);
        while (child != children.begin()) at(**--child, world, window);
    }

    void note(const Node& node, const Affine& world, const std::string& window) {
        const Rect box = world.bounds({0, 0, node.size().width, node.size().height});
        // Only the part on the screen counts: a box from x = -100 to 300 is cut to 0 to 300 and
        // pressed at 150.
        const Vec2 low{std::max(0.0f, box.minX()), std::max(0.0f, box.minY())};
        const Vec2 high{std::min(winSize().width, box.maxX()), std::min(winSize().height, box.maxY())};
        if (low.x >= high.x || low.y >= high.y) return;
        const Vec2 middle = (low + high) * 0.5f;
        const bool fillsScreen = high - low == Vec2{winSize().width, winSize().height};
        const auto* widget = dynamic_cast<const Widget*>(&node);
        if (!widget || !widget->isTouchEnabled() || !widget->isEnabled()) {
            sight.rest.push_back(middle);
            covered =
                fillsScreen && (dynamic_cast<const UIModelLayer*>(&node) || dynamic_cast<const WaitingLayer*>(&node));
            return;
        }
        if (!widget->hits(middle)) return;
        const auto hides = [&](const auto& other) {
            return other.first.contains(middle) && other.second->hits(middle);
        };
        if (std::ranges::none_of(inFront, hides)) sight.controls.push_back({window, node.name(), middle});
        // Kept even if its own middle is hidden, since it may still hide widgets further back.
        inFront.emplace_back(box, widget);
        covered = fillsScreen;
    }

    Sight sight;
    std::vector<std::pair<Rect, const Widget*>> inFront;
    bool covered = false;  // nothing further back gets a touch
};

}  // namespace

Ref<Widget> engine::loadLayout(std::string_view file) { return named(hidden<&loadLayout>()(file), file); }
Ref<Node> engine::loadScene(std::string_view file) { return named(hidden<&loadScene>()(file), file); }

Sight Sight::take() {
    Glance glance;
    const std::string noWindow;
    if (const Scene* scene = Director::instance().scene()) glance.at(*scene, {}, &noWindow);
    // `sight` is a member, so without the move it would be copied.
    return std::move(glance.sight);
}

std::set<std::string> Sight::allWindows() {
    std::set<std::string> windows, parts;
    for (const auto& entry : std::filesystem::directory_iterator(LAYOUTS_FOLDER)) {
        if (!isLayout(entry.path().filename())) continue;
        windows.insert(entry.path().filename());
        // Read word by word: the word after `file` names a layout that serves as a part. A `file`
        // at the very end adds nothing.
        std::ifstream words(entry.path());
        for (std::string word; words >> word;) {
            if (word == "file" && words >> word) parts.insert(word);
        }
    }
    for (const std::string& part : parts) windows.erase(part);
    return windows;
}

const Sight::Thing* Sight::control(std::string_view name) const {
    // The result points into `controls`, so it is good only as long as this Sight is.
    const auto found = std::ranges::find(controls, name, &Thing::name);
    return found == controls.end() ? nullptr : &*found;
}
