// Which entries of a fighter's decks become cards in a match, and at what cost.
#pragma once

#include "fight/cards/Card.h"
#include "fight/cards/NewDeck.h"
#include "fight/cards/PlayerDeck.h"

class FightBase;
enum class eAbilityCategoryType : int;

class DeckRules
{
public:
    DeckRules(const CharacterDetails& character, const PlayerDeck::Wish& wish);

    /// The fight for which the deck is dealt; null if the deck isn't for a match.
    const FightBase* Fight() const { return m_fight; }
    eAbilityCategoryType OwnAbility() const { return m_ownAbility; }
    /// Whether a wrestler with five or more stars fights in a cage. The deck then gets the cage's own cards.
    bool IsSpectacle() const;

    /// Fills `card` from an entry of the deck, whose cost and other values the match may change. Returns false if the
    /// fighter doesn't get the card, for example because it is meant for another kind of match.
    bool FillCard(DeckObject entry, Card& card);
    /// Whether the fighter may take over this card of the opponent.
    bool CanSteal(const DeckObject& entry, const Card& card) const;

private:
    bool SuitsGender(const Card& card) const;
    bool SuitsSkill(const DeckObject& entry) const;
    bool HasWeapons() const;
    bool SuitsMatch(DeckObject& entry, const Card& card) const;
    bool SuitsOwnAbility(const DeckObject& entry, const Card& card) const;
    bool SuitsOpponentsAbility(const DeckObject& entry) const;
    void ChangeCost(DeckObject& entry) const;
    float CostByTalent(float cost) const;
    /// Whether the deck may still get the card. In matches with weapons or ladders, only one charge may do without a
    /// weapon or prop, and only one of the specials that many wrestlers have.
    bool IsWithinLimits(const Card& card);

    const CharacterDetails& m_character;
    const PlayerDeck::Wish m_wish;
    const FightBase* m_fight;
    eAbilityCategoryType m_ownAbility;
    eAbilityCategoryType m_opponentsAbility;
    int m_arena;
    float m_luck; // random number that decides whether the computer's fighter gets the cards that need the smash skill
    int m_charges = 0;
    int m_specials = 0;
};
