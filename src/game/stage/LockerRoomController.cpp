#include "game/stage/LockerRoomController.h"

#include "core/input/iOSHapticFeedback.h"
#include "engine/base/Fields.h"
#include "ui/shared/effects/ParticleSpawnner.h"

void LockerRoomController::Describe(Fields& f) { MEMBERS(f, vfxLevelUp, vfxRankUp, vfxOverdrive, vfxUnlock); }

void LockerRoomController::PlayVFX(MenuManager::eLockerRoomVFX vfx)
{
    const Ref<ParticleSpawnner>* spawners[] = {&vfxLevelUp, &vfxRankUp, &vfxOverdrive, &vfxUnlock};
    const auto place = static_cast<size_t>(vfx);
    if (place >= std::size(spawners)) return;
    iOSHapticFeedback::Trigger(HapticType::Failure);
    (*spawners[place])->PlayParticle();
}
