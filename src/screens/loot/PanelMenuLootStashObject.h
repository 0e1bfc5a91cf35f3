// Something that waits in the stash, and for how long it still does. A tap chooses it, another one lets it go.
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
    Ref<Widget> spriteSelected; // red where he has no room for it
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
