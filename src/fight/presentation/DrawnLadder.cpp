#include "fight/presentation/DrawnLadder.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

struct Hand
{
    Limb arm;
    const SceneObject* palm = nullptr;
    float firmness = 0.0f; // how firmly it holds the ladder: from 0 (not at all) to 1
    Vec3 side{0.0f};       // the place on the ladder that it holds

    Vec3 WristsPlace() const { return arm.end->Position() + (side - palm->Position()) * firmness; }
    /// How the shoulder must move so that the arm can reach the place, and needn't fold up.
    Vec3 ShouldersWay() const
    {
        constexpr float folded = 0.5f; // part of an arm's length that is at least between shoulder and wrist
        const Vec3 way = WristsPlace() - arm.upper->Position();
        const float far = std::max(glm::length(way), 0.01f), length = arm.Length();
        return way * (1.0f - std::clamp(far, folded * length, length) / far) * firmness;
    }
};

float FirmnessOnLadder(const std::string& hand, const PlayedClip& climber)
{
    float firmness = 0.0f;
    if (climber.clip.touches)
        for (const ClipTouches::Grip& grip : climber.clip.touches->grips)
            if (grip.partnerSpot.empty() && climber.OwnSide(grip.hand) == hand)
                firmness = std::max(firmness, FirmnessOf(grip, climber));
    return firmness;
}

/// The place on one side of the ladder that is nearest to `place`. Both ends are those of the other side if `isOther`.
Vec3 NearestOnSide(const SceneObject& foot, const SceneObject& top, bool isOther, Vec3 place)
{
    const Vec3 mirror(isOther ? -1.0f : 1.0f, 1.0f, 1.0f);
    const Vec3 start = foot.Parent()->ToWorld(foot.LocalPosition() * mirror);
    const Vec3 way = foot.Parent()->ToWorld(top.LocalPosition() * mirror) - start;
    return start + way * std::clamp(glm::dot(place - start, way) / glm::dot(way, way), 0.0f, 1.0f);
}

}

bool HasLadderInHands(const PlayedClip& fighter)
{
    return std::max(FirmnessOnLadder("HandL", fighter), FirmnessOnLadder("HandR", fighter)) > 0.0f;
}

void StandOnRungs(const PlayedClip& climber, const PlayedClip& opponent, const SceneObject& ladder)
{
    constexpr float step = 0.3f; // metres between rungs
    constexpr int rungs = 6;
    constexpr float ball = 0.045f;               // metres from a rung's middle up to the joint of the toes
    constexpr float onIt = 0.13f, beside = 0.2f; // metres from a rung: a foot that stands there, and one that doesn't
    const SceneObject* side = ladder.FindDeep("SideFoot");
    if (!side) return;
    const SceneObject& frame = *side->Parent();
    for (const std::string end : {"L", "R"}) {
        const Limb leg(climber.figure, "Foot" + end);
        const SceneObject* toe = climber.figure.FindDeep("Toe" + end);
        if (!leg || !toe || IsStriking(climber, "Foot" + end)) continue;
        const Vec3 now = frame.ToLocal(toe->Position());
        const int rung = static_cast<int>(std::lround((now.y - ball) / step));
        if (rung < 1 || rung > rungs || std::abs(now.x) > std::abs(side->LocalPosition().x)) continue;
        const Vec3 there(now.x, static_cast<float>(rung) * step + ball, 0.0f);
        const float share = (1.0f - glm::smoothstep(onIt, beside, glm::distance(now, there))) *
                            (1.0f - std::min(FirmnessOn(leg, climber, opponent), 1.0f));
        if (share <= 0.0f) continue;
        const Quat sole = leg.end->Rotation();
        leg.Reach(leg.end->Position() + (frame.ToWorld(there) - toe->Position()) * share);
        leg.end->SetRotation(sole);
    }
}

void HoldLadder(const PlayedClip& climber, const SceneObject& ladder)
{
    const SceneObject *foot = ladder.FindDeep("SideFoot"), *top = ladder.FindDeep("SideTop");
    std::array<Hand, 2> hands;
    for (size_t i = 0; i < hands.size(); ++i) {
        const std::string side = i == 0 ? "L" : "R";
        hands[i] = {.arm = Limb(climber.figure, "Hand" + side),
                    .palm = climber.figure.FindDeep("zpl " + side + " Hand"),
                    .firmness = FirmnessOnLadder("Hand" + side, climber)};
        if (!foot || !top || !hands[i].arm || !hands[i].palm || hands[i].firmness <= 0.0f) return;
    }
    const auto across = [&](const Hand& hand) {
        return foot->Parent()->ToLocal(hand.palm->Position()).x * foot->LocalPosition().x;
    };
    const bool isLeftOnOther = across(hands[0]) < across(hands[1]);
    for (size_t i = 0; i < hands.size(); ++i)
        hands[i].side = NearestOnSide(*foot, *top, (i == 0) == isLeftOnOther, hands[i].palm->Position());
    SceneObject* head = climber.figure.FindDeep("Head");
    const Quat looking = head ? head->Rotation() : Quat();
    // both arms together, since the trunk would lean to the side of the arm with the longer way
    for (int again = 0; again < 4; ++again)
        BendTrunk(climber.figure, (hands[0].ShouldersWay() + hands[1].ShouldersWay()) * 0.5f);
    if (head) head->SetRotation(looking);
    for (const Hand& hand : hands) hand.arm.Reach(hand.WristsPlace());
}
