#include "fight/camera/FightCuts.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraShot.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <cmath>
#include <utility>

/// The fight pushes the camera half a metre ahead with each blow of a move. Much less is seen of that, or a body that
/// lands would leave the picture.
static Vec3 PlaceOf(const SceneObject& camera)
{
    constexpr float pushShare = 0.25f;
    return camera.Parent() ? camera.Parent()->ToWorld(camera.LocalPosition() * pushShare) : camera.Position();
}

/// Where the camera looks, also if a move has it on a mirrored figure, where Forward() would be the wrong way round.
static Vec3 AheadOf(const SceneObject& camera) { return glm::normalize(Vec3(camera.LocalToWorld()[2])); }

/// Whether the camera has moved farther since the last picture, or turned wider.
bool FightCuts::IsBeyond(const SceneObject& camera, float metres, float degrees) const
{
    return glm::distance(PlaceOf(camera), m_place) > metres ||
           glm::dot(AheadOf(camera), m_ahead) < std::cos(Radians(degrees));
}

bool FightCuts::IsCutComing(const SceneObject& camera) const
{
    constexpr float farthest = 2.0f, widest = 20.0f; // the camera glides to nearer views
    return IsBeyond(camera, farthest, widest);
}

FightCuts::Since FightCuts::RecordView(const SceneObject& camera, const CameraShot& last, float seconds)
{
    constexpr float farthest = 0.8f, widest = 12.0f; // what a camera moves at most in one frame without a cut
    // Metres in a usual frame. No camera of a move is so fast, but in slow motion, it takes several frames to another
    // view.
    constexpr float usual = 1.0f / 60.0f;
    const float frames = std::max(seconds / usual, 1.0f), sweeping = 0.14f * frames;
    const bool hasLeapt = IsBeyond(camera, farthest, widest);
    const bool isSweeping = glm::distance(PlaceOf(camera), m_place) > sweeping;
    m_place = PlaceOf(camera);
    m_ahead = AheadOf(camera);
    // The clips of cameras have frames of 1/30 s, so that pictures may fall between two views: several of them in slow
    // motion, or before the bell, when the camera goes from one wrestler to the next by way of some other places.
    constexpr float most = 4.5f; // usual frames
    const bool isIntroduction = !DeterminismMode::FightIsLive() && !KRN::GetWinner() && last.fieldOfView > 0.0f;
    const bool isMove = camera.Parent() && camera.Parent() == last.parent.Get();
    // just after a cut, the fight may still put the figure aside that carries the camera
    const bool isBetween = hasLeapt ? static_cast<float>(m_framesOnWay + 1) * frames < most
                                    : isSweeping && !isIntroduction && m_last != Since::CUT;
    const bool wasOnWay = std::exchange(m_isOnWay, isBetween && (isMove || isIntroduction));
    m_framesOnWay = m_isOnWay ? m_framesOnWay + 1 : 0;
    return m_last = m_isOnWay ? Since::ON_WAY : hasLeapt || wasOnWay ? Since::CUT : Since::NOTHING;
}
