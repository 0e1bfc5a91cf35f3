// How a member joins a group of an alliance's event, and fights for the nodes of its map.
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/story/MapPayments.h"
#include "online/Question.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/NodeHealth.h"
#include "ui/framework/PanelConnecting.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

// --- The player's group

bool AllianceEventProgressionData::JoinedInTime() const
{
    return Backend::Instance()->player->clanJoinedTimeStamp < ActiveEventSet().m_StartTimeStamp;
}

void AllianceEventProgressionData::JoinBattleGroup(int index, const std::function<void(eJoinBattleGroup)>& answer)
{
    using enum eJoinBattleGroup;
    const auto refuse = [&](eJoinBattleGroup why) { MainThread::Post([answer, why] { answer(why); }); };
    const BattleGroupData *group = Group(index), *own = CurrentBattleGroup();
    if (!group || !ActiveEventSet().IsRunning()) return refuse(NotRunning);
    if (own && own != group) return refuse(OtherGroup);
    if (own) { // the player has joined this group already, although this game may not have known it
        m_event.bIsSelected ? ShowBattleGroup(index) : JoinGroup(index);
        return refuse(Joined);
    }
    if (!JoinedInTime()) return refuse(TooLate);

    // the player begins with full health; done before the servers answer, since the answer may get lost
    GetWoundedTeam()->ResetCharacters();
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    UserStats stats;
    stats.AssignTeam(*GetWoundedTeam());
    const auto result = std::make_shared<eJoinBattleGroup>(Failed);
    const std::string key = group->GetKeyForUserStats(m_event.league->id, Backend::userName);
    const auto merge = [this, self = Ref(this), index, key, text = stats.Pack(), result](const ClanWrite::Texts&) {
        // The group is up to date here: ClanWrite has just read it.
        const BattleGroupData* joined = self.Get() ? Group(index) : nullptr;
        const auto most = joined ? static_cast<size_t>(GroupEpisode()->m_usersPerBattleGroup) : 0;
        *result = !joined ? NotRunning
                  // the player has already joined a group on another device
                  : CurrentBattleGroup()                 ? OtherGroup
                  : joined->userStatsData.size() >= most ? Full
                                                         : Joined;
        return *result == Joined ? ClanWrite::Texts{{key, text}} : ClanWrite::Texts();
    };
    const auto end = [this, index, result, answer](bool isWritten) {
        if (!isWritten) *result = Failed;
        if (*result == Joined) JoinGroup(index);
        answer(*result);
    };
    ClanWrite::Run(KeyOfSet(), {m_event.league->id}, merge, PanelConnecting::WithOverlay(Bind(this, end)));
}

void AllianceEventProgressionData::JoinGroup(int group)
{
    EventManager::Current().SelectEvent(m_event.shared_from_this());
    ShowBattleGroup(group);
    SendPlace(m_currentNodeIndex, eStatus::UNLOCKED, false);
    AllianceMessage::Post(eAllianceActivityCustomMessageState::JOINED_BATTLE_GROUP,
                          {m_event.league->id, std::to_string(ActiveEventSet().id), std::to_string(group)});
}

/// Writes the player's team, points and number of used items to the alliance's data. They replace the old text without
/// merging, since only the player's own game writes it.
void AllianceEventProgressionData::SaveStats()
{
    BattleGroupData* group = Group(m_battleGroupIndex);
    if (!group) return;
    const std::string name = group->NameOf(Backend::userName);
    UserStats& own = group->userStatsData[name];
    own.AssignTeam(*GetWoundedTeam());
    const std::string key = group->GetKeyForUserStats(m_event.league->id, name);
    ClanWrite::Run(key, {key}, [key, text = own.Pack()](const auto&) { return ClanWrite::Texts{{key, text}}; }, {});
}

/// Counts health kits that the player uses during the event. Those used elsewhere don't count.
void AllianceEventProgressionData::OnItemDebited(const ItemInfo& item, int amount)
{
    using enum eItemCategory;
    if (item.Item != HEAL_REVIVE_KIT && item.Item != ALLIANCE_HEAL_REVIVE_KIT) return;
    BattleGroupData* group = Group(m_battleGroupIndex);
    const bool isInEvent = group && GameManager::Mode() == eGameMode::ALLIANCE_EVENT &&
                           EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT).get() == &m_event;
    ActiveEventSet().ItemsUsage.bActive = isInEvent;
    if (!isInEvent || !ActiveEventSet().ItemsUsage.Use(item, amount)) return;
    ++group->userStatsData[group->NameOf(Backend::userName)].ItemUsageCount;
    SaveStats();
}

// --- The player's place at a node

void AllianceEventProgressionData::AcquireLockForFight(int node, const Answer& answer)
{
    constexpr double longestWait = 10.0;
    constexpr int64_t spare = 30;
    const BattleGroupData* group = CurrentBattleGroup();
    const bool canFight = group && !IsPreview() && ActiveEventSet().IsRunning() && GetNodePlayable(node) &&
                          !m_untold.contains(group->GetKeyForNode(m_event.league->id, node));
    if (!canFight) return MainThread::Post([answer] { answer(false); });
    if (node == m_fightNode && m_asking) {
        *m_asking = answer; // the lock is requested already, so only its callback is replaced
        return;
    }
    if (HasFightLock(node)) return MainThread::Post([answer] { answer(true); });
    ReleaseLockAndMoveToNodeSelect();
    m_fightNode = node;
    m_asking = std::make_shared<Answer>(answer);
    const Answer end = [this, asking = m_asking](bool isThere) {
        if (m_asking == asking) m_asking = nullptr;
        (*asking)(isThere);
    };
    const AllianceBattleGroupsConstants& times = GameVariables::Instance().m_AllianceBGConstants;
    const auto begin = [this, node, end](const HeldClanLock::Answer& told) {
        if (told.result == HeldClanLock::Result::Held) return CheckNodeIsOpen(node, end);
        m_fightNode = none;
        if (told.lock) ShowHolder(node, *told.lock);
        end(false);
    };
    m_fightLock = HeldClanLock(group->GetKeyForNode(m_event.league->id, node),
                               times.MaxFightDurationInSeconds + times.PrefightLockDurationInSeconds + spare,
                               longestWait, Bind(this, begin));
}

/// Shows on the map who holds the node, and for how long.
void AllianceEventProgressionData::ShowHolder(int node, const QV_ClanLock& lock)
{
    BattleGroupData* group = Group(m_battleGroupIndex);
    if (!group) return;
    group->userBattleGroupScore[node].UpdateActiveuserDetails(lock.userName, lock.startTimeStamp, lock.expiryTimeStamp);
    OnChanged(*this);
}

/// Checks that nobody has won the node in the meantime. If it is open, other members see that the player fights there.
void AllianceEventProgressionData::CheckNodeIsOpen(int node, const Answer& answer)
{
    const auto isOpen = std::make_shared<bool>(false);
    const BattleGroupData* group = CurrentBattleGroup();
    if (!group) return ReleaseLockAndMoveToNodeSelect(), answer(false);
    const std::string key = group->GetKeyForNode(m_event.league->id, node);
    const QV_ClanLock* lock = m_fightLock.Lock();
    const int64_t end = lock ? lock->expiryTimeStamp : 0;
    const auto merge = [key, end, isOpen](const ClanWrite::Texts& saved) {
        BattleGroupNodeData told = BattleGroupNodeData::LoadNodeData(ClanWrite::TextAt(saved, key));
        *isOpen = !told.IsCompleted();
        if (!*isOpen) return ClanWrite::Texts();
        told.Status = eStatus::ACTIVE;
        told.UpdateActiveuserDetails(Backend::userName, GameManager::TimeInSeconds(), end);
        return ClanWrite::Texts{{key, told.PackNodeData()}};
    };
    const auto begin = [this, node, isOpen, answer](bool isWritten) {
        const bool hasNode = isWritten && *isOpen && HasFightLock(node);
        const bool isStillThere = node == m_fightNode && !m_fightLock.IsAsked();
        if (hasNode) {
            m_choosingEnds = GameManager::TimeInSeconds() +
                             GameVariables::Instance().m_AllianceBGConstants.PrefightLockDurationInSeconds;
            SendPlace(node, eStatus::ACTIVE, true);
        } else {
            // if the player has gone on to another node during the request, only leaves this one, and keeps the other
            // one's lock
            isStillThere ? ReleaseLockAndMoveToNodeSelect() : LeaveNode(node);
            // if no answer came, the servers may still have stored that the player is at the node, so this is undone
            if (!isWritten) LeaveNode(node, true);
        }
        answer(hasNode);
    };
    ClanWrite::Run(KeyOfWriteLock(key), {key}, merge, Bind(this, begin));
}

/// Returns the name of the lock for writing a node's text. The node's own name is the lock of the member who fights
/// there.
std::string AllianceEventProgressionData::KeyOfWriteLock(const std::string& node) { return node + ":W"; }

bool AllianceEventProgressionData::BeginFight(int node)
{
    if (!HasFightLock(node)) return false;
    m_choosingEnds = 0;
    return true;
}

void AllianceEventProgressionData::ReleaseLockAndMoveToNodeSelect()
{
    m_choosingEnds = 0;
    m_asking = nullptr;
    LeaveNode(std::exchange(m_fightNode, none));
    m_fightLock.Release();
    ShowNodes();
}

void AllianceEventProgressionData::StopChoosing()
{
    if (m_asking || m_choosingEnds > 0) ReleaseLockAndMoveToNodeSelect();
}

/// Removes the player from the node, so that other members no longer see them there. `isUnknown`: the servers may list
/// the player there although this game doesn't know it.
void AllianceEventProgressionData::LeaveNode(int node, bool isUnknown) const
{
    const BattleGroupData* group = CurrentBattleGroup();
    const BattleGroupNodeData* told = group ? group->GetNode(node) : nullptr;
    const bool isSeen = told && Backend::IsMatched(told->activeUserName);
    if (!group || (!isSeen && !isUnknown)) return;
    const std::string key = group->GetKeyForNode(m_event.league->id, node);
    const auto leave = [key](const ClanWrite::Texts& saved) {
        const auto found = saved.find(key);
        if (found == saved.end()) return ClanWrite::Texts();
        BattleGroupNodeData left = BattleGroupNodeData::LoadNodeData(found->second);
        if (!Backend::IsMatched(left.activeUserName)) return ClanWrite::Texts();
        left.UpdateActiveuserDetails("", -1, -1);
        return ClanWrite::Texts{{key, left.PackNodeData()}};
    };
    ClanWrite::Run(KeyOfWriteLock(key), {key}, leave, {});
}

void AllianceEventProgressionData::SendPlace(int node, eStatus status, bool isInFight)
{
    const FightProgression place{.group = m_battleGroupIndex, .fight = node, .status = status, .isInFight = isInFight};
    if (const BattleGroupData* group = CurrentBattleGroup())
        m_positions.insert_or_assign(group->NameOf(Backend::userName), place);
    place.SendPlace(m_event);
}

/// Takes over the members' places on the map. Members who haven't joined this set are skipped, because the leaderboard
/// still has their places from the last set.
void AllianceEventProgressionData::ReceivePlaces(const FightProgression::Positions& told)
{
    for (const auto& [userName, place] : told) {
        const BattleGroupData* group = Group(place.group);
        if (!group || !group->HasJoined(userName)) continue;
        const std::string name = group->NameOf(userName);
        // the player's own place isn't replaced, since this game knows it best
        const bool isKnown = Backend::IsMatched(userName) && m_positions.contains(name);
        if (!isKnown) m_positions.insert_or_assign(name, place);
    }
    OnChanged(*this);
}

std::vector<std::string> AllianceEventProgressionData::GetUsersAtNode(int node) const
{
    std::vector<std::string> users;
    const BattleGroupData* group = ShownBattleGroup();
    if (!group) return users;
    for (const auto& [name, stats] : group->userStatsData) {
        const auto told = m_positions.find(name);
        // a member whose place isn't known has just started, and is at the first node
        const int at = told == m_positions.end() ? 0 : told->second.fight;
        if (at == node) users.push_back(name);
    }
    return users;
}

// --- The player's fights

void AllianceEventProgressionData::HandleStart()
{
    PvEProgressionData::HandleStart();
    m_nodeStartHealth = NodeHealth::RemainingHealth(*this, m_currentNodeIndex);
}

MatchOutcome AllianceEventProgressionData::HandleWin()
{
    const bool canCount = DoesFightCount();
    if (!Group(m_battleGroupIndex)) return {};
    MapPayments payments(*this, "REWARD_ALLIANCE");
    PlayerProgressionData::Current().m_pveCommonData.CountWin();
    nodeProgress = GetPlace();
    payments.PayNode();
    if (canCount) Count(true, m_nodeStartHealth);
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

MatchOutcome AllianceEventProgressionData::HandleLoss()
{
    if (DoesFightCount()) Count(false, m_nodeStartHealth - NodeHealth::RemainingHealth(*this, m_currentNodeIndex));
    PlayerProgressionData::Current().m_pveCommonData.ResetWinStreak();
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION);
    return {};
}

bool AllianceEventProgressionData::PassNode()
{
    const BattleGroupData* group = CurrentBattleGroup();
    if (!group) return false;
    MapPayments payments(*this, "REWARD_ALLIANCE");
    payments.PayNode();
    Count(true, 0.0);
    return group->Status != eBattleGroupStatus::COMPLETED;
}

/// Whether the result of the player's fight still counts. It does while the set is running. It also does after the
/// set's end if the player still holds the lock of the node: the other members' games wait for this lock before they
/// count the set as over.
bool AllianceEventProgressionData::DoesFightCount()
{
    const bool isOpen = ActiveEventSet().IsRunning() || HasFightLock(m_currentNodeIndex);
    cameTooLate = !Group(m_battleGroupIndex) || !isOpen;
    if (cameTooLate) ReleaseLockAndMoveToNodeSelect();
    return !cameTooLate;
}

/// Turns the damage to the opponents into points; harder maps give more.
void AllianceEventProgressionData::Count(bool isWon, double damage)
{
    BattleGroupData& group = *Group(m_battleGroupIndex);
    EventSetData& set = ActiveEventSet();
    const double points = EventSetScoring::GetPoints(MapOf(group).m_diffMultiplier, std::max(damage, 0.0));
    BattleGroupNodeData& node = group.userBattleGroupScore[m_currentNodeIndex];
    const std::string name = group.NameOf(Backend::userName);
    node.UpdateUserContribution(name, Backend::Instance()->player->name, static_cast<int>(points),
                                isWon ? eStatus::COMPLETED : eStatus::ACTIVE);
    node.UpdateActiveuserDetails("", -1, -1);
    group.Measure(MapOf(group));
    set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
    UserStats& own = group.userStatsData[name];
    own.Points += std::trunc(points);
    own.AssignTeam(*GetWoundedTeam());
    earned = points;
    const std::string key = group.GetKeyForNode(m_event.league->id, m_currentNodeIndex);
    m_untold[key] = node;
    // the lock is kept until the result is written; the player can already take another node
    m_foughtLocks[key] = std::move(m_fightLock);
    m_fightNode = none;
    m_event.bIsPlayed = true;
    ShowNodes();
    PlayerSaveData::MarkDirty(Section() | eSave::PROGRESSION | eSave::MY_PLAYER);
    WriteFightResults();
}

/// Writes the player's results to the alliance's data, one node after another, merged with what other members have
/// written.
void AllianceEventProgressionData::WriteFightResults()
{
    if (m_isTelling || m_untold.empty()) return;
    m_isTelling = true;
    const auto [key, mine] = *m_untold.begin();
    const BattleGroupData* group = CurrentBattleGroup();
    ClanWrite::Texts changes;
    if (group) {
        const std::string name = group->NameOf(Backend::userName);
        changes[group->GetKeyForUserStats(m_event.league->id, name)] = group->userStatsData.at(name).Pack();
    }
    const auto merge = [key, mine, changes](const ClanWrite::Texts& saved) mutable {
        const auto found = saved.find(key);
        BattleGroupNodeData node = mine;
        if (found != saved.end()) node.Merge(BattleGroupNodeData::LoadNodeData(found->second));
        if (Backend::IsMatched(node.activeUserName)) node.UpdateActiveuserDetails("", -1, -1);
        changes[key] = node.PackNodeData();
        return changes;
    };
    const auto end = [this, key, mine](bool isWritten) {
        constexpr double pause = 5.0;
        m_isTelling = false;
        m_nextTry = isWritten ? 0.0 : Time::RealSinceStart() + pause;
        if (!isWritten) return;
        m_untold.erase(key);
        m_foughtLocks.erase(key);
        m_isScoreTold = false;
        if (m_battleGroupIndex != none && m_fightNode == none) SendPlace(m_currentNodeIndex, mine.Status, false);
        PlayerSaveData::MarkDirty(Section());
    };
    ClanWrite::Run(KeyOfWriteLock(key), {key}, merge, Bind(this, end));
}

/// Sends all points that the player has earned in the event, by which members and alliances are ranked.
void AllianceEventProgressionData::SendScore()
{
    double total = 0.0;
    for (const EventSetData& set : m_EventSetList) total += set.Scoring.PointsOf(Backend::userName);
    m_isScoreTold = true;
    if (total <= 0.0) return;
    const auto end = [this](const QV_ProfileScores* scores) {
        constexpr double pause = 20.0;
        // if the player has earned more points in the meantime, this stays false, so that they are sent, too
        m_isScoreTold &= scores != nullptr;
        if (!scores) m_nextTry = Time::RealSinceStart() + pause;
    };
    Question::Ask(
        Backend::OnUpdateProfileScoresSuccessEvent,
        [&](Backend& backend, Question::Tag tag) {
            backend.UpdateProfileScores(Backend::userName, {{ScoreNames::loyalty, Text::Exact(total)}},
                                        m_event.league->id, tag);
        },
        Bind(this, end), true);
}
