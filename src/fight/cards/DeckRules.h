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
    /// Whether the fighter has five or more stars and the match is in a cage.
    bool IsSpectacle() const;

    /// Fills the card from an entry of the deck, which the rules may change. Returns false if the fighter doesn't get
    /// the card.
    bool Admit(DeckObject entry, Card& card);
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
    /// Whether the deck may still get the card. In matches with weapons or ladders, only the first charge and the first
    /// shared special may do without a weapon or prop.
    bool IsWithinLimits(const Card& card);

    const CharacterDetails& m_character;
    const PlayerDeck::Wish m_wish;
    const FightBase* m_fight;
    eAbilityCategoryType m_ownAbility;
    eAbilityCategoryType m_opponentsAbility;
    int m_arena;
    float m_luck; // random number that decides whether the computer's fighter gets the cards for smashing moves
    int m_charges = 0;
    int m_specials = 0;
};
