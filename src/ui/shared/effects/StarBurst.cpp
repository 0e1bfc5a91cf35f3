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

/// Plays the effect. Every second star is larger, and flies less far.
void StarBurst::Play()
{
    constexpr size_t count = 18;
    constexpr float seconds = 0.9f, turn = 2.0f * Pi / count;
    constexpr float near = 0.62f, large = 1.5f, small = 0.3f;
    if (m_stars.empty()) m_stars = Templates::MakeMany<Sprite>("Component/BurstStar", Object(), count, "Star_{0}");
    for (size_t i = 0; i < m_stars.size(); ++i) {
        SceneObject& star = m_stars[i]->Object();
        const bool isNear = i % 2 == 1;
        const float angle = turn * static_cast<float>(i), distance = isNear ? reach * near : reach;
        star.SetActive(true);
        star.SetLocalPosition(Vec3(0.0f));
        star.SetLocalScale(Vec3(isNear ? large : 1.0f));
        m_stars[i]->SetAlpha(1.0f);
        TweenPosition::Begin(star, seconds, {distance * std::cos(angle), distance * std::sin(angle), 0.0f},
                             {.ease = Ease::Out});
        TweenScale::Begin(star, seconds, Vec3(small), {.ease = Ease::In});
        TweenAlpha::Begin(star, seconds, 0.0f, {.ease = Ease::In, .then = [&star] { star.SetActive(false); }});
    }
}
