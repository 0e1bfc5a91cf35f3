#include "fight/camera/LadderView.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraShot.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnFighters.h"
#include "fight/presentation/ModifierManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace {

/// What the picture shows, as slopes seen from the camera: to the right and up.
struct Cutout
{
    Vec2 low{std::numeric_limits<float>::max()}, high{-std::numeric_limits<float>::max()};

    void Add(const Mat4& view, Vec3 point, float room)
    {
        const Vec3 seen(view * Vec4(point, 1.0f));
        low = glm::min(low, (Vec2(seen) - room) / seen.z);
        high = glm::max(high, (Vec2(seen) + room) / seen.z);
    }
    /// The slopes of the picture's middle, and of half its height.
    Vec3 Aim() const
    {
        // the parts of the picture, from -1 to 1, that this fills: the health bars are above
        constexpr float lowest = -0.9f, highest = 0.74f, widest = 0.75f;
        const Vec2 size = high - low;
        const float half = std::max(size.y / (highest - lowest), size.x * 0.5f / (widest * Screen::Aspect()));
        return {(low.x + high.x) * 0.5f, high.y - highest * half, half};
    }
};

/// Adds the figure's head and hands.
void AddFighter(Cutout& cutout, const Mat4& view, const SceneObject& figure)
{
    constexpr float aroundHead = 0.1f, aroundHand = 0.15f; // metres
    cutout.Add(view, TopOf(figure), aroundHead);
    for (const char* hand : {"HandL", "HandR"}) cutout.Add(view, figure.FindDeep(hand)->Position(), aroundHand);
}

/// How far the climber reaches for the prize with the higher hand, from 0 to 1.
float ReachOf(const SceneObject& climber)
{
    // metres from the climber's eyes to this hand, below and above which it doesn't reach for the prize yet
    constexpr float low = -0.45f, high = 0.05f;
    const float hand = std::max(climber.FindDeep("HandL")->Position().y, climber.FindDeep("HandR")->Position().y);
    return glm::smoothstep(low, high, hand - climber.FindDeep("Head")->Position().y);
}

/// What the picture should show after so many kicks: at first both fighters and the prize, and later only the fighters
/// until the climber reaches for the prize.
Vec3 AimAt(const std::array<const ControlsScript*, 2>& fighters, Vec3 prize, const Mat4& view, int kicks)
{
    const SceneObject &one = *fighters[0]->character, &other = *fighters[1]->character;
    const bool isOneAbove = one.FindDeep("Hips")->Position().y > other.FindDeep("Hips")->Position().y;
    const SceneObject &climber = isOneAbove ? one : other, &below = isOneAbove ? other : one;
    constexpr float aroundPrize = 0.18f, aroundHips = 0.15f; // metres
    Cutout struggle;
    for (const SceneObject* fighter : {&climber, &below}) AddFighter(struggle, view, *fighter);
    struggle.Add(view, below.FindDeep("Hips")->Position(), aroundHips);
    Cutout all = struggle;
    all.Add(view, prize, aroundPrize);
    constexpr float closer = 0.4f, closest = 0.9f; // how much closer the camera comes with each kick, and at most
    const float share = std::min(closer * static_cast<float>(kicks), closest);
    return glm::mix(all.Aim(), struggle.Aim(), share * (1.0f - ReachOf(climber)));
}

}

void LadderView::GoRound(SceneObject& camera, Vec3 ladder, int kicks, bool isNew, float seconds)
{
    // degrees to the side of the usual view after each kick, so that no two answers are seen from the same place
    constexpr std::array sides{0.0f, 26.0f, -24.0f, 36.0f, -34.0f, 16.0f};
    constexpr float secondsToGo = 0.55f;
    if (isNew) m_side = m_sideSpeed = 0.0f;
    m_side = SmoothDamp(m_side, sides[static_cast<size_t>(kicks) % sides.size()], m_sideSpeed, secondsToGo, seconds);
    const Quat turn = FromEuler({0.0f, m_side * m_share, 0.0f});
    const Mat4 facing = camera.LocalToWorld();
    camera.SetPosition(ladder + turn * (camera.Position() - ladder));
    LookAlong(camera, turn * Vec3(facing[2]), turn * Vec3(facing[1]));
}

void LadderView::ComeCloser(Camera& camera, const std::array<const ControlsScript*, 2>& fighters, bool hasCut,
                            float seconds)
{
    constexpr float secondsToCome = 0.35f, secondsToFollow = 0.18f;
    const std::optional<int> kicks = DrawnFighters::KicksFromLadder();
    const SceneObject* hanging = ModifierManager::InRing(eModifierTypes::Ladder_Prize);
    const SceneObject* prize = hanging ? hanging->FindDeep("CarriedEnd") : nullptr;
    constexpr float none = 0.001f;
    const bool isNew = hasCut || m_share <= none;
    if (isNew) m_share = m_shareSpeed = 0.0f;
    m_share = SmoothDamp(m_share, kicks && prize ? 1.0f : 0.0f, m_shareSpeed, secondsToCome, seconds);
    if (m_share <= none || !prize) return;

    SceneObject& object = camera.Object();
    GoRound(object, prize->Parent()->Position(), kicks.value_or(0), isNew, seconds);
    const Vec3 aim =
        AimAt(fighters, prize->Parent()->Position(), glm::inverse(object.LocalToWorld()), kicks.value_or(0));
    m_aim = isNew ? aim : SmoothDamp(m_aim, aim, m_aimSpeed, secondsToFollow, seconds);

    const float own = std::tan(Radians(camera.fieldOfView) * 0.5f);
    const Vec3 ahead = object.Rotation() * glm::normalize(Vec3(Vec2(m_aim) * m_share, 1.0f));
    LookAlong(object, ahead, {0.0f, 1.0f, 0.0f});
    camera.fieldOfView = Degrees(2.0f * std::atan(std::lerp(own, std::min(m_aim.z, own), m_share)));
}
