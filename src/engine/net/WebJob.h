// One running request in the form that libcurl needs, and the part of its answer that has come. Internal to this
// folder: it runs on the web thread, and is created and destroyed on the main one.
#pragma once

#include "engine/net/WebRequest.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <limits>

struct curl_slist;
struct curl_mime;

class WebJob
{
public:
    using Clock = std::chrono::steady_clock;
    static inline std::atomic<float> longestSilence = std::numeric_limits<float>::infinity();

    WebJob(const WebRequest& request, Ref<Component> owner, WebRequest::Done done);
    ~WebJob();
    WebJob(const WebJob&) = delete;
    WebJob& operator=(const WebJob&) = delete;

    const Ref<Component> owner;
    const WebRequest::Done done;
    const std::shared_ptr<WebTransfer> transfer = std::make_shared<WebTransfer>();

    /// The handle to run; null, with the response telling why, when the request may not be sent.
    void* Begin();
    void* Handle() const { return m_handle; }
    bool CanWait() const { return m_request.canWait; }
    Clock::time_point StallsAt() const;
    void Finish(int resultOfTransfer);
    void Fail(WebFailure failure, std::string message);
    WebResponse& Response() { return m_response; }

private:
    struct Hooks;
    void SetLimits();
    bool SetHeaders();
    void SetBody();
    void CountMovedBytes(int64_t bytes);
    float LongestSilence() const;
    bool ReceiveHeader(std::string_view line);
    bool ReceiveBody(std::string_view bytes);
    bool WriteToFile(std::string_view bytes);
    void FinishFile();
    void DropFile();

    const WebRequest m_request;
    WebResponse m_response;
    void* m_handle = nullptr;
    curl_slist* m_headerLines = nullptr;
    curl_mime* m_parts = nullptr;
    std::string m_form;
    std::string m_errorText;
    std::string m_statusLine;
    std::FILE* m_file = nullptr;
    std::string m_filePath; // path of the temporary file
    size_t m_headerBytes = 0;
    int64_t m_movedBytes = 0;
    Clock::time_point m_begun, m_lastMoved; // m_lastMoved is when the request last kept up its minimum speed
};
