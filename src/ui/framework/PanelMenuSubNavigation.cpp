#include "ui/framework/PanelMenuSubNavigation.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

void PanelMenuSubNavigation::Describe(Fields& f)
{
    PanelBase::Describe(f);
    SKIPPED(f, _callback);
    MEMBERS(f, childNavigation, childGridNav, gridNav, widgetWarning, panelWarningHelp);
    f("navObjects", navObjects).SetByCode();
    f("childNavObjects", childNavObjects).SetByCode();
    MEMBERS(f, navIndex, childNavIndex, &PanelMenuSubNavigation::OnButton_NetworkWarning,
            &PanelMenuSubNavigation::CloseWarningHelp);
}

PanelMenuSubNavigation::Tabs PanelMenuSubNavigation::MakeTabs(Grid& grid, size_t count)
{
    Tabs tabs = Templates::MakeMany<PanelMenuSubNavigationObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSubNavigationObject", grid.Object(), count, "Tab_{0}");
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->InitializeNav(static_cast<int>(i));
    return tabs;
}

void PanelMenuSubNavigation::InitializePanel()
{
    constexpr size_t mostTabs = 6, mostChildTabs = 3;
    navObjects = MakeTabs(*gridNav, mostTabs);
    if (childNavigation && childGridNav) childNavObjects = MakeTabs(*childGridNav, mostChildTabs);
    if (panelWarningHelp) panelWarningHelp->Initialize(false);
    ShowLowNetworkWarning(false);

    using Strip = PanelMenuSubNavigation;
    untilDestroyed.Add(Screen::SizeChanged(), this, &Strip::FitWindow);
    untilDestroyed.Add(OnRefreshSubNavigationBadgeCount, this, &Strip::RefreshSubNavigationBadgeCount);
    untilDestroyed.Add(OnSubNavigationNavEvent, this, &Strip::OnSubNavigationNav);
    untilDestroyed.Add(OnAttemptSubNavigationEvent, this, &Strip::OnAttemptSubNavigation);
    untilDestroyed.Add(OnAttemptChildNavigationEvent, this, &Strip::OnAttemptChildNavigation);
    untilDestroyed.Add(OnShowLowNetworkWarning, this, &Strip::ShowLowNetworkWarning);
    untilDestroyed.Add(OnEnableLockEvent, this, &Strip::OnEnableLock);
    untilDestroyed.Add(InitChildNavigation, this, &Strip::ShowChildNavigationObjects);
    untilDestroyed.Add(ShowHideChildNavigation, this, &Strip::EnableDisableChildNavigation);
    untilDestroyed.Add(DisableChildNavigationButton, this, &Strip::DisableChild);
}

void PanelMenuSubNavigation::DestroyPanel()
{
    navObjects.clear();
    _callback = nullptr;
}

PanelMenuSubNavigationObject* PanelMenuSubNavigation::TabAt(const Tabs& tabs, int index)
{
    return index >= 0 && index < static_cast<int>(tabs.size()) ? tabs[static_cast<size_t>(index)].Get() : nullptr;
}

void PanelMenuSubNavigation::Highlight(const Tabs& tabs, int& selected, int index)
{
    if (auto* before = TabAt(tabs, selected)) before->HighlightNav(false);
    if (auto* now = TabAt(tabs, index)) now->HighlightNav(true);
    selected = index;
}

// --- The tabs of a screen

void PanelMenuSubNavigation::OnSubNavigationNav(int index, const Labels& nav, const SubNavigationCallback& callback)
{
    if (index < 0 || nav.empty()) return HideTabs();
    for (size_t i = 0; i < navObjects.size(); ++i) {
        if (i >= nav.size() || nav[i].empty()) {
            navObjects[i]->DisableNav();
            continue;
        }
        navObjects[i]->EnableNav(nav[i]);
        navObjects[i]->SetBadge(0);
    }
    gridNav->Reposition();
    FitWindow();
    Highlight(navObjects, navIndex, index);
    _callback = callback;
    if (!GetActive()) Enable(false);
}

/// Makes the tabs smaller in a narrow window, so that the warning of a slow connection has room beside them.
void PanelMenuSubNavigation::FitWindow()
{
    constexpr float room = 114.0f;
    const auto tabs = static_cast<float>(std::ranges::count_if(navObjects, &PanelMenuSubNavigationObject::IsActive));
    gridNav->Object().SetLocalScale(Vec3(UIManager::ScaleToFit(tabs * gridNav->cellWidth + 2.0f * room)));
}

void PanelMenuSubNavigation::HideTabs()
{
    for (const auto& tab : navObjects) tab->DisableNav();
    Highlight(navObjects, navIndex, -1);
    _callback = nullptr;
    CancelCalls("CloseWarningHelp");
    CloseWarningHelp();
    ShowLowNetworkWarning(false);
    Disable(false);
}

void PanelMenuSubNavigation::OnAttemptSubNavigation(int index)
{
    if (GetInTransition() || index == navIndex || !_callback) return;
    // a copy is called, since the call may replace the tabs and their callback
    SubNavigationCallback callback = _callback;
    if (!callback(index)) return;
    Highlight(navObjects, navIndex, index);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
}

void PanelMenuSubNavigation::RefreshSubNavigationBadgeCount(int index, int count)
{
    if (auto* tab = TabAt(navObjects, index)) tab->SetBadge(count);
}

void PanelMenuSubNavigation::OnEnableLock(int index, int flag)
{
    if (auto* tab = TabAt(navObjects, index)) tab->EnableLock(flag == 1);
}

// --- The pages of a tab

void PanelMenuSubNavigation::OnAttemptChildNavigation(int index) { Highlight(childNavObjects, childNavIndex, index); }

void PanelMenuSubNavigation::ShowChildNavigationObjects(int, bool activate, const Labels& labels)
{
    EnableDisableChildNavigation(activate);
    for (size_t i = 0; i < childNavObjects.size(); ++i) {
        if (!activate || i >= labels.size()) {
            childNavObjects[i]->DisableNav();
            continue;
        }
        childNavObjects[i]->EnableNav(labels[i]);
        childNavObjects[i]->EnableChildNavigation();
    }
    if (!activate || childNavObjects.empty()) return;
    childGridNav->Reposition();
    Highlight(childNavObjects, childNavIndex, 0);
}

void PanelMenuSubNavigation::EnableDisableChildNavigation(bool activate)
{
    if (childNavigation) childNavigation->SetActive(activate);
}

void PanelMenuSubNavigation::DisableChild(int index)
{
    if (auto* tab = TabAt(childNavObjects, index)) tab->DisableNav();
}

// --- A slow connection

void PanelMenuSubNavigation::ShowLowNetworkWarning(bool show)
{
    if (widgetWarning) widgetWarning->SetActive(show);
}

void PanelMenuSubNavigation::OnButton_NetworkWarning()
{
    constexpr float helpSeconds = 5.0f;
    if (!widgetWarning || !panelWarningHelp) return;
    panelWarningHelp->Enable(false);
    if (!IsCallPending("CloseWarningHelp")) CallLater("CloseWarningHelp", helpSeconds);
}

void PanelMenuSubNavigation::CloseWarningHelp()
{
    if (panelWarningHelp) panelWarningHelp->Disable(false);
}
