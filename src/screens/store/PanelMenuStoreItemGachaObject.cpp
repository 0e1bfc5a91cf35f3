#include "screens/store/PanelMenuStoreItemGachaObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/rewards/LootOpening.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuStoreItemGachaObject);

static constexpr size_t MAX_CONTENTS = 6;
static constexpr float TIME_CONTENTS = 3.5f;

void PanelMenuStoreItemGachaObject::Describe(Fields& f)
{
    PanelMenuStoreItem::Describe(f);
    MEMBERS(f, labelContents, gridContents, labelPageNo);
    SKIPPED(f, contents, itemObjects, contentIndex, m_untilNext);
}

void PanelMenuStoreItemGachaObject::LoadIcon()
{
    PanelMenuStoreItem::LoadIcon();
    const Gacha* gacha = ItemTables::Current().GetGacha(static_cast<GachaType>(m_product.m_subType1));
    contents = gacha ? LootOpening::ForPlayer(*gacha).GetGachaInfo(PlayerData::Level()) : std::vector<ItemInfo>();
    std::ranges::stable_sort(contents,
                             [](const ItemInfo& a, const ItemInfo& b) { return ItemInfo::Compare(a, b) < 0; });
    labelContents->SetText(gacha ? PanelPopupItemInfo::ContentsCaption(*gacha, contents.size()) : "");
    itemObjects =
        Rows::For<PanelMenuItemObject>(*gridContents, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", MAX_CONTENTS);
    for (PanelMenuItemObject* item : itemObjects) item->InitItem(false);
    ShowPage(0);
}

size_t PanelMenuStoreItemGachaObject::PageCount() const { return (contents.size() + MAX_CONTENTS - 1) / MAX_CONTENTS; }

void PanelMenuStoreItemGachaObject::ShowPage(size_t page)
{
    contentIndex = page;
    m_untilNext = TIME_CONTENTS;
    for (size_t i = 0; i < itemObjects.size(); ++i) {
        const size_t entry = page * MAX_CONTENTS + i;
        if (entry < contents.size())
            itemObjects[i]->EnableItem(contents[entry], false);
        else
            itemObjects[i]->DisableItem();
    }
    gridContents->Reposition();
    labelPageNo->SetText(PageCount() > 1 ? Text::Format("{0}/{1}", page + 1, PageCount()) : "");
}

void PanelMenuStoreItemGachaObject::OnFrame()
{
    constexpr float small = 0.6f, seconds = 0.25f;
    if (PageCount() < 2 || (m_untilNext -= Time::Delta()) > 0.0f) return;
    ShowPage((contentIndex + 1) % PageCount());
    for (PanelMenuItemObject* item : itemObjects) {
        item->Object().SetLocalScale(Vec3(small));
        TweenScale::Begin(item->Object(), seconds, Vec3(1.0f), {.ease = Ease::BackOut});
    }
}
