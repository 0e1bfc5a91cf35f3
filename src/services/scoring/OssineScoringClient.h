// Asks the offer-scoring service how likely a new player is to buy a starter pack, and which one suits the player.
//
//     ScoringResult result;
//     co_await OssineScoringClient(config).ScoreAsync(ScoringWindow::ThirtyMinutes, request, result);
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/Routine.h"

#include <string>

class Fields;

/// How long after the installation the service rates how likely the player is to buy something.
NAMED_ENUM(ScoringWindow, ThirtyMinutes, TwelveHours)

struct OssineScoringConfig
{
    std::string baseUrl; // the service's address; empty: players aren't scored
    std::string pathPrefix = "/api/v1/scoring/first-user-conversion";
    std::string apiKey;
    float timeoutSeconds = 10.0f;
    // seconds until the request is repeated if the service isn't ready to compute scores
    float retryDelaySeconds = 30.0f;
    int maxNetworkRetries = 3;
    // if the network has failed: seconds until the request is repeated; each further pause is twice as long
    float networkRetryBaseDelaySeconds = 1.0f;

    /// Returns the settings of this build.
    static OssineScoringConfig FromSettings();
};

struct ScoringRequest
{
    std::string DeviceId;
    int LootDistinctTypes = 0;
    double SessDurationTotal = 0.0; // seconds that the player has played in total
    double MatchAvgFightTime = 0.0;
    int MatchWins = 0;
    int InstallHour = 0; // the hour of the day at which the game was installed, in UTC
    int VPayCount = 0;

    void Describe(Fields& f);
};

struct StarterOffer
{
    std::string Offer;
    double PriceUsd = 0.0;
    std::string Policy;

    void Describe(Fields& f);
};

struct ScoringData
{
    double Score = 0.0;
    std::string BucketRaw; // the group of players to which the score belongs, such as "top_1pct"
    StarterOffer Starter;
    std::string ModelVersion;

    void Describe(Fields& f);
};

struct ScoringResult
{
    bool Ok = false;
    ScoringData Data;
    int StatusCode = 0; // HTTP status of the answer, if the request has failed
    std::string ErrorCode, Message;
};

class OssineScoringClient
{
public:
    explicit OssineScoringClient(OssineScoringConfig config) : m_config(std::move(config)) {}
    /// Requests a score, and repeats the request if the network fails. `result` is always set.
    Routine ScoreAsync(ScoringWindow window, ScoringRequest body, ScoringResult& result) const;

private:
    OssineScoringConfig m_config;
};
