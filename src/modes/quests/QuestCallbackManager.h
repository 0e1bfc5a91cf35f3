// Listens to events all over the game and tells what the player does as a Happening, so that tasks and achievements can
// count it. In fights between two devices, it tells only what can't be undone by an input that arrives late. The game
// manager owns it.
#pragma once

#include "engine/base/Event.h"
#include "roster/Happening.h"
#include "ui/framework/UIManager.h"

#include <functional>
#include <vector>

enum class eAbilityTriggerType : int;
enum class eSave : int;
class TaskBase;

class QuestCallbackManager
{
public:
    QuestCallbackManager();

    /// The screen on which this section is; NULL_ for places that are no screens of the menu.
    static UIManager::MenuState ScreenOf(eQuestVisitSectionType section);
    /// Reports a visit to a place that is no screen of the menu.
    static void VisitSection(eQuestVisitSectionType section);
    /// Marks a section of the save as changed. During a match, a task's progress doesn't cause a write of its own,
    /// since every hit may change it; a completed task does.
    static void MarkProgress(eSave section, bool isDone);
    /// Shows a notification in the menus with the task's progress or the points that it has brought. `text` says what
    /// the task asks for. `open` runs when the player presses it.
    static void ShowProgress(const std::string& title, const std::string& text, const TaskBase& task, int completions,
                             std::function<void()> open);

private:
    static void OnMatchEnded(bool hasWon);
    static void OnActionDone(const CharacterDetails& who, eAbilityTriggerType trigger);
    static void OnItem(const ItemId& item, int count, bool isEarned);

    std::vector<Connection> m_listening;
};
