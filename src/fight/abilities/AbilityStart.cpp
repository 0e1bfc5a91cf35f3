// How an ability begins: what may prevent it, what it starts, and who is notified.
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AbilityModifierRules.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/AbilityVFXManager.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/engine/KRN.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/teams/TagManager.h"
#include "fight/texts/AbilityTexts.h"

#include <algorithm>

namespace {

using Category = eAbilityCategoryType;
using Kind = eCharacterAbility;

// Which abilities count is decided by the member function passed in, so buffs and debuffs are
// counted in the same way. Empty entries in the list and abilities that aren't active are left
// out.
int CountActive(const CharacterDetails& character, bool (AbilityBase::*isOfKind)() const)
{
    return static_cast<int>(
        std::ranges::count_if(CharacterAbilities::GetAllAbilities(character), [&](const Ptr<AbilityBase>& ability) {
            return ability && ability->IsActive() && ((*ability).*isOfKind)();
        }));
}

}

// Any number other than 1 gives player 2, so callers must pass 1 or 2.
ControlsScript& AbilityBase::FighterOf(int player)
{
    return player == 1 ? *KRN::p1ControlsScript : *KRN::p2ControlsScript;
}

void AbilityBase::LightUp() { AbilityEvents::OnPassiveGlowConditionsMet(true, this, false, false, 1.0f); }
void AbilityBase::FlashFor(float seconds)
{
    AbilityEvents::OnPassiveGlowConditionsMet(true, this, true, true, seconds);
}
// Raises the same event as LightUp and FlashFor. FlashFor gives its caller's time in the last
// place, while this passes -1 there and no flash flag.
void AbilityBase::StayLit() { AbilityEvents::OnPassiveGlowConditionsMet(true, this, true, false, -1.0f); }

void AbilityBase::Glow()
{
    if (isPassive) LightUp();
}

// Skips none of the checks in StartAbility. It only sets the player first, because the events, the
// team lookup and the choice of fighters during the start depend on whom the ability belongs to.
void AbilityBase::StartAbilityForced(int player)
{
    m_PlayerNum = player;
    StartAbility();
}

// Works in a fixed order: reasons against the start, then the duration, then the stack, then
// reflection, and only after that notices, triggers and effects. A return on the way leaves out
// everything below it, so a new step has to stand after each check that should be able to prevent
// it.
void AbilityBase::StartAbility()
{
    m_IntervalMultipler = 0;
    // Stands before the checks, so attempts that are prevented further down are passed to the
    // tracker too.
    Owner().AddToAbilityTracker(m_eAbility);
    // These checks judge the ability as it is before a random kind is drawn, and a refusal here
    // makes no draw.
    if (IsPreventedByPeacemaker() || IsPreventedForPassives() || isRemoved) return;
    if (m_eAbilityType == Category::AUTO_TAG && !TagManager::IsTagFight()) return;
    // The order matters: the kind must be settled before the modifiers are compared with it.
    // Evaluation ends at the first refusal, so the later calls, some of which change fields, don't
    // run then.
    if (!DrawRandomKind() || !BeginsAsPassive() || IsPreventedByModifiers() || IsBannedByOpponent()) return;
    // A resisted ability gives up its drawn kind. A stolen copy is also marked for removal unless
    // it is exempt, and a mark set earlier stays.
    if (IsResisted()) {
        forceRemove |= isStolenAbility && !isStolenAbilityNotToRemove;
        ResetRandomVariables();
        return;
    }
    // Has to come before AddStack, which reads Duration() once to set the time of the new stack.
    ApplyDurationReducers();
    if (IsCancelledByTalent()) return;

    if (IsWithoutEnd()) {
        m_IsActive = true;
    } else {
        // A start always begins again with a single stack: with three timers left over, one new
        // timer remains. ReStartAbility is the way to add to them.
        m_ActiveTimers.clear();
        AddStack();
    }
    // Comes after this ability has been marked active, so that an ability that reflects debuffs
    // can already work during its own start.
    SendBackOpponentsDebuffs();
    if (LetOpponentReflect()) return;
    if (m_eAbility == Kind::TAG_IN_BUFFS_GAIN) CopyPartnersBuffs();
    // The mark may be left from an earlier start that was prevented or reflected. Without clearing
    // it, ReStartAbility would go on skipping the stun.
    if (m_eAbility == Kind::STUN) isDisabled = false;
    RestartOpponentsBlockAbility();
    for (int player : {1, 2})
        if (IComputerOpponent* ai = IComputerOpponent::Of(player)) ai->SetAbilityMovePref(m_PlayerNum, m_eAbilityType);

    Announce();
    TriggerOthers();
    ApplyStartEffects();
    StartTalents();
    AbilityEffectOnStart(false);
    // Asks again whether the ability is active, because the triggers and effects above run other
    // code that may have stopped it.
    if (IsStun() && IsActive()) StunOpponent(Duration(), true);
    Log(true);
}

// Adds a stack to an ability that has begun already. It keeps the timers that are left, and
// neither repeats the checks of StartAbility nor draws a new kind.
void AbilityBase::ReStartAbility()
{
    AddStack();
    // Must follow AddStack, so that abilities waiting for a number of stacks see the new one
    // counted.
    CheckAbilityStacks();
    ShowNotice();
    AbilityEvents::OnActiveAbilityUpdateEvent(m_PlayerNum, this);
    AbilityEffectOnStart(false);
    if (IsStun() && !isDisabled) StunOpponent(m_duration, false);
}

// --- Reasons that keep the ability from beginning

/// Whether the opponent's peacemaker ability stops this one: it keeps the fighter from having more buffs, or more
/// debuffs, than the opponent.
bool AbilityBase::IsPreventedByPeacemaker()
{
    const CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    if (!HasRunning(theirs, Category::PEACEMAKER)) return false;
    const CharacterDetails& mine = *Owner().m_CharacterDetailsRef;
    const auto hasAsMany = [&](bool (AbilityBase::*isOfKind)() const) {
        // Equal numbers prevent the start too, because this ability isn't counted yet. With two
        // buffs on each side, a third would put this fighter ahead, so it is refused; with two
        // against three it may begin. At zero against zero even the first is refused.
        return CountActive(theirs, isOfKind) <= CountActive(mine, isOfKind);
    };
    if (GetIsBuff() && hasAsMany(&AbilityBase::GetIsBuff)) return true;
    if (!GetIsDeBuff() || !hasAsMany(&AbilityBase::GetIsDeBuff)) return false;
    // ReStartAbility doesn't repeat this check, so the mark keeps it from stunning later.
    isDisabled |= m_eAbility == Kind::STUN || m_eAbility == Kind::STUN_LOW_HEALTH;
    return true;
}

// One of the four marks is enough to count as passive here, but power abilities and those with
// m_IsSigMoveAbility are exempt whatever their marks.
bool AbilityBase::IsPreventedForPassives() const
{
    const bool isOfThem =
        isPassive || m_IsDefaultPassiveAbility || m_isEndlessAbility || m_eTriggerType == eAbilityTriggerType::PASSIVE;
    if (!isOfThem || isPowerAbility || m_IsSigMoveAbility) return false;
    const CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    return HasRunning(theirs, Category::STOP_PASSIVE) || HasRunning(theirs, Category::PASSIVE_STEAL);
}

// Both the kind and the category must be set after the draw. If one is NONE, the variables are
// reset, so that nothing of the failed draw stays behind.
bool AbilityBase::DrawRandomKind()
{
    SetRandomVariables();
    if (m_eAbility != Kind::NONE && m_eAbilityType != Category::NONE) return true;
    ResetRandomVariables();
    return false;
}

/// Prepares an AdvanceAbility that doesn't wait for actions of the fighters, but is passive: it runs without an end.
/// Returns false if it may not begin, because the character has no overdrive. Does nothing for all other abilities, and
/// returns true.
bool AbilityBase::BeginsAsPassive()
{
    if (!m_bIsAdvanceAbility || m_eTriggerType != eAbilityTriggerType::PASSIVE || m_isManagerAbility ||
        m_isDynamicAbility)
        return true;
    m_durationLerped = 0.0f;
    isPassive = m_isEndlessAbility = true;
    return Owner().m_CharacterDetailsRef->m_OverDriveLevel >= 1;
}

bool AbilityBase::IsPreventedByModifiers()
{
    // Only modifiers for this very kind that are meant to be checked at the start are asked, and
    // the first one that refuses ends the search. The stack limit below is then not raised.
    for (AbilityModifier& modifier : AbilityModifierList)
        if (modifier.AbilityType == m_eAbility && modifier.CheckAtStartOfAbility &&
            AbilityModifierRules::KeepsFromStart(modifier, *this))
            return true;
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(this);
        advance && advance->Design().useStackForEntireMatch && advance->Design().MaxStackCount >= 1)
        ++TempMaxStackCount;
    return false;
}

bool AbilityBase::IsBannedByOpponent() const
{
    bool isBanned = false;
    // Compares the object itself, not its kind, so another ability of the same kind may still
    // begin.
    ForEachRunning(*Opponent().m_CharacterDetailsRef, Category::RANDOM_NO_oBUFF,
                   [&](const AbilityBase& ability) { isBanned |= ability.randomAbilityRef.Get() == this; });
    return isBanned;
}

/// Shortens this ability if the opponent has an ability that reduces durations; if there are several, the last one
/// counts.
void AbilityBase::ApplyDurationReducers()
{
    if (!IsTimed() || m_duration <= 0.0f) return;
    const auto take = [&](Category category) {
        const auto use = [&](const AbilityBase& reducer) {
            // Each later reducer replaces the value of the one before; they aren't multiplied.
            // Reducers with 0.5, 0.3 and 0 give 0.3, because a parameter of zero or less changes
            // nothing.
            if (reducer.m_AbilityParam1Lerped > 0.0f) m_durationModifer = reducer.m_AbilityParam1Lerped;
        };
        ForEachRunning(*Opponent().m_CharacterDetailsRef, category, use, true);
    };
    if (GetIsBuff()) take(Category::REDUCE_oBUFF_DURATION);
    if (GetIsDeBuff()) take(Category::REDUCE_DEBUFF_DURATION);
}

bool AbilityBase::IsCancelledByTalent() const
{
    if (m_eAbility != Kind::HEALTH_BLEED && m_eAbility != Kind::HEALTH_STEAL && m_eAbility != Kind::POISON &&
        m_eAbility != Kind::HEALTH_BLEED_ON_CRIT)
        return false;
    constexpr auto talent = eTalentType::CANCEL_BLEED_POISON_STEAL_EFFECTS;
    // The talent belongs to the fighter who would suffer the effect, not to the owner of this
    // ability.
    const int defender = Opponent().playerNum;
    if (!Talents::IsSeated(defender)) return false;
    // A chance of 25 cancels at a draw of 25 but not at 25.1. The number is drawn only for the
    // four kinds above and only with a seated defender; drawing it in other cases would shift the
    // later random numbers of a recorded fight.
    if (Det::Rng().Range(1.0f, 100.0f) > Talents::Chance(defender, talent)) return false;
    Talents::ShowNotice(defender, talent, eTalentNotification::TALENT_CANCEL_BLEED_POISON_EFFECTS);
    return true;
}

// --- Copies for other fighters

/// If the fighter has an ability that reflects debuffs, turns the opponent's passive debuffs round: they stop weakening
/// this fighter, and weaken the opponent instead.
void AbilityBase::SendBackOpponentsDebuffs()
{
    ControlsScript &mine = Owner(), &theirs = Opponent();
    AbilityBase* reflector = FindRunning(*mine.m_CharacterDetailsRef, Category::REFLECT_ALL_DEBUFFS);
    if (!reflector) return;
    // Two reflectors put each other out of action. The flags are cleared directly, without going
    // through StopAbility.
    if (AbilityBase* other = FindRunning(*theirs.m_CharacterDetailsRef, Category::REFLECT_ALL_DEBUFFS))
        reflector->m_IsActive = other->m_IsActive = false;
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*theirs.m_CharacterDetailsRef)) {
        // Only passive debuffs that are running are turned round here. Those with a time are dealt
        // with in LetOpponentReflect, at the moment they begin.
        if (!ability->isPassive || !ability->IsActive() || !ability->GetIsDeBuff()) continue;
        // Stopped before its copy begins, so that the debuff doesn't work on both fighters at
        // once. The copy goes through StartAbility and can be refused there like any other.
        ability->StopAbility(true);
        CreateStolenAbility(*ability, mine)->StartAbility();
    }
}

/// Lets an ability of the opponent that reflects debuffs keep this one from beginning. The debuff may then run against
/// its own fighter. Returns whether the opponent has such an ability.
bool AbilityBase::LetOpponentReflect()
{
    ControlsScript &mine = Owner(), &theirs = Opponent();
    if (!HasRunning(*theirs.m_CharacterDetailsRef, Category::REFLECT_ALL_DEBUFFS)) return false;
    if (HasRunning(*mine.m_CharacterDetailsRef, Category::REFLECT_ALL_DEBUFFS)) return true;
    if (!GetIsDeBuff() || !IsTimed() || m_duration <= 0.0f) return false;
    const bool isBusy = std::ranges::any_of(
        CharacterAbilities::GetAllAbilities(*theirs.m_CharacterDetailsRef), [](const Ptr<AbilityBase>& ability) {
            return ability->IsActive() && (ability->m_eTriggerType == eAbilityTriggerType::LOW_HEALTH ||
                                           ability->m_eTriggerType == eAbilityTriggerType::FULL_ENERGY);
        });
    if (isBusy) return true;
    // StartAbility has already given this ability a stack, so it has to be stopped before the copy
    // begins for the other fighter.
    StopAbility(true);
    isDisabled |= m_eAbility == Kind::STUN;
    // The copy isn't reflected a second time: this fighter was found above to have no reflector,
    // so the same check in the copy's start returns false at once.
    CreateStolenAbility(*this, theirs)->StartAbility();
    return true;
}

/// Takes over the buffs that the partner had when leaving the ring.
void AbilityBase::CopyPartnersBuffs()
{
    ControlsScript& mine = Owner();
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(m_PlayerNum);
    // Without a team there is no partner, and nothing is copied.
    const Ptr<CharacterDetails> partner = team ? team->GetPlayerDetails(team->m_playerIndexTaggedOut) : nullptr;
    if (!partner) return;
    const Abilities present = CharacterAbilities::GetAllAbilities(*mine.m_CharacterDetailsRef);
    for (const Ptr<AbilityBase>& buff : partner->m_ActiveBuffsOnTagOut) {
        const auto isSame = [&](const Ptr<AbilityBase>& ability) { return ability->m_eAbility == buff->m_eAbility; };
        if (buff->isPassive && std::ranges::any_of(present, isSame)) return;
        CreateStolenAbility(*buff, mine)->StartAbility();
    }
}

// --- Notifications

void AbilityBase::RestartOpponentsBlockAbility()
{
    // A start of this ability makes the opponent's blocker draw anew, except for the category and
    // the two kinds listed here. The parameters are reset before the reroll, not after it.
    const Ptr<AbilityBase> blocker = Opponent().m_CharacterDetailsRef->m_BlockerAbility;
    if (!blocker || m_eAbilityType == Category::DISABLE_OPP_ABILITIES_DYNAMIC ||
        m_eAbility == Kind::ENERGY_GAIN_TAUNT || m_eAbility == Kind::STUN_LOW_HEALTH)
        return;
    blocker->ResetBlockerAbilityParameters(false);
    blocker->BlockerAbilityReroll();
}

void AbilityBase::ShowNotice()
{
    // The notice doesn't outlast the ability: if notificationSeconds were 3 and 1.5 seconds were
    // left, it would show for 1.5. An ability without an end has no timer to compare with and gets
    // the full time.
    NoticeEvents::OnUpdateAbilityEvent(GetAbilityPlayer(m_eAbilityType, m_PlayerNum),
                                       a_charRef ? a_charRef->m_eNames : eCharacterNames{-1}, this,
                                       IsWithoutEnd() ? notificationSeconds : std::min(Timer(), notificationSeconds));
}

void AbilityBase::Announce()
{
    ShowNotice();
    AbilityEvents::OnAbilityInitEvent(m_PlayerNum, this);
    // Both fighters are told, whoever owns the ability, so that they follow the same pin rule.
    if (IsPinRule())
        for (int player : {1, 2}) FighterOf(player).SetPinAbilityVariables(m_eAbilityType);
}

void AbilityBase::Log(bool isStart) const
{
    using Modifier = GameplayDebugLogger::eLogsModifierType;
    // When steps of the fight are simulated again, their entries would otherwise be logged again.
    if (!GameplayDebugLogger::isOn || DeterminismMode::IsResimulating()) return;
    const ControlsScript& owner = Owner();
    GameplayDebugLogger::AddCombatEntry(
        owner.GetCurrentRoundTime(), m_PlayerNum, GameplayDebugLogger::eLogsType::Ability,
        GameTexts::GetGameplayAbilityName(*this), isStart ? Modifier::Trigger : Modifier::Stop,
        *owner.m_CharacterDetailsRef, owner.m_healthManager->m_CurrentHealth, 0.0f);
}

// Goes by the category, not the kind. A new pin category must be added here, or Announce won't
// pass it to the fighters.
bool AbilityBase::IsPinRule() const
{
    return m_eAbilityType == Category::PIN_EARLY || m_eAbilityType == Category::PIN_2_LAST_CHANCE ||
           m_eAbilityType == Category::PIN_NO_LAST_CHANCE || m_eAbilityType == Category::NO_PIN;
}

/// Triggers the fighter's abilities that wait until another one has begun.
void AbilityBase::TriggerOthers()
{
    if (m_eAbility == Kind::ENERGY_GAIN_TAUNT || m_eAbility == Kind::HEALTH_REGEN_SIGNATURE ||
        m_eAbility == Kind::STUN_LOW_HEALTH || m_eTriggerType == eAbilityTriggerType::PASSIVE)
        return;
    // Abilities waiting for any start come first, then those waiting for a buff or a debuff. One
    // that counts as both triggers only the buff group. Triggered abilities that begin through
    // StartAbility get here themselves, so starts can form a chain.
    Owner().TriggerAbilities(eAbilityTriggerType::ABILITY_ALL);
    if (GetIsBuff())
        Owner().TriggerAbilities(eAbilityTriggerType::ABILITY_BUFF);
    else if (GetIsDeBuff())
        Owner().TriggerAbilities(eAbilityTriggerType::ABILITY_DEBUFF);
}

// The number is that of the fighter who caused the stun. Only player 2 is handled, and only if a
// computer controls that fighter.
void AbilityBase::OnOpponentStunned(int player)
{
    if (player != 2) return;
    if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->TakeDecisionForOpponentStun();
}

// --- Immediate effects

void AbilityBase::StunOpponent(float seconds, bool isFirst)
{
    ControlsScript& target = Opponent();
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(this)) {
        // Leaves before the stun is set and before the computer is told, so neither happens for
        // such an ability. The same goes for a class stun whose colors don't match the target's.
        if (m_eAbility == Kind::STUN && FindModifier(eAbilityModifierTypes::AFFECT_DURATION_PER_TICK_INTERVAL)) return;
        if (m_eAbility == Kind::STUN_OPP_CLASS &&
            advance->Design().m_OpponentColors != target.m_CharacterDetailsRef->m_characterColors)
            return;
    }
    // The first matching case decides, so this one wins even for an ability with
    // m_IsSigMoveAbility. On a restart isFirst is false, and the same kind takes one of the other
    // two ways.
    if (isFirst && m_PlayerNum == 1 && m_eAbility == Kind::STUN_LOW_HEALTH)
        target.SetStunStateStunAnim(seconds);
    else if (m_IsSigMoveAbility)
        target.StartStunAfterOpponentReaction(seconds);
    else
        target.SetStunAfterDelay(seconds);
    OnOpponentStunned(m_PlayerNum);
}

void AbilityBase::AbilityEffectOnStart(bool onTrigger)
{
    // With this modifier the calls from StartAbility and ReStartAbility do nothing; the effect
    // waits for a call with onTrigger set.
    if (!onTrigger && FindModifier(eAbilityModifierTypes::RETRIGGER_START_ONLY_ABILITY)) return;
    // BurstHealth is asked only if the category isn't one of energy. The visual effect below is
    // shown in either case.
    if (BurstEnergy() || BurstHealth()) Glow();
    AbilityVFXManager::Current().ShowStart(Owner(), m_eAbilityType);
}

/// Gives energy at once; returns false if the ability doesn't do that. The parameter is a part of the fighter's full
/// energy. Only where energy is stolen from the opponent, the opponent loses the parameter itself, as a number of
/// points.
bool AbilityBase::BurstEnergy()
{
    const bool isSteal = m_eAbilityType == Category::BURST_ENERGY_STEAL;
    const bool isTemporary = m_eAbilityType == Category::TEMPORARY_ENERGY;
    if (!isSteal && !isTemporary && m_eAbilityType != Category::BURST_ENERGY) return false;
    EnergySystem *mine = Owner().MyEnergySystem(), *theirs = Opponent().MyEnergySystem();
    if (mine) mine->IncrementEnergyVal(Param1() * mine->m_maxEnergy, true);
    // Takes back over the duration what was just given at once. With a parameter of 0.2 and a
    // maximum of 100, the fighter gains 20 points and then gradually loses 20.
    if (mine && isTemporary) mine->StartGradualEnergyChange(-Param1() * mine->m_maxEnergy, Duration());
    if (theirs && isSteal) theirs->IncrementEnergyVal(-Param1(), false);
    return true;
}

// The result says whether the category is one of these, not whether health changed: a heal at full
// health still returns true, and a passive ability still lights up.
bool AbilityBase::BurstHealth()
{
    constexpr float shownAfterSeconds = 0.1f;
    constexpr float asGoodAsFull = 0.001f;
    ControlsScript& owner = Owner();
    HealthManager &mine = *owner.m_healthManager, &theirs = *Opponent().m_healthManager;
    const bool isSteal = m_eAbilityType == Category::BURST_HEALTH_STEAL;
    const bool isTemporary = m_eAbilityType == Category::TEMPORARY_HEALTH;
    const bool heals = isSteal || isTemporary || m_eAbilityType == Category::BURST_HEAL;
    const bool hurts = isSteal || m_eAbilityType == Category::BURST_BLEED;
    const bool hurtsOwner = m_eAbilityType == Category::SELF_BURST_BLEED;

    if (hurts) theirs.ApplyDirectDamage(theirs.m_FullHealth * Param1());
    if (hurtsOwner) mine.ApplyDirectDamage(mine.m_FullHealth * Param1());
    if (heals) {
        const float missing = 1.0f - mine.FactorHealth();
        // The heal can't exceed what is missing: a parameter of 0.3 at 0.9 of full health gives
        // 0.1. A gap under 0.001 counts as none, so that a rounding remainder doesn't set off a
        // heal.
        const float healed = std::min(Param1(), missing < asGoodAsFull ? 0.0f : missing);
        if (healed > 0.0f && healed < 1.0f) {
            const float amount = theirs.m_FullHealth * std::min(Param1(), 1.0f - healed);
            // Healing is damage with a negative sign, so it takes the same way through the health
            // manager as the hits above.
            mine.ApplyDirectDamage(-amount, true, shownAfterSeconds);
            if (isTemporary) owner.StartGradualHealthChange(healed, Duration());
        }
    }
    return heals || hurts || hurtsOwner;
}
