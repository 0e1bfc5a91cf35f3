// An event in which the player may take part: what its league says of it, and how he does there.
//
// His points come from a leaderboard. Each time they pass the limit of a reward, OnProgressLimitCrossed tells which
// ones he has earned. What was paid stands in the ledger, for as long as the event's record is kept.
#pragma once

#include "backend/QV_League.h"
#include "engine/base/Event.h"
#include "modes/events/EventDefinition.h"

#include <map>
#include <optional>

class PvEProgressionData;

class EventData : public EventDefinition, public EventRewardLists, public std::enable_shared_from_this<EventData>
{
public:
    /// The rewards that were reached, and the number of the last one; -1 before the first.
    [[clang::no_destroy]] static inline constinit Event<EventData&, const std::vector<RwdData>&, int>
        OnProgressLimitCrossed;
    /// By how much the points of a running event have changed, what they are now, and on which leaderboard.
    [[clang::no_destroy]] static inline constinit Event<EventData&, double, double, const std::string&>
        OnProgressScoreSubmittedEvent;

    std::shared_ptr<QV_League> league; // null for what belongs to a character

    // --- How the player stands

    bool bIsSelected = false; // he takes part
    bool bIsNew = false;      // he has never looked at it
    bool bIsPlayed = false;   // he has fought in it
    bool IsPaidOnce = false;  // its price
    bool ClearedScore = false;
    bool awaitsPlace = false;                   // he was there to claim a prize for it, and the server hadn't told it
    int64_t toldPlace = 0;                      // the best one that he was told of
    std::string clanId;                         // of the alliance for which he plays it; empty for nobody
    std::map<std::string, bool> reachedTargets; // its targets, by their ids
    std::string group;                          // whose rewards are his
    std::string selectedGroup;
    /// A node that he is through with, while what it brings waits for a server that knows of it.
    struct UnpaidNode
    {
        int fight = 0;
        bool leadsOn = true;
    };
    std::optional<UnpaidNode> unpaid;
    double score = -1.0, rank = -1.0; // -1 for none
    double prevScore = -1.0, prevRank = -1.0;
    double localScore = -1.0;     // while it is too low for the leaderboard
    int progressRewardIndex = -1; // the last one that he has reached
    int currentRewardIndex = -1;  // the next one
    float progress = 0.0f;        // from 0 to 1, to the last reward
    int64_t SaveTimestamp = 0;
    std::shared_ptr<PvEProgressionData> m_PvEMode; // of an event with a map, once somebody has asked for it
    /// What a mode keeps of its own kind of event, in place of a map.
    struct Progress
    {
        virtual ~Progress() = default;
        virtual std::string Pack() const = 0;
    };
    std::shared_ptr<Progress> m_VexholdProgressionData; // once somebody has asked for it
    std::string savedProgression;                       // as it was saved, until then
    /// From which its map's prizes follow: they are the same after a restart, whatever level he has by then.
    struct Promise
    {
        int64_t seed = 0;
        int level = 0;
    };
    std::optional<Promise> promise; // once there is a map

    // --- What was paid

    /// The ledger's key for a prize of this event.
    std::string KeyOf(const std::string& prize) const { return (league ? league->id : "") + "/" + prize; }
    /// The player's place at its end was paid, or is worth nothing.
    bool Rewarded() const;
    void SetRewarded(bool isPaid);
    /// The names of the prizes for the player's place, and for the alliance's, by the messages that have brought them.
    /// There are several where a wrong clock had ended the event before.
    std::map<std::string, std::string> PaidPlaces() const;
    std::string KeyOfPlace(const std::string& message) const { return KeyOf("place/" + message); }
    /// The messages for the player's own place begin so.
    std::string OwnPlace() const { return league->id + "RR"; }

    // --- The league

    /// As the league has it. After a failure everything is as it was before. A map that he is on stays as it is.
    Result<void> CopyFrom(std::shared_ptr<QV_League> described);
    /// The league says something else by now, or a map that he has left may change.
    bool IsOutdated() const;

    QV_LeagueStatus Status() const { return league ? league->Status() : QV_LeagueStatus::None; }
    /// By the game's clock; 0 where it stays, or comes again at once.
    int64_t EndTime() const { return IsEndlessEvent || league->IsEndless ? 0 : league->EndTime(); }
    /// For whoever is on his way through it: one that comes again begins anew for him, too. 0 where it stays.
    int64_t EndOfWay() const { return league->IsEndless ? 0 : league->EndTime(); }
    bool CanShow() const;
    bool IsLeagueEligible() const { return league && league->bIsEligible; }
    bool IsPlayerLevelEligible() const;
    /// The event is open to the player, whoever is in his team.
    bool IsOpenToPlayer() const;
    /// It runs, and he may enter it and hasn't: that is worth a mark, a line of news or a popup.
    bool AwaitsPlayer() const;
    /// Null where there is none.
    const QV_LeaderboardConfig* GetLeaderboardWith_lb_tag(const std::string& tag) const;
    /// Whether he stands well enough elsewhere for what that leaderboard pays.
    bool IsRewardEligible(const std::string& leaderboard) const;

    /// What somebody who stands like that has earned of a list: by his rank, else by his share, else by his points.
    /// Null for nothing, and for what was paid already.
    const RwdData* GetReward(const std::vector<RwdData>& rewards, const EventStanding& player) const;
    /// The same, also where it has been paid.
    const RwdData* Earned(const std::vector<RwdData>& rewards, EventStanding player) const;
    /// What is promised for one of its fights, by its node. Null for nothing.
    const RwdData* GetFightReward(int fight) const;
    /// The fight at which that target is; -1 for none.
    int GetFightOf(const std::string& target) const;

    /// The player takes part from now on, and starts at 0. What he needs for the leaderboard stays as it is now.
    void Begin(double lowestScore);

    // --- Points

    double MinScoreForLB() const;
    double GetConfigMinScoreLB() const;
    double Score() const;
    double ScoreMax() const { return progressRewards.empty() ? 0.0 : progressRewards.back().Limit(); }
    /// 0 for more than a single fight can bring, where that is checked: in the cage, and by a remote variable.
    double ValidateDeltaScore(double delta) const;
    /// False where nothing has changed.
    bool UpdateProgress(double you_rank, double you_score);
    /// What another table asks for by now may be less than he has. Returns what he gets for it.
    std::vector<RwdData> PayReached();
    /// What hangs on one of them is due at once, for any number of points.
    void ReachTargets(const std::map<std::string, bool>& known);

    // --- Groups

    /// Empty where he belongs to none.
    std::string GetGroupForEvent() const;
    void SetGroup(const std::string& of);
    /// As he begins, and for good. Where it follows him, also before he sets out again: whoever has grown since then
    /// meets better ones.
    void ChooseGroup();
    /// The player has joined a show, or left it: what is for shows gives other loot cases.
    void FollowShow();

    // --- Saves

    Json GetSaveProgressData();
    void LoadProgress(const Json& saved);

private:
    bool IsOnItsMap() const;
    bool CountsPoints() const { return !progressRewards.empty() || !rankRewards.empty(); } // some only pay for places
    void KeepMission(EventDefinition& next);
    void LeaveOldWay();
    void ChooseRewards();
    void NotePaidOf(const Json& olderRecord);
    int GetLimit(double atRank, double atScore) const;
    void Reach(int reward);
    void RefreshProgress();

    int m_revision = -1;         // of the league, that it was made of
    bool m_keepsMission = false; // an older one, as long as he is on its map
};
