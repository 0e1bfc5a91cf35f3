// The settings for sending events to the analytics service.
#pragma once

#include <cstdint>
#include <string>

struct QVAnalyticsConfig
{
    std::string Endpoint;       // empty: no events are stored or sent
    std::string LogIngestTopic; // the topic under which the service files the events
    int MinBatchSize = 20;      // number of waiting events from which on they are sent at once; fewer wait for others
    int MaxBatchSize = 200;
    double MaxFlushSeconds = 5.0;   // seconds that events wait for others at most
    double MaxRetrySeconds = 300.0; // seconds between two attempts at most
    int MaxAttemptsBeforeRequeue = 4;
    int64_t MaxDbSizeBytes = int64_t{50} << 20;
    float RequestTimeoutSeconds = 30.0f;
    double NewSessionAfterPausedSeconds = 300.0;
};
