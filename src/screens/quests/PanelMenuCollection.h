// Collections, of which the player works on one at a time, and the triumphs that they make up. A tap on a collection
// opens the list of its tasks.
#pragma once

#include "screens/quests/PanelTaskList.h"

class TaskCollection;

class PanelMenuCollection : public PanelTaskList
{
public:
    /// At the collections themselves.
    static void ShowCollection();

    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;

private:
    void LoadTasks();
    std::vector<TaskView> Collections();
    TaskView ViewOf(TaskCollection& collection);
    static void AddTasks(const TaskCollection& collection, std::vector<TaskView>& rows);

    bool m_showsTriumphs = false;
    const TaskCollection* m_selected = nullptr; // whose tasks are listed below it
};
