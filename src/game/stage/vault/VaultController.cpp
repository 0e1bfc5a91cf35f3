#include "game/stage/vault/VaultController.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/render/effects/Billboard.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/scene/Time.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/layout/Template.h"
#include "game/stage/vault/VaultDoor.h"
#include "screens/loot/VaultMonitor.h"
#include "ui/shared/effects/ParticleSpawnner.h"

#include <algorithm>
#include <array>

void VaultController::Describe(Fields& f)
{
    MEMBERS(f, door, lootTarget, step, upperStep, screen, lamps0, lamps1, lamps2, vfxCharacter, vfxItems, vfxCash,
            light, beam, glow);
    SKIPPED(f, m_monitor, m_shines, m_shine);
}

// --- The reel

void VaultController::LoadMonitor(const std::vector<ItemInfo>& order)
{
    if (!m_monitor) m_monitor = Templates::Make<VaultMonitor>("Component/VaultMonitor", screen->Widgets());
    m_monitor->LoadMonitor(order);
    screen->SetOn(true);
}

void VaultController::SpinMonitor()
{
    m_monitor->SpinScreen();
    door->Spin();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Vault_Loop", true);
}

void VaultController::StopMonitor(const ItemInfo& reward)
{
    door->Slow(m_monitor->StopScreen(reward));
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Vault_Stop");
}

bool VaultController::SpinActive() const { return m_monitor->SpinActive(); }

/// Switches off the screen above the vault's door, on which the possible prizes run past, and its sound. Both still run
/// if the player has left the vault too early.
void VaultController::ResetMonitor()
{
    screen->SetOn(false);
    door->Slow(0.0f);
    AudioManager::Instance().StopAudio(eAudioSource::UI_STATE);
}

/// While the reel moves, every third lamp around it is dark. With each item that passes, it is the next lamp's turn.
/// Once the reel stands, all lamps shine.
void VaultController::RunLamps()
{
    const std::array lamps{&*lamps0, &*lamps1, &*lamps2};
    const bool runs = m_monitor && m_monitor->SpinActive() && !m_monitor->objHighlight->IsActive();
    const size_t dark = runs ? static_cast<size_t>(m_monitor->PassedItems()) % lamps.size() : lamps.size();
    for (size_t i = 0; i < lamps.size(); ++i) lamps[i]->SetActive(i != dark);
}

// --- Contents of a case

void VaultController::SetSteps(size_t rows, size_t perRow)
{
    constexpr size_t widest = 5; // cases in a row for which the steps were made
    constexpr float perCase = 0.17f;
    for (SceneObject* one : {step.Get(), upperStep.Get()}) {
        const Vec3 scale = one->LocalScale();
        one->SetLocalScale({1.0f - perCase * static_cast<float>(widest - std::min(perRow, widest)), scale.y, scale.z});
    }
    step->SetActive(rows > 0);
    upperStep->SetActive(rows > 1);
}

void VaultController::PlayParticles(eVaultParticleType kind)
{
    const Ref<ParticleSpawnner>* spawners[] = {&vfxCharacter, &vfxItems, &vfxCash};
    (*spawners[static_cast<size_t>(kind)])->PlayParticle();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Vault_Reward");
}

void VaultController::OnFrame()
{
    RunLamps();
    // change of the light's strength per second, while it grows and while it fades
    constexpr float rises = 5.0f, fades = 1.5f;
    constexpr float brightest = 2.4f, thickest = 0.6f, strongest = 0.6f;
    const float wanted = m_shines ? 1.0f : 0.0f, before = m_shine;
    const float step = Time::UnscaledDelta() * (m_shines ? rises : fades);
    m_shine = std::clamp(wanted, m_shine - step, m_shine + step);
    if (m_shine == before && m_shine == 0.0f) return;
    light->intensity = brightest * m_shine;
    beam->color.a = thickest * m_shine;
    glow->color.a = strongest * m_shine;
}
