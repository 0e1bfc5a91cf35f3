// Hears what happens all over the game and tells of it in one way, for whatever counts what the player does. The game
// manager owns it. Of a fight between two devices, nothing counts that a late press may still undo.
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
    /// For places that are no screen of the menu.
    static void VisitSection(eQuestVisitSectionType section);
    /// How far a task is. In a match that waits for the next write, unless something is done: hits come fast.
    static void KeepProgress(eSave section, bool isDone);
    /// A banner in the menus: how far the task is, or the points that it has brought. A press opens where it stands.
    static void TellOfProgress(const std::string& whose, const TaskBase& task, int completions,
                               std::function<void()> open);

private:
    static void OnMatchEnded(bool hasWon);
    static void OnActionDone(const CharacterDetails& who, eAbilityTriggerType trigger);
    static void OnItem(const ItemId& item, int count, bool isEarned);

    std::vector<Connection> m_listening;
};
