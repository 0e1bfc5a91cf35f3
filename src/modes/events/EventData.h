// An event in which the player may take part: its league's description, and the player's progress in it.
//
// The player's points come from a leaderboard. Each time they pass the limit of a reward, OnProgressLimitCrossed tells
// which rewards were earned. The RewardLedger notes what was paid, for as long as the event's record is kept.
#pragma once

#include "backend/QV_League.h"
#include "engine/base/Event.h"
#include "modes/events/EventDefinition.h"

#include <map>
#include <optional>

class PvEProgressionData;
class SavedObject;

class EventData : public EventDefinition, public EventRewardLists, public std::enable_shared_from_this<EventData>
{
public:
    /// Raised when the player's points have reached rewards; passes them, and the index of the last one; -1: none.
    [[clang::no_destroy]] static inline constinit Event<EventData&, const std::vector<RwdData>&, int>
        OnProgressLimitCrossed;
    /// Raised when the points in a running event have changed; passes the change, the new points, and the leaderboard's
    /// name.
    [[clang::no_destroy]] static inline constinit Event<EventData&, double, double, const std::string&>
        OnProgressScoreSubmittedEvent;

    std::shared_ptr<QV_League> league; // null until CopyFrom has succeeded

    // --- The player's progress

    bool bIsSelected = false;  // the player takes part
    bool bIsNew = false;       // the player has never looked at the event
    bool bIsPlayed = false;    // the player has fought in the event
    bool IsPaidOnce = false;   // the entry price was paid
    bool ClearedScore = false; // At rest: seasons that take the points of players who leave their alliance
    // the player came in time to claim the prize for their place, but the server hadn't told the place yet
    bool awaitsPlace = false;
    int64_t toldPlace = 0; // the player's best place on the leaderboard, as far as the servers have told it
    std::string clanId;    // the alliance for which the player takes part; empty: none
    // targets of the alliance by their ids, and whether each one was reached
    std::map<std::string, bool> reachedTargets;
    std::string group; // the group whose rewards the player gets
    std::string selectedGroup;
    /// A node that the player has finished, but whose rewards wait until the server has the player's save.
    struct UnpaidNode
    {
        int fight = 0;
        bool leadsOn = true;
    };
    std::optional<UnpaidNode> unpaid;
    double score = -1.0, rank = -1.0; // points and place on the leaderboard; -1: none
    // the values before the last change. At rest: a screen that shows how the player's place has changed, for prevRank
    double prevScore = -1.0, prevRank = -1.0;
    double localScore = -1.0;     // the player's points, as long as they are too few for the leaderboard
    int progressRewardIndex = -1; // index of the highest reward that the player has reached
    int currentRewardIndex = -1;  // index of the reward that the player can reach next
    float progress = 0.0f;        // the player's points, as a part of those for the event's highest reward
    int64_t SaveTimestamp = 0;
    std::shared_ptr<PvEProgressionData> m_PvEMode; // progress on the event's map; made when first asked for
    /// The progress in events that have no map. The event's mode derives its own class from this.
    struct Progress
    {
        virtual ~Progress() = default;
        virtual std::string Pack() const = 0;
    };
    std::shared_ptr<Progress> m_VexholdProgressionData; // progress in a cage tournament; created at the first access
    // the saved progress as text, until an object is created from it
    std::string savedProgression;
    /// What decides the prizes of the event's map. It is saved, so that the prizes stay the same after a restart, even
    /// if the player's level has changed.
    struct Promise
    {
        int64_t seed = 0;
        int level = 0;
    };
    std::optional<Promise> promise; // what decides the map's prizes; absent until the player has a map

    // --- Paid rewards

    /// Returns the key under which the RewardLedger notes a prize of this event.
    std::string KeyOf(const std::string& prize) const { return (league ? league->id : "") + "/" + prize; }
    /// Whether nothing is left to be paid for the player's place at the end of the event.
    bool Rewarded() const;
    void SetRewarded(bool isPaid);
    /// Returns the prizes that were paid for the player's place and for the alliance's, by the ids of the inbox
    /// messages that brought them. There are several if a wrong clock had ended the event before.
    std::map<std::string, std::string> PaidPlaces() const;
    std::string KeyOfPlace(const std::string& message) const { return KeyOf("place/" + message); }
    /// The beginning of the ids of all messages that bring prizes for the player's own place.
    std::string KeyOfOwnPlace() const { return league->id + "RR"; }

    // --- The league

    /// Takes over the league's description. If this fails, nothing changes. If the player is in the middle of the
    /// event's map, the map stays as it is.
    Result<void> CopyFrom(std::shared_ptr<QV_League> described);
    /// Whether the event must be updated: the league's description has changed, or the player has left a map that can
    /// now be replaced.
    bool IsOutdated() const;

    QV_LeagueStatus Status() const { return league ? league->Status() : QV_LeagueStatus::None; }
    /// The event's end by the game's clock; 0 if the event has no end, or starts again at once.
    int64_t EndTime() const { return IsEndlessEvent || league->IsEndless ? 0 : league->EndTime(); }
    /// When the player's progress on the event's map ends. An event that can be played again and again ends here, too,
    /// since its map then begins anew. 0 if the event has no end.
    int64_t EndOfMap() const { return league->IsEndless ? 0 : league->EndTime(); }
    bool CanShow() const;
    bool IsLeagueEligible() const { return league && league->bIsEligible; }
    bool IsPlayerLevelEligible() const;
    /// Whether the event is open to the player, regardless of the player's team.
    bool IsOpenToPlayer() const;
    /// Whether the event runs and the player may enter it but hasn't. Menus then show a mark, news or a popup.
    bool AwaitsPlayer() const;
    /// The leaderboard with this tag; null if there is none.
    const QV_LeaderboardConfig* GetLeaderboardWith_lb_tag(const std::string& tag) const;
    /// Whether the player may get the rewards of this leaderboard. For some, the event also asks for a certain result
    /// on another leaderboard.
    bool IsRewardEligible(const std::string& leaderboard) const;

    /// Returns the reward of the list that a player with this standing has earned: by rank, else by percentage, else by
    /// points. Null if there is none, or if it was paid already.
    const RwdData* GetReward(const std::vector<RwdData>& rewards, const EventStanding& player) const;
    /// Like GetReward, but also returns rewards that were paid already.
    const RwdData* FindEarnedReward(const std::vector<RwdData>& rewards, EventStanding player) const;
    /// Returns the event's reward for the fight at this node; null if there is none.
    const RwdData* GetFightReward(int fight) const;
    /// Returns the fight to which the alliance's target belongs; -1 if there is none.
    int GetFightOf(const std::string& target) const;

    /// The player joins the event with 0 points. The points needed for the leaderboard are fixed from now on.
    void Begin(double lowestScore);

    // --- Points

    double MinScoreForLB() const;
    double GetConfigMinScoreLB() const;
    double Score() const;
    double ScoreMax() const { return progressRewards.empty() ? 0.0 : progressRewards.back().Limit(); }
    /// Returns the change in points, or 0 if it is more than a single fight can bring. This is only checked in cage
    /// tournaments, or if a remote variable says so.
    double ValidateDeltaScore(double delta) const;
    /// Takes over the player's place and points from the leaderboard. Returns false if nothing has changed.
    bool UpdateProgress(double you_rank, double you_score);
    /// Pays rewards that the player's points have reached already, because the league's table now asks for less.
    /// Returns them.
    std::vector<RwdData> PayReached();
    /// Takes over which targets the alliance has reached, and pays the rewards for reaching them. The player's points
    /// don't matter for these.
    void ReachTargets(const std::map<std::string, bool>& known);

    // --- Groups

    /// The group whose rewards the player gets; empty if the player belongs to none.
    std::string GetGroupForEvent() const;
    void SetGroup(const std::string& of);
    /// Chooses the player's group when the player joins. Usually the group then stays. If the event's groups follow the
    /// player's strength, it is chosen anew each time the player starts the map, so that stronger players meet stronger
    /// opponents.
    void ChooseGroup();
    /// Call this when the player has joined or left a show: the event's show-specific loot cases change.
    void UpdateForShow();

    // --- Saves

    Json GetSaveProgressData();
    void LoadProgress(const Json& record);

private:
    bool IsOnItsMap() const;
    // Whether the player's points bring rewards. Some events only pay for places.
    bool CountsPoints() const { return !progressRewards.empty() || !rankRewards.empty(); }
    void StayOnOldMap(EventDefinition& next);
    void RemoveOldMap();
    void ChooseRewards();
    void Load(const SavedObject& saved);
    void CopyPaidPrizes(const SavedObject& olderRecord);
    int GetLimit(double atRank, double atScore) const;
    void SetReachedReward(int reward);
    void RefreshProgress();

    Json m_laterFields = Json::Object(); // what only later versions of the game know of the saved progress
    int m_revision = -1;                 // revision of the league from which this event was read
    // whether the event keeps the old map after its league has got another one, since the player is on the old one
    bool m_keepsMission = false;
};
