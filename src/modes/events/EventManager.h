// All events that the player knows of. It makes them from the leagues, finds them for screens and modes, and keeps how
// the player does in them. The game manager owns it.
//
//     for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started)) ...
#pragma once

#include "backend/QV_Leagues.h"
#include "engine/scene/Routine.h"
#include "modes/events/EventData.h"

#include <map>

class LeagueSource;
class QV_LeagueGroup;

class EventManager
{
public:
    using EventPtr = std::shared_ptr<EventData>;
    using Events = std::vector<EventPtr>;

    /// Of the game that runs; without a game around, one without events.
    static EventManager& Current();
    explicit EventManager(LeagueSource& source);

    /// That event has become the current one.
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&> OnEventSelected;
    [[clang::no_destroy]] static inline constinit Event<> OnEventsAdded;
    /// Its league has begun or ended; with the status before.
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&, QV_LeagueStatus> OnEventStatusChanged;

    /// An event in which he has earned points is over, and that was his place. Once for each.
    [[clang::no_destroy]] static inline constinit Event<const EventData&, const QV_GameScore&> OnPlaced;

    /// Once a second, and once the save is there.
    void Update(int64_t now);

    // --- Which there are. Null for none.

    const Events& All() const { return m_events; }
    /// The one that is played. Whoever comes back to a map goes on there without choosing its event again.
    const EventPtr& CurrentEvent() const;
    /// The event in which the player is on his way, of modes that are crossed node by node. The game manager keeps it.
    static EventPtr& OnTheWay(eGameMode mode);
    EventPtr GetEventWRTLeagueID(const std::string& league) const;
    bool Runs(const std::string& league) const;
    /// What the player did there is kept, also while no table knows of it.
    bool Remembers(const std::string& league) const;
    /// The one that runs, of those that come each week. Quests carry the tag of the event in which they are done: they
    /// aren't meant.
    EventPtr GetEventWRTEventTag(const std::string& tag) const;
    EventPtr GetEventWRTLeaderboardID(const std::string& leaderboard) const;
    /// The events that are open to the player, as lists show them: by their priority, and then whatever ends first.
    /// None stands for any status.
    Events GetEvents(eGameMode mode, QV_LeagueStatus status, bool bSelectedOnly = false) const;
    /// The place of each in that list: a remote variable may put some first, "PVE_EVENT_ORDER" for example.
    static std::function<ptrdiff_t(const EventData&)> OrderOf(const std::string& list);

    /// The player takes part, with the rewards of the group that he has chosen, if any. Quests are many at a time, and
    /// seasons run beside all else: none becomes the current one. False where he can't.
    bool SelectEvent(const EventPtr& event, const std::string& group = {});

    /// What a fight or a task has brought him there. Rewards whose limit he has reached are paid at once. False where
    /// nobody counts it, as where it is more than can be: that is judged by what it was without boosts.
    bool SubmitScore(EventData& event, double points, std::optional<double> withoutBoosts = {});

    // --- Saves

    Json Pack();
    bool Load(const Json& saved);
    Json PackExpiry() const;
    bool LoadExpiry(const Json& saved);
    /// Of events that were over by then, whatever the clock says now; but not while a place in them may still be paid.
    void ClearCachedExpiredEventSaveData(int64_t before);

private:
    EventPtr AddEvent(const QV_Leagues::League& league);
    void DropEnded();
    bool Describe(EventData& event, const QV_Leagues::League& league);
    void LoadExistingEventData(EventData& event) const;
    void RememberGroup(const QV_LeagueGroup& group, const QV_Leagues::League& league) const;
    Json CachedRecord(const std::string& league) const;
    bool AwaitsPlace(const std::string& league, int64_t expiry, int64_t now) const;
    void CacheData(EventData& event);
    void OnProgressLimitCrossed(EventData& event, const std::vector<RwdData>& reached, int last) const;
    Routine PayLeftNodes();

    LeagueSource& m_source;
    Events m_events;
    std::map<std::string, int> m_refused;              // leagues that made no sense, in which revision
    EventPtr m_currentEvent;                           // that was chosen last
    std::map<std::string, std::string> m_cachedData;   // how the player does, by league: "mode~time~record"
    std::map<std::string, int64_t> m_expireCachedData; // until when that is kept
    RoutineHandle m_leftNodes;
    Connection m_leagues, m_limits, m_joined, m_left, m_groups;
};
