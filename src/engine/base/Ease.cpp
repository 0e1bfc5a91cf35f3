/*
 * Maps a fraction of time to a fraction of the way, one formula per shape. Nothing clamps `t` for
 * the shapes in general.
 */
#include "engine/base/Ease.h"

#include "engine/base/Math.h"

#include <cmath>

// Four parabolas that meet at height 1, with low points at 0, 0.75, 0.9375 and 0.984375.
static float BounceOut(float t)
{
    constexpr float strength = 7.5625f;
    if (t < 1.0f / 2.75f) return strength * t * t;
    if (t < 2.0f / 2.75f) return strength * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f;
    if (t < 2.5f / 2.75f) return strength * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f;
    return strength * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f;
}

float Eased(Ease ease, float t)
{
    // With this value BackOut peaks at about 1.1, near t = 0.58.
    constexpr float overshoot = 1.70158f;
    switch (ease) {
    case Ease::Linear:
        return t;
    case Ease::In:
        return 1.0f - std::cos(t * Pi * 0.5f);
    case Ease::Out:
        return std::sin(t * Pi * 0.5f);
    case Ease::InOut:
        return 0.5f - 0.5f * std::cos(t * Pi);
    case Ease::BackIn:
        return t * t * ((overshoot + 1.0f) * t - overshoot);
    case Ease::BackOut:
        return 1.0f + (t - 1.0f) * (t - 1.0f) * ((overshoot + 1.0f) * (t - 1.0f) + overshoot);
    case Ease::ElasticOut:
        // The ends are returned directly, since the formula would give about 1.0005 at t = 1.
        return t <= 0.0f || t >= 1.0f ? t
                                      : 1.0f + std::pow(2.0f, -10.0f * t) * std::sin((t - 0.075f) * 2.0f * Pi / 0.3f);
    case Ease::BounceOut:
        return BounceOut(t);
    }
    return t;
}
