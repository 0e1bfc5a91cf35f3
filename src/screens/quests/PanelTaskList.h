// A screen that is a long list of rows about things to be done, under a title and a countdown. What the rows tell, its
// screens say.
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
    Ref<SceneObject> objTimer;
    Ref<CountdownLabel> countdown;
    std::string rowLayout = "PanelMenuTaskObject"; // below "03_UI_Assets/Prefabs/Menu/"

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    /// Where there are none, the text says why.
    void ShowTasks(std::vector<TaskView> tasks, const std::string& ifNone);
    /// To the first that can be claimed, else to the first of all.
    void ScrollToNext();
    /// After a claim: the list stays where another one can be claimed in its window.
    void GoOnToNext();
    /// The end, by the game's clock; 0 for none.
    void ShowTitle(const std::string& title, int64_t end = 0);

private:
    void ShowRow(int row, int index);

    std::vector<TaskView> m_tasks;
    std::vector<Ref<PanelMenuTaskObject>> m_rows;
};
