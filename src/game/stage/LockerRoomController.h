// The effects around the player's wrestler on the menu's stage when the wrestler improves.
#pragma once

#include "engine/scene/Component.h"
#include "ui/shared/MenuManager.h"

class ParticleSpawnner;

class LockerRoomController : public Component
{
public:
    Ref<ParticleSpawnner> vfxLevelUp, vfxRankUp, vfxOverdrive, vfxUnlock;

    void PlayVFX(MenuManager::eLockerRoomVFX vfx);

    void Describe(Fields& f) override;
};
