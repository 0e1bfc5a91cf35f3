#include "social/war/WarMapData.h"

#include "backend/QV_GameScores.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/data/PackedText.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/story/MapPayments.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "social/war/ActiveMemberInfo.h"
#include "social/war/AllianceWarManager.h"
#include "social/war/AllianceWarProgressionData.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "social/war/AllianceWarSeasonProgressionData.h"

#include <algorithm>
#include <cmath>

WarMapData::WarMapData(EventData& event, const std::shared_ptr<EpisodeData>& episode)
    : PvEProgressionData(event, Episodes{episode})
{
    m_currentDifficultyIndex = 0;
    // the map is open from the beginning, since members pay no price for entering it
    CurrentMap()->m_status = eStatus::ACTIVE;
    for (NodeProgressionData& node : CurrentMap()->m_nodes) node.m_status = eStatus::LOCKED;
    OpenReachableNodes();
}

// --- Defenders

void WarMapData::SetDefenders(const std::vector<ActiveMemberInfo>& members, bool isFinal)
{
    constexpr int asGoodAsUsual = 50; // how well the computer controls the defenders, in percent; 50 is usual
    std::string defenders = isFinal ? "final" : "for now";
    for (const ActiveMemberInfo& member : members) defenders += member.Pack();
    if (defenders == std::exchange(m_defenders, defenders)) return;
    EpisodeDifficulty& map = *Episode()->GetDifficulty(m_currentDifficultyIndex);
    for (EpisodeNode& node : map.Nodes)
        for (NodeFight& fight : node.m_nodeFightList) {
            fight.m_opponentList.clear();
            fight.m_fight = nullptr;
        }
    for (const ActiveMemberInfo& member : members)
        for (DefendingCharacterData defender : member.m_ListOfDefendingCharacters) {
            defender.ComputeWithinLimits();
            NodeFight* fight = map.GetFight(defender.m_NodeID, 0);
            OpponentData opponent = OpponentData::Of(defender, eAiBalanceInfo::NONE, 0);
            if (!fight || !fight->m_opponentList.empty() || !opponent.m_characterDetails) continue;
            fight->m_opponentList.push_back(std::move(opponent));
            fight->SetDifficulty(asGoodAsUsual);
        }
    for (EpisodeNode& node : map.Nodes) {
        const bool isDefended = map.GetFight(node.m_id, 0) && !map.GetFight(node.m_id, 0)->m_opponentList.empty();
        if (isFinal) node.m_nodeType = isDefended ? eNodeType::FIGHT_REWARD : eNodeType::EMPTY_NODE;
        NodeProgressionData& record = *Node(node.m_id);
        record.NodeType = node.m_nodeType;
        record.m_fightDataList.assign(isDefended ? 1 : 0, {});
        SetHealth(node.m_id, record.m_status == eStatus::COMPLETED ? 0 : MaxOppnHealth(node.m_id));
    }
    m_isOpponentLoaded = isFinal;
}

int WarMapData::MaxOppnHealth(int node) const
{
    const NodeFight* fight = Episode()->GetDifficulty(m_currentDifficultyIndex)->GetFight(node, 0);
    return fight && !fight->m_opponentList.empty() ? fight->m_opponentList.front().m_health : 0;
}

int WarMapData::CurrentOppnHealth(int node) const
{
    return static_cast<int>(GetOpponentHealth(node, 0, 0).value_or(static_cast<float>(MaxOppnHealth(node))));
}

void WarMapData::SetHealth(int node, int health)
{
    NodeProgressionData& record = *Node(node);
    if (record.m_fightDataList.empty() || MaxOppnHealth(node) == 0) return;
    const NodeFight& fight = *Episode()->GetDifficulty(m_currentDifficultyIndex)->GetFight(node, 0);
    std::vector<OpponentSaveData>& opponents = record.m_fightDataList.front().m_opponentDataList;
    opponents.assign(1, OpponentSaveData::Of(fight.m_opponentList.front()));
    opponents.front().m_health = std::max(health, 0);
}

// --- The attackers' progress

std::string WarMapData::CompletionTitle() const { return Texts::Get("k_WAR_WHOLE_MAP"); }

bool WarMapData::IsCaptured(int node) const { return Node(node) && Node(node)->m_status == eStatus::COMPLETED; }

int WarMapData::NodesCompleted() const
{
    return static_cast<int>(
        std::ranges::count(CurrentMap()->m_nodes, eStatus::COMPLETED, &NodeProgressionData::m_status));
}

float WarMapData::NodesExplored() const
{
    return TotalNodes() > 0 ? static_cast<float>(NodesCompleted()) / static_cast<float>(TotalNodes()) : 0.0f;
}

bool WarMapData::Capture(int node)
{
    if (!Node(node) || IsCaptured(node)) return false;
    Node(node)->m_status = eStatus::COMPLETED;
    SetHealth(node, 0);
    return true;
}

/// Returns the nodes that are closed to the player by the path that they have chosen. Empty if no other node would be
/// left.
std::vector<int> WarMapData::ClosedNodes() const
{
    const EpisodeDifficulty& map = *Episode()->GetDifficulty(m_currentDifficultyIndex);
    std::vector<int> taken = CurrentMap()->m_currentPath, closed;
    if (Node(m_currentNodeIndex)->m_status == eStatus::ACTIVE) taken.push_back(m_currentNodeIndex);
    for (const int node : taken) {
        std::vector<int> from = map.Nodes[static_cast<size_t>(node)].m_parentID;
        if (std::ranges::any_of(from, [&](int parent) { return Contains(taken, parent); }))
            std::erase_if(from, [&](int parent) { return !Contains(taken, parent); });
        for (const int parent : from)
            if (IsCaptured(parent)) std::ranges::copy(map.GetInvalidChildren(parent, node), std::back_inserter(closed));
    }
    std::erase_if(closed, [&](int node) { return Contains(taken, node); });
    return closed;
}

/// Opens the nodes that can be reached from captured ones.
void WarMapData::OpenReachableNodes()
{
    const EpisodeDifficulty& map = *Episode()->GetDifficulty(m_currentDifficultyIndex);
    const std::vector<int> closed = ClosedNodes();
    bool isStuck = !closed.empty();
    for (NodeProgressionData& node : CurrentMap()->m_nodes) {
        if (node.m_status == eStatus::COMPLETED) continue;
        const bool isReached =
            map.Nodes[static_cast<size_t>(node.m_id)].IsReached([&](int before) { return IsCaptured(before); });
        const bool isEntered = node.m_status == eStatus::ACTIVE && node.m_id == m_currentNodeIndex;
        node.m_status = !isReached                    ? eStatus::LOCKED
                        : isEntered                   ? eStatus::ACTIVE
                        : Contains(closed, node.m_id) ? eStatus::INVALID
                                                      : eStatus::UNLOCKED;
        isStuck &= !node.IsPlayable();
    }
    if (!isStuck) return;
    CurrentMap()->m_currentPath.clear();
    OpenReachableNodes();
}

/// seconds for which the leaderboard may still lack a fight that another member's game has already reported
static constexpr int64_t onItsWay = 60;

bool WarMapData::ReceiveScores(const QV_GameScores& scores)
{
    const int64_t now = GameManager::TimeInSeconds();
    std::map<int, double> damage;
    bool isNew = false, isTaken = false;
    m_users.clear(); // rebuilt, since members may have changed their names
    for (const QV_GameScore& entry : scores.global) {
        const std::optional<FightScore> score = FightScore::Read(entry.score);
        if (!score || !Node(score->node)) continue;
        NodeProgressionData& node = *Node(score->node);
        m_users[entry.userName] = score->node;
        const auto fights = std::ranges::find(m_inFight, entry.userName, &InFightUser::UserName);
        if (score->isInFight && fights == m_inFight.end())
            AddInFightUser({score->node, entry.userName, now + lockSeconds, now});
        if (!score->isInFight && fights != m_inFight.end() && now - fights->RefreshTimestamp > onItsWay)
            m_inFight.erase(fights);
        if (!node.stats) node.stats.emplace();
        node.stats->attempts = std::max(node.stats->attempts, score->attempts);
        node.stats->AddContributiuon(entry.userName, score->points);
        if (QV_AsyncMultiplayer::IsMatched(entry.userName) && untold.empty()) {
            // false if the game was closed during the fight, so that the player isn't fighting any more
            const bool wasInFight = m_own.isInFight;
            m_own = *score;
            m_own.isInFight &= wasInFight;
            isTaken = score->isWon && score->node == m_taken;
        }
        damage[score->node] += score->damage;
        if (score->isWon) isNew |= Capture(score->node);
    }
    // Sets the opponents' health by the damage of those members who are at the node now. If a member has moved on, the
    // opponents there recover.
    for (const NodeProgressionData& node : CurrentMap()->m_nodes) {
        const int full = MaxOppnHealth(node.m_id);
        // none loses all of it, since a member must win the fight for the last part
        const int left =
            std::max(full - ToInt(static_cast<float>(damage[node.m_id] * full / 100.0)), std::min(leastHealth, full));
        if (IsCaptured(node.m_id) || left == CurrentOppnHealth(node.m_id)) continue;
        SetHealth(node.m_id, left);
        isNew = true;
    }
    OpenReachableNodes();
    if (isTaken) PayForLast();
    return isNew;
}

// --- Members on the map

bool WarMapData::InFightUser::IsExpired() const { return GameManager::TimeInSeconds() > LockExpiry; }

std::vector<std::string> WarMapData::GetUsersAtNode(int node) const
{
    std::vector<std::string> users;
    for (const auto& [name, at] : m_users)
        if (at == node) users.push_back(name);
    return users;
}

int WarMapData::PointsAt(int node, const std::string& userName) const
{
    const std::optional<NodeStatsData>& stats = Node(node)->stats;
    return stats ? ToInt(stats->GetContribution(userName)) : 0;
}

const WarMapData::InFightUser* WarMapData::GetInFightUserAtNode(int node) const
{
    if (IsCaptured(node)) return nullptr; // nobody fights at a captured node; its winner is just leaving it
    const auto found = std::ranges::find_if(
        m_inFight, [node](const InFightUser& user) { return user.NodeID == node && !user.IsExpired(); });
    return found == m_inFight.end() ? nullptr : &*found;
}

void WarMapData::AddInFightUser(const InFightUser& user)
{
    RemoveInFightUser(user.UserName);
    if (Node(user.NodeID) && user.LockExpiry > GameManager::TimeInSeconds()) m_inFight.push_back(user);
}

void WarMapData::RemoveInFightUser(const std::string& userName)
{
    std::erase_if(m_inFight, [&](const InFightUser& user) { return user.UserName == userName; });
}

// --- The player's own fights

FightScore WarMapData::NextAttempt() const
{
    const int node = m_currentNodeIndex;
    // if the player fights at another node than before, the score starts from zero
    FightScore score = m_own.node == node ? m_own : FightScore{.node = node};
    const int known = Node(node)->stats ? Node(node)->stats->attempts : 0;
    const auto isLast = [&](const FightScore& of) { return of.node == node && of.attempts == known && known > 0; };
    const bool isDropped = isLast(m_dropped) && isLast(m_own);
    score.attempts = isDropped ? known : known + 1;
    score.isInFight = true;
    return score;
}

void WarMapData::BeginAttempt(const FightScore& attempt)
{
    m_own = attempt;
    m_dropped = {};
    std::optional<NodeStatsData>& stats = Node(attempt.node)->stats;
    if (!stats) stats.emplace();
    stats->attempts = attempt.attempts;
}

void WarMapData::CaptureNode(int node)
{
    if (Capture(node)) OpenReachableNodes();
}

void WarMapData::HandleStart()
{
    m_healthBefore = CurrentOppnHealth(m_currentNodeIndex);
    PvEProgressionData::HandleStart();
}

bool WarMapData::IsBattleOver() const
{
    const int64_t end = AllianceWarProgressionData(*m_event.league).EndOfPhase(eAllianceWarStates::BATTLE);
    return end > 0 && GameManager::TimeInSeconds() > end;
}

/// Adds the player's points in the war to those in its season.
static void AddToSeason(const EventData& war, int points)
{
    const std::shared_ptr<EventData> season = AllianceWarManager::CurrentSeasonEventData();
    if (!season || points == 0) return;
    AllianceWarSeasonProgressionData own(*season);
    if (own.AddContribution(war, own.ContributionTo(war) + points)) own.Keep();
}

void WarMapData::RecordResult(bool isWon, const WarScores::Points& points)
{
    cameTooLate = IsBattleOver();
    if (cameTooLate) return;
    const int node = m_currentNodeIndex, full = MaxOppnHealth(node);
    FightScore score = m_own.node == node ? m_own : FightScore{.node = node};
    score.isInFight = false;
    score.isWon = isWon;
    const bool isTooMuch = m_event.maxDeltaScore > 0.0 && points.Total() > m_event.maxDeltaScore;
    if (!isTooMuch) score.points += points.Total(), AddToSeason(m_event, points.Total());
    if (full > 0) score.damage += 100.0 * std::max(m_healthBefore - CurrentOppnHealth(node), 0) / full;
    if (isWon) score.damage = 100.0;
    m_own = score;
    untold.push_back(score.Pack());
    earned = points;
    if (auto* manager = AllianceWarManager::Instance()) manager->SendFightResults();
}

void WarMapData::PayAndCapture(MapPayments& payments)
{
    const int node = m_currentNodeIndex;
    DifficultyProgressionData& map = *CurrentMap();
    nodeProgress = GetPlace();
    payments.PayNode();
    Capture(node);
    map.m_currentPath.push_back(node);
    const bool isEnd = Episode()->GetDifficulty(m_currentDifficultyIndex)->GetNode(node)->m_childrenID.empty();
    if (isEnd || IsWhole()) {
        map.m_CapturedNodes.clear();
        for (const NodeProgressionData& each : map.m_nodes)
            if (IsCaptured(each.m_id)) map.m_CapturedNodes.push_back(each.m_id);
        FinishDifficulty(payments);
        map.m_status = eStatus::ACTIVE; // the map stays open, since other nodes may not be captured yet
    }
    m_taken = IsWhole() ? -1 : node;
    OpenReachableNodes();
}

/// Pays the reward for the whole map, if it is complete. This waits for the first scores that include the player's own,
/// since other members may have captured nodes during the fight.
void WarMapData::PayForLast()
{
    m_taken = -1;
    if (!IsWhole()) return;
    MapPayments payments(*this, "REWARD_PVE");
    payments.PayOnce(CurrentMap()->KeyOfWhole(), Episode()->GetDifficulty(m_currentDifficultyIndex)->m_completionReward,
                     CompletionTitle());
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
}

MatchOutcome WarMapData::HandleWin()
{
    // notes the result first, since the player leaves the node afterwards
    RecordResult(true, WarScores::GetCalculatedScore(true, std::max(m_own.attempts, 1)));
    MapPayments payments(*this, "REWARD_PVE");
    PlayerProgressionData::Current().m_pveCommonData.CountWin();
    if (cameTooLate)
        payments.PayNode();
    else if (!IsCaptured(m_currentNodeIndex))
        PayAndCapture(payments);
    m_event.bIsPlayed = true;
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION | eSave::MY_PLAYER);
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

MatchOutcome WarMapData::HandleLoss()
{
    RecordResult(false, {});
    return PvEProgressionData::HandleLoss();
}

/// Sets `mayPass`: whether the player may capture a node without a defender, which needs no fight. That is possible
/// until the battle is over. Returns at once, since no server has to be asked.
Routine WarMapData::CheckMayPass(bool& mayPass)
{
    mayPass = !IsBattleOver();
    co_return;
}

/// Captures a node without a defender. It brings as many points as any other node, since otherwise it would be best for
/// an alliance to place no defenders.
bool WarMapData::PassNode()
{
    m_healthBefore = 0;
    RecordResult(true, {.transition = AllianceWarScoreInfo::Load().NodeTransitionValue});
    MapPayments payments(*this, "REWARD_PVE");
    PayAndCapture(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return !IsWhole();
}

// --- The shared text: "1766640000#<clan>#0#0#4#|NPD|0|...#|IFU|,3;Ann;1766640300;1766640000,#"

static constexpr std::string_view nodesBegin = "|NPD|", inFightBegin = "|IFU|", nodeEnd = "0|", partEnd = "0;";

/// Writes the status of the episode and its difficulty, and the reached nodes with what members have done there.
std::string WarMapData::PackNodes() const
{
    std::string nodes;
    int count = 0;
    for (const NodeProgressionData& node : CurrentMap()->m_nodes) {
        const bool isReached = node.m_status != eStatus::LOCKED;
        if (!isReached) continue;
        const int status = static_cast<int>(IsCaptured(node.m_id) ? eStatus::COMPLETED : eStatus::UNLOCKED);
        for (const std::string& part :
             {std::to_string(node.m_id), std::to_string(status), node.stats ? node.stats->Pack() : std::string()})
            nodes += part + std::string(partEnd);
        nodes += nodeEnd;
        ++count;
    }
    std::string text = std::string(nodesBegin) + std::string(nodeEnd);
    for (const int number : {static_cast<int>(Record().m_status), static_cast<int>(CurrentMap()->m_status), count})
        text += std::to_string(number) + std::string(nodeEnd);
    return text + nodes;
}

bool WarMapData::LoadNodes(const std::string& text)
{
    if (!text.starts_with(nodesBegin)) return text.empty();
    const std::vector<std::string> parts = Text::Split(text, nodeEnd);
    for (size_t i = 4; i < parts.size(); ++i) {
        const std::vector<std::string> told = Text::Split(parts[i], partEnd);
        NodeProgressionData* node = told.size() < 3 ? nullptr : Node(Text::ToInt(told[0]).value_or(-1));
        if (!node) continue;
        NodeStatsData stats;
        if (stats.Load(told[2]) && stats.IsLatest(node->stats ? &*node->stats : nullptr)) {
            // the servers' text only counts attempts, so the points that the leaderboard has told stay
            if (node->stats && stats.userContribution.empty()) stats.userContribution = node->stats->userContribution;
            node->stats = stats;
        }
        if (Text::ToInt(told[1]) == static_cast<int>(eStatus::COMPLETED)) Capture(node->m_id);
    }
    return true;
}

int WarMapData::CapturedIn(const std::string& text)
{
    const std::string captured = std::string(partEnd) + std::to_string(static_cast<int>(eStatus::COMPLETED));
    int count = 0;
    for (const std::string& node : Text::Split(text, nodeEnd))
        count += Text::Contains(node, captured + std::string(partEnd));
    return count;
}

std::string WarMapData::PackInFight() const
{
    std::string text = std::string(inFightBegin) + ",";
    for (const InFightUser& user : m_inFight)
        if (!user.IsExpired())
            text +=
                Text::Format("{0};{1};{2};{3},", user.NodeID, user.UserName, user.LockExpiry, user.RefreshTimestamp);
    return text;
}

/// Reads who is fighting. Old entries are skipped, since the leaderboard tells whether those fights are over.
void WarMapData::LoadInFight(const std::string& text)
{
    const int64_t now = GameManager::TimeInSeconds();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, ",")) {
        const std::vector<std::string> parts = Text::Split(entry, ";");
        if (parts.size() < 4 || parts[1].empty()) continue;
        const InFightUser told{.NodeID = Text::ToInt(parts[0]).value_or(-1),
                               .UserName = parts[1],
                               .LockExpiry = std::min(Text::ToInt64(parts[2]).value_or(0), now + lockSeconds),
                               .RefreshTimestamp = std::min(Text::ToInt64(parts[3]).value_or(0), now)};
        const auto known = std::ranges::find(m_inFight, told.UserName, &InFightUser::UserName);
        const bool isLater = known == m_inFight.end() || known->RefreshTimestamp < told.RefreshTimestamp;
        if (isLater && now - told.RefreshTimestamp <= onItsWay) AddInFightUser(told);
    }
}

void WarMapData::PackShared(PackedText& f)
{
    int64_t time = GameManager::TimeInSeconds();
    std::string clan = ClanID; // read but not used, since the map's alliance is known
    double score = 0.0;
    // read but not used, since each member has a place of their own
    int difficulty = m_currentDifficultyIndex, node = m_currentNodeIndex;
    f(time, 0);
    f(clan);
    f(score, 0.0);
    f(difficulty, 0);
    f(node, 0);
    f.Part([&] { return PackNodes(); }, [&](const std::string& text) { return LoadNodes(text); });
    f.Part([&] { return PackInFight(); }, [&](const std::string& text) { LoadInFight(text); });
}

std::string WarMapData::PackShared() const
{
    PackedText f("#");
    const_cast<WarMapData*>(this)->PackShared(f);
    f.SkipField();
    return f.Text();
}

bool WarMapData::Merge(const std::string& text)
{
    const std::string before = PackNodes() + PackInFight();
    PackedText f(text, "#");
    if (f.Count() < 6) return false;
    PackShared(f);
    OpenReachableNodes();
    return PackNodes() + PackInFight() != before;
}

/// Writes or reads the part of the player's save about this map: what only concerns this player, and then the text that
/// all members share.
void WarMapData::PackOwn(PackedText& f)
{
    DifficultyProgressionData& map = *CurrentMap();
    const auto packPath = [&] {
        std::vector<std::string> nodes;
        for (const int node : map.m_currentPath) nodes.push_back(std::to_string(node));
        return Text::Join(nodes, ",");
    };
    const auto loadPath = [&](const std::string& text) {
        for (const std::string& id : Text::SplitWithoutEmpty(text, ","))
            if (const int node = Text::ToInt(id).value_or(-1); Node(node)) map.m_currentPath.push_back(node);
    };
    const auto packUntold = [&] {
        std::vector<std::string> results;
        for (const double result : untold) results.push_back(Text::Exact(result));
        return Text::Join(results, ";");
    };
    const auto loadUntold = [&](const std::string& text) {
        for (const std::string& result : Text::SplitWithoutEmpty(text, ";"))
            if (const auto read = Text::ToDouble(result); read && FightScore::Read(*read)) untold.push_back(*read);
    };
    f(ClanID);
    f.Part(packUntold, loadUntold);
    f(map.m_replayIterationIndex, 0);
    RewardLedger::PackPaid(f, map.KeyOfWhole());
    f.Part(packPath, loadPath);
    f.Part([&] { return PackShared(); }, [&](const std::string& text) { Merge(text); });
}

std::string WarMapData::Pack() const
{
    PackedText f("~");
    const_cast<WarMapData*>(this)->PackOwn(f);
    return f.Text();
}

bool WarMapData::Load(const std::string& text)
{
    if (text.empty()) return true;
    PackedText f(text, "~");
    PackOwn(f);
    if (!untold.empty()) m_own = *FightScore::Read(untold.back());
    return f.IsSound();
}
