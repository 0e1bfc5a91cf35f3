// The defenders of the player's alliance in a war, and its members' fights for the rival's nodes.
#include "backend/QV_ProfileScores.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanLockKey.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "online/Question.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "social/alliance/AllianceManager.h"
#include "social/war/AllianceWarManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr int64_t lockSeconds = WarMapData::lockSeconds;
// seconds for which one member may place defenders; if their game is closed meanwhile, the others must wait that long
static constexpr int64_t turnSeconds = 90;
static constexpr double longestWait = 30.0; // seconds for which the game waits for the servers

// --- Defence

const ActiveMemberInfo* AllianceWarManager::OwnMemberInfo() const
{
    const auto found = std::ranges::find_if(
        m_members, [](const ActiveMemberInfo& member) { return Backend::IsMatched(member.UserName); });
    return found == m_members.end() ? nullptr : &*found;
}

ActiveMemberInfo& AllianceWarManager::OwnRecord()
{
    if (const ActiveMemberInfo* own = OwnMemberInfo()) return const_cast<ActiveMemberInfo&>(*own);
    return m_members.emplace_back(Backend::userName);
}

int AllianceWarManager::DefendersPlaced() const
{
    int placed = 0;
    for (const ActiveMemberInfo& member : m_members) placed += member.DefendersPlaced();
    return placed;
}

bool AllianceWarManager::IsDefenceFull() const
{
    const int nodes = DefenceMap() ? DefenceMap()->TotalNodes() : 0;
    for (int node = 0; node < nodes; ++node)
        if (!GetMemberDefenderAtNode(node)) return false;
    return nodes > 0;
}

float AllianceWarManager::DefendersExplored() const
{
    const int nodes = DefenceMap() ? DefenceMap()->TotalNodes() : 0;
    return nodes > 0 ? static_cast<float>(DefendersPlaced()) / static_cast<float>(nodes) : 0.0f;
}

/// Writes the wrestlers of the player's two war teams into the player's part of the shared data. Defenders who are
/// placed already keep their nodes.
void AllianceWarManager::WriteOwnTeams()
{
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    ActiveMemberInfo& own = OwnRecord();
    const std::vector<DefendingCharacterData> before = std::exchange(own.m_ListOfDefendingCharacters, {});
    own.m_ListOfAttackingCharaters.clear();
    for (const auto& character : teams.m_allianceWarDefenseTeam.GetCharacterListForTeam()) {
        DefendingCharacterData defender{CharacterDataSummary(*character)};
        for (const DefendingCharacterData& known : before)
            if (known.m_eName == defender.m_eName && known.m_eRarityType == defender.m_eRarityType)
                defender.m_NodeID = known.m_NodeID;
        own.m_ListOfDefendingCharacters.push_back(defender);
    }
    for (const auto& character : teams.m_allianceWarAttackTeam.GetCharacterListForTeam())
        own.m_ListOfAttackingCharaters.emplace_back(*character);
    own.IsDirty = true;
}

void AllianceWarManager::UpdateMyActiveMemberData(const Answer& answer)
{
    WriteOwnTeams();
    UpdateMemsInfo(answer);
}

void AllianceWarManager::TryGetEditAccessLock(const Answer& answer)
{
    if (!CanPerformDefence()) return MainThread::Post([answer] { answer(false); });
    const Answer shown = Shown(answer);
    const auto begin = [this, shown](bool isRead) {
        const auto clan = AllianceManager::MyClan();
        if (!isRead || !clan || !CanPerformDefence()) return m_editLock.Release(), shown(false);
        m_members = MembersIn(*clan);          // the members' defenders as they are now in the shared data
        if (!OwnMemberInfo()) WriteOwnTeams(); // the servers don't have the player's teams yet
        PlaceDefendersOnMaps();
        shown(true);
    };
    // Reads the map again, since the member who had the lock before may have changed it.
    const auto read = [this, begin](const HeldClanLock::Answer& told) {
        const auto clan = AllianceManager::MyClan();
        const bool isTheirs = told.result == HeldClanLock::Result::Held && m_eventData && clan;
        isTheirs ? AskForShared(clan, Bind(this, begin)) : begin(false);
    };
    m_editLock = HeldClanLock(Key("EditAccess"), turnSeconds, longestWait, Bind(this, read));
}

int64_t AllianceWarManager::EditTimeRemaining() const
{
    constexpr int64_t toSave = 5; // seconds that remain for saving before the lock expires or the battle begins
    if (!HasEditLock()) return 0;
    const int64_t left = std::min<int64_t>(m_editLock.Lock()->TimeRemaining(), TimeRemaining(*m_eventData));
    return std::clamp<int64_t>(left - toSave, 0, turnSeconds);
}

void AllianceWarManager::PlaceDefender(int defender, int node)
{
    std::vector<DefendingCharacterData>& own = OwnRecord().m_ListOfDefendingCharacters;
    if (static_cast<size_t>(defender) >= own.size() || GetMemberDefenderAtNode(node)) return;
    DefendingCharacterData& placed = own[static_cast<size_t>(defender)];
    placed.m_NodeID = node;
    OwnRecord().IsDirty = true;
    PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam.SetNodeIDForSlot(placed.m_eName, placed.m_eRarityType,
                                                                                  node);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    PlaceDefendersOnMaps();
    OnRefreshMemsInfoEvent();
}

void AllianceWarManager::SwapNodeIndex(int node, int target)
{
    // temporary index of the first defender's node while two defenders are exchanged; no map has this index
    constexpr int aside = -100;
    for (const auto& [from, to] : {std::pair(node, aside), {target, node}, {aside, target}})
        for (ActiveMemberInfo& member : m_members) member.UpdateNodeIndex(from, to);
    PlaceDefendersOnMaps();
    OnRefreshMemsInfoEvent();
}

/// Deletes what earlier wars have left in the shared data.
static void ClearOtherWars(const ClanWrite::Texts& saved, const std::string& league, ClanWrite::Texts& changes)
{
    for (const auto& [key, text] : saved) {
        const bool isOfWar = Text::Contains(key, ":_MemInfo-") || key.ends_with(":_WarMap");
        if (isOfWar && !key.starts_with(league + ":")) changes[key] = "";
    }
}

void AllianceWarManager::UpdateMemsInfo(const Answer& answer)
{
    std::vector<ActiveMemberInfo> changed;
    std::ranges::copy_if(m_members, std::back_inserter(changed), &ActiveMemberInfo::IsDirty);
    if (!m_eventData || changed.empty()) {
        m_editLock.Release();
        return MainThread::Post([answer] {
            if (answer) answer(true);
        });
    }
    const auto merge = [changed, isFinal = !CanPerformDefence(), league = m_eventData->league->id,
                        prefix = Key("MemInfo-")](const ClanWrite::Texts& saved) mutable {
        ClanWrite::Texts changes;
        ClearOtherWars(saved, league, changes);
        std::set<int> taken; // nodes that are taken by other members' defenders, according to the shared data
        for (const auto& [key, text] : saved) {
            const std::string name = key.starts_with(prefix) ? key.substr(prefix.size()) : std::string();
            if (name.empty() || std::ranges::count(changed, name, &ActiveMemberInfo::UserName) > 0) continue;
            for (const DefendingCharacterData& defender : ActiveMemberInfo(name, text).m_ListOfDefendingCharacters)
                taken.insert(defender.m_NodeID);
        }
        for (ActiveMemberInfo& member : changed) {
            if (isFinal) // once the battle has begun, defenders can't be changed
                member.m_ListOfDefendingCharacters =
                    ActiveMemberInfo(member.UserName, ClanWrite::TextAt(saved, prefix + member.UserName))
                        .m_ListOfDefendingCharacters;
            for (DefendingCharacterData& defender : member.m_ListOfDefendingCharacters)
                if (taken.contains(defender.m_NodeID)) defender.m_NodeID = -1;
            changes[prefix + member.UserName] = member.Pack();
        }
        return changes;
    };
    const auto end = [this, war = m_eventData, shown = Shown(answer)](bool isWritten) {
        const auto clan = AllianceManager::MyClan();
        if (war != m_eventData || !clan) return shown(false);
        m_editLock.Release();
        if (isWritten) m_members = MembersIn(*clan);
        if (isWritten) SendNotice(Piece::Shared);
        PlaceDefendersOnMaps();
        OnRefreshMemsInfoEvent();
        shown(isWritten);
    };
    ClanWrite::Run(Key("Members"), {}, merge, Bind(this, end));
}

// --- Attack

void AllianceWarManager::TryGetFightAccessLock(int node, const Answer& answer)
{
    SendFightResults();
    StartRoutine(ReserveNode(node, Shown(answer)));
}

/// Reserves the node for the player's fight, if it is open. Waits first until the servers know the result of the
/// player's last fight, since that decides which nodes are open.
Routine AllianceWarManager::ReserveNode(int node, Answer answer)
{
    const auto isTold = [this] { return !m_mapData || m_mapData->untold.empty(); };
    co_await Within(longestWait, isTold);
    const bool canFight =
        CanAttack() && m_mapData && isTold() && m_mapData->IsOpponentLoaded() && m_mapData->GetNodePlayable(node);
    if (!canFight) co_return answer(false);
    ReleaseFightLock();
    m_fightNode = node;
    AcquireFightLock(answer, true);
}

/// Takes the lock for a fight. A lock that is left from an earlier start of the game is released first, because it
/// would expire during the fight.
void AllianceWarManager::AcquireFightLock(const Answer& answer, bool mayBeOld)
{
    const std::string key = Key(ClanLockKey::warFight) + ":" + std::to_string(m_fightNode);
    const auto begin = [this, key, answer, mayBeOld](const HeldClanLock::Answer& told) {
        if (!CanAttack()) return ReleaseFightLock(), answer(false);
        if (told.result != HeldClanLock::Result::Held) return ShowWhoFights(told.lock), answer(false);
        if (told.lock->IsNew || !mayBeOld) return CheckNodeIsOpen(answer);
        m_fightLock.Forget();
        Question::Ask(
            Backend::OnReleaseClanLockSuccessEvent,
            [&](Backend& backend, Question::Tag tag) { backend.clanData.ReleaseLock(key, true, tag); },
            Bind(this,
                 [this, answer](const std::string*) { CanAttack() ? AcquireFightLock(answer, false) : answer(false); }),
            true);
    };
    m_fightLock = HeldClanLock(key, lockSeconds, longestWait, Bind(this, begin));
}

void AllianceWarManager::ShowWhoFights(const QV_ClanLock* lock)
{
    if (!m_mapData || !lock || lock->userName.empty()) return;
    m_mapData->AddInFightUser({m_fightNode, lock->userName, lock->expiryTimeStamp, GameManager::TimeInSeconds()});
    OnRefreshMapInfoEvent();
}

/// Checks that the player still holds the node, and that no other member has captured it since the player chose it.
void AllianceWarManager::CheckNodeIsOpen(const Answer& answer)
{
    const auto look = [this, answer](const QV_GameScores* scores) {
        OnBoard(Piece::Board, scores);
        const bool isOpen = scores && m_mapData && m_mapData->GetNodePlayable(m_fightNode) && HasFightLock(m_fightNode);
        isOpen ? ShowWhoFights(m_fightLock.Lock()) : ReleaseFightLock();
        answer(isOpen);
    };
    AskForBoard(m_clanId, look);
}

void AllianceWarManager::ReleaseFightLock()
{
    m_fightLock.Release();
    m_fightNode = -1;
    if (m_mapData) m_mapData->RemoveInFightUser(Backend::userName);
}

void AllianceWarManager::StopChoosing()
{
    if (m_mapData && m_mapData->untold.empty() && !m_mapData->IsInRing()) ReleaseFightLock();
}

/// Sends the score of a fight to the league. `onCaptured` is called before the answer if the servers refuse the score
/// because the node is captured already.
static void SendScore(const std::string& league, double packed, const AllianceWarManager::Answer& answer, bool isQuiet,
                      const std::function<void()>& onCaptured = {})
{
    const auto refuse = [onCaptured](int, const std::string& why) {
        if (onCaptured && why == "E_NODE_WON") onCaptured();
    };
    Question::Ask(
        Backend::OnUpdateProfileScoresSuccessEvent,
        [&](Backend& backend, Question::Tag tag) {
            backend.UpdateProfileScores(Backend::userName, {{ScoreNames::progress, Text::Exact(packed)}}, league,
                                        tag.When(Backend::OnUpdateProfileScoresFailureEvent, refuse));
        },
        [answer](const QV_ProfileScores* scores) { answer(scores != nullptr); }, isQuiet);
}

void AllianceWarManager::EnterFight(const Answer& answer)
{
    const bool canFight = CanAttack() && m_mapData && HasFightLock(m_mapData->m_currentNodeIndex) &&
                          !m_mapData->IsCaptured(m_mapData->m_currentNodeIndex);
    if (!canFight) return MainThread::Post([answer] { answer(false); });
    const FightScore attempt = m_mapData->NextAttempt();
    const auto begin = [this, map = m_mapData, attempt, answer](bool isKnown) {
        isKnown ? map->BeginAttempt(attempt) : map->DropAttempt(attempt);
        if (isKnown) SendNotice(Piece::Board);
        answer(isKnown);
    };
    SendScore(m_eventData->league->id, attempt.Pack(), Bind(this, begin), false,
              [map = m_mapData, attempt] { map->CaptureNode(attempt.node); });
}

void AllianceWarManager::SendAgainLater()
{
    constexpr double pause = 5.0;
    m_nextTry = Time::RealSinceStart() + pause;
}

/// Sends the first of the player's results that the servers don't know yet. If the player was expelled from the
/// alliance, results wait until the player is back, since only members can score.
void AllianceWarManager::SendFightResults()
{
    const auto clan = AllianceManager::MyClan();
    const bool isTheirs = m_mapData && clan && clan->id == m_mapData->ClanID;
    if (!isTheirs || m_mapData->untold.empty() || m_isTelling) return;
    using enum ScoreInMatch::State;
    m_isTelling = true;
    ScoreInMatch::state = OnItsWay;
    const auto end = [this, map = m_mapData](bool isTold) {
        m_isTelling = false;
        ScoreInMatch::state = isTold ? Told : Failed;
        if (!isTold) return SendAgainLater();
        map->untold.erase(map->untold.begin());
        PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
        ReleaseFightLock();
        m_isMapWritten = false;
        PieceState(Piece::Standing).next = 0.0;
        SendNotice(Piece::Board);
    };
    SendScore(m_eventData->league->id, m_mapData->untold.front(), Bind(this, end), true);
}

/// Merges the map with what other members have written, and writes it.
void AllianceWarManager::WriteMap()
{
    if (!m_mapData) return;
    m_isMapWritten = true;
    const std::string key = Key("WarMap");
    const auto merge = [map = m_mapData, key](const ClanWrite::Texts& saved) {
        map->Merge(ClanWrite::TextAt(saved, key));
        return ClanWrite::Texts{{key, map->PackShared()}};
    };
    const auto end = [this, map = m_mapData, captured = m_mapData->NodesCompleted()](bool isWritten) {
        // The servers may count fewer nodes than this game. Writing the same again wouldn't change that, and the game
        // would ask for nothing else about the war.
        if (map == m_mapData) m_isMapWritten = isWritten && map->NodesCompleted() == captured;
        isWritten ? SendNotice(Piece::Shared) : SendAgainLater();
    };
    ClanWrite::Run(key, {key}, merge, Bind(this, end));
}
