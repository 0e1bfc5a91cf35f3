/*
 * Shows the title and description of one enhancement and keeps the function that its button calls.
 * The row itself doesn't know what choosing means; that is up to the popup which fills it.
 */
#include "screens/nodemap/PanelPopUpEnhancementChoicesObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/BonusTexts.h"
#include "roster/stats/EnhancementData.h"

LISTED_COMPONENT(PanelPopUpEnhancementChoicesObject);

void PanelPopUpEnhancementChoicesObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelName, buttonUse, &PanelPopUpEnhancementChoicesObject::OnButton_Select);
    SKIPPED(f, m_choose);
}

void PanelPopUpEnhancementChoicesObject::EnableEnhancementChoiceObject(const EnhancementData& enhancement,
                                                                       std::function<void()> choose)
{
    const auto& [type, value, player] = enhancement;
    labelTitle->SetText(GameTexts::GetGameplayEnhancementTitle(type, value));
    labelName->SetText(GameTexts::GetGameplayEnhancementDesc(type, value, player));
    m_choose = std::move(choose);
    // Must follow the move above, since `choose` no longer holds the function by then.
    buttonUse->SetActive(m_choose != nullptr);
}
