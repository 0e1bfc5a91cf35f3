// A screen with a long list of tasks below a title and a countdown. Derived classes fill the rows.
#pragma once

#include "screens/quests/PanelMenuTaskObject.h"
#include "ui/framework/PanelBase.h"

class CountdownLabel;
class ScrollView;
class UIListWrap;

class PanelTaskList : public PanelBase
{
public:
    Ref<ScrollView> scrollTasks;
    Ref<UIListWrap> gridTasks;
    Ref<Label> labelTitle, labelEmpty;
    Ref<SceneObject> objTimer, objGuests; // the countdown, and the wrestlers who stand below a short list
    Ref<CountdownLabel> countdown;
    std::string rowLayout = "PanelMenuTaskObject"; // the layout of a row, in "03_UI_Assets/Prefabs/Menu/"

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    /// Shows the tasks. If there are none, the screen shows the text `ifNone`.
    void ShowTasks(std::vector<TaskView> tasks, const std::string& ifNone);
    /// Scrolls to the first task that can be claimed, or else to the beginning.
    void ScrollToNext();
    /// Scrolls on after a claim, unless another task in the window can be claimed.
    void ScrollAfterClaim();
    /// Shows the title and the time until `end`, which is when the list ends by the game's clock; 0: never.
    void ShowTitle(const std::string& title, int64_t end = 0);

private:
    void ShowRow(int row, int index);

    std::vector<TaskView> m_tasks;
    std::vector<Ref<PanelMenuTaskObject>> m_rows;
};
