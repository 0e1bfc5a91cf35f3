// Listens to events all over the game and reports what the player does in a uniform way, so that tasks and achievements
// can count it. In fights between two devices, it reports only what can't be undone by an input that arrives late. The
// game manager owns it.
//
//     m_listening = QuestCallbackManager::OnHappening.Connect([this](const Happening& it) { Count(it); });
#pragma once

#include "engine/base/Event.h"
#include "modes/quests/Happening.h"

#include <functional>
#include <vector>

enum class eAbilityTriggerType : int;
enum class eSave : int;
class TaskBase;

class QuestCallbackManager
{
public:
    QuestCallbackManager();

    [[clang::no_destroy]] static inline constinit Event<const Happening&> OnHappening;
    /// Reports a visit to a place that is no screen of the menu.
    static void VisitSection(eQuestVisitSectionType section);
    /// Marks a section of the save as changed. During a match, progress alone waits for the next write, since hits come
    /// fast; a completed task doesn't.
    static void KeepProgress(eSave section, bool isDone);
    /// Shows a notification in the menus with the task's progress or the points that it has brought. `open` runs when
    /// the player presses it.
    static void TellOfProgress(const std::string& whose, const TaskBase& task, int completions,
                               std::function<void()> open);

private:
    static void OnMatchEnded(bool hasWon);
    static void OnActionDone(const CharacterDetails& who, eAbilityTriggerType trigger);
    static void OnItem(const ItemId& item, int count, bool isEarned);

    std::vector<Connection> m_listening;
};
