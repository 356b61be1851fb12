#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/render/Texture.h"

/// Loads pictures and their sheets while the screen, which derives from it, keeps moving.
class LoadImages {
public:
    virtual ~LoadImages() = default;
    /// Files that don't exist are left out. The list only grows: each load takes all of it.
    void addPreFile(const std::string& file);
    /// Everything that the generals' figures need; queued on `loader`, or here.
    void LoadGeneralsImg(const std::vector<int>& generalCodes, LoadImages* loader = nullptr);
    /// The callback comes once all are there, then `LoadFileEnd`; at once when nothing is queued.
    void LoadBegin(const engine::Callback<>& done);
    int queuedFiles() const { return static_cast<int>(files_.size()); }
    int loadedFiles() const { return loaded_; }

protected:
    virtual void LoadFileEnd() {}

private:
    void loadingCallBack(const std::string& file, engine::Texture* texture);
    void finish();

    std::vector<std::string> files_;
    int loaded_ = 0;
    engine::Callback<> done_;
    engine::Ref<engine::Object> load_;  // the one under way; what arrives after it is gone is forgotten
};
