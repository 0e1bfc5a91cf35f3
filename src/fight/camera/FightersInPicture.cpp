#include "fight/camera/FightersInPicture.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/CameraScript.h"
#include "fight/camera/LandingView.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/WeaponScript.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

/// Whether the opponent's move has the camera. Fighters who are drawn while the match is still set up have no opponent.
static bool IsThrown(const ControlsScript& fighter)
{
    return fighter.opControlsScript && fighter.opControlsScript->Name() == KRN::cameraScript->lastOwner;
}

/// The highest place that the picture has to show of a fighter: the end of hair or hat or, for one who climbs a ladder,
/// the prize above it.
static Vec3 HighestOf(const SceneObject& figure)
{
    const SceneObject *ladder = ModifierManager::InRing(eModifierTypes::Ladder_Splash),
                      *hanging = ModifierManager::InRing(eModifierTypes::Ladder_Prize);
    const SceneObject* end = ladder && hanging ? hanging->FindDeep("CarriedEnd") : nullptr;
    if (!end) return TopOf(figure);
    constexpr float low = 0.2f, high = 1.2f; // metres from the mat to the lower foot
    const float foot = std::min(figure.FindDeep("FootL")->Position().y, figure.FindDeep("FootR")->Position().y);
    constexpr Vec3 handle(0.0f, 0.25f, 0.0f);
    return glm::mix(TopOf(figure), end->Parent()->Position() + handle, glm::smoothstep(low, high, foot));
}

/// The fighter's body, and the chair that the fists hold or are about to catch.
static Capsules WithChair(const SceneObject& figure, Capsules body)
{
    const WeaponScript* held = figure.GetInChildren<WeaponScript>();
    const SceneObject* end = held && held->IsShown() ? held->Object().FindDeep("FarEnd") : nullptr;
    constexpr float near = 0.6f, thickness = 0.1f; // metres
    if (end && glm::length(end->Parent()->LocalPosition()) < near)
        body.push_back({end->Parent()->Position(), end->Position(), thickness, true});
    return body;
}

/// Where the hair or hat of a stooping or kneeling fighter ends as soon as the fighter stands; nothing for one who
/// lies.
static std::optional<Vec3> TopWhenRisen(const SceneObject& figure)
{
    constexpr float lying = 0.35f, sole = 0.08f; // metres: height of a lying fighter's hips; from ankle to sole
    const SceneObject &head = *figure.FindDeep("Head"), &hips = *figure.FindDeep("Hips");
    if (hips.Position().y - figure.Position().y < lying) return std::nullopt;
    float height = sole + Limb(figure, "FootL").Length() + glm::distance(head.Position(), TopOf(figure));
    for (const SceneObject* joint = &head; joint != &hips; joint = joint->Parent())
        height += glm::length(joint->LocalPosition());
    return Vec3(head.Position().x, figure.Position().y + height, head.Position().z);
}

/// Also measures how fast the head of a fighter rises who leaps up from a lying opponent or is lifted: in a move's own
/// pictures, the camera is close then, and makes room in time.
void FightersInPicture::UpdateFighters(const Fighters& fighters, bool isMove, bool hasCut)
{
    m_fighters = fighters;
    for (size_t i = 0; i < fighters.size(); ++i) m_bodies[i].BelongTo(*fighters[i]->character);
    // metres a second, since heads often rise more slowly without a leap; and metres from the mat to a lying opponent's
    // hips, and to the ankles of a fighter who stands
    constexpr float newest = 0.5f, slowest = 1.2f, lying = 0.5f, standing = 0.12f;
    for (size_t i = 0; i < m_fighters.size(); ++i) {
        const auto heightOf = [&](size_t who, const char* joint) {
            return fighters[who]->character->FindDeep(joint)->Position().y;
        };
        const float height = heightOf(i, "Head");
        const float speed = (height - std::exchange(m_headHeights[i], height)) / std::max(Time::Delta(), 0.001f);
        const bool rises = !hasCut && isMove && (heightOf(1 - i, "Hips") < lying || IsThrown(*fighters[i])) &&
                           std::min(heightOf(i, "FootL"), heightOf(i, "FootR")) > standing;
        m_rising[i] = rises ? std::lerp(m_rising[i], std::max(speed - slowest, 0.0f), newest) : 0.0f;
    }
}

/// Metres of the mat that are seen in front of this fighter, if lying there. In a pin with a person, the bar that tells
/// when to press needs room there.
static float MarginBefore(const ControlsScript& fighter)
{
    constexpr float withBar = 0.65f;
    return fighter.IsPinned() && (KRN::IsPerson(1) || KRN::IsPerson(2)) ? withBar : SeenFighter::usualMargin;
}

std::array<SeenFighter, 2> FightersInPicture::SeenFighters(const Mat4& view) const
{
    constexpr float ahead = 0.25f; // seconds for which the picture has room above a head that rises
    std::array<SeenFighter, 2> seen;
    for (size_t i = 0; i < m_fighters.size(); ++i) {
        const SceneObject& figure = *m_fighters[i]->character;
        const Vec3 soon(0.0f, m_rising[i] * ahead, 0.0f);
        seen[i] =
            SeenFighter(view, figure.FindDeep("Head")->ToWorld(skullMiddle) + soon, HighestOf(figure) + soon,
                        WithChair(figure, m_bodies[i].Now()), IsThrown(*m_fighters[i]), MarginBefore(*m_fighters[i]));
    }
    return seen;
}

bool FightersInPicture::AreShown(const Mat4& view, float fieldOfView) const
{
    return CanShowAll(SeenFighters(view), fieldOfView, Screen::Aspect());
}

std::array<ShownBody, 2> FightersInPicture::ShownBodies() const
{
    // hair and brows hide more of a face from above than the chin does from below
    const Vec3 mostSeen = glm::normalize(Vec3(0.0f, -0.2f, 1.0f));
    std::array<ShownBody, 2> shown;
    for (size_t i = 0; i < m_fighters.size(); ++i) {
        const SceneObject &figure = *m_fighters[i]->character, &head = *figure.FindDeep("Head");
        shown[i] = {head.ToWorld(skullMiddle), head.Rotation() * mostSeen, figure.FindDeep("Chest")->Position(),
                    m_bodies[i].Now()};
    }
    return shown;
}

std::array<ShownBody, 2> FightersInPicture::ShownBodiesIn(float seconds)
{
    m_coming.Show(m_fighters, seconds);
    const std::array<ShownBody, 2> shown = ShownBodies();
    m_coming.PutBack();
    return shown;
}

/// The fighters with room above an attacker who stoops or kneels, since moves end with the attacker on the feet.
/// Where a body lands, there is no such room for a moment, so that the camera can come closer.
std::array<SeenFighter, 2> FightersInPicture::WithRoomToRise(std::array<SeenFighter, 2> seen, const Mat4& view,
                                                             float secondsSinceLanding) const
{
    constexpr float stooping = 0.05f, rising = 0.3f; // seconds after the landing between which the room comes back
    const float share = glm::smoothstep(stooping, rising, secondsSinceLanding);
    for (size_t i = 0; i < seen.size() && Camera::Main()->Object().Parent(); ++i)
        if (const auto top = TopWhenRisen(*m_fighters[i]->character); top && !IsThrown(*m_fighters[i]))
            seen[i].top = glm::mix(seen[i].top, Vec3(view * Vec4(*top, 1.0f)), share);
    return seen;
}

void FightersInPicture::KeepInPicture(Camera& camera, const LandingView& landing, bool isMove, bool hasCut)
{
    const Mat4 view = camera.View();
    const std::array<SeenFighter, 2> seen = SeenFighters(view);
    constexpr float impact = 0.7f; // seconds after a landing in which the camera hurries to come closer
    const bool isImpact = landing.SecondsSince() < impact;
    Vec3 wanted = OffsetToShow(seen, camera.fieldOfView, Screen::Aspect()), near(0.0f);
    if (isMove && (isImpact || wanted == Vec3(0.0f)))
        near =
            OffsetToApproach(WithRoomToRise(seen, view, landing.SecondsSince()), camera.fieldOfView, Screen::Aspect());
    if (near != Vec3(0.0f)) wanted = Vec3(0.0f);
    if (hasCut) {
        m_offset = wanted;
        m_near = near;
        m_speed = m_nearSpeed = Vec3(0.0f);
    }
    constexpr float haste = 0.2f, secondsToApproach = 0.9f, secondsToRetreat = 0.15f;
    const float pace = isImpact ? haste : 1.0f, approach = secondsToApproach * pace;
    m_near = SmoothDamp(m_near, near, m_nearSpeed, near.z < m_near.z ? approach : secondsToRetreat, Time::Delta());
    constexpr float secondsToLeave = 0.12f, secondsToReturn = 0.8f;
    // The camera takes its time on the straight way back, and where it comes closer, since it still shows everything.
    // It hurries if it has to go to another side.
    const Vec3 left = m_offset - wanted;
    const bool isReturning = glm::dot(wanted, left) >= 0.0f || left.z > glm::length(Vec2(left));
    m_offset =
        SmoothDamp(m_offset, wanted, m_speed, isReturning ? secondsToReturn * pace : secondsToLeave, Time::Delta());
    constexpr float secondsToCentre = 0.14f;
    const Vec3 aside =
        isMove ? OffsetToCentre(seen, m_offset + m_near, camera.fieldOfView, Screen::Aspect()) : Vec3(0.0f);
    if (hasCut) {
        m_aside = aside;
        m_asideSpeed = Vec3(0.0f);
    }
    m_aside = SmoothDamp(m_aside, aside, m_asideSpeed, secondsToCentre, Time::Delta());
    constexpr float least = 0.001f;
    const Vec3 offset = m_offset + m_near + m_aside - Vec3(0.0f, landing.JoltHeight(), 0.0f);
    if (glm::length(offset) < least) return;
    camera.Object().SetPosition(Vec3(glm::inverse(view) * Vec4(offset, 1.0f)));
}

void FightersInPicture::KeepHeads(Camera& camera) const
{
    // metres from the camera between which somebody is seen well, and by which the camera is raised at most; the part
    // of the picture's height below which heads stay, and so below the health bars
    constexpr float nearest = 0.5f, farthest = 7.0f, highest = 0.6f, filled = 0.86f;
    const Mat4 view = camera.View();
    const float up = std::tan(Radians(camera.fieldOfView) * 0.5f), aside = up * Screen::Aspect();
    float above = 0.0f;
    for (const ControlsScript* fighter : m_fighters) {
        const Vec3 top(view * Vec4(TopOf(*fighter->character), 1.0f));
        const float distance = -top.z;
        if (distance > nearest && distance < farthest && std::abs(top.x) < aside * distance)
            above = std::max(above, top.y - up * filled * distance);
    }
    if (above <= 0.0f) return;
    camera.Object().SetPosition(Vec3(glm::inverse(view) * Vec4(0.0f, std::min(above, highest), 0.0f, 1.0f)));
}

void FightersInPicture::KeepFistsInPicture(Camera& camera, const ControlsScript& winner, bool hasCut)
{
    constexpr float fist = 0.2f, prize = 0.45f; // metres from the wrist to the top of a fist, and of what it holds
    const SceneObject& figure = *winner.character;
    const WeaponScript* held = figure.GetInChildren<WeaponScript>();
    Vec3 top = TopOf(figure);
    for (const char* joint : {"HandL", "HandR"}) {
        const Vec3 hand = figure.FindDeep(joint)->Position() + Vec3(0.0f, held && held->IsShown() ? prize : fist, 0.0f);
        if (hand.y > top.y) top = hand;
    }
    const Vec3 feet = glm::mix(figure.FindDeep("ToeL")->Position(), figure.FindDeep("ToeR")->Position(), 0.5f);
    const Mat4 view = camera.View();
    Vec3 wanted = OffsetToShowHeight(Vec3(view * Vec4(top, 1.0f)), Vec3(view * Vec4(feet, 1.0f)), camera.fieldOfView);
    if (hasCut) {
        m_offset = wanted;
        m_speed = Vec3(0.0f);
    }
    wanted.z = std::max(wanted.z, m_offset.z); // doesn't follow each fist that goes up and down
    constexpr float lag = 0.15f;
    m_offset = SmoothDamp(m_offset, wanted, m_speed, lag, Time::Delta());
    camera.Object().SetPosition(Vec3(glm::inverse(view) * Vec4(m_offset, 1.0f)));
}
