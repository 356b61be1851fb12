#pragma once

#include "engine/base/Geometry.h"

namespace engine {

/// A 2D transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First `inner`, then this one.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// The way back; a collapsed transform (scale 0) gives the identity.
    Affine inverse() const {
        const float det = a * d - b * c;
        if (det == 0) return {};
        const float i = 1 / det;
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
    /// The upright rectangle around the transformed one.
    Rect bounds(const Rect& r) const;
};

}  // namespace engine
