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
    // Ids of the products with this wrestler, the best first. Any other word in the list says that the wrestler isn't
    // offered for the time being.
    std::vector<std::string> offerId;

    void Describe(Fields& f);
};

class UnownedCharacterOffers
{
public:
    UnownedCharacterOffers() { m_listCharacterOffer.Load(); }
    /// The table that the running game uses.
    static const UnownedCharacterOffers& Current();

    /// The id of the product with this wrestler. If nothing can be bought now, a word that says why: "OFFER_HOLD": the
    /// table says that the wrestler isn't offered for the time being; "OFFER_NA": the product exists, but isn't sold
    /// now; "OFFER_INVALID": there is no such product; "NA": the wrestler isn't in the table.
    std::string GetValidPayload(eCharacterNames character, eRarity rarity) const;

private:
    DataTable<UnOwnedCharacterOffer> m_listCharacterOffer{"UnownedCharacterOffers/UnownedCharacterOffers.txt",
                                                          "m_ListOfSuperstarOffers"};
};
