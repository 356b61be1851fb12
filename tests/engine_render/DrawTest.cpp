/*
 * Draws small scenes off screen and checks single pixels, the bounds of everything that isn't
 * black, and the number of draw calls. A drawing test builds a Canvas, changes its scene and calls
 * look(); at() and inked() then read the picture kept by the last look(), so a change to the scene
 * needs a new look() before it can be checked. Pictures come from cells(), whose first row is the
 * top one, while window points count upwards from the bottom. The bars test drives the Renderer
 * directly, and the tile map and pan-zoom tests compare geometry without looking at pixels.
 */
#include "engine/node/PanZoom.h"
#include "engine/node/TileMap.h"
#include "engine_render/Canvas.h"

using namespace engine;

namespace {

/// Red and green above, blue and white below, 10 pixels each.
Ref<SpriteFrame> fourColors() { return SpriteFrame::of(Texture::create(cells(2, {kRed, kGreen, kBlue, kWhite}, 10))); }

}  // namespace

TEST(Draw, FramesKeepTheirPlaceWhenTrimmedMirroredAndGrey) {
    Canvas canvas;
    // The same picture, of which only the upper half was kept: whole size 20 x 20.
    const Ref<SpriteFrame> upper = fourColors();
    // The offset of 10 puts the kept row into the upper half of the whole 20 x 20. A sprite at y
    // 300 spans 290 to 310 and its kept part 300 to 310, so the probes at 295 find black and those
    // at 305 find colour.
    upper->rect = {0, 0, 20, 10};
    upper->offset = {0, 10};
    struct Case {
        const char* what;
        void (*change)(Sprite&);
        Color corners[4];  // lower left, lower right, upper left, upper right
    };
    // Turning clockwise takes the kept upper half to the right: red goes from upper left to upper
    // right, green from upper right to lower right.
    const Case cases[] = {
        {"plain", [](Sprite&) {}, {kBlack, kBlack, kRed, kGreen}},
        {"mirrored", [](Sprite& s) { s.setFlippedX(true); }, {kBlack, kBlack, kGreen, kRed}},
        {"turned clockwise", [](Sprite& s) { s.setRotation(90); }, {kBlack, kGreen, kBlack, kRed}},
        {"own size", [](Sprite& s) { s.setSize({90, 90}); }, {kBlack, kBlack, kRed, kGreen}},
        {"grey, without colour and opacity",
         [](Sprite& s) {
             // A blue tint alone would turn red and green black. The expected 76 and 150 are about
             // 0.299 and 0.587 of 255, the usual brightness weights of red and green, so neither
             // tint nor opacity may take part.
             s.setColor(kBlue);
             s.setOpacity(10);
             s.setGray(true);
         },
         {kBlack, kBlack, {76, 76, 76}, {150, 150, 150}}},
        {"tinted and half gone",
         [](Sprite& s) {
             // The tint multiplies, so red stays 255 and green falls to 0; opacity 128 over black
             // then leaves 128 of the red.
             s.setColor({255, 0, 0});
             s.setOpacity(128);
         },
         {kBlack, kBlack, {128, 0, 0}, kBlack}},
    };
    // Steps of 100 keep even the sprite of 90 x 90 clear of its neighbours, which both the probes
    // and the batching below rely on.
    float x = 50;
    for (const Case& one : cases) {
        const Ref<Sprite> sprite = Sprite::create(upper);
        sprite->setPosition(x, 300);
        one.change(*sprite);
        canvas.scene()->addChild(sprite);
        x += 100;
    }
    canvas.look();
    x = 50;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        EXPECT_EQ(canvas.at(x - 5, 295), one.corners[0]);
        EXPECT_EQ(canvas.at(x + 5, 295), one.corners[1]);
        EXPECT_EQ(canvas.at(x - 5, 305), one.corners[2]);
        EXPECT_EQ(canvas.at(x + 5, 305), one.corners[3]);
        x += 100;
    }
    // The grey sprite is the fifth of six, so the sixth has to join the batch of the first four
    // across it. That is allowed because no two of them overlap.
    EXPECT_EQ(Renderer::instance().drawCalls(), 2) << "one for the grey one, one for all others";
}

TEST(Draw, SlicedPicturesKeepTheirCornersAndAlwaysShow) {
    Canvas canvas;
    const Ref<SpriteFrame> frame =
        SpriteFrame::of(Texture::create(cells(3, {kRed, kGreen, kRed, kGreen, kBlue, kGreen, kRed, kGreen, kRed}, 10)));
    // The old slice is removed first, since inked() would otherwise also find what an earlier call
    // left in the scene.
    const auto show = [&](Rect source, Rect middle) {
        canvas.scene()->removeAllChildren();
        const Ref<NineSlice> slice = make<NineSlice>();
        slice->setFrame(frame, source, middle);
        slice->setSize({200, 100});
        slice->setPosition(200, 150);  // from 100, 100 to 300, 200
        canvas.scene()->addChild(slice);
        canvas.look();
    };
    // An empty source stands for the whole 30 x 30 picture. Its corners stay 10 wide while the
    // edges between them stretch to 180 x 80. Were the picture stretched evenly, the red corner
    // would reach to about x 166 and the probe at 150, 105 would find red instead of green.
    show({}, {10, 10, 10, 10});
    EXPECT_EQ(canvas.at(108, 108), kRed);
    EXPECT_EQ(canvas.at(150, 105), kGreen);
    EXPECT_EQ(canvas.at(291, 191), kRed);
    EXPECT_EQ(canvas.at(200, 150), kBlue);

    // Middles that leave no border, run over the edge, begin outside or lie wholly outside, and
    // sources larger than the picture: whatever is asked for, the slice has to reach all four
    // sides of its 200 x 100.
    const Rect odd[][2] = {
        {{}, {0, 0, 30, 30}},   {{}, {10, 10, 20, 20}}, {{0, 0, 500, 500}, {10, 10, 10, 10}}, {{20, 20, 40, 40}, {}},
        {{}, {-5, -5, 90, 90}}, {{}, {40, 40, 5, 5}},   {{0, 0, 30, 30}, {15, 15, 1, 1}}};
    for (const auto& [source, middle] : odd) {
        show(source, middle);
        EXPECT_EQ(canvas.inked(), (Rect{100, 100, 200, 100})) << source.width << ", middle at " << middle.x;
    }
}

TEST(Draw, BarsFillFromTheLeft) {
    Canvas canvas;
    const Ref<ProgressBar> bar = ProgressBar::create(Sprite::create(fourColors()));
    bar->setPosition(100, 100);
    canvas.scene()->addChild(bar);
    // The picture is 20 wide around x 100, so a bar starts at 90, and 25 percent of it is 5 wide.
    // Values below 0 count as 0 and those above 100 as 100; an empty bar draws nothing, for which
    // inked() gives an empty rectangle.
    for (const auto& [percent, width] : {std::pair{0.f, 0.f}, {-3.f, 0.f}, {25.f, 5.f}, {100.f, 20.f}, {400.f, 20.f}}) {
        bar->setPercent(percent);
        canvas.look();
        EXPECT_EQ(canvas.inked(), width > 0 ? (Rect{90, 90, width, 20}) : Rect{}) << percent;
    }
}

TEST(Draw, ClipsAndMasksHoldAndNest) {
    Canvas canvas;
    const auto square = [](Vec2 corner, float side) {
        Ref<Shapes> shape = Shapes::create();
        shape->addPolygon(
            {corner, {corner.x + side, corner.y}, {corner.x + side, corner.y + side}, {corner.x, corner.y + side}},
            kWhite);
        return shape;
    };
    const Ref<Panel> panel = Panel::create();
    panel->setSize({200, 200});
    panel->setClipping(true);
    panel->setPosition(100, 100);
    canvas.scene()->addChild(panel);
    // In window points the panel spans 100 to 300 and this shape 150 to 450, so their common part,
    // 150 to 300, is what shows.
    const Ref<ClipNode> inside = ClipNode::create(square({50, 50}, 300));
    panel->addChild(inside);
    // The inverted shape cuts 200 to 250 out of what the two clips around it leave.
    const Ref<ClipNode> hole = ClipNode::create(square({100, 100}, 50), true);
    inside->addChild(hole);
    hole->addChild(ColorLayer::create(kRed));
    // Drawn after the clipped panel and outside it, this layer would vanish if a clip or mask were
    // still in force.
    canvas.scene()->addChild(ColorLayer::create(kBlue, {50, 50}));
    canvas.look();
    EXPECT_EQ(canvas.inked(), (Rect{0, 0, 300, 300}));
    EXPECT_EQ(canvas.at(149, 200), kBlack) << "outside the shape";
    EXPECT_EQ(canvas.at(151, 151), kRed);
    EXPECT_EQ(canvas.at(225, 225), kBlack) << "in the hole";
    EXPECT_EQ(canvas.at(260, 260), kRed);
    EXPECT_EQ(canvas.at(20, 20), kBlue) << "nothing stays clipped";
}

TEST(Draw, RowsShareTheirCallsAndLaterPicturesStillCoverEarlierOnes) {
    Canvas canvas;
    const auto plain = [](Color color) { return SpriteFrame::of(Texture::create(cells(1, {color}, 20))); };
    const Ref<SpriteFrame> red = plain(kRed), green = plain(kGreen);
    for (int row = 0; row < 10; ++row) {
        float x = 100;
        for (const auto& frame : {red, green, red, green}) {  // each covers half of the one before
            const Ref<Sprite> sprite = Sprite::create(frame);
            // The step is added before use, so the centres are 110, 120, 130 and 140. Rows are as
            // far apart as the sprites are high and don't overlap.
            sprite->setPosition(x += 10, 100.0f + 20 * row);
            canvas.scene()->addChild(sprite);
        }
    }
    canvas.look();
    // In plain order the texture would change with each of the 40 sprites. Equal places of
    // different rows can share a call, but the four of one row can't be merged further: the second
    // red has to stay above the first green, as the pixel at 125 shows.
    EXPECT_EQ(Renderer::instance().drawCalls(), 4);
    for (const auto& [x, color] : {std::pair{105, kRed}, {115, kGreen}, {125, kRed}, {135, kGreen}}) {
        EXPECT_EQ(canvas.at(x, 200), color) << x;
    }
}

TEST(Draw, ScenesFadeIntoEachOther) {
    Canvas canvas;
    canvas.scene()->addChild(ColorLayer::create(kRed));
    const Ref<Scene> next = Scene::create();
    next->addChild(ColorLayer::create(kBlue));
    next->addChild(ColorLayer::create(kGreen));  // covers the blue also while it fades
    Director::instance().replace(next, Transition::CrossFade, 1);
    // With the two frames that look() adds, the fade of one second is about half done.
    canvas.frames(29);
    canvas.look();
    EXPECT_NEAR(canvas.at(500, 300).r, 128, 12);
    EXPECT_NEAR(canvas.at(500, 300).g, 128, 12);
    // The new scene has to fade as one picture. If its layers faded singly, half of the green over
    // half of the blue would leave about 64 of blue here.
    EXPECT_EQ(canvas.at(500, 300).b, 0);
}

TEST(Draw, TheDesignIsShownWholeWithBars) {
    Canvas canvas;
    Renderer& renderer = Renderer::instance();
    // The design of 1136 x 640 fits 2400 x 1280 at scale 2. It is then 2272 wide, which leaves
    // bars of 64 pixels on both sides: the picture runs from pixel 64 to 2335, though the fill
    // reaches far beyond it.
    renderer.begin(2400, 1280);
    renderer.fill({-500, -500, 3000, 3000}, {}, kRed);
    renderer.end();
    const Bitmap picture = renderer.readBack();
    const auto red = [&](int x) { return picture.rgba[(640u * 2400 + x) * 4]; };
    EXPECT_EQ(red(63), 0);
    EXPECT_EQ(red(64), 255);
    EXPECT_EQ(red(2335), 255);
    EXPECT_EQ(red(2336), 0);
    EXPECT_EQ(renderer.toDesign({64, 1280}), (Vec2{0, 0}));
    // Touch points count from the top: (0 - 64) / 2 is -32, and (1280 - 0) / 2 is 640.
    EXPECT_EQ(renderer.toDesign({0, 0}), (Vec2{-32, 640})) << "touches in the bars lie outside";
}

TEST(TileMap, TilesLieInADiamond) {
    const Ref<TileMap> map = TileMap::create(15, 15, {128, 64});
    EXPECT_EQ(map->size(), (Size{1920, 960}));
    EXPECT_EQ(map->tileCorner(0, 0), (Vec2{896, 896})) << "the top";
    // A step along either axis moves half a tile, 64 across and 32 down. From 896, 896 fourteen
    // steps lead to 1792, 448 one way and to 0, 448 the other.
    EXPECT_EQ(map->tileCorner(14, 0), (Vec2{1792, 448})) << "the right corner";
    EXPECT_EQ(map->tileCorner(0, 14), (Vec2{0, 448}));
}

TEST(PanZoom, TheLayerAlwaysCoversTheWindow) {
    Stage stage;
    const Ref<Layer> layer = Layer::create();
    layer->setSize({1920, 1104});
    stage.show(layer);
    const Ref<PanZoom> fingers = PanZoom::create(layer, {0, 0, 1920, 1104});
    for (float scale : {1.0f, 1.7f, 2.0f}) {
        layer->setScale(scale);
        // The layer scales about its middle, so its right edge lies at x + 1920 * (scale + 1) / 2
        // and its left edge at x - 1920 * (scale - 1) / 2. Keeping these at or beyond 1136 and 0
        // gives the limits: -784 to 0 at scale 1, and -1744 to 960 at scale 2.
        EXPECT_NEAR(fingers->bound({-9999, 0}).x, 1136 - 1920 * (scale + 1) / 2, 0.01);
        EXPECT_NEAR(fingers->bound({9999, 0}).x, 1920 * (scale - 1) / 2, 0.01);
        EXPECT_NEAR(fingers->bound({0, -9999}).y, 640 - 1104 * (scale + 1) / 2, 0.01);
        EXPECT_NEAR(fingers->bound({0, 9999}).y, 1104 * (scale - 1) / 2, 0.01);
    }
    const auto listener = make<TouchesListener>();
    bool passesEnds = true;
    listener->began = [&](const Touches& touches) { fingers->began(touches); };
    listener->moved = [&](const Touches& touches) { fingers->moved(touches); };
    listener->ended = [&](const Touches& touches) {
        if (passesEnds) fingers->ended(touches);
    };
    layer->listen(listener);
    Input& input = Input::instance();

    // Two fingers move apart about a point, which stays under them.
    layer->setScale(1);
    // This start, and the place where the pinch ends, lie within the bounds, so no correction
    // disturbs the point under the fingers.
    layer->setPosition(-400, -200);
    const Vec2 under = layer->toLocal({500, 300});
    input.touchDown(1, {450, 300});
    input.touchDown(2, {550, 300});
    input.touchMove(1, {425, 300});
    input.touchMove(2, {575, 300});
    stage.frames(1);
    // The fingers go from 100 apart to 150 apart, around the same middle.
    EXPECT_FLOAT_EQ(layer->scale(), 1.5f);
    EXPECT_NEAR(layer->toWorld(under).distance({500, 300}), 0, 0.01);

    // Both lift behind a window that keeps it to itself: the next finger pans, and the layer glides on after it.
    passesEnds = false;
    input.touchUp(1, {425, 300});
    input.touchUp(2, {575, 300});
    stage.frames(1);
    passesEnds = true;
    const Vec2 start = layer->position();
    input.touchDown(3, {425, 300});
    input.touchMove(3, {415, 290});
    stage.frames(1);
    // The layer moves exactly as far as the one finger. The two whose ends were never passed on
    // must not count any more, or this would be taken for a pinch.
    EXPECT_NEAR(layer->position().distance(start + Vec2{-10, -10}), 0, 0.01);
    input.touchUp(3, {415, 290});
    stage.seconds(0.5);
    // More than the 10 that the finger itself moved the layer, so the layer went on after the
    // finger was lifted.
    EXPECT_LT(layer->position().x, start.x - 20);
    EXPECT_EQ(layer->runningActions(), 0);
}
