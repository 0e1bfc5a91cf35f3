#include "fight/hud/PanelGamePlayerObject.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/eMatchType.h"

#include <algorithm>

namespace {

constexpr float holdSeconds = 0.5f; // before the bar behind follows
constexpr float followSeconds = 0.5f;
constexpr float shineSeconds = 0.75f;

constexpr eMatchType withoutPins[] = {eMatchType::EVENT_A, eMatchType::LADDER, eMatchType::EVENT_B,
                                      eMatchType::EVENT_C};

/// What was lost stays to be seen, then it goes.
Routine Follow(Ref<ProgressBar> bar, float* shown, float health)
{
    const float perSecond = (health - *shown) / followSeconds;
    co_await Seconds(holdSeconds);
    for (float left = followSeconds; left > 0.0f; left -= Time::Delta()) {
        *shown += Time::Delta() * perSecond;
        bar->SetValue(*shown);
        co_await NextFrame();
    }
    *shown = health;
    bar->SetValue(health);
}

}

void PanelGamePlayerObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, barHealth, barHealthDamage, abilityBarHealth, abilityBarHealthDamage, labelDanger,
            labelAbilityHealth, transThumbGlow, LowHealthWarning);
    MEMBERS(f, &PanelGamePlayerObject::DelayedDamagePlayer, &PanelGamePlayerObject::DelayedDamagePlayerAbilityHealthBar,
            &PanelGamePlayerObject::DelayedDamageShine);
    SKIPPED(f, healthCurrent, healthAbilityCurrent, isSubmission, isDangerValid, pinAdjustMultiplier);
}

void PanelGamePlayerObject::InitMatchType(eMatchType type)
{
    isSubmission = type == eMatchType::SUBMISSION;
    isDangerValid = std::ranges::count(withoutPins, type) == 0;
    labelDanger->Object().SetActive(false);
    LowHealthWarning->SetActive(false);
}

void PanelGamePlayerObject::InitPlayer(const std::string& name, float health)
{
    labelName->SetText(Text::ToUpper(name));
    ReInitHealthBarValueOnTag(health);
    UpdateLabelDanger(health);
}

void PanelGamePlayerObject::ReInitHealthBarValueOnTag(float health)
{
    StopRoutine("DelayedDamagePlayer");
    StopRoutine("DelayedDamageShine");
    barHealth->SetValue(health);
    barHealthDamage->SetValue(health);
    healthCurrent = health;
}

void PanelGamePlayerObject::DamagePlayer(float health)
{
    StopRoutine("DelayedDamagePlayer");
    StopRoutine("DelayedDamageShine");
    barHealth->SetValue(health);
    if (IsActive()) {
        StartRoutine("DelayedDamagePlayer", health);
        StartRoutine("DelayedDamageShine");
    } else {
        ReInitHealthBarValueOnTag(health);
    }
    UpdateLabelDanger(health);
}

Routine PanelGamePlayerObject::DelayedDamagePlayer(float health)
{
    co_await Follow(barHealthDamage, &healthCurrent, health);
}

Routine PanelGamePlayerObject::DelayedDamageShine()
{
    if (barHealth->Value() > 0.0f) transThumbGlow->SetActive(true);
    co_await Seconds(shineSeconds);
    transThumbGlow->SetActive(false);
}

// --- Whether he can be beaten

void PanelGamePlayerObject::setPinAdjustMultiplier(float value)
{
    pinAdjustMultiplier = value;
    UpdateLabelDanger(healthCurrent);
}

static bool IsBeaten(float health) { return health <= GameVariables::Instance().GameplayVariables.PIN_HEALTH_WIN; }

/// The key of what there is to say; empty while he is safe.
std::string PanelGamePlayerObject::DangerText(float health) const
{
    const float canBePinned = GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE * pinAdjustMultiplier;
    if (!IsBeaten(health) && health > canBePinned) return {};
    if (isSubmission) return "k_SUBMISSION_WIN";
    return IsBeaten(health) ? "k_SPECIAL_MOVE_WIN" : "k_DANGER_PIN";
}

void PanelGamePlayerObject::UpdateLabelDanger(float health)
{
    if (!isDangerValid) return;
    const std::string text = DangerText(health);
    labelDanger->Object().SetActive(!text.empty());
    LowHealthWarning->SetActive(!text.empty());
    if (text.empty()) return;
    labelDanger->SetText(Texts::Get(text));
    if (auto* pulse = labelDanger->Get<TweenScale>()) pulse->SetEnabled(IsBeaten(health));
}

// --- Health that an ability lends

void PanelGamePlayerObject::InitAbilityHealthBar(float health)
{
    abilityBarHealth->SetValue(health);
    abilityBarHealthDamage->SetValue(health);
    healthAbilityCurrent = health;
    ShowAbilityPercent();
    abilityBarHealthDamage->Object().SetActive(true);
    abilityBarHealth->Object().SetActive(true);
}

void PanelGamePlayerObject::DamagePlayerAbilityHealthBar(float health)
{
    StopRoutine("DelayedDamagePlayerAbilityHealthBar");
    abilityBarHealth->SetValue(health);
    if (IsActive()) {
        StartRoutine("DelayedDamagePlayerAbilityHealthBar", health);
    } else {
        healthAbilityCurrent = health;
        abilityBarHealthDamage->SetValue(health);
    }
}

Routine PanelGamePlayerObject::DelayedDamagePlayerAbilityHealthBar(float health)
{
    co_await Follow(abilityBarHealthDamage, &healthAbilityCurrent, health);
    ShowAbilityPercent();
}

void PanelGamePlayerObject::ShowAbilityPercent()
{
    constexpr float percent = 100.0f;
    labelAbilityHealth->SetText(Text::Format("{0:00}%", abilityBarHealthDamage->Value() * percent));
}

void PanelGamePlayerObject::DisableAbilityHealthBar()
{
    abilityBarHealth->Object().SetActive(false);
    abilityBarHealthDamage->Object().SetActive(false);
    healthAbilityCurrent = 0.0f;
    abilityBarHealth->SetValue(0.0f);
    abilityBarHealthDamage->SetValue(0.0f);
}
