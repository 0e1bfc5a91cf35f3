#include "social/war/AllianceWarManager.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "online/Question.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventSetUp.h"
#include "social/season/SeasonStanding.h"
#include "social/war/AllianceWarProgressionData.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "social/war/WarPersistentData.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelNotificationText.h"

#include <algorithm>

using enum eAllianceWarStates;
using Backend = QV_AsyncMultiplayer;

void AllianceWarManager::Describe(Fields& f)
{
    SKIPPED(f, m_eventData, m_clanId, m_status, m_known, m_participation, m_rival, m_result, m_standing, m_members,
            m_mapData);
    SKIPPED(f, m_isMapWritten, m_isTelling, m_isTimeTold, m_nextTry, m_editLock, m_fightLock, m_fightNode, m_updatedAt,
            m_followedAt, m_joinsAgainAt, m_listening);
}

void AllianceWarManager::OnCreated()
{
    m_instance = this;
    PvEProgressionData::Install(eGameMode::ALLIANCE_WAR, [](EventData& event, std::shared_ptr<EpisodeData> episode) {
        return std::shared_ptr<PvEProgressionData>(std::make_shared<WarMapData>(event, episode));
    });
    TeamSystem::IsWarOn() = [](const std::string& league) { return Instance() && Instance()->IsOn(league); };
    m_listening.Add(Backend::OnGetClanSavedDataSuccessEvent, this,
                    [this](const auto& clan, const auto&, const std::string&) { OnSavedData(clan); });
    m_listening.Add(Backend::OnChatCustomDataRefreshEvent, this, &AllianceWarManager::OnNotice);
    m_listening.Add(ScoreInMatch::OnTryAgain, this, &AllianceWarManager::SendFightResults);
}

void AllianceWarManager::OnFrame()
{
    constexpr double pause = 0.3;
    const double now = Time::RealSinceStart();
    if (now - m_updatedAt < pause) return;
    m_updatedAt = now;
    const bool isAtLeisure = GameManager::m_state == eGameState::MENU && GameManager::IsInitializationComplete();
    const bool hasWars = GameVariables::Instance().m_AllianceWarConstants.EnableWarTab;
    if (!hasWars || !isAtLeisure || !Backend::IsInitialized()) return;
    UpdateCurrentWar();
    if (m_status == DEFENSE && !m_isTimeTold) RemindOfDefence();
    if (!m_clanId.empty()) Poll();
}

// --- Finding wars

static EventManager::EventPtr LastEventOf(eGameMode mode)
{
    const EventManager::Events running = EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started);
    const auto ends = [](const EventManager::EventPtr& event) { return event->league->endTimeStamp; };
    const auto last = std::ranges::max_element(running, {}, ends);
    return last == running.end() ? nullptr : *last;
}

std::vector<AllianceWarManager::EventPtr> AllianceWarManager::GetWars()
{
    EventManager::Events wars = EventManager::Current().GetEvents(eGameMode::ALLIANCE_WAR, QV_LeagueStatus::None);
    const int64_t now = GameManager::TimeInSeconds();
    // removes wars that are over, since their leagues are still listed for a moment
    std::erase_if(wars, [now](const EventPtr& war) {
        return AllianceWarProgressionData(*war->league).StatusAt(now, NONE) == END;
    });
    std::ranges::stable_sort(wars, {}, [](const EventPtr& war) { return war->league->startTimeStamp; });
    return wars;
}

AllianceWarManager::EventPtr AllianceWarManager::CurrentSeasonEventData()
{
    return LastEventOf(eGameMode::ALLIANCE_WAR_SEASONS);
}

AllianceWarManager::EventPtr AllianceWarManager::NextWar()
{
    const std::vector<EventPtr> wars = GetWars();
    const int64_t now = GameManager::TimeInSeconds();
    const auto next = std::ranges::find_if(wars, [now](const EventPtr& war) { return war->league->StartTime() > now; });
    return next == wars.end() ? nullptr : *next;
}

AllianceWarManager::EventPtr AllianceWarManager::NearestWar() const
{
    if (m_eventData && m_status != END) return m_eventData;
    const std::vector<EventPtr> wars = GetWars();
    return wars.empty() ? nullptr : wars.front();
}

eAllianceWarStates AllianceWarManager::WarStatus(const EventData& war) const
{
    if (&war == m_eventData.get()) return m_status;
    if (war.Status() != QV_LeagueStatus::Started) return NONE;
    return AllianceWarProgressionData(*war.league).StatusAt(GameManager::TimeInSeconds(), NONE);
}

bool AllianceWarManager::IsOn(const std::string& league) const
{
    return Backend::IsInitialized() && AllianceManager::MyClan() && m_eventData && m_eventData->league->id == league &&
           m_eventData->Status() == QV_LeagueStatus::Started;
}

int64_t AllianceWarManager::TimeRemaining(const EventData& war) const
{
    const eAllianceWarStates status = WarStatus(war);
    const int64_t end =
        status == NONE ? war.league->StartTime() : AllianceWarProgressionData(*war.league).EndOfPhase(status);
    return std::max<int64_t>(end - GameManager::TimeInSeconds(), 0);
}

eAllianceWarTier AllianceWarManager::Tier()
{
    const auto clan = AllianceManager::MyClan();
    return AllianceWarScoreInfo::Load().GetAllianceWarTier(clan ? clan->profileScores.WarRating() : 0.0).first;
}

// --- Following the phases

/// Follows the current war. Begins anew if the war or the player's alliance has changed, or if the servers' clock was
/// put back, since a war's phases never go back.
void AllianceWarManager::UpdateCurrentWar()
{
    auto clan = AllianceManager::MyClan();
    // alliances that were made for an event fight no wars
    if (clan && clan->isOfStrangers) clan = nullptr;
    const EventPtr war = clan ? LastEventOf(eGameMode::ALLIANCE_WAR) : nullptr;
    const bool isPutBack = std::exchange(m_followedAt, GameManager::TimeInSeconds()).IfKnown() == 0;
    if (isPutBack || war != m_eventData || (clan ? clan->id : std::string()) != m_clanId) {
        const std::string before = std::exchange(m_clanId, clan ? clan->id : std::string());
        if (m_clanId != before) m_standing.reset();
        Begin(war);
    }
    if (!war) return;
    SetStatus(AllianceWarProgressionData(*war->league).StatusAt(GameManager::TimeInSeconds(), m_status));
}

void AllianceWarManager::Begin(const EventPtr& war)
{
    LeaveWarChannel();
    m_eventData = war;
    m_status = NONE;
    m_known = {};
    m_participation.reset();
    m_rival.reset();
    m_result.reset();
    if (m_standing && m_standing->result == QV_ResultInfo::Result::None) m_standing.reset();
    m_members.clear();
    m_mapData = nullptr;
    m_isMapWritten = true;
    m_isTimeTold = false;
    // Locks that are only requested stay, so that their callbacks still get an answer.
    if (!m_editLock.IsAsked()) m_editLock.Release();
    if (!m_fightLock.IsAsked()) ReleaseFightLock();
    if (!war) return;
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    for (Team* team : {&teams.m_allianceWarDefenseTeam, &teams.m_allianceWarAttackTeam}) {
        if (team->m_id == war->league->id && war->clanId == m_clanId) continue;
        team->Reset();
        team->m_id = war->league->id;
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
    if (war->clanId == m_clanId) return;
    war->clanId = m_clanId;
    war->m_PvEMode = nullptr;
    war->savedProgression.clear();
}

void AllianceWarManager::SetStatus(eAllianceWarStates status)
{
    if (status == m_status) return;
    const eAllianceWarStates before = std::exchange(m_status, status);
    if (status == BATTLE) PlaceDefendersOnMaps();
    if (status == BATTLE || status == BYE_CONDITION) ShowRival();
    if (status == BATTLE && before == DEFENSE) ShowDefenderCount();
    // Each member's game asks for the new data after a random time, so that not all members of all alliances ask at
    // once. That time is at most a thirtieth of the war's present phase.
    const AllianceWarProgressionData phases(*m_eventData->league);
    const int64_t spread = std::clamp<int64_t>((phases.EndOfPhase(status) - phases.StartOfPhase(status)) / 30, 1, 180);
    if (before != NONE)
        for (Known& known : m_known) known.next = Time::RealSinceStart() + Random::Range(0, static_cast<int>(spread));
    OnWarStatusChanged(m_eventData, status, before);
}

std::vector<AllianceWarManager::Piece> AllianceWarManager::PiecesNeededNow() const
{
    using enum Piece;
    if (!m_eventData) return {Standing};
    if (!IsEnlisted()) return {Enlistment, Standing};
    if (IsBattleOver()) return {Enlistment, Rival, Result, Standing};
    if (m_status == BYE_CONDITION || m_status == ENLISTING) return {Enlistment};
    if (m_status == BATTLE) return {Enlistment, Rival, Shared, RivalShared, Board, RivalBoard, Standing};
    return {Enlistment, Rival, Shared};
}

/// Called regularly: sends the next request about the war that is due, and at most one in each call.
void AllianceWarManager::Poll()
{
    const double now = Time::RealSinceStart();
    if (m_eventData) JoinWarChannel();
    const bool mayTell = now >= m_nextTry;
    if (mayTell && m_mapData && !m_mapData->untold.empty() && !m_isTelling) return SendFightResults();
    if (mayTell && !m_isMapWritten) return WriteMap();
    for (const Piece piece : PiecesNeededNow())
        if (!IsAwaited(piece) && now >= PieceState(piece).next) return Fetch(piece);
}

bool AllianceWarManager::IsAwaited(Piece piece) { return Time::RealSinceStart() < PieceState(piece).awaitedUntil; }

void AllianceWarManager::Fetch(Piece piece)
{
    constexpr double pause = 40.0, longest = 60.0;
    const double now = Time::RealSinceStart();
    PieceState(piece).awaitedUntil = now + longest;
    PieceState(piece).next = now + pause;
    const EventPtr war = piece == Piece::Standing ? NearestWar() : m_eventData;
    if (!war) return End(piece, true);
    const std::string& league = war->league->id;
    switch (piece) {
    case Piece::Enlistment:
        if (m_participation &&
            m_participation->timestamp > AllianceWarProgressionData(*war->league).EndOfPhase(ENLISTING))
            // once the time for enlisting is over, it can't change any more whether the alliance takes part
            return End(piece, true);
        return AllianceWarAPI::GetParticipation(league, ForThisWar([this](const auto& told) {
                                                    if (IsAwaited(Piece::Enlistment)) OnEnlistment(told);
                                                }));
    case Piece::Rival:
        if (!m_rival)
            return AllianceWarAPI::GetMatchMakeInfo(league, ForThisWar([this](const auto& told) { OnRival(told); }));
        if (m_rival->ClanRef->members.empty()) FetchRivalNames();
        return End(piece, true);
    case Piece::Result:
        if (m_result) return End(piece, true);
        return AllianceWarAPI::GetResultInfo(league, ForThisWar([this](const auto& told) { OnResult(told); }));
    case Piece::Standing:
        return AllianceWarAPI::GetStanding(league, ForThisWar([this](const auto& told) { OnStanding(told); }));
    case Piece::Shared:
        return FetchShared(piece, AllianceManager::MyClan());
    case Piece::RivalShared:
        return m_rival ? FetchShared(piece, m_rival->ClanRef) : End(piece, true);
    case Piece::Board:
    case Piece::RivalBoard:
        if (piece == Piece::RivalBoard && !m_rival) return End(piece, true);
        return AskForBoard(piece == Piece::Board ? m_clanId : m_rival->ClanID,
                           ForThisWar([this, piece](const QV_GameScores* scores) { OnBoard(piece, scores); }));
    case Piece::Count:
        return;
    }
}

void AllianceWarManager::End(Piece piece, bool isLoaded)
{
    constexpr double soon = 10.0; // seconds until the next attempt after a lost answer
    PieceState(piece).awaitedUntil = 0.0;
    PieceState(piece).isLoaded |= isLoaded;
    if (!isLoaded) PieceState(piece).next = std::min(PieceState(piece).next, Time::RealSinceStart() + soon);
}

/// Fetches the data that the war needs now, until none is missing: what has arrived may require further data.
Routine AllianceWarManager::Load(Answer answer, EventPtr war)
{
    constexpr double longest = 30.0;
    for (bool isComplete = false; !isComplete;) {
        isComplete = true;
        for (const Piece piece : PiecesNeededNow()) {
            if (PieceState(piece).isLoaded) continue;
            if (!IsAwaited(piece)) Fetch(piece);
            co_await Within(longest, [this, piece, war] { return !IsAwaited(piece) || war != m_eventData; });
            if (!PieceState(piece).isLoaded || war != m_eventData) co_return answer(false);
            isComplete = false;
        }
    }
    answer(true);
}

void AllianceWarManager::LoadMissingData(const Answer& answer)
{
    if (!m_eventData || !Backend::IsNetworkAvailable()) return MainThread::Post([answer] { answer(false); });
    StartRoutine(Load(Shown(answer), m_eventData));
}

AllianceWarManager::Answer AllianceWarManager::Shown(const Answer& answer)
{
    return PanelConnecting::WithOverlay([answer](bool isDone) {
        if (answer) answer(isDone);
    });
}

// --- Enlistment, rival and result

void AllianceWarManager::OnEnlistment(const Result<QV_ParticipationInfo>& told)
{
    End(Piece::Enlistment, static_cast<bool>(told));
    if (!told) return;
    // this game hears of the war for the first time, so it also asks for the alliance's standing in the season of wars
    if (!m_participation) SeasonStanding::RequestStanding(CurrentSeasonEventData(), {});
    const bool was = IsEnlisted(), isNew = !m_participation;
    m_participation = *told;
    if (isNew || IsEnlisted() != was) ShowEnlistment();
    if (IsEnlisted() && !was) {
        EventManager& events = EventManager::Current();
        // joins the war, so that its progress is saved; likewise the seasons for which it counts
        events.SelectEvent(m_eventData);
        for (const EventPtr& season : events.GetEvents(eGameMode::ALLIANCE_WAR_SEASONS, QV_LeagueStatus::Started))
            events.SelectEvent(season);
        AllianceEventSetUp::SubmitZeroScore(*m_eventData);
    }
    if (was != IsEnlisted()) OnRefreshEnlistStatusEvent(IsEnlisted());
}

void AllianceWarManager::AttemptEnlist(bool enlists, const Answer& answer)
{
    constexpr int notAllowed = 1004;
    if (!m_eventData || !CanParticipate()) return MainThread::Post([answer] { answer(false); });
    const auto tell = [this, war = m_eventData, answer = Shown(answer)](const Result<QV_ParticipationInfo>& told) {
        if (told && war == m_eventData) {
            OnEnlistment(told); // also ends the wait for answers to earlier requests, which are ignored from now on
            SendNotice(Piece::Enlistment);
        } else if (!told) {
            PanelNotificationText::AttemptShowText(
                Texts::Get(told.Why().code == notAllowed ? "k_WAR_ONLY_LEADERS" : "k_NOT_AT_SERVERS"));
            // the servers may have received the request although it seems to have failed, so they are asked
            PieceState(Piece::Enlistment).next = 0.0;
        }
        answer(static_cast<bool>(told));
    };
    AllianceWarAPI::Participate(m_eventData->league->id, enlists, Bind(this, tell));
}

/// Takes over the answer about the rival. If there is no rival, the servers may still be looking for one.
void AllianceWarManager::OnRival(const Result<QV_OpponentInfo>& told)
{
    const int code = told ? 0 : told.Why().code;
    End(Piece::Rival, told || code == AllianceWarAPI::stillMatching || code == AllianceWarAPI::noRival);
    if (m_rival) return;
    if (code == AllianceWarAPI::noRival && m_status >= DEFENSE && m_status < RESULT) return SetStatus(BYE_CONDITION);
    if (!told || told->clan->id == m_clanId) return;
    const QV_Clan& clan = *told->clan;
    m_rival = RivalInfo{.ClanID = clan.id, .ClanRef = told->clan};
    m_mapData = std::dynamic_pointer_cast<WarMapData>(PvEProgressionData::Of(m_eventData));
    m_rival->MapData = std::dynamic_pointer_cast<WarMapData>(PvEProgressionData::MakeForOther(m_eventData));
    if (m_mapData) m_mapData->ClanID = m_clanId;
    if (m_rival->MapData) m_rival->MapData->ClanID = clan.id;
    for (Known& known : m_known) known.next = 0.0;
    OnRivalFound(*m_rival, m_eventData);
    if (m_status == MATCHMAKING) SetStatus(DEFENSE);
    ShowRival();
    PlaceDefendersOnMaps();
}

/// Fetches the names of the rival's members.
void AllianceWarManager::FetchRivalNames()
{
    const auto take = [this](const Backend::Clan* clan) {
        End(Piece::Rival, clan);
        if (!clan) return;
        m_rival->ClanRef->members = (*clan)->members;
        OnRefreshMemsInfoEvent();
    };
    Question::Ask(
        Backend::OnClanInfoSuccessEvent,
        [this](Backend& backend, Question::Tag tag) { backend.clans.GetClanInfo(m_rival->ClanID, true, tag); },
        ForThisWar(take), true);
}

void AllianceWarManager::OnResult(const Result<QV_ResultInfo>& told)
{
    // seconds after the battle in which the result should arrive; after that, there is none
    constexpr int64_t reckoning = 60;
    const bool isNone = !told && told.Why().code == AllianceWarAPI::noResult;
    const int64_t over = AllianceWarProgressionData(*m_eventData->league).EndOfPhase(BATTLE);
    PieceState(Piece::Result).isLoaded |= isNone;
    End(Piece::Result, told || (isNone && GameManager::TimeInSeconds() > over + reckoning));
    if (!told || m_result) return;
    m_result = *told;
    SeasonStanding::RequestStanding(CurrentSeasonEventData(), {}); // the result has changed the season's standing
    PlayerInbox::AskServer(); // the servers have sent the player's reward to the inbox
    ShowNotification(TextOf(*m_result) + " · " + Texts::Get("k_WAR_PRIZE_WAITS"));
    OnGetResultInfoEvent(*m_result);
    PieceState(Piece::Standing).next = 0.0;
    StoreRating();
}

/// Takes over the points of both sides. They are only shown, so the war can go on without them.
void AllianceWarManager::OnStanding(const Result<QV_StandingInfo>& told)
{
    End(Piece::Standing, true);
    if (!told) return;
    if (m_standing && (m_standing->score != told->score || m_standing->oppnScore != told->oppnScore))
        // the points have changed because a member has captured a node, so the leaderboards are read again
        PieceState(Piece::Board).next = PieceState(Piece::RivalBoard).next = 0.0;
    m_standing = *told;
    if (m_rival && m_rival->ClanID == told->rival->id) { // the rival may have changed its name or looks
        m_rival->ClanRef->name = told->rival->name;
        m_rival->ClanRef->tag = told->rival->tag;
        m_rival->ClanRef->customData = told->rival->customData;
    }
    OnStandingEvent();
}

const QV_StandingInfo* AllianceWarManager::StandingOn(const EventData& war) const
{
    const EventPtr nearest = NearestWar();
    const bool isOver = m_standing && m_standing->result != QV_ResultInfo::Result::None;
    const bool hasBegun = nearest == m_eventData && IsEnlisted();
    return m_standing && nearest.get() == &war && isOver != hasBegun ? &*m_standing : nullptr;
}

/// Stores the alliance's new rating, which the war service has computed from the result. The first member's game that
/// learns the rating stores it for all members.
void AllianceWarManager::StoreRating()
{
    const auto clan = AllianceManager::MyClan();
    const int64_t end = AllianceWarProgressionData(*m_eventData->league).EndOfPhase(BATTLE);
    if (!clan || WarPersistentData::ReadRatings(*clan).Timestamp > end) return;
    const double before = clan->profileScores.WarRating();
    const auto note = [this, end, before](const QV_ClanProfileScores* scores) {
        if (!scores) return;
        const auto merge = [end, before, rating = scores->WarRating()](const ClanWrite::Texts& saved) {
            WarPersistentData data;
            const auto known = saved.find(WarPersistentData::PersistantDataKey);
            const bool isKnown = known != saved.end() && data.Load(known->second);
            if (data.Timestamp > end) return ClanWrite::Texts();
            const WarPersistentData now{.Timestamp = GameManager::TimeInSeconds(),
                                        .LastCompletedRating = rating,
                                        .RatingBefore = isKnown ? data.LastCompletedRating : before};
            return ClanWrite::Texts{{WarPersistentData::PersistantDataKey, now.Pack()}};
        };
        ClanWrite::Run("WarData", {WarPersistentData::PersistantDataKey}, merge, Bind(this, [this](bool) {
                           if (m_result) OnGetResultInfoEvent(*m_result);
                       }));
    };
    Question::Ask(
        Backend::OnGetClanProfileScoresSuccessEvent,
        [&](Backend& backend, Question::Tag tag) { backend.clanData.GetClanProfileScores(clan->id, tag); },
        ForThisWar(note), true);
}

std::optional<WarPersistentData> AllianceWarManager::RatingAfterwards() const
{
    const auto clan = AllianceManager::MyClan();
    if (!clan || !m_result) return {};
    const WarPersistentData data = WarPersistentData::ReadRatings(*clan);
    const bool isOfThisWar = data.Timestamp > AllianceWarProgressionData(*m_eventData->league).EndOfPhase(BATTLE);
    return isOfThisWar ? std::optional(data) : std::nullopt;
}

// --- The members' shared data

std::string AllianceWarManager::Key(const char* what) const { return m_eventData->league->id + ":_" + what; }

void AllianceWarManager::FetchShared(Piece piece, const std::shared_ptr<QV_Clan>& clan)
{
    AskForShared(clan, ForThisWar([this, piece](bool isLoaded) {
                     End(piece, isLoaded);
                     PlaceDefendersOnMaps();
                 }));
}

/// Asks for all texts about the war. Their keys consist of the league's name, a colon and the text's name; a request
/// for the league's name alone returns all of them.
void AllianceWarManager::AskForShared(const std::shared_ptr<QV_Clan>& clan, const Answer& end)
{
    const auto isEmpty = std::make_shared<bool>(false);
    const ReplyTag tag = ReplyTag("WAR")
                             .Either(
                                 Backend::OnGetClanSavedDataSuccessEvent, [end](const auto&...) { end(true); },
                                 [end, isEmpty] { end(*isEmpty); })
                             .When(Backend::OnGetClanSavedDataFailureEvent, [isEmpty](int, const std::string& message) {
                                 *isEmpty = message == "E_STORAGE_NO_STATE";
                             });
    Backend::Instance()->clanData.GetClanSavedData(clan, {m_eventData->league->id}, tag);
}

std::vector<ActiveMemberInfo> AllianceWarManager::MembersIn(const QV_Clan& clan) const
{
    constexpr size_t most = 50;
    const std::string prefix = Key("MemInfo-");
    std::vector<ActiveMemberInfo> members;
    for (const auto& [key, text] : clan.savedData)
        if (key.starts_with(prefix) && members.size() < most) members.emplace_back(key.substr(prefix.size()), text);
    return members;
}

/// Takes over saved data of either alliance, whichever part of the game has asked for it.
void AllianceWarManager::OnSavedData(const std::shared_ptr<QV_Clan>& clan)
{
    if (!m_eventData || !clan) return;
    const std::string text = ClanWrite::TextAt(clan->savedData, Key("WarMap"));
    if (clan->id == m_clanId) {
        if (!HasEditLock()) m_members = MembersIn(*clan);
        if (m_mapData && m_mapData->Merge(text)) OnRefreshMapInfoEvent();
        // If the servers' map lacks nodes that the player has captured, the game was closed before it could write them.
        // `m_isMapWritten` then becomes false, so that they are written again.
        if (m_mapData) m_isMapWritten &= WarMapData::CapturedIn(text) == m_mapData->NodesCompleted();
    } else if (m_rival && clan->id == m_rival->ClanID) {
        m_rival->m_ActiveMemberInfoList = MembersIn(*clan);
        if (m_rival->MapData && m_rival->MapData->Merge(text)) OnRefreshRivalMapInfoEvent();
    } else
        return;
    PlaceDefendersOnMaps();
    OnRefreshMemsInfoEvent();
}

/// Places each side's defenders on the map that the other side attacks. From the battle on, they don't change.
void AllianceWarManager::PlaceDefendersOnMaps()
{
    if (!m_rival || !m_mapData || !m_rival->MapData) return;
    const bool isFinal = m_status >= BATTLE;
    if (!m_rival->MapData->IsOpponentLoaded() && (!isFinal || PieceState(Piece::Shared).isLoaded))
        m_rival->MapData->SetDefenders(m_members, isFinal);
    const bool isRivalKnown = !m_rival->m_ActiveMemberInfoList.empty() || PieceState(Piece::RivalShared).isLoaded;
    if (isFinal && isRivalKnown && !m_mapData->IsOpponentLoaded())
        m_mapData->SetDefenders(m_rival->m_ActiveMemberInfoList, true);
}

/// Asks for the scores of an alliance's members in the war. The answer is null if the league has no board for them.
void AllianceWarManager::AskForBoard(const std::string& clan, const std::function<void(const QV_GameScores*)>& answer)
{
    constexpr int most = 50;
    const QV_LeaderboardConfig* board = m_eventData->GetLeaderboardWith_lb_tag("fight");
    if (!board || !board->IsClanUserBased()) return MainThread::Post([answer] { answer(nullptr); });
    Question::Ask(
        Backend::OnGetGameScoresSuccessEvent,
        [&](Backend& backend, Question::Tag tag) {
            backend.GetGameScores(board->id, most, {{board->extra_param, clan}}, tag);
        },
        Bind(this, answer), true);
}

void AllianceWarManager::OnBoard(Piece piece, const QV_GameScores* scores)
{
    End(piece, scores);
    if (!scores || !CanAttack()) return;
    if (piece == Piece::Board && m_mapData && m_mapData->ReceiveScores(*scores)) OnRefreshMapInfoEvent();
    if (piece == Piece::RivalBoard && m_rival->MapData && m_rival->MapData->ReceiveScores(*scores))
        OnRefreshRivalMapInfoEvent();
}
