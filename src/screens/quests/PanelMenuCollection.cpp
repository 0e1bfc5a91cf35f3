#include "screens/quests/PanelMenuCollection.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuCollection);

static CollectionManager& Manager() { return CollectionManager::Current(); }

void PanelMenuCollection::Describe(Fields& f)
{
    PanelTaskList::Describe(f);
    SKIPPED(f, m_showsTriumphs, m_selected);
}

void PanelMenuCollection::ShowCollection()
{
    MenuScreens::Use<PanelMenuCollection>([](PanelMenuCollection& screen) {
        if (!screen.GetActive()) screen.m_showsTriumphs = false;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::COLLECTION);
    });
}

void PanelMenuCollection::PrepareEnablePanel(bool instant)
{
    PanelTaskList::PrepareEnablePanel(instant);
    m_selected = Manager().ActiveCollection();
    auto onTab = [this](int tab) {
        m_showsTriumphs = tab == 1;
        if (m_showsTriumphs) QuestCallbackManager::VisitSection(eQuestVisitSectionType::TRIUMPHS);
        LoadTasks();
        scrollTasks->ResetPosition();
        return true;
    };
    PanelMenuSubNavigation::OnSubNavigationNavEvent(m_showsTriumphs,
                                                    {Texts::Get("k_COLLECTIONS"), Texts::Get("k_TRIUMPHS")}, onTab);
    LoadTasks();
    scrollTasks->ResetPosition();
    sinceFilled.Add(CollectionManager::OnChanged, this, &PanelMenuCollection::LoadTasks);
}

void PanelMenuCollection::CompleteEnablePanel()
{
    for (Triumph& triumph : Manager().Triumphs)
        for (TaskCollection& collection : triumph.Collections)
            if (collection.IsUnlocked()) Manager().SetVisited(collection);
}

static TaskView ViewOf(const Triumph& triumph)
{
    const int done = triumph.CollectionCompletedCount(), all = static_cast<int>(triumph.Collections.size());
    const std::vector<RewardItem>& rewards = triumph.TriumphDefn.m_CompletionRwds.m_ItemList;
    return {.text = Texts::Get(triumph.TriumphDefn.m_strTriumphID),
            .progress = Text::Format("{0}/{1}", done, all),
            .value = static_cast<float>(done) / static_cast<float>(std::max(all, 1)),
            .rewards = {rewards.begin(), rewards.end()},
            .isClaimed = triumph.IsRewarded};
}

void PanelMenuCollection::LoadTasks()
{
    ShowTitle(m_showsTriumphs || Manager().ActiveCollection() ? "" : Texts::Get("k_COLLECTIONS_CHOOSE"));
    std::vector<TaskView> rows;
    if (m_showsTriumphs)
        for (const Triumph& triumph : Manager().Triumphs) rows.push_back(::ViewOf(triumph));
    else
        rows = Collections();
    ShowTasks(std::move(rows), Texts::Get("k_COLLECTIONS_NONE"));
}

std::vector<TaskView> PanelMenuCollection::Collections()
{
    std::vector<TaskView> rows;
    for (Triumph& triumph : Manager().Triumphs)
        for (TaskCollection& collection : triumph.Collections) {
            rows.push_back(ViewOf(collection));
            if (&collection == m_selected) AddTasks(collection, rows);
        }
    return rows;
}

void PanelMenuCollection::AddTasks(const TaskCollection& collection, std::vector<TaskView>& rows)
{
    const int next = collection.TaskCompletedCount();
    int number = 0;
    for (const TaskBase& task : collection.m_CollnTasks) {
        TaskView& view = rows.emplace_back(TaskView::Of(task, task.m_TaskDefn.m_BasicRwds));
        view.isClaimed = number < next;
        if (view.isClaimed) {
            view.value = 1.0f;
            view.progress = Texts::Fill("{0:n0}/{0:n0}", task.TaskMax());
        }
        if (number != next) view.redirect = {};
        if (number > next) view.locked = Texts::Format("k_COLLECTION_AFTER", number);
        view.text = Texts::Format("k_COLLECTION_TASK", ++number, view.text);
    }
}

TaskView PanelMenuCollection::ViewOf(TaskCollection& collection)
{
    const int done = collection.TaskCompletedCount(), all = static_cast<int>(collection.m_CollnTasks.size());
    const std::vector<RewardItem>& rewards = collection.m_CollnDefn.m_CompletionRwds.m_ItemList;
    const bool isActive = collection.State == eCollnState::ACTIVE;
    TaskView view{.text = Texts::Get(collection.m_CollnDefn.m_strCollnID),
                  .progress = Text::Format("{0}/{1}", done, all),
                  .value = static_cast<float>(done) / static_cast<float>(all),
                  .rewards = {rewards.begin(), rewards.end()},
                  .isClaimed = collection.IsDone()};
    if (isActive) view.text = Texts::Format("k_COLLECTION_NOW", view.text);
    view.select = [this, &collection] {
        m_selected = m_selected == &collection ? nullptr : &collection;
        LoadTasks();
    };
    if (!collection.IsUnlocked()) {
        view.locked = Texts::Format("k_EVENT_UNLOCKED_LEVEL", collection.m_CollnDefn.m_UnlockLevel);
    } else if (!isActive && !collection.IsDone()) {
        view.redirect = [this, &collection] {
            m_selected = &collection;
            Manager().ActivateCollection(collection);
        };
        view.redirectText = Texts::Get("k_COLLECTION_START");
    }
    return view;
}
