// The vault on the menu's stage: its door, the reel above it, the stand on which cases open, and the light and sparks
// that come out of them.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <vector>

class Billboard;
class Light;
class LightBeam;
class ParticleSpawnner;
class VaultDoor;
class VaultMonitor;
class WidgetScreen;

enum class eVaultParticleType : int
{
    CHARACTER,
    ITEMS,
    CASH
};

class VaultController : public Component
{
public:
    Ref<VaultDoor> door;
    Ref<SceneObject> lootTarget;      // the place to which a case flies when it is opened
    Ref<SceneObject> step, upperStep; // several cases stand on these
    Ref<WidgetScreen> screen;
    Ref<SceneObject> lamps0, lamps1, lamps2; // lamps around the screen; every third one is in the same group
    Ref<ParticleSpawnner> vfxCharacter, vfxItems, vfxCash;
    Ref<Light> light;
    Ref<LightBeam> beam;
    Ref<Billboard> glow;

    /// Puts the possible contents of a case on the reel above the vault's door.
    void LoadMonitor(const std::vector<ItemInfo>& order);
    void SpinMonitor();
    void StopMonitor(const ItemInfo& reward);
    bool SpinActive() const;
    void ResetMonitor();

    /// Puts up as many steps as there are rows of cases, as wide as the cases in a row need. A single case stands on
    /// the round stand, without any step.
    void SetSteps(size_t rows, size_t perRow);

    /// Lets particles come out of the case on the stand.
    void PlayParticles(eVaultParticleType kind);
    void Shine(bool shines) { m_shines = shines; }

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    void RunLamps();

    Ref<VaultMonitor> m_monitor;
    bool m_shines = false;
    float m_shine = 1.0f; // strength of the light, from 0 to 1
};
