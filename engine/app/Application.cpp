/*
 * Keeps the registered application and the quit flag, and runs one frame as events, step and
 * picture.
 */
#include "engine/app/Application.h"

#include "engine/core/Director.h"

namespace engine {
namespace {
Application* current = nullptr;
bool quitting = false;
}  // namespace

Application::Application() {
    current = this;
    quitting = false;
}
Application::~Application() {
    if (current == this) current = nullptr;
}
Application* Application::instance() { return current; }
void Application::quit() { quitting = true; }
bool Application::isQuitting() { return quitting; }

void runFrame(float seconds, float slept) {
    DispatchScope keep;
    Window& window = Window::instance();
    window.poll();
    // Checked after polling, as the events just read may have hidden the window or shown it again.
    if (window.inBackground()) return;
    Director::instance().step(seconds, slept);
    window.present();
}

}  // namespace engine
