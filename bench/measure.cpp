// Prints each goal of the engine layer with what this machine reaches, and fails when one is missed. Goals of speed are
// ratios of two measurements of the same run, or far enough from what any machine needs.

#include <GLES2/gl2.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <new>

#include "bench/Goals.h"
#include "engine/Engine.h"
#include "engine/render/Renderer.h"
#include "net/NetService.h"

using namespace engine;

namespace {

// Both are raised by the operator new below and never lowered, so they are running totals and not
// what is in use. Take a reading before and after, and use the difference.
std::size_t allocations = 0;
std::size_t allocated = 0;

void frame() { runFrame(1.0f / 60); }

Ref<Scene> emptyScene() {
    Ref<Scene> scene = Scene::create();
    Director::instance().run(scene);
    // The new scene gets one frame here, so that its first one isn't part of what the caller
    // measures next.
    frame();
    return scene;
}

/// 2,000 moving, turning and fading sprites in a tree three levels deep, against the same quads written by hand.
void sprites() {
    constexpr int kSprites = 2000;
    const Ref<Texture> texture = Texture::create({64, 64, std::vector<std::uint8_t>(64 * 64 * 4, 200)});
    // Both loops take their positions from here, so that they paint about the same spots. Sprite
    // 30 stands at 1110 % 1100 = 10 and 1590 % 600 = 390.
    const auto place = [](int i) { return Vec2{static_cast<float>(i * 37 % 1100), static_cast<float>(i * 53 % 600)}; };

    const Ref<Scene> scene = emptyScene();
    for (int group = 0; group < 10; ++group) {
        const Ref<Node> outer = Node::create();
        scene->addChild(outer);
        for (int i = 0; i < kSprites / 10; ++i) {
            const int index = group * (kSprites / 10) + i;
            const Ref<SpriteFrame> part = SpriteFrame::of(texture);
            // Sixteen cells of 16 pixels share the one texture: index 6 gets x 32 and y 16. The
            // bare loop picks the same cells in quarters of the texture.
            part->rect = {static_cast<float>(index % 4 * 16), static_cast<float>(index / 4 % 4 * 16), 16, 16};
            part->size = {16, 16};
            const Ref<Sprite> sprite = Sprite::create(part);
            sprite->setPosition(place(index));
            outer->addChild(sprite);
            // The actions must outlast the measurement, or the engine would have less to do
            // towards its end. 405 frames of 1/60 s are under 7 of the 1,000 seconds. The turn
            // makes 90 degrees a second.
            sprite->run(act::moveBy(1000, {20, 20}));
            sprite->run(act::rotateBy(1000, 90000));
            sprite->run(act::fadeTo(1000, 40));
        }
    }
    // Takes the work of the first frames out of the rounds below, and gives the renderer a full
    // frame whose draw calls can be printed.
    for (int i = 0; i < 5; ++i) frame();
    std::printf("  draw calls for %d sprites: %d\n", kSprites, Renderer::instance().drawCalls());

    // The renderer's last frame left its program, buffers, texture and target bound.
    std::vector<Vertex> vertices(kSprites * 4);
    float turn = 0;
    const auto bareFrame = [&] {
        turn += 0.1f;
        glClear(GL_COLOR_BUFFER_BIT);
        for (int i = 0; i < kSprites; ++i) {
            const Vec2 middle = place(i);
            // Half a side of 8 pixels, turned. At an angle of 0, x is 8 and y is 0, so the corners
            // lie 8 pixels from the middle each way and the quad measures 16 by 16, like a sprite.
            const float x = 8 * std::cos(turn + static_cast<float>(i)), y = 8 * std::sin(turn + static_cast<float>(i));
            const float u = static_cast<float>(i % 4) / 4, v = static_cast<float>(i / 4 % 4) / 4;
            const Color tint{200, 200, 200, 200};
            Vertex* corner = &vertices[static_cast<std::size_t>(i) * 4];
            corner[0] = {middle.x - x + y, middle.y - y - x, u, v + 0.25f, tint};
            corner[1] = {middle.x + x + y, middle.y + y - x, u + 0.25f, v + 0.25f, tint};
            corner[2] = {middle.x - x - y, middle.y - y + x, u, v, tint};
            corner[3] = {middle.x + x - y, middle.y + y + x, u + 0.25f, v, tint};
        }
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(),
                     GL_STREAM_DRAW);
        // The null pointer means offset 0 in the index buffer that is still bound. 2,000 quads
        // have 8,000 corners, which 16-bit indices can reach.
        glDrawElements(GL_TRIANGLES, kSprites * 6, GL_UNSIGNED_SHORT, nullptr);
        glFlush();
    };
    // In turn, so that whatever else the machine does hits both.
    double engine = 1e9, bare = 1e9;
    // Each call gives the mean of ten frames, and the best of 40 such means counts on either side.
    // 1.2 ms against 0.8 ms would be reported as 1.5 times.
    for (int round = 0; round < 40; ++round) {
        engine = std::min(engine, quickest(1, 10, frame));
        bare = std::min(bare, quickest(1, 10, bareFrame));
    }
    std::printf("  engine %.3f ms, bare loop %.3f ms a frame\n", engine, bare);
    report("2,000 sprites with 6,000 actions, against a bare loop", engine / bare, 2, "times");
}

void memory() {
    const Ref<Scene> scene = emptyScene();
    const std::size_t before = allocated;
    for (int i = 0; i < 1000; ++i) scene->addChild(Sprite::create());
    // Since the total never falls, whatever else these calls ask for is charged to the nodes too,
    // even if it is freed at once. 380,000 bytes come out as 380 a node.
    report("one node in the tree", static_cast<double>(allocated - before) / 1000, 400, "bytes");
    scene->addChild(Text::create("滚滚长江东逝水"));
    scene->addChild(Button::create("kit_btn_red.png"));
    // What the text and the button allocate for their first showing has to be over before the
    // count starts.
    for (int i = 0; i < 10; ++i) frame();
    const std::size_t quiet = allocations;
    for (int i = 0; i < 100; ++i) frame();
    // With a goal of 0 a single allocation in the 100 frames is a miss: it gives 0.01.
    report("allocations of a still screen", static_cast<double>(allocations - quiet) / 100, 0, "a frame");
}

void window() {
    const std::string file = std::filesystem::temp_directory_path() / "measure.csb";
    std::string layout = "panel - size 1136 640\n  panel root size 1136 640\n";
    for (int i = 0; i < 20; ++i) {
        // Five columns and four rows, which stay inside 1136 by 640: widget 7 is placed at "500
        // 200", the last at "900 440". Three widgets at each of the 20 places make the 60.
        const std::string at = std::to_string(i % 5 * 200 + 100) + ' ' + std::to_string(i / 5 * 120 + 80);
        layout +=
            "    image back" + std::to_string(i) + " at " + at + " size 180 100 picture kit_panel.png insets 40\n";
        layout +=
            "    button go" + std::to_string(i) + " at " + at + " picture kit_btn_red.png pressed kit_btn_red_d.png\n";
        layout += "    text label" + std::to_string(i) + " at " + at + " text \"兵力充足\" font 22 outline 2 301306\n";
    }
    Files::instance().writeSafely(file, layout.data(), layout.size());
    // An untimed load that checks the layout. The timed one below drops its result, and a load
    // that fails early would pass for a quick one.
    if (!loadLayout(file)) allReached = false;
    report("a window with 60 widgets, files warm", quickest(10, 10, [&] { loadLayout(file); }), 3, "ms");
    std::filesystem::remove(file);
}

void characters() {
    const Ref<Scene> scene = emptyScene();
    std::string text;
    for (int i = 0; i < 500; ++i) {
        const int c = 0x4E00 + i * 7;
        // The three bytes of UTF-8 for a character from 0x800 to 0xFFFF: 0x4E00 becomes E4 B8 80.
        // Steps of 7 give 500 different characters, the last of them 0x5BA5.
        for (int byte : {0xE0 | c >> 12, 0x80 | (c >> 6 & 0x3F), 0x80 | (c & 0x3F)}) text += static_cast<char>(byte);
    }
    const Ref<Text> label = Text::create(text, 20);
    label->setArea({1100, 0});
    label->setOutline({0, 0, 0}, 2);
    label->setPosition(568, 320);
    scene->addChild(label);
    // Timed by hand and only once, because the characters are new to the screen in this frame
    // alone. It is printed without a goal.
    const double start = now();
    frame();
    std::printf("  500 new characters with outline: first frame %.1f ms\n", now() - start);
    int turn = 0;
    const double later = quickest(5, 20, [&] {
        label->setText(text + std::to_string(++turn));  // laid out anew each time
        frame();
    });
    report("500 Chinese characters after their first showing", later, 1000.0 / 60, "ms");
}

/// The whole program, from its start to the first picture, and what it needs then.
void start() {
    namespace fs = std::filesystem;
    // The process number keeps two runs at the same time out of each other's folder.
    const fs::path folder = fs::temp_directory_path() / ("measure-" + std::to_string(getpid()));
    const fs::path tour = folder / "first.tour", picture = folder / "first.png", save = folder / "save";
    fs::create_directories(save);
    // The unnamed stream closes at the end of this statement, so the script is complete before the
    // program starts.
    std::ofstream(tour) << "frames 1\nshot first\nseconds 2\n";
    const auto begin = std::chrono::steady_clock::now();
    const pid_t program = fork();
    if (program == 0) {
        // The child's output would mix with the printed goals. It leaves through _exit(), because
        // exit() could print the parent's buffered lines a second time.
        if (!std::freopen("/dev/null", "w", stdout) || !std::freopen("/dev/null", "w", stderr)) _exit(1);
        execl(GAME_PROGRAM, GAME_PROGRAM, "--headless", "--save", save.c_str(), "--tour", tour.c_str(), "--shots",
              folder.c_str(), nullptr);
        // Reached only if the program couldn't be started, as execl() doesn't return otherwise.
        _exit(1);
    }
    // The loop below looks every millisecond and also ends when the program does, so a program
    // that dies before its picture doesn't keep this one waiting forever.
    int status = 0;
    rusage used{};
    while (!fs::exists(picture) && wait4(program, &status, WNOHANG, &used) == 0) usleep(1000);
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - begin;
    // The time was taken above, as the program may run on after its picture. If the loop has
    // already collected it, this call fails and leaves used as the loop filled it.
    wait4(program, &status, 0, &used);
    // Without a picture the 99 is sure to miss the goal, however soon the program ended.
    report("from the start to the first picture, saved", fs::exists(picture) ? elapsed.count() : 99, 1, "s");
    // Linux gives ru_maxrss in kilobytes: 153,600 are 150 MB.
    report("memory of the program, with the driver's", static_cast<double>(used.ru_maxrss) / 1024, 150, "MB");
    fs::remove_all(folder);
}

void dispatch() {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0, which lets the system choose a free one; getsockname() then tells
    // which. Nobody accepts or answers on this socket, so the requests below stay waiting.
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener, 1);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    NetService* service = NetService::getInstance();
    service->regist(MAIN_SERVICE, "127.0.0.1", ntohs(address.sin_port));
    for (int i = 0; i < 10; ++i) service->sendMsg(MAIN_SERVICE, 3008, {}, [](Node*, const FullMessage&) {}, 8);
    // quickest() gives milliseconds, so 0.0005 becomes 0.5 µs.
    report("a frame without messages, 10 requests waiting",
           quickest(20, 100, [&] { service->dispatchCallbacks(); }) * 1e3, 1, "µs");
    service->unRegist(MAIN_SERVICE);
    close(listener);
}

}  // namespace

// Replaces the operator for the whole program, so that what the engine asks for through new is
// counted as well. Direct calls of malloc() aren't seen.
void* operator new(std::size_t size) {
    ++allocations;
    allocated += size;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Blocks come from malloc() above, so both forms have to give them back with free().
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

int main() {
    // Goes first, so that the fork happens before this process has a window of its own.
    start();
    Files::instance().setResourceRoot(STAGE_FOLDER);
    std::vector<std::string> folders{"fonts"};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(STAGE_FOLDER)) {
        // Each folder becomes a search path, so that a bare name such as kit_btn_red.png is
        // enough.
        if (entry.is_directory()) folders.push_back(entry.path());
    }
    Files::instance().setSearchPaths(folders);
    if (!Window::instance().open("measure", 1136, 640, Window::Mode::OffScreen)) return 1;
    sprites();
    memory();
    window();
    characters();
    dispatch();
    Director::instance().shutdown();
    return allReached ? 0 : 1;
}
