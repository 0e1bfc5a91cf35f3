#include "screens/frame/PanelMenuPlain.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/home/PanelPopupMatch.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuPlain);

void PanelMenuPlain::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, state, spriteNav, labelTitle, labelInfo, &PanelMenuPlain::OnButton_Fight);
}

void PanelMenuPlain::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(state), this,
                       [] { PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME); });
}

void PanelMenuPlain::PrepareEnablePanel(bool)
{
    NavigationState place = PanelMenuNavigation::GetNavigationState(state);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    spriteNav->SetSpriteName(PanelMenuNavigation::GetNavigationSprite(place));
    labelTitle->SetText(PanelMenuNavigation::GetNavigationText(place));
    labelInfo->SetText(Texts::Get("k_LATER_" + EnumText(place)));
}

void PanelMenuPlain::OnButton_Fight()
{
    if (!GetInTransition()) PanelPopupMatch::Open();
}
