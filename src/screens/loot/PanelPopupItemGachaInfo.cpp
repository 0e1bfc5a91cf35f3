#include "screens/loot/PanelPopupItemGachaInfo.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "player/PlayerData.h"
#include "player/rewards/LootOpening.h"
#include "screens/loot/PanelPopupItemGachaInfoObject.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupItemGachaInfo);

void PanelPopupItemGachaInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, gridContents, scrollContents);
    SKIPPED(f, gachaInfo, m_loaded);
}

static bool IsRarer(const GachaItemInfoGroup& a, const GachaItemInfoGroup& b)
{
    if (a.Featured != b.Featured) return a.Featured;
    if (a.Priority != b.Priority) return a.Priority > b.Priority;
    return ItemInfo::Compare(a.Info.front().Info, b.Info.front().Info) < 0;
}

void PanelPopupItemGachaInfo::ShowPopup(const Gacha& gacha)
{
    const int type = static_cast<int>(gacha.m_eGachaCollectionType);
    labelTitle->SetText(PanelMenuItemObject::GetTitle(eItemCategory::GACHA, type, 0));
    gachaInfo = LootOpening::CaseForPlayer(gacha).GetGachaProbabilityInfo(PlayerData::Level());
    std::erase_if(gachaInfo, [](const GachaItemInfoGroup& group) { return group.Info.empty(); });
    std::ranges::stable_sort(gachaInfo, IsRarer);
}

/// Adds one row in each frame, so that the popup opens without a delay.
Routine PanelPopupItemGachaInfo::LoadContents()
{
    for (; m_loaded < gachaInfo.size(); co_await NextFrame()) {
        const auto row = Templates::Make<PanelPopupItemGachaInfoObject>(
            "03_UI_Assets/Prefabs/Popup/PanelPopupItemGachaInfoObject", gridContents->Object());
        if (!row) break;
        row->InitInfo(static_cast<int>(m_loaded), std::move(gachaInfo[m_loaded]));
        ++m_loaded;
        gridContents->Reposition();
        scrollContents->InvalidateBounds();
        if (m_loaded == 1) scrollContents->ResetPosition();
    }
}
