// A row of tabs for the views of a single screen. The row that all screens share is PanelMenuSubNavigation.
//
//     tabs->Init({"k_TAB_ZARUVEROZE", "k_TAB_MANAGERS"}, [this](int tab) { ShowTab(tab); });
//     tabs->Highlight(0);
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>
#include <vector>

class PanelMenuSubNavigationObject;

class TabStrip : public Component
{
public:
    void Describe(Fields& f) override;
    /// Prepares the tabs; must be called once. `captions`: the keys of their texts; `onTab`: receives the index of a
    /// pressed tab, unless it is the chosen one.
    void Init(const std::vector<std::string>& captions, std::function<void(int)> onTab);
    void Highlight(int tab);
    int Highlighted() const { return m_highlighted; }
    PanelMenuSubNavigationObject& At(int tab) const;

private:
    std::vector<Ref<PanelMenuSubNavigationObject>> m_tabs;
    int m_highlighted = -1;
};
