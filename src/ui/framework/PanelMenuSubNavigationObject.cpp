#include "ui/framework/PanelMenuSubNavigationObject.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/PanelMenuSubNavigation.h"

void PanelMenuSubNavigationObject::Describe(Fields& f)
{
    MEMBERS(f, labelSelected, labelDeselected, objSelected, objDeselected, widgetBadge, spriteBadge, inActwidgetBadge,
            inActspriteBadge, labelBadge, inActlabelBadge, spriteLock, widgetNewBadge, inActwidgetNewBadge,
            childNavigation, _index, _valid, &PanelMenuSubNavigationObject::OnButton_Select);
    SKIPPED(f, OnSelect);
}

void PanelMenuSubNavigationObject::InitializeNav(int i)
{
    _index = i;
    HighlightNav(false);
    SetBadge(0);
    SetNewBadge(false);
}

void PanelMenuSubNavigationObject::EnableNav(const std::string& text)
{
    labelSelected->SetText(text);
    labelDeselected->SetText(text);
    _valid = true;
    Object().SetActive(true);
}

void PanelMenuSubNavigationObject::DisableNav()
{
    _valid = false;
    Object().SetActive(false);
}

void PanelMenuSubNavigationObject::HighlightNav(bool active)
{
    objSelected->SetActive(active);
    objDeselected->SetActive(!active);
}

void PanelMenuSubNavigationObject::SetBadge(int amt)
{
    constexpr int most = 999, margin = 24;
    std::string text = amt < 0 ? "!" : amt > most ? std::to_string(most) + "+" : "x" + std::to_string(amt);
    auto set = [&](Widget& badge, Label& label, Widget& plate) {
        badge.SetAlpha(amt == -1 || amt > 0 ? 1.0f : 0.0f);
        label.SetText(text);
        plate.SetSize(label.Width() + margin, plate.Height());
    };
    if (!widgetBadge || !labelBadge || !spriteBadge || !inActwidgetBadge || !inActlabelBadge || !inActspriteBadge)
        return;
    set(*widgetBadge, *labelBadge, *spriteBadge);
    set(*inActwidgetBadge, *inActlabelBadge, *inActspriteBadge);
    EnableLock(false);
}

void PanelMenuSubNavigationObject::SetNewBadge(bool show)
{
    if (!widgetNewBadge || !inActwidgetNewBadge) return;
    for (const Ref<Widget>& badge : {widgetNewBadge, inActwidgetNewBadge}) badge->SetAlpha(show ? 1.0f : 0.0f);
}

void PanelMenuSubNavigationObject::EnableLock(bool isLocked)
{
    if (spriteLock) spriteLock->SetActive(isLocked);
}

void PanelMenuSubNavigationObject::OnButton_Select()
{
    if (OnSelect)
        OnSelect();
    else if (childNavigation)
        PanelMenuSubNavigation::OnAttemptChildNavigationEvent(_index);
    else
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(_index);
}
