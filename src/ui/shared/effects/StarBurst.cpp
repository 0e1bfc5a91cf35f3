/*
 * Play makes its sprites on the first call and reuses them later, so it resets their look and
 * position before it starts new tweens. Angle, distance, duration and spin come from
 * ScatteredNumber, whose `kind` keeps these values independent of each other.
 */
#include "ui/shared/effects/StarBurst.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"

#include <cmath>

LISTED_COMPONENT(StarBurst);

void StarBurst::Describe(Fields& f)
{
    MEMBERS(f, reach);
    SKIPPED(f, m_stars);
}

/// A number between 0 and 1 for the star. It looks drawn by lot, but is always the same.
static float ScatteredNumber(size_t star, float kind)
{
    const float wave = std::sin(static_cast<float>(star + 1) * 12.9898f + kind * 78.233f) * 43758.5453f;
    // Subtracting the floor leaves a fraction from 0 up to 1 for negative waves, too: -2.3 + 3 =
    // 0.7.
    return wave - std::floor(wave);
}

/// Stars and sparks fly apart, each at its own speed. They spin, and sink at the end.
void StarBurst::Play()
{
    constexpr size_t count = 32;
    constexpr float shortest = 0.7f, longest = 1.3f, turn = 2.0f * Pi / count;
    if (m_stars.empty()) m_stars = Templates::MakeMany<Sprite>("Component/BurstStar", Object(), count, "Star_{0}");
    for (size_t i = 0; i < m_stars.size(); ++i) {
        SceneObject& star = m_stars[i]->Object();
        // Every third one is a star: 11 of the 32, with 21 sparks between them.
        const bool isSpark = i % 3 != 0;
        // Each one stays within its own sector of 360 / 32 = 11.25 degrees, so the burst has no
        // large gaps.
        const float angle = turn * (static_cast<float>(i) + ScatteredNumber(i, 1.0f));
        const float distance = reach * std::lerp(0.35f, 1.0f, ScatteredNumber(i, 2.0f));
        const float seconds = std::lerp(shortest, longest, ScatteredNumber(i, 3.0f)), sinking = 0.15f * reach;
        m_stars[i]->SetSpriteName(isSpark ? "Glow" : "Star");
        star.SetActive(true);
        star.SetLocalPosition(Vec3(0.0f));
        star.SetLocalScale(Vec3(isSpark ? 0.6f : std::lerp(0.7f, 1.5f, ScatteredNumber(i, 4.0f))));
        m_stars[i]->SetAlpha(1.0f);
        TweenPosition::Begin(star, seconds, {distance * std::cos(angle), distance * std::sin(angle) - sinking, 0.0f},
                             {.ease = Ease::Out});
        TweenRotation::Begin(star, seconds, {0.0f, 0.0f, std::lerp(-360.0f, 360.0f, ScatteredNumber(i, 5.0f))});
        TweenScale::Begin(star, seconds, Vec3(0.15f), {.ease = Ease::In});
        // The faded star is switched off, which is why Play activates it again.
        TweenAlpha::Begin(star, seconds, 0.0f, {.ease = Ease::In, .then = [&star] { star.SetActive(false); }});
    }
}
