// What the player can buy, a tab for each section of the catalogue that has something for him.
#pragma once

#include "ui/framework/PanelBase.h"

#include <string>
#include <vector>

class Grid;
class ScrollView;

// At rest: what costs money, and opening it at one of its places.
class PanelMenuStore : public PanelBase
{
public:
    static inline std::string calledProduct; // its identifier; the store shows it when it opens next

    Ref<ScrollView> scrollItems;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void RegisterListeners() override;

private:
    void ChangeSection(size_t section);
    void LoadItems();
    void ShowCalledProduct();

    std::vector<size_t> m_sections; // of the catalogue, one for each tab
    size_t m_section = 0;
};
