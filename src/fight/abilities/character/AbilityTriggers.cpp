// Passes the events of a fight to the abilities that wait for them. Both fighters' characters get each event; an
// ability reacts to its own fighter's success or to the opponent's. The order of the abilities matters, since each
// draws a random number for its chance.
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/AbilityEvents.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Abilities = CharacterDetails::Abilities;
using Trigger = eAbilityTriggerType;
using Category = eAbilityCategoryType;

constexpr float noDuration = -1.0f;

struct FightEvent
{
    int playerNum = 0;
    Trigger type = Trigger::NONE;
    bool oppSuccess = false;
    float duration = noDuration;
    bool atReverseWindow = false;
    eCharacterAbility stackType = eCharacterAbility::NONE;
    int stacks = 0;
};

/// What ends if a condition doesn't hold: only this ability's attempt, or also those of all abilities after it.
enum class Verdict
{
    Go,
    Skip,
    Stop
};

bool AbilitiesRest() { return KRN::MyLevelManager && KRN::MyLevelManager->TransitionToOutro; }

// --- Reversals

/// Whether the ability prevents the opponent's reversal, and so begins at the moment when a reversal would be possible.
bool IsForReverseWindow(Trigger trigger, Category category)
{
    if (category < Category::NO_REVERSE_ALL || category > Category::NO_REVERSE_SIGNATURE) return false;
    const bool all = category == Category::NO_REVERSE_ALL;
    switch (trigger) {
    case Trigger::INIT_ALL:
        return true;
    case Trigger::INIT_CHARGE:
        return all || category == Category::NO_REVERSE_CHARGE;
    case Trigger::INIT_SHARED_SP:
        return all || category == Category::NO_REVERSE_SPECIAL;
    case Trigger::INIT_SIGNATURE:
    case Trigger::INIT_SUPER:
        return all || category == Category::NO_REVERSE_SIGNATURE;
    default:
        return false;
    }
}

void TryToBegin(AbilityBase& ability, int playerNum, float duration)
{
    if (duration != noDuration) ability.SetDuration(duration);
    ability.CheckForAbilityTrigger(playerNum);
}

void TryAtEvent(AbilityBase& ability, const FightEvent& event)
{
    const bool isForWindow = IsForReverseWindow(ability.m_eTriggerType, ability.m_eAbilityType);
    const bool isMeant = isForWindow ? event.atReverseWindow && !event.oppSuccess && !ability.m_triggerOnOppSuccess
                                     : !event.atReverseWindow && ability.m_triggerOnOppSuccess == event.oppSuccess;
    if (isMeant) TryToBegin(ability, event.playerNum, event.duration);
}

// --- Conditions of a design

bool HasStacksLeft(const AbilityBase& ability, const AdvanceAbilityData& design, int playerNum)
{
    if (design.MaxStackCount == 0) return !design.useStackForEntireMatch;
    if (design.useStackForEntireMatch) return ability.TempMaxStackCount < design.MaxStackCount;
    const ControlsScript* own = KRN::GetControlsScript(playerNum);
    return !own || CountStacks(*own->m_CharacterDetailsRef, ability.m_eAbility) < design.MaxStackCount;
}

/// Whether the fighter plays one of the signatures that the ability's design names.
bool IsListedSignature(const AdvanceAbilityData& design, int playerNum)
{
    const ControlsScript* fighter = KRN::GetControlsScript(playerNum);
    const Ptr<Card> card = fighter ? fighter->GetCurrentCard() : nullptr;
    return card && card->m_myButton != eMyButton::NONE && Contains(design.m_AdvSigMoveButtonList, card->m_myButton);
}

Verdict CheckDesign(const AbilityBase& ability, FightEvent& event)
{
    if (!ability.m_bIsAdvanceAbility) return Verdict::Go;
    const auto& advance = static_cast<const AdvanceAbility&>(ability);
    const AdvanceAbilityData& design = advance.Design();
    const ControlsScript* own = KRN::GetControlsScript(event.playerNum);
    const ControlsScript* other = KRN::GetControlsScript(3 - event.playerNum);
    if (!HasStacksLeft(ability, design, event.playerNum)) return Verdict::Stop;
    if (design.m_UseOpponentList && !design.m_AdvOppCharactersList.empty() &&
        !(other && Contains(design.m_AdvOppCharactersList, other->m_CharacterDetailsRef->m_eNames)))
        return Verdict::Stop;
    const bool isSignature = event.type == Trigger::INIT_SIGNATURE || event.type == Trigger::SIGNATURE_SUCCESS;
    if (design.m_UseSigMoveList && isSignature && !design.m_AdvSigMoveButtonList.empty()) {
        if (!IsListedSignature(design, event.playerNum)) return Verdict::Skip;
        event.duration = ability.Duration();
    }
    if (!design.m_AbilityShowList.empty() && !advance.IsInItsShow()) return Verdict::Stop;
    return advance.SuitsHealth(own, other) ? Verdict::Go : Verdict::Stop;
}

// --- One ability

/// Repeats the ability's immediate effect if the ability does so at this event. Returns whether it did.
bool RepeatsItsStart(AbilityBase& ability, const FightEvent& event)
{
    const AbilityModifier* modifier =
        ability.IsActive() ? ability.FindModifier(eAbilityModifierTypes::RETRIGGER_START_ONLY_ABILITY) : nullptr;
    if (!modifier) return false;
    const auto value = [&](eModifierAttribute attribute, float otherwise) {
        return static_cast<int>(modifier->ValueOf(attribute).value_or(otherwise));
    };
    const bool isOfPlayer = event.playerNum == value(eModifierAttribute::PLAYER_TYPE, 1.0f);
    if (value(eModifierAttribute::TRIGGER_TYPE, -1.0f) != static_cast<int>(event.type) ||
        isOfPlayer == event.oppSuccess)
        return false;
    ability.AbilityEffectOnStart(true);
    return true;
}

bool ReactsTo(const AbilityBase& ability, const FightEvent& event)
{
    if (ability.m_eTriggerType != event.type || event.type == Trigger::NONE || event.type == Trigger::MAX ||
        event.type == Trigger::SPECIFIC_MOVE)
        return false;
    return event.type != Trigger::STACKS ||
           (ability.m_StackType == event.stackType && event.stacks >= ability.m_StackCount);
}

/// How often the ability may try to begin. -1 if it may not: there are too few stacks, or the random draw for using
/// them up has failed.
int CountTries(const AbilityBase& ability, int playerNum)
{
    constexpr int mostStacks = 10;
    const auto consume = [&] {
        return CharacterAbilities::ConsumeAbilityStacks(ability.m_StackType, ability.m_StackCount, playerNum);
    };
    if (ability.m_eTriggerType == Trigger::STACKS && !consume()) return -1;
    int tries = ability.m_TriggerAbilityCount;
    if (!ability.m_ConsumeStacks) return tries;
    if (Det::Rng().Range(0.0f, 100.0f) > ability.Probability() + ability.pityValue || !consume()) return -1;
    for (int used = ability.m_StackCount; used > 0 && used < mostStacks && consume(); used += ability.m_StackCount)
        tries += ability.m_TriggerAbilityCount;
    return tries;
}

void FeedPower(AbilityBase& ability, const FightEvent& event)
{
    const auto wanted = event.oppSuccess ? eAbilityPowerTriggerType::oppTRIGGER : eAbilityPowerTriggerType::TRIGGER;
    if (ability.isPowerAbility && event.type != Trigger::NONE &&
        ability.m_eAbilityPowerSpecificTriggerType == event.type && ability.m_eAbilityPowerTriggerType == wanted)
        ability.updatePowerTrigger();
}

Verdict CheckEvent(AbilityBase& ability, FightEvent& event)
{
    if (RepeatsItsStart(ability, event) || ability.m_IsSigMoveAbility) return Verdict::Skip;
    if (ReactsTo(ability, event)) {
        if (const Verdict verdict = CheckDesign(ability, event); verdict != Verdict::Go) return verdict;
        const int tries = CountTries(ability, event.playerNum);
        if (tries < 0) return Verdict::Stop;
        for (int i = 0; i < tries; ++i) TryAtEvent(ability, event);
    }
    FeedPower(ability, event);
    return Verdict::Go;
}

// --- Quests

/// Whether the action is reported to quests here. Strikes aren't, since they are reported when they land.
bool CountsForQuests(Trigger type)
{
    constexpr Trigger counted[] = {Trigger::BLOCK_SUCCESS, Trigger::PIN_BREAK,     Trigger::TAUNT_SUCCESS,
                                   Trigger::PARRY_SUCCESS, Trigger::DODGE_SUCCESS, Trigger::TAG_SUCCESS};
    return Contains(counted, type);
}

void OfferEventTo(const Abilities& abilities, FightEvent event)
{
    // A loop by index, since an ability that begins may add others to the list.
    for (size_t i = 0; i < abilities.size(); ++i)
        if (CheckEvent(*Ptr<AbilityBase>(abilities[i]), event) == Verdict::Stop) return;
}

// --- Signature moves

/// Returns the entry that connects the ability with this signature, the character's own or a stolen one; null if there
/// is none.
const SignatureMoveAbility* PlaceOf(const CharacterDetails& character, const AbilityBase& ability, eMyButton move,
                                    bool atStart)
{
    for (const SignatureMoveAbility* place : {&character.m_SigMoveAbility1, &character.m_SigMoveAbility2,
                                              &character.m_SigMoveAbility3, &character.m_StealSigMoveAbility})
        if (place->abilityMove == move && ability.m_SigMoveAbilityBtn == move &&
            place->abilityName == ability.m_eAbility && place->triggerAtStart == atStart)
            return place;
    return nullptr;
}

}

void CharacterAbilities::CheckForAbilityTriggers(CharacterDetails& character, int playerNum,
                                                 eAbilityTriggerType trigger, bool oppSuccess, float duration,
                                                 bool atReverseWindow, eCharacterAbility stackType, int stacks)
{
    // reported only when the move begins, not again when a reversal becomes possible
    if (!oppSuccess && !atReverseWindow) {
        AdvanceAbility::CaptureTrigger(trigger, playerNum);
        AssistAbilityManager::OnAction(trigger, playerNum);
    }
    if (GameManager::Mode() == eGameMode::TRAINING) return;
    const FightEvent event{playerNum, trigger, oppSuccess, duration, atReverseWindow, stackType, stacks};
    for (const Abilities* abilities : {&character.m_MyCharAdvAbilities, &character.m_MyCharAbilities})
        if (!AbilitiesRest()) OfferEventTo(*abilities, event);
    if (!oppSuccess && !AbilitiesRest()) { // counts the action itself, so only once, however many abilities react to it
        if (playerNum == 1) AbilityEvents::OnPowerStatsActionAbilityTrigger(trigger);
        if (KRN::IsLocal(playerNum) && CountsForQuests(trigger)) CharacterDetails::OnActionDone(character, trigger);
    }
    if (ControlsScript* fighter = KRN::GetControlsScript(playerNum))
        fighter->PlayAbilityVFXAtTrigger(trigger, playerNum);
}

void CharacterAbilities::CheckSignatureMoveAbilityTrigger(CharacterDetails& character, int playerNum, eMyButton move,
                                                          bool atStart, bool atReverseWindow, float duration)
{
    if (AbilitiesRest()) return;
    for (size_t i = 0; i < character.m_MyCharAbilities.size(); ++i) {
        AbilityBase& ability = *character.m_MyCharAbilities[i];
        if (!ability.m_IsSigMoveAbility || ability.m_eTriggerType != Trigger::SPECIFIC_MOVE) continue;
        const SignatureMoveAbility* place = PlaceOf(character, ability, move, atStart);
        const bool isStolen = place ? place == &character.m_StealSigMoveAbility
                                    : ability.isStolenAbility && ability.m_SigMoveAbilityBtn == move &&
                                          ability.m_TriggerSigMoveStart == atStart;
        if (!place && !isStolen) continue;
        if (!isStolen && place->b_overrideDuration) duration = ability.Duration();

        const bool isEnd = !atStart && !atReverseWindow;
        if (ability.m_eAbilityType != Category::NO_REVERSE_SIGNATURE) {
            if (!atReverseWindow) TryToBegin(ability, playerNum, duration);
        } else if (isEnd) {
            TryToBegin(ability, playerNum, noDuration);
        } else if (isStolen ? !atReverseWindow : atReverseWindow || !ability.IsActive()) {
            TryToBegin(ability, playerNum, duration);
        }
    }
}

// --- Before the first round

namespace {

/// A kind of ability that grows with the difficulty or with the number of the fight, and the mode in which it does so;
/// NONE: all modes.
struct PowerKinds
{
    eGameMode mode;
    eAbilityPowerTriggerType high;
};

bool GrowsIn(eAbilityPowerTriggerType type, eGameMode mode, std::initializer_list<PowerKinds> kinds)
{
    // in the enumeration, each LOW kind follows its HIGH kind
    return std::ranges::any_of(kinds, [&](const PowerKinds& kind) {
        const int place = static_cast<int>(type) - static_cast<int>(kind.high);
        return (kind.mode == eGameMode::NONE || kind.mode == mode) && (place == 0 || place == 1);
    });
}

}

void CharacterAbilities::CheckForPowerEpisodeIndex(CharacterDetails& character, eGameMode mode, int index)
{
    using enum eAbilityPowerTriggerType;
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities)
        if (ability->isPowerAbility && GrowsIn(ability->m_eAbilityPowerTriggerType, mode,
                                               {{eGameMode::NONE, EPISODE_DIFFICULTY_HIGH},
                                                {eGameMode::STORY_MODE, EPISODE_DIFFICULTY_STORY_HIGH},
                                                {eGameMode::PVE_EVENT, EPISODE_DIFFICULTY_EVENT_HIGH},
                                                {eGameMode::ALLIANCE_EVENT, EPISODE_DIFFICULTY_ALLIANCE_HIGH}}))
            ability->updatePowerDifficultyIndex(index);
}

void CharacterAbilities::CheckForPowerFightIndex(CharacterDetails& character, eGameMode mode, int index)
{
    using enum eAbilityPowerTriggerType;
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities)
        if (ability->isPowerAbility && GrowsIn(ability->m_eAbilityPowerTriggerType, mode,
                                               {{eGameMode::NONE, FIGHT_NUMBER_HIGH},
                                                {eGameMode::STORY_MODE, FIGHT_NUMBER_STORY_HIGH},
                                                {eGameMode::PVE_EVENT, FIGHT_NUMBER_EVENT_HIGH},
                                                {eGameMode::ALLIANCE_EVENT, FIGHT_NUMBER_ALLIANCE_HIGH}}))
            ability->updatePowerFights(index);
}
