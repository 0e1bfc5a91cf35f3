// Requests to the services' own web servers. Each callback is called exactly once, on the main thread in a later frame.
// The log contains the host, path and size of a request, but never its content.
//
//     NetworkUtil::WebRequest_Post(url, json, 10, [](const NetworkUtil::Answer& text, const ResponseHeader& header) {
//         if (text) Read(*text);
//     });
#pragma once

#include "services/utilities/ResponseHeader.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class Texture;

enum class HTTPMethod : int
{
    POST,
    GET
};

namespace NetworkUtil {

inline constexpr const char* CONTENT_JSON = "application/json";
inline constexpr const char* CONTENT_X_FORM = "application/x-www-form-urlencoded";
inline constexpr const char* CONTENT_PLAIN_TEXT = "text/plain";

/// The answer as text or bytes; absent if the request has failed.
using Answer = std::optional<std::string>;
using OnAnswer = std::function<void(const Answer& answer, const ResponseHeader& header)>;

/// Returns whether the address can be reached. Without a network, only addresses on this machine can.
bool CanReach(const std::string& url);

/// Sends a request. For GET, the data is appended to the address unchanged. A timeout below one second means 20
/// seconds.
void WebRequest(const std::string& url, const std::string& dataToSend, int timeoutInSec, OnAnswer callback,
                HTTPMethod method, const std::string& logPrefix = {}, const std::string& contentType = CONTENT_JSON);
void WebRequest_Post(const std::string& url, const std::string& dataToSend, int timeoutInSec, OnAnswer callback,
                     const std::string& logPrefix = {}, const std::string& contentType = CONTENT_JSON);
/// Sends a POST request. If no connection can be made, it is repeated at once, up to that many attempts in all. A text
/// that the server sends with an error also counts as an answer.
void WebRequest_Post_Async(const std::string& url, const std::string& dataToSend, int timeoutInSec, int maxRetries,
                           const std::string& contentType, const std::string& logPrefix, OnAnswer callback);

/// Receives a file. The tag is the server's name for this version of it, reduced to letters and digits; empty if it has
/// none.
using OnFile = std::function<void(const Answer& text, const std::string& eTag)>;
void DownloadFile(const std::string& url, OnFile callback, const std::string& logPrefix = {});
using OnImage = std::function<void(std::shared_ptr<Texture> texture, const std::string& eTag)>;
void DownloadImage(const std::string& url, OnImage callback, const std::string& logPrefix = {});

/// Asks whether the server has another version of the file, by its tag. Also true if the server doesn't tell the tag,
/// but false without an address.
void IsFileChangeOnServer(const std::string& url, const std::string& localMD5, std::function<void(bool)> callback);
/// Requests only the headers of an answer; empty if the request failed.
void HeadRequest(const std::string& url, std::function<void(const WebHeaders&)> callback,
                 const std::string& logMsg = {});
std::string GetServerETag(const WebHeaders& headers);

// The following functions wait for the answer, so they must be called from other threads than the main one.

/// Downloads a file. An empty one counts as a failure. After a failure, the existing local file stays.
bool DownloadFileByWebClient(const std::string& url, const std::string& localPath, int timeOutInSeconds);
Answer WebClientMethod(const std::string& url, const std::string& dataToSend, HTTPMethod method, int timeoutInSec,
                       const std::string& contentType = CONTENT_JSON,
                       const std::string& acceptType = CONTENT_PLAIN_TEXT, ResponseHeader* respHeader = nullptr);

}
