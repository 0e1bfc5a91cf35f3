// Events by which screens control the stage behind the menus: who stands there, and from where it is seen. If there is
// no stage, nothing happens.
//
//     MenuManager::OnUnitPlayerPreviewEvent(player.m_bestCharacter, MenuManager::CameraState::HOME);
//     MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::HOME);
//     MenuManager::OnLootOpenEvent({GachaType::DAILY}, false);
#pragma once

#include "core/helpers/eScene.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/GachaType.h"

#include <string>
#include <vector>

class SceneObject;
struct SquadInfo;
enum class eCharOutFitIDs : int;

namespace MenuManager {

/// The places of the camera. It jumps to the first one after the stage was built, and flies to the others.
enum class CameraState : int
{
    NONE,
    INTRO, // two wrestlers, face to face
    HOME,
    SQUAD,
    SQUAD_UPGRADE, // closer, while the wrestler gets better
    FIGHT,         // both sides of the next fight
    LOOT,          // the vault, with the cases that can be opened beside it
    DEFAULT,
    LOOT_OUTER,  // before the vault's door
    LOOT_SCREEN, // the reel above the door
    LOOT_INNER   // behind the door, where cases open
};
const EnumTable& NamesOf(CameraState);

/// The animation of the wrestler on the stage.
enum class eCharAnimStates : int
{
    OnIdle,
    OnUpgrade,
    OnUnlock
};
/// The effect around the wrestler.
enum class eLockerRoomVFX : int
{
    NONE = -1,
    LEVELUP,
    RANKUP,
    OVERDRIVE,
    UNLOCK
};
const EnumTable& NamesOf(eLockerRoomVFX);
enum class CameraShake : int
{
    NONE,
    SMALL,
    MEDIUM,
    LARGE
};

// These show a wrestler on the stage; the last argument is the place of the camera for which he appears. An empty
// wrestler leaves the stage empty. A newer request replaces an older one that is still loading.

/// Shows a wrestler; if the player has him, in the outfit that he wears.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, CameraState> OnUnitPlayerPreviewEvent;
/// Shows a wrestler whom the player doesn't have, in this outfit.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState>
    OnUnitPlayerPreviewWithOutfitEvent;
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState> OnUnitOpponentPreviewEvent;
/// Shows the wrestler in an outfit, by the name of its figure, without changing what he wears.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, const std::string&> OnUnitOutfitPreviewEvent;
/// Raised when a wrestler has appeared; true: on the player's side, false: on the other.
[[clang::no_destroy]] inline constinit Event<bool> OnSetUnit;

[[clang::no_destroy]] inline constinit Event<eCharAnimStates> OnUnitAnimEvent;
[[clang::no_destroy]] inline constinit Event<eLockerRoomVFX> OnLockerRoomVFXEvent;
/// Turns the wrestler while the player drags him; the distance is in pixels to the right.
[[clang::no_destroy]] inline constinit Event<float> OnUnitDragEvent;

[[clang::no_destroy]] inline constinit Event<CameraState> OnCameraTransitionEvent;
[[clang::no_destroy]] inline constinit Event<CameraShake> OnCameraShakeEvent;
/// The part of the stage that is covered from the right edge on, from 0 to 1. It isn't drawn there.
[[clang::no_destroy]] inline constinit Event<float> OnStageCoveredEvent;
/// Shows the mode's picture on the big screen; NONE: the usual one.
[[clang::no_destroy]] inline constinit Event<eGameMode> OnStageBackgroundEvent;
/// Gives the hall the colours of this arena; MAX: its own.
[[clang::no_destroy]] inline constinit Event<eScene> OnStageArenaEvent;
/// "Entry" and "Exit" bring both wrestlers in and out, "PlayerSlideIn" and "PlayerSlideOut" only the player's.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnStageAnimEvent;

// --- The vault

/// A loot case that can be opened. It hovers at the screen's `place`, and follows while that is dragged.
struct LootPlace
{
    GachaType type{};
    Ref<SceneObject> place;
};
/// Shows these loot cases beside the vault; an empty list removes all.
[[clang::no_destroy]] inline constinit Event<const std::vector<LootPlace>&> OnLootLoadEvent;
/// The player holds a case before the door (true), or has taken it away again (false).
[[clang::no_destroy]] inline constinit Event<bool> OnLootDragEvent;
/// Opens cases. A single one is opened in front of the player; several, or one of a series (true), are opened at once.
[[clang::no_destroy]] inline constinit Event<const std::vector<GachaType>&, bool> OnLootOpenEvent;
/// The player has tapped, to stop the reel or to go on.
[[clang::no_destroy]] inline constinit Event<> OnLootSkipEvent;

}
