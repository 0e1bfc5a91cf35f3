// One attempt to hand a batch to the analytics service, and what its answer means.
#pragma once

#include "engine/net/WebRequest.h"

struct QVAnalyticsConfig;

namespace HttpTransport {

enum class SendResult : int
{
    Ok,
    Retryable, // the service is away or busy
    Permanent  // it won't ever take it
};

WebRequest RequestFor(const QVAnalyticsConfig& config, std::string body);
SendResult Judge(const WebResponse& response);
/// "HTTP 400: " and how its text begins, or why there was no answer.
std::string ReasonOf(const WebResponse& response);

}
