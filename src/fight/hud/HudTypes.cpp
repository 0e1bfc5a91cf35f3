/*
 * Makes the component types of the fight's screens, and one data asset, known to the engine by
 * listing them in code. RegisterHudTypes first lists the screens and then registers the components
 * in groups of related panels and parts. A new component that a layout of these screens uses has
 * to be added to one of the groups, with its header included above.
 */
#include "fight/hud/HudTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "fight/hud/PanelGameAssistObject.h"
#include "fight/hud/PanelGamePauseNew.h"
#include "fight/hud/PanelGamePauseNoteObject.h"
#include "fight/hud/PanelGamePauseTeamObject.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialEnergyObject.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"
#include "fight/hud/buttons/ButtonHUD.h"
#include "fight/hud/buttons/ControlRow.h"
#include "fight/hud/buttons/ControllerPicture.h"
#include "fight/hud/buttons/EnergyButtomMap.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/buttons/KeyCap.h"
#include "fight/hud/buttons/KeyRow.h"
#include "fight/hud/debug/DebugAA.h"
#include "fight/hud/debug/PanelGamePause.h"
#include "fight/hud/debug/PanelMenuDebugAA.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/hud/notices/PanelGameCinematic.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/hud/notices/PanelGameNotificationAbilities.h"
#include "fight/hud/notices/PanelGameNotificationBanner.h"
#include "fight/input/GamepadFightInputConfig.h"
#include "fight/input/PanelGameInput.h"

// Only declared here: RegisterListed takes these two by name alone, without their headers.
class CountdownLabel;
class PanelMenuItemObject;

void ListFightScreens(); // of the rooms below, put together by the build

void RegisterHudTypes()
{
    ListFightScreens();
    // The player's panel, together with the objects for members, tags, abilities and assists that
    // belong to it.
    ComponentTypes::Register<PanelGamePlayer, PanelGamePlayerObject, PanelGamePlayerTagObject,
                             PanelGamePlayerAbilityObject, PanelGameAssistObject>();
    ComponentTypes::Register<PanelGameSpecial, PanelGameSpecialObject, PanelGameSpecialEnergyObject,
                             PanelGameManagerObject>();
    ComponentTypes::Register<PanelGameNotification, PanelGameNotificationBanner, PanelGameNotificationAbilities,
                             PanelGameCinematic>();
    ComponentTypes::Register<ButtonHUD, ControlRow, ControllerPicture, EnergyButtomMap, FightButtonHint, FightTips,
                             KeyCap, KeyRow>();
    // Both PanelGamePause, from the debug folder, and PanelGamePauseNew are registered, as two
    // separate types.
    ComponentTypes::Register<PanelGameInput, PanelGamePause, PanelGamePauseNew, PanelGamePauseTeamObject,
                             PanelGamePauseNoteObject, PanelMenuNodeSelectBadgeObject>();
    ComponentTypes::Register<DebugAA, PanelMenuDebugAA>();
    ComponentTypes::RegisterListed<CountdownLabel, PanelMenuItemObject>(); // used by all screens
    // This is a data asset and not a component, so it goes to DataAsset instead of ComponentTypes.
    DataAsset::Register<GamepadFightInputConfig>();
}
