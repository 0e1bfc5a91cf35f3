/*
 * Builds requests as plain values and hands them over: Send wraps a copy in a job for the web
 * thread, while SendAndWait runs a job on the calling thread and takes no slot.
 */
#include "engine/net/WebRequest.h"

#include "engine/net/WebJob.h"
#include "engine/net/WebThread.h"
#include "engine/scene/Component.h"

#include <curl/curl.h>

WebRequest WebRequest::Get(std::string url) { return {.url = std::move(url)}; }
WebRequest WebRequest::Head(std::string url) { return {.url = std::move(url), .method = Method::Head}; }

WebRequest WebRequest::Post(std::string url, std::string body, std::string contentType)
{
    return {.url = std::move(url),
            .method = Method::Post,
            .headers = {{"Content-Type", std::move(contentType)}},
            .body = std::move(body)};
}

WebRequest WebRequest::PostForm(std::string url, std::vector<WebField> fields)
{
    return {.url = std::move(url), .method = Method::Post, .fields = std::move(fields)};
}

WebRequest WebRequest::Download(std::string url, std::string path)
{
    // The job's minimum speed takes the place of a limit on the total time. The file may have up
    // to 1 GiB.
    return {.url = std::move(url), .downloadPath = std::move(path), .timeoutSeconds = 0.0f, .mostBytes = 1 << 30};
}

std::shared_ptr<WebTransfer> WebRequest::Send(Ref<Component> owner, Done done) const
{
    return WebThread::Get().Send(std::make_shared<WebJob>(*this, owner, std::move(done)));
}

WebResponse WebRequest::SendAndWait() const
{
    WebJob job(*this, {}, {});
    // Without a handle, the response already holds the reason.
    if (void* handle = job.Begin()) job.Finish(curl_easy_perform(handle));
    return std::move(job.Response());
}

void WebRequest::SetMostAtOnce(int count) { WebThread::Get().SetMostAtOnce(count); }
// Jobs read this anew at each check, so it also holds for running requests.
void WebRequest::SetLongestSilence(float seconds) { WebJob::longestSilence = seconds; }
void WebRequest::End() { WebThread::Get().End(); }
