/*
 * Swaps one special of a deck for the card that the switch file names. The new card takes over the
 * tier, cost, charge type and blockable type of the card it replaces.
 */
#include "localmp/diagnosis/LocalMpLockstepTestCards.h"

#include "engine/data/Text.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/Deck.h"
#include "fight/kinds/eMyButton.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LockstepSwitches.h"

/// Removes the holds and all specials after the second one, to make room for the test card. Returns the first removed
/// card; null if there was none.
static Ptr<Card> MakeRoom(Deck& deck)
{
    constexpr int kept = 2;
    Ptr<Card> first;
    int count = 0;
    for (const Ptr<Card>& card : deck.GetCardsOfType(true)) {
        // SP_CHARGE cards stay and, like holds, don't raise the count: of three other specials A,
        // B and C, only C goes.
        if (card->m_specialTier == eCardTier::SP_CHARGE || (!card->m_isSubmission && ++count <= kept)) continue;
        if (!first) first = card;
        deck.m_cardDict.erase(card->m_key);
    }
    return first;
}

void LocalMpLockstepTestCards::Apply(Heap& heap, Deck& deck)
{
    if (!LocalMpMatchContext::IsLockstepMatch()) return;
    eMyButton button = eMyButton::Spin_Kick;
    // If several words match, the last one counts.
    for (const std::string& word : LockstepSwitches::Read(SwitchFileName))
        if (Text::ToLower(word).starts_with("card="))
            button = EnumFrom<eMyButton>(word.substr(std::string_view("card=").size())).value_or(eMyButton::NONE);
    const Card* card = LockstepSwitches::IsOn(SwitchFileName) ? CardCollection::Get().GetCardBy(button) : nullptr;
    // Room is made only for a card that was found; otherwise the deck keeps its cards.
    const Ptr<Card> replaced = card ? MakeRoom(deck) : nullptr;
    if (!replaced) return;
    // A copy, so that the collection's own card keeps its values.
    const Ptr<Card> dealt = heap.Make<Card>(*card);
    dealt->m_specialTier = replaced->m_specialTier;
    dealt->m_cost = replaced->m_cost;
    dealt->m_chargeType = replaced->m_chargeType;
    dealt->m_blockableType = replaced->m_blockableType;
    deck.m_cardDict.try_emplace(card->m_key).first->second = dealt;
}
