#include "screens/quests/PanelMenuTriumph.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "modes/quests/CollectionManager.h"
#include "screens/quests/PanelMenuTriumphObject.h"
#include "services/analytics/Reports.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIListWrap.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuTriumph);

void PanelMenuTriumph::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollTriumph, gridTriumph);
    SKIPPED(f, triumphObjects);
}

void PanelMenuTriumph::InitializePanel()
{
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuTriumph::FitWindow);
}

/// Creates as many cards as fit into the window, and one more for scrolling.
void PanelMenuTriumph::FitWindow()
{
    const auto cards = static_cast<size_t>(std::ceil(UIManager::GetRelativeSize().x / gridTriumph->cellSize)) + 1;
    if (cards == triumphObjects.size()) return;
    for (const auto& card : triumphObjects) card->Object().DestroyNow();
    triumphObjects = Templates::MakeMany<PanelMenuTriumphObject>("03_UI_Assets/Prefabs/Menu/PanelMenuTriumphObject",
                                                                 gridTriumph->Object(), cards, "{0:D2}_Triumph");
    gridTriumph->Reposition(0); // makes the list place the new cards even while it is hidden
    if (IsOpen()) ShowTriumphs();
}

void PanelMenuTriumph::PrepareEnablePanel(bool)
{
    Reports::Record("OnTriumph_Home");
    ShowTriumphs();
    // the cards have marked what is new, so it counts as seen from now on
    CollectionManager::Current().SetTriumphsVisited();
}

void PanelMenuTriumph::ShowTriumphs()
{
    // the last card announces more triumphs
    const int count = static_cast<int>(CollectionManager::Current().Triumphs.size()) + 1;
    gridTriumph->Init(count, UIManager::GetRelativeSize().x, [this](int index, int row) { WrapTriumphs(index, row); });
    for (int i = 0; i < static_cast<int>(triumphObjects.size()); ++i) WrapTriumphs(i, i);
    scrollTriumph->ResetPosition();
}

void PanelMenuTriumph::WrapTriumphs(int index, int row)
{
    const auto& triumphs = CollectionManager::Current().Triumphs;
    const auto card = static_cast<size_t>(index), which = static_cast<size_t>(row);
    if (card >= triumphObjects.size()) return;
    triumphObjects[card]->Object().SetActive(which <= triumphs.size());
    triumphObjects[card]->EnableTriumph(row, which < triumphs.size() ? triumphs[which].get() : nullptr);
}
