#include "modes/versus/SuperstarWins.h"

#include "backend/QV_GameScores.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"

static std::string ScoreOf(int round) { return "vh_superstar_ph" + std::to_string(round + 1); }
static constexpr std::string_view account = "VH_<1>_EASY_"; // and his number, from 1 on

SuperstarWins::SuperstarWins(std::string league) : m_league(std::move(league))
{
    m_told = QV_AsyncMultiplayer::OnGetGlobalGameScoresSuccessEvent.Connect(
        [this](const auto& told, const std::string& tag) {
            for (int i = 0; i < rounds; ++i) {
                if (tag != BoardOf(i)) continue;
                Round& round = m_rounds[static_cast<size_t>(i)];
                round.toldAt = round.askedAt;
                for (const QV_GameScore& each : told.global) {
                    if (!each.userName.starts_with(account)) continue;
                    const int number = Text::ToInt(each.userName.substr(account.size())).value_or(0);
                    if (number >= 1 && number <= superstars)
                        round.wins[static_cast<size_t>(number - 1)] = static_cast<int>(each.score);
                }
                PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
            }
        });
}

std::string SuperstarWins::BoardOf(int round) const { return m_league + ":" + ScoreOf(round); }

void SuperstarWins::Refresh(int round, int64_t roundEnds)
{
    constexpr int64_t fresh = 30; // seconds
    const int64_t now = GameManager::TimeInSeconds();
    Round& asked = m_rounds[static_cast<size_t>(round)];
    const bool hasJustEnded = now > roundEnds && asked.askedAt <= roundEnds;
    if (!QV_AsyncMultiplayer::IsInitialized() || IsFinal(round, roundEnds)) return;
    if (!hasJustEnded && std::abs(now - asked.askedAt) < fresh) return;
    asked.askedAt = now;
    QV_AsyncMultiplayer::Instance()->GetGlobalGameScores(BoardOf(round), superstars, {}, BoardOf(round));
}

void SuperstarWins::Add(int round, int superstar, bool isLate) const
{
    if (QV_AsyncMultiplayer::IsInitialized())
        QV_AsyncMultiplayer::Instance()->UpdateProfileScoresVexhold(
            std::string(account) + std::to_string(superstar + 1), ScoreOf(round), m_league, !isLate, {});
}

int SuperstarWins::Of(int round, int superstar) const
{
    return m_rounds[static_cast<size_t>(round)].wins[static_cast<size_t>(superstar)];
}

/// Fights that ended with it may still be on their way for a moment.
bool SuperstarWins::IsFinal(int round, int64_t roundEnds) const
{
    constexpr int64_t late = 10; // seconds
    return m_rounds[static_cast<size_t>(round)].toldAt > roundEnds + late;
}

void SuperstarWins::Pack(PackedText& f)
{
    for (Round& round : m_rounds) {
        for (int& wins : round.wins) f(wins, 0);
        f(round.toldAt, int64_t{0});
    }
}
