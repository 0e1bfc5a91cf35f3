// The player's progress through an event that their alliance plays in sets. Leaders choose the maps of the next set and
// pay for them; members join a group and play its map together.
//
//     auto way = AllianceEventProgressionData::Of(event); // null for events that aren't played in sets
//     way->ActiveEventSet().AddBattleGroup(map, *way->GroupEpisode());
//     way->ActivateNewEventSet(Bind(this, ...));
//     way->JoinBattleGroup(0, Bind(this, ...));           // from then on it is the map of that group
//     way->AcquireLockForFight(node, Bind(this, ...));    // then EnterNode and MatchSetUp, as on every map
//
// The sets are stored in the alliance's saved data, under the event's league: "Setsx17:". Each node and each member of
// a group has a text beside it. Whichever member writes last, captured nodes stay captured, and no member's points
// decrease.
#pragma once

#include "backend/clans/HeldClanLock.h"
#include "modes/events/PvEProgressionData.h"
#include "social/events/EventSetData.h"
#include "social/events/FightProgression.h"
#include "social/events/SharedEventData.h"

#include <set>

class QV_Clan;
struct QV_ClanReward;

enum class eJoinBattleGroup : int
{
    Joined,
    NotRunning,
    TooLate,    // the player joined the alliance after the set began
    OtherGroup, // the player is in another group
    Full,
    Failed
};

class AllianceEventProgressionData : public PvEProgressionData, public Tracked
{
public:
    AllianceEventProgressionData(EventData& event, const std::shared_ptr<BattleGroupEpisodeData>& episode);
    static std::shared_ptr<AllianceEventProgressionData> Of(const std::shared_ptr<EventData>& event);
    std::shared_ptr<BattleGroupEpisodeData> GroupEpisode() const;

    /// Raised when members have changed a set, one of its groups or a node.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&> OnChanged;
    /// Raised when a set is over and has been closed.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&, const EventSetData&>
        OnEventSetExpired;
    /// Raised when the player has taken too long to choose fighters, so that other members may fight at the node now.
    [[clang::no_destroy]] static inline constinit Event<const AllianceEventProgressionData&> OnPlaceLost;

    /// Reads the current data from the servers, for screens that open. Shows an overlay while waiting.
    void Refresh(const Answer& answer) { m_shared.Refresh(answer); }
    /// Does what is due: frees a node if the player takes too long, sends results, closes a set that is over. Called
    /// repeatedly while the event runs, and for some time after it.
    void Update();

    // --- Sets

    std::vector<EventSetData> m_EventSetList; // the event's sets; each set's id is its index; never empty
    /// Returns the running set, or the one that hasn't begun yet.
    EventSetData& ActiveEventSet() { return m_EventSetList.back(); }
    const EventSetData& ActiveEventSet() const { return m_EventSetList.back(); }

    /// Whether the player may start sets.
    static bool CanActivate();
    /// Starts the set with the groups that the player has added. The treasury pays the whole price, or nothing happens.
    void ActivateNewEventSet(const Answer& answer);

    // --- The player's group

    int m_battleGroupIndex = none;
    /// Returns the group that the player has joined; null if there is none.
    const BattleGroupData* CurrentBattleGroup() const;
    /// Whether the player was a member when the set began. Otherwise they have to wait for the next set.
    bool JoinedInTime() const;
    void JoinBattleGroup(int group, const std::function<void(eJoinBattleGroup)>& answer);
    /// Writes the player's team and its health to the alliance's data.
    void SaveStats();
    /// Shows the map of any group. With `none`, shows that of the player's own group.
    void ShowBattleGroup(int group);
    bool IsPreview() const { return m_shownGroup != m_battleGroupIndex; }
    /// Returns the group whose map is shown; null before the player has chosen one.
    const BattleGroupData* ShownBattleGroup() const;

    // --- Fights: only one member at a time can fight at a node

    /// Asks for the lock of a node. If it is requested already, the new callback replaces the first one.
    void AcquireLockForFight(int node, const Answer& answer);
    bool HasFightLock(int node) const { return node >= 0 && node == m_fightNode && m_fightLock.IsHeld(); }
    void ReleaseLockAndMoveToNodeSelect();
    /// Called when the player leaves the choice of fighters: frees the node for other members, even if the lock is
    /// still requested.
    void StopChoosing();
    /// Keeps the node for the player until the fight is over. Returns false if the player has lost it.
    bool BeginFight(int node);
    /// Returns the user names of members who are at the node, as far as known.
    std::vector<std::string> GetUsersAtNode(int node) const;
    /// points from the last fight, until a screen has shown them
    std::optional<double> earned;
    /// The player's fight ended after the set, so that it doesn't count. Kept until a screen has told the player.
    bool cameTooLate = false;

    // --- As a mode with maps

    bool IsOpen(int difficulty) const override;
    bool HasKitsLeft() const override { return !ActiveEventSet().ItemsUsage.IsLimitReached(); }
    /// Returns how many more of this item the player may use in the event's current set.
    int UsesLeft(const ItemInfo& item) const { return ActiveEventSet().ItemsUsage.UsesLeft(item); }
    bool PassNode() override;
    void HandleStart() override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    std::string Pack() const override;
    bool Load(const std::string& text) override;
    /// Returns the part of the saved text that stays when the player leaves the alliance. It makes sure that nothing is
    /// paid twice if they return, and that rewards earned there are still paid.
    static std::string AfterLeaving(const std::string& text, const std::string& alliance);

private:
    using Saved = SharedEventData::Saved;

    // the map is never finished before the set ends, so that members can go on fighting
    bool IsDone(int) const override { return false; }
    void Stand(int difficulty, bool isPaid) override;
    void ClosePaths(int) override { ShowNodes(); }
    void PackOwn(PackedText& f);

    // From here on: the data that the members share.
    std::string KeyOfSet() const; // key of the active set
    void ReceiveSharedData(const Saved& saved);
    void RequestPlaces();
    std::vector<EventSetData> SetsIn(const std::string& text) const;
    void LoadEventSets(const std::string& text);
    std::string PackEventSets(const EventSetData& active) const;
    bool IsSound(EventSetData& set, size_t place) const;
    void CheckAndAddEventSet();
    const EpisodeDifficulty& MapOf(const BattleGroupData& group) const;
    bool ReceiveGroup(BattleGroupData& group, const Saved& saved) const;
    bool Recount(EventSetData& set, const Saved& saved) const;

    // From here on: how a set begins and ends.
    bool HasTimeForFight() const;
    void PayForSet(const Answer& answer);
    void WriteSet(const std::string& text, const Answer& answer);
    void ClearFights(const Saved& saved, Saved& changes) const;
    void CloseSet();
    static bool IsFought(const EventSetData& set, const QV_Clan* alliance);
    QV_ClanReward Close(EventSetData& set) const;
    void AddExpiredEventSetRewardToInbox(const std::vector<EventSetData>& sets, const std::string& alliance,
                                         const Saved& saved);
    void AskFormerAlliances();
    void AskFormerAlliance(const std::string& id);
    void PayForFormer(const std::string& alliance, const Saved& saved);
    std::string RewardOf(const EventSetData& set) const; // id under which the servers keep the set's reward
    /// These functions return the keys by which the ledger, a list of paid rewards, notes what is paid: the reward of
    /// one set, given by its alliance and start, or everything that an alliance owed the player who has left it.
    std::string KeyOfPaidSet(const std::string& set) const;
    std::string KeyOfFormer(const std::string& alliance) const;

    // From here on: the map of the group that is shown.
    BattleGroupData* Group(int index);
    std::string EnteredNode() const;
    void ShowNodes();

    // From here on: the player's fights.
    void OnItemDebited(const ItemInfo& item, int amount);
    void JoinGroup(int group);
    static std::string KeyOfWriteLock(const std::string& node);
    void CheckNodeIsOpen(int node, const Answer& answer);
    void ShowHolder(int node, const QV_ClanLock& lock);
    void LeaveNode(int node, bool isUnknown = false) const;
    bool DoesFightCount();
    void Count(bool isWon, double damage);
    void WriteFightResults();
    void SendScore();
    void SendPlace(int node, eStatus status, bool isInFight);
    void ReceivePlaces(const FightProgression::Positions& told);

    SharedEventData m_shared;
    // seconds between the end of a set and the moment when this device closes it. Drawn by chance, so that the members'
    // devices don't all do it at once
    int m_turn;
    double m_nextTry = 0.0; // when a failed request is repeated, in real seconds since the start
    HeldClanLock m_setLock, m_fightLock;
    int m_fightNode = none;
    std::shared_ptr<Answer> m_asking; // the callback that waits for the node's lock
    // until when the player must have chosen fighters, in seconds since 1970; 0: the player isn't choosing any
    int64_t m_choosingEnds = 0;
    bool m_isClosing = false, m_isTelling = false, m_isScoreTold = false;
    int m_shownGroup = none;
    float m_nodeStartHealth = 0.0f;
    // the player's results that aren't written to the alliance's data yet, by their keys there
    std::map<std::string, BattleGroupNodeData> m_untold;
    // locks of the nodes in m_untold, which keep other members away until the results are written
    std::map<std::string, HeldClanLock> m_foughtLocks;
    FightProgression::Positions m_positions;
    std::set<std::string> m_formerAlliances;
    double m_nextAsk = 0.0; // when former alliances are asked again for rewards, in real seconds since the game's start
    // stored in the player's save: the node for which energy was paid, and the used items
    std::string m_enteredNode, m_savedUsage;
    Connection m_items;
};
