/*
 * Shows the collections in a few reused rows, and the tasks of selectedCollection beside them.
 * Clicks, activation and Choose on an open panel all lead to OnAttemptSelectCollection, which
 * marks the collection as visited, refreshes the rows and rebuilds the tasks. The selection
 * outlives closing, so the panel reopens with the same one. LoadTasks dereferences it without a
 * check and must run only after a selection exists.
 */
#include "screens/quests/PanelMenuCollectionTask.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "modes/quests/CollectionManager.h"
#include "screens/quests/PanelMenuCollectionObject.h"
#include "services/analytics/Reports.h"
#include "ui/framework/lists/UIListWrap.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuCollectionTask);

void PanelMenuCollectionTask::Describe(Fields& f)
{
    PanelTaskList::Describe(f);
    MEMBERS(f, scrollCollection, gridCollection);
    SKIPPED(f, taskCollections, collectionObjects, selectedCollection);
}

void PanelMenuCollectionTask::InitializePanel()
{
    constexpr size_t rows = 5; // as many rows as fit into the window, and one more for scrolling
    PanelTaskList::InitializePanel();
    collectionObjects = Templates::MakeMany<PanelMenuCollectionObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuCollectionObject", gridCollection->Object(), rows, "{0:D2}_Collection");
}

void PanelMenuCollectionTask::PrepareEnablePanel(bool instant)
{
    PanelTaskList::PrepareEnablePanel(instant);
    Reports::Record("OnCollection_Home");
    taskCollections = CollectionManager::Current().Collections();
    // Without collections there may be no selection, so the method ends before anything that needs
    // one, including the subscription below.
    if (taskCollections.empty()) return ShowTasks({}, Texts::Get("k_COLLECTIONS_NONE"));
    // An earlier choice, such as one made by Choose, takes precedence; then the active collection,
    // then the first in the list.
    if (!selectedCollection) selectedCollection = CollectionManager::Current().ActiveCollection();
    if (!selectedCollection) selectedCollection = taskCollections.front();
    LoadCollections();
    OnAttemptSelectCollection(*selectedCollection);
    // Refreshes in place instead of selecting again, which would send another report and scroll
    // the tasks.
    sinceFilled.Add(CollectionManager::OnChanged, this, [this] {
        for (size_t i = 0; i < collectionObjects.size(); ++i) collectionObjects[i]->Refresh(selectedCollection);
        LoadTasks();
    });
}

// --- The collections

/// Fills the list and scrolls to the chosen collection. The last row announces more collections.
void PanelMenuCollectionTask::LoadCollections()
{
    constexpr float window = 780.0f;
    const int count = static_cast<int>(taskCollections.size()) + 1;
    gridCollection->Init(count, window, [this](int row, int index) { ShowCollection(row, index); });
    for (int i = 0; i < static_cast<int>(collectionObjects.size()); ++i) ShowCollection(i, i);
    scrollCollection->ResetPosition();
    // The position of the chosen collection, which is also the number of rows above it.
    const auto before =
        static_cast<float>(std::ranges::find(taskCollections, selectedCollection) - taskCollections.begin());
    if (before < 1.0f) return;
    // Stops half a row early, so that part of the previous row stays visible. For position 3 and a
    // cell size of 200 the list moves by 2.5 * 200 = 500. Near the end this can go too far, which
    // the next call corrects.
    scrollCollection->MoveRelative({0.0f, (before - 0.5f) * std::abs(gridCollection->cellSize), 0.0f});
    scrollCollection->RestrictWithinBounds(true);
}

void PanelMenuCollectionTask::ShowCollection(int row, int index)
{
    const auto place = static_cast<size_t>(row), which = static_cast<size_t>(index);
    if (place >= collectionObjects.size()) return;
    PanelMenuCollectionObject& object = *collectionObjects[place];
    // With 3 collections, indexes 0 to 2 show them, index 3 is the announcement and index 4 is
    // hidden.
    object.Object().SetActive(which <= taskCollections.size());
    if (which >= taskCollections.size()) return object.ShowMoreToCome();
    TaskCollection& collection = *taskCollections[which];
    object.onSelected = [this, &collection] { OnAttemptSelectCollection(collection); };
    object.onActivate = [this, &collection] { OnAttemptActivateCollection(collection); };
    object.EnableCollection(collection, selectedCollection);
}

void PanelMenuCollectionTask::Choose(TaskCollection& collection)
{
    selectedCollection = &collection;
    // While the panel is closed, the choice is just stored, and PrepareEnablePanel selects it
    // later.
    if (IsOpen()) OnAttemptSelectCollection(collection);
}

void PanelMenuCollectionTask::OnAttemptSelectCollection(TaskCollection& collection)
{
    selectedCollection = &collection;
    Reports::Record("OnCollection", {{"which", collection}});
    // Comes before the refresh, so that the rows are drawn with the state after the visit.
    CollectionManager::Current().SetVisited(collection);
    for (const auto& object : collectionObjects) object->Refresh(selectedCollection);
    LoadTasks();
    ScrollToNext();
}

void PanelMenuCollectionTask::OnAttemptActivateCollection(TaskCollection& collection)
{
    // Activation comes first, because LoadTasks keeps the redirect of the next task only in an
    // active collection.
    CollectionManager::Current().ActivateCollection(collection);
    OnAttemptSelectCollection(collection);
}

// --- The tasks of one

/// Lists the tasks of the chosen collection. Only the next one can make progress, and only while the player works on
/// this collection.
void PanelMenuCollectionTask::LoadTasks()
{
    const TaskCollection& collection = *selectedCollection;
    // Tasks are done in order, so the number of finished ones is also the index of the next. With
    // 2 of 5 done, tasks 0 and 1 are claimed, 2 is next, and 3 and 4 are locked. If all are done,
    // none is next.
    const int next = collection.TaskCompletedCount();
    std::vector<TaskView> rows;
    int number = 0;
    for (const TaskBase& task : collection.m_CollnTasks) {
        TaskView& view = rows.emplace_back(TaskView::Of(task, task.m_TaskDefn.m_BasicRwds));
        view.isClaimed = number < next;
        if (view.isClaimed) {
            view.value = 1.0f;
            view.progress = Texts::Fill("{0:n0}/{0:n0}", task.TaskMax());
        }
        if (number != next || collection.State != eCollnState::ACTIVE) view.redirect = {};
        // Only the first task names the required level; the later ones name the task before them.
        if (number == 0 && !collection.IsUnlocked())
            view.locked = Texts::Format("k_EVENT_UNLOCKED_LEVEL", collection.m_CollnDefn.m_UnlockLevel);
        // The index counts from 0, so it equals the displayed number of the task before: index 3
        // waits for task 3.
        if (number > next) view.locked = Texts::Format("k_COLLECTION_AFTER", number);
        view.isNext = number == next;
        // This increment also advances the loop, so it has to stay after the lines that use the
        // index from 0.
        view.text = Texts::Format("k_COLLECTION_TASK", ++number, view.text);
    }
    ShowTitle(Texts::Get(collection.m_CollnDefn.m_strCollnID));
    ShowTasks(std::move(rows), "");
}
