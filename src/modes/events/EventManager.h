// All events that the player knows of. The manager makes them from the leagues, finds them for screens and modes, and
// keeps the player's progress in them. The game manager owns it.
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

    /// Returns the running game's manager; without a game, one that has no events.
    static EventManager& Current();
    explicit EventManager(LeagueSource& source);

    /// Raised when an event has become the current one.
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&> OnEventSelected;
    [[clang::no_destroy]] static inline constinit Event<> OnEventsAdded;
    /// Raised when an event's league has begun or ended; passes the previous status.
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&, QV_LeagueStatus> OnEventStatusChanged;

    /// Raised once for each event that is over and in which the player has earned points; passes the player's place.
    [[clang::no_destroy]] static inline constinit Event<const EventData&, const QV_GameScore&> OnPlaced;

    /// Updates all events. Called once a second, and once when the save is loaded.
    void Update(int64_t now);

    // --- Finding events. Null if there is none.

    const Events& All() const { return m_events; }
    /// Returns the event that the player plays. If the player is on a map, this is the map's event, even if the player
    /// has chosen another one meanwhile.
    const EventPtr& CurrentEvent() const;
    /// The event on whose map the player is, for modes with maps of nodes. The game manager stores it.
    static EventPtr& EventBeingPlayed(eGameMode mode);
    EventPtr GetEventWRTLeagueID(const std::string& league) const;
    bool IsRunning(const std::string& league) const;
    /// Whether the player's progress in the league is kept, even if no table lists the league any more.
    bool IsProgressKept(const std::string& league) const;
    /// Returns the event with this tag. Weekly events share one; of these, the running one is returned. Quests are left
    /// out: they carry the tag of the event to which they belong.
    EventPtr GetEventWRTEventTag(const std::string& tag) const;
    EventPtr GetEventWRTLeaderboardID(const std::string& leaderboard) const;
    /// Returns the events that are open to the player in the order of lists: by priority, then by end. The status None
    /// stands for any status. With `bSelectedOnly`, returns only events that the player has joined.
    Events GetEvents(eGameMode mode, QV_LeagueStatus status, bool bSelectedOnly = false) const;
    /// Returns a function that gives each event's place in a list. A remote variable, for example "PVE_EVENT_ORDER",
    /// may put some events first.
    static std::function<ptrdiff_t(const EventData&)> OrderOf(const std::string& list);

    /// The player joins the event. `group` is the side that the player chooses, in events with several sides. Quests
    /// and seasons run beside other events and never become the current one. Returns false if the player can't join.
    bool SelectEvent(const EventPtr& event, const std::string& group = {});

    /// Adds the points that a fight or a task has brought, and pays the rewards whose limits they reach. Returns false
    /// if the points aren't counted, for example because they exceed the limit for one fight; that limit applies to the
    /// points without boosts.
    bool SubmitScore(EventData& event, double points, std::optional<double> withoutBoosts = {});

    // --- Saves

    Json Pack();
    bool Load(const Json& saved);
    Json PackExpiry() const;
    bool LoadExpiry(const Json& saved);
    /// Forgets the player's progress in events if it had to be kept only until a moment that lies before `before`.
    /// Progress stays if the player may still get a reward for the place on the event's leaderboard.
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
    // leagues that couldn't be read, each with its revision: they are read again once a server has changed them
    std::map<std::string, int> m_refused;
    EventPtr m_currentEvent; // the event that was chosen last
    // the player's saved record in each league, as text: "mode~time~record"
    std::map<std::string, std::string> m_cachedData;
    std::map<std::string, int64_t> m_expireCachedData; // until when the progress in each league is kept
    RoutineHandle m_leftNodes;
    Connection m_leagues, m_limits, m_joined, m_left, m_groups, m_places;
};
