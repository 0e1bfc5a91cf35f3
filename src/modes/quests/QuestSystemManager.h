// The quests that come with events: tasks that are repeated for points, a season with one task a day, and single goals.
// The manager makes a quest from each quest event as soon as its league runs, and lets the player take part. The game
// manager owns it.
//
// The player claims the rewards of a season's tasks, including those of the season pass. Single goals are paid at once,
// and points count in the event itself. Rewards that weren't claimed when a season ends are sent to the inbox.
#pragma once

#include "engine/base/Connections.h"
#include "engine/data/Json.h"
#include "modes/quests/Quest.h"

#include <map>
#include <memory>

class CharacterDetails;
class EventData;
enum class eDifficulty : int;

class QuestSystemManager : public Tracked
{
public:
    struct EventQuest
    {
        std::shared_ptr<EventData> event;
        std::unique_ptr<Quest> quest; // null once the quest is over
        std::string mission = {};     // the league's text from which the quest was made
    };

    /// Returns the running game's manager; without a game, one that has no quests.
    static QuestSystemManager& Current();
    QuestSystemManager();

    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    /// Adds and ends quests. Called once the save and the events are loaded, and whenever the events change.
    void Update();

    /// Whether the player is in an alliance. Without one, nothing counts for an alliance's quest.
    static bool IsInAlliance();
    /// Returns the running quests of this type, in the order of their events.
    std::vector<const EventQuest*> GetAllValidQuests(eQuestType type) const;
    /// The quest of the running season; null if there is none.
    const EventQuest* GetValidSeasonQuest() const;
    /// Returns a challenge that the player can still complete by winning in this event at this difficulty; null if
    /// there is none.
    const EventQuest* GetChallenge(const std::string& eventTag, eDifficulty difficulty) const;
    /// Whether one of the fighters meets the challenge's conditions.
    static bool CheckForQuestCriteria(const EventQuest& challenge, const std::vector<CharacterDetails*>& fighters);
    struct TaskCount
    {
        size_t all = 0, done = 0;
    };
    /// Counts the event's tasks, including those of quests that are over.
    TaskCount CountTasks(const EventData& event) const;
    /// Returns how many rewards of the season's quest can be claimed.
    int GetSeasonQuestClaimCount() const;
    /// Returns the number on the season's badge: the rewards that can be claimed, and one more if the player hasn't
    /// looked at the quest.
    int GetSeasonQuestBadgeCount() const;
    /// Returns the season's badge count plus the number of other quests that the player hasn't looked at.
    int GetBadgeCount() const;
    void SetVisited(const EventQuest& quest);

    /// Pays all rewards of a season's task, including the bonus if the player has the pass, and notes that in the same
    /// save. Returns what was paid, which may be nothing.
    std::vector<RewardItem> Claim(const EventQuest& quest, size_t task);

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Open();
    void Add(const std::shared_ptr<EventData>& event);
    void Finish(EventQuest& ended);
    void UpdateForShows();
    static void RememberPass(Quest& quest);
    void OnTaskProgressed(const Quest& quest, TaskBase& task, int completions);

    std::map<std::string, EventQuest> m_quests;   // the quests of events, by the ids of their leagues
    std::map<std::string, std::string> m_records; // saved progress of all quests, by the ids of their leagues
    Connections m_listening;
};
