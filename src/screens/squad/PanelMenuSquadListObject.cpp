/*
 * Sets the two badges on a wrestler's card from the data of the current player. Each method
 * switches its badge on or off, so both must be called again when the card gets another wrestler.
 */
#include "screens/squad/PanelMenuSquadListObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "player/CharacterTraining.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadListObject);

void PanelMenuSquadListObject::Describe(Fields& f)
{
    PanelMenuSquadObject::Describe(f);
    MEMBERS(f, widgetNewBadge, widgetUpgrade);
}

void PanelMenuSquadListObject::ShowNew()
{
    // A card without a wrestler hides the badge.
    const CharacterDetails* details = Bound();
    widgetNewBadge->SetActive(details &&
                              std::ranges::count(PlayerData::Current().m_newOwnedCharacters, details->m_name));
}

void PanelMenuSquadListObject::ShowUpgrade()
{
    CharacterDetails* owned = PlayerData::Current().GetOwnedCharacterDetails(CharID(), Rarity());
    // Cash equal to the price is enough: with 500, a step for 500 shows the badge and one for 501
    // doesn't.
    const auto canTrain = [&](const CharacterTraining& training) {
        return training.Next() != CharacterTraining::Step::None &&
               training.Price() <= PlayerData::Current().m_wallet.Cash();
    };
    widgetUpgrade->SetActive(owned && canTrain(CharacterTraining(*owned)));
}
