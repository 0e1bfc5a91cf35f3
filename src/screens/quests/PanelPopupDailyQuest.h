// The daily tasks, and those of the player's first days as long as there are any. Shows the rewards that can be
// claimed, and the loot case that opens once the player has earned enough keys by tasks.
#pragma once

#include "modes/quests/DailyQuestManager.h"
#include "ui/framework/popups/PopUpBase.h"

class Button;
class CountdownLabel;
class Grid;
class Label;
class PanelMenuItemObject;
class PanelMenuTaskObject;
class PanelMenuSubNavigationObject;
class ProgressBar;
class ScrollView;

class PanelPopupDailyQuest : public PopUpBase
{
public:
    Ref<PanelMenuSubNavigationObject> tabBeginner, tabDaily;
    Ref<ScrollView> scrollTasks;
    Ref<Grid> gridTasks;
    Ref<PanelMenuItemObject> objLootCase;
    Ref<Label> labelKeys;
    Ref<ProgressBar> barKeys;
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> countdown; // the time until there are new tasks
    Ref<Button> buttonClaimAll;    // shown if several tasks can be claimed

    void Describe(Fields& f) override;
    /// Opens the popup on this tab, or on the other one if only that has rewards to claim.
    void ShowPopup(eQuestType tab);
    void OnTab(int tab);
    /// Gives the player the rewards of some tasks. `tasks` lists their indices on the visible tab.
    void Claim(const std::vector<size_t>& tasks);
    void OnButton_ClaimAll();

protected:
    void OnOpened() override;
    void OnUncovered() override { Refresh(); }

private:
    void Refresh();
    void ShowTabs();
    void ShowTasks();
    void ShowLootCase();
    void ClaimTasks(const std::vector<size_t>& tasks);

    eQuestType m_type{};
    std::vector<Ref<PanelMenuTaskObject>> m_rows;
    Connection m_renewed;
};
