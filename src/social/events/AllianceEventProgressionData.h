// The player's way through an event that his alliance plays in sets: those who lead it choose the maps of the next one
// and pay for them, the others join a group and take its map together.
//
//     auto way = AllianceEventProgressionData::Of(event); // null for events that aren't played in sets
//     way->ActiveEventSet().AddBattleGroup(map, *way->GroupEpisode());
//     way->ActivateNewEventSet(Bind(this, ...));
//     way->JoinBattleGroup(0, Bind(this, ...));           // from then on it is the map of that group
//     way->AcquireLockForFight(node, Bind(this, ...));    // then EnterNode and MatchSetUp, as on every map
//
// Members keep the sets in their alliance's saved data, under the event's league: "Setsx17:". Each node and each member
// of a group has a text beside it. What was won stays so, and nobody's points fall, whoever writes last.
#pragma once

#include "backend/clans/HeldClanLock.h"
#include "modes/events/PvEProgressionData.h"
#include "social/events/EventSetData.h"
#include "social/events/FightProgression.h"
#include "social/events/SharedEventData.h"

#include <set>

struct QV_ClanReward;

enum class eJoinBattleGroup : int
{
    Joined,
    NotRunning,
    TooLate,    // he is new in the alliance
    OtherGroup, // he is in another one
    Full,
    Failed
};

class AllianceEventProgressionData : public PvEProgressionData, public Tracked
{
public:
    AllianceEventProgressionData(EventData& event, const std::shared_ptr<BattleGroupEpisodeData>& episode);
    static std::shared_ptr<AllianceEventProgressionData> Of(const std::shared_ptr<EventData>& event);
    std::shared_ptr<BattleGroupEpisodeData> GroupEpisode() const;

    /// Members have done something there: with a set, its groups, or a node.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&> OnChanged;
    /// The time of a set is up, and it is closed.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&, const EventSetData&>
        OnEventSetExpired;
    /// The player has chosen his fighters for too long: others may fight at that node now.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&> OnPlaceLost;

    /// What the members know by now; for whoever opens a screen of it. He sees the overlay until then.
    void Refresh(const Answer& answer) { m_shared.Refresh(answer); }
    /// Again and again, while the event runs and a little longer.
    void Update();

    // --- Its sets

    std::vector<EventSetData> m_EventSetList; // their ids are their places; never empty
    /// The set that runs, or waits to be begun.
    EventSetData& ActiveEventSet() { return m_EventSetList.back(); }
    const EventSetData& ActiveEventSet() const { return m_EventSetList.back(); }

    /// Whether he is one of those who begin them.
    static bool CanActivate();
    /// With the groups that he has added to it. The treasury pays for all of it, or nothing happens.
    void ActivateNewEventSet(const Answer& answer);

    // --- His group

    int m_battleGroupIndex = none;
    /// Null while he is in none.
    const BattleGroupData* CurrentBattleGroup() const;
    /// Whoever was no member yet as the set began waits for the next one.
    bool CameInTime() const;
    void JoinBattleGroup(int group, const std::function<void(eJoinBattleGroup)>& answer);
    /// Shares whom the player brings, or what his fights and items have left of them.
    void SaveStats();
    /// Any group's map can be looked at; with none he is back on his own.
    void ShowBattleGroup(int group);
    bool IsPreview() const { return m_shownGroup != m_battleGroupIndex; }
    /// The group whose map the player sees; null before he has chosen one.
    const BattleGroupData* ShownBattleGroup() const;

    // --- Its fights: one member at a time at each node

    /// Whoever asks again before the answer has come gets it in place of the first one.
    void AcquireLockForFight(int node, const Answer& answer);
    bool HasFightLock(int node) const { return node >= 0 && node == m_fightNode && m_fightLock.IsHeld(); }
    void ReleaseLockAndMoveToNodeSelect();
    /// Whoever looks elsewhere before his fight leaves the node to the others, also where its lock is still on its way.
    void StopChoosing();
    /// The node is the player's until the fight is over. False where he has lost it.
    bool BeginFight(int node);
    /// Who stands there, by their user names, as far as he has heard.
    std::vector<std::string> GetUsersAtNode(int node) const;
    /// What the last fight was worth, until its screen has shown it.
    std::optional<double> earned;
    /// He has fought for longer than his set lasted: nobody counts that any more. Until his screen has said so.
    bool cameTooLate = false;

    // --- As a mode with maps

    bool IsOpen(int difficulty) const override;
    bool HasKitsLeft() const override { return !ActiveEventSet().ItemsUsage.IsLimitReached(); }
    /// How many more of that item the player may use.
    int UsesLeft(const ItemInfo& item) const { return ActiveEventSet().ItemsUsage.UsesLeft(item); }
    bool PassNode() override;
    void HandleStart() override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    std::string Pack() const override;
    bool Load(const std::string& text) override;
    /// What stays of his copy when he leaves that alliance: nothing is paid again if he comes back, and what he has won
    /// there still is.
    static std::string AfterLeaving(const std::string& text, const std::string& alliance);

private:
    using Saved = SharedEventData::Saved;

    bool IsDone(int) const override { return false; } // as long as its set lasts
    void Stand(int difficulty, bool isPaid) override;
    void CloseWays(int) override { ShowNodes(); }
    void PackOwn(PackedText& f);

    // What the members share.
    std::string KeyOfSet() const; // that is active
    void TakeSaved(const Saved& saved);
    void LookWhoIsWhere();
    std::vector<EventSetData> SetsIn(const std::string& text) const;
    void LoadEventSets(const std::string& text);
    std::string PackEventSets(const EventSetData& active) const;
    bool IsSound(EventSetData& set, size_t place) const;
    void CheckAndAddEventSet();
    const EpisodeDifficulty& MapOf(const BattleGroupData& group) const;

    // How a set begins and ends.
    bool HasTimeForFight() const;
    void PayForSet(const Answer& answer);
    void WriteSet(const std::string& text, const Answer& answer);
    void ClearFights(const Saved& saved, Saved& changes) const;
    void CloseSet();
    static bool IsFought(const EventSetData& set);
    QV_ClanReward Close(EventSetData& set) const;
    std::string HandleEventSetRewards(const EventSetData& set) const;
    void AddExpiredEventSetRewardToInbox(const std::vector<EventSetData>& sets, const std::string& alliance,
                                         const Saved& saved);
    void AskFormerAlliances();
    void AskFormerAlliance(const std::string& id);
    void PayForFormer(const std::string& alliance, const Saved& saved);
    std::string RewardOf(const EventSetData& set) const; // its id
    /// The ledger's keys: for what a set has paid, by its alliance and its start, and for an alliance that the player
    /// has left and that has paid all.
    std::string KeyOfPaidSet(const std::string& set) const;
    std::string KeyOfFormer(const std::string& alliance) const;

    // The map of the group that he sees.
    BattleGroupData* Group(int index);
    std::string EnteredNode() const;
    void ShowNodes();

    // His fights.
    void OnItemDebited(const ItemInfo& item, int amount);
    void SetOut(int group);
    static std::string WriteLockOf(const std::string& node);
    void LookBeforeFight(int node, const Answer& answer);
    void ShowHolder(int node, const QV_ClanLock& lock);
    void LeaveNode(int node, bool isUnknown = false) const;
    bool CanCount();
    void Count(bool isWon, double damage);
    void TellFights();
    void TellScore();
    void TellPlace(int node, eStatus status, bool isInFight);
    void TakePlaces(const FightProgression::Positions& told);

    SharedEventData m_shared;
    int m_turn;             // so many seconds after the end of a set, this game closes it
    double m_nextTry = 0.0; // after a failure, in real seconds since the start
    HeldClanLock m_setLock, m_fightLock;
    int m_fightNode = none;
    std::shared_ptr<Answer> m_asking; // who waits to hear whether that node is his
    int64_t m_choosingEnds = 0;       // in seconds since 1970; 0: he isn't choosing his fighters there
    bool m_isClosing = false, m_isTelling = false, m_isScoreTold = false;
    int m_shownGroup = none;
    float m_nodeStartHealth = 0.0f;
    std::map<std::string, BattleGroupNodeData> m_untold; // what he has done, until the others know it; by its key
    std::map<std::string, HeldClanLock> m_foughtLocks;   // which keep the others out of there until then
    FightProgression::Positions m_positions;
    std::set<std::string> m_formerAlliances;
    double m_nextAsk = 0.0;                  // for them, in real seconds since the start
    std::string m_enteredNode, m_savedUsage; // as the player's save has them
    Connection m_items;
};
