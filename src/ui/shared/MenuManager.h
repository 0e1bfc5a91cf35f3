// What screens ask of the stage behind the menus: who stands there, and from where it is seen. Without a stage nobody
// hears it.
//
//     MenuManager::OnUnitPlayerPreviewEvent(player.m_bestCharacter, MenuManager::CameraState::HOME);
//     MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::HOME);
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

struct SquadInfo;

// At rest: the vault, the locker room, and what the stage has for single modes.
namespace MenuManager {

/// Where the camera stands. The first view after the stage was built is there at once, the others are flown to.
enum class CameraState : int
{
    NONE,
    INTRO, // two of them, face to face
    HOME,
    SQUAD,
    FIGHT = 5 // both sides of the next fight
};
const EnumTable& NamesOf(CameraState);

// A wrestler, and the view for which he stands there. Who is nobody leaves it empty.
inline auto& OnUnitPlayerPreviewEvent = *new Event<const SquadInfo&, CameraState>;
inline auto& OnUnitOpponentPreviewEvent = *new Event<const SquadInfo&, CameraState>;
inline auto& OnCameraTransitionEvent = *new Event<CameraState>;
/// The player drags his wrestler, by so many pixels to the right: he turns.
inline auto& OnUnitDragEvent = *new Event<float>;
/// How much of the stage something covers, from the right on, as a fraction: there it isn't drawn.
inline auto& OnStageCoveredEvent = *new Event<float>;

}
