#include "modes/versus/SuperstarWins.h"

#include "backend/QV_GameScores.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/data/PackedText.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"

#include <algorithm>

static std::string ScoreOf(int round) { return ScoreNames::cageWins + std::to_string(round + 1); }
// how the names of wrestlers' accounts begin; the wrestler's number follows, from 1 on: "VH_<1>_EASY_3"
static constexpr std::string_view account = "VH_<1>_EASY_";
static constexpr int64_t late = 10; // seconds after a round's end in which the server may still receive its fights

SuperstarWins::SuperstarWins(std::string league) : m_league(std::move(league)) {}

std::string SuperstarWins::BoardOf(int round) const { return m_league + ":" + ScoreOf(round); }

void SuperstarWins::Refresh(int round, int64_t roundEnds)
{
    constexpr int64_t fresh = 30; // seconds until the server is asked for the scores again
    const int64_t now = GameManager::TimeInSeconds();
    Round& asked = m_rounds[static_cast<size_t>(round)];
    const bool hasJustEnded = now > roundEnds + late && asked.askedAt <= roundEnds + late;
    if (!QV_AsyncMultiplayer::IsInitialized() || IsFinal(round, roundEnds)) return;
    if (!hasJustEnded && std::abs(now - asked.askedAt) < fresh) return;
    asked.askedAt = now;
    const auto take = [this, round](const QV_GameScores& told) { ReceiveWins(round, told); };
    const ReplyTag tag(BoardOf(round));
    QV_AsyncMultiplayer::Instance()->GetGlobalGameScores(
        BoardOf(round), superstars, {},
        tag.When(QV_AsyncMultiplayer::OnGetGlobalGameScoresSuccessEvent, Bind(this, take)));
}

void SuperstarWins::ReceiveWins(int round, const QV_GameScores& told)
{
    Round& its = m_rounds[static_cast<size_t>(round)];
    (told.isFinal ? its.toldAt : its.openAt) = its.askedAt;
    for (const QV_GameScore& each : told.global) {
        if (!each.userName.starts_with(account)) continue;
        const int number = Text::ToInt(each.userName.substr(account.size())).value_or(0);
        if (number >= 1 && number <= superstars)
            its.wins[static_cast<size_t>(number - 1)] = static_cast<int>(each.score);
    }
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

void SuperstarWins::Add(int round, int superstar, const Ends& roundEnds)
{
    m_untold.push_back({.round = round, .superstar = superstar, .key = Encoding::ToHex(Random::Secret(16))});
    Send(roundEnds);
}

/// Whether the server still counts a win in the round. Absent if the server has to tell it: the round is over, but the
/// server may wait for wins, for example after an outage.
std::optional<bool> SuperstarWins::DoesWinCount(int round, int64_t roundEnds) const
{
    if (GameManager::TimeInSeconds() < roundEnds) return true;
    if (IsFinal(round, roundEnds)) return false;
    return m_rounds[static_cast<size_t>(round)].openAt > roundEnds ? std::optional(true) : std::nullopt;
}

void SuperstarWins::Send(const Ends& roundEnds)
{
    // seconds until a win is sent again; before that, the connection to the server repeats the request itself
    constexpr double pause = 60.0;
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    for (Untold& win : m_untold) {
        if (Time::RealSinceStart() - win.sentAt < pause) continue;
        const int64_t ends = roundEnds[static_cast<size_t>(win.round)];
        const std::optional<bool> counts = DoesWinCount(win.round, ends);
        if (!counts) {
            Refresh(win.round, ends);
            continue;
        }
        win.sentAt = Time::RealSinceStart();
        const auto confirm = [this, key = win.key](const auto&...) { OnConfirmed(key); };
        const ReplyTag tag(win.key);
        QV_AsyncMultiplayer::Instance()->UpdateProfileScoresVexhold(
            std::string(account) + std::to_string(win.superstar + 1), ScoreOf(win.round), m_league, *counts,
            tag.When(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent, Bind(this, confirm)));
    }
}

void SuperstarWins::OnConfirmed(const std::string& key)
{
    std::erase_if(m_untold, [&](const Untold& win) { return win.key == key; });
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

int SuperstarWins::WinsOf(int round, int superstar) const
{
    return m_rounds[static_cast<size_t>(round)].wins[static_cast<size_t>(superstar)];
}

bool SuperstarWins::IsFinal(int round, int64_t roundEnds) const
{
    return m_rounds[static_cast<size_t>(round)].toldAt > roundEnds + late;
}

void SuperstarWins::Pack(PackedText& f)
{
    for (Round& round : m_rounds) {
        for (int& wins : round.wins) f(wins, 0);
        f(round.toldAt, int64_t{0});
    }
    constexpr int most = 100;
    int untold = static_cast<int>(m_untold.size());
    f(untold, 0);
    m_untold.resize(static_cast<size_t>(std::clamp(untold, 0, most)));
    for (Untold& win : m_untold) {
        f(win.round, 0);
        f(win.superstar, 0);
        f(win.key);
    }
}
