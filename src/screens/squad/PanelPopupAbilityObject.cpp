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

void PanelPopupAbilityObject::EnableAbility(const CharacterDetails& details, const AbilityBase& ability)
{
    using Look = PanelGamePlayerAbilityObject;
    spriteIcon->SetSpriteName(Look::GetAbilitySprite(ability));
    spriteFill->SetColor(Look::GetAbilityFillColor(ability.m_eAbilityType));
    spriteFrame->SetColor(Look::GetAbilityFrameColor(ability.m_eAbilityType));
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability))
        EnableAdvanceAbility(details, *advance);
    else if (ability.m_IsSigMoveAbility)
        EnableSignatureMoveAbility(details, ability);
    else
        EnableOrdinaryAbility(details, ability);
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

void PanelPopupAbilityObject::EnableOrdinaryAbility(const CharacterDetails& details, const AbilityBase& ability)
{
    const AbilityView view{.ability = ability, .character = details, .useSynergy = false};
    ShowTexts(GameTexts::GetOwnAbilityName(ability, details.m_eNames), GameTexts::GetGameplayAbilityTriggerDesc(view),
              Description(view));
}

void PanelPopupAbilityObject::EnableSignatureMoveAbility(const CharacterDetails& details, const AbilityBase& ability)
{
    const AbilityView view{.ability = ability, .character = details, .useSynergy = false};
    const eMyButton move = ability.m_SigMoveAbilityBtn;
    ShowTexts(GameTexts::GetSignatureMoveAbilityName(move),
              GameTexts::GetSignatureMoveAbilityTriggerDesc(view, move, ability.m_TriggerSigMoveStart),
              GameTexts::GetGameplayAbilityDesc(view, ability.m_TriggerSigMoveStart));
}

void PanelPopupAbilityObject::EnableAdvanceAbility(const CharacterDetails& details, const AdvanceAbility& ability)
{
    const AbilityView view{.ability = ability, .character = details, .useSynergy = false};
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
