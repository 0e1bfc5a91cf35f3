#include "screens/loot/PanelPopupItemGachaInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/texts/GameNames.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupItemGachaInfoObject);

static constexpr size_t INIT_ITEMS = 6; // on a page
static constexpr float TIME_TOGGLE = 2.75f;

void PanelPopupItemGachaInfoObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelProbability, labelPageNo, gridItems);
    SKIPPED(f, _info, itemObjects, contentIndex, _timer);
}

/// Wrestlers by their stars, where all have the same.
static std::string TitleOf(const GachaItemInfoGroup& group)
{
    if (group.Featured) return Texts::Get("k_LOOT_FEATURED");
    const ItemInfo& first = group.Info.front().Info;
    if (first.Item != eItemCategory::CHARACTERS) return GameTexts::GetItemCatName(first);
    const bool isShared = std::ranges::all_of(
        group.Info, [&](const GachaItemInfo& item) { return item.Info.Subtype2 == first.Subtype2; });
    return GameTexts::GetItemCatName(first.Item, -1, isShared ? first.Subtype2 : -1);
}

void PanelPopupItemGachaInfoObject::InitInfo(int index, GachaItemInfoGroup group)
{
    constexpr float apart = 0.75f;
    _info = std::move(group);
    labelTitle->SetText(TitleOf(_info));
    labelProbability->SetText(_info.Featured ? "" : Text::Format("{0}%", _info.Probability));
    itemObjects =
        Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", gridItems->Object(),
                                                 std::min(_info.Info.size(), INIT_ITEMS), "{0}_Item");
    for (const auto& item : itemObjects) item->InitItem(false);
    ShowPage(0);
    _timer += static_cast<float>(index) * apart;
}

int PanelPopupItemGachaInfoObject::PageCount() const
{
    return static_cast<int>((_info.Info.size() + INIT_ITEMS - 1) / INIT_ITEMS);
}

void PanelPopupItemGachaInfoObject::ShowPage(int page)
{
    contentIndex = page;
    _timer = TIME_TOGGLE;
    size_t next = static_cast<size_t>(page) * INIT_ITEMS;
    for (const auto& item : itemObjects) {
        if (next >= _info.Info.size()) {
            item->DisableItem();
            continue;
        }
        const GachaItemInfo& told = _info.Info[next++];
        item->EnableItem(told.Info, false);
        item->ToggleInput(false);
        if (_info.Featured || _info.ShowItemProbability) item->ShowChance(told.Probability);
    }
    gridItems->Reposition();
    labelPageNo->SetText(PageCount() > 1 ? Text::Format("{0}/{1}", page + 1, PageCount()) : "");
}

void PanelPopupItemGachaInfoObject::OnFrame()
{
    if (PageCount() > 1 && (_timer -= Time::Delta()) <= 0.0f) ShowPage((contentIndex + 1) % PageCount());
}
