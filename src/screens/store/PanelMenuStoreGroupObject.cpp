#include "screens/store/PanelMenuStoreGroupObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/store/PanelMenuStoreItem.h"

LISTED_COMPONENT(PanelMenuStoreGroupObject);

static constexpr const char* layouts[] = {
    "PanelMenuStoreItem",                // the tile for most products; two such tiles fit one above the other
    "PanelMenuStoreItemGachaObject",     // the tile for loot cases
    "PanelMenuStoreItemOfferObject",     // the tile for bundles of several items
    "PanelMenuStoreItemContainerObject", // the tile for a choice of bundles
    "PanelMenuStoreItemSimpleObject2",   // the tile for offers with several parts
    "PanelMenuStoreItemHeroObject",      // the tile for wrestlers who are for sale for a short time
};

static size_t KindOf(const StoreDataItem& product)
{
    switch (product.m_ItemCategory) {
    case eItemCategory::GACHA:
        return 1;
    case eItemCategory::ITEM_BUNDLE:
        return 2;
    case eItemCategory::CONTAINER:
    case eItemCategory::CONTAINER_OFFER:
        return 3;
    case eItemCategory::CHAINED_OFFER:
        return 4;
    case eItemCategory::CHARACTERS:
        return product.CurrentSale().Countdown() ? 5 : 0;
    default:
        return 0;
    }
}

void PanelMenuStoreGroupObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, objItems);
    SKIPPED(f, m_tiles, m_used, _width);
}

PanelMenuStoreItem* PanelMenuStoreGroupObject::Take(size_t kind)
{
    std::vector<Ref<PanelMenuStoreItem>>& tiles = m_tiles[kind];
    if (m_used[kind] == tiles.size())
        tiles.push_back(
            Templates::Make<PanelMenuStoreItem>(std::string("03_UI_Assets/Prefabs/Menu/") + layouts[kind], *objItems));
    return tiles[m_used[kind]++].Get();
}

void PanelMenuStoreGroupObject::EnableGroup(const std::string& title, const std::vector<StoreDataItem>& products)
{
    labelTitle->SetText(title);
    labelTitle->Object().SetActive(!title.empty());
    m_used = {};
    std::vector<PanelMenuStoreItem*> tiles;
    for (const StoreDataItem& product : products) {
        PanelMenuStoreItem* tile = Take(KindOf(product));
        if (!tile) continue;
        tile->Object().SetActive(true);
        tile->EnableItem(product);
        tiles.push_back(tile);
    }
    for (size_t kind = 0; kind < kinds; ++kind)
        for (size_t i = m_used[kind]; i < m_tiles[kind].size(); ++i) m_tiles[kind][i]->Object().SetActive(false);
    Place(tiles);
}

/// Places the tiles from left to right. Two low tiles share a column, even if a high tile stands between them in the
/// list.
void PanelMenuStoreGroupObject::Place(const std::vector<PanelMenuStoreItem*>& tiles)
{
    constexpr float gap = 12.0f, lowest = 400.0f;
    float x = 0.0f;
    // x position of the latest column that still has room, since only one low tile stands in it; absent if there is
    // none
    std::optional<float> room;
    for (PanelMenuStoreItem* tile : tiles) {
        const auto* widget = tile->Object().Get<Widget>();
        const auto width = static_cast<float>(widget->Width()), height = static_cast<float>(widget->Height());
        const bool isLow = height < lowest;
        const float up = isLow ? (height + gap) * 0.5f : 0.0f;
        if (isLow && room) {
            tile->Object().SetLocalPosition({*std::exchange(room, std::nullopt), -up, 0.0f});
            continue;
        }
        tile->Object().SetLocalPosition({x + width * 0.5f, up, 0.0f});
        if (isLow) room = x + width * 0.5f;
        x += width + gap;
    }
    _width = std::max(x - gap, 0.0f);
}

PanelMenuStoreItem*
PanelMenuStoreGroupObject::GetItemMatch(const std::function<bool(const StoreDataItem&)>& isWanted) const
{
    for (const auto& tiles : m_tiles)
        for (const Ref<PanelMenuStoreItem>& tile : tiles)
            if (tile->Object().IsActive() && isWanted(tile->Item())) return tile.Get();
    return nullptr;
}
