// An item in the stash, and how long it stays there. A tap chooses it or drops the choice.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>

class CountdownLabel;
class OwnedStack;
class PanelMenuItemObject;
class Widget;

class PanelMenuLootStashObject : public Component
{
public:
    Ref<PanelMenuItemObject> itemObject;
    Ref<Widget> spriteSelected; // red if the player has no room for the item
    Ref<CountdownLabel> labelTime;
    std::function<void()> OnSelect;

    void EnableStash(const std::shared_ptr<OwnedStack>& item);
    void SelectStash(bool selected, bool isValid);
    const std::shared_ptr<OwnedStack>& StashItem() const { return _stashItem; }
    void OnButton_Select();

    void Describe(Fields& f) override;

private:
    std::shared_ptr<OwnedStack> _stashItem;
};
