/*
 * Keeps the cards behind each of a fighter's buttons and turns a press into a card and then into
 * the engine's button. Init fills the slots from the deck: ordinary buttons hold a whole list,
 * special buttons one card or none. After a special is used, its slot is emptied and the tier's
 * next card is dealt from the shuffled list, with m_currentCardIndex recording whose turn it is. A
 * press picks a card from its slot, may remember it as requested, and asks the move lookup for its
 * button.
 */
#include "fight/moves/MoveMapBase.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

template <class Matches> Ptr<Card> First(const MoveMapBase::Cards& cards, Matches matches)
{
    // Skips null entries, which CardsOnSpecialButtons contains for empty slots, so the predicates
    // can take a reference.
    auto found = std::find_if(cards.begin(), cards.end(), [&](Ptr<Card> card) { return card && matches(*card); });
    return found == cards.end() ? nullptr : *found;
}

}

void MoveMapBase::Init(Ptr<TagPlayer> player)
{
    static constexpr std::pair<eButton, eMoveType> kinds[] = {
        {eButton::TAP, eMoveType::TAP},
        {eButton::RIGHT_SWIPE, eMoveType::SWIPE},
        {eButton::RIGHT_SWIPE_FAR, eMoveType::SWIPE_FAR},
        {eButton::CHARGE, eMoveType::CHARGE},
        {eButton::DASH_BACK, eMoveType::DASH_BACKWARD},
        {eButton::DASH_FORWARD, eMoveType::DASH_FOWARD},
        {eButton::DASH_FORWARD_FAR, eMoveType::DASH_FORWARD_FAR},
        {eButton::BLOCK, eMoveType::BLOCK},
        {eButton::TAUNT, eMoveType::TAUNT},
    };
    m_inputMap.clear();
    // Must be set before CurrentDeck(), which reads it. The deck is dereferenced at once, so the
    // player must already have one.
    m_CurrentChar = player;
    const Deck& deck = *CurrentDeck();
    // These slots count as lists even with a single card, so GetCard returns null for them.
    for (auto [button, type] : kinds) m_inputMap[button] = {deck.GetCardsOfType(type), true};

    m_shuffledSPCardList = deck.GetCardsOfType(true);
    // Shuffled once with the fight's random numbers. This order then decides the turns of the
    // cards within each tier.
    Utility::ShuffleList(m_shuffledSPCardList, Det::Rng());
    // The empty slots must exist before the next call, since ReassignNewButton skips buttons that
    // aren't in the map.
    for (eButton button : specialButtons) AssignCardForButton(button, nullptr);
    ReassignNewButton();

    Cards tags = deck.GetCardsOfType(eMoveType::TAG_TRANSITION);
    // Puts the plain change of partners before the joint strikes, since it costs no energy.
    std::ranges::stable_partition(tags, [](const Ptr<Card>& card) { return !card->isSpecial(); });
    m_inputMap[eButton::TAG] = {std::move(tags), true};
    // MAX means "no button" in the searches below. Its empty slot makes GetCard return null for
    // it.
    m_inputMap[eButton::MAX] = {};
}

void MoveMapBase::clear()
{
    m_inputMap.clear();
    // Drops the moves and the remembered buttons together, so no button of the old fighter's cards
    // is left.
    m_moveLookUp.ClearMoveLookUpInfo();
    m_CurrentChar = nullptr;
    ForgetRequests();
    m_chargeSuccessCard = nullptr;
}

Ptr<Deck> MoveMapBase::CurrentDeck() const { return m_CurrentChar ? m_CurrentChar->m_currentDeck : nullptr; }

// --- The card of a button

Ptr<Card> MoveMapBase::PeekCardForButton(eButton button, Ptr<Card> chargeCard) const
{
    auto slot = m_inputMap.find(button);
    if (slot == m_inputMap.end()) return nullptr;
    const auto& [cards, isList] = slot->second;
    // A special button has one card at most, so `chargeCard` plays no part here. The result is
    // null while the slot is empty.
    if (!isList) return slot->second.Single();
    if (button == eButton::TAG) return PeekTagCard();
    if (chargeCard) {
        // Searches from the back, so the last card with the same charge type wins. If none has it,
        // the choice falls through to any card of the list.
        auto last = std::find_if(cards.rbegin(), cards.rend(),
                                 [&](Ptr<Card> card) { return card->m_chargeType == chargeCard->m_chargeType; });
        if (last != cards.rend()) return *last;
    }
    return Deck::PickAny(cards);
}

/// The card with which a partner comes in and strikes together with the fighter, before they change places. Null if the
/// fighter hasn't enough energy for it.
Ptr<Card> MoveMapBase::CardForTwo() const
{
    const ControlsScript* fighter = m_CurrentChar ? m_CurrentChar->m_controlScript.Get() : nullptr;
    const EnergySystem* energy = fighter ? fighter->MyEnergySystem() : nullptr;
    const auto tags = m_inputMap.find(eButton::TAG);
    if (!energy || tags == m_inputMap.end()) return nullptr;
    // The cost may use up all the energy: with 50 energy a card for 50 fits and one for 51
    // doesn't. The first affordable joint strike in the slot's order is taken.
    return First(tags->second.cards,
                 [&](const Card& card) { return card.isSpecial() && card.m_cost <= energy->m_energy; });
}

/// The card for a joint strike if there is a chance for it, otherwise the plain tag.
Ptr<Card> MoveMapBase::PeekTagCard() const
{
    const ControlsScript* fighter = m_CurrentChar ? m_CurrentChar->m_controlScript.Get() : nullptr;
    const bool helps = fighter && Hands::Of(fighter->playerNum).StrikesTogether();
    const Ptr<Card> together = helps ? CardForTwo() : nullptr;
    // Falls back to the plain tag also if the partner could help but the energy is too low. The
    // slot isn't checked here, since PeekCardForButton calls this only after finding it.
    return together
               ? together
               : First(m_inputMap.find(eButton::TAG)->second.cards, [](const Card& card) { return !card.isSpecial(); });
}

ButtonPress MoveMapBase::GetButtonPress(eButton button, bool saveCard, Ptr<Card> chargeCard)
{
    // Looks the card up just once, so that the remembered card and the returned button belong
    // together even if the card was picked from a list.
    const Ptr<Card> card = PeekCardForButton(button, chargeCard);
    // Leaves m_pressedCard as it was, even with `saveCard`.
    if (!card) return ButtonPress::NONE;
    return saveCard ? GetButtonPress(*card) : m_moveLookUp.GetInitButtonPressByCard(*card);
}

ButtonPress MoveMapBase::GetButtonPress(Card& card)
{
    // Doesn't touch m_decidedCard, which RequestingCard still prefers if it is set.
    m_pressedCard = &card;
    return m_moveLookUp.GetInitButtonPressByCard(card);
}

std::string MoveMapBase::GetButtonKey(eButton button, bool saveCard, Ptr<Card> chargeCard, int playerNumber)
{
    // Without a card the key is built from NONE, so the result isn't empty and can't be tested
    // that way.
    return CreateKeyForButtonPress(GetButtonPress(button, saveCard, chargeCard), playerNumber);
}

std::string MoveMapBase::CreateKeyForButtonPress(ButtonPress button, int playerNumber)
{
    return "P" + std::to_string(playerNumber) + EnumText(button);
}

// --- Searches

Ptr<Card> MoveMapBase::GetCard(eButton button) const
{
    auto slot = m_inputMap.find(button);
    return slot == m_inputMap.end() ? nullptr : slot->second.Single();
}

Ptr<Card> MoveMapBase::GetCardByMoveType(eMoveType type) const
{
    // Judges a slot by its front card alone, which is enough where all cards of the slot have one
    // type. The first fitting slot in the map's order wins.
    for (const auto& [button, slot] : m_inputMap)
        if (!slot.cards.empty() && slot.cards.front() && slot.cards.front()->m_type == type)
            return slot.isList ? Deck::PickAny(slot.cards) : slot.Single();
    return nullptr;
}

Ptr<Card> MoveMapBase::GetCardWitheMyButton(eMyButton name) const
{
    // Finds only cards that are on a button now. A special waiting for its turn is found by
    // GetCardFromDeckByMyButton instead.
    for (const auto& [button, slot] : m_inputMap)
        if (Ptr<Card> found = First(slot.cards, [&](const Card& card) { return card.m_myButton == name; }))
            return found;
    return nullptr;
}

Ptr<Card> MoveMapBase::GetCardFromDeckByMyButton(eMyButton name) const
{
    // Needs a fighter with a deck, since the deck isn't tested for null.
    for (const auto& [key, card] : CurrentDeck()->m_cardDict)
        if (card->m_myButton == name) return card;
    return nullptr;
}

bool MoveMapBase::TryGetCardByKey(const std::string& key, Ptr<Card>& card) const
{
    // Cleared first, so that a failed search can't leave the caller with an older card.
    card = nullptr;
    const Ptr<Deck> deck = CurrentDeck();
    if (key.empty() || !deck) return false;
    auto found = deck->m_cardDict.find(key);
    if (found != deck->m_cardDict.end()) card = found->second;
    return card != nullptr;
}

eButton MoveMapBase::GetSpecialForCard(Ptr<Card> wanted) const
{
    // Compares keys rather than pointers, so another object for the same card is found too. MAX is
    // returned if the card is null or on no special button.
    for (eButton button : specialButtons)
        if (Ptr<Card> card = GetCard(button); card && wanted && card->m_key == wanted->m_key) return button;
    return eButton::MAX;
}

// --- The specials' buttons

eCardTier MoveMapBase::TierOf(eButton special)
{
    // Any button other than the first two yields SP_SHARED, even one that isn't special, so
    // callers must pass special buttons only.
    switch (special) {
    case eButton::MOVE_1:
        return eCardTier::SP_SUPER;
    case eButton::MOVE_2:
        return eCardTier::SP_SIGNATURE;
    default:
        return eCardTier::SP_SHARED;
    }
}

MoveMapBase::Cards MoveMapBase::CardsOnSpecialButtons() const
{
    Cards cards;
    // Keeps one entry per button, null for an empty slot. Callers must expect these nulls.
    for (eButton button : specialButtons) cards.push_back(GetCard(button));
    return cards;
}

void MoveMapBase::RemoveUsedButton(Ptr<Card> card)
{
    // The slot is emptied before dealing, so the used card isn't left out of its tier. It can
    // therefore return at once if the tier has no other card. A card without a special button only
    // empties the slot of MAX.
    AssignCardForButton(GetSpecialForCard(card), nullptr);
    ReassignNewButton();
}

bool MoveMapBase::ReassignNewButton()
{
    bool isAnyNew = false;
    for (eButton button : specialButtons) {
        if (!m_inputMap.contains(button) || GetCard(button)) continue;
        // The list of cards in use is built anew for each button, so a card dealt in an earlier
        // pass isn't dealt twice.
        const Ptr<Card> card = GetExclusiveCard(CardsOnSpecialButtons(), TierOf(button));
        AssignCardForButton(button, card);
        isAnyNew |= card != nullptr;
    }
    return isAnyNew;
}

void MoveMapBase::AssignCardForButton(eButton button, Ptr<Card> card)
{
    // A null card becomes an empty list, not a list holding null, so that emptiness alone tells
    // whether the button has a card.
    m_inputMap[button] = {card ? Cards{card} : Cards(), false};
}

bool MoveMapBase::SetSpecialSlot(eButton button, Ptr<Card> card)
{
    // Refuses other buttons, whose lists would be replaced by a single card.
    if (!IsSpecial(button)) return false;
    // The modifier depends on the current match, so it is worked out whenever a card is put on a
    // button, as in GetExclusiveCard.
    if (card) card->m_isModifierActive = ManageModifier(*card);
    AssignCardForButton(button, card);
    return true;
}

bool MoveMapBase::ManageModifier(const Card& card) const
{
    const FightBase* fight = GameManager::CurrentFight();
    const Ptr<CharacterDetails> character = m_CurrentChar ? m_CurrentChar->m_charDetail : nullptr;
    const bool isAllowed =
        (fight && fight->m_matchType == eMatchType::NoDQ) ||
        (character && CharacterAbilities::getDeckAbility(*character) == eAbilityCategoryType::DECK_NODQ);
    // A card with m_alwaysModifierOn has its modifier in any match. One with only m_hasModifier
    // needs a NoDQ match or a fighter with the DECK_NODQ ability. Cards that aren't special get
    // none.
    return card.isSpecial() && (card.m_alwaysModifierOn || (card.m_hasModifier && isAllowed));
}

// --- Specials of the deck

MoveMapBase::Cards MoveMapBase::GetCardListForTier(const Cards& leftOut, eCardTier tier) const
{
    Cards cards;
    // Keeps the shuffled order but closes the gaps, so a card's position depends on what is left
    // out. Of A, B and C, leaving out A moves B from index 1 to 0.
    std::copy_if(m_shuffledSPCardList.begin(), m_shuffledSPCardList.end(), std::back_inserter(cards),
                 [&](Ptr<Card> card) { return card->m_specialTier == tier && !Contains(leftOut, card); });
    return cards;
}

/// Chooses which of a tier's cards is offered first in this match; null if it may be any. If there is a card with a
/// weapon, it is that one. For beginners, it is the card that stands first in the deck, so that a wrestler always
/// begins with the same special.
Ptr<Card> MoveMapBase::CardToBeginWith(const Cards& cards) const
{
    if (const Ptr<Card> armed = First(cards, [](const Card& card) { return card.m_isWeaponMove; })) return armed;
    const int untilLevel = GameVariables::Instance().GameplayVariables.AIReversalLevel;
    if (!m_CurrentChar->m_isPlayer || !TutorialManager::IsBeginner(untilLevel)) return nullptr;
    const Cards dealt = CurrentDeck()->GetCardsOfType(true);
    // Finds the earliest card of the deck's order that is also in `cards`. Dereferencing needs a
    // match: `cards` mustn't be empty and must come from this same deck.
    return *std::ranges::find_first_of(dealt, cards);
}

/// Returns the tier's next card, since its cards take turns. The card that must end the match is always available,
/// since a win with another card wouldn't count.
Ptr<Card> MoveMapBase::GetExclusiveCard(const Cards& leftOut, eCardTier tier)
{
    if (!IsSpecialOrCharge(tier)) return nullptr;
    const Cards cards = GetCardListForTier(leftOut, tier);
    if (cards.empty()) return nullptr;
    // Must be asked before the next line, whose access creates the tier's entry. Afterwards the
    // tier counts as begun and no opening card is chosen.
    const Ptr<Card> first = m_currentCardIndex.contains(tier) ? nullptr : CardToBeginWith(cards);
    int& index = m_currentCardIndex[tier];
    // With three cards, index 1 becomes 2, and 2 becomes 3 and wraps to 0. The same test covers a
    // list that has shrunk: index 2 with two cards left also gives 0.
    if (++index >= static_cast<int>(cards.size())) index = 0;
    // Moves the index to the opening card, so that later turns continue from there.
    if (first) index = static_cast<int>(std::ranges::find(cards, first) - cards.begin());
    const Ptr<Card> last = GetCardToWinWith();
    // The demanded card replaces the choice only if it is in this tier and not left out. The turn
    // has advanced all the same.
    const Ptr<Card> card = last && Contains(cards, last) ? last : cards[static_cast<size_t>(index)];
    card->m_isModifierActive = ManageModifier(*card);
    return card;
}

Ptr<Card> MoveMapBase::GetSpecialCardByTier(eCardTier tier) const
{
    // Takes no turn: neither the tier's index nor the card's modifier flag changes.
    return Deck::PickAny(GetCardListForTier({}, tier));
}

Ptr<Card> MoveMapBase::GetCardToWinWith() const
{
    const EpisodeNode* node = GameManager::m_instance ? GameManager::m_instance->m_episodeNode.get() : nullptr;
    if (!node || !m_CurrentChar || !m_CurrentChar->m_isPlayer) return nullptr;
    const std::vector<eMyButton>& wanted = node->m_exitEligibility.winMoveType2;
    // Only the first entry of the list is demanded. Testing for an empty list comes first, because
    // front() on an empty vector is undefined.
    return First(m_shuffledSPCardList,
                 [&](const Card& card) { return !wanted.empty() && card.m_myButton == wanted.front(); });
}

Ptr<Card> MoveMapBase::GetReversalCardFromCurrentList(eCardTier tier, const Card& source) const
{
    // Considers only the cards now on buttons, so a fitting special that waits for its turn isn't
    // offered.
    return First(CardsOnSpecialButtons(), [&](const Card& card) {
        return card.m_specialTier == tier && m_moveLookUp.HasReverseReactionForCard(source, card);
    });
}

// --- Requested cards

void MoveMapBase::MarkDecidedAsPressed()
{
    // Empties m_decidedCard in the same step, so that later presses count again. Without a decided
    // card, the pressed one stays.
    if (m_decidedCard) m_pressedCard = std::exchange(m_decidedCard, nullptr);
}

void MoveMapBase::Slot::Describe(Fields& f) { MEMBERS(f, cards, isList); }

void MoveMapBase::Describe(Fields& f)
{
    MEMBERS(f, m_inputMap, m_CurrentChar, m_pressedCard, m_decidedCard, m_chargeSuccessCard, m_shuffledSPCardList,
            m_currentCardIndex);
    SKIPPED(f, m_moveLookUp);
}
