// The settings for sending events to the analytics service.
#pragma once

#include <cstdint>
#include <string>

struct QVAnalyticsConfig
{
    std::string Endpoint;       // empty: no events are stored or sent
    std::string LogIngestTopic; // the topic under which the service files the events
    int MinBatchSize = 20;      // that many events are sent at once; fewer wait for others
    int MaxBatchSize = 200;
    double MaxFlushSeconds = 5.0;   // the longest time that events wait for others
    double MaxRetrySeconds = 300.0; // the longest time between two attempts
    int MaxAttemptsBeforeRequeue = 4;
    int64_t MaxDbSizeBytes = int64_t{50} << 20;
    float RequestTimeoutSeconds = 30.0f;
    double NewSessionAfterPausedSeconds = 300.0;
};
