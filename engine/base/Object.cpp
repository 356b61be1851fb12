/*
 * Counts references and decides when an object is deleted: at once outside a dispatch, otherwise
 * when the thread's outermost DispatchScope ends. A beacon outlives its object while weak
 * references use it, so they can read that it is gone.
 */
#include "engine/base/Object.h"

#include <vector>

namespace engine {
namespace {
thread_local int depth = 0;
thread_local std::vector<const Object*> graveyard;
}  // namespace

Object::~Object() {
    if (Beacon* beacon = beacon_.load(std::memory_order_acquire)) {
        beacon->object.store(nullptr, std::memory_order_release);
        if (beacon->users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete beacon;
    }
}

void Object::release() const {
    if (count_.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    if (depth == 0) {
        delete this;
    } else if (!buried_) {
        // An object can be retained and released again while it waits; listing it twice would
        // delete it twice.
        buried_ = true;
        graveyard.push_back(this);
    }
}

Object::Beacon* Object::beacon() const {
    Beacon* beacon = beacon_.load(std::memory_order_acquire);
    if (!beacon) {
        auto* made = new Beacon;
        made->object.store(this, std::memory_order_relaxed);
        // If another thread was first, `beacon` now holds its beacon and ours goes.
        if (beacon_.compare_exchange_strong(beacon, made, std::memory_order_acq_rel)) {
            beacon = made;
        } else {
            delete made;
        }
    }
    beacon->users.fetch_add(1, std::memory_order_relaxed);
    return beacon;
}

DispatchScope::DispatchScope() { ++depth; }

DispatchScope::~DispatchScope() {
    if (depth == 1) {
        // Destructors release further objects, which join the end of the line: no deep recursion.
        for (std::size_t i = 0; i < graveyard.size(); ++i) {
            const Object* object = graveyard[i];
            object->buried_ = false;
            // A reference taken since the burial keeps it alive.
            if (object->refCount() == 0) delete object;
        }
        graveyard.clear();
    }
    --depth;
}

}  // namespace engine
