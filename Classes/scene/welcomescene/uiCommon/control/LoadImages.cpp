/*
 * Files are queued first, then loaded in the background, and each arrival is counted until the
 * whole queue is in. A picture with a sheet beside it is handed over to the frame cache on
 * arrival.
 */
#include "uiCommon/control/LoadImages.h"

#include "engine/io/Files.h"
#include "scene/warscene/WarGloableFun.h"

using engine::Files;
using engine::FrameCache;

namespace {

/// The sheet that belongs to a picture; empty when the name is too short to have one.
std::string sheetOf(const std::string& file) {
    // The ending is 8 characters for ".pvr.ccz" and otherwise taken as 4, so "a_0.png" gives
    // "a_0.plist". A shorter name must stop here, since the unsigned subtraction would wrap.
    const std::size_t ending = file.find(".pvr.ccz") != std::string::npos ? 8 : 4;
    return file.size() < ending ? "" : file.substr(0, file.size() - ending) + ".plist";
}

}  // namespace

void LoadImages::addPreFile(const std::string& file) {
    if (Files::instance().exists(file)) files_.push_back(file);
}

void LoadImages::LoadGeneralsImg(const std::vector<int>& generalCodes, LoadImages* loader) {
    for (const int code : generalCodes) {
        if (code < 1) continue;
        const std::string name = WarGloableFun::getInstance()->getGeneralResCode(code) + "_";
        int k = 0;
        // The numbers must run from 0 without a gap: with 0, 1 and 3 present, only 0 and 1 are
        // queued.
        for (; Files::instance().exists(name + std::to_string(k) + ".png"); ++k) {
            (loader ? loader : this)->addPreFile(name + std::to_string(k) + ".png");
        }
        FrameCache::instance().addSheet(name + std::to_string(k) + ".plist");
    }
}

void LoadImages::LoadBegin(const engine::Callback<>& done) {
    done_ = done;
    loaded_ = 0;
    // Callbacks are bound to this object, so replacing it drops those of an earlier load.
    load_ = engine::make<engine::Object>();
    if (files_.empty()) return finish();
    for (const std::string& file : files_) {
        engine::TextureCache::instance().loadInBackground(
            file, {load_, [this, file](engine::Texture* texture) { loadingCallBack(file, texture); }});
    }
}

void LoadImages::loadingCallBack(const std::string& file, engine::Texture* texture) {
    const std::string sheet = sheetOf(file);
    if (texture && !sheet.empty() && Files::instance().exists(sheet)) {
        FrameCache::instance().addSheet(sheet, texture);
        engine::TextureCache::instance().remove(file);  // its frames hold the picture
    }
    // A failed picture counts too, or the end would never come. Queue nothing during a load, as
    // the total is read afresh here.
    if (++loaded_ == queuedFiles()) finish();
}

void LoadImages::finish() {
    const engine::DispatchScope keep;  // the callback may remove the screen
    // Copied because the callback may call LoadBegin, which overwrites the member.
    const engine::Callback<> done = done_;
    done();
    LoadFileEnd();
}
