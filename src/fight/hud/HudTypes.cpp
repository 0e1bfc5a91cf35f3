#include "fight/hud/HudTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "fight/hud/ControlRow.h"
#include "fight/hud/FightButtonHint.h"
#include "fight/hud/FightTips.h"
#include "fight/hud/KeyCap.h"
#include "fight/hud/KeyRow.h"
#include "fight/hud/PanelGameAssistObject.h"
#include "fight/hud/PanelGameCinematic.h"
#include "fight/hud/PanelGameNotification.h"
#include "fight/hud/PanelGameNotificationAbilities.h"
#include "fight/hud/PanelGameNotificationBanner.h"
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
#include "fight/hud/buttons/ButtonHUD.h"
#include "fight/hud/buttons/EnergyButtomMap.h"
#include "fight/hud/debug/PanelGamePause.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/hud/quicktime/PanelGameQTECircle.h"
#include "fight/hud/quicktime/PanelGameQTEDamageBar.h"
#include "fight/hud/quicktime/PanelGameQTEMatch.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/hud/quicktime/PanelGameQTETap.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/hud/results/PanelGameResults.h"
#include "fight/hud/results/PanelGameResultsOld.h"
#include "fight/input/GamepadFightInputConfig.h"
#include "fight/input/PanelGameInput.h"

class CountdownLabel;
class PanelMenuItemObject;

void RegisterHudTypes()
{
    ComponentTypes::Register<PanelGamePlayer, PanelGamePlayerObject, PanelGamePlayerTagObject,
                             PanelGamePlayerAbilityObject, PanelGameAssistObject>();
    ComponentTypes::Register<PanelGameSpecial, PanelGameSpecialObject, PanelGameSpecialEnergyObject,
                             PanelGameManagerObject>();
    ComponentTypes::Register<PanelGameNotification, PanelGameNotificationBanner, PanelGameNotificationAbilities,
                             PanelGameCinematic>();
    ComponentTypes::Register<PanelGameQTE, PanelGameQTESwing, PanelGameQTEMatch, PanelGameQTEMatchObject,
                             PanelGameQTECircle, PanelGameQTEDamageBar, PanelGameQTETap>();
    ComponentTypes::Register<ButtonHUD, ControlRow, EnergyButtomMap, FightButtonHint, FightTips, KeyCap, KeyRow>();
    ComponentTypes::Register<PanelGameInput, PanelGamePause, PanelGamePauseNew, PanelGamePauseTeamObject,
                             PanelGamePauseNoteObject>();
    ComponentTypes::Register<PanelGameResults, PanelGameResultsOld, ExperienceBar>();
    ComponentTypes::RegisterListed<CountdownLabel, PanelMenuItemObject>(); // of all screens
    DataAsset::Register<GamepadFightInputConfig>();
}
