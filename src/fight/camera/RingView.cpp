#include "fight/camera/RingView.h"

#include "engine/scene/SceneObject.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/BodyVolume.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace {

// The part of the picture that the fighters fill, from -1 at its lower or left edge to 1: above are the health bars,
// and in the lower right corner the player's buttons.
constexpr float feet = -0.84f, heads = 0.66f, leftmost = -0.86f, rightmost = 0.66f;
constexpr float least = 1.1f, most = 2.6f; // half of the height in metres that the picture may show
constexpr float reach = 0.45f;             // metres from the hips to the side that a fighter's arms and legs need

/// Height of the highest point above the sole on which the fighter stands.
float HeightOf(const SceneObject& figure)
{
    constexpr float sole = 0.08f; // metres below the ankle
    const auto ankle = [&](const char* joint) { return figure.FindDeep(joint)->Position().y; };
    return TopOf(figure).y - std::min(ankle("FootL"), ankle("FootR")) + sole;
}

float StrengthOf(const MoveInfo& move)
{
    const HitStrengh strength = move.hits.empty() ? HitStrengh::Weak : move.hits.front()->hitStrength;
    return strength == HitStrengh::Weak ? 0.2f : strength == HitStrengh::Medium ? 0.5f : 1.0f;
}

}

void RingView::CloseInForBlow(const ControlsScript& striker)
{
    const bool isLeft = striker.Object().Position().x < striker.opControlsScript->Object().Position().x;
    m_initiative += isLeft ? 1.0f : -1.0f;
    if (striker.currentMove) m_pushWanted = std::max(m_pushWanted, StrengthOf(*striker.currentMove));
}

RingView::Aim RingView::WantedAim(const std::array<const ControlsScript*, 2>& fighters, float aspect)
{
    constexpr float widest = 13.0f, level = 1.0f, raised = 8.0f; // degrees
    float left = std::numeric_limits<float>::max(), right = -left, top = 0.0f, lowest = left;
    Vec3 middle(0.0f);
    for (const ControlsScript* fighter : fighters) {
        const SceneObject& hips = *fighter->character->FindDeep("Hips");
        const float head = TopOf(*fighter->character).y;
        left = std::min(left, hips.Position().x - reach);
        right = std::max(right, hips.Position().x + reach);
        top = std::max(top, head);
        m_height = std::max(m_height, HeightOf(*fighter->character));
        lowest = std::min(lowest, head);
        middle += hips.Position() * 0.5f;
    }
    // a fighter who stoops or lies gets up again, so there is always room for it
    const float high = std::max(top, m_height) / (heads - feet);
    const float wide = (right - left) / ((rightmost - leftmost) * aspect);
    const float half = std::clamp(std::max(high, wide), least, most);
    const float centre = std::max((left + right) * 0.5f, right - rightmost * half * aspect);
    const float lies = 1.0f - glm::smoothstep(0.6f, 1.2f, lowest);
    // metres behind the ring's middle; partners who tag are at the ropes, and the opponent must not come too close
    constexpr float deepest = 0.3f;
    return {.middle = {centre, -feet * high, std::min(middle.z, deepest)},
            .half = half,
            .turn = {std::lerp(level, raised, lies), widest * std::tanh(m_initiative)}};
}

void RingView::Follow(const std::array<const ControlsScript*, 2>& fighters, float aspect, bool isNew, float seconds)
{
    // seconds for which a blow counts as lately struck, and in which the camera goes closer after it, and back
    constexpr float remembered = 3.0f, pushIn = 0.04f, pushOut = 0.35f;
    m_initiative *= std::exp(-seconds / remembered);
    m_pushWanted *= std::exp(-seconds / pushOut);
    m_push = std::lerp(m_pushWanted, m_push, std::exp(-seconds / pushIn));
    constexpr float moveSeconds = 0.2f, widenSeconds = 0.2f, narrowSeconds = 0.7f, turnSeconds = 1.2f;
    const std::array<const SceneObject*, 2> figures{fighters[0]->character.Get(), fighters[1]->character.Get()};
    if (std::exchange(m_figures, figures) != figures) m_height = 0.0f;
    const Aim wanted = WantedAim(fighters, aspect);
    if (isNew) {
        m_aim = wanted;
        m_speed = {};
        return;
    }
    m_aim.middle = SmoothDamp(m_aim.middle, wanted.middle, m_speed.middle, moveSeconds, seconds);
    m_aim.half = SmoothDamp(m_aim.half, wanted.half, m_speed.half,
                            wanted.half > m_aim.half ? widenSeconds : narrowSeconds, seconds);
    m_aim.turn = SmoothDamp(m_aim.turn, wanted.turn, m_speed.turn, turnSeconds, seconds);
}

Quat RingView::Facing() const { return FromEuler({m_aim.turn.x, m_aim.turn.y, 0.0f}); }

Vec3 RingView::Place() const
{
    constexpr float nearer = 0.08f; // the part of the way to the fighters that the camera goes when a hard blow lands
    const float away = m_aim.half / std::tan(Radians(fieldOfView) * 0.5f);
    return m_aim.middle + Facing() * Vec3(0.0f, 0.0f, -away * (1.0f - nearer * m_push));
}
