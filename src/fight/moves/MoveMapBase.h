// Which cards lie on which button of one fighter, and which card he has asked for. Belongs to his place in the team.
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

    /// What lies on a button: one card on those of the specials, all cards of a kind on the others.
    struct Slot
    {
        Cards cards;
        bool isList = false;

        Ptr<Card> Single() const { return isList || cards.empty() ? nullptr : cards.front(); }
        void Describe(Fields& f);
    };

    OrderedMap<eButton, Slot> m_inputMap;
    Ptr<TagPlayer> m_CurrentChar;
    Ptr<Card> m_pressedCard;       // that his hands ask for
    Ptr<Card> m_decidedCard;       // that the fight has decided on, whatever he presses until it begins
    Ptr<Card> m_chargeSuccessCard; // follows a charge that hits
    Cards m_shuffledSPCardList;

    void Init(Ptr<TagPlayer> player);
    void clear();

    // The card that a button stands for: any of its list, or the one of the given charge.
    /// The engine's button for it; NONE when there is no card. It can be remembered as the one that was asked for.
    ButtonPress GetButtonPress(eButton button, bool saveCard, Ptr<Card> chargeCard);
    /// The button of this very card, which is remembered as the one that was asked for.
    ButtonPress GetButtonPress(Card& card);
    /// The same as the name of the player's input, such as "P1Button5".
    std::string GetButtonKey(eButton button, bool saveCard, Ptr<Card> chargeCard, int playerNumber);
    static std::string CreateKeyForButtonPress(ButtonPress button, int playerNumber);
    Ptr<Card> PeekCardForButton(eButton button, Ptr<Card> chargeCard) const;

    // Absent where there is none.
    /// Of a button that holds a single one.
    Ptr<Card> GetCard(eButton button) const;
    /// By the button's own name, as objects of the screen have it.
    Ptr<Card> GetCardForUiButton(std::string_view name) const
    {
        return GetCard(EnumFrom<eButton>(name).value_or(eButton::MAX));
    }
    Ptr<Card> GetCardByMoveType(eMoveType type) const;
    Ptr<Card> GetCardWitheMyButton(eMyButton card) const;
    Ptr<Card> GetCardFromDeckByMyButton(eMyButton card) const;
    bool TryGetCardByKey(const std::string& key, Ptr<Card>& card) const;
    eButton GetSpecialForCard(Ptr<Card> card) const;

    // The three specials that can be chosen, one of each tier. A used one makes room for the next.
    static eCardTier TierOf(eButton special);
    void RemoveUsedButton(Ptr<Card> card);
    bool ReassignNewButton();
    void AssignCardForButton(eButton button, Ptr<Card> card);
    bool SetSpecialSlot(eButton button, Ptr<Card> card);
    /// Whether the card is played with its prop of the ring.
    bool ManageModifier(const Card& card) const;

    // Specials of the deck, on a button or not.
    Ptr<Card> GetExclusiveCard(const Cards& leftOut, eCardTier tier);
    Ptr<Card> GetExclusiveChargeCard() { return GetExclusiveCard({}, eCardTier::SP_CHARGE); }
    Cards GetCardListForTier(const Cards& leftOut, eCardTier tier) const;
    Ptr<Card> GetSpecialCardByTier(eCardTier tier) const;
    Ptr<Card> GetAnySpecial() const { return Deck::PickAny(m_shuffledSPCardList); }
    /// The card that must end the player's match. Absent where any may, or where he hasn't got it.
    Ptr<Card> GetCardToWinWith() const;

    // Specials that can turn the source card round.
    Ptr<Card> GetReversalCardFromCurrentList(eCardTier tier, const Card& source) const;

    /// The card of the move that begins next, or runs.
    Ptr<Card> RequestingCard() const { return m_decidedCard ? m_decidedCard : m_pressedCard; }
    void Decide(Ptr<Card> card) { m_decidedCard = card; }
    /// What was decided has begun: from now on it counts as if he had pressed it.
    void TakeDecided();
    void ForgetRequests() { m_pressedCard = m_decidedCard = nullptr; }
    /// With which a partner and he strike together. Absent where he can't pay for it.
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

    MoveLookUpInfo m_moveLookUp; // the same all through a fight
    // The last of each tier that was taken.
    OrderedMap<eCardTier, int> m_currentCardIndex;
};
