#include "ui/framework/TabStrip.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/TextKey.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"

LISTED_COMPONENT(TabStrip);

void TabStrip::Describe(Fields& f)
{
    Component::Describe(f);
    SKIPPED(f, m_tabs, m_highlighted);
}

void TabStrip::Init(const std::vector<std::string>& captions, std::function<void(int)> onTab)
{
    m_tabs = Templates::MakeMany<PanelMenuSubNavigationObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSubNavigationObject",
                                                               Object(), captions.size(), "Tab_{0}");
    constexpr int gap = 8;
    Grid& grid = *Object().Get<Grid>();
    for (int i = 0; i < static_cast<int>(m_tabs.size()); ++i) {
        PanelMenuSubNavigationObject& tab = At(i);
        tab.Get<Widget>()->SetWidth(static_cast<int>(grid.cellWidth) - gap);
        tab.InitializeNav(i);
        tab.EnableNav("");
        for (const Ref<Label>& label : {tab.labelSelected, tab.labelDeselected})
            label->Object().GetOrAdd<TextKey>().SetKey(captions[static_cast<size_t>(i)]);
        tab.OnSelect = [this, i, onTab] {
            if (i != m_highlighted) onTab(i);
        };
    }
    grid.Reposition();
}

PanelMenuSubNavigationObject& TabStrip::At(int tab) const { return *m_tabs.at(static_cast<size_t>(tab)); }

void TabStrip::Highlight(int tab)
{
    m_highlighted = tab;
    for (int i = 0; i < static_cast<int>(m_tabs.size()); ++i) At(i).HighlightNav(i == tab);
}
