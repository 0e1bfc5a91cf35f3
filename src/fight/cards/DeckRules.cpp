/*
 * Decides which deck entries become cards and writes their settings into those cards. One object
 * serves one deal: it fixes the fight, the abilities, the arena and a random number when it is
 * built, then counts cards as it lets them through. FillCard sets the match type, runs the checks,
 * changes the cost, copies the entry and applies the limits, in an order that matters because
 * later steps read what earlier ones wrote. CanSteal is a separate, shorter test for an opponent's
 * signatures and changes nothing.
 */
#include "fight/cards/DeckRules.h"

#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TutorialManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/talents/TalentTreeManager.h"

#include <algorithm>

namespace {

using Category = eAbilityCategoryType;

// At rest: these three moves have rules here, but no card has them yet
constexpr auto leapOfFaith = static_cast<eMyButton>(552), fromTheCage = static_cast<eMyButton>(553),
               nobodyElses = static_cast<eMyButton>(454);

/// Returns the arena of the current episode; -1 if there is no episode.
int CurrentArena()
{
    const GameManager* game = GameManager::m_instance;
    return game && game->m_currentEpisode ? game->m_currentEpisode->m_arenaType : -1;
}

/// Whether decks have holds: not in a player's first fights, so that nobody has to learn them yet.
bool MayHaveHolds() { return !TutorialManager::IsFirstFight(); }

/// Sets what the card costs if it is a shared special, a signature or a super. Cards of other tiers stay as they are.
void SetCost(DeckObject& entry, float shared, float signature, float super)
{
    if (entry.m_tier == eCardTier::SP_SHARED) entry.m_cost = shared;
    if (entry.m_tier == eCardTier::SP_SIGNATURE) entry.m_cost = signature;
    if (entry.m_tier == eCardTier::SP_SUPER) entry.m_cost = super;
}

}

// Keeps a reference to the character and the wish's pointer to the opponent, so both must outlive
// this object. Without checkMatch, m_fight is null, and then SuitsMatch, ChangeCost and
// IsWithinLimits impose nothing. Only a fighter on the player's side is subject to the opponent's
// ability.
DeckRules::DeckRules(const CharacterDetails& character, const PlayerDeck::Wish& wish)
    : m_character(character), m_wish(wish), m_fight(wish.checkMatch ? GameManager::CurrentFight() : nullptr),
      m_ownAbility(CharacterAbilities::getDeckAbility(character)),
      m_opponentsAbility(wish.opponent && wish.isPlayer ? CharacterAbilities::getDeckAbilityOpp(*wish.opponent)
                                                        : Category::NONE),
      m_arena(CurrentArena()), m_luck(Det::Rng().Range(0.0f, 1.0f))
{}

bool DeckRules::IsSpectacle() const
{
    // The range ends at STAR_7, so a rarity that is ordered after it doesn't count.
    const bool isGreat =
        m_character.m_characterRarity >= eRarity::STAR_5 && m_character.m_characterRarity <= eRarity::STAR_7;
    if (!m_fight || !isGreat) return false;
    const eMatchType type = m_fight->m_matchType;
    return type == eMatchType::CAGE ||
           ((type == eMatchType::STANDARD || type == eMatchType::NoDQ) && m_arena == EpisodeData::cageArena);
}

// The entry is passed by value because SuitsMatch and ChangeCost alter it, and the deck's own data
// must stay as it is. After a false result the card may be partly changed, so the caller has to
// drop it.
bool DeckRules::FillCard(DeckObject entry, Card& card)
{
    if (entry.m_overrideMatchSpecific != eMatchType::NONE) card.m_isMatchSpecificMove = entry.m_overrideMatchSpecific;
    // Comes after the override, so for signatures in such a match the current match type wins.
    // Both must precede SuitsMatch, which compares this value.
    if (m_fight && IsForSignatures(m_fight->m_matchType) && entry.m_tier == eCardTier::SP_SIGNATURE)
        card.m_isMatchSpecificMove = m_fight->m_matchType;
    // SuitsMatch can raise a hold to SP_SUPER, and the two ability checks after it judge the new
    // tier. In a submission match, DECK_NO_SUPER therefore takes away the holds too.
    if (!entry.IsFor(m_character.m_characterRarity) || !SuitsGender(card) || !SuitsSkill(entry) ||
        !SuitsMatch(entry, card) || (card.m_isSubmission && !MayHaveHolds()) || !SuitsOwnAbility(entry, card) ||
        !SuitsOpponentsAbility(entry))
        return false;
    ChangeCost(entry);
    if (card.m_isTandemTagMove) {
        card.m_tandemTagCat = entry.m_tandemTagCat;
        card.m_teamMate = entry.m_teamMate;
    }
    entry.CopyTo(card);
    if (card.m_specialTier == eCardTier::SP_SUPER) card.m_cost = CostByTalent(card.m_cost);
    // Has to come last: it counts the card, and a card that failed an earlier check must not use
    // up a place. It also reads the tier that CopyTo has just written.
    return IsWithinLimits(card);
}

// Needs an opponent in the wish. The rarity is checked against the opponent, who owns the entry,
// but the gender against the fighter who would take the card.
bool DeckRules::CanSteal(const DeckObject& entry, const Card& card) const
{
    if (!entry.IsFor(m_wish.opponent->m_characterRarity) || !SuitsGender(card) || entry.m_isSmashingSkillMove ||
        card.m_isTandemTagMove || entry.m_tier != eCardTier::SP_SIGNATURE || card.m_myButton == nobodyElses ||
        (card.m_isWeaponMove && !HasWeapons()))
        return false;
    const eMatchType type = FightBase::MatchTypeOf(m_fight);
    if (IsForSignatures(type) || FightBase::GetFightLadder(type)) return false;
    const bool isClose = type == eMatchType::CAGE || type == eMatchType::ELIMINATION;
    return !isClose || (card.m_myButton != leapOfFaith && !card.m_isSubmission);
}

// --- Fighters who get the card

bool DeckRules::SuitsGender(const Card& card) const
{
    // Only the other gender's exclusive cards are refused; any other value suits both.
    return card.m_cardGender != (m_character.m_IsMale ? eMoveGender::FEMALE_ONLY : eMoveGender::MALE_ONLY);
}

bool DeckRules::SuitsSkill(const DeckObject& entry) const
{
    if (!entry.m_isSmashingSkillMove) return true;
    // Since m_luck is drawn once for the deck, the computer's fighter gets either all such cards
    // or none, as far as this check goes. The chance is compared as a fraction: at 0.3, a draw of
    // 0.2 grants them and 0.5 doesn't.
    return m_wish.isPlayer ? m_character.m_iCountAppliedSmashSkill > 0
                           : m_luck < GameVariables::Instance().GameplayVariables.aiSmashSkillChancePercent;
}

bool DeckRules::HasWeapons() const
{
    return (m_fight && m_fight->m_matchType == eMatchType::NoDQ) || m_ownAbility == Category::DECK_NODQ;
}

bool DeckRules::SuitsMatch(DeckObject& entry, const Card& card) const
{
    if (!m_fight) return true;
    const eMatchType type = m_fight->m_matchType;
    const bool isHold = card.m_isSubmission, isLeap = card.m_myButton == leapOfFaith;
    // True for an entry of this tier whose card is not meant for the current match. In an
    // elimination match, a super with match type NONE is thus refused.
    const auto isOnlyFor = [&](eCardTier tier) { return entry.m_tier == tier && card.m_isMatchSpecificMove != type; };
    if (card.m_isWeaponMove && !HasWeapons()) return false;
    if (card.m_isTandemTagMove && !FightBase::GetFightTagAny(m_fight->m_fightType)) return false;
    // Reads the card's own tier, because the entry's tier is copied into the card only after the
    // checks.
    if (IsSpectacle() && card.m_specialTier == eCardTier::SP_SUPER && card.m_myButton != fromTheCage) return false;
    switch (type) {
    case eMatchType::STANDARD:
    case eMatchType::NoDQ:
        return !(isLeap && m_arena == EpisodeData::cageArena);
    case eMatchType::CAGE:
        return !isLeap;
    case eMatchType::EVENT_A:
    case eMatchType::EVENT_B:
        return !isHold;
    case eMatchType::ELIMINATION:
        return !isHold && !isLeap && !isOnlyFor(eCardTier::SP_SUPER);
    case eMatchType::LADDER:
    case eMatchType::EVENT_C:
        return !isHold && !isLeap;
    case eMatchType::SUBMISSION:
        if (entry.m_tier == eCardTier::SP_SUPER || card.m_loopDamageMove || entry.m_isSmashingSkillMove) return false;
        // If the maximum is 10, the hold costs 9. ChangeCost leaves that alone, as it acts only in
        // standard matches, but CostByTalent still applies because of the new tier.
        if (isHold) { // a hold costs as much as a super special, since it wins this match
            entry.m_tier = eCardTier::SP_SUPER;
            entry.m_cost = GameVariables::Instance().GameplayVariables.m_MaxEnergySubmission - 1.0f;
        }
        return true;
    default:
        return true;
    }
}

bool DeckRules::SuitsOwnAbility(const DeckObject& entry, const Card& card) const
{
    // These abilities filter only charges and shared specials; signatures, supers and all other
    // tiers stay in the deck.
    if (entry.m_tier != eCardTier::SP_CHARGE && entry.m_tier != eCardTier::SP_SHARED) return true;
    if (m_ownAbility == Category::DECK_NODQ)
        return entry.m_isSmashingSkillMove || card.m_isWeaponMove || card.m_hasModifier;
    return m_ownAbility != Category::DECK_SUBMISSION || card.m_isSubmission;
}

bool DeckRules::SuitsOpponentsAbility(const DeckObject& entry) const
{
    switch (m_opponentsAbility) {
    case Category::DECK_NO_SUPER:
        return entry.m_tier != eCardTier::SP_SUPER;
    case Category::DECK_NO_SIGNATURE:
        return entry.m_tier != eCardTier::SP_SIGNATURE;
    // Takes away only the shared specials. Charges stay.
    case Category::DECK_NO_SPECIAL:
        return entry.m_tier != eCardTier::SP_SHARED;
    default:
        return true;
    }
}

bool DeckRules::IsWithinLimits(const Card& card)
{
    const bool isRuled =
        m_fight && (m_fight->m_matchType == eMatchType::NoDQ || FightBase::GetFightLadder(m_fight->m_matchType));
    if (!isRuled || card.m_isWeaponMove) return true;
    // Signatures, supers and the remaining tiers have no counter and so no limit.
    int* count = card.m_specialTier == eCardTier::SP_CHARGE   ? &m_charges
                 : card.m_specialTier == eCardTier::SP_SHARED ? &m_specials
                                                              : nullptr;
    if (!count) return true;
    // A card with a modifier always passes but is counted as well, so the order of the entries
    // matters. A plain card followed by one with a modifier keeps both; the other way round, the
    // plain one is refused.
    if (*count > 0 && !card.m_hasModifier) return false;
    ++*count;
    return true;
}

// --- The card's cost

void DeckRules::ChangeCost(DeckObject& entry) const
{
    if (!m_fight || m_fight->m_matchType != eMatchType::STANDARD) return;
    if (m_opponentsAbility == Category::DECK_INCREASE_COST) SetCost(entry, 8.5f, 10.0f, 11.5f);
    // Runs second, so the fighter's own ability wins if both are present: a shared special then
    // costs 3, not 8.5.
    if (m_ownAbility == Category::DECK_REDUCE_COST) SetCost(entry, 3.0f, 5.0f, 7.0f);
}

// Works on the cost that the match and the abilities have already changed. The last argument tells
// the two sides apart: 1 for the player's, 2 for the other.
float DeckRules::CostByTalent(float cost) const
{
    return TalentTreeManager::Current().GetTalentStatBoosts(cost, eTalentType::REDUCE_SP3_COST, true, 0,
                                                            m_wish.isPlayer ? 1 : 2);
}
