#include "services/utilities/NetworkUtil.h"

#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "services/logging/Debug.h"
#include "services/logging/Logger.h"
#include "services/utilities/Util.h"

#include <algorithm>

using Request = ::WebRequest;

constexpr float secondsForFiles = 600.0f;
constexpr float secondsForHeaders = 20.0f;
constexpr int64_t mostBytesOfAnswer = 4 << 20, mostBytesOfFile = 64 << 20;

/// Returns an address for the log: only its host and path, since queries and bodies may contain secrets that prove who
/// the player is.
static std::string NameOf(const std::string& url)
{
    std::optional<WebAddress> address = WebAddress::Parse(url);
    return address ? address->host + address->path : "an address that can't be read";
}

bool NetworkUtil::CanReach(const std::string& url)
{
    if (Util::IsNetworkAvailable()) return true;
    const std::optional<WebAddress> address = WebAddress::Parse(url);
    return address && address->IsThisMachine();
}

/// Returns the error that prevents the request, if there is one; otherwise an answer that is still "unfinished".
static WebResponse Check(const std::string& url)
{
    if (url.empty()) return {.failure = WebFailure::BadRequest, .message = "Url is null or empty"};
    if (NetworkUtil::CanReach(url)) return {};
    return {.failure = WebFailure::NoConnection, .message = "Network is Not Available"};
}

static void LogEnd(const std::string& logPrefix, const std::string& url, const WebResponse& response)
{
    if (!response.IsSuccess()) Debug::Log(logPrefix + NameOf(url) + ": " + response.message);
    Debug::LogFormat("{0}Time Consumed In Network Call (Seconds): {1:0.###}", logPrefix, response.seconds);
}

static void Send(const Request& request, const std::string& logPrefix, Request::Done done)
{
    WebResponse refusal = Check(request.url);
    if (refusal.failure != WebFailure::Unfinished) {
        Debug::Log(logPrefix + refusal.message);
        return MainThread::Post([done = std::move(done), refusal] { done(refusal); });
    }
    Debug::LogFormat("{0}Url: {1}, {2} bytes", logPrefix, NameOf(request.url), request.body.size());
    request.Send({}, [logPrefix, url = request.url, done = std::move(done)](const WebResponse& response) {
        LogEnd(logPrefix, url, response);
        done(response);
    });
}

static Request MakeRequest(const std::string& url, const std::string& dataToSend, int timeoutInSec, HTTPMethod method,
                           const std::string& contentType)
{
    bool isPost = method == HTTPMethod::POST;
    Request request =
        isPost ? Request::Post(url, dataToSend, contentType) : Request::Get(url.empty() ? "" : url + dataToSend);
    request.timeoutSeconds = timeoutInSec < 1 ? 20.0f : static_cast<float>(timeoutInSec);
    request.mostBytes = mostBytesOfAnswer;
    return request;
}

static NetworkUtil::Answer BodyOf(const WebResponse& response)
{
    return response.IsSuccess() ? NetworkUtil::Answer(response.body) : std::nullopt;
}

void NetworkUtil::WebRequest(const std::string& url, const std::string& dataToSend, int timeoutInSec, OnAnswer callback,
                             HTTPMethod method, const std::string& logPrefix, const std::string& contentType)
{
    Send(MakeRequest(url, dataToSend, timeoutInSec, method, contentType), logPrefix,
         [callback = std::move(callback)](const WebResponse& response) {
             if (callback) callback(BodyOf(response), ResponseHeader(response));
         });
}

void NetworkUtil::WebRequest_Post(const std::string& url, const std::string& dataToSend, int timeoutInSec,
                                  OnAnswer callback, const std::string& logPrefix, const std::string& contentType)
{
    WebRequest(url, dataToSend, timeoutInSec, std::move(callback), HTTPMethod::POST, logPrefix, contentType);
}

static void TryPost(const Request& request, int attempt, int maxRetries, const std::string& logPrefix,
                    const NetworkUtil::OnAnswer& callback)
{
    Send(request, logPrefix, [=](const WebResponse& response) {
        ResponseHeader header(response);
        if (!response.IsSuccess())
            Logger::Log(Text::Format("{0} HTTP Error [Attempt {1}/{2}] - {3}, {4}", logPrefix, attempt, maxRetries,
                                     NameOf(request.url), header.ToString()));
        if (header.connectionResult == "ConnectionError" && attempt < maxRetries)
            TryPost(request, attempt + 1, maxRetries, logPrefix, callback);
        else if (callback)
            callback(response.body, header);
    });
}

void NetworkUtil::WebRequest_Post_Async(const std::string& url, const std::string& dataToSend, int timeoutInSec,
                                        int maxRetries, const std::string& contentType, const std::string& logPrefix,
                                        OnAnswer callback)
{
    if (maxRetries > 0)
        TryPost(MakeRequest(url, dataToSend, timeoutInSec, HTTPMethod::POST, contentType), 1, maxRetries, logPrefix,
                callback);
    else if (callback)
        MainThread::Post([callback = std::move(callback)] { callback(std::nullopt, {}); });
}

static Request FileRequest(const std::string& url)
{
    Request request = Request::Get(url);
    request.timeoutSeconds = secondsForFiles;
    return request;
}

void NetworkUtil::DownloadFile(const std::string& url, OnFile callback, const std::string& logPrefix)
{
    Send(FileRequest(url), logPrefix, [callback = std::move(callback)](const WebResponse& response) {
        if (callback) callback(BodyOf(response), GetServerETag(response.headers));
    });
}

void NetworkUtil::DownloadImage(const std::string& url, OnImage callback, const std::string& logPrefix)
{
    Send(FileRequest(url), logPrefix, [callback = std::move(callback)](const WebResponse& response) {
        if (!callback) return;
        std::string tag = GetServerETag(response.headers);
        if (!response.IsSuccess()) return callback(nullptr, tag);
        Util::GetTexture_Asynchronous(response.body, [=](const auto& texture) { callback(texture, tag); });
    });
}

static Request HeadersRequest(const std::string& url)
{
    Request request = Request::Head(url);
    request.timeoutSeconds = secondsForHeaders;
    return request;
}

void NetworkUtil::IsFileChangeOnServer(const std::string& url, const std::string& localMD5,
                                       std::function<void(bool)> callback)
{
    Send(HeadersRequest(url), "NetworkUtil.IsFileChangeOnServer()->>", [=](const WebResponse& response) {
        std::string tag = response.IsSuccess() ? GetServerETag(response.headers) : "";
        bool isChanged = !url.empty() && (tag.empty() || tag != localMD5);
        Debug::LogFormat("Is File Updated on Server, Url: {0}, Result: {1}", NameOf(url), isChanged);
        if (callback) callback(isChanged);
    });
}

void NetworkUtil::HeadRequest(const std::string& url, std::function<void(const WebHeaders&)> callback,
                              const std::string& logMsg)
{
    Send(HeadersRequest(url), logMsg, [callback = std::move(callback)](const WebResponse& response) {
        if (callback) callback(response.headers);
    });
}

std::string NetworkUtil::GetServerETag(const WebHeaders& headers)
{
    std::string tag = headers.Get("ETag");
    std::erase_if(tag, [](unsigned char c) { return c > 127 || !std::isalnum(c); });
    return tag;
}

static WebResponse Wait(const Request& request, const std::string& logPrefix)
{
    WebResponse response = Check(request.url);
    if (response.failure == WebFailure::Unfinished) response = request.SendAndWait();
    LogEnd(logPrefix, request.url, response);
    return response;
}

bool NetworkUtil::DownloadFileByWebClient(const std::string& url, const std::string& localPath, int timeOutInSeconds)
{
    Request request = MakeRequest(url, "", timeOutInSeconds, HTTPMethod::GET, "");
    request.mostBytes = mostBytesOfFile;
    Answer file = BodyOf(Wait(request, "NetworkUtil.DownloadFileByWebClient()->>"));
    return file && Util::WriteFile(localPath, *file);
}

NetworkUtil::Answer NetworkUtil::WebClientMethod(const std::string& url, const std::string& dataToSend,
                                                 HTTPMethod method, int timeoutInSec, const std::string& contentType,
                                                 const std::string& acceptType, ResponseHeader* respHeader)
{
    Request request = MakeRequest(url, dataToSend, timeoutInSec, method, contentType);
    if (method == HTTPMethod::POST) request.headers.Add("Accept", acceptType);
    WebResponse response = Wait(request, "NetworkUtil.WebClientMethod()->>");
    if (respHeader) *respHeader = ResponseHeader(response);
    return BodyOf(response);
}
