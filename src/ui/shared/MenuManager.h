// What screens ask of the stage behind the menus: who stands there, and from where it is seen. Without a stage nobody
// hears it.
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

/// Where the camera stands. The first view after the stage was built is there at once, the others are flown to.
enum class CameraState : int
{
    NONE,
    INTRO, // two of them, face to face
    HOME,
    SQUAD,
    SQUAD_UPGRADE, // closer, while he gets better
    FIGHT,         // both sides of the next fight
    LOOT,          // the vault, with the cases that can be opened beside it
    DEFAULT,
    LOOT_OUTER,  // before its door
    LOOT_SCREEN, // the reel above the door
    LOOT_INNER   // behind the door, where cases open
};
const EnumTable& NamesOf(CameraState);

/// What a wrestler does on the stage.
enum class eCharAnimStates : int
{
    OnIdle,
    OnUpgrade,
    OnUnlock
};
/// What rises around the wrestler.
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

// A wrestler, and the view for which he stands there. Who is nobody leaves it empty. A newer one ends an older one.

/// Shows a wrestler in what he wears, where the player has him.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, CameraState> OnUnitPlayerPreviewEvent;
/// Shows a wrestler whom the player doesn't have in that outfit.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState>
    OnUnitPlayerPreviewWithOutfitEvent;
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, eCharOutFitIDs, CameraState> OnUnitOpponentPreviewEvent;
/// How the wrestler would look in an outfit, by its figure's name. He goes on wearing his own.
[[clang::no_destroy]] inline constinit Event<const SquadInfo&, const std::string&> OnUnitOutfitPreviewEvent;
/// Somebody has come to stand there: on the player's side, or the other.
[[clang::no_destroy]] inline constinit Event<bool> OnSetUnit;

[[clang::no_destroy]] inline constinit Event<eCharAnimStates> OnUnitAnimEvent;
[[clang::no_destroy]] inline constinit Event<eLockerRoomVFX> OnLockerRoomVFXEvent;
/// The player drags the wrestler, who turns, by so many pixels to the right.
[[clang::no_destroy]] inline constinit Event<float> OnUnitDragEvent;

[[clang::no_destroy]] inline constinit Event<CameraState> OnCameraTransitionEvent;
[[clang::no_destroy]] inline constinit Event<CameraShake> OnCameraShakeEvent;
/// How much of the stage something covers, from the right on, as a fraction: there it isn't drawn.
[[clang::no_destroy]] inline constinit Event<float> OnStageCoveredEvent;
/// The big screen tells what is fought for; with NONE it shows its own picture.
[[clang::no_destroy]] inline constinit Event<eGameMode> OnStageBackgroundEvent;
/// The hall wears the colours of that arena; with MAX its own.
[[clang::no_destroy]] inline constinit Event<eScene> OnStageArenaEvent;
/// "Entry" and "Exit" bring both wrestlers in and out, "PlayerSlideIn" and "PlayerSlideOut" the player's.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnStageAnimEvent;

// --- The vault

/// A loot case that can be opened: it hovers where the screen has its place, and follows when that is dragged.
struct LootPlace
{
    GachaType type{};
    Ref<SceneObject> place;
};
/// Which loot cases stand there now; none puts all away.
[[clang::no_destroy]] inline constinit Event<const std::vector<LootPlace>&> OnLootLoadEvent;
/// The player holds one before the door, or takes it away again.
[[clang::no_destroy]] inline constinit Event<bool> OnLootDragEvent;
/// One opens by itself, before the player's eyes; several, or one of all that are to be opened, at once.
[[clang::no_destroy]] inline constinit Event<const std::vector<GachaType>&, bool> OnLootOpenEvent;
/// The player taps, to stop the reel or to see more.
[[clang::no_destroy]] inline constinit Event<> OnLootSkipEvent;

}
