#include "ui/framework/PanelMenuSubNavigationObject.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigation.h"

void PanelMenuSubNavigationObject::Describe(Fields& f)
{
    MEMBERS(f, labelSelected, labelDeselected, objSelected, objDeselected, widgetBadge, spriteLock, widgetNewBadge,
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
    if (widgetBadge) widgetBadge->Show(amt);
    EnableLock(false);
}

void PanelMenuSubNavigationObject::SetNewBadge(bool show)
{
    if (widgetNewBadge) widgetNewBadge->SetActive(show);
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
