#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"

class PanelMenuSquadInfo;
class PanelPopupAbilityObject;
class SquadStrengths;

static void ShowAbilities()
{
    const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    Popups::Open<PanelPopUpAbility>(*characters.begin()->second);
}

void SquadScreens()
{
    ComponentTypes::RegisterListed<PanelPopupAbilityObject, SquadStrengths>();
    MenuScreens::List<PanelMenuSquadInfo>({.state = UIManager::MenuState::SQUAD, .isMadeWithMenu = true});
    Popups::List<PanelPopUpAbility>(ShowAbilities);
}
