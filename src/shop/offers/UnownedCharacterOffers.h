// Which product the game offers to a player who looks at a character that he doesn't have.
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
    std::vector<std::string> offerId; // products, the best first; or a word that nothing is to be offered

    void Describe(Fields& f);
};

class UnownedCharacterOffers
{
public:
    UnownedCharacterOffers() { m_listCharacterOffer.Load(); }
    /// Of this run of the game.
    static const UnownedCharacterOffers& Current();

    /// The product's id. Where nothing can be bought now, a word says why: "OFFER_HOLD" that nothing is meant to be
    /// offered, "OFFER_NA" that it isn't for sale, "OFFER_INVALID" that it doesn't exist, "NA" that he isn't listed.
    std::string GetValidPayload(eCharacterNames character, eRarity rarity) const;

private:
    DataTable<UnOwnedCharacterOffer> m_listCharacterOffer{"UnownedCharacterOffers/UnownedCharacterOffers.txt",
                                                          "m_ListOfSuperstarOffers"};
};
