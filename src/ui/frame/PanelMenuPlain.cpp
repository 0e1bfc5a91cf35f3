/*
 * Fills a screen that has only a title, a picture and a line telling when the place opens. The
 * panel's `state` decides which back event it listens to and, together with the game mode, which
 * place it stands for. The back event leads to the home screen.
 */
#include "ui/frame/PanelMenuPlain.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "ui/frame/PanelMenuNavigation.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuPlain);

void PanelMenuPlain::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, state, spriteNav, labelTitle, labelInfo);
}

void PanelMenuPlain::InitializePanel()
{
    // The event is chosen by `state`, so that field must be set before the panel is initialized.
    untilDestroyed.Add(UIManager::BackEvent(state), this,
                       [] { PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME); });
}

static int UnlockLevel(NavigationState place)
{
    const GameVariables& all = GameVariables::Instance();
    switch (place) {
    case NavigationState::VERSUS:
        return all.VersusUnlockLevel;
    case NavigationState::EVENTS:
        return all.PvEEventUnlockLevel;
    case NavigationState::ALLIANCE:
        return all.AllianceUnlockLevel;
    case NavigationState::VEXHOLD:
        return all.VHUnlockLevel;
    // Places without a level of their own get 0, which leads to the text that they open soon.
    default:
        return 0;
    }
}

void PanelMenuPlain::PrepareEnablePanel(bool)
{
    // Vexhold shares the menu state VERSUS, so only the game mode tells the two apart.
    bool isVexhold = state == UIManager::MenuState::VERSUS && GameManager::Mode() == eGameMode::VEXHOLD;
    NavigationState place = isVexhold                              ? NavigationState::VEXHOLD
                            : state == UIManager::MenuState::STORE ? NavigationState::STORE
                                                                   : PanelMenuNavigation::GetNavigationState(state);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    spriteNav->SetSpriteName(PanelMenuNavigation::GetNavigationSprite(place));
    labelTitle->SetText(PanelMenuNavigation::GetNavigationText(place));
    // With an unlock level of 10, a player at level 9 is told the level, while one at level 10
    // reads that the place opens soon.
    bool isLocked = PlayerData::Level() < UnlockLevel(place);
    labelInfo->SetText(isLocked ? Texts::Format("k_OPENS_AT_LEVEL", UnlockLevel(place)) : Texts::Get("k_OPENS_SOON"));
}
