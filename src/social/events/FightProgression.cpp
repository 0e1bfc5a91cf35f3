/*
 * Packs a member's place on the event map into one number, sends it to the league's board, and
 * reads the places of all members back from there. FormatScore and GetProgression are a pair: each
 * relies on every digit behind the point having a fixed place, so a change to one needs the same
 * change in the other. SendPlace passes the fight's number as the whole part, and RequestPlaces
 * hands over a map of the entries that could be read.
 */
#include "social/events/FightProgression.h"

#include "backend/QV_GameScores.h"
#include "backend/QV_ProfileScores.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "modes/events/EventData.h"
#include "social/season/SeasonStanding.h"

using Backend = QV_AsyncMultiplayer;

/// Writes the member's group, fight and status behind the score's decimal point. The last digit is always 1, since
/// zeros at the end would get lost.
double FightProgression::FormatScore(double score) const
{
    // One digit for the group and three for the fight keep the later digits at their places. Group
    // 0, fight 5 and status 1 give "000051001" behind the point.
    const std::string text = Text::Format("{0}.0{1}{2:000}{3}{4}{5}1", static_cast<int64_t>(score), group, fight,
                                          static_cast<int>(status), isInFight ? 1 : 0, hasWon ? 1 : 0);
    return Text::ToDouble(text).value_or(score);
}

std::optional<FightProgression> FightProgression::GetProgression(double score)
{
    constexpr double most = 1e6; // larger numbers would leave too little precision for the digits after the point
    constexpr size_t digits = 9;
    // Written as a negation so that NaN is refused too, since each comparison with it is false.
    if (!(score >= 0.0 && score < most)) return std::nullopt;
    const std::string text = Text::Format("{0:0.000000000}", score);
    const std::string told = text.substr(text.find('.') + 1);
    // A plain score such as 5.0 has the digits "000000000"; its last digit isn't 1, so it isn't
    // mistaken for a place.
    if (told.size() < digits || told[0] != '0' || told[8] != '1') return std::nullopt;
    const auto digit = [&](size_t place) { return told[place] - '0'; };
    return FightProgression{.group = digit(1),
                            .fight = Text::ToInt(told.substr(2, 3)).value_or(0),
                            .status = static_cast<eStatus>(digit(5)),
                            .isInFight = digit(6) > 0,
                            .hasWon = digit(7) > 0};
}

static constexpr const char* board = "fight";

void FightProgression::SendPlace(const EventData& event) const
{
    if (!event.GetLeaderboardWith_lb_tag(board) || !Backend::IsInitialized()) return;
    Backend::Instance()->UpdateProfileScores(
        Backend::userName, {{ScoreNames::progress, Text::Exact(FormatScore(fight))}}, event.league->id, {});
}

void FightProgression::RequestPlaces(const EventData& event, const std::function<void(const Positions&)>& answer)
{
    const QV_LeaderboardConfig* config = event.GetLeaderboardWith_lb_tag(board);
    if (!config || !config->IsClanUserBased()) return;
    SeasonStanding::RequestBoard(event, board, [answer](const QV_GameScores* scores) {
        Positions positions;
        if (!scores) return;
        // Entries whose score contains no place are left out, so a member may be missing from the
        // answer.
        for (const QV_GameScore& entry : scores->global)
            if (const auto position = GetProgression(entry.score)) positions[entry.userName] = *position;
        answer(positions);
    });
}
