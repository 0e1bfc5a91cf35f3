/*
 * Fills the list from one example opponent: that character stands beside the popup as a guest, and
 * its details also go into each row with the ability.
 */
#include "screens/nodemap/popups/PanelPopupAbilityNode.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/texts/AbilityNumbers.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "ui/shared/LivingGuest.h"

LISTED_COMPONENT(PanelPopupAbilityNode);

void PanelPopupAbilityNode::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objAbility);
}

void PanelPopupAbilityNode::ShowPopup(const CharacterDetails& details, const CharacterDetails::Abilities& abilities)
{
    LivingGuest::GuestBeside(*this).Show(details);
    const auto rows = Templates::MakeMany<PanelPopupAbilityObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject", objAbility->Object(), abilities.size(), "Ability_{0:D2}");
    // Row i takes abilities[i]. Each entry is dereferenced, so none may be null.
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i]->EnableAbility(
            {.ability = *abilities[i], .character = details, .isPlayer = false, .useSynergy = false});
    objAbility->Reposition();
}
