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
    bool isActive = false; // the alliance takes part
    std::string userName;  // the member who has enlisted the alliance, or taken it back; empty: nobody
    int64_t timestamp = 0; // in seconds since 1970, as below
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

/// Without a result, the war goes on.
struct QV_StandingInfo : QV_ResultInfo
{
    std::shared_ptr<QV_Clan> rival;
};

namespace AllianceWarAPI {

template <class Info> using Callback = std::function<void(const Result<Info>&)>;

// Codes of failures, which tell why there is no answer yet.
inline constexpr int stillMatching = 1011, noRival = 1012, noResult = 3001, noNetwork = -10, serverError = -20;

/// Enlists the player's alliance, or takes it back. Only its leaders may do so.
void Participate(const std::string& leagueId, bool participates, Callback<QV_ParticipationInfo> callback);
void GetParticipation(const std::string& leagueId, Callback<QV_ParticipationInfo> callback);
void GetMatchMakeInfo(const std::string& leagueId, Callback<QV_OpponentInfo> callback);
void GetResultInfo(const std::string& leagueId, Callback<QV_ResultInfo> callback);
/// Until the league's war begins for the alliance, the answer is about its last war.
void GetStanding(const std::string& leagueId, Callback<QV_StandingInfo> callback);

}
