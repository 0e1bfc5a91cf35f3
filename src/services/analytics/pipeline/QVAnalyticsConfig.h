// The settings for sending events to the analytics service.
#pragma once

#include <cstdint>
#include <string>

struct QVAnalyticsConfig
{
    std::string Endpoint;       // address to which the events are sent; empty: no events are stored or sent
    std::string LogIngestTopic; // the topic under which the service files the events
    int MinBatchSize = 20;      // if at least so many events wait, they are sent at once; fewer wait for others
    int MaxBatchSize = 200;
    double MaxFlushSeconds = 5.0;   // longest time that an event waits for others, in seconds
    double MaxRetrySeconds = 300.0; // longest pause between two attempts to send events, in seconds
    int MaxAttemptsBeforeRequeue = 4;
    int64_t MaxDbSizeBytes = int64_t{50} << 20;
    float RequestTimeoutSeconds = 30.0f;
    double NewSessionAfterPausedSeconds = 300.0;
};
