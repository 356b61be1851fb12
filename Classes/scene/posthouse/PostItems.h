#pragma once

#include "scene/posthouse/PostSprite.h"

// The items of the runner's course. `PostSprite::createSprite` makes them once their `initClass` has run.

/// A coin. Touched, a copy of it flies to the counter, and its amount counts when that lands.
class SpriteSilver : public PostSprite {
public:
    bool effect() override;

protected:
    void addShadow();
};

class SpriteAddSilver : public SpriteSilver {
public:
    static constexpr const char* kClass = "SpriteAddSilver";
    static void initClass() { insertCreateFunc(kClass, &createAs<SpriteAddSilver>); }

private:
    bool init() override;
};

/// A spinning coin with a minus sign; its amount is negative.
class SpriteSubSilver : public SpriteSilver {
public:
    static constexpr const char* kClass = "SpriteSubSilver";
    static void initClass() { insertCreateFunc(kClass, &createAs<SpriteSubSilver>); }

private:
    bool init() override;
};

/// A stake, which ends the run.
class SpriteBlock : public PostSprite {
public:
    static constexpr const char* kClass = "SpriteBlock";
    static void initClass() { insertCreateFunc(kClass, &createAs<SpriteBlock>); }
    bool effect() override;

private:
    bool init() override;
};
