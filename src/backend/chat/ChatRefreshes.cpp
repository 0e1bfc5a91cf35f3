#include "backend/chat/ChatRefreshes.h"

#include "backend/LeagueSource.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using ChatLine::Notice;
using ChatLine::Told;

void ChatRefreshes::Schedule(const Told& told)
{
    constexpr size_t most = 50; // so many different notices of one kind can wait; no honest game sends more
    std::vector<Told>& waiting = m_wishes[told.notice].told;
    if (waiting.size() < most && std::ranges::count(waiting, told) == 0) waiting.push_back(told);
}

/// Fetches the data that all these notices name, in a single request. A notice without keys stands for all data. The
/// sender's tag is ignored, since only the sender's game knows it.
static void ReadSavedData(Backend& backend, const std::vector<Told>& all)
{
    constexpr const char* tag = "chat notice";
    std::vector<std::string> keys;
    for (const Told& told : all) {
        const std::vector<std::string> named = Text::SplitWithoutEmpty(told[0], ChatLine::dataSubSeparator);
        if (named.empty()) return backend.clanData.GetClanSavedData(Backend::PlayersClan(), {}, tag);
        for (const std::string& key : named)
            if (std::ranges::count(keys, key) == 0) keys.push_back(key);
    }
    backend.clanData.GetClanSavedData(Backend::PlayersClan(), keys, tag);
}

/// Raises the event that a leaderboard is outdated, unless the game's copy is as new as the notice. The notice names
/// the league, the time at which its scores changed, and the board.
static void RefreshBoard(const Told& told)
{
    const std::vector<std::string> about = Text::Split(told[0], ChatLine::dataSubSeparator);
    const auto league = about.size() > 2 ? LeagueSource::Current().leagues.GetLeague(about[0]) : nullptr;
    const QV_LeaderboardConfig* board = league ? league->GetLeaderboard(about[2]) : nullptr;
    if (!board || league->Status() != QV_LeagueStatus::Started) return;
    if (!board->gameScores || board->gameScores->timestamp < Text::ToInt64(about[1]).value_or(0))
        Backend::OnRefreshLeagueLeaderboard(league, told[1]);
}

static void Read(Backend& backend, Notice kind, const std::vector<Told>& all)
{
    const Backend::Clan clan = Backend::PlayersClan();
    switch (kind) {
    case Notice::Activities:
        backend.clanFeed.FetchNextClanActivities({});
        backend.PollNotificationsOnce({});
        break;
    case Notice::Messages:
        backend.PollNotificationsOnce({});
        break;
    case Notice::JoiningRequests:
        backend.clans.GetClanJoinRequests({});
        break;
    case Notice::Invites:
        backend.clans.GetPendingClanInvites({});
        break;
    case Notice::ProfileScores:
        if (clan) backend.clanData.GetClanProfileScores(clan->id, {});
        break;
    case Notice::SavedData:
        if (clan) ReadSavedData(backend, all);
        break;
    case Notice::Leaderboard:
        for (const Told& told : all) RefreshBoard(told);
        break;
    case Notice::Custom:
        for (const Told& told : all) Backend::OnChatCustomDataRefreshEvent(told[0], told[1]);
        break;
    default:
        break;
    }
}

std::vector<Notice> ChatRefreshes::Update()
{
    std::vector<Notice> read;
    constexpr double pause = 10.0;
    const double now = Time::UnscaledNow();
    for (auto& [kind, wish] : m_wishes) {
        if (wish.told.empty() || now - wish.readAt < pause) continue;
        const std::vector<Told> all = std::exchange(wish.told, {});
        wish.readAt = now;
        read.push_back(kind);
        if (Backend::IsInitialized()) Read(*Backend::Instance(), kind, all);
    }
    return read;
}
