#include "fight/hud/PanelGameSpecialEnergyObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

void PanelGameSpecialEnergyObject::Describe(Fields& f)
{
    MEMBERS(f, barEnergy, objThresholds, objLock, objUnlock);
    SKIPPED(f, maxEnergy, _player);
}

void PanelGameSpecialEnergyObject::LoadThresholds(std::span<const float> costs, float fullEnergy)
{
    // units: the bar's length, its start, and what the rounded end takes off
    constexpr float length = 506.0f, first = 11.0f, last = 8.0f;
    maxEnergy = fullEnergy;
    for (int i = 0; i < objThresholds->ChildCount(); ++i) {
        SceneObject& mark = objThresholds->Child(i);
        const auto index = static_cast<size_t>(i);
        mark.SetActive(index < costs.size());
        if (index >= costs.size()) continue;
        const float part = costs[index] / maxEnergy;
        const float x = length * part + first - last * std::clamp(part, 0.0f, 1.0f);
        mark.SetLocalPosition({_player ? -x : x, 0.0f, 0.0f});
    }
}

void PanelGameSpecialEnergyObject::UpdateEnergy(float energy, bool isLocked)
{
    barEnergy->SetValue(energy / maxEnergy);
    if (isLocked != objLock->IsSetActive()) SetLocked(isLocked);
}

void PanelGameSpecialEnergyObject::SetLocked(bool isLocked)
{
    constexpr float flashSeconds = 0.5f;
    objLock->SetActive(isLocked);
    if (isLocked) return AudioManager::Instance().PlayAudio(eAudioSource::UI, "energy_Lock");
    objUnlock->SetActive(true);
    TweenAlpha::Begin(*objUnlock, 0.0f, 1.0f);
    TweenAlpha::Begin(*objUnlock, flashSeconds, 0.0f, {.then = [this] { objUnlock->SetActive(false); }});
}
