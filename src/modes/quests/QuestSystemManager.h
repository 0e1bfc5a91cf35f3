// The quests that come with events: tasks that are repeated for points, a season with a task for each day, and single
// aims. It makes one of each event of that mode as soon as its league runs, and lets the player take part. The game
// manager owns it.
//
// What a task of a season gives is claimed, also with its pass. Single aims pay at once, and points are the event's
// own. What nobody has claimed when a season ends waits in the inbox.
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
        std::unique_ptr<Quest> quest; // null once it is over
        std::string mission = {};     // that it was made of
    };

    /// Of the game that runs; without a game around, one without quests.
    static QuestSystemManager& Current();
    QuestSystemManager();

    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    /// Once the save and the events are there, and with whatever changes there.
    void Update();

    /// Else nobody counts for an alliance's quest.
    static bool IsInAlliance();
    /// The quests of that kind that run, in the order of their events.
    std::vector<const EventQuest*> GetAllValidQuests(eQuestType type) const;
    /// Null while no season runs.
    const EventQuest* GetValidSeasonQuest() const;
    /// A challenge to win in that event and at that difficulty, where the player can still do it; else null.
    const EventQuest* GetChallenge(const std::string& eventTag, eDifficulty difficulty) const;
    /// Whether one of them is whom it asks for.
    static bool CheckForQuestCriteria(const EventQuest& challenge, const std::vector<CharacterDetails*>& fighters);
    struct TaskCount
    {
        size_t all = 0, done = 0;
    };
    /// Also of a quest that is over.
    TaskCount CountTasks(const EventData& event) const;
    /// What can be claimed in the season's quest, and one more where he hasn't looked at it yet.
    int GetSeasonQuestClaimCount() const;
    int GetSeasonQuestBadgeCount() const;
    /// That, and every other quest that is new to him.
    int GetBadgeCount() const;
    void SetVisited(const EventQuest& quest);

    /// Of a season's task all that is his: with the pass, its bonus too. It is noted in the same save. Returns what it
    /// was, which may be nothing.
    std::vector<RewardItem> Claim(const EventQuest& quest, size_t task);

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Open();
    void Add(const std::shared_ptr<EventData>& event);
    void Finish(EventQuest& ended);
    void FollowShows();
    static void NotePass(Quest& quest);
    void OnTaskProgressed(const Quest& quest, TaskBase& task, int completions);

    std::map<std::string, EventQuest> m_quests;   // by league
    std::map<std::string, std::string> m_records; // of all that the save knows
    Connections m_listening;
};
