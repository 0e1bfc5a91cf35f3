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
    MEMBERS(f, spriteIcon, spriteFill, spriteFrame, labelTitle, labelTrigger, labelDescription);
}

void PanelPopupAbilityObject::EnableAbility(const AbilityView& view)
{
    const AbilityBase& ability = view.ability;
    using Look = PanelGamePlayerAbilityObject;
    spriteIcon->SetSpriteName(Look::GetAbilitySprite(ability));
    spriteFill->SetColor(Look::GetAbilityFillColor(ability.m_eAbilityType));
    spriteFrame->SetColor(Look::GetAbilityFrameColor(ability.m_eAbilityType));
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability))
        EnableAdvanceAbility(view, *advance);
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

void PanelPopupAbilityObject::EnableOrdinaryAbility(const AbilityView& view)
{
    ShowTexts(GameTexts::GetOwnAbilityName(view.ability, view.character.m_eNames),
              GameTexts::GetGameplayAbilityTriggerDesc(view), Description(view));
}

void PanelPopupAbilityObject::EnableSignatureMoveAbility(const AbilityView& view)
{
    const bool isAtStart = view.ability.m_TriggerSigMoveStart;
    const eMyButton move = view.ability.m_SigMoveAbilityBtn;
    ShowTexts(GameTexts::GetSignatureMoveAbilityName(move),
              GameTexts::GetSignatureMoveAbilityTriggerDesc(view, move, isAtStart),
              GameTexts::GetGameplayAbilityDesc(view, isAtStart));
}

void PanelPopupAbilityObject::EnableAdvanceAbility(const AbilityView& view, const AdvanceAbility& ability)
{
    const std::string design = std::to_string(ability.Design().m_eAdvanceAbility);
    ShowTexts(Texts::Get("k_ADV_ABILITY_TITLE_" + design),
              Texts::Format("k_ADV_ABILITY_DESC_" + design, ability.Probability()),
              GameTexts::GetGameplayAbilityDesc(view, false));
}

void PanelPopupAbilityObject::ShowTexts(const std::string& title, const std::string& trigger,
                                        const std::string& description)
{
    labelTitle->SetText(Text::ToUpper(title));
    labelTrigger->SetText(trigger);
    labelDescription->SetText(description);
}
