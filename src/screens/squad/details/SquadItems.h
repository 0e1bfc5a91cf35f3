// Items that improve a wrestler for good, beyond his ranks: overdrive, skills and, for some, a free agent's contract.
#pragma once

#include "items/ItemInfo.h"
#include "roster/teams/SquadInfo.h"
#include "screens/squad/upgrades/Celebration.h"

#include "engine/scene/SceneObject.h"

#include <functional>

class CharacterDetails;
class Grid;
class Label;

class SquadItems : public Component
{
public:
    Ref<Grid> gridItems;
    Ref<Label> labelItemsEmpty;
    std::function<void(Celebration)> done; // called after the wrestler has received an item

    void Describe(Fields& f) override;
    /// Shows the items for one of the player's wrestlers; null: the player doesn't have the wrestler.
    void Show(const CharacterDetails* own);
    /// A free agent's contract works for some time, and then rests before it can be used again. Shows how long the
    /// present one of these periods still lasts.
    void ShowFreeAgent() { OnItemSelect(ItemInfo::Of(eItemCategory::FREE_AGENT, 0, 0, 1)); }

    /// Whether the wrestler can still use the item.
    static bool Helps(const ItemId& item, const CharacterDetails& who);

private:
    void OnItemSelect(const ItemInfo& info);
    void OnPopupItemUse(const ItemInfo& item);

    SquadInfo m_who;
};
