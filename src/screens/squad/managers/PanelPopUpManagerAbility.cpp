/*
 * Shows a team manager's abilities by giving them to a temporary wrestler and reading them back
 * from him. Each ability found becomes a row, which gets that wrestler along with the ability to
 * make its text. If there are none, a notice replaces the heading.
 */
#include "screens/squad/managers/PanelPopUpManagerAbility.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "screens/squad/PanelPopupAbilityObject.h"

LISTED_COMPONENT(PanelPopUpManagerAbility);

void PanelPopUpManagerAbility::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelManagerAbilityName, scrollAbilities, gridManagerAbilities, objEmpty);
}

void PanelPopUpManagerAbility::ShowPopup(const TeamManager& manager)
{
    labelTitle->SetText(manager.GetNameDisplay());
    // Takes the first entry without a check, so the collection of wrestlers has to be loaded and
    // not empty.
    const auto& anybody = *Warehouse::Current().m_CharMasterCollection.CharacterDictionary().begin()->second;
    CharacterDetails fighter(anybody); // the abilities' texts need a wrestler who has them; any one will do
    // Works on the copy, so the wrestler in the collection doesn't gain the abilities. It has to
    // come before the next line, which collects them from the fighter.
    manager.GiveAbilities(fighter);
    const CharacterDetails::Abilities abilities = CharacterAbilities::GetManagerAbilities_Revamp(fighter);
    const auto rows =
        Templates::MakeMany<PanelPopupAbilityObject>("03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject",
                                                     gridManagerAbilities->Object(), abilities.size(), "Ability_{0}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableAbility({.ability = *abilities[i], .character = fighter});
    objEmpty->SetActive(rows.empty());
    labelManagerAbilityName->Object().SetActive(!rows.empty());
    // The key is built from the manager's name in the enum, so each manager with abilities needs a
    // text under that key.
    labelManagerAbilityName->SetText(Texts::Get("k_ABILITY_NAME_" + EnumText(manager.m_eNames)));
    gridManagerAbilities->Reposition();
    // Follows the layout of the grid, so that the list starts from its newly arranged rows.
    scrollAbilities->ResetPosition();
}
