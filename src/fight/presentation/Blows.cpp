#include "fight/presentation/Blows.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <vector>

namespace {

/// What strikes: the joint that is to arrive, and the flesh between it and the other's skin.
struct Weapon
{
    std::string_view limb, tip;
    float thickness;                    // metres
    std::string_view upper, lower, end; // what bends to bring the tip there; the whole body where nothing does
};
constexpr Weapon weapons[] = {
    {"Hand", "Fingers", 0.05f, "Arm", "Forearm", "Hand"},
    {"Forearm", "Hand", 0.05f, "Arm", "Forearm", "Hand"},
    {"Foot", "Foot", 0.08f, "Thigh", "Shin", "Foot"},
    {"Shin", "Shin", 0.08f, "Thigh", "Shin", ""},
    {"Arm", "Arm", 0.1f, "", "", ""},
    {"Head", "Head", 0.1f, "", "", ""},
};

float Rise(float share)
{
    share = std::clamp(share, 0.0f, 1.0f);
    return share * share * (3.0f - 2.0f * share);
}

/// 1 at the blow; the limb follows the struck one for a moment.
float WeightAt(float secondsAfter)
{
    constexpr float before = 0.13f, held = 0.05f, after = 0.16f;
    return secondsAfter < 0.0f ? Rise(1.0f + secondsAfter / before) : Rise(1.0f - (secondsAfter - held) / after);
}

/// A limb that goes for the other one's skin.
class Strike
{
public:
    Strike(const PlayedClip& striker, const ClipBlow& blow) : m_figure(striker.figure)
    {
        const std::string name = striker.isMirrored ? SkinSpots::OtherSide(blow.limb) : blow.limb;
        if (name.ends_with('L') || name.ends_with('R')) m_side = name.substr(name.size() - 1);
        const auto weapon =
            std::ranges::find(weapons, std::string_view(name).substr(0, name.size() - m_side.size()), &Weapon::limb);
        if (weapon == std::end(weapons)) return;
        m_tip = Joint(weapon->tip);
        m_thickness = weapon->thickness;
        m_upper = Joint(weapon->upper);
        m_lower = Joint(weapon->lower);
        m_end = Joint(weapon->end);
        m_isKick = weapon->upper == "Thigh";
    }

    /// How far the body must come along for it.
    Vec3 AimAt(Vec3 skin, float weight)
    {
        if (!m_tip) return Vec3(0.0f);
        // Measured between the bodies, since the limb itself comes closer with every frame.
        const float apart = glm::dot(skin - m_figure.Position(), m_figure.Forward());
        constexpr float near = 1.5f, far = 1.75f; // beyond it he has hit nothing but air
        m_weight = weight * Rise((far - apart) / (far - near));
        m_goal = skin - m_figure.Forward() * m_thickness;
        return Missing() * m_weight;
    }

    /// As near as it gets.
    void Land() const
    {
        if (m_weight <= 0.0f) return;
        const Vec3 tip = m_tip->Position(), way = (m_goal - tip) * m_weight;
        if (m_end)
            ReachFor(m_end->Position() + way, *m_upper, *m_lower, *m_end);
        else if (m_upper)
            PointTo(*m_upper, tip, tip + way);
    }

    bool TakesLeg(const std::string& side) const { return m_isKick && side == m_side; }

private:
    SceneObject* Joint(std::string_view name) const
    {
        return name.empty() ? nullptr : m_figure.FindDeep(std::string(name) + m_side);
    }

    /// What the limb can't reach by itself.
    Vec3 Missing() const
    {
        if (!m_upper) return m_goal - m_tip->Position();
        const Vec3 root = m_upper->Position(), joint = m_lower->Position(), way = m_goal - root;
        const float reach = glm::distance(root, joint) + glm::distance(joint, m_tip->Position());
        return way * std::max(1.0f - reach / std::max(glm::length(way), 0.01f), 0.0f);
    }

    SceneObject& m_figure;
    std::string m_side;
    SceneObject *m_tip = nullptr, *m_upper = nullptr, *m_lower = nullptr, *m_end = nullptr;
    float m_thickness = 0.0f;
    bool m_isKick = false;
    Vec3 m_goal{0.0f};
    float m_weight = 0.0f;
};

/// The hips go there, and so do feet in the air. Of those on the mat the front one takes the step with them.
void StepIn(const SceneObject& figure, Vec3 way, const std::vector<Strike>& strikes)
{
    SceneObject* hips = figure.FindDeep("Hips");
    if (!hips) return;
    constexpr float lifted = 0.25f;
    struct Leg
    {
        SceneObject *thigh, *shin, *foot;
        Vec3 place;
    };
    std::vector<Leg> standing;
    for (const std::string side : {"L", "R"}) {
        Leg leg{figure.FindDeep("Thigh" + side), figure.FindDeep("Shin" + side), figure.FindDeep("Foot" + side), {}};
        const bool isKicking = std::ranges::any_of(strikes, [&](const Strike& it) { return it.TakesLeg(side); });
        if (!leg.thigh || !leg.shin || !leg.foot || isKicking) continue;
        leg.place = leg.foot->Position();
        if (leg.place.y - figure.Position().y < lifted) standing.push_back(leg);
    }
    const auto front =
        std::ranges::max_element(standing, {}, [&](const Leg& leg) { return glm::dot(leg.place, figure.Forward()); });
    if (front != standing.end()) front->place += Vec3(way.x, 0.0f, way.z);
    hips->SetPosition(hips->Position() + way);
    for (const Leg& leg : standing) ReachFor(leg.place, *leg.thigh, *leg.shin, *leg.foot);
}

/// As far as a body gets that keeps its feet.
Vec3 Bounded(Vec3 way)
{
    constexpr float farthest = 0.4f, lowest = -0.2f, highest = 0.04f;
    way.y = std::clamp(way.y, lowest, highest);
    return way * std::min(farthest / std::max(glm::length(way), 0.01f), 1.0f);
}

Vec3 SkinOf(const PlayedClip& struck, const std::string& spot)
{
    const std::string own = struck.isMirrored ? SkinSpots::OtherSide(spot) : spot;
    const SceneObject* joint = struck.figure.FindDeep(own.substr(0, own.find('.')));
    return joint ? joint->ToWorld(SkinSpots::PlaceOn(SkinSpots::Of(struck.figure), own)) : struck.figure.Position();
}

}

void LandBlows(const PlayedClip& striker, const PlayedClip& struck, bool isBlocked, Vec3& lunge, float seconds)
{
    constexpr float fastest = 4.0f; // metres a second
    std::vector<Strike> strikes;
    Vec3 wanted(0.0f);
    for (const ClipBlow& blow : striker.clip.blows) {
        const float weight = WeightAt(striker.place * striker.clip.Length() - blow.time) * striker.weight;
        if (weight <= 0.0f) continue;
        wanted += strikes.emplace_back(striker, blow)
                      .AimAt(SkinOf(struck, isBlocked ? "ForearmL.top" : blow.partnerSpot), weight);
    }
    const Vec3 change = Bounded(wanted) - lunge;
    lunge += change * std::min(fastest * seconds / std::max(glm::length(change), 1e-4f), 1.0f);
    if (lunge != Vec3(0.0f)) StepIn(striker.figure, lunge, strikes);
    for (const Strike& strike : strikes) strike.Land();
}
