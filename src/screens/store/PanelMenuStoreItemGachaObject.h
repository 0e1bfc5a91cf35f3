// A loot case on the store's shelf. The items that may be in it are shown on pages that take turns.
#pragma once

#include "screens/store/PanelMenuStoreItem.h"
#include "ui/shared/ItemPages.h"

class Grid;

class PanelMenuStoreItemGachaObject : public PanelMenuStoreItem
{
public:
    Ref<Label> labelContents;
    Ref<Grid> gridContents;
    Ref<VideoButton> buttonSpeedUp; // shown while the player waits for the next free case; a video shortens the wait

    void Describe(Fields& f) override;
    void OnFrame() override;

protected:
    void LoadIcon() override;

private:
    ItemPages contents;
    float m_untilNext = 0.0f; // seconds until the next page
};
