// Logs problems between the game and the analytics service. The log contains each occurrence, the crash reporter only
// gets the same problem now and then. May be used from any thread; the scope is the class and its method,
// "EventStore.Insert".
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A batch that the service has refused for good.
struct QuarantineReport
{
    static constexpr size_t longestText = 256;

    int HttpStatus = 0;
    std::string EndpointHost;
    std::string ReasonTruncated;
    std::string BatchId;
    size_t EventCount = 0;
    size_t PayloadBytes = 0;
    std::string FirstEventName;
    std::string FirstSubeventTruncated;
    int64_t LastEventSeq = 0;
    int Attempts = 0;
};

namespace QVALog {

/// Notes what the service is doing, so that the next crash report contains it.
void Trace(std::string_view scope, std::string_view details);
void Warn(std::string_view scope, std::string_view message);
void Error(std::string_view scope, std::string_view message);
void Quarantine(const QuarantineReport& report);

}
