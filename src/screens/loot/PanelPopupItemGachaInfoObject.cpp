#include "screens/loot/PanelPopupItemGachaInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/GameNames.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupItemGachaInfoObject);

static constexpr float TIME_TOGGLE = 2.75f;

void PanelPopupItemGachaInfoObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelProbability, labelPageNo, gridItems);
    SKIPPED(f, _info, contents, _timer);
}

/// Returns the title of a group of prizes. If it consists of wrestlers who all have the same number of stars, the title
/// names this number.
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
    labelProbability->SetText(_info.Featured ? "" : PanelMenuItemObject::ChanceText(_info.Probability));
    std::vector<ItemInfo> items;
    for (const GachaItemInfo& told : _info.Info) items.push_back(told.Info);
    contents.Show(*gridItems, *labelPageNo, std::move(items), [this](PanelMenuItemObject& tile, size_t place) {
        tile.ToggleInput(false);
        if (_info.Featured || _info.ShowItemProbability) tile.ShowChance(_info.Info[place].Probability);
    });
    _timer = TIME_TOGGLE + static_cast<float>(index) * apart;
}

void PanelPopupItemGachaInfoObject::OnFrame()
{
    if ((_timer -= Time::Delta()) > 0.0f) return;
    _timer = TIME_TOGGLE;
    contents.TurnToNextPage();
}
