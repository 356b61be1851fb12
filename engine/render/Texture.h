#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

namespace engine {

/// A decoded picture: RGBA, top row first, not premultiplied.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> rgba;
    bool empty() const { return rgba.empty(); }
    /// PNG or JPEG, told apart by content. Empty when it is neither, broken or larger than 8192 pixels a side.
    static Bitmap decode(const void* data, std::size_t size);
    /// Reads and decodes a file; a missing one is empty without a log line, a broken one is logged.
    static Bitmap load(std::string_view file);
    /// PNG; false when it couldn't be written.
    bool save(const std::string& path) const;
};

enum class PixelFormat { RGBA8888, RGBA4444 };

/// A picture on the graphics card.
class Texture : public Object {
public:
    /// Null for an empty bitmap and for one that the card can't hold (logged).
    static Ref<Texture> create(const Bitmap& bitmap);
    ~Texture() override;
    int width() const { return width_; }
    int height() const { return height_; }
    Size size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    /// Replaces a part (the glyph atlas grows this way).
    void update(int x, int y, const Bitmap& part);
    unsigned handle() const { return handle_; }
    /// False for one that was made for a window closed since: load it again.
    bool isCurrent() const;

    /// Readable, without a visible effect.
    static PixelFormat defaultFormat();
    static void setDefaultFormat(PixelFormat format);

private:
    int width_ = 0;
    int height_ = 0;
    unsigned handle_ = 0;
    unsigned context_ = 0;
};

/// Keeps textures by the name they were asked for. What is shown or held survives every removal here.
class TextureCache {
public:
    static TextureCache& instance();

    /// Null when the file is missing (not logged) or broken (logged).
    Ref<Texture> load(std::string_view file);
    /// Decodes on another thread. One completion a request, on the main thread, in the order of the requests, never
    /// inside the request; null for a missing or broken file.
    void loadInBackground(std::string_view file, Callback<Texture*> done);
    Ref<Texture> find(std::string_view file) const;
    void remove(std::string_view file);
    void removeUnused();
    void removeAll();

    struct State;

private:
    TextureCache();
    std::unique_ptr<State> state_;
};

/// A picture or a part of one, as sprites show it.
class SpriteFrame : public Object {
public:
    Ref<Texture> texture;
    Rect rect;    // in the texture, pixels, y down from its top
    Vec2 offset;  // lower left corner of the trimmed part within the whole picture
    Size size;    // of the whole, untrimmed picture
    /// A whole texture as a frame.
    static Ref<SpriteFrame> of(Ref<Texture> texture);
    /// The frame for a picture file, or null.
    static Ref<SpriteFrame> load(std::string_view file);
};

/// Keeps the frames of the loaded sheets by name. May be derived from, and more than one may live.
///
/// A sheet is a text file ending in ".plist": a line `sheet PICTURE`, then lines
/// `frame NAME x y w h offsetX offsetY fullW fullH`.
class FrameCache : public Object {
public:
    static FrameCache& instance();
    ~FrameCache() override;

    /// Loads the sheet and its picture; harmless when it is there already. False when it is missing or broken.
    virtual bool addSheet(std::string_view plist);
    /// The same for a texture that is loaded already.
    virtual bool addSheet(std::string_view plist, Texture* texture);
    /// Null, without a log line, when there is none.
    virtual Ref<SpriteFrame> frame(std::string_view name) const;
    virtual void addFrame(std::string_view name, Ref<SpriteFrame> frame);
    virtual void removeSheet(std::string_view plist);
    virtual void removeUnused();
    virtual void removeAll();
    bool hasSheet(std::string_view plist) const;

    FrameCache();

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
