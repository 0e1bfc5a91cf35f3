// What heals and harms a fighter in each step: the fighter's own recovery, and the abilities of both.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"

#include <algorithm>

namespace {

using Category = eAbilityCategoryType;

constexpr float shownEachSeconds = 0.75f;

float FullSeconds(const AbilityBase& ability)
{
    return ability.Duration() > 0.0f ? ability.Duration() : AbilityBase::passiveSeconds;
}

/// Health points a second. They are proportional to the strength of the fighter who has the ability.
float BleedPerSecond(const AbilityBase& ability)
{
    return ability.a_charRef->m_DamageClassBonus * GameVariables::Instance().CardDamageVariables.DAMAGE_ABILITY_BLEED *
           ability.Param1() * static_cast<float>(ability.ActiveCount()) / FullSeconds(ability);
}

float BleedPerSecond(const CharacterDetails& character, Category category)
{
    float rate = 0.0f;
    ForEachRunning(character, category, [&](const AbilityBase& ability) { rate += BleedPerSecond(ability); });
    return rate;
}

/// The part of healing that the opponent's abilities of the category INFECTION prevent: 0.2 stands for 20%.
float Infection(const CharacterDetails& opponent)
{
    float part = 0.0f;
    ForEachRunning(opponent, Category::INFECTION, [&](AbilityBase& ability) {
        part += ability.Param1() * static_cast<float>(ability.ActiveCount());
        if (ability.isPassive) ability.FlashFor(ability.Duration());
    });
    return part;
}

/// Returns the health points that the ability gives in a second. Some abilities heal more when healing abilities have
/// begun for a certain time in the fight, such as the second; `starts` counts that. Others also give a part of `dealt`,
/// the damage of the last hit.
float HealingOf(AbilityBase& ability, int starts, float dealt)
{
    float factor = 1.0f, found = 0.0f, ofHit = 0.0f;
    for (const AbilityModifier& modifier : ability.AbilityModifierList) {
        const auto param = modifier.ValueOf(eModifierAttribute::PARAM_VALUE);
        const auto turn = modifier.ValueOf(eModifierAttribute::COUNT);
        if (modifier.modifierType == eAbilityModifierTypes::APPLY_SP_HIT_DAMAGE_PERCENTAGE_BONUS) {
            ofHit = param.value_or(0.0f);
            continue;
        }
        if (modifier.modifierType == eAbilityModifierTypes::NONE) continue;
        found = param.value_or(found);
        if (turn && static_cast<int>(*turn) == starts) factor = found;
    }
    const float ofLastHit = ability.Duration() > 0.0f ? ofHit * dealt / ability.Duration() : 0.0f;
    return BleedPerSecond(ability) * factor + ofLastHit;
}

/// The healing by a talent, which gives some health each second.
struct TalentRecovery : StepRoutine
{
    Ref<HealthManager> health;
    int player = 0;
    eTalentType talent = eTalentType::NONE;
    float perSecond = 0.0f;
    float delaySeconds = 0.0f;
    int secondsLeft = 0;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        if (delaySeconds > 0.0f) {
            ROUTINE_WAIT(Seconds(delaySeconds));
            Talents::ShowNotice(player, talent, eTalentNotification::TALENT_REGEN_FOR_TIME);
        }
        for (; secondsLeft > 0; --secondsLeft) {
            ROUTINE_WAIT(Seconds(1.0f));
            health->IncrementHealthInstantly(perSecond);
            health->ShowTick(perSecond);
        }
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, health, player, talent, perSecond, delaySeconds, secondsLeft);
    }
};

}

/// Whether the effect acts in this step. If the ability has no duration, the effect ends after some seconds, and begins
/// again with the next critical hit.
bool HealthManager::CriticalEffect::Acts(AbilityBase& ability, float step)
{
    // must be equal, or the effect would give more or less health than the ability says
    static_assert(seconds == AbilityBase::passiveSeconds);
    if (!isArmed) return false;
    if (ability.Duration() > 0.0f) return true;
    if (secondsLeft <= 0.0f) {
        *this = {};
        ability.StayLit();
        return false;
    }
    ability.FlashFor(secondsLeft);
    secondsLeft -= step;
    return true;
}

void HealthManager::DisarmCriticalBleed() { m_bleed = {}; }
void HealthManager::DisarmCriticalRegeneration() { m_regeneration = {}; }

void HealthManager::Regenerate(float step)
{
    HealthManager& opponent = *Attacker().m_healthManager;
    // health points that the fighter gains in a second; the opponent's infections reduce those that are added first
    float rate = 0.0f;
    ForEachRunning(OwnCharacter(), Category::HEALTH_REGEN, [&](AbilityBase& ability) {
        if (ability.isPassive) ability.FlashFor(FullSeconds(ability));
        rate += HealingOf(ability, healthRegenCount, opponent.m_TotalDamageCached);
    });
    ForEachRunning(OwnCharacter(), Category::HEALTH_REGEN_ON_CRIT, [&](AbilityBase& ability) {
        if (m_regeneration.Acts(ability, step)) rate += BleedPerSecond(ability);
    });
    rate += BleedPerSecond(OwnCharacter(), Category::HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN);
    if (rate > 0.0f) rate *= 1.0f - Infection(OpponentsCharacter());

    if (opponent.m_CurrentHealth > 0.0f && !HasRunning(OpponentsCharacter(), Category::NO_DAMAGE))
        rate += BleedPerSecond(OwnCharacter(), Category::HEALTH_STEAL);
    ForEachRunning(OwnCharacter(), Category::TAG_IN_HEALTH_GAIN, [&](const AbilityBase& ability) {
        rate += PartnersHealth() * ability.Param1() / FullSeconds(ability);
    });
    rate += OwnCharacter().m_HealthRegenClassBonus;
    if (rate == 0.0f && m_healed.amount == 0.0f) {
        m_healed = {};
        return;
    }
    const float missing = m_FullHealth - m_CurrentHealth, healed = rate * step;
    m_CurrentHealth = std::clamp(m_CurrentHealth + healed, 0.0f, m_FullHealth);
    if (healed > missing)
        m_AbilityTemporaryCurrentHealth =
            std::min(m_AbilityTemporaryCurrentHealth + healed - missing, m_AbilityTemporaryMaxHealth);
    UpdateHealthBarUI(m_TotalDamage);
    Count(m_healed, rate, step);
}

/// Health of the partner who left the ring last.
float HealthManager::PartnersHealth() const
{
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(OwnFighter().playerNum);
    const auto place = static_cast<size_t>(team ? team->m_playerIndexTaggedOut : 0);
    if (!team || place >= team->m_playerList.size()) return 0.0f;
    const HealthManager* partner = team->m_playerList[place]->HealthMgr();
    return partner ? partner->m_CurrentHealth : 0.0f;
}

void HealthManager::Bleed(float step)
{
    float rate = 0.0f;
    ForEachRunning(OpponentsCharacter(), Category::HEALTH_BLEED, [&](AbilityBase& ability) {
        ability.FlashFor(FullSeconds(ability));
        rate += BleedPerSecond(ability);
    });
    for (Category category : {Category::POISON, Category::ATROPHY, Category::HEALTH_STEAL})
        rate += BleedPerSecond(OpponentsCharacter(), category);
    ForEachRunning(OpponentsCharacter(), Category::HEALTH_BLEED_ON_CRIT, [&](AbilityBase& ability) {
        if (m_bleed.Acts(ability, step)) rate += BleedPerSecond(ability);
    });
    rate += BleedPerSecond(OwnCharacter(), Category::SELF_HEALTH_BLEED_ZORED);
    if (rate <= 0.0f && m_bled.amount == 0.0f) {
        m_bled = {};
        return;
    }
    if (HasRunning(OwnCharacter(), Category::NO_DAMAGE)) return;
    if (OpponentsCharacter().m_enhanceDamageFocus)
        rate *= GameVariables::Instance().AbilityVariables.ABILITY_NON_FOCUS_DAMAGE;
    constexpr auto talent = eTalentType::REDUCE_DAMAGE_FROM_BLEED_POISON_STEAL_EFFECTS;
    rate = Talents::LoweredBy(OwnFighter().playerNum, talent, rate);
    if (!std::exchange(m_hasFastHealerNotificationShown, true))
        Talents::ShowNotice(OwnFighter().playerNum, talent, eTalentNotification::TALENT_LESS_DMG_FROM_BLEED_POISON);
    Change(-rate * step);
    UpdateHealthBarUI(m_TotalDamage);
    Count(m_bled, -rate, step);
}

void HealthManager::Count(Ticker& ticker, float rate, float step) const
{
    ticker.seconds += step;
    ticker.amount += rate * step;
    if (ticker.seconds < shownEachSeconds) return;
    ShowTick(ticker.amount);
    ticker = {};
}

void HealthManager::ProcessPoison()
{
    float taken = 0.0f;
    ForEachRunning(OpponentsCharacter(), Category::MOVEMENT_POISON, [&](const AbilityBase& ability) {
        taken = m_FullHealth * ability.Param1() * static_cast<float>(ability.ActiveCount());
    });
    if (taken <= 0.0f) return;
    m_CurrentHealth = std::max(m_CurrentHealth - taken, 0.0f);
    UpdateHealthBarUI(m_TotalDamage);
    ShowTick(-taken);
}

void HealthManager::StartHealthTalentRegen(float seconds, eTalentType talent, float delaySeconds)
{
    if (seconds < 1.0f) return;
    auto recovery = KRN::Objects().Make<TalentRecovery>();
    recovery->health = this;
    recovery->player = OwnFighter().playerNum;
    recovery->talent = talent;
    recovery->perSecond = (Talents::RaisedBy(OwnFighter().playerNum, talent, m_FullHealth) - m_FullHealth) / seconds;
    recovery->delaySeconds = delaySeconds;
    recovery->secondsLeft = static_cast<int>(seconds);
    Det::StartCoroutine(this, recovery);
}
