// A loot case on the store's shelf. What may be in it goes by, page after page.
#pragma once

#include "screens/store/PanelMenuStoreItem.h"

class Grid;

class PanelMenuStoreItemGachaObject : public PanelMenuStoreItem
{
public:
    Ref<Label> labelContents;
    Ref<Grid> gridContents;
    Ref<Label> labelPageNo;

    void Describe(Fields& f) override;
    void OnFrame() override;

protected:
    void LoadIcon() override;

private:
    void ShowPage(size_t page);
    size_t PageCount() const;

    std::vector<ItemInfo> contents;
    std::vector<PanelMenuItemObject*> itemObjects;
    size_t contentIndex = 0; // the page
    float m_untilNext = 0.0f;
};
