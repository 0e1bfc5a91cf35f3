// The service that runs alliance wars: it knows which alliances take part, who their rivals are, and who has won. Each
// request is answered once, unless the object that has asked is gone.
//
//     AllianceWarAPI::Participate("Warx17", true, Bind(this, [this](const auto& info) { ... }));
//
// The service knows the alliances' ratings and the leagues' boards by itself.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

class QV_Clan;

struct QV_ParticipationInfo
{
    bool isActive = false; // whether the alliance takes part in the war
    std::string userName;  // the member who has enlisted the alliance, or withdrawn it; empty: nobody
    int64_t timestamp = 0; // when the alliance was enlisted or withdrawn, in seconds since 1970
};

struct QV_OpponentInfo
{
    std::shared_ptr<QV_Clan> clan; // the rival alliance
    int64_t timestamp = 0;
};

struct QV_ResultInfo
{
    enum class Result : int
    {
        None,
        Win,
        Lose,
        Tie
    };
    Result result = Result::None;
    double score = 0.0, oppnScore = 0.0;
};

/// The points of a running war, or the result of one that is over.
struct QV_StandingInfo : QV_ResultInfo
{
    std::shared_ptr<QV_Clan> rival;
};

namespace AllianceWarAPI {

template <class Info> using Callback = std::function<void(const Result<Info>&)>;

// Codes of failures, which tell why there is no answer yet.
inline constexpr int stillMatching = 1011, noRival = 1012, noResult = 3001, noNetwork = -10, serverError = -20;

/// Enlists the player's alliance, or withdraws it. Only its leaders may do so.
void Participate(const std::string& leagueId, bool participates, Callback<QV_ParticipationInfo> callback);
void GetParticipation(const std::string& leagueId, Callback<QV_ParticipationInfo> callback);
void GetMatchMakeInfo(const std::string& leagueId, Callback<QV_OpponentInfo> callback);
void GetResultInfo(const std::string& leagueId, Callback<QV_ResultInfo> callback);
/// Asks for the points of the league's war. Until it has begun for the alliance, the answer is about the alliance's
/// last war.
void GetStanding(const std::string& leagueId, Callback<QV_StandingInfo> callback);

}
