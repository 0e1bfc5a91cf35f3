#include "fight/cards/PlayerDeck.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/Deck.h"
#include "fight/cards/NewDeck.h"
#include "fight/engine/KRN.h"
#include "fight/flow/MoveRelation.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

bool SuitsGender(const Card& card, bool isMale)
{
    return card.m_cardGender != (isMale ? eMoveGender::FEMALE_ONLY : eMoveGender::MALE_ONLY);
}

/// The first card of a key stays.
Ptr<Card> AddCard(Deck& deck, const Card& card)
{
    const auto [entry, isNew] = deck.m_cardDict.try_emplace(card.m_key);
    if (isNew) entry->second = KRN::Objects().Make<Card>(card);
    return isNew ? entry->second : nullptr;
}

/// The attack that leads into the special.
void AddCharge(Deck& deck, const Card& special, bool isMale)
{
    const eChargeType charge = MoveRelation::GetChargeTypeForLoop(special, isMale);
    if (const Card* card = CardCollection::Get().GetCardByCharge(charge)) AddCard(deck, *card);
}

void AddEntry(Deck& deck, const DeckObject& entry, const CharacterDetails& character)
{
    const auto& stars = entry.m_rarityList;
    const Card* original = CardCollection::Get().GetCardBy(entry.m_cardType);
    if (!original || !SuitsGender(*original, character.m_IsMale) ||
        std::find(stars.begin(), stars.end(), character.m_characterRarity) == stars.end())
        return;
    const Ptr<Card> card = AddCard(deck, *original);
    if (!card) return;
    card->m_cost = entry.m_cost;
    card->m_specialTier = entry.m_tier;
    card->m_chargeType = entry.m_chargeType;
    card->m_blockableType = entry.m_blockableType;
    if (card->m_specialTier == eCardTier::SP_CHARGE) AddCharge(deck, *card, character.m_IsMale);
}

}

Ptr<Deck> PlayerDeck::GetDeckForKey(const CharacterDetails& character)
{
    const std::string folder =
        "07_CardCollection/CharacterConfigs/" + StringIdentifier::GetMaleFemaleString(character) + "/";
    const Ptr<Deck> deck = KRN::Objects().Make<Deck>();
    for (const std::string& path :
         {"CharacterDecks/" + character.m_currentDeckKey, std::string("BasicDecks/Deck_BASIC"),
          "BasicDecks/Deck_" + EnumText(character.m_characterColors)}) {
        const auto cards = Resources::Load<NewDeck>(folder + path);
        if (!cards || cards->m_characterDeckCollection.empty()) continue;
        for (const DeckObject& entry : cards->m_characterDeckCollection.front().m_playerDeckList)
            AddEntry(*deck, entry, character);
    }
    return deck;
}

void DeckObject::Describe(Fields& f)
{
    MEMBERS(f, m_cardType, m_chargeType, m_blockableType, m_cost, m_tier, m_rarityList);
}

void DeckObjectCollection::Describe(Fields& f) { MEMBERS(f, m_playerDeckList); }

void NewDeck::Describe(Fields& f) { MEMBERS(f, m_characterDeckCollection); }
