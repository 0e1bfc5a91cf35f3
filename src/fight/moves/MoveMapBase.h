// The cards on each button of a fighter, and the card that was requested. Belongs to the fighter's place in the team.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/OrderedMap.h"
#include "fight/cards/Deck.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveLookUpInfo.h"

class TagPlayer;

class MoveMapBase : public HeapObject
{
public:
    using Cards = Deck::Cards;

    /// The cards of a button: one for a special, and all cards of a kind for the others.
    struct Slot
    {
        Cards cards;
        bool isList = false;

        Ptr<Card> Single() const { return isList || cards.empty() ? nullptr : cards.front(); }
        void Describe(Fields& f);
    };

    OrderedMap<eButton, Slot> m_inputMap;
    Ptr<TagPlayer> m_CurrentChar;
    Ptr<Card> m_pressedCard;       // the card that a press has requested
    Ptr<Card> m_decidedCard;       // the card that the fight has chosen; presses don't change it until its move begins
    Ptr<Card> m_chargeSuccessCard; // the card of the special that follows a successful charge
    Cards m_shuffledSPCardList;

    void Init(Ptr<TagPlayer> player);
    void clear();

    // A button stands for any card of its list. If the functions below get a `chargeCard`, they prefer a card with the
    // same kind of charge.
    /// The engine's button for the card; NONE if there is no card. With `saveCard` the card is remembered as the
    /// requested one.
    ButtonPress GetButtonPress(eButton button, bool saveCard, Ptr<Card> chargeCard);
    /// The engine's button for this card, which is remembered as the requested one.
    ButtonPress GetButtonPress(Card& card);
    /// Like GetButtonPress, but as the name of the player's input, such as "P1Button5".
    std::string GetButtonKey(eButton button, bool saveCard, Ptr<Card> chargeCard, int playerNumber);
    static std::string CreateKeyForButtonPress(ButtonPress button, int playerNumber);
    Ptr<Card> PeekCardForButton(eButton button, Ptr<Card> chargeCard) const;

    // These return a card of a button; null if there is none.
    /// Returns the card of a button that has only one.
    Ptr<Card> GetCard(eButton button) const;
    /// Finds the card by the name of its button on the screen.
    Ptr<Card> GetCardForUiButton(std::string_view name) const
    {
        return GetCard(EnumFrom<eButton>(name).value_or(eButton::MAX));
    }
    Ptr<Card> GetCardByMoveType(eMoveType type) const;
    Ptr<Card> GetCardWitheMyButton(eMyButton card) const;
    Ptr<Card> GetCardFromDeckByMyButton(eMyButton card) const;
    bool TryGetCardByKey(const std::string& key, Ptr<Card>& card) const;
    eButton GetSpecialForCard(Ptr<Card> card) const;

    // These manage the three specials to choose from, one of each tier. After use, the tier's next special takes the
    // place of the used one.
    static eCardTier TierOf(eButton special);
    void RemoveUsedButton(Ptr<Card> card);
    bool ReassignNewButton();
    void AssignCardForButton(eButton button, Ptr<Card> card);
    bool SetSpecialSlot(eButton button, Ptr<Card> card);
    /// Whether the card is played with a prop of the ring.
    bool ManageModifier(const Card& card) const;

    // These choose among all specials of the deck, including those without a button.
    Ptr<Card> GetExclusiveCard(const Cards& leftOut, eCardTier tier);
    Ptr<Card> GetExclusiveChargeCard() { return GetExclusiveCard({}, eCardTier::SP_CHARGE); }
    Cards GetCardListForTier(const Cards& leftOut, eCardTier tier) const;
    Ptr<Card> GetSpecialCardByTier(eCardTier tier) const;
    Ptr<Card> GetAnySpecial() const { return Deck::PickAny(m_shuffledSPCardList); }
    /// The card with which the player must win this match, since the map's node demands it. Null if any card may win
    /// it, or if the fighter doesn't have the demanded one.
    Ptr<Card> GetCardToWinWith() const;

    // Returns a special of this tier that can reverse `source`.
    Ptr<Card> GetReversalCardFromCurrentList(eCardTier tier, const Card& source) const;

    /// The card of the next or the running move.
    Ptr<Card> RequestingCard() const { return m_decidedCard ? m_decidedCard : m_pressedCard; }
    void Decide(Ptr<Card> card) { m_decidedCard = card; }
    /// Called when the decided card's move has begun: from now on the card counts as pressed.
    void MarkDecidedAsPressed();
    void ForgetRequests() { m_pressedCard = m_decidedCard = nullptr; }
    /// The card with which a partner strikes together with the fighter. Null if the fighter can't pay for it.
    Ptr<Card> CardForTwo() const;

    MoveLookUpInfo& MyMoveLookUp() { return m_moveLookUp; }
    const MoveLookUpInfo& MyMoveLookUp() const { return m_moveLookUp; }
    Ptr<TagPlayer> CurrentPlayerConfig() const { return m_CurrentChar; }
    Ptr<Deck> CurrentDeck() const;

    void Describe(Fields& f) override;

private:
    Cards CardsOnSpecialButtons() const;
    Ptr<Card> PeekTagCard() const;
    Ptr<Card> CardToBeginWith(const Cards& cards) const;

    MoveLookUpInfo m_moveLookUp; // the fighter's moves for all cards, which don't change during a fight
    // The index of the last card that was taken from each tier.
    OrderedMap<eCardTier, int> m_currentCardIndex;
};
