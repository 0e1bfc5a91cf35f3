#include "game/stage/vault/VaultDoor.h"

#include "core/audio/AudioManager.h"
#include "core/input/iOSHapticFeedback.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/effects/ParticleSpawnner.h"

#include <algorithm>

// part of the movement in which the bolts slide back, before the door itself moves
static constexpr float drawsBolts = 0.15f;

void VaultDoor::Describe(Fields& f)
{
    MEMBERS(f, Door, Wheel, Bolts, VaultCloseParticle);
    SKIPPED(f, m_isOpen, m_way, m_spin, m_slowing, m_turned);
}

void VaultDoor::SetOpen(bool isOpen)
{
    if (isOpen == std::exchange(m_isOpen, isOpen) || !isOpen) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Vault_Opens");
    iOSHapticFeedback::Trigger(HapticType::ImpactMedium);
}

void VaultDoor::OnVaultClosed() const
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Vault_Closed");
    iOSHapticFeedback::Trigger(HapticType::ImpactHeavy);
    if (VaultCloseParticle) VaultCloseParticle->PlayParticle();
    MenuManager::OnCameraShakeEvent(MenuManager::CameraShake::MEDIUM);
}

void VaultDoor::OnFrame()
{
    constexpr float opens = 1.0f, closes = 0.6f; // seconds in which the door opens and closes
    constexpr float widest = -118.0f, wheelTurns = 200.0f, wheelSpeed = 420.0f;
    const float step = Time::UnscaledDelta(), before = m_way;
    m_way = std::clamp(m_way + (m_isOpen ? step / opens : -step / closes), 0.0f, 1.0f);
    if (before > drawsBolts && m_way <= drawsBolts) OnVaultClosed();
    m_spin = std::max(m_spin - m_slowing * step, 0.0f);
    m_turned += m_spin * wheelSpeed * step;
    if (before == m_way && m_spin == 0.0f) return;
    const float drawn = std::min(m_way / drawsBolts, 1.0f);
    const float smooth = glm::smoothstep(drawsBolts, 1.0f, m_way);
    Bolts->SetLocalScale({1.0f - 0.075f * drawn, 1.0f - 0.075f * drawn, 1.0f});
    Wheel->SetLocalRotation(FromEuler({0.0f, 0.0f, m_turned + drawn * wheelTurns}));
    Door->SetLocalRotation(FromEuler({0.0f, widest * smooth, 0.0f}));
}
