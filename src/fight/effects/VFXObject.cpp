#include "fight/effects/VFXObject.h"

#include "engine/anim/Reach.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/Trail.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/presentation/DrawnFighters.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float slowestTrail = 0.01f;
constexpr bool withInactive = true;

/// Whether the effect rises from the mat, as dust does, whichever part of the body lands.
bool IsOnGround(eVFXName name)
{
    return name >= eVFXName::FX_Ground_Impact_Normal && name <= eVFXName::FX_Ground_Impact_Light;
}

/// The place for the effect of a blow: between the viewer and the striking limb, so that neither body hides it. Absent
/// for other effects.
std::optional<Vec3> PlaceOfBlow(const VFXObject::Placing& placing)
{
    constexpr float nearer = 0.15f; // metres by which the effect is nearer to the viewer than the limb
    if (placing.striker == 0 || IsOnGround(placing.name)) return std::nullopt;
    const std::optional<Vec3> limb = DrawnFighters::BlowOf(placing.striker);
    const Camera* camera = Camera::Main();
    return limb && camera ? Towards(*limb, camera->Object().Position(), nearer) : limb;
}

Vec3 Place(const VFXObject::Placing& placing)
{
    const Vec3 from = placing.at->Position(), offset = placing.offset;
    if (IsOnGround(placing.name)) return {from.x, 0.0f, from.z};
    return from + Vec3(placing.mirror == 1 ? -offset.x : offset.x, offset.y, offset.z);
}

}

bool VFXObject::Placing::operator==(const Placing& other) const
{
    return name == other.name && at.Get() == other.at.Get() && mirror == other.mirror;
}

void VFXObject::Show()
{
    const Placing placing = m_playing.Now();
    if (!placing.at) return StopVFX();
    SceneObject& object = Object();
    m_secondsLeft = placing.seconds > 0.0f ? placing.seconds : m_KillTime;
    m_localRotation = object.LocalRotation();
    m_worldRotation = object.Rotation();
    object.SetPosition(Place(placing));
    Turn(placing.mirror);
    if (placing.orientAsParent) object.SetRotation(placing.at->Rotation());
    m_followed = nullptr;
    if (placing.isSticky || m_isSticky) AttachTo(*placing.at, placing.orientAsParent);
    m_hasBegun = false;
    object.SetActive(false);
}

void VFXObject::ShowWhereDrawn()
{
    const Placing placing = m_playing.Now();
    if (!placing.at) return;
    if (m_followed)
        MoveAlong();
    else if (const std::optional<Vec3> blow = PlaceOfBlow(placing))
        Object().SetPosition(*blow);
    else if (!m_hasBegun)
        Object().SetPosition(Place(placing));
    if (!std::exchange(m_hasBegun, true)) Begin();
}

void VFXObject::Begin()
{
    SceneObject& object = Object();
    object.SetActive(true);
    for (Trail* trail : object.GetAllInChildren<Trail>()) trail->Clear();
    for (ParticleSystem* particles : object.GetAllInChildren<ParticleSystem>()) particles->Play(false);
}

void VFXObject::Turn(int mirror)
{
    const bool isMirrored = mirror == 1;
    const Vec3 size = Object().LocalScale();
    if (m_mirrorWithScale) Object().SetLocalScale({isMirrored ? -std::abs(size.x) : std::abs(size.x), size.y, size.z});
    const bool turns = isMirrored && !m_mirrorWithScale;
    const float degrees = !turns ? 0.0f : m_sideFlip ? 90.0f : m_noMirrorRotation ? 0.0f : 180.0f;
    Object().SetRotation(FromEuler({0.0f, degrees, 0.0f}));
}

void VFXObject::AttachTo(SceneObject& at, bool orientAsParent)
{
    m_followed = &at;
    m_placeThere = at.ToLocal(Object().Position());
    m_rotationThere =
        m_keepRotationFixed && !orientAsParent ? m_localRotation : glm::inverse(at.Rotation()) * Object().Rotation();
}

void VFXObject::MoveAlong()
{
    Object().SetPosition(m_followed->ToWorld(m_placeThere));
    Object().SetRotation(m_keepWorldRotationFixed ? m_worldRotation : m_followed->Rotation() * m_rotationThere);
}

void VFXObject::SetTrailSpeed(float speed)
{
    const std::vector<Trail*> trails = Object().GetAllInChildren<Trail>(withInactive);
    for (Trail* trail : trails) trail->speed = std::max(speed, slowestTrail);
    m_trailSpeed = trails.empty() ? 1.0f : std::max(speed, slowestTrail);
}

void VFXObject::SetParticleSpeed(float speed)
{
    for (ParticleSystem* particles : Object().GetAllInChildren<ParticleSystem>(withInactive)) particles->speed = speed;
}

void VFXObject::OnFrame()
{
    if (m_keepRotationFixed) Object().SetLocalRotation(m_localRotation);
    if (m_keepWorldRotationFixed) Object().SetRotation(m_worldRotation);
    m_secondsLeft -= Time::Delta() * m_trailSpeed;
    if (m_secondsLeft <= 0.0f) StopVFX();
}

void VFXObject::StopVFX()
{
    m_playing.Clear();
    m_hasBegun = true;
    m_followed = nullptr;
    Object().SetActive(false);
}

void VFXObject::Describe(Fields& f)
{
    MEMBERS(f, m_KillTime, m_isSticky, m_noMirrorRotation, m_sideFlip, m_mirrorWithScale, m_keepRotationFixed,
            m_keepWorldRotationFixed);
    SKIPPED(f, m_playing, m_hasBegun, m_followed, m_placeThere, m_rotationThere, m_localRotation, m_worldRotation,
            m_secondsLeft, m_trailSpeed);
}
