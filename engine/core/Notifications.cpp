/*
 * Keeps one list of observers for all notices and calls the matching ones from post(). Posts may
 * nest and walk the list by index, so removal only marks an entry; sweep() erases marked entries
 * and those with a dead target once no post is running.
 */
#include "engine/core/Notifications.h"

#include <algorithm>

namespace engine {

int Payload::number(int otherwise) const {
    auto* number = std::get_if<int>(&value_);
    return number ? *number : otherwise;
}

std::string Payload::text() const {
    auto* text = std::get_if<std::string>(&value_);
    return text ? *text : std::string();
}

Notifications& Notifications::instance() {
    static Notifications center;
    return center;
}

void Notifications::observe(Notice notice, Observer observer) {
    const Object* target = observer.target();
    for (const Entry& entry : entries_) {
        // A target has one entry per notice: a second one is dropped even if it names another
        // member. Observers without a target are always added.
        if (!entry.removed && entry.notice == notice && target && entry.observer.targets(target)) return;
    }
    entries_.push_back({notice, std::move(observer)});
}

void Notifications::remove(const Object* target, Notice notice) {
    for (Entry& entry : entries_) {
        // Observers without a target never match, not even for null.
        if (entry.notice == notice && entry.observer.targets(target)) entry.removed = true;
    }
    sweep();
}

void Notifications::removeAll(const Object* target) {
    for (Entry& entry : entries_) {
        if (entry.observer.targets(target)) entry.removed = true;
    }
    sweep();
}

void Notifications::post(Notice notice, const Payload& payload) {
    DispatchScope keep;
    if (recorder_) recorder_(notice, payload);
    ++posting_;
    // Observers added during this post lie beyond `count` and hear only later ones.
    const std::size_t count = entries_.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (entries_[i].removed || entries_[i].notice != notice) continue;
        const Observer observer = entries_[i].observer;  // the list may grow while it runs
        observer(payload);
    }
    --posting_;
    sweep();
}

void Notifications::sweep() {
    if (posting_ > 0) return;
    std::erase_if(entries_, [](const Entry& entry) { return entry.removed || !entry.observer.alive(); });
}

void Notifications::setRecorder(std::function<void(Notice, const Payload&)> recorder) {
    recorder_ = std::move(recorder);
}

}  // namespace engine
