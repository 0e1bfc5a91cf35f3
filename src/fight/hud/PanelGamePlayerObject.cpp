#include "fight/hud/PanelGamePlayerObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TutorialManager.h"

namespace {

constexpr float holdSeconds = 0.5f; // seconds for which lost health stays visible on the bar behind
constexpr float followSeconds = 0.5f;
constexpr float shineSeconds = 0.75f;

/// The smallest loss that counts as a hit, as a part of the full health. Smaller losses come from bleeding.
constexpr float leastHit = 0.005f;

}

void PanelGamePlayerObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, barHealth, barHealthDamage, abilityBarHealth, abilityBarHealthDamage, labelDanger,
            labelAbilityHealth, transThumbGlow, LowHealthWarning);
    SKIPPED(f, healthCurrent, healthAbilityCurrent, m_extraHealth, isSubmission, isDangerValid, m_trail, m_shine,
            m_abilityTrail);
}

void PanelGamePlayerObject::InitMatchType(eMatchType type)
{
    isSubmission = type == eMatchType::SUBMISSION;
    isDangerValid = isSubmission || FightBase::HasPins(type);
    labelDanger->Object().SetActive(false);
    LowHealthWarning->SetActive(false);
}

void PanelGamePlayerObject::InitPlayer(const std::string& name, float health)
{
    labelName->SetText(Text::ToUpper(name));
    ReInitHealthBarValueOnTag(health);
}

void PanelGamePlayerObject::ReInitHealthBarValueOnTag(float health)
{
    m_trail.Stop();
    m_shine.Stop();
    transThumbGlow->SetActive(false);
    barHealth->SetValue(health);
    barHealthDamage->SetValue(health);
    healthCurrent = health;
}

/// Only a hit restarts the animation of the lost health: small continuous losses by bleeding would delay it for ever.
void PanelGamePlayerObject::DamagePlayer(float health)
{
    const bool isHit = barHealth->Value() - health >= leastHit;
    if (!IsActive() || health >= healthCurrent) return ReInitHealthBarValueOnTag(health);
    barHealth->SetValue(health);
    if (isHit || !m_trail.IsRunning()) {
        m_trail.Stop();
        m_trail = StartRoutine(AnimateLostHealth(barHealthDamage, barHealth, &healthCurrent));
    }
    if (!isHit) return;
    m_shine.Stop();
    m_shine = StartRoutine(DelayedDamageShine());
}

/// The lost health stays visible for a moment, then shrinks.
Routine PanelGamePlayerObject::AnimateLostHealth(Ref<ProgressBar> trail, Ref<ProgressBar> bar, float* shown)
{
    co_await Seconds(holdSeconds);
    const float perSecond = (bar->Value() - *shown) / followSeconds;
    for (float left = followSeconds; left > 0.0f; left -= Time::Delta()) {
        *shown += Time::Delta() * perSecond;
        trail->SetValue(*shown);
        co_await NextFrame();
    }
    *shown = bar->Value();
    trail->SetValue(*shown);
}

Routine PanelGamePlayerObject::DelayedDamageShine()
{
    transThumbGlow->SetActive(barHealth->Value() > 0.0f);
    co_await Seconds(shineSeconds);
    transThumbGlow->SetActive(false);
}

// --- The warning that the fighter can be beaten

/// The key of the warning; null if the fighter is safe. There is none during a special or a pin, since the player
/// needn't act then.
const char* PanelGamePlayerObject::DangerText(const ControlsScript& fighter) const
{
    if (!fighter.CanBePinned()) return nullptr;
    if (isSubmission) return "k_SUBMISSION_WIN";
    if (fighter.IsPinned() || KRN::IsInSpecial()) return nullptr;
    if (fighter.IsNearlyOut()) return "k_SPECIAL_MOVE_WIN";
    // the endangered fighter has one more chance to get out of a pin, at the third count
    if (fighter.HasLastChance()) return "k_DANGER_KICK_OUT";
    // warns of pins, except in the first lesson, which doesn't explain them yet
    return TutorialManager::Tutorial() != eTutorial::GAMEPLAY_1 ? "k_DANGER_PIN" : nullptr;
}

void PanelGamePlayerObject::WarnOfPin(const ControlsScript& fighter)
{
    const char* text = isDangerValid ? DangerText(fighter) : nullptr;
    labelDanger->Object().SetActive(text);
    LowHealthWarning->SetActive(text);
    if (!text) return;
    labelDanger->SetText(Texts::Get(text));
    if (auto* pulse = labelDanger->Get<TweenScale>()) pulse->SetEnabled(fighter.IsNearlyOut());
}

// --- Additional health by an ability

void PanelGamePlayerObject::InitAbilityHealthBar(float health)
{
    m_extraHealth = health;
    healthAbilityCurrent = 1.0f;
    abilityBarHealth->SetValue(healthAbilityCurrent);
    abilityBarHealthDamage->SetValue(healthAbilityCurrent);
    ShowExtraHealth();
    abilityBarHealthDamage->Object().SetActive(true);
    abilityBarHealth->Object().SetActive(true);
}

void PanelGamePlayerObject::DamagePlayerAbilityHealthBar(float health)
{
    if (health == abilityBarHealth->Value()) return;
    const bool isHit = abilityBarHealth->Value() - health >= leastHit;
    abilityBarHealth->SetValue(health);
    if (IsActive() && !isHit && m_abilityTrail.IsRunning()) return;
    m_abilityTrail.Stop();
    if (IsActive()) {
        m_abilityTrail = StartRoutine(DelayedDamagePlayerAbilityHealthBar());
    } else {
        healthAbilityCurrent = health;
        abilityBarHealthDamage->SetValue(health);
    }
}

Routine PanelGamePlayerObject::DelayedDamagePlayerAbilityHealthBar()
{
    co_await AnimateLostHealth(abilityBarHealthDamage, abilityBarHealth, &healthAbilityCurrent);
    ShowExtraHealth();
}

void PanelGamePlayerObject::ShowExtraHealth()
{
    const int left = ToInt(m_extraHealth * abilityBarHealthDamage->Value());
    labelAbilityHealth->SetText(Texts::Format("k_LENT_HEALTH", left));
    labelAbilityHealth->Object().SetActive(left > 0);
}

void PanelGamePlayerObject::DisableAbilityHealthBar()
{
    m_abilityTrail.Stop();
    abilityBarHealth->Object().SetActive(false);
    abilityBarHealthDamage->Object().SetActive(false);
    healthAbilityCurrent = 0.0f;
    abilityBarHealth->SetValue(0.0f);
    abilityBarHealthDamage->SetValue(0.0f);
}
