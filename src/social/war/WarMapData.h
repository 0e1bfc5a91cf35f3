// One alliance's attack on another in a war: a map whose nodes have defenders, what the attackers have captured, and
// who fights where. Each war has two such maps: on one the player's alliance attacks the rival's defenders, on the
// other the rival attacks those of the player's alliance.
//
// All attackers share the map. Captured nodes stay captured, whichever member reports it. Nodes that a member's chosen
// path leaves to others are closed for that member until the path's end.
#pragma once

#include "modes/events/PvEProgressionData.h"
#include "social/war/FightScore.h"
#include "social/war/WarScores.h"

struct ActiveMemberInfo;
struct QV_GameScores;

class WarMapData : public PvEProgressionData
{
public:
    WarMapData(EventData& event, const std::shared_ptr<EpisodeData>& episode);

    static constexpr int64_t lockSeconds = 300; // seconds for which a member may hold a node

    std::string ClanID; // id of the attacking alliance; empty if it isn't known yet

    // --- Defenders

    /// Places the defenders on the map. Until the battle begins (`isFinal`), nodes without a defender can still get
    /// one.
    void SetDefenders(const std::vector<ActiveMemberInfo>& members, bool isFinal);
    bool IsOpponentLoaded() const { return m_isOpponentLoaded; }
    // Returns the full health of the node's defender; 0 if there is none.
    int MaxOppnHealth(int node) const;
    int CurrentOppnHealth(int node) const;

    // --- The attackers' progress

    int TotalNodes() const { return static_cast<int>(CurrentMap()->m_nodes.size()); }
    int NodesCompleted() const;
    bool IsWhole() const { return NodesCompleted() == TotalNodes(); } // whether all nodes are captured
    float NodesExplored() const; // Returns the captured part of the nodes, from 0 to 1.
    bool IsCaptured(int node) const;
    /// Takes the results of the alliance's members on this map from the servers' answer. Returns false if it tells
    /// nothing new.
    bool ReceiveScores(const QV_GameScores& scores);

    // --- Members on the map, by user names

    struct InFightUser
    {
        int NodeID = -1;
        std::string UserName;
        int64_t LockExpiry = 0;       // when the member's lock of the node ends, in seconds since 1970
        int64_t RefreshTimestamp = 0; // when the member's game last reported this fight, in seconds since 1970

        bool IsExpired() const;
    };
    std::vector<std::string> GetUsersAtNode(int node) const;
    /// Returns the user who fights at the node; null if nobody does.
    const InFightUser* GetInFightUserAtNode(int node) const;
    /// Notes who fights at a node. A user fights at one node at a time, so a new entry replaces the old one.
    void AddInFightUser(const InFightUser& user);
    void RemoveInFightUser(const std::string& userName);

    // --- The attackers' shared text

    /// Returns the points that the user has won at the node.
    int PointsAt(int node, const std::string& userName) const;

    std::string PackShared() const;
    /// Adds what other members have written about the map. Returns false if nothing in it is new.
    bool Merge(const std::string& text);
    /// Returns how many nodes are captured according to a shared text.
    static int CapturedIn(const std::string& text);

    // --- The player's own fights

    /// Returns the score that announces the player's next fight at the current node. The fight counts once the servers
    /// have it.
    FightScore NextAttempt() const;
    void BeginAttempt(const FightScore& attempt);
    /// Called if the servers haven't confirmed the attempt, so that the player couldn't fight. The next attempt gets
    /// the same number, in case the servers have counted this one nevertheless.
    void DropAttempt(const FightScore& attempt) { m_dropped = attempt; }
    /// Counts the node as captured. Called if the servers have refused the player's attempt because another member was
    /// faster.
    void CaptureNode(int node);
    bool IsInRing() const { return m_own.isInFight; }
    /// points from the last fight, kept until a screen has shown them
    std::optional<WarScores::Points> earned;
    /// The last fight ended after the battle, so that it doesn't count. Kept until a screen has told the player.
    bool cameTooLate = false;
    /// Results that the servers may not have yet, in order. The leaderboard has only one number for the player, so each
    /// result waits until the one before is confirmed.
    std::vector<double> untold;

    Routine CheckMayPass(bool& mayPass) override;
    bool PassNode() override;
    void HandleStart() override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    std::string Pack() const override;
    bool Load(const std::string& text) override;

protected:
    std::string CompletionTitle() const override;

private:
    void PackOwn(PackedText& f);
    void PackShared(PackedText& f);
    std::string PackNodes() const;
    bool LoadNodes(const std::string& text);
    std::string PackInFight() const;
    void LoadInFight(const std::string& text);

    NodeProgressionData* Node(int node) { return CurrentMap()->GetNodeData(node); }
    const NodeProgressionData* Node(int node) const { return CurrentMap()->GetNodeData(node); }
    void SetHealth(int node, int health);
    bool Capture(int node);
    void ClosePaths(int) override { OpenReachableNodes(); }
    void OpenReachableNodes();
    std::vector<int> ClosedNodes() const;
    bool IsBattleOver() const;
    void RecordResult(bool isWon, const WarScores::Points& points);
    void PayAndCapture(MapPayments& payments);
    void PayForLast();

    std::map<std::string, int> m_users; // the node where each user has fought last, by user name
    std::vector<InFightUser> m_inFight;
    bool m_isOpponentLoaded = false;
    // the defenders of all nodes, written as one text: if the servers' next answer gives another text, they have
    // changed
    std::string m_defenders;
    FightScore m_own; // the score of the player's last fight on this map
    FightScore m_dropped;
    int m_healthBefore = 0;
    // the node that the player has captured last; -1 once PayForLast has checked whether the map is complete and has
    // paid for it
    int m_taken = -1;
};
