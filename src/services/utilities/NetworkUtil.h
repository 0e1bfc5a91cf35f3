// Requests to the services' own web servers. Each calls back once, on the main thread in a later frame, whatever
// happens. The log names host, path and size of a request, never what is in it.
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

/// A text or bytes; absent when the request failed.
using Answer = std::optional<std::string>;
using OnAnswer = std::function<void(const Answer& answer, const ResponseHeader& header)>;

/// Without a network, only to this machine.
bool IsWayOpen(const std::string& url);

/// A GET appends the data to the address as it is. Less than a second to wait for means 20.
void WebRequest(const std::string& url, const std::string& dataToSend, int timeoutInSec, OnAnswer callback,
                HTTPMethod method, const std::string& logPrefix = {}, const std::string& contentType = CONTENT_JSON);
void WebRequest_Post(const std::string& url, const std::string& dataToSend, int timeoutInSec, OnAnswer callback,
                     const std::string& logPrefix = {}, const std::string& contentType = CONTENT_JSON);
/// Tries again at once while no connection comes about, that many times in all. What a server sends along with an error
/// is an answer here.
void WebRequest_Post_Async(const std::string& url, const std::string& dataToSend, int timeoutInSec, int maxRetries,
                           const std::string& contentType, const std::string& logPrefix, OnAnswer callback);

/// The tag is the server's name for this version of the file, in letters and digits only; empty when it has none.
using OnFile = std::function<void(const Answer& text, const std::string& eTag)>;
void DownloadFile(const std::string& url, OnFile callback, const std::string& logPrefix = {});
using OnImage = std::function<void(std::shared_ptr<Texture> texture, const std::string& eTag)>;
void DownloadImage(const std::string& url, OnImage callback, const std::string& logPrefix = {});

/// Whether the server's version has another tag than that. So it is when the server doesn't tell; without an address it
/// isn't.
void IsFileChangeOnServer(const std::string& url, const std::string& localMD5, std::function<void(bool)> callback);
/// The answer's headers; none when it failed.
void HeadRequest(const std::string& url, std::function<void(const WebHeaders&)> callback,
                 const std::string& logMsg = {});
std::string GetServerETag(const WebHeaders& headers);

// For threads other than the main one: these wait for the answer.

/// An empty file counts as none, and what stood there before stays when it fails.
bool DownloadFileByWebClient(const std::string& url, const std::string& localPath, int timeOutInSeconds);
Answer WebClientMethod(const std::string& url, const std::string& dataToSend, HTTPMethod method, int timeoutInSec,
                       const std::string& contentType = CONTENT_JSON,
                       const std::string& acceptType = CONTENT_PLAIN_TEXT, ResponseHeader* respHeader = nullptr);

}
