/*
 * Fills the card of the season's rival from his ID and rarity, and hides the whole card if no
 * details can be made from them. A tap on it is passed on to OnInfo.
 */
#include "screens/nodemap/PanelMenuNodeSelectRivalObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/teams/SquadInfo.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuNodeSelectRivalObject);

void PanelMenuNodeSelectRivalObject::Describe(Fields& f)
{
    MEMBERS(f, textureCharacter, labelCharacter, gridStars, &PanelMenuNodeSelectRivalObject::OnButton_Info);
    f.Skip("OnInfo", OnInfo);
}

void PanelMenuNodeSelectRivalObject::EnableRival(const SquadInfo& rival)
{
    const auto details =
        rival.Valid() ? Warehouse::Current().m_CharMasterCollection.MakeCharacter(rival.ID, rival.Rarity) : nullptr;
    // Set on every call, so a card that was hidden for an empty rival comes back for a valid one.
    Object().SetActive(details != nullptr);
    if (!details) return;
    textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(details.get()));
    labelCharacter->SetText(details->GetNameDisplay());
    PanelMenuSquadObject::ShowStars(*gridStars, nullptr, nullptr, *details);
}

void PanelMenuNodeSelectRivalObject::OnButton_Info()
{
    // Nobody has to set OnInfo; calling an empty std::function would throw.
    if (OnInfo) OnInfo();
}
