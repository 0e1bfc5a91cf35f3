// What the player can buy, a tab for each section of the catalogue that has something for him.
#pragma once

#include "ui/framework/PanelBase.h"

#include <string>
#include <vector>

class Grid;
class ScrollView;
enum class eItemCategory : int;

// At rest: what costs money.
class PanelMenuStore : public PanelBase
{
public:
    /// Opens the store at one of the catalogue's sections.
    static void ShowStoreTab(size_t section);
    /// Where the first such thing is sold. Any of its kind: -1.
    static void ShowStoreCategory(eItemCategory category, int subType);
    /// With a closer look at that product; at the offers where there is no such thing.
    static void ShowStoreProduct(const std::string& productID);

    Ref<ScrollView> scrollItems;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void ChangeSection(size_t section);
    void LoadItems();

    std::vector<size_t> m_sections; // of the catalogue, one for each tab
    size_t m_section = 0;
};
