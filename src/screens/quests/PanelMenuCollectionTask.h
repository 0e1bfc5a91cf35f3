// All collections, and beside them the tasks of the chosen one.
#pragma once

#include "screens/quests/PanelTaskList.h"

class PanelMenuCollectionObject;
class TaskCollection;

class PanelMenuCollectionTask : public PanelTaskList
{
public:
    Ref<ScrollView> scrollCollection;
    Ref<UIListWrap> gridCollection;

    void Describe(Fields& f) override;
    /// Shows the collection's tasks. If the screen isn't open yet, it shows them when it opens.
    void Choose(TaskCollection& collection);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void LoadCollections();
    void ShowCollection(int row, int index);
    void LoadTasks();
    void OnAttemptSelectCollection(TaskCollection& collection);
    void OnAttemptActivateCollection(TaskCollection& collection);

    std::vector<TaskCollection*> taskCollections;
    std::vector<Ref<PanelMenuCollectionObject>> collectionObjects;
    TaskCollection* selectedCollection = nullptr;
};
