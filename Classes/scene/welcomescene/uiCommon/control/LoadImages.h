#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/NotBuilt.h"

/// Loads pictures and their sheets while the screen, which derives from it, keeps moving. Stand-in: loads nothing.
class LoadImages {
public:
    virtual ~LoadImages() = default;
    /// Files that don't exist are left out.
    void addPreFile(const std::string& file) { notBuilt(("LoadImages::addPreFile " + file).c_str()); }
    /// Everything that a general's figure needs; queued on `loader`, or here.
    void LoadGeneralsImg(const std::vector<int>& /*generalCodes*/, LoadImages* /*loader*/ = nullptr) {
        notBuilt("LoadImages::LoadGeneralsImg");
    }
    /// The callback comes once all are there, then `LoadFileEnd`; at once when nothing is queued.
    void LoadBegin(const engine::Callback<>& done) {
        done();
        LoadFileEnd();
    }
    int queuedFiles() const { return 0; }
    int loadedFiles() const { return 0; }

protected:
    virtual void LoadFileEnd() {}
};
