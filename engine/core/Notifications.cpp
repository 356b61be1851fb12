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

void Notifications::observe(std::string_view name, Observer observer) {
    const Object* target = observer.target();
    for (const Entry& entry : entries_) {
        if (!entry.removed && entry.name == name && target && entry.observer.targets(target)) return;
    }
    entries_.push_back({std::string(name), std::move(observer)});
}

void Notifications::remove(const Object* target, std::string_view name) {
    for (Entry& entry : entries_) {
        if (entry.name == name && entry.observer.targets(target)) entry.removed = true;
    }
    sweep();
}

void Notifications::removeAll(const Object* target) {
    for (Entry& entry : entries_) {
        if (entry.observer.targets(target)) entry.removed = true;
    }
    sweep();
}

void Notifications::post(std::string_view name, const Payload& payload) {
    DispatchScope keep;
    const std::string wanted(name);  // the name may belong to an observer that dies
    if (recorder_) recorder_(wanted, payload);
    ++posting_;
    const std::size_t count = entries_.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (entries_[i].removed || entries_[i].name != wanted) continue;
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

void Notifications::setRecorder(std::function<void(std::string_view, const Payload&)> recorder) {
    recorder_ = std::move(recorder);
}

}  // namespace engine
