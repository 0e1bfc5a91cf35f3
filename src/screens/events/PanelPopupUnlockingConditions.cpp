#include "screens/events/PanelPopupUnlockingConditions.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/kinds/eMoveType.h"
#include "fight/texts/GameNames.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "ui/framework/popups/PopupManager.h"

LISTED_COMPONENT(PanelPopupUnlockingConditions);

void PanelPopupUnlockingConditions::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelDescription, tableConditions);
}

static std::string SuperStarText(const CampaignEventData& wish)
{
    std::vector<std::string> parts;
    if (wish.m_SuperStarValue != eCharacterNames::None)
        parts.push_back(GameTexts::GetCharacterName(wish.m_SuperStarValue));
    if (wish.m_OverdriveValue > 0)
        parts.push_back(Texts::Format("k_CAMPAIGN_EVENT_LOCKED_OVERDRIVE", wish.m_OverdriveValue));
    if (wish.m_ClassValue != eCharacterColors::MAX) parts.push_back(GameTexts::GetClassName(wish.m_ClassValue));
    if (wish.m_brandValue != eShowType::NONE) parts.push_back(GameTexts::GetShowTypeName(wish.m_brandValue));
    return Texts::Format("k_CAMPAIGN_EVENT_LOCKED_CHAR", Texts::Listed(parts));
}

static std::string AbilityText(const CampaignEventData& wish)
{
    std::vector<std::string> names;
    for (const eCharacterAbility ability : {wish.m_BuffValue, wish.m_DebuffValue})
        if (ability != eCharacterAbility::NONE) names.push_back(Texts::Get("k_ABILITY_" + EnumText(ability)));
    return Texts::Format("k_CAMPAIGN_EVENT_LOCKED_BUFF", Texts::Listed(names));
}

void PanelPopupUnlockingConditions::AddCondition(const std::string& text, std::optional<bool> isMet)
{
    const auto row = Templates::Make<PanelPopupEntryCriteriaObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupEntryCriteriaObject", tableConditions->Object());
    row->Show(text, isMet.value_or(true), {});
    row->spriteMark->Object().SetActive(isMet.has_value());
}

void PanelPopupUnlockingConditions::ShowPopup(const CampaignEventData& wish, const std::optional<Missed>& missed,
                                              const char* rule)
{
    const auto isMet = [&](bool Missed::* part) { return missed ? std::optional(!((*missed).*part)) : std::nullopt; };
    labelDescription->SetText(
        Texts::Get(missed ? "k_CAMPAIGN_EVENT_LOCKED_DESC_CURRENT" : "k_CAMPAIGN_EVENT_LOCKED_DESC"));
    if (wish.IsSuperStarConditions())
        AddCondition(SuperStarText(wish) + (rule ? "\n" + Texts::Get(rule) : ""), isMet(&Missed::superStar));
    if (wish.IsBuffConditions()) AddCondition(AbilityText(wish), isMet(&Missed::ability));
    if (wish.IsAttackConditions())
        AddCondition(Texts::Format("k_CAMPAIGN_EVENT_LOCKED_MOVE", GameTexts::GetLastMoveName(wish.m_MoveTypeValue)),
                     isMet(&Missed::attack));
    tableConditions->Reposition();
}

void PanelPopupUnlockingConditions::Warn(const CampaignEventData& wish, bool isForMen,
                                         PopupManagerButtonDelegate callback)
{
    const auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupUnlockingConditions>(
        "PanelPopupUnlockingConditionsYesNo", "", std::move(callback));
    if (!popup) return;
    popup->ShowPopup(wish, std::nullopt, isForMen ? "k_NODE_REQ_MEN" : "k_NODE_REQ_WOMEN");
    popup->labelDescription->SetText(Texts::Get("k_CAMPAIGN_EVENT_LOCKED_DESC_CURRENT"));
}
