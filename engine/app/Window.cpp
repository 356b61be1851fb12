#include <GLES2/gl2.h>
#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <cstdlib>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"

namespace engine {

struct Window::Native {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    ~Native() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

Window& Window::instance() {
    static Window window;
    return window;
}

bool Window::open(const std::string& title, int width, int height, Mode mode) {
    close();
    mode_ = mode;
    background_ = false;
    if (mode == Mode::Visible) destroy();
    if (mode == Mode::OffScreen && native_) SDL_SetWindowSize(native_->window, width, height);
    if (mode == Mode::None || native_) return open_ = true;

    // Pictures come and go with every scene. The loader shares the main thread's heap, and what is larger than the
    // screen gets memory of its own, which returns to the system: else the holes that they leave add up to 40 MB. The
    // others take turns in the heap, as getting new memory for one can take longer than decoding it.
    mallopt(M_MMAP_THRESHOLD, 4'000'000);
    mallopt(M_TRIM_THRESHOLD, 8'000'000);
    mallopt(M_ARENA_MAX, 1);
    // "offscreen" draws through the real driver; SDL's "dummy" would be many times slower.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, mode == Mode::OffScreen ? "offscreen" : nullptr, SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // no field shows the unfinished word, so the input method does
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front counts too
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
        log("no window: %s", SDL_GetError());
        return false;
    }
    // Without a display that it can reach, SDL settles for a window that nobody sees.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (mode == Mode::Visible && (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
        log("no window: no display can be reached");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    SDL_Rect desktop;  // without its panels; empty when the window manager tells nonsense
    if (mode == Mode::Visible && SDL_GetDisplayUsableBounds(0, &desktop) == 0 && !SDL_RectEmpty(&desktop)) {
        // Very many pixels are very small ones: as many times its size as fits, less one.
        const int times = std::max(1, std::min(desktop.w / width, desktop.h / height) - 1);
        width = std::min(width * times, desktop.w);
        height = std::min(height * times, desktop.h);
    }
    auto native = std::make_unique<Native>();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    native->window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (native->window) native->context = SDL_GL_CreateContext(native->window);
    if (!native->context) {
        log("no window: %s", SDL_GetError());
        return false;
    }
    if (!Renderer::instance().open()) return false;
    // Textures may die after the driver, which ends before this program's statics do.
    static const int once = std::atexit([] { Renderer::instance().close(); });
    (void)once;
    // Pictures loaded before, without graphics or for another window, can't be drawn here.
    FrameCache::instance().removeAll();
    TextureCache::instance().removeAll();
    SDL_GL_SetSwapInterval(mode == Mode::Visible ? 1 : 0);
    SDL_StopTextInput();
    native_ = native.release();
    return open_ = true;
}

void Window::close() {
    open_ = false;
    // Nobody sees a picture off screen, and drivers take half a second to start: the next one is drawn there too.
    if (mode_ == Mode::Visible) destroy();
}

void Window::destroy() {
    if (!native_) return;
    Renderer::instance().close();
    delete native_;
    native_ = nullptr;
}

void Window::poll() {
    if (!native_ || mode_ != Mode::Visible) return;
    Input& input = Input::instance();
    int width = 0, height = 0, drawnWidth = 0, drawnHeight = 0;
    SDL_GetWindowSize(native_->window, &width, &height);
    SDL_GL_GetDrawableSize(native_->window, &drawnWidth, &drawnHeight);
    const auto at = [&](float x, float y) {  // shares of the window
        return Renderer::instance().toDesign({x * static_cast<float>(drawnWidth), y * static_cast<float>(drawnHeight)});
    };
    const auto mouse = [&](int x, int y) {
        return at(static_cast<float>(x) / static_cast<float>(width),
                  static_cast<float>(y) / static_cast<float>(height));
    };
    // The mouse is finger 0; fingers count from 1.
    const auto finger = [](const SDL_TouchFingerEvent& event) { return static_cast<int>(event.fingerId & 0xFFFF) + 1; };

    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                Application::quit();
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN) {
                    setBackground(true);
                } else if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
                           event.window.event == SDL_WINDOWEVENT_SHOWN) {
                    setBackground(false);
                }
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
                SDL_CaptureMouse(SDL_TRUE);
                input.touchDown(0, mouse(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.which == SDL_TOUCH_MOUSEID || !(event.motion.state & SDL_BUTTON_LMASK)) break;
                input.touchMove(0, mouse(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
                SDL_CaptureMouse(SDL_FALSE);
                input.touchUp(0, mouse(event.button.x, event.button.y));
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                SDL_GetMouseState(&x, &y);
                input.wheel(mouse(x, y), static_cast<float>(event.wheel.y));
                break;
            }
            case SDL_FINGERDOWN:
                input.touchDown(finger(event.tfinger), at(event.tfinger.x, event.tfinger.y));
                break;
            case SDL_FINGERMOTION:
                input.touchMove(finger(event.tfinger), at(event.tfinger.x, event.tfinger.y));
                break;
            case SDL_FINGERUP:
                input.touchUp(finger(event.tfinger), at(event.tfinger.x, event.tfinger.y));
                break;
            case SDL_TEXTINPUT:
                input.typed(event.text.text);
                break;
            case SDL_KEYDOWN:  // repeats while it is held
                if (event.key.keysym.sym == SDLK_BACKSPACE) input.keyReleased(Key::Backspace);
                break;
            case SDL_KEYUP:
                switch (event.key.keysym.sym) {
                    case SDLK_ESCAPE:
                    case SDLK_AC_BACK:
                        input.keyReleased(Key::Back);
                        break;
                    case SDLK_RETURN:
                    case SDLK_KP_ENTER:
                        input.keyReleased(Key::Enter);
                        break;
                    default:
                        break;
                }
                break;
            default:
                break;
        }
    }
}

void Window::present() { draw(mode_ != Mode::OffScreen || unpainted_ + 1 >= paintEvery_); }

void Window::draw(bool painted) {
    unpainted_ = painted ? 0 : unpainted_ + 1;
    Renderer& renderer = Renderer::instance();
    int width = 0, height = 0;
    if (painted && native_ && mode_ != Mode::None) SDL_GL_GetDrawableSize(native_->window, &width, &height);
    // No swap holds pictures back off screen. A driver that paints in software would queue dozens, and it keeps a copy
    // of its whole state for each of their calls.
    constexpr int kMostQueuedCalls = 32;
    static int queuedCalls = 0;
    if (mode_ == Mode::OffScreen) queuedCalls += renderer.drawCalls();
    if (width > 0 && queuedCalls > kMostQueuedCalls) {
        glFinish();
        queuedCalls = 0;
    }
    renderer.begin(width, height);
    Director::instance().draw(renderer);
    renderer.end();
    if (mode_ == Mode::Visible) {
        renderer.show();
        SDL_GL_SwapWindow(native_->window);
    }
}

Bitmap Window::screenshot() {
    if (mode_ == Mode::None) return {};
    if (unpainted_ > 0) draw(true);
    return Renderer::instance().readBack();
}

void Window::setBackground(bool background) {
    if (background == background_) return;
    background_ = background;
    Application* application = Application::instance();
    DispatchScope keep;
    if (background) {
        Input::instance().cancelTouches();  // nobody tells when they lift
        if (application) application->enterBackground();
        Director::instance().stopFrames();
    } else {
        Director::instance().startFrames();
        if (application) application->enterForeground();
    }
}

void Window::showMessage(const std::string& title, const std::string& text) {
    log("message box [%s] %s", title.c_str(), text.c_str());
    if (!native_ || mode_ != Mode::Visible) return;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

void Window::showKeyboard(bool shown, const Rect& field) {
    if (!native_ || mode_ != Mode::Visible) return;
    if (!shown) {
        SDL_StopTextInput();
        return;
    }
    int width = 0, drawnWidth = 0;
    SDL_GetWindowSize(native_->window, &width, nullptr);
    SDL_GL_GetDrawableSize(native_->window, &drawnWidth, nullptr);
    const Vec2 corner = Renderer::instance().toDesign({0, 0});  // the window's upper left, in points
    const float scale = Renderer::instance().pixelScale() * static_cast<float>(width) / static_cast<float>(drawnWidth);
    const SDL_Rect place{static_cast<int>((field.x - corner.x) * scale),
                         static_cast<int>((corner.y - field.maxY()) * scale), static_cast<int>(field.width * scale),
                         static_cast<int>(field.height * scale)};
    SDL_StartTextInput();
    SDL_SetTextInputRect(&place);
}

}  // namespace engine
