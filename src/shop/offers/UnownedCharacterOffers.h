// Which product the game offers to a player who looks at a wrestler that the player doesn't own.
#pragma once

#include "core/data/DataTable.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <string>
#include <vector>

struct UnOwnedCharacterOffer
{
    eCharacterNames charName = eCharacterNames::None;
    eRarity rarity = eRarity::NONE;
    // ids of the products that are offered, the best first; or a word that says that nothing is offered
    std::vector<std::string> offerId;

    void Describe(Fields& f);
};

class UnownedCharacterOffers
{
public:
    UnownedCharacterOffers() { m_listCharacterOffer.Load(); }
    /// The table that the running game uses.
    static const UnownedCharacterOffers& Current();

    /// The product's id. If nothing can be bought now, a word that says why: "OFFER_HOLD": nothing is meant to be
    /// offered; "OFFER_NA": not for sale; "OFFER_INVALID": no such product; "NA": the wrestler isn't in the table.
    std::string GetValidPayload(eCharacterNames character, eRarity rarity) const;

private:
    DataTable<UnOwnedCharacterOffer> m_listCharacterOffer{"UnownedCharacterOffers/UnownedCharacterOffers.txt",
                                                          "m_ListOfSuperstarOffers"};
};
