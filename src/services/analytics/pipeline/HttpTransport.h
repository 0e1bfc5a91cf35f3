// One attempt to send a batch to the analytics service, and the meaning of its answer.
#pragma once

#include "engine/net/WebRequest.h"

struct QVAnalyticsConfig;

namespace HttpTransport {

enum class SendResult : int
{
    Ok,
    Retryable, // the service can't be reached, or is busy
    Permanent  // the service will never accept the batch
};

WebRequest RequestFor(const QVAnalyticsConfig& config, std::string body);
SendResult ResultOf(const WebResponse& response);
/// Returns a description of a failure: "HTTP 400: " and the beginning of the answer's text, or why there was no answer.
std::string ReasonOf(const WebResponse& response);

}
