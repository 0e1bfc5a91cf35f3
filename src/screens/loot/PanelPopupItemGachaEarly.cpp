#include "screens/loot/PanelPopupItemGachaEarly.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "items/tables/ItemTables.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupItemGachaEarly);

void PanelPopupItemGachaEarly::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, objInfo, m_DateMonth, m_Chance);
}

/// Shows on which dates the loot case improves. The texts belong to the case and are optional. The first one is left
/// out if m_UpgradesLeft is 1: the improvement that it speaks of has happened then.
void PanelPopupItemGachaEarly::ShowPopup(const Gacha& gacha)
{
    labelTitle->SetText(
        PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(gacha.m_eGachaCollectionType), 0));
    const std::string type = "k_POP_" + EnumText(gacha.m_eGachaCollectionType);
    for (size_t i = 0; i < most; ++i) {
        const std::string date = Text::Format("{0}_DATE_{1}", type, i + 1);
        const std::string chance = Text::Format("{0}_CHANCE_{1}", type, i + 1);
        const bool isOver = i == 0 && gacha.m_UpgradesLeft == 1;
        const bool isTold = !isOver && Texts::Has(date) && Texts::Has(chance);
        objInfo[i]->SetActive(isTold);
        if (!isTold) continue;
        m_DateMonth[i]->SetText(Texts::Get(date));
        m_Chance[i]->SetText(Texts::Get(chance));
    }
}
