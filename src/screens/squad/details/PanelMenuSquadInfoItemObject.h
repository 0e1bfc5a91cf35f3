// An item that improves a wrestler for good: how many of it the player has, and how many the wrestler has had.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"
#include "roster/teams/SquadInfo.h"

#include <functional>

class CharacterDetails;
class Label;
class PanelMenuItemObject;

class PanelMenuSquadInfoItemObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName, labelAmount;
    // Says why the wrestler can't have the item. For the item "free agent's contract", with which a wrestler may fight
    // for any show, says how long it still works.
    Ref<Label> labelActive;
    std::function<void(const ItemInfo&)> OnSelect;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void EnableItem(const CharacterDetails& details, const ItemInfo& info);
    void OnButton_Select() { OnSelect(_info); }

private:
    void ShowState(const CharacterDetails& details);
    Routine UpdateFreeAgent();

    ItemInfo _info;
    SquadInfo m_who;
};
