#include "fight/hud/PanelGamePlayerAbilityObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/texts/AbilityTexts.h"
#include "services/logging/GameLog.h"
#include "ui/framework/PanelTooltip.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Color disabledColor{0.6863f, 0.6863f, 0.6863f, 1.0f};
constexpr Color unknownColor{1.0f, 0.0f, 0.0f, 1.0f};
constexpr float litScale = 1.5f;
constexpr float pulseScale = 0.3f; // part of the icon's size by which the icon grows while it fades
constexpr float outerShade = 0.2f;
constexpr float shortestHalf = 0.01f;

const AdvanceAbility* OwnIcon(const AbilityBase& ability)
{
    const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability);
    return advance && advance->HasOwnIcon() ? advance : nullptr;
}

}

void PanelGamePlayerAbilityObject::Describe(Fields& f)
{
    MEMBERS(f, spriteFill, spriteGlow, spriteCooldownInner, spriteCooldownOuter, spriteCenter, spriteIcon, spriteArrow,
            objCount, labelCount);
    MEMBERS(f, &PanelGamePlayerAbilityObject::OnButton_Select);
    SKIPPED(f, _active, _num, _ability, m_passive, _isContinuous, _isFlashing, _glowLoopRoutine);
}

// --- How a category looks

Color PanelGamePlayerAbilityObject::GetAbilityFrameColor(eAbilityCategoryType abilityType)
{
    const AbilityCategoryParams* params = AbilityCategoryDetails::Current().Find(abilityType);
    return params ? AbilityCategoryDetails::GetFrameColor(params->frameColor) : unknownColor;
}

Color PanelGamePlayerAbilityObject::GetAbilityFillColor(eAbilityCategoryType abilityType)
{
    const AbilityCategoryParams* params = AbilityCategoryDetails::Current().Find(abilityType);
    return params ? AbilityCategoryDetails::GetFillColor(params->fillColor) : unknownColor;
}

std::string PanelGamePlayerAbilityObject::GetAbilitySpriteName(eAbilityCategoryType abilityType)
{
    const AbilityCategoryParams* params = AbilityCategoryDetails::Current().Find(abilityType);
    return params ? params->spriteName : std::string();
}

std::string PanelGamePlayerAbilityObject::GetAbilitySprite(const AbilityBase& ability)
{
    const AdvanceAbility* own = OwnIcon(ability);
    return own ? own->Design().m_OverrideIconName : GetAbilitySpriteName(ability.m_eAbilityType);
}

Color PanelGamePlayerAbilityObject::BrightenColor(Color src, float valueBoost, float saturationBoost)
{
    const float most = std::max({src.r, src.g, src.b}), least = std::min({src.r, src.g, src.b});
    const float range = most - least;
    const float value = std::clamp(most + valueBoost, 0.0f, 1.0f);
    const float saturation = std::clamp((most > 0.0f ? range / most : 0.0f) + saturationBoost, 0.0f, 1.0f);
    const auto shade = [&](float channel, float missingOfRed) {
        return value * (1.0f - saturation * (range > 0.0f ? (most - channel) / range : missingOfRed));
    };
    return {shade(src.r, 0.0f), shade(src.g, 1.0f), shade(src.b, 1.0f), src.a};
}

// --- The displayed ability

eCharacterAbility PanelGamePlayerAbilityObject::Ability() const
{
    return _ability ? _ability->m_eAbility : eCharacterAbility::NONE;
}

float PanelGamePlayerAbilityObject::Timer() const { return _ability ? _ability->Timer() : 0.0f; }

void PanelGamePlayerAbilityObject::EnableAbility(Ptr<AbilityBase> ability, int num)
{
    if (!ability) return GameLog::Error("Invalid Ability!");
    if (!_active) PopUp();
    _ability = ability;
    _num = num;
    _active = true;
    ShowLook();
    SetCount(std::max(ability->PowerCount(), ability->ActiveCount()));
    m_passive = {};
    if (ability->isPassive)
        m_passive = OnPassiveGlowConditionsMet.Connect(Bind(this, &PanelGamePlayerAbilityObject::PassiveAbilityGlow));
    Object().SetActive(true);
    StopAllRoutines();
    StartRoutine(DelayedUpdateAbility());
}

/// Enlarges the icon for a moment, so that the beginning of the ability is noticed.
void PanelGamePlayerAbilityObject::PopUp()
{
    constexpr float scale = 1.8f, seconds = 0.3f;
    Object().SetLocalScale(Vec3(scale));
    TweenScale::Begin(Object(), seconds, Vec3(1.0f), {.ease = Ease::Out});
}

void PanelGamePlayerAbilityObject::ShowLook()
{
    const AbilityBase& ability = *_ability;
    const AdvanceAbility* own = OwnIcon(ability);
    const auto shade = [&](Color color) { return ability.isDisabled ? disabledColor : color; };
    spriteGlow->Object().SetActive(false);
    spriteIcon->SetSpriteName(GetAbilitySprite(ability));
    spriteIcon->SetColor(shade(own ? own->Design().m_OverrideInnerIconColor : Color{}));
    const bool isHarmful = AbilityCategoryDetails::Current().IsDebuff(ability.m_eAbilityType);
    spriteArrow->SetSpriteName(isHarmful ? "ClassAdvantageDown" : "ClassAdvantageUp");
    const Color fill = own ? own->Design().m_OverrideIconColor : GetAbilityFillColor(ability.m_eAbilityType);
    spriteFill->SetColor(shade(ability.IsEnhanced() ? BrightenColor(fill, 0.3f, 0.1f) : fill));
    spriteCenter->SetColor(
        shade(own ? own->Design().m_OverrideFrameColor : GetAbilityFrameColor(ability.m_eAbilityType)));
}

void PanelGamePlayerAbilityObject::DisableAbility()
{
    m_passive = {};
    _active = false;
    _ability = nullptr;
    Object().SetActive(false);
    OnAbilityRefreshEvent(_num);
}

void PanelGamePlayerAbilityObject::SetCount(int c)
{
    objCount->SetActive(c > 1);
    if (c > 1) labelCount->SetText(Text::Format("x{0}", c));
}

void PanelGamePlayerAbilityObject::OnButton_Select()
{
    if (!_ability || !_ability->a_charRef) return;
    PanelTooltip::AttemptShowTooltip(
        Object(), GameTexts::GetRunningAbilityName(*_ability),
        {.offset = 50.0f, .hue = 0.5f, .seconds = 1.0f, .fontSize = 34, .follow = PanelTooltip::Follow::UntilMoved});
}

// --- Its time

Routine PanelGamePlayerAbilityObject::DelayedUpdateAbility()
{
    while (_ability && _ability->m_IsActive) {
        ShowCooldown();
        spriteFill->SetFillAmount(_ability->TimerFactor());
        co_await NextFrame();
    }
    DisableAbility();
}

/// Shows how long an ability must rest before it takes effect again: the outer ring shows all its rests, the inner one
/// how much of the current rest is left.
void PanelGamePlayerAbilityObject::ShowCooldown()
{
    const AbilityTimer* timer = _ability->LatestActiveTimer();
    const bool rests = timer && timer->IsCooldownTriggered && timer->m_duration > 0.0f;
    spriteCooldownOuter->Object().SetActive(rests);
    spriteCooldownInner->Object().SetActive(rests && timer->CooldownInProgress);
    if (!rests) return;
    const float left = timer->CooldownInProgress ? timer->cooldownTimer : timer->cooldownDuration;
    const float turn = timer->cooldownDuration / timer->m_duration + 1.0f - timer->CooldownStartTime;
    const Color fill = spriteFill->GetColor();
    spriteCooldownOuter->SetColor({fill.r * outerShade, fill.g * outerShade, fill.b * outerShade, 1.0f});
    spriteCooldownOuter->Object().SetLocalRotation(FromEuler({0.0f, 0.0f, -turn * 360.0f}));
    spriteCooldownOuter->SetFillAmount(std::clamp(left / timer->m_duration, 0.0f, 1.0f));
    spriteCooldownInner->SetFillAmount(std::clamp(left / timer->cooldownDuration, 0.0f, 1.0f));
}

// --- Its glow

void PanelGamePlayerAbilityObject::PassiveAbilityGlow(bool enable, Ptr<AbilityBase> ability, bool isContinuous,
                                                      bool isFlashing, float duration)
{
    if (!enable || !ability || ability->m_eAbility != Ability()) return;
    const bool isRepeated = isContinuous == _isContinuous && isFlashing == _isFlashing;
    _isContinuous = isContinuous;
    _isFlashing = isFlashing;
    _glowLoopRoutine.Stop();
    spriteGlow->SetColor(BrightenColor(spriteFill->GetColor(), 0.5f, 0.2f));
    if (isFlashing && !isRepeated)
        _glowLoopRoutine = StartRoutine(Flash(duration));
    else if (isRepeated || !isContinuous)
        _glowLoopRoutine = StartRoutine(Pulse(duration));
    else
        ShowGlow(1.0f);
}

/// Shows that a passive ability has had an effect: its icon lights up and fades once within the duration. After that,
/// the icon stays lit.
Routine PanelGamePlayerAbilityObject::Pulse(float duration)
{
    const float half = std::max(duration * 0.5f, shortestHalf);
    for (float passed = 0.0f; passed < 2.0f * half; passed += Time::Delta()) {
        ShowGlow(1.0f - std::abs(passed / half - 1.0f));
        co_await NextFrame();
    }
    ShowGlow(1.0f);
}

/// Flashes twice within the duration; without a duration, for ever.
Routine PanelGamePlayerAbilityObject::Flash(float duration)
{
    const bool isEndless = duration <= shortestHalf;
    const float period = isEndless ? 1.0f : duration;
    for (float passed = 0.0f; isEndless || passed < duration; passed += Time::Delta()) {
        ShowGlow(1.0f - std::abs(std::fmod(passed * 4.0f * Pi / period, 2.0f) - 1.0f));
        co_await NextFrame();
    }
    _isFlashing = false;
    ShowGlow(_isContinuous ? 1.0f : 0.0f);
}

void PanelGamePlayerAbilityObject::ShowGlow(float strength)
{
    spriteGlow->Object().SetActive(strength > 0.0f);
    spriteGlow->SetAlpha(strength);
    spriteGlow->Object().SetLocalScale(Vec3(litScale + pulseScale * (1.0f - strength)));
}
