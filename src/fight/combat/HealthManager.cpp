/*
 * Keeps a fighter's health: sets it up for the fight, changes it without a hit, and reports it to
 * the display through events. Changes write `m_CurrentHealth` first and then raise an event with
 * the new share of health, so listeners see the result. A second, temporary amount of health from
 * abilities is kept apart from the normal one. `SetCharacterControllers` must come before the
 * rest, since the character's values are read through the controller. Healing and bleeding advance
 * in `Tick`, on fixed steps or on frames.
 */
#include "fight/combat/HealthManager.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/controller/ControlsScript.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/HealthEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/TrainingFightSetup.h"
#include "game/GameManager.h"
#include "roster/stats/InFight.h"

#include <algorithm>

// Follows both pointers unchecked, so it may be used only once the opponent is known.
ControlsScript& HealthManager::Attacker() const { return *m_myControlScript->opControlsScript; }
CharacterDetails& HealthManager::OwnCharacter() const { return *m_myControlScript->m_CharacterDetailsRef; }
CharacterDetails& HealthManager::OpponentsCharacter() const { return *Attacker().m_CharacterDetailsRef; }

void HealthManager::SetCharacterControllers(ControlsScript& own) { m_myControlScript = own; }

void HealthManager::InitHealth(int tagTeamIndex)
{
    m_FullHealth = OwnCharacter().m_HealthClassBonus;
    // The fighter may start wounded: with a full health of 1000 and a factor of 0.6, the fight
    // begins at 600.
    m_CurrentHealth = m_FullHealth * OwnCharacter().m_CurrentHealthFactor;
    m_charBlockPercent = InFight::BlockedPart(OwnCharacter().m_BlockPreventClassBonus);
    m_DamageInFight = m_DamageWhenDown = m_totalCritDamage = 0.0f;
    m_totalNoOfCrits = healthRegenCount = 0;
    damageModifierList_Self.clear();
    TagTeamIndex = tagTeamIndex;
}

// Resets the damage counts of the round but leaves the health and the damage modifiers as they
// are.
void HealthManager::RoundStart()
{
    constexpr float seconds = 60.0f, delaySeconds = 3.0f;
    m_DamageInFight = m_DamageWhenDown = m_totalCritDamage = 0.0f;
    m_totalNoOfCrits = 0;
    if (Talents::Owns(OwnFighter().playerNum, eTalentType::HEALTH_REGEN_OVER_TIME))
        StartHealthTalentRegen(seconds, eTalentType::HEALTH_REGEN_OVER_TIME, delaySeconds);
}

float HealthManager::FactorAbilityHealth() const
{
    // Less than one point counts as no temporary health, which also avoids dividing by the 0 that
    // `resetFullHealth` sets.
    return m_AbilityTemporaryMaxHealth < 1.0f ? 0.0f : m_AbilityTemporaryCurrentHealth / m_AbilityTemporaryMaxHealth;
}

// --- Without a hit

void HealthManager::IncrementHealthInstantly(float amount)
{
    // Only the upper end is limited, so `amount` must not be negative.
    m_CurrentHealth = std::min(m_CurrentHealth + amount, m_FullHealth);
    UpdateHealthBarUI(amount);
}

void HealthManager::DecrementHealthInstantly(float amount)
{
    // The amount is set to 0 instead of returning, so the health bar still gets its update.
    if (HasRunning(OwnCharacter(), eAbilityCategoryType::NO_DAMAGE)) amount = 0.0f;
    m_CurrentHealth = std::max(m_CurrentHealth - amount, 0.0f);
    UpdateHealthBarUI(amount);
}

void HealthManager::SetHealthForTraining(float health)
{
    if (GameManager::Mode() != eGameMode::TRAINING) return;
    m_CurrentHealth = std::clamp(health, 0.0f, m_FullHealth);
    // not the event for damage, since nobody was hit
    HealthEvents::OnHealthInitEvent(OwnFighter().playerNum == 1, OwnCharacter().NameDisplay(), FactorHealth());
}

// In training, health is locked unless a drill is set and allows damage; without a drill it stays
// locked.
bool HealthManager::IsTrainingHealthLocked()
{
    const TrainingFightSetup::Drill* drill = TrainingFightSetup::drill;
    return GameManager::Mode() == eGameMode::TRAINING && !(drill && drill->AllowsDamage());
}

void HealthManager::RegisterDamageModifier(const DamageModifier& modifier)
{
    // A modifier that is valid now can expire while it is in the list. `IsMatched` therefore tests
    // the time again.
    if (modifier.IsValid()) damageModifierList_Self.push_back(modifier);
}

void HealthManager::ProcessFullHealth()
{
    const AbilityBase* last = nullptr;
    ForEachRunning(OwnCharacter(), eAbilityCategoryType::MAX_HEALTH,
                   [&](const AbilityBase& ability) { last = &ability; });
    if (!last) return;
    // If several abilities raise the maximum, the last one visited counts. With a full health of
    // 1000, a parameter of 0.2 and two stacks, the temporary health is 400, and it starts full.
    m_AbilityTemporaryMaxHealth = m_AbilityTemporaryCurrentHealth =
        m_FullHealth * last->Param1() * static_cast<float>(last->ActiveCount());
    AbilityEvents::OnAbilityHealthInitEvent(OwnFighter().playerNum == 1, m_AbilityTemporaryMaxHealth,
                                            m_AbilityTemporaryCurrentHealth);
    // Steps that are simulated again must not repeat the sound.
    if (!DeterminismMode::IsResimulating()) AudioManager::Instance().PlayAudio(eAudioSource::UI, "Ability_MaxHealth");
}

void HealthManager::resetFullHealth() { m_AbilityTemporaryMaxHealth = m_AbilityTemporaryCurrentHealth = 0.0f; }

// --- Display

void HealthManager::UpdateHealthBarUI(float amount) const
{
    HealthEvents::OnHealthDamageEvent(OwnFighter().playerNum == 1, TagTeamIndex, static_cast<int>(amount),
                                      FactorHealth(), FactorAbilityHealth());
}

void HealthManager::ShowTick(float amount) const
{
    // Parts of a point are cut off, so an amount such as 0.9 shows no number at all.
    if (const int whole = static_cast<int>(amount); whole != 0)
        NoticeEvents::OnUpdateDamageEvent(OwnFighter().playerNum, whole, NoticeEvents::HitMark::None, false);
}

void HealthManager::Show(bool withNumber) const
{
    using enum NoticeEvents::HitMark;
    UpdateHealthBarUI(m_TotalDamage);
    // A critical hit takes precedence, so a hit that was also partly blocked is marked as
    // critical.
    const auto mark = critDamageDone > 0.0f ? Critical : blockDamagePrevented > 0.0f ? Blocked : None;
    if (withNumber)
        NoticeEvents::OnUpdateDamageEvent(OwnFighter().playerNum, -static_cast<int>(m_TotalDamage), mark, false);
}

// --- Steps

void HealthManager::DeterminismFixedTick() { Tick(Time::FixedDelta()); }

void HealthManager::OnFrame()
{
    // Does nothing while the fixed steps drive the fight; otherwise healing and bleeding would run
    // twice over the same time.
    if (!DeterminismMode::DrivesRenderTickers) Tick(Time::Delta());
}

void HealthManager::Tick(float step)
{
    // Comes first because the accessors above don't check their pointers. An inactive fighter
    // neither heals nor bleeds.
    if (!m_myControlScript || !OwnFighter().opControlsScript || !OwnFighter().IsActive()) return;
    Regenerate(step);
    Bleed(step);
}

void HealthManager::CriticalEffect::Describe(Fields& f) { MEMBERS(f, isArmed, secondsLeft); }
void HealthManager::Ticker::Describe(Fields& f) { MEMBERS(f, seconds, amount); }

void HealthManager::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentHealth, m_FullHealth, m_AbilityTemporaryMaxHealth, m_AbilityTemporaryCurrentHealth,
            m_charBlockPercent, m_QTEDamageBarMult, m_ftueMultiplier, TagTeamIndex, damageModifierList_Self,
            m_TotalDamage, m_TotalDamageCached, critDamageDone, blockDamagePrevented, m_isCriticalDmg, m_DamageInFight,
            m_DamageWhenDown, m_totalCritDamage, m_totalNoOfCrits);
    MEMBERS(f, m_StoredDmg, m_HealthLostDuringAbility, healthRegenCount, m_t2tChainBonusCount, m_chainbonusCountTimer,
            m_hitChainOppPreviousMove, m_SpecialChainBonusCount, b_AbilityT2TChargeHit, m_abilityT2TChargeHitTimer,
            m_myControlScript, m_bleed, m_regeneration, m_healed, m_bled, m_hasFastHealerNotificationShown,
            m_OriginalDamageClassBonus);
}
