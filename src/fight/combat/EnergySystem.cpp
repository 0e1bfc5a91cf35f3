/*
 * Raises and lowers one side's energy. Hits, blocks, dodges, taunts and the energy that comes by
 * itself go through `Change`, which refuses gains that the opponent's abilities forbid, scales the
 * value, clamps it and fires the triggers for full energy. The instant changes write `m_energy`
 * directly and skip the factors. `Tick` runs on fixed steps or on frames, applies abilities first,
 * and lets the energy fill by itself only if it found none. It also sets `exhaustionActive`, which
 * the methods for hits, blocks and dodges read until the next tick. The fighter is looked up anew
 * through `Fighter` rather than stored.
 */
#include "fight/combat/EnergySystem.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/AbilityEvents.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"
#include "roster/stats/InFight.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;

constexpr float almostFull = 0.85f; // with more than this part of the full energy, a fighter gains none by being hit

const GAMEPLAY_VARIABLES& Variables() { return GameVariables::Instance().GameplayVariables; }

// --- Event matches

using EventSide = EVENT_ENERGY::Side;

/// The energy rates of the running match; null if it has none of its own.
const EVENT_ENERGY* EventRates()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::EVENT_A) return &Variables().energyEventA;
    if (fight && fight->m_matchType == eMatchType::EVENT_B) return &Variables().energyEventB;
    return nullptr;
}

// Picks the side's table and reads the given factor at the opponent's present health, so the
// result can change during the fight. Outside event matches it is 1 and changes nothing. The
// opponent must already have a health manager, as that isn't checked here.
float EventFactor(const ControlsScript* fighter, bool isPlayers, EVENT_ENERGY::Range EventSide::* factor)
{
    const EVENT_ENERGY* event = EventRates();
    if (!event || !fighter) return 1.0f;
    const EventSide& side = isPlayers ? event->player : event->opponent;
    return (side.*factor).At(fighter->opControlsScript->m_healthManager->FactorHealth());
}

/// Returns the energy that a fighter gains in a second without doing anything. The tables have a rate of their own for
/// the time when the opponent has no health left.
float FillRate(bool isPlayers, const HealthManager& opponent)
{
    const GAMEPLAY_VARIABLES& v = Variables();
    // At zero health the opponent is still there to be finished, and this case has to be told
    // apart before the table is read by health.
    const bool isLastChance = opponent.m_CurrentHealth <= 0.0f;
    if (const EVENT_ENERGY* event = EventRates()) {
        const EventSide& side = isPlayers ? event->player : event->opponent;
        return isLastChance ? side.fillRateFinishHim : side.fillRate.At(opponent.FactorHealth());
    }
    if (isPlayers) return isLastChance ? v.m_fillRatePlayerFinishHim : v.m_fillRatePlayer;
    return isLastChance ? v.m_fillRateOppFinishHim : v.m_fillRateOpponent;
}

/// Returns the seconds over which the ability's effect on energy is spread. For a passive gain that lasts for the whole
/// fight, this is 1: the fighter gets the full amount every second.
float SecondsOf(const AbilityBase& ability)
{
    // The order matters: an ability's own duration wins over both fixed values, even if the
    // ability is passive and persistent.
    if (ability.Duration() > 0.0f) return ability.Duration();
    const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability);
    const bool lasts = ability.m_eAbilityType == Category::ENERGY_GAIN && ability.isPassive && advance &&
                       advance->Design().m_PassivePersistence;
    return lasts ? 1.0f : AbilityBase::passiveSeconds;
}

/// The value's position between `from` and `to`, from 0 to 1.
float PartOfWay(float value, float from, float to)
{
    // Also works if `to` is below `from`, since both differences then change sign: -0.3 between
    // -0.1 and -0.5 gives 0.5. Equal ends would divide by zero and count as the start.
    return from == to ? 0.0f : std::clamp((value - from) / (to - from), 0.0f, 1.0f);
}

/// Energy that is gained or lost bit by bit.
struct EnergyChange : StepRoutine
{
    Ref<EnergySystem> energy;
    float amount = 0.0f; // energy that each tick adds; below 0: takes away
    int timesLeft = 0;
    float betweenSeconds = 0.0f;
    bool isOfTalent = false;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        // A talent's change stops early once the energy is full. Other changes use up their ticks,
        // because something may spend energy in the meantime and make room for the rest.
        for (; timesLeft > 0 && !(isOfTalent && energy->m_energy >= energy->m_maxEnergy); --timesLeft) {
            // The talent's share goes through `Change` with its factors and triggers; other
            // portions are added exactly as given.
            isOfTalent ? energy->IncrementEnergyVal(amount, false) : energy->IncrementEnergyInstantly(amount);
            ROUTINE_WAIT(Seconds(betweenSeconds));
        }
        // Only reached after the wait that follows the last portion. Until then the flag keeps the
        // energy from filling by itself and a second talent change from starting.
        if (isOfTalent) energy->talentEnergyAbilityActive = false;
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, energy, amount, timesLeft, betweenSeconds, isOfTalent);
    }
};

constexpr float tickSeconds = 0.1f; // seconds between two ticks of a gradual change

// Hands the change over to a coroutine that belongs to the energy system. `amount` is the portion
// for one tick, not the total.
void StartChange(EnergySystem& energy, float amount, int times, float betweenSeconds, bool isOfTalent)
{
    auto change = KRN::Objects().Make<EnergyChange>();
    change->energy = &energy;
    change->amount = amount;
    change->timesLeft = times;
    change->betweenSeconds = betweenSeconds;
    change->isOfTalent = isOfTalent;
    Det::StartCoroutine(&energy, change);
}

bool CanHaveSuper(eRarity rarity)
{
    return rarity == eRarity::STAR_4 || rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6 ||
           rarity == eRarity::STAR_7;
}

}

// Returns null unless both the fighter and the opponent exist. Callers therefore need just one
// null check before they use `opControlsScript`.
ControlsScript* EnergySystem::Fighter() const
{
    ControlsScript* fighter = KRN::GetControlsScript(m_isPlayer ? 1 : 2);
    return fighter && fighter->opControlsScript ? fighter : nullptr;
}

void EnergySystem::SetCharEnergyVariables(float classBonus)
{
    const GAMEPLAY_VARIABLES& v = Variables();
    const auto between = [classBonus](float min, float max) { return InFight::Between(min, max, classBonus); };
    m_energyOnMiss = between(v.energyOnMissMin, v.energyOnMissMax);
    m_energyLossOnBlock = between(v.energyLossOnBlockMin, v.energyLossOnBlockMax);
    m_energyGainOnBlock = between(v.energyGainOnBlockMin, v.energyGainOnBlockMax);
    m_energyOnHit = InFight::EnergyOfHit(classBonus);
    m_energyGotHit = between(v.energyGotHitMin, v.energyGotHitMax);
    // The energy for a dodge doesn't depend on the class bonus, unlike the values above.
    m_energyOnDodge = v.energyOnDodge;
}

// A submission match has its own maximum whatever the rarity; without a fighter the ordinary one
// applies. `m_energy` isn't adjusted here, so it may lie above a lowered maximum until the next
// change clamps it.
void EnergySystem::AssignEnergySystemMax()
{
    const FightBase* fight = GameManager::CurrentFight();
    const ControlsScript* fighter = Fighter();
    if (fight && fight->m_matchType == eMatchType::SUBMISSION)
        m_maxEnergy = Variables().m_MaxEnergySubmission;
    else
        m_maxEnergy = fighter && CanHaveSuper(fighter->m_CharacterDetailsRef->m_characterRarity)
                          ? Variables().m_MaxEnergySuper
                          : Variables().m_MaxEnergy;
}

// Compares the two ratings as a part of the fighter's own: 100 against 130 is a lead of -0.3. Uses
// `Fighter()` unchecked, so the caller must have made sure that both fighters exist.
float EnergySystem::RatingFactor() const
{
    const GAMEPLAY_VARIABLES& v = Variables();
    const float mine = Fighter()->m_CharacterDetailsRef->m_CharRatingClassBonus;
    const float theirs = Fighter()->opControlsScript->m_CharacterDetailsRef->m_CharRatingClassBonus;
    const float lead = mine > 0.0f ? (mine - theirs) / mine : 0.0f;
    // Between the limits the factor slides instead of jumping. With limits of -0.1 and -0.5 and an
    // amount of 0.8, a lead of -0.3 lies halfway and gives 0.9. Leads between the two minimums
    // leave the factor at 1.
    if (lead <= v.energyRatingDecreaseMin)
        return std::lerp(1.0f, v.energyRatingDecreaseAmt,
                         PartOfWay(lead, v.energyRatingDecreaseMin, v.energyRatingDecreaseMax));
    return lead < v.energyRatingGainMin
               ? 1.0f
               : std::lerp(1.0f, v.energyRatingGainAmt, PartOfWay(lead, v.energyRatingGainMin, v.energyRatingGainMax));
}

/// Notes for the reports which specials the fighter can pay for since this gain of energy.
static void CountSpecialsJustAffordable(const ControlsScript& fighter, float before, float now)
{
    // Without a gain, or in a replay, this stays null and the loop doesn't run, so replays don't
    // count anything.
    const Ptr<MoveMapBase> moves = now > before && !fighter.isReplaying ? fighter.GetMyMoveMap() : nullptr;
    for (size_t i = 0; moves && i < std::size(specialButtons); ++i) {
        const Ptr<Card> card = moves->GetCard(specialButtons[i]);
        // Counts only the crossing of the cost. If the energy rises from 2 to 5, cards that cost 3
        // or 5 count, but one that costs 2 was affordable before. `i` also indexes `EnergyBar`, so
        // there may be no more special buttons than entries there.
        if (card && before < card->m_cost && card->m_cost <= now) ++fighter.m_GameplayQVA->EnergyBar[i];
    }
}

// The common path for gains and losses. Bans apply to gains only, so a locked fighter can still
// lose energy. The value is multiplied by the factors before it is clamped, so what arrives can
// differ from `value`.
void EnergySystem::Change(float value, bool isEnergyAbility)
{
    ControlsScript* fighter = Fighter();
    if (!fighter) return;
    const bool isForbidden =
        HasRunning(*fighter->opControlsScript->m_CharacterDetailsRef, Category::NO_ENERGY_GAIN_MANAGER);
    if (value > 0.0f && (isForbidden || !MayGain(*fighter))) return;
    // Must come before the product below, which uses the stored factor. Losses don't refresh it
    // and are scaled by the one from the last gain.
    if (value > 0.0f && !isEnergyAbility) m_ratingMismatchMultiplier = RatingFactor();
    const float factor =
        m_ftueMultiplier * m_ratingMismatchMultiplier * fighter->m_CharacterDetailsRef->m_enhanceEnergy;
    const float before = std::exchange(m_energy, std::clamp(m_energy + value * factor, 0.0f, m_maxEnergy));
    CountSpecialsJustAffordable(*fighter, before, m_energy);
    // The flag is raised before the triggers run, so a further gain that they cause doesn't fire
    // them again. It also keeps them from firing on every tick while the energy stays full.
    if (m_energy >= m_maxEnergy && !std::exchange(m_IsFullEnergyTriggered, true)) TriggerFullEnergy(*fighter);
}

// A single limit that is exceeded is enough to refuse. It is compared with the energy before the
// gain, so one gain can still pass it: with a limit of 5, a gain of 1 at 4.8 leads to 5.8, and the
// next one is refused.
bool EnergySystem::MayGain(const ControlsScript& fighter) const
{
    const CharacterDetails& opponent = *fighter.opControlsScript->m_CharacterDetailsRef;
    bool isLimited = false;
    ForEachRunning(opponent, Category::ENERGY_LIMIT, [&](const AbilityBase& ability) {
        isLimited |= ability.ActiveCount() > 0 && m_energy > ability.Param1();
    });
    return !isLimited && !IsLocked();
}

bool EnergySystem::IsLocked() const
{
    const ControlsScript* fighter = Fighter();
    return fighter && CountStacks(*fighter->opControlsScript->m_CharacterDetailsRef, Category::ENERGY_BLOCK) > 0;
}

// The fighter's own abilities are checked before the opponent's, so the opponent's see whatever
// the first ones have changed.
void EnergySystem::TriggerFullEnergy(ControlsScript& fighter)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    for (eAbilityTriggerType trigger : {eAbilityTriggerType::FULL_ENERGY, eAbilityTriggerType::ALL})
        CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum, trigger);
    for (eAbilityTriggerType trigger : {eAbilityTriggerType::FULL_ENERGY, eAbilityTriggerType::ALL})
        CharacterAbilities::CheckForAbilityTriggers(*opponent.m_CharacterDetailsRef, opponent.playerNum, trigger, true);
}

// --- Energy from hits and blocks

float EnergySystem::HitFactor(eAbilityCategoryType category) const
{
    const ControlsScript* fighter = Fighter();
    const AbilityBase* ability = fighter ? FindRunning(*fighter->m_CharacterDetailsRef, category) : nullptr;
    return ability ? Det::Math().PowInt(ability->Param1(), ability->ActiveCount()) : 1.0f;
}

// The functions below add the energy for hitting, being hit, blocking and dodging. While the opponent drains the
// fighter's energy, they add none; only event matches still give some for hits and blocks.

void EnergySystem::AddEnergyOnHit()
{
    if (exhaustionActive && !EventRates()) return;
    Change(m_energyOnHit * HitFactor(Category::OFFENCE_ENERGY_INCREASED) *
           EventFactor(Fighter(), HasPlayersRates(), &EventSide::onHit));
}

void EnergySystem::AddEnergyGotHit()
{
    // The gain itself counts towards the threshold, before its factors. With a maximum of 10 and 1
    // for each hit, a fighter with 7.4 still gains, but one with 7.6 would pass 8.5 and gets
    // nothing. Event matches ignore this.
    const bool isEnough = exhaustionActive || m_energy + m_energyGotHit > m_maxEnergy * almostFull;
    if (isEnough && !EventRates()) return;
    Change(m_energyGotHit * HitFactor(Category::DEFENCE_ENERGY_INCREASED) *
           EventFactor(Fighter(), HasPlayersRates(), &EventSide::gotHit));
}

void EnergySystem::AddEnergyOnBlock()
{
    if (exhaustionActive && !EventRates()) return;
    GainByDefence(m_energyGainOnBlock * EventFactor(Fighter(), HasPlayersRates(), &EventSide::onBlock));
}

void EnergySystem::AddEnergyOnDodge()
{
    if (!exhaustionActive) GainByDefence(m_energyOnDodge);
}

// An opponent's ability can turn the reward into a loss of the same size. As a loss, it also gets
// past the bans on gains in `Change`.
void EnergySystem::GainByDefence(float gain)
{
    const ControlsScript* fighter = Fighter();
    if (!fighter) return;
    const bool isTurned =
        CountStacks(*fighter->opControlsScript->m_CharacterDetailsRef, Category::REDUCE_DEFENCE_ENERGY) > 0;
    Change(isTurned ? -gain : gain);
}

void EnergySystem::ConsumeEnergy(float value)
{
    Change(-value);
    // Lets the triggers fire again at the next full bar, but only if the energy really dropped
    // below the maximum.
    if (m_energy < m_maxEnergy) m_IsFullEnergyTriggered = false;
}

// Since this doesn't go through `Change`, it neither counts affordable specials nor fires the
// triggers for full energy. Negative values pass even while gains are forbidden.
void EnergySystem::IncrementEnergyInstantly(float value)
{
    const ControlsScript* fighter = Fighter();
    if (value > 0.0f && fighter && !MayGain(*fighter)) return;
    m_energy = std::clamp(m_energy + value, 0.0f, m_maxEnergy);
}

// Only the lower end is limited, so `value` must not be negative.
void EnergySystem::DecrementEnergyInstantly(float value) { m_energy = std::max(m_energy - value, 0.0f); }

void EnergySystem::StartGradualEnergyChange(float energy, float seconds)
{
    // Rounds down to whole ticks: 10 energy over 0.55 seconds becomes 5 portions of 2. Less than
    // one tick changes nothing. A negative `energy` is taken away bit by bit.
    const int portions = static_cast<int>(seconds / tickSeconds);
    if (portions > 0) StartChange(*this, energy / static_cast<float>(portions), portions, tickSeconds, false);
}

void EnergySystem::AddEnergyOnTalentCondition(eTalentType talent, float seconds)
{
    const int portions = static_cast<int>(seconds / tickSeconds);
    // The length is tested first because only the routine clears the flag; raising it without
    // starting the routine would block later calls and the natural filling.
    if (portions < 1 || std::exchange(talentEnergyAbilityActive, true)) return;
    const float gain =
        Talents::RaisedBy(m_isPlayer ? 1 : 2, talent, m_energyOnHit * HitFactor(Category::OFFENCE_ENERGY_INCREASED));
    StartChange(*this, gain / static_cast<float>(portions), portions, tickSeconds, true);
}

// --- Abilities

void EnergySystem::OnCreated()
{
    // The handler keeps a plain `this`, so the connection must not outlast this object. Abilities
    // of both players arrive here; `OnAbilityInit` picks out its own side's.
    m_abilityBegins = AbilityEvents::OnAbilityInitEvent.Connect(
        [this](int player, const Ptr<AbilityBase>& ability) { OnAbilityInit(player, *ability); });
}

void EnergySystem::OnAbilityInit(int player, const AbilityBase& ability)
{
    const ControlsScript* fighter = Fighter();
    if (ability.m_eAbilityType != Category::START_ENERGY || player != (m_isPlayer ? 1 : 2) || !fighter) return;
    const Ptr<MoveMapBase> map = fighter->GetMyMoveMap();
    const auto costOf = [&](eButton button, float more) {
        const Ptr<Card> card = map ? map->GetCard(button) : nullptr;
        // A missing card gives 0, so the ability then adds nothing, not even the extra amount.
        return card ? card->m_cost + more : 0.0f;
    };
    const bool hasSuper = map && map->GetCard(eButton::MOVE_1);
    if (ability.m_eAbility == eCharacterAbility::START_ENERGY_1) Change(costOf(eButton::MOVE_3, 1.0f), true);
    // Aims for the cost of `MOVE_2` and 1.5 more if there is a card for `MOVE_1`, otherwise for a
    // full bar. `Change` still applies its factors to it.
    if (ability.m_eAbility == eCharacterAbility::START_ENERGY_2)
        Change(hasSuper ? costOf(eButton::MOVE_2, 1.5f) : m_maxEnergy, true);
    if (ability.m_eAbility == eCharacterAbility::START_ENERGY_3) Change(m_maxEnergy, true);
}

bool EnergySystem::ApplyAbilities(ControlsScript& fighter, float step)
{
    const CharacterDetails &mine = *fighter.m_CharacterDetailsRef,
                           &theirs = *fighter.opControlsScript->m_CharacterDetailsRef;
    bool isAny = false;
    const auto rateOf = [&](const CharacterDetails& character, Category category) {
        float rate = 0.0f;
        ForEachRunning(character, category, [&](AbilityBase& ability) {
            const float seconds = SecondsOf(ability);
            // `Param1` is a part of the maximum, spread over the ability's time: with a maximum of
            // 10, 0.5 over 5 seconds is 1 energy a second.
            rate += m_maxEnergy * ability.Param1() / seconds;
            if (ability.isPassive) ability.FlashFor(seconds);
            // Set for the opponent's draining abilities too, so being drained also stops the
            // energy from filling by itself.
            isAny = true;
        });
        return rate;
    };
    float gain = rateOf(mine, Category::ENERGY_GAIN);
    if (gain > 0.0f) Change(gain * step);
    // `|=` evaluates its right side in any case, so the taunt's energy is added even if another
    // ability was found.
    isAny |= GainByTaunt(fighter, step, gain);
    float loss = rateOf(theirs, Category::ENERGY_BLEED);
    if (loss > 0.0f) ConsumeEnergy(loss * step);

    // While energy is stolen, everything that the thief gains and the victim loses by other abilities counts twice.
    if (HasRunning(mine, Category::ENERGY_STEAL)) {
        const EnergySystem* victim = fighter.opControlsScript->MyEnergySystem();
        if (victim && victim->m_energy > 0.0f) gain += rateOf(mine, Category::ENERGY_STEAL);
        Change(gain * step);
    }
    if (HasRunning(theirs, Category::ENERGY_STEAL)) {
        loss += rateOf(theirs, Category::ENERGY_STEAL);
        ConsumeEnergy(loss * step);
    }
    exhaustionActive = loss > 0.0f;
    return isAny;
}

bool EnergySystem::GainByTaunt(ControlsScript& fighter, float step, float& rate)
{
    const Ptr<AbilityBase>& taunt = fighter.m_CharacterDetailsRef->m_TauntAbility;
    if (!taunt || !taunt->IsActive()) return false;
    const float ofEvent = EventRates() ? EventRates()->taunt : 1.0f;
    float left = 1.0f;
    // If several such abilities run, the last one visited decides; their factors aren't
    // multiplied.
    ForEachRunning(*fighter.opControlsScript->m_CharacterDetailsRef, Category::REDUCE_TAUNT_ENERGY_GAIN_MANAGER,
                   [&](const AbilityBase& ability) { left = ability.Param1(); });
    // The caller gets the rate without the factors of the event and of the opponent's abilities,
    // which only affect the energy added here.
    rate = m_maxEnergy * taunt->Param1() / SecondsOf(*taunt);
    Change(rate * ofEvent * left * step);
    return true;
}

// --- Steps

void EnergySystem::Tick(float step)
{
    ControlsScript* fighter = Fighter();
    if (!Fight321Complete || !fighter) return;
    // `ApplyAbilities` stands first so that it runs on each tick, whatever the talent's flag says.
    if (!ApplyAbilities(*fighter, step) && !talentEnergyAbilityActive) Fill(*fighter, step);
}

void EnergySystem::Fill(const ControlsScript& fighter, float step)
{
    const HealthManager* theirs = fighter.opControlsScript->m_healthManager.Get();
    // Nothing fills during the fighter's own special move or before the intro has been played.
    if (!theirs || fighter.special.isInSpecialMoveFlow || !fighter.introPlayed) return;
    Change(FillRate(HasPlayersRates(), *theirs) * step);
}

void EnergySystem::DeterminismFixedTick() { Tick(Time::FixedDelta()); }

void EnergySystem::OnFrame()
{
    // If the fixed steps drive the fight, a frame must add nothing, or the same time would count
    // twice.
    if (!DeterminismMode::DrivesRenderTickers) Tick(Time::Delta());
}

void EnergySystem::Describe(Fields& f)
{
    MEMBERS(f, m_isPlayer, m_isEven, m_energy, m_maxEnergy, m_ftueMultiplier, Fight321Complete, m_IsFullEnergyTriggered,
            exhaustionActive, talentEnergyAbilityActive, m_ratingMismatchMultiplier, m_energyOnMiss,
            m_energyLossOnBlock, m_energyGainOnBlock, m_energyOnHit, m_energyGotHit, m_energyOnDodge);
    SKIPPED(f, m_abilityBegins);
}
