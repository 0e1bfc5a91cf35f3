#include "fight/presentation/FollowThrough.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"

#include <algorithm>

void FollowThrough::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    for (const char* hand : {"HandL", "HandR"})
        if (const Limb arm(figure, hand); arm) m_hands.push_back({.arm = arm});
}

void FollowThrough::Bend(const PlayedClip& thrower, const PlayedClip& thrown, float seconds)
{
    constexpr float aheadSeconds = 0.3f, nearMat = 0.1f, openSeconds = 0.15f;
    constexpr float tooFar = 0.5f; // metres beyond the reach of the arm; hands don't follow a body that is farther away
    const float soon = std::min(thrown.place + aheadSeconds / thrown.clip.Length(), 1.0f);
    const bool isLettingGo = thrown.CarriedShare() > nearMat && thrown.clip.OwnSizeAt(soon) > 0.0f;
    for (Hand& hand : m_hands) {
        const bool isAway = hand.held && glm::length(hand.arm.Missing(hand.Goal())) > tooFar;
        if (!hand.SpotHeld(thrower, thrown).empty())
            hand.share = 0.0f; // the clip leads the hand
        else if (!isLettingGo || isAway)
            hand.share = std::max(hand.share - seconds / openSeconds, 0.0f);
    }
    Lean(seconds);
    for (const Hand& hand : m_hands) {
        if (hand.share <= 0.0f || !hand.held) continue;
        SceneObject& wrist = *hand.arm.end;
        hand.arm.Reach(glm::mix(wrist.Position(), hand.Goal(), hand.share));
        wrist.SetRotation(glm::slerp(wrist.Rotation(), hand.held->Rotation() * hand.facing, hand.share));
    }
}

void FollowThrough::Remember(const PlayedClip& thrower, const PlayedClip& thrown)
{
    for (Hand& hand : m_hands) {
        const std::string spot = hand.SpotHeld(thrower, thrown);
        if (spot.empty()) continue;
        hand.held = thrown.figure.FindDeep(spot.substr(0, spot.find('.')));
        if (!hand.held) continue;
        hand.place = hand.held->ToLocal(hand.arm.end->Position());
        hand.facing = glm::inverse(hand.held->Rotation()) * hand.arm.end->Rotation();
        hand.share = 1.0f;
    }
}

std::string FollowThrough::Hand::SpotHeld(const PlayedClip& thrower, const PlayedClip& thrown) const
{
    if (!thrower.clip.touches || thrown.CarriedShare() < 1.0f) return "";
    for (const ClipTouches::Grip& grip : thrower.clip.touches->grips)
        if (thrower.OwnSide(grip.hand) == arm.end->Name() && FirmnessOf(grip, thrower) >= 1.0f)
            return thrown.OwnSide(grip.partnerSpot);
    return "";
}

Vec3 FollowThrough::Hand::Goal() const { return held->ToWorld(place); }

/// Lets hips, knees and trunk follow the hands if the arms are too short to reach what the hands hold.
void FollowThrough::Lean(float seconds)
{
    // metres that the shoulders follow the hands at most; seconds until they do so, and until they are back
    constexpr float farthest = 0.6f, lag = 0.06f, recovery = 0.22f;
    Vec3 missing(0.0f);
    for (const Hand& hand : m_hands) {
        if (hand.share <= 0.0f || !hand.held) continue;
        const Vec3 gap = hand.arm.Missing(hand.Goal()) * hand.share;
        if (glm::length(gap) > glm::length(missing)) missing = gap;
    }
    missing = Towards(Vec3(0.0f), missing, farthest);
    const bool isRising = glm::length(missing) < glm::length(m_leant);
    m_leant = SmoothDamp(m_leant, missing, m_speed, isRising ? recovery : lag, seconds);
    // metres that are too few to be drawn; the part of the way that the hips move
    constexpr float least = 0.005f, byHips = 0.4f;
    if (glm::length(m_leant) < least) return;
    LeanBy(*m_figure, m_leant * byHips);
    BendTrunk(*m_figure, m_leant);
}
