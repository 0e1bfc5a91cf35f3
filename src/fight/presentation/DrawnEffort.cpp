#include "fight/presentation/DrawnEffort.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"

#include <algorithm>
#include <cmath>

namespace {

/// How a class of wrestlers strikes.
struct Style
{
    float twist; // radians by which the shoulders turn
    float sink;  // metres by which the hips sink when winding up; negative if they rise
    float drive; // metres by which the hips go ahead with the blow
};
Style StyleOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.twist = 0.3f, .sink = 0.11f, .drive = 0.12f};
    case BRAWLER:
        return {.twist = 0.4f, .sink = 0.06f, .drive = 0.1f};
    case HIGHFLYER:
        return {.twist = 0.25f, .sink = -0.05f, .drive = 0.08f};
    case TECHNICAL:
        return {.twist = 0.2f, .sink = 0.05f, .drive = 0.07f};
    case SHOWMAN:
        return {.twist = 0.5f, .sink = 0.03f, .drive = 0.06f};
    default:
        return {.twist = 0.35f, .sink = 0.08f, .drive = 0.1f};
    }
}

}

void DrawnEffort::Draw(const PlayedClip& striker, eCharacterColors kind, bool hasCounted, float seconds)
{
    // Seconds before the blow at which the body begins to wind up, is wound up, and goes into the blow; then seconds in
    // which the body settles afterwards, and its swinging in radians a second.
    constexpr float begins = 0.3f, isWound = 0.15f, goes = 0.12f, settles = 0.16f, swing = 9.0f;
    float wound = 0.0f, thrown = 0.0f, side = 0.0f, kick = 0.0f;
    bool hitsAir = false;
    if (!striker.clip.touches && !striker.clip.blows.empty()) {
        const ClipBlow& blow = striker.clip.blows.front();
        const std::string limb = striker.OwnSide(blow.limb);
        const bool isKick = IsKick(limb);
        const float since = striker.place * striker.clip.Length() - blow.time;
        wound = glm::smoothstep(-begins, -isWound, since) * (1.0f - glm::smoothstep(-goes, 0.0f, since));
        thrown =
            since < 0.0f ? glm::smoothstep(-goes, 0.0f, since) : std::exp(-since / settles) * std::cos(since * swing);
        kick = isKick ? thrown : 0.0f;
        side = isKick ? 0.0f : limb.ends_with('L') ? thrown - wound : wound - thrown;
        constexpr float late = 0.05f; // seconds by which the fight may count a blow after the clip shows it
        hitsAir = !hasCounted && since > late;
    }
    // Shares a second. Neither a clip that ends early nor the next blow, with another limb, lets the body jump; and
    // what has gone ahead with a blow takes its time to come back.
    constexpr float fastest = 16.0f, back = 6.0f;
    const auto follow = [&](float from, float to) {
        return Towards(from, to, (std::abs(to) < std::abs(from) ? back : fastest) * seconds);
    };
    m_wound = Towards(m_wound, wound, fastest * seconds);
    m_thrown = follow(m_thrown, thrown);
    m_side = Towards(m_side, side, fastest * seconds);
    m_kick = follow(m_kick, kick);
    GoAstray(striker, hitsAir, side, seconds);
    constexpr float least = 0.01f;
    if (std::abs(m_wound) + std::abs(m_thrown) + std::abs(m_side) + std::abs(m_kick) < least) return;
    const Style style = StyleOf(kind);
    const Vec3 ahead = striker.figure.Forward();
    // the part of `drive` that winding up takes back; metres that the knees bend with the blow, and with a kick in
    // addition, since it leaves only one leg on the mat
    constexpr float drawn = 0.5f, bent = 0.04f, bentMore = 0.06f;
    const float sinking = style.sink * m_wound + bent * std::max(m_thrown, 0.0f) + bentMore * std::max(m_kick, 0.0f);
    LeanBy(striker.figure, ahead * (style.drive * (m_thrown - drawn * m_wound)) - Vec3(0.0f, sinking, 0.0f));
    constexpr float away = 0.22f; // metres by which the trunk leans away from the leg
    BendTrunk(striker.figure, ahead * (-away * m_kick));
    constexpr Vec3 up{0.0f, 1.0f, 0.0f};
    if (SceneObject* chest = striker.figure.FindDeep("Chest")) TurnAbout(*chest, up, style.twist * m_side);
}

/// Lets the body follow a limb that has met no resistance, and then get back the balance.
void DrawnEffort::GoAstray(const PlayedClip& striker, bool hitsAir, float side, float seconds)
{
    // The course in seconds: the body has gone farthest, begins to return, and stands firmly again; then how soon it
    // is back if the fighter does something else.
    constexpr float there = 0.14f, returning = 0.22f, over = 0.7f, atLeast = 0.15f;
    if (hitsAir && m_astray >= over) {
        m_astray = 0.0f;
        m_turning = side;
        m_share = 1.0f;
    }
    m_astray += seconds;
    if (m_astray >= over) return;
    const bool isFree = !striker.clip.touches && (hitsAir || striker.clip.blows.empty());
    if (!isFree) m_share = std::max(m_share - seconds / atLeast, 0.0f);
    const float share =
        m_share * glm::smoothstep(0.0f, there, m_astray) * (1.0f - glm::smoothstep(returning, over, m_astray));
    // metres by which the hips go on and sink, and the shoulders go farther; radians by which the trunk turns
    constexpr float on = 0.13f, sinking = 0.07f, leaning = 0.16f, turning = 0.45f;
    const Vec3 ahead = striker.figure.Forward();
    LeanBy(striker.figure, (ahead * on - Vec3(0.0f, sinking, 0.0f)) * share);
    BendTrunk(striker.figure, ahead * (leaning * share));
    if (SceneObject* chest = striker.figure.FindDeep("Chest"))
        TurnAbout(*chest, Vec3(0.0f, 1.0f, 0.0f), turning * m_turning * share);
}
