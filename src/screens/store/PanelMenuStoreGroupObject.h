// Products side by side under a common title, each on a suitable tile. Used for the groups of the store's sections, and
// in popups with a choice.
#pragma once

#include "engine/scene/Component.h"
#include "shop/StoreDataItem.h"

#include <array>
#include <functional>

class Label;
class PanelMenuStoreItem;

class PanelMenuStoreGroupObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<SceneObject> objItems;

    void Describe(Fields& f) override;
    void EnableGroup(const std::string& title, const std::vector<StoreDataItem>& products);
    /// The width of the group, in units of the layout.
    float Width() const { return _width; }
    /// The first tile whose product is wanted; null if there is none.
    PanelMenuStoreItem* GetItemMatch(const std::function<bool(const StoreDataItem&)>& isWanted) const;

private:
    static constexpr size_t kinds = 6;

    PanelMenuStoreItem* Take(size_t kind);
    void Place(const std::vector<PanelMenuStoreItem*>& tiles);

    // the tiles of each kind, which are kept and filled again with other products
    std::array<std::vector<Ref<PanelMenuStoreItem>>, kinds> m_tiles;
    std::array<size_t, kinds> m_used{};
    float _width = 0.0f;
};
