// One alliance's attack on another one in a war: a map whose nodes hold the defenders, how far the attackers are, and
// who fights where. There are two: on the player's own he meets the rival's defenders, and on the rival's stand his.
//
// All members of the attackers share it. What is captured stays captured, whoever tells it. Whoever has chosen a way
// finds those closed that he has left to the others, until he has come to its end.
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

    static constexpr int64_t lockSeconds = 300; // that a node is one member's

    std::string ClanID; // who attacks; empty while nobody is known

    // --- Who defends

    /// Until the battle, nodes wait for whoever may still come.
    void SetDefenders(const std::vector<ActiveMemberInfo>& members, bool isFinal);
    bool IsOpponentLoaded() const { return m_isOpponentLoaded; }
    // 0 where nobody stands.
    int MaxOppnHealth(int node) const;
    int CurrentOppnHealth(int node) const;

    // --- How far the attackers are

    int TotalNodes() const { return static_cast<int>(CurrentMap()->m_nodes.size()); }
    int NodesCompleted() const;
    bool IsWhole() const { return NodesCompleted() == TotalNodes(); } // nothing is left to the defenders
    float NodesExplored() const;                                      // from 0 to 1
    bool IsCaptured(int node) const;
    /// What its members' scores tell. False for nothing new.
    bool TakeScores(const QV_GameScores& scores);

    // --- Who is where, by user names

    struct InFightUser
    {
        int NodeID = -1;
        std::string UserName;
        int64_t LockExpiry = 0;       // in seconds since 1970, as the next
        int64_t RefreshTimestamp = 0; // when that was known last

        bool IsExpired() const;
    };
    std::vector<std::string> GetUsersAtNode(int node) const;
    /// Null where nobody fights.
    const InFightUser* GetInFightUserAtNode(int node) const;
    /// Nobody fights at two places at once: the later one counts.
    void AddInFightUser(const InFightUser& user);
    void RemoveInFightUser(const std::string& userName);

    // --- What its attackers share

    /// That somebody has won at a node.
    int PointsAt(int node, const std::string& userName) const;

    std::string PackShared() const;
    /// Adds what others know. False for nothing new.
    bool Merge(const std::string& text);
    /// How many nodes such a text knows as captured.
    static int CapturedIn(const std::string& text);

    // --- The player's own fights

    /// As he tells the others that he goes into the ring where he stands. It counts once they know it.
    FightScore NextAttempt() const;
    void BeginAttempt(const FightScore& attempt);
    /// Nobody has answered, so he hasn't fought: where they know it nevertheless, the next one is no other.
    void DropAttempt(const FightScore& attempt) { m_dropped = attempt; }
    bool IsInRing() const { return m_own.isInFight; }
    /// What the last fight was worth, until its screen has shown it.
    std::optional<WarScores::Points> earned;
    /// It has ended after the battle, so that nobody counts it. Likewise.
    bool cameTooLate = false;
    /// Results that the servers may not know yet, in their order. A board has room for one of his only, so each waits
    /// until the one before is known.
    std::vector<double> untold;

    Routine AskToPass(bool& mayPass) override;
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
    void CloseWays(int) override { OpenWays(); }
    void OpenWays();
    std::vector<int> ClosedWays() const;
    bool IsBattleOver() const;
    void Tell(bool isWon, const WarScores::Points& points);
    void PayAndCapture(MapPayments& payments);
    void PayForLast();

    std::map<std::string, int> m_users; // where each was last
    std::vector<InFightUser> m_inFight;
    bool m_isOpponentLoaded = false;
    std::string m_defenders; // who stands there, as their members tell it
    FightScore m_own;        // his last one
    FightScore m_dropped;
    int m_healthBefore = 0;
    int m_taken = -1; // by him, and the others may have taken the rest meanwhile
};
