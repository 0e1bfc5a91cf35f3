#include "fight/effects/VFXObject.h"

#include "engine/base/Fields.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

void VFXObject::Play(SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds)
{
    const bool looksLeft = mirror == 1;
    m_home = Object().Parent();
    m_secondsLeft = seconds > 0.0f ? seconds : m_KillTime;
    Object().SetPosition(at.Position() + Vec3(looksLeft ? -offset.x : offset.x, offset.y, offset.z));
    Object().SetRotation(looksLeft ? Quat(0.0f, 0.0f, 1.0f, 0.0f) : Quat(1.0f, 0.0f, 0.0f, 0.0f)); // half a turn
    if (isSticky || m_isSticky) Object().SetParent(&at);
    Object().SetActive(true);
    for (ParticleSystem* particles : Object().GetAllInChildren<ParticleSystem>()) particles->Play(false);
}

void VFXObject::OnFrame()
{
    m_secondsLeft -= Time::Delta();
    if (IsAvailable()) Stop();
}

void VFXObject::Stop()
{
    Object().SetActive(false);
    if (m_home) Object().SetParent(m_home.Get());
}

void VFXObject::Describe(Fields& f)
{
    MEMBERS(f, m_KillTime, m_isSticky);
    SKIPPED(f, m_home, m_secondsLeft);
}
