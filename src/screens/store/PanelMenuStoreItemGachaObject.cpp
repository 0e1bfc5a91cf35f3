#include "screens/store/PanelMenuStoreItemGachaObject.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/rewards/LootOpening.h"
#include "screens/loot/PanelMenuLootGachaObject.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/VideoButton.h"

LISTED_COMPONENT(PanelMenuStoreItemGachaObject);

static constexpr float TIME_CONTENTS = 3.5f;

void PanelMenuStoreItemGachaObject::Describe(Fields& f)
{
    PanelMenuStoreItem::Describe(f);
    MEMBERS(f, labelContents, gridContents, buttonSpeedUp);
    SKIPPED(f, contents, m_untilNext);
}

void PanelMenuStoreItemGachaObject::LoadIcon()
{
    PanelMenuStoreItem::LoadIcon();
    const Gacha* gacha = ItemTables::Current().GetGacha(static_cast<GachaType>(m_product.m_subType1));
    std::vector<ItemInfo> items =
        gacha ? LootOpening::CaseForPlayer(*gacha).GetGachaInfo(PlayerData::Level()) : std::vector<ItemInfo>();
    labelContents->SetText(gacha ? PanelPopupItemInfo::ContentsCaption(*gacha, items.size()) : "");
    contents.ShowOne(*gridContents, std::move(items));
    m_untilNext = TIME_CONTENTS;
    buttonSpeedUp->Hide();
    if (m_product.IsFreeCase())
        PanelMenuLootGachaObject::OfferSpeedUp(*buttonSpeedUp, static_cast<GachaType>(m_product.m_subType1),
                                               Bind(this, [this] { EnableItem(StoreDataItem(m_product)); }));
}

void PanelMenuStoreItemGachaObject::OnFrame()
{
    if ((m_untilNext -= Time::Delta()) > 0.0f) return;
    m_untilNext = TIME_CONTENTS;
    contents.TurnToNextPage();
}
