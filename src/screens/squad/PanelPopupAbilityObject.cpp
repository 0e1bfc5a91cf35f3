#include "screens/squad/PanelPopupAbilityObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"

LISTED_COMPONENT(PanelPopupAbilityObject);

void PanelPopupAbilityObject::Describe(Fields& f)
{
    MEMBERS(f, objSecond, spriteSecondIcon, spriteSecondFill, spriteIcon, spriteFill, spriteFrame, labelTitle,
            labelTrigger, labelDescription);
}

void PanelPopupAbilityObject::EnableAbility(const AbilityView& view)
{
    const AbilityBase& ability = view.ability;
    using Look = PanelGamePlayerAbilityObject;
    spriteIcon->SetSpriteName(Look::GetAbilitySprite(ability));
    spriteFill->SetColor(Look::GetAbilityFillColor(ability.m_eAbilityType));
    spriteFrame->SetColor(Look::GetAbilityFrameColor(ability.m_eAbilityType));
    objSecond->SetActive(false);
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability))
        EnableAdvanceAbility(view, *advance);
    else if (ability.isPowerAbility)
        EnablePowerAbility(view);
    else if (ability.m_IsSigMoveAbility)
        EnableSignatureMoveAbility(view);
    else
        EnableOrdinaryAbility(view);
}

static std::string Description(const AbilityView& view)
{
    using enum eAbilityTriggerType;
    const eAbilityTriggerType trigger = view.ability.m_eTriggerType;
    if (trigger == PASSIVE || (trigger >= START_1STAR && trigger <= START_SHOWMAN))
        return GameTexts::GetGameplayAbilityPassiveDesc(view);
    const bool isAtStart =
        (trigger >= INIT_ALL && trigger <= INIT_SIGNATURE) || trigger == INIT_SUPER || trigger == INIT_SUBMISSION;
    return GameTexts::GetGameplayAbilityDesc(view, isAtStart);
}

/// It grows with something: how often it counts now stands beside its name.
void PanelPopupAbilityObject::EnablePowerAbility(const AbilityView& view)
{
    ShowTexts(
        GameTexts::GetPowerAbilityName(view.character.m_eNames) + Text::Format("  x{0}", view.ability.PowerCount()),
        GameTexts::GetGameplayPowerAbilityTriggerDesc(view) + " " + GameTexts::GetPowerAbilityTrigger(view.ability),
        Description(view));
}

void PanelPopupAbilityObject::EnableOrdinaryAbility(const AbilityView& view)
{
    const bool isDrawn = view.ability.randomType != eCharacterAbility::NONE;
    ShowTexts(isDrawn ? GameTexts::GetRunningAbilityName(view.ability)
                      : GameTexts::GetOwnAbilityName(view.ability, view.character.m_eNames),
              GameTexts::GetGameplayAbilityTriggerDesc(view), Description(view));
}

void PanelPopupAbilityObject::EnableSignatureMoveAbility(const AbilityView& view)
{
    const bool isAtStart = view.ability.m_TriggerSigMoveStart;
    const bool isDrawn = view.ability.randomType != eCharacterAbility::NONE;
    const eMyButton move = view.ability.m_SigMoveAbilityBtn;
    ShowTexts(GameTexts::GetSignatureMoveAbilityName(move) +
                  (isDrawn ? "  " + GameTexts::GetRunningAbilityName(view.ability) : ""),
              GameTexts::GetSignatureMoveAbilityTriggerDesc(view, move, isAtStart),
              GameTexts::GetGameplayAbilityDesc(view, isAtStart));
}

void PanelPopupAbilityObject::EnableAdvanceAbility(const AbilityView& view, const AdvanceAbility& ability)
{
    const AdvanceAbilityData& design = ability.Design();
    const std::string number = std::to_string(design.m_eAdvanceAbility);
    const std::string most =
        design.MaxStackCount > 0 ? " | " + Texts::Format("k_ADV_ABILITY_MAX_COUNT", design.MaxStackCount) : "";
    ShowTexts(Texts::Get("k_ADV_ABILITY_TITLE_" + number),
              Texts::Format("k_ADV_ABILITY_DESC_" + number, ability.Probability()) + most,
              GameTexts::GetGameplayAbilityDesc(view, false));
    if (!ability.HasOwnIcon()) ShowSecond(view, ability);
}

void PanelPopupAbilityObject::ShowSecond(const AbilityView& view, const AdvanceAbility& first)
{
    for (const Ptr<AbilityBase>& other : view.character.m_MyCharAdvAbilities) {
        const auto& second = static_cast<const AdvanceAbility&>(*other);
        if (second.IsFirst() || &second.Design() != &first.Design()) continue;
        objSecond->SetActive(true);
        spriteSecondIcon->SetSpriteName(PanelGamePlayerAbilityObject::GetAbilitySprite(second));
        spriteSecondFill->SetColor(PanelGamePlayerAbilityObject::GetAbilityFillColor(second.m_eAbilityType));
    }
}

void PanelPopupAbilityObject::Lock()
{
    constexpr float dull = 0.45f;
    Object().Get<Widget>()->SetAlpha(dull);
}

void PanelPopupAbilityObject::ShowTexts(const std::string& title, const std::string& trigger,
                                        const std::string& description)
{
    labelTitle->SetText(Text::ToUpper(title));
    labelTrigger->SetText(trigger);
    labelDescription->SetText(description);
}
