/*
 * Uploads decoded bitmaps to the graphics card with premultiplied alpha and keeps the textures by
 * file name. What the cache lacks is decoded at once by load(), or on one worker thread by
 * loadInBackground(). The worker posts each bitmap to the main thread, where answer() completes
 * the request at the front of the queue. Requests and jobs are queued in pairs and in the same
 * order, so a result needs no key to find its request. A texture is current while the renderer
 * still counts the context it was made under; find() hides the others.
 */
#include "engine/render/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <bit>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

PixelFormat pixelFormat = PixelFormat::RGBA8888;

using FourPixels [[gnu::vector_size(16)]] = std::uint32_t;

/// Multiplies the colours by their alpha, red and blue in one go.
FourPixels premultiplied(FourPixels pixels) {
    // The shifts need alpha, the last byte of a pixel in memory, to be the top byte of the word.
    static_assert(std::endian::native == std::endian::little);
    using Halves [[gnu::vector_size(16)]] = std::uint16_t;
    const FourPixels alpha = pixels >> 24;
    // Alpha stands in both 16-bit halves, so one multiplication scales two channels. Colour 200
    // with alpha 128: 200 * 128 + 128 = 25728, plus 25728 >> 8 = 100 makes 25828, and >> 8 gives
    // 100. The largest case, 255 * 255 + 128 + 254 = 65407, still fits in 16 bits.
    const auto times = [factor = Halves(alpha | alpha << 16)](FourPixels colours) {
        const Halves product = Halves(colours) * factor + 128;
        return FourPixels((product + (product >> 8)) >> 8);  // divided by 255 and rounded
    };
    // Green is moved down to the low byte and back afterwards; red and blue already have a free
    // byte above them for the product.
    return alpha << 24 | times(pixels >> 8 & 0xFF) << 8 | times(pixels & 0xFF00FF);
}

}  // namespace

Ref<Texture> Texture::create(const Bitmap& bitmap) {
    if (bitmap.empty()) return nullptr;
    Ref<Texture> texture = make<Texture>();
    texture->width_ = bitmap.width;
    texture->height_ = bitmap.height;
    const Renderer& renderer = Renderer::instance();
    texture->context_ = renderer.context_;
    // Without a graphics context the texture still has its size and counts as current; its handle
    // of 0 makes update() and the destructor do nothing.
    if (!renderer.gl_) return texture;
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    if (bitmap.width > largest || bitmap.height > largest) {
        log("a picture of %d x %d is too large for the graphics card (%d)", bitmap.width, bitmap.height, largest);
        return nullptr;
    }
    glGenTextures(1, &texture->handle_);
    glBindTexture(GL_TEXTURE_2D, texture->handle_);
    // This only reserves the storage. The pixels come through update(), which premultiplies them.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, bitmap.width, bitmap.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // The default minifying filter wants mipmaps, and OpenGL ES 2 samples sizes that aren't powers
    // of two only with clamped edges.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    texture->update(0, 0, bitmap);
    return texture;
}

Texture::~Texture() {
    // A handle from an older context may by now be the number of another texture, so it must not
    // be deleted.
    if (handle_ && isCurrent()) Renderer::instance().discard(handle_);
}

bool Texture::isCurrent() const { return context_ == Renderer::instance().context_; }

void Texture::update(int x, int y, const Bitmap& part) {
    if (!handle_ || !isCurrent() || part.empty()) return;
    if (!expect(x >= 0 && y >= 0 && x + part.width <= width_ && y + part.height <= height_, "Texture::update",
                "the part lies inside"))
        return;
    glBindTexture(GL_TEXTURE_2D, handle_);
    // In strips: getting the memory for a copy of a large picture takes longer than all the rest.
    constexpr int kStripRows = 32;
    const auto width = static_cast<std::size_t>(part.width);
    std::vector<FourPixels> strip;
    for (int top = 0; top < part.height; top += kStripRows) {
        const int rows = std::min(kStripRows, part.height - top);
        // Rounded up to whole groups of four: 5 pixels take 2 groups. The surplus pixels are
        // converted too but not uploaded.
        strip.resize((width * rows + 3) / 4);
        std::memcpy(strip.data(), &part.rgba[width * top * 4], width * rows * 4);
        for (FourPixels& pixels : strip) pixels = premultiplied(pixels);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + top, part.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, strip.data());
    }
}

PixelFormat Texture::defaultFormat() { return pixelFormat; }
void Texture::setDefaultFormat(PixelFormat format) { pixelFormat = format; }

// --- TextureCache ------------------------------------------------------------------------------------------------

struct TextureCache::State {
    struct Request {
        std::string file;
        Callback<Texture*> done;
        bool decodes;        // false: it was there, or an earlier request brings it
        Ref<Texture> there;  // what was there stays until then, though the cache is emptied meanwhile
    };
    std::unordered_map<std::string, Ref<Texture>> textures;
    std::deque<Request> requests;  // main thread only, answered from the front
    bool endsWithEngine = false;

    /// Half a screen. Once that many wait for the next frame, the worker does: handing over more could show as a jerk.
    static constexpr int kPixelsAFrame = 400'000;

    // Shared with the worker.
    std::mutex mutex;
    // Signalled for a new job, for pixels taken off `decoded` and for the stop.
    std::condition_variable wake;
    // File name and whether to decode it, one entry for each request.
    std::deque<std::pair<std::string, bool>> jobs;
    int decoded = 0;  // pixels on their way to the next frame
    int round = 0;    // goes up when all requests are forgotten
    bool stop = false;
    std::thread worker;

    ~State() {
        {
            // Set under the lock, or the worker could check the condition just before and then
            // sleep through the signal. The lock is released before join(), as the worker needs it
            // to wake up.
            std::lock_guard lock(mutex);
            stop = true;
        }
        wake.notify_one();
        if (worker.joinable()) worker.join();
    }

    void work() {
        std::unique_lock lock(mutex);
        for (;;) {
            // The limit is checked before a picture is decoded, not with its size: at 300,000
            // waiting pixels one more of any size is taken. A picture above the limit therefore
            // still gets through.
            wake.wait(lock, [this] { return stop || (!jobs.empty() && decoded < kPixelsAFrame); });
            if (stop) return;
            const auto [file, decodes] = std::move(jobs.front());
            jobs.pop_front();
            const int asked = round;
            lock.unlock();
            // Decoding runs unlocked, so the main thread can queue requests meanwhile. A job that
            // doesn't decode passes on an empty bitmap, which keeps its request's place in the
            // order.
            const auto bitmap = std::make_shared<Bitmap>(decodes ? Bitmap::load(file) : Bitmap{});
            lock.lock();
            // The request was forgotten during the decoding, and `decoded` was reset with it, so
            // nothing may be added or posted.
            if (asked != round) continue;
            decoded += bitmap->width * bitmap->height;
            Director::instance().runOnMain([this, bitmap, asked] {
                // Checked again because forgetRequests() may have run since the posting; answer()
                // would then take the front of an empty queue or a later request.
                if (asked == round) answer(*bitmap);
            });
        }
    }

    /// The engine's end drops the answers that are under way; later ones would go to the wrong requests.
    void forgetRequests() {
        // Lets the next background request register for the shutdown again.
        endsWithEngine = false;
        requests.clear();
        std::lock_guard lock(mutex);
        jobs.clear();
        decoded = 0;
        ++round;
    }

    void answer(const Bitmap& bitmap) {
        {
            std::lock_guard lock(mutex);
            // Takes back what work() added, which may let the worker go on.
            decoded -= bitmap.width * bitmap.height;
        }
        wake.notify_one();
        // Taken off the queue before the callback runs, since that may itself queue requests.
        const Request request = std::move(requests.front());
        requests.pop_front();
        TextureCache& cache = instance();
        Ref<Texture> texture = cache.find(request.file);
        if (!texture && request.decodes) {
            texture = Texture::create(bitmap);
            // A failure isn't kept, so a later request for the file tries again.
            if (texture) textures[request.file] = texture;
        }
        request.done(texture);
    }
};

TextureCache::TextureCache() : state_(std::make_unique<State>()) {}

TextureCache& TextureCache::instance() {
    Director::instance();  // outlives the worker, which hands over to it
    Files::instance();
    static TextureCache cache;
    return cache;
}

Ref<Texture> TextureCache::load(std::string_view file) {
    if (Ref<Texture> known = find(file)) return known;
    Ref<Texture> texture = Texture::create(Bitmap::load(file));
    // Also replaces an entry whose context is gone, which find() didn't return.
    if (texture) state_->textures[std::string(file)] = texture;
    return texture;
}

void TextureCache::loadInBackground(std::string_view file, Callback<Texture*> done) {
    State& s = *state_;
    // Registers once, however many requests follow, until forgetRequests() clears the flag.
    if (!std::exchange(s.endsWithEngine, true)) Director::instance().atShutdown([&s] { s.forgetRequests(); });
    std::string name(file);
    // Of two requests for one file under way, only the first decodes.
    const bool underWay = std::any_of(s.requests.begin(), s.requests.end(),
                                      [&](const State::Request& r) { return r.decodes && r.file == name; });
    const Ref<Texture> there = find(name);
    const bool decodes = !underWay && !there;
    // Queued before its job, so that the request is there when the answer comes.
    s.requests.push_back({name, std::move(done), decodes, there});
    {
        std::lock_guard lock(s.mutex);
        s.jobs.emplace_back(std::move(name), decodes);
        // The thread starts with the first background request and then stays until the state is
        // destroyed.
        if (!s.worker.joinable()) s.worker = std::thread(&State::work, &s);
    }
    s.wake.notify_one();
}

Ref<Texture> TextureCache::find(std::string_view file) const {
    const auto found = state_->textures.find(std::string(file));
    return found != state_->textures.end() && found->second->isCurrent() ? found->second : nullptr;
}

void TextureCache::remove(std::string_view file) { state_->textures.erase(std::string(file)); }
void TextureCache::removeUnused() {
    // A count of 1 is the cache's own reference. A waiting request that holds the texture in
    // `there` keeps it from being removed.
    std::erase_if(state_->textures, [](const auto& entry) { return entry.second->refCount() == 1; });
}
void TextureCache::removeAll() { state_->textures.clear(); }

}  // namespace engine
