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

/// The places of the camera. After the stage was built, the camera jumps to the first place that is requested; later it
/// flies.
enum class CameraState : int
{
    NONE,
    INTRO, // shows two wrestlers, face to face
    HOME,
    SQUAD,
    SQUAD_UPGRADE, // shows the wrestler from nearer by, while the player improves the wrestler
    FIGHT,         // shows the wrestlers of both sides before a fight
    LOOT,          // shows the vault, and beside it the loot cases that can be opened
    DEFAULT,       // shows the hall from above the ring, behind the maps
    LOOT_OUTER,    // shows the vault's door
    LOOT_SCREEN,   // shows the reel above the vault's door, on which the possible contents of a loot case run past
    LOOT_INNER     // shows the place behind the vault's door where loot cases are opened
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

// These events show a wrestler on the stage, or leave it empty if the wrestler is empty. The last argument is a place
// of the camera: the wrestler belongs to the screen that uses this place. A new request replaces an older one that is
// still loading.

/// Shows a wrestler; if the player has this wrestler, in the outfit that the player has chosen.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, CameraState> OnUnitPlayerPreviewEvent;
/// Shows a wrestler whom the player doesn't have, in this outfit.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState>
    OnUnitPlayerPreviewWithOutfitEvent;
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState> OnUnitOpponentPreviewEvent;
/// Shows the wrestler in another outfit, given by the name of its figure. The player's choice of an outfit doesn't
/// change.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, const std::string&> OnUnitOutfitPreviewEvent;
/// Raised when a wrestler has appeared on the stage; true: on the player's side, false: on the opponent's.
[[clang::no_destroy]] inline constinit Event<bool> OnSetUnit;

[[clang::no_destroy]] inline constinit Event<eCharAnimStates> OnUnitAnimEvent;
[[clang::no_destroy]] inline constinit Event<eLockerRoomVFX> OnLockerRoomVFXEvent;
/// Turns the wrestler when the player drags by this many pixels to the right.
[[clang::no_destroy]] inline constinit Event<float> OnUnitDragEvent;

[[clang::no_destroy]] inline constinit Event<CameraState> OnCameraTransitionEvent;
[[clang::no_destroy]] inline constinit Event<CameraShake> OnCameraShakeEvent;
/// Tells how much of the stage a screen covers, from 0 to 1, beginning at the right edge. The stage isn't drawn there.
[[clang::no_destroy]] inline constinit Event<float> OnStageCoveredEvent;
/// Shows the mode's picture on the big screen of the stage; NONE: the usual picture.
[[clang::no_destroy]] inline constinit Event<eGameMode> OnStageBackgroundEvent;
/// Gives the stage the colours of this arena; MAX: the stage's own colours.
[[clang::no_destroy]] inline constinit Event<eScene> OnStageArenaEvent;
/// "Entry" and "Exit" bring both wrestlers in and out, "PlayerSlideIn" and "PlayerSlideOut" only the player's.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnStageAnimEvent;

// --- The vault

/// A loot case that can be opened. On the stage, it hovers at the position of `place`, and follows it while the player
/// drags it.
struct LootPlace
{
    GachaType type{};
    Ref<SceneObject> place;
};
/// Shows these loot cases beside the vault, in place of the previous ones.
[[clang::no_destroy]] inline constinit Event<const std::vector<LootPlace>&> OnLootLoadEvent;
/// Raised when the player drags a loot case to the vault's door (true), or away from it again (false).
[[clang::no_destroy]] inline constinit Event<bool> OnLootDragEvent;
/// Opens loot cases. A single one is opened with an animation; several cases, or one of a series (true), are opened at
/// once.
[[clang::no_destroy]] inline constinit Event<const std::vector<GachaType>&, bool> OnLootOpenEvent;
/// Raised when the player has tapped, to stop the reel of possible contents or to go on.
[[clang::no_destroy]] inline constinit Event<> OnLootSkipEvent;

}
