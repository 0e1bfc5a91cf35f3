#include "fight/presentation/SteadyLimbs.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"

#include <glm/gtx/quaternion.hpp>

#include <algorithm>
#include <cmath>
#include <utility>

void SteadyLimbs::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    m_figure = &figure;
    m_hips = figure.FindDeep("Hips");
    m_head = figure.FindDeep("Head");
    constexpr std::array ends{"HandL", "HandR", "FootL", "FootR"};
    for (size_t i = 0; i < ends.size(); ++i) m_limbs[i] = {.limb = Limb(figure, ends[i]), .isHand = i < 2};
}

void SteadyLimbs::Bend(const PlayedClip& own, const Lunge& opponent, float seconds)
{
    if (!m_hips) return;
    if (seconds <= 0.0f) {
        StayAsDrawn();
        return;
    }
    constexpr float farthest = 0.25f; // metres; hips that move farther in one frame belong to a figure put elsewhere
    const Vec3 way = m_hips->Position() - std::exchange(m_place, m_hips->Position());
    const bool isElsewhere = glm::length(way) > farthest;
    for (Steady& steady : m_limbs) {
        if (!steady.limb) continue;
        if (isElsewhere) steady.behind = Vec3(0.0f);
        const bool mayLeap = isElsewhere || IsStriking(own, steady.limb.end->Name());
        steady.Lead(way, mayLeap, own.clip.touches ? together : alone, seconds);
        steady.Straighten(mayLeap, seconds);
        steady.Bend(seconds);
        if (steady.isHand) steady.TurnHand(mayLeap, seconds);
        const auto& [upper, lower, end] = steady.limb;
        const Quat trunk = upper->Parent()->Rotation();
        steady.upper.Follow(*upper, *lower, trunk, mayLeap, seconds);
        steady.lower.Follow(*lower, *end, trunk, mayLeap, seconds);
    }
    if (!m_head) return;
    constexpr float byItself = 6.0f, struck = 20.0f; // radians a second
    const Lunge::Reach* blow = opponent.Striking();
    const float atOnce = blow && blow->spot.starts_with("Head") ? struck : byItself;
    m_head->SetRotation(m_facing.Follow(m_head->Rotation(), atOnce, isElsewhere, seconds));
}

void SteadyLimbs::StayAsDrawn()
{
    for (const Steady& steady : m_limbs) {
        if (!steady.limb || steady.bent < 0.0f) continue;
        const auto& [upper, lower, end] = steady.limb;
        const Quat trunk = upper->Parent()->Rotation(), facing = end->Rotation();
        upper->SetRotation(trunk * steady.upper.drawn);
        lower->SetRotation(trunk * steady.lower.drawn);
        end->SetRotation(steady.isHand ? trunk * steady.palm.drawn : facing);
        steady.limb.Reach(steady.place);
    }
    if (m_head && m_place != Vec3(0.0f)) m_head->SetRotation(m_facing.drawn);
}

Quat SteadyLimbs::Turn::Follow(Quat now, float atOnce, bool mayLeap, float seconds)
{
    // how many times as fast as in the last frame it turns at most, and radians a second that it gains so
    constexpr float sudden = 2.0f, fastest = 22.0f;
    const float angle = glm::angle(glm::normalize(glm::inverse(drawn) * (glm::dot(drawn, now) < 0.0f ? -now : now)));
    const float most = std::max(atOnce, std::min(sudden * speed, fastest)) * seconds;
    const bool leaps = !mayLeap && angle > most;
    speed = (leaps ? most : angle) / seconds;
    return drawn = leaps ? glm::slerp(drawn, now, most / angle) : now;
}

void SteadyLimbs::Twist::Follow(SceneObject& bone, SceneObject& next, Quat trunk, bool mayLeap, float seconds)
{
    // radians a second at once, and at most; how many times as fast as in the last frame
    constexpr float atOnce = 10.0f, fastest = 40.0f, sudden = 2.0f;
    const Quat facing = next.Rotation();
    const Vec3 now = glm::normalize(next.Position() - bone.Position());
    if (!mayLeap && along != Vec3(0.0f)) {
        const Quat untwisted = glm::rotation(trunk * along, now) * trunk * drawn;
        const Quat twist = bone.Rotation() * glm::inverse(untwisted);
        const float angle =
            std::remainder(2.0f * std::atan2(glm::dot(Vec3(twist.x, twist.y, twist.z), now), twist.w), 2.0f * Pi);
        const float twisted = Towards(0.0f, angle, std::clamp(sudden * speed, atOnce, fastest) * seconds);
        speed = std::abs(twisted) / seconds;
        if (twisted != angle) {
            bone.SetRotation(glm::normalize(glm::angleAxis(twisted, now) * untwisted));
            next.SetRotation(facing);
        }
    }
    drawn = glm::inverse(trunk) * bone.Rotation();
    along = glm::inverse(trunk) * now;
}

void SteadyLimbs::Steady::Lead(Vec3 way, bool mayLeap, const Pace& pace, float seconds)
{
    constexpr float secondsToArrive = 0.03f; // in which the limb makes up for being behind
    const Vec3 now = limb.end->Position(), wanted = now + behind * std::exp(-seconds / secondsToArrive);
    // A limb that stays where it was, such as a standing foot, or goes with the body doesn't move by itself.
    const auto still = [&](Vec3 at) {
        const float share = glm::dot(at - place, way) / std::max(glm::dot(way, way), 1e-8f);
        return place + way * std::clamp(share, 0.0f, 1.0f);
    };
    const Vec3 from = still(wanted);
    const float most = std::clamp(pace.sudden * speed, slowest, pace.fastest) * seconds;
    behind = (mayLeap ? wanted : Towards(from, wanted, most)) - now;
    constexpr float least = 0.002f; // metres that are too few to be seen
    if (glm::length(behind) > least) limb.Reach(now + behind);
    const Vec3 drawn = limb.end->Position();
    speed = glm::distance(still(drawn), drawn) / seconds;
    place = drawn;
}

void SteadyLimbs::Steady::Straighten(bool mayLeap, float seconds)
{
    const Vec3 root = limb.upper->Position(), joint = limb.lower->Position(), end = limb.end->Position();
    const Vec3 axis = glm::normalize(end - root);
    const float upper = glm::distance(root, joint), lower = glm::distance(joint, end);
    const auto along = [](float length, float aside) {
        return std::sqrt(std::max(length * length - aside * aside, 0.0f));
    };
    const float now = glm::length(joint - root - axis * glm::dot(joint - root, axis));
    const float most = std::max(slowest, alone.sudden * std::abs(straightening)) * seconds;
    const float drawn = mayLeap || bent < 0.0f ? now : Towards(bent, now, most);
    if (drawn != now) limb.Reach(root + axis * (along(upper, drawn) + along(lower, drawn)));
    straightening = bent < 0.0f ? 0.0f : (drawn - bent) / seconds;
    bent = drawn;
}

void SteadyLimbs::Steady::Bend(float seconds)
{
    // radians a second at once, and at most; and metres from the straight line between the limb's ends, nearer to which
    // the middle joint has no clear side
    constexpr float first = 8.0f, fastest = 15.0f, clear = 0.03f;
    const Vec3 root = limb.upper->Position(), axis = glm::normalize(limb.end->Position() - root);
    const Quat trunk = limb.upper->Parent()->Rotation();
    const auto aside = [&](Vec3 point) { return point - axis * glm::dot(point, axis); };
    const Vec3 now = aside(limb.lower->Position() - root), before = aside(trunk * middle);
    if (std::min(glm::length(now), glm::length(before)) > clear) {
        const float angle = std::atan2(glm::dot(glm::cross(before, now), axis), glm::dot(before, now));
        const Quat facing = limb.end->Rotation();
        const float turned = Towards(0.0f, angle, std::clamp(alone.sudden * turning, first, fastest) * seconds);
        turning = std::abs(turned) / seconds;
        TurnAbout(*limb.upper, axis, turned - angle);
        limb.end->SetRotation(facing);
    }
    middle = glm::inverse(trunk) * (limb.lower->Position() - root);
}

void SteadyLimbs::Steady::TurnHand(bool mayLeap, float seconds)
{
    // radians a second of a hand that hardly moves, and of one that grips quickly; and how many metres a second that is
    constexpr float calmly = 7.0f, gripping = 45.0f, quick = 4.0f;
    const Quat trunk = limb.upper->Parent()->Rotation();
    const Quat now = glm::inverse(trunk) * limb.end->Rotation();
    limb.end->SetRotation(trunk * palm.Follow(now, speed > quick ? gripping : calmly, mayLeap, seconds));
}
