/*
 * These tests write layout and scene texts to files, load them and compare the resulting widget
 * tree and the log with what is expected. The fixture's load() replaces one file, drops the layout
 * cache and passes the loading on to listening(), which keeps the log lines that came in
 * meanwhile. Good input has to leave that log empty, and faulty input has to name its file and
 * line once. The last test loads the layouts found in the search paths instead and can save
 * pictures of them.
 */
#include "engine/ui/Layout.h"

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"
#include "engine_ui/Finger.h"
#include "support/Mistakes.h"

using namespace engine;

namespace {

// A raw string, so the backslashes reach the file as they stand and it is the loader that turns \"
// into a quote and \n into a line break. The name "title" occurs three times and "row" twice on
// purpose, for the lookups by name.
constexpr const char* kWindow = R"(# a window
panel - size 1136 640
  panel root size 1136 640
    panel main at 240 80.5 size 656 480 touch clip
      text title at 328 440 font 30 color 5a2d0c align center outline 2 102030 text "设\"置\"\n2" # the title
      list rows at 20 20 anchor 0 0 size 600 300 spacing 5 nobounce
        panel row tag 3 size 600 100
          text title text one
        panel row tag 4 size 600 100 hidden
    button ok at 640 460 scale 0.5 size 100 40
  text title at 1 2 opacity 100 text last
  field mail size 200 40 maxlength 12 placeholder "邮件"
  panel half share 0.5 0.25
)";

class LayoutTest : public Finger {
protected:
    // The stage belongs to the base class, so its folder is already known here.
    LayoutTest() { std::filesystem::create_directory(stage.folder() + "res"); }
    /// Keeps the log lines of a load.
    Ref<Widget> listening(Ref<Widget> (*load)()) {
        // The log also holds lines from before, so the number of them marks where those of this
        // load begin.
        const std::size_t before = stage.driver.logLines().size();
        auto made = load();
        const std::vector<std::string> lines = stage.driver.logLines();
        logged.assign(lines.begin() + static_cast<std::ptrdiff_t>(before), lines.end());
        return made;
    }
    Ref<Widget> load(std::string_view text) {
        // The stream is a temporary and closes at the end of this statement, so the text is on
        // disk before the loader reads it. Binary mode keeps garbled bytes as they are.
        std::ofstream(stage.folder() + "res/window.csb", std::ios::binary) << text;
        // The same file name is used again and again; without this the loader could answer from
        // what it kept of the previous text.
        dropLayoutCache();
        return listening([] { return loadLayout("window.csb"); });
    }
    Told logged;
};

TEST_F(LayoutTest, MakesAFreshTreeAsWritten) {
    const Ref<Widget> root = load(kWindow);
    ASSERT_TRUE(root) << (logged.empty() ? "" : logged[0]);
    EXPECT_EQ(root->name(), "");
    EXPECT_FALSE(root->isTouchEnabled());
    // A second load of the same file must build new widgets, not hand out the first tree again.
    EXPECT_NE(loadLayout("window.csb"), root);

    const auto main = root->find<Panel>("main");
    EXPECT_EQ(main->position(), (Vec2{240, 80.5f}));
    EXPECT_TRUE(main->isTouchEnabled() && main->isClipping());
    const auto title = root->find<Text>("title");
    EXPECT_EQ(title->text(), "设\"置\"\n2");
    EXPECT_EQ(title->color(), Color::hex(0x5a2d0c));
    EXPECT_EQ(title->style().outlineWidth, 2);
    EXPECT_EQ(title->style().alignX, AlignX::Center);

    const auto rows = root->find<ListView>("rows");
    ASSERT_EQ(rows->count(), 2);
    EXPECT_EQ(rows->at(1)->tag(), 4);
    EXPECT_FALSE(rows->at(1)->isVisible());
    EXPECT_EQ(rows->find<Text>("title")->text(), "one") << "names repeat; the start decides";
    EXPECT_EQ(rows->at(1)->find("row").get(), nullptr) << "the start itself isn't tested";
    EXPECT_EQ(rows->at(1)->findFrom("row").get(), rows->at(1));
    // Using the result of a failed typed lookup must do no harm. Two lookups in this test find
    // nothing, yet the whole test may leave just one mistake.
    root->find<Text>("nobody")->setText("nothing happens");

    EXPECT_EQ(root->find<Button>("ok")->scale(), 0.5f);
    EXPECT_EQ(root->find<TextField>("mail")->maxLength(), 12);
    EXPECT_TRUE(root->find<TextField>("mail")->isMaxLengthEnabled());
    // Half of the root's width of 1136 is 568, a quarter of its height of 640 is 160.
    EXPECT_EQ(root->find("half")->size(), (Size{568, 160}));
    EXPECT_TRUE(logged.empty());
    EXPECT_EQ(takeMistakes(), 1);
}

TEST_F(LayoutTest, ScenesHoldNodesMapsAndLayouts) {
    // Writes the window.csb that the scene below brings in by its layout line.
    load("panel - size 300 200\n  button start size 10 10\n");
    std::ofstream(stage.folder() + "res/street.json") << R"(node - size 1136 640
  node - tag 10013 at 5 6
    layout ui tag 1 file window.csb
  node - tag 9110 z 2
    map - tiles 15 15 128 64 ground empty.png 0 14 3 3
  animation - tag 9101 frames kit_slot_%d.png 0 5 seconds 0.05
)";
    const Ref<Node> street = loadScene("street.json");
    ASSERT_TRUE(street);
    EXPECT_TRUE(street->child(10013)->child(1)->find<Button>("start"));
    // 15 tiles of 128 make 1920, 15 of 64 make 960.
    EXPECT_EQ(street->child(9110)->children()[0]->size(), (Size{1920, 960}));
    // The street joins the running scene first, so that the frames stepped below reach its
    // animation.
    scene->addChild(street);
    auto* lamp = dynamic_cast<Sprite*>(street->child(9101));
    SpriteFrame* first = lamp->frame();
    frames(8);
    EXPECT_NE(lamp->frame(), first);
}

TEST_F(LayoutTest, SaysWhatIsWrongAndWhere) {
    // Lines count from 1 and blank ones count too, as the text with the open quote shows. Several
    // texts lack a last line break, but that is the complaint just for the one with nothing else
    // wrong.
    const struct {
        const char* text;
        const char* said;
    } cases[] = {
        {"", "window.csb:1: empty layout"},
        {"panel -\n  picture x", "window.csb:2: unknown kind: picture"},
        {"panel -\n  image x colour ffffff", "window.csb:2: unknown attribute: colour"},
        {"panel -\n  image x percent 5", "window.csb:2: a image has no percent"},
        {"panel -\n  image x at 5", "window.csb:2: a number is missing at the end"},
        {"panel - size 5 nan", "window.csb:1: not a number: nan"},
        {"panel -\n\n  text x text \"open", "window.csb:3: a quote is missing"},
        {"panel -\npanel -", "window.csb:2: a second root"},
        {"image main\n", "window.csb:1: a layout starts with a nameless panel"},
        {"panel -\n  text x text go", "window.csb:2: cut off in the middle of a line"},
    };
    for (const auto& c : cases) {
        EXPECT_FALSE(load(c.text)) << c.text;
        // Stops the test unless there is exactly one line, since logged[0] is read next.
        ASSERT_EQ(logged.size(), 1u) << c.text;
        EXPECT_NE(logged[0].find(c.said), std::string::npos) << logged[0];
        // Loads again without dropping the cache, so the failure itself has to be remembered.
        listening([] { return loadLayout("window.csb"); });
        EXPECT_TRUE(logged.empty()) << "once is enough";
    }
    EXPECT_FALSE(listening([] { return loadLayout("missing.csb"); }));
    EXPECT_EQ(logged.size(), 1u);

    // A file that names itself is the shortest circle of layouts.
    EXPECT_FALSE(load("panel -\n  layout - file window.csb\n"));
    ASSERT_EQ(logged.size(), 1u);
    EXPECT_NE(logged[0].find("window.csb:1: layouts bring in each other"), std::string::npos) << logged[0];

    // A missing picture is reported but isn't fatal: the image is still in the tree.
    EXPECT_TRUE(load("panel -\n  image x picture none.png\n")->find("x")) << "without its picture";
    ASSERT_EQ(logged.size(), 1u);
    EXPECT_NE(logged[0].find("window.csb:2: no picture none.png"), std::string::npos) << logged[0];
}

TEST_F(LayoutTest, SurvivesCutAndGarbledFiles) {
    const std::string whole = kWindow;
    // The fixed seed gives the same garbled files in every run, so a failure can be repeated.
    std::mt19937 random(7);
    for (std::size_t i = 0; i < whole.size(); i += 7) {
        load(whole.substr(0, i));
        // Not exactly one, because a cut at the end of a line can leave a valid layout. The same
        // goes for a changed byte inside the comment.
        EXPECT_LE(logged.size(), 1u);
        std::string garbled = whole;
        for (int n = 0; n < 4; ++n) garbled[random() % garbled.size()] = static_cast<char>(random());
        load(garbled);
        EXPECT_LE(logged.size(), 1u);
    }
    std::string deep = "panel -\n";
    // Each panel is indented one space deeper than the last, which nests 2999 of them below the
    // root in about 4.5 million bytes. The loader has to refuse such depth rather than run out of
    // stack.
    for (int i = 1; i < 3000; ++i) deep += std::string(static_cast<std::size_t>(i), ' ') + "panel x\n";
    EXPECT_FALSE(load(deep));
}

/// Every layout and scene of the package. With LOOK=PART in the environment those whose name has PART in it are drawn
/// and saved as shots/NAME.png; LOOK= draws all.
TEST(PackedLayouts, LoadWithoutComplaint) {
    // Null if LOOK isn't set, which means load but don't draw. An empty value is found in every
    // name and so draws them all.
    const char* look = std::getenv("LOOK");
    Stage stage(look ? Window::Mode::OffScreen : Window::Mode::None);
    for (const std::string& folder : Files::instance().searchPaths()) {
        std::error_code none;
        // With the error code a folder that can't be opened gives an empty loop instead of an
        // exception.
        for (const auto& file : std::filesystem::directory_iterator(folder, none)) {
            const std::string name = file.path().filename();
            if (file.path().extension() != ".csb" || (look && name.find(look) == std::string::npos)) continue;
            const std::size_t before = stage.driver.logLines().size();
            const Ref<Widget> layout = loadLayout(name);
            // The message is put together on failure alone, so back() isn't called on an empty log
            // when nothing was said.
            EXPECT_EQ(stage.driver.logLines().size(), before) << stage.driver.logLines().back();
            if (!layout || !look) continue;
            auto backdrop = ImageView::create("kit_bg_hall.png");
            backdrop->setPosition(568, 320);
            // Shown before the layout so that it lies behind it.
            stage.show(backdrop);
            stage.show(layout);
            stage.shot(name);
            stage.scene()->removeAllChildren();
        }
    }
}

}  // namespace
