#include "fight/cards/PlayerDeck.h"

#include "core/helpers/StringIdentifier.h"
#include "determinism/services/Det.h"
#include "engine/data/Resources.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/Deck.h"
#include "fight/cards/DeckRules.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/flow/TutorialManager.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

using Entries = std::vector<DeckObject>;

/// Returns the entries of a character's deck; empty if there is no such deck.
Entries EntriesOf(const CharacterDetails& character, const std::string& path)
{
    const auto deck = Resources::Load<NewDeck>("07_CardCollection/CharacterConfigs/" +
                                               StringIdentifier::GetMaleFemaleString(character) + "/" + path);
    return deck && !deck->m_characterDeckCollection.empty() ? deck->m_characterDeckCollection.front().m_playerDeckList
                                                            : Entries();
}

/// The deck of the cards that a kind of match adds; empty if it adds none.
std::string DeckOfMatch(eMatchType type, eAbilityCategoryType ability)
{
    switch (type) {
    case eMatchType::NoDQ:
    case eMatchType::LADDER:
    case eMatchType::ELIMINATION:
        return "Deck_" + EnumText(type);
    case eMatchType::EVENT_C:
        return "Deck_LADDER";
    default:
        return ability == eAbilityCategoryType::DECK_SUBMISSION ? "Deck_SUBMISSION"
               : ability == eAbilityCategoryType::DECK_NODQ     ? "Deck_NoDQ"
                                                                : "";
    }
}

Entries OwnEntries(const CharacterDetails& reader, const CharacterDetails& owner, bool isPlayer)
{
    return EntriesOf(reader, "CharacterDecks/" + TutorialManager::GetDeckKey(owner.m_currentDeckKey, isPlayer));
}

Entries AllEntries(const CharacterDetails& character, const DeckRules& rules, bool isPlayer)
{
    const FightBase* fight = rules.Fight();
    Entries all = OwnEntries(character, character, isPlayer);
    const auto add = [&](const std::string& path) {
        const Entries more = EntriesOf(character, path);
        all.insert(all.end(), more.begin(), more.end());
    };
    add("BasicDecks/Deck_BASIC");
    add("BasicDecks/Deck_" + EnumText(character.m_characterColors));
    if (const std::string ofMatch = fight ? DeckOfMatch(fight->m_matchType, rules.OwnAbility()) : ""; !ofMatch.empty())
        add("FightSpecificDecks/" + ofMatch);
    if (rules.IsSpectacle()) add("SpecialDecks/Deck_CAGE");
    return all;
}

/// Adds the card, unless the deck already has one with the same key.
bool AddCard(Heap& heap, Deck& deck, const Card& card)
{
    const auto [entry, isNew] = deck.m_cardDict.try_emplace(card.m_key);
    if (isNew) entry->second = heap.Make<Card>(card);
    return isNew;
}

/// Adds the charge that leads into the special.
void AddCharge(Heap& heap, Deck& deck, const Card& special, bool isMale)
{
    if (const Card* card = CardCollection::Get().GetCardByCharge(special.GetChargeTypeForLoop(isMale)))
        AddCard(heap, deck, *card);
}

/// Adds one of the opponent's signatures to the fighter's deck, for wrestlers who can steal. It is drawn from the first
/// two that the deck lacks.
void AddStolenSignature(Heap& heap, Deck& deck, const CharacterDetails& character, const PlayerDeck::Wish& wish,
                        const DeckRules& rules)
{
    constexpr size_t most = 2;
    std::vector<Card> signatures;
    for (const DeckObject& entry : OwnEntries(character, *wish.opponent, wish.isPlayer)) {
        const Card* original = CardCollection::Get().GetCardBy(entry.m_cardType);
        if (signatures.size() == most || !original || deck.m_cardDict.contains(original->m_key) ||
            !rules.CanSteal(entry, *original))
            continue;
        entry.CopyTo(signatures.emplace_back(*original));
        signatures.back().m_isStolenSignature = true;
    }
    if (signatures.empty()) return;
    const bool isSecond = signatures.size() == most && Det::Rng().Range(0.0f, 1.0f) >= 0.5f;
    AddCard(heap, deck, signatures[isSecond ? 1 : 0]);
}

/// Removes the common taunt if the fighter has one of their own.
void RemoveMultipleTaunts(Deck& deck)
{
    if (deck.GetTauntCards().size() > 1) deck.m_cardDict.erase(std::string("taunt_generic_1"));
}

/// Removes specials that don't suit the drill: those with the icon SMASH in every drill, all but holds in the drill
/// about holds, and holds in the drill about pins.
void RemoveUnsuitableForDrill(Deck& deck)
{
    const ScenarioDef* drill = TrainingFightSetup::ActiveScenario();
    if (!drill) return;
    const bool isAboutHolds = drill->id == TrainingFightSetup::SUBMISSION_QTE_SCENARIO_ID;
    const bool isAboutEnds = isAboutHolds || drill->id == TrainingFightSetup::PINS_QTE_SCENARIO_ID;
    for (const eCardTier tier : {eCardTier::SP_SHARED, eCardTier::SP_SIGNATURE, eCardTier::SP_SUPER}) {
        const Deck::Cards cards = deck.GetCardsOfType(true, tier);
        const auto isSmash = [](const Ptr<Card>& card) { return card->m_icon == eCardIcon::SMASH; };
        if (!cards.empty() && std::ranges::all_of(cards, isSmash))
            GameLog::Warn("No drill has smashes, and this fighter has no other " + EnumText(tier) + " card");
        for (const Ptr<Card>& card : cards)
            if (isSmash(card) || (isAboutEnds && card->m_isSubmission != isAboutHolds))
                deck.m_cardDict.erase(card->m_key);
    }
}

}

Ptr<Deck> PlayerDeck::GetDeckForKey(Heap& heap, const CharacterDetails& character, const Wish& wish)
{
    DeckRules rules(character, wish);
    const Ptr<Deck> deck = heap.Make<Deck>();
    for (const DeckObject& entry : AllEntries(character, rules, wish.isPlayer)) {
        const Card* original = CardCollection::Get().GetCardBy(entry.m_cardType);
        if (!original) continue;
        Card card = *original;
        if (rules.FillCard(entry, card) && AddCard(heap, *deck, card) && card.m_specialTier == eCardTier::SP_CHARGE)
            AddCharge(heap, *deck, card, character.m_IsMale);
    }
    RemoveMultipleTaunts(*deck);
    if (wish.opponent && wish.checkMatch && character.m_iCountAppliedStealSkill > 0)
        AddStolenSignature(heap, *deck, character, wish, rules);
    RemoveUnsuitableForDrill(*deck);
    if (wish.checkMatch && Retouch) Retouch(heap, *deck);
    return deck;
}
