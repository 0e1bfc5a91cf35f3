// Asks the offer-scoring service how likely a new player is to buy a starter pack, and which one suits the player.
//
//     ScoringResult result;
//     co_await OssineScoringClient(config).ScoreAsync(ScoringWindow::ThirtyMinutes, request, result);
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/Routine.h"

#include <string>

class Fields;

/// The time since the installation.
NAMED_ENUM(ScoringWindow, ThirtyMinutes, TwelveHours)

struct OssineScoringConfig
{
    std::string baseUrl; // empty: players aren't scored
    std::string pathPrefix = "/api/v1/scoring/first-user-conversion";
    std::string apiKey;
    float timeoutSeconds = 10.0f;
    float retryDelaySeconds = 30.0f; // the wait if the service had no model for an answer
    int maxNetworkRetries = 3;
    float networkRetryBaseDelaySeconds = 1.0f; // each further wait is twice as long

    /// The settings of this build.
    static OssineScoringConfig FromSettings();
};

struct ScoringRequest
{
    std::string DeviceId;
    int LootDistinctTypes = 0;
    double SessDurationTotal = 0.0; // seconds
    double MatchAvgFightTime = 0.0;
    int MatchWins = 0;
    int InstallHour = 0; // the hour of the day, in UTC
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
    std::string BucketRaw; // "top_1pct"
    StarterOffer Starter;
    std::string ModelVersion;

    void Describe(Fields& f);
};

struct ScoringResult
{
    bool Ok = false;
    ScoringData Data;
    int StatusCode = 0; // HTTP status of a failed request
    std::string ErrorCode, Message;
};

class OssineScoringClient
{
public:
    explicit OssineScoringClient(OssineScoringConfig config) : m_config(std::move(config)) {}
    /// Repeats the request if the network fails. `result` is always set.
    Routine ScoreAsync(ScoringWindow window, ScoringRequest body, ScoringResult& result) const;

private:
    OssineScoringConfig m_config;
};
