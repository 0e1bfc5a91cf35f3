#include "screens/quests/PanelTaskList.h"

#include "engine/base/Fields.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>
#include <cmath>

void PanelTaskList::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollTasks, gridTasks, labelTitle, labelEmpty, objTimer, objGuests, countdown, rowLayout);
    SKIPPED(f, m_tasks, m_rows);
}

void PanelTaskList::InitializePanel()
{
    constexpr size_t rows = 9; // rows that fit into the window, and some more for scrolling
    m_rows = Templates::MakeMany<PanelMenuTaskObject>("03_UI_Assets/Prefabs/Menu/" + rowLayout, gridTasks->Object(),
                                                      rows, "{0:D2}_Task");
}

void PanelTaskList::PrepareEnablePanel(bool)
{
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
}

void PanelTaskList::ShowTasks(std::vector<TaskView> tasks, const std::string& ifNone)
{
    constexpr float window = 780.0f;
    constexpr size_t shortList = 2;
    m_tasks = std::move(tasks);
    const auto next = std::ranges::find_if(m_tasks, [](const TaskView& task) { return task.claim != nullptr; });
    if (next != m_tasks.end()) next->isNext = true;
    size_t columns = 0;
    for (const TaskView& task : m_tasks) columns = std::max(columns, task.rewards.size());
    for (TaskView& task : m_tasks) task.columns = columns;
    labelEmpty->SetText(ifNone);
    labelEmpty->Object().SetActive(m_tasks.empty() && !ifNone.empty());
    if (objGuests) objGuests->SetActive(!m_tasks.empty() && m_tasks.size() <= shortList);
    for (size_t i = 0; i < m_rows.size(); ++i) ShowRow(static_cast<int>(i), static_cast<int>(i));
    gridTasks->Init(static_cast<int>(m_tasks.size()), window, [this](int row, int index) { ShowRow(row, index); });
}

void PanelTaskList::ScrollToNext()
{
    scrollTasks->ResetPosition();
    auto next = std::ranges::find_if(m_tasks, &TaskView::isNext);
    if (next == m_tasks.end()) next = std::ranges::find(m_tasks, false, &TaskView::isClaimed);
    if (next == m_tasks.end() || next == m_tasks.begin()) return;
    // half of the previous row stays visible, to show that there are more rows above
    const float rowsBefore = static_cast<float>(next - m_tasks.begin()) - 0.5f;
    scrollTasks->MoveRelative({0.0f, rowsBefore * std::abs(gridTasks->cellSize), 0.0f});
    scrollTasks->RestrictWithinBounds(true);
}

void PanelTaskList::ScrollAfterClaim()
{
    const auto isInReach = [this](const Ref<PanelMenuTaskObject>& row) {
        return row->buttonClaim->IsActive() &&
               scrollTasks->Contains(UiRoot::WorldToScreen(row->buttonClaim->Position()));
    };
    if (std::ranges::any_of(m_tasks, &TaskView::isNext) && std::ranges::none_of(m_rows, isInReach)) ScrollToNext();
}

void PanelTaskList::ShowRow(int row, int index)
{
    const auto place = static_cast<size_t>(row), task = static_cast<size_t>(index);
    if (place >= m_rows.size()) return;
    if (task < m_tasks.size())
        m_rows[place]->EnableTask(m_tasks[task]);
    else
        m_rows[place]->DisableTask();
}

void PanelTaskList::ShowTitle(const std::string& title, int64_t end)
{
    labelTitle->SetText(title);
    objTimer->SetActive(end > 0);
    if (end > 0) countdown->Show(end);
}
