// The service that leads wars: which alliances take part, who meets whom, and who has won. It answers each question
// once, unless whoever asked is gone.
//
//     AllianceWarAPI::Participate("Warx17", true, Bind(this, [this](const auto& info) { ... }));
//
// It knows the alliances' ratings and the leagues' boards by itself.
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
    std::string userName;  // of the member who has seen to it; empty: nobody
    int64_t timestamp = 0; // in seconds since 1970, as below
};

struct QV_OpponentInfo
{
    std::shared_ptr<QV_Clan> clan; // the rival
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

// Why there is no answer yet, as the code of a failure.
inline constexpr int stillMatching = 1011, noRival = 1012, noResult = 3001, noNetwork = -10, serverError = -20;

/// Only those who lead it may enlist it, or take it back.
void Participate(const std::string& leagueId, bool participates, Callback<QV_ParticipationInfo> callback);
void GetParticipation(const std::string& leagueId, Callback<QV_ParticipationInfo> callback);
void GetMatchMakeInfo(const std::string& leagueId, Callback<QV_OpponentInfo> callback);
void GetResultInfo(const std::string& leagueId, Callback<QV_ResultInfo> callback);
/// Until that war begins for the alliance, of its last one.
void GetStanding(const std::string& leagueId, Callback<QV_StandingInfo> callback);

}
