/*
 * Follows the actions of both fighters and lets an ability begin once the sequence in its design
 * is complete. A captured action goes to the abilities of the acting side and, under its OPP name
 * if it has one, to those of the other side. Each ability moves its `index` along its own
 * sequence; at the end, Complete checks the design's limits and conditions and hands over to
 * CheckForAbilityTrigger. A hit sets the progress of the struck side back to 0. The abilities'
 * values come from the design in the constructor, and SetAdvanceProbabilities fits them to the
 * rank once the ability has its character.
 */
#include "fight/abilities/AdvanceAbility.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/kinds/eMyButton.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

using Cause = eAdvanceAbilityTriggerType;

/// Returns the name by which the opponent's abilities learn of this action; NONE if they don't learn of it.
Cause CauseForOpponent(Cause done)
{
    // Built at the first call and kept. Actions such as DASH_BACK or DOUBLE_REVERSE have no entry,
    // so the other side never hears of them.
    static const std::map<Cause, Cause> twins{{Cause::BLOCK, Cause::OPP_BLOCK},
                                              {Cause::PARRY, Cause::OPP_PARRY},
                                              {Cause::DODGE, Cause::OPP_DODGE},
                                              {Cause::REVERSE, Cause::OPP_REVERSE},
                                              {Cause::TAP, Cause::OPP_TAP},
                                              {Cause::SWIPE, Cause::OPP_SWIPE},
                                              {Cause::SHARED_SP, Cause::OPP_SHARED_SP},
                                              {Cause::SIGNATURE_SUCCESS, Cause::OPP_SIGNATURE_SUCCESS},
                                              {Cause::SUPER_SIGNATURE_SUCCESS, Cause::OPP_SUPER_SIGNATURE_SUCCESS},
                                              {Cause::SUBMISSION_SUCCESS, Cause::OPP_SUBMISSION_SUCCESS},
                                              {Cause::PIN_BREAK, Cause::OPP_PIN_BREAK},
                                              {Cause::NODQ_SUCCESS, Cause::OPP_NODQ_SUCCESS},
                                              {Cause::INIT_SIGNATURE, Cause::OPP_INIT_SIGNATURE},
                                              {Cause::INIT_SUBMISSION, Cause::OPP_INIT_SUBMISSION},
                                              {Cause::TAUNT, Cause::OPP_TAUNT},
                                              {Cause::HIT_SUCCESS, Cause::OPP_HIT_SUCCESS},
                                              {Cause::CRITICAL_HIT_SUCCESS, Cause::OPP_CRITICAL_HIT_SUCCESS}};
    const auto twin = twins.find(done);
    return twin == twins.end() ? Cause::NONE : twin->second;
}

// Only the wanted side can stand for several actions: a sequence that asks for TAP_SWIPE accepts a
// TAP, but one that asks for TAP doesn't accept TAP_SWIPE.
bool Matches(Cause wanted, Cause done)
{
    return wanted == done || (wanted == Cause::TAP_SWIPE && (done == Cause::TAP || done == Cause::SWIPE)) ||
           (wanted == Cause::OPP_TAP_SWIPE && (done == Cause::OPP_TAP || done == Cause::OPP_SWIPE));
}

/// Calls `use` for each of the team's abilities that begin after a certain sequence of actions in the fight. Partners
/// outside the ring are included, since their abilities follow the fight, too.
template <class Use> void ForEachOf(int player, Use use)
{
    // Without a team nothing is called. The cast in the loop passes over empty entries and
    // abilities of other classes.
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(player);
    if (!team) return;
    for (const Ptr<CharacterDetails>& character : team->m_CharDetailsList)
        for (size_t i = 0; i < character->m_MyCharAdvAbilities.size(); ++i)
            if (auto* ability = dynamic_cast<AdvanceAbility*>(character->m_MyCharAdvAbilities[i].Get())) use(*ability);
}

/// Whether the fighter's health is at most `low` percent, or at least `high` percent; a limit of 0 has no effect.
bool IsWithin(const ControlsScript* fighter, int low, int high)
{
    // Must come before the check for the fighter, so that a design without limits also suits an
    // absent one.
    if (low <= 0 && high <= 0) return true;
    if (!fighter || !fighter->m_healthManager) return false;
    const float percent = 100.0f * fighter->m_healthManager->FactorHealth();
    // If both limits are set, meeting one is enough. With low 30 and high 80, a health of 20 or 90
    // percent fits and 50 doesn't.
    return (low > 0 && percent <= static_cast<float>(low)) || (high > 0 && percent >= static_cast<float>(high));
}

}

AdvanceAbility::AdvanceAbility(const AdvanceAbilityData& design, size_t place, const AbilityDefinition& definition)
    : AbilityBase(definition), m_design(&design), m_isFirst(place == 0)
{
    // The design's lists may be shorter than its list of abilities. A missing entry becomes 0,
    // which SetAdvanceProbabilities takes as no value.
    const auto at = [place](const std::vector<float>& values) { return place < values.size() ? values[place] : 0.0f; };
    m_Param1Min = at(design.m_Param1Min);
    m_Param1Max = at(design.m_Param1Max);
    m_ParamPassive = at(design.m_ParamPassive);

    m_bIsAdvanceAbility = true;
    m_probability = design.m_probability;
    m_probabilityMax = design.m_probabilityMax;
    m_eTriggerType = design.m_baseAbilityTrigger;
    m_triggerOnOppSuccess = design.onOppSuccess;
    m_TriggerAbilityCount = design.m_AdvAbilityTriggerCount;
    m_Unstoppable = design.m_Unstoppable;
    m_StackType = design.m_StackType;
    m_StackCount = design.m_StackCount;
    m_ConsumeStacks = design.m_ConsumeStacks;
    // The modifiers are listed for the whole design, so each ability copies only those meant for
    // its own kind. m_eAbility must be set by then, which the base constructor's definition
    // provides for.
    std::ranges::copy_if(design.m_AdvAbilityModifiers, std::back_inserter(AbilityModifierList),
                         [this](const AbilityModifier& modifier) { return modifier.AbilityType == m_eAbility; });
}

// An ability without an icon of the design's own is shown. Otherwise only the design's first
// ability is, and only if the icon's name doesn't contain the two capital letters anywhere.
bool AdvanceAbility::IsShown() const
{
    return !m_design->m_OverrideIcon || (m_isFirst && m_design->m_OverrideIconName.find("NA") == std::string::npos);
}

void AdvanceAbility::SetAdvanceProbabilities()
{
    // The rank comes from the character, so nothing is set before the ability has one.
    if (!a_charRef) return;
    // Both ends must be set, or the value stays as it was. Halfway up the ranks, 10 and 20 give
    // 15, while 0 and 20 change nothing.
    const auto ofRank = [part = RankPart()](float& value, float min, float max) {
        if (min != 0.0f && max != 0.0f) value = std::lerp(min, max, part);
    };
    // The probability is set without that check, so here a 0 in the design does count.
    m_probabilityLerped = std::lerp(m_design->m_probability, m_design->m_probabilityMax, RankPart());
    ofRank(m_durationLerped, m_design->m_DurationSecsMin, m_design->m_DurationSecsMax);
    ofRank(m_AbilityParam1Lerped, m_Param1Min, m_Param1Max);
    if (!m_design->m_AdvanceAbilityPassivePersistence) return;
    m_AbilityPassivePersistent = m_design->m_PassivePersistence;
    // A passive parameter of 0 keeps the one that the ability already has.
    if (m_ParamPassive != 0.0f && m_AbilityPassivePersistent) m_AbilityParamPassive = m_ParamPassive;
}

// False as long as there is no game or no current episode, or if the episode has no show type.
bool AdvanceAbility::IsInItsShow() const
{
    const GameManager* game = GameManager::m_instance;
    const EpisodeData* episode = game ? game->m_currentEpisode.get() : nullptr;
    return episode && episode->m_showType != eShowType::NONE &&
           Contains(m_design->m_AbilityShowList, episode->m_showType);
}

// --- The sequence

void AdvanceAbility::Capture(Cause done, int player)
{
    const int other = player == 1 ? 2 : 1;
    // The acting side comes first, then the opponent under the renamed action. Observers hear of
    // each event only after that side's abilities have handled it.
    for (auto [event, side] : {std::pair(done, player), std::pair(CauseForOpponent(done), other)}) {
        // The action has no name for the other side, so neither abilities nor observers get it
        // there.
        if (event == Cause::NONE) continue;
        ForEachOf(side, [&](AdvanceAbility& ability) { ability.VerifySequence(event, side); });
        OnCapturedMoveEvent(event, side);
    }
}

void AdvanceAbility::CaptureTrigger(eAbilityTriggerType done, int player)
{
    using Done = eAbilityTriggerType;
    // Triggers that map to exactly one action. TAP_SWIPE_SUCCESS isn't among them, because only
    // the current card tells which of the two it was.
    static const std::map<Done, Cause> events{{Done::DASH_BACK, Cause::DASH_BACK},
                                              {Done::CHARGE_SUCESS, Cause::CHARGE_ATTACK},
                                              {Done::BLOCK_SUCCESS, Cause::BLOCK},
                                              {Done::PARRY_SUCCESS, Cause::PARRY},
                                              {Done::DODGE_SUCCESS, Cause::DODGE},
                                              {Done::REVERSE_SUCCESS, Cause::REVERSE},
                                              {Done::SHARED_SP_SUCCESS, Cause::SHARED_SP},
                                              {Done::SIGNATURE_SUCCESS, Cause::SIGNATURE_SUCCESS},
                                              {Done::SUPER_SUCCESS, Cause::SUPER_SIGNATURE_SUCCESS},
                                              {Done::SUBMISSION_SUCCESS, Cause::SUBMISSION_SUCCESS},
                                              {Done::PIN_BREAK, Cause::PIN_BREAK},
                                              {Done::NODQ_SUCCESS, Cause::NODQ_SUCCESS},
                                              {Done::INIT_SIGNATURE, Cause::INIT_SIGNATURE},
                                              {Done::INIT_SUBMISSION, Cause::INIT_SUBMISSION},
                                              {Done::TAUNT_SUCCESS, Cause::TAUNT},
                                              {Done::CRITICAL_HIT_SUCCESS, Cause::CRITICAL_HIT_SUCCESS}};
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    if (const auto event = events.find(done); event != events.end()) Capture(event->second, player);
    // The fighter is needed only for the cases below, so the mapped actions are reported even
    // without one.
    if (!fighter) return;
    // A second reversal in a row is reported twice, first as REVERSE through the table and then as
    // DOUBLE_REVERSE. A sequence can ask for either.
    if (done == Done::REVERSE_SUCCESS && fighter->special.m_iContReversalCount >= 2)
        Capture(Cause::DOUBLE_REVERSE, player);
    // Without a current card nothing is reported. Any card that isn't a TAP counts as a SWIPE.
    if (const Ptr<Card> card = fighter->GetCurrentCard(); card && done == Done::TAP_SWIPE_SUCCESS)
        Capture(card->m_type == eMoveType::TAP ? Cause::TAP : Cause::SWIPE, player);
}

// Only the struck side loses its progress; the sequences of the side that hit go on.
void AdvanceAbility::CaptureHit(int struckPlayer)
{
    ForEachOf(struckPlayer, [](AdvanceAbility& ability) { ability.index = 0; });
}

void AdvanceAbility::VerifySequence(Cause event, int player)
{
    const std::vector<Cause>& sequence = m_design->requiredMoveSequence;
    const int length = static_cast<int>(sequence.size());
    // the ability needs no sequence of actions, or it has begun as often as it may in this match
    if (index >= length) return;
    // A wrong action ends the attempt, but may be the first of a new one. In the sequence BLOCK,
    // TAP, SWIPE with two actions done, a BLOCK sets `index` to 1 and a TAP sets it to 0. The
    // return above also keeps front() from being called on an empty sequence.
    if (!Matches(sequence[static_cast<size_t>(index)], event))
        index = event == sequence.front() ? 1 : 0;
    else if (++index == length)
        Complete(event, player);
}

void AdvanceAbility::Complete(Cause event, int player)
{
    const ControlsScript* mine = KRN::GetControlsScript(player);
    const ControlsScript* theirs = KRN::GetControlsScript(player == 1 ? 2 : 1);
    // Conditions can't be checked without both fighters, so the sequence has to be done again from
    // its start.
    if (!mine || !theirs) {
        index = 0;
        return;
    }
    // A maximum of 0 means that there is no limit.
    const bool isLimited = m_design->MaxStackCount != 0;
    if (isLimited && m_design->useStackForEntireMatch) {
        // The ability has begun as often as it may in this match. `index` stays at the end, so that no further action
        // counts, until a hit on the fighter resets it.
        if (TempMaxStackCount >= m_design->MaxStackCount) return;
        ++TempMaxStackCount;
    }
    // Set back before the conditions are checked, so that the sequence starts anew whether or not
    // the ability begins.
    index = 0;
    // Partners outside the ring complete sequences, too, but only the ability whose character is
    // now fighting goes on to the trigger check.
    if (MayBegin(event, *mine, *theirs) && mine->m_CharacterDetailsRef == a_charRef) CheckForAbilityTrigger(player);
}

bool AdvanceAbility::MayBegin(Cause event, const ControlsScript& mine, const ControlsScript& theirs) const
{
    const AdvanceAbilityData& design = *m_design;
    // abilities of this category have one condition only: the fight belongs to the show for which they were made
    if (m_eAbilityType == eAbilityCategoryType::INCREASE_DAMAGE_IN_EVENT) return IsInItsShow();
    // The other sort of limit concerns stacks that run at the same time. With a maximum of 3, a
    // fighter with three running stacks of this kind gets no more until one ends.
    if (design.MaxStackCount != 0 && !design.useStackForEntireMatch &&
        CountStacks(*mine.m_CharacterDetailsRef, m_eAbility) >= design.MaxStackCount)
        return false;
    // The list of opponents counts only if the design asks for it; an empty list then rules out
    // everybody.
    if (design.m_UseOpponentList && !Contains(design.m_AdvOppCharactersList, theirs.m_CharacterDetailsRef->m_eNames))
        return false;
    const bool isSignature = event == Cause::INIT_SIGNATURE || event == Cause::SIGNATURE_SUCCESS;
    // Only the action that completes the sequence matters here. If it isn't a signature, the list
    // of buttons has no effect.
    if (design.m_UseSigMoveList && isSignature) {
        const Ptr<Card> card = mine.GetCurrentCard();
        // The button comes from the current card, so without a card or a button the condition
        // can't be met.
        if (!card || card->m_myButton == eMyButton::NONE || !Contains(design.m_AdvSigMoveButtonList, card->m_myButton))
            return false;
    }
    return SuitsHealth(&mine, &theirs);
}

// Both fighters must fit their own limits. If all four limits are 0, the result is true even with
// two null fighters.
bool AdvanceAbility::SuitsHealth(const ControlsScript* mine, const ControlsScript* theirs) const
{
    return IsWithin(theirs, m_design->OppHealthLowLevelInPerc, m_design->OppHealthHighLevelInPerc) &&
           IsWithin(mine, m_design->PlayerHealthLowLevelInPerc, m_design->PlayerHealthHighLevelInPerc);
}

void AdvanceAbility::Describe(Fields& f)
{
    AbilityBase::Describe(f);
    MEMBERS(f, m_Param1Min, m_Param1Max, m_ParamPassive, index, m_isFirst);
    // The design belongs to the character's record and not to the ability, so the pointer is
    // listed apart from the ability's own values.
    SKIPPED(f, m_design);
}
