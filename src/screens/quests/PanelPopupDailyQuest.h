// The tasks of the day, and those of the player's first days while some are left: what to do, what he can claim, and
// the loot case that their keys fill.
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
    Ref<CountdownLabel> countdown; // until there are new ones
    Ref<Button> buttonClaimAll;    // where there are several

    void Describe(Fields& f) override;
    /// Where only the other tab has something to claim, that one opens.
    void ShowPopup(eQuestType tab);
    void OnTab(int tab);
    /// Gives the player what these tasks of the tab that shows have for him.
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
    void Give(const std::vector<size_t>& tasks);

    eQuestType m_type{};
    std::vector<Ref<PanelMenuTaskObject>> m_rows;
    Connection m_renewed;
};
