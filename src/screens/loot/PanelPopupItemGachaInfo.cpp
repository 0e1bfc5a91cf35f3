#include "screens/loot/PanelPopupItemGachaInfo.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "screens/loot/PanelPopupItemGachaInfoObject.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupItemGachaInfo);

void PanelPopupItemGachaInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, gridContents, scrollContents);
}

static bool ComesFirst(const GachaItemInfoGroup& a, const GachaItemInfoGroup& b)
{
    if (a.Featured != b.Featured) return a.Featured;
    if (a.Priority != b.Priority) return a.Priority > b.Priority;
    return ItemInfo::Compare(a.Info.front().Info, b.Info.front().Info) < 0;
}

void PanelPopupItemGachaInfo::ShowPopup(const Gacha& gacha)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    const int type = static_cast<int>(gacha.m_eGachaCollectionType);
    labelTitle->SetText(PanelMenuItemObject::GetTitle(eItemCategory::GACHA, type, 0));
    std::vector<GachaItemInfoGroup> groups = gacha.Upgraded().GetGachaProbabilityInfo(PlayerData::Level());
    std::erase_if(groups, [](const GachaItemInfoGroup& group) { return group.Info.empty(); });
    std::ranges::stable_sort(groups, ComesFirst);
    const auto rows =
        Templates::MakeMany<PanelPopupItemGachaInfoObject>("03_UI_Assets/Prefabs/Popup/PanelPopupItemGachaInfoObject",
                                                           gridContents->Object(), groups.size(), "{0:D2}_Info");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->InitInfo(static_cast<int>(i), std::move(groups[i]));
    gridContents->Reposition();
    scrollContents->InvalidateBounds();
    scrollContents->ResetPosition();
}
