/*
 * Carries one web request from its description to a finished response, using a libcurl easy
 * handle. Begin sets up the handle, which the caller then runs; meanwhile libcurl passes headers,
 * body and progress through Hooks to the job, which fills the response or a temporary file. Finish
 * comes after the transfer and turns libcurl's result and the status into success or a failure.
 * Fail may end the request earlier, and Finish keeps the failure that it has set.
 */
#include "engine/net/WebJob.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstring>
#include <curl/curl.h>
#include <filesystem>

/// Functions that the library calls while the transfer runs.
struct WebJob::Hooks
{
    static size_t Header(char* text, size_t one, size_t size, void* job)
    {
        // Any count other than size makes libcurl end the transfer with an error.
        return static_cast<WebJob*>(job)->ReceiveHeader({text, size}) ? size : 0;
    }
    static size_t Body(char* bytes, size_t one, size_t size, void* job)
    {
        return static_cast<WebJob*>(job)->ReceiveBody({bytes, size}) ? size : CURL_WRITEFUNC_ERROR;
    }
    static int Progress(void* job, curl_off_t total, curl_off_t received, curl_off_t toSend, curl_off_t sent)
    {
        auto& self = *static_cast<WebJob*>(job);
        // Sent bytes count as well, so a long upload doesn't pass for a stall.
        self.CountMovedBytes(received + sent);
        self.transfer->m_totalBytes = total;
        return 0;
    }
};

// The error text gets its full size here, since libcurl writes into it directly. It starts with
// zeros, so Finish can tell whether anything was written.
WebJob::WebJob(const WebRequest& request, Ref<Component> owner, WebRequest::Done done)
    : owner(owner), done(std::move(done)), m_request(request), m_errorText(CURL_ERROR_SIZE, '\0')
{}

WebJob::~WebJob()
{
    // The handle goes first, since it still refers to the header lines and parts. Each of these
    // calls accepts null, as in a job that never began.
    curl_easy_cleanup(m_handle);
    curl_slist_free_all(m_headerLines);
    curl_mime_free(m_parts);
    DropFile();
}

static bool HasLineBreak(std::string_view text) { return text.find_first_of("\r\n") != std::string_view::npos; }

/// Escapes blanks and letters beyond ASCII, which are common in addresses put together from data.
static std::string EscapeAddress(const std::string& url)
{
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (char c : url) {
        auto byte = static_cast<unsigned char>(c);
        // A percent sign passes unchanged, so parts that are already escaped stay as they are. A
        // blank, 0x20, becomes %20, and the byte 0xC3 becomes %C3.
        if (byte > ' ' && byte < 0x7F)
            escaped += c;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

void* WebJob::Begin()
{
    // The clocks start here rather than in the constructor, so waiting for a slot counts neither
    // as stalling nor towards the response's seconds.
    m_begun = m_lastMoved = Clock::now();
    if (m_request.url.empty()) {
        Fail(WebFailure::BadRequest, "there is no address to ask");
        return nullptr;
    }
    m_handle = curl_easy_init();
    curl_easy_setopt(m_handle, CURLOPT_URL, EscapeAddress(m_request.url).c_str());
    SetLimits();
    if (!SetHeaders()) {
        Fail(WebFailure::BadRequest, "a header line holds a line break");
        return nullptr;
    }
    if (m_request.method == WebRequest::Method::Head) curl_easy_setopt(m_handle, CURLOPT_NOBODY, 1L);
    if (m_request.method == WebRequest::Method::Post) SetBody();
    curl_easy_setopt(m_handle, CURLOPT_HEADERFUNCTION, Hooks::Header);
    curl_easy_setopt(m_handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(m_handle, CURLOPT_WRITEFUNCTION, Hooks::Body);
    curl_easy_setopt(m_handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(m_handle, CURLOPT_XFERINFOFUNCTION, Hooks::Progress);
    curl_easy_setopt(m_handle, CURLOPT_XFERINFODATA, this);
    curl_easy_setopt(m_handle, CURLOPT_NOPROGRESS, 0L);
    return m_handle;
}

void WebJob::SetLimits()
{
    curl_easy_setopt(m_handle, CURLOPT_ERRORBUFFER, m_errorText.data());
    curl_easy_setopt(m_handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // redirects must stay encrypted, too
    bool isSecure = Text::EqualsIgnoringCase(m_request.url.substr(0, 6), "https:");
    curl_easy_setopt(m_handle, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    curl_easy_setopt(m_handle, CURLOPT_FOLLOWLOCATION, m_request.followsRedirects ? 1L : 0L);
    curl_easy_setopt(m_handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(m_handle, CURLOPT_MAXFILESIZE_LARGE, curl_off_t{m_request.mostBytes});
    // 60 seconds become 60000; with 0, libcurl sets no limit on the total time.
    curl_easy_setopt(m_handle, CURLOPT_TIMEOUT_MS, static_cast<long>(m_request.timeoutSeconds * 1000.0f));
    // an hour, which is never reached, since the stall time-out covers connecting, too
    curl_easy_setopt(m_handle, CURLOPT_CONNECTTIMEOUT_MS, 3'600'000L);
    curl_easy_setopt(m_handle, CURLOPT_NOSIGNAL, 1L);
    // With this, a name look-up that hangs delays neither other requests nor the end of the game.
    curl_easy_setopt(m_handle, CURLOPT_QUICK_EXIT, 1L);
    const std::optional<WebAddress> address = WebAddress::Parse(m_request.url);
    // no proxy, since it couldn't reach this machine
    if (address && address->IsThisMachine()) curl_easy_setopt(m_handle, CURLOPT_PROXY, "");
    if (!m_request.trustedFile.empty()) curl_easy_setopt(m_handle, CURLOPT_CAINFO, m_request.trustedFile.c_str());
}

bool WebJob::SetHeaders()
{
    auto add = [&](const std::string& line) { m_headerLines = curl_slist_append(m_headerLines, line.c_str()); };
    add("Expect:"); // without this, a long body waits a second for a go-ahead that many servers never send
    for (const auto& [name, value] : m_request.headers.All()) {
        // A line break would end the header early and let the rest of the value pass as further
        // header lines.
        if (HasLineBreak(name) || HasLineBreak(value)) return false;
        // libcurl takes a name with nothing but a colon as an order to leave that header out; the
        // semicolon makes it send the header with an empty value.
        add(value.empty() ? name + ";" : name + ": " + value);
    }
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, m_headerLines);
    return true;
}

void WebJob::SetBody()
{
    const auto& fields = m_request.fields;
    // One field with a file name is enough to send the whole form in parts, since the escaped form
    // has no place for file names.
    if (m_request.isInParts || std::any_of(fields.begin(), fields.end(), [](auto& f) { return !f.fileName.empty(); })) {
        m_parts = curl_mime_init(m_handle);
        for (const WebField& field : fields) {
            curl_mimepart* part = curl_mime_addpart(m_parts);
            curl_mime_name(part, field.name.c_str());
            curl_mime_data(part, field.value.data(), field.value.size());
            if (!field.fileName.empty()) curl_mime_filename(part, field.fileName.c_str());
            if (!field.contentType.empty()) curl_mime_type(part, field.contentType.c_str());
        }
        curl_easy_setopt(m_handle, CURLOPT_MIMEPOST, m_parts);
        return;
    }
    auto escaped = [&](const std::string& text) {
        char* made = curl_easy_escape(m_handle, text.data(), static_cast<int>(text.size()));
        std::string result(made ? made : "");
        curl_free(made);
        return result;
    };
    for (const WebField& field : fields) {
        // The fields a = 1 and b = x y become a=1&b=x%20y.
        if (!m_form.empty()) m_form += '&';
        m_form += escaped(field.name) + "=" + escaped(field.value);
    }
    const std::string& body = fields.empty() ? m_request.body : m_form;
    curl_easy_setopt(m_handle, CURLOPT_POST, 1L);
    // With the size given, libcurl doesn't look for a closing zero, so the body may contain zero
    // bytes. It doesn't copy the body, so the form has to live in a member until the transfer is
    // over.
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDS, body.c_str());
}

float WebJob::LongestSilence() const
{
    float longest = longestSilence;
    // With 20 seconds in the request and 5 for all requests, 5 counts; 0 in the request leaves
    // only the common limit, which may be infinite.
    return m_request.stallSeconds > 0.0f ? std::min(longest, m_request.stallSeconds) : longest;
}

/// Notes that bytes have moved. A request without a limit on its total time must keep up a minimum speed, or a server
/// that sends a byte now and then would never end it.
void WebJob::CountMovedBytes(int64_t bytes)
{
    constexpr float slowestBytesPerSecond = 1000.0f;
    // With a limit on the total time, a single byte is enough. Otherwise, with 20 seconds of
    // allowed silence, 20000 bytes must have moved before the clock starts anew.
    float least = m_request.timeoutSeconds > 0.0f ? 1.0f : slowestBytesPerSecond * LongestSilence();
    if (static_cast<float>(bytes - m_movedBytes) < least) return;
    m_movedBytes = bytes;
    m_lastMoved = Clock::now();
}

bool WebJob::ReceiveHeader(std::string_view line)
{
    constexpr size_t mostHeaderBytes = 1 << 18;
    // Without a total limit, only the first header line restarts the clock here, so a server can't
    // hold the request open by sending headers slowly.
    if (m_headerBytes == 0 || m_request.timeoutSeconds > 0.0f) m_lastMoved = Clock::now();
    // The count runs on over redirects, so the 262144 bytes hold for the headers of all answers
    // together.
    m_headerBytes += line.size();
    if (m_headerBytes > mostHeaderBytes) {
        Fail(WebFailure::TooLarge, "the answer's header never ends");
        return false;
    }
    while (!line.empty() && (line.back() == '\n' || line.back() == '\r')) line.remove_suffix(1);
    if (line.starts_with("HTTP/")) { // a new answer begins, for example after a redirect
        m_statusLine = line;
        m_response.headers = {};
        return true;
    }
    size_t colon = line.find(':');
    if (colon == std::string_view::npos) return true;
    std::string_view value = line.substr(colon + 1);
    // A value of blanks only gives npos, which the minimum turns into the whole length, so the
    // value becomes empty.
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    m_response.headers.Add(std::string(line.substr(0, colon)), std::string(value));
    return true;
}

bool WebJob::ReceiveBody(std::string_view bytes)
{
    long status = 0;
    curl_easy_getinfo(m_handle, CURLINFO_RESPONSE_CODE, &status);
    // Pages that come with an error status go into the response's body and never touch the file.
    bool isForFile = !m_request.downloadPath.empty() && status / 100 == 2;
    transfer->m_receivedBytes += static_cast<int64_t>(bytes.size());
    // An answer may come without telling its size, so the bytes are counted here, too.
    if (transfer->m_receivedBytes > m_request.mostBytes) {
        Fail(WebFailure::TooLarge, "the answer is longer than " + std::to_string(m_request.mostBytes) + " bytes");
        return false;
    }
    if (isForFile) return WriteToFile(bytes);
    m_response.body += bytes;
    return true;
}

bool WebJob::WriteToFile(std::string_view bytes)
{
    namespace fs = std::filesystem;
    // The file is opened with the first bytes, so a refused request creates none.
    if (!m_file) {
        std::error_code ignored; // if the folder can't be created, opening the file in it fails
        fs::create_directories(fs::path(m_request.downloadPath).parent_path(), ignored);
        m_filePath = Files::TemporaryFor(m_request.downloadPath);
        m_file = std::fopen(m_filePath.c_str(), "wb");
    }
    if (m_file && std::fwrite(bytes.data(), 1, bytes.size(), m_file) == bytes.size()) return true;
    Fail(WebFailure::NotWritten, m_filePath + ": " + std::strerror(errno));
    return false;
}

void WebJob::FinishFile()
{
    if (!m_file && !WriteToFile({})) return; // an empty answer makes an empty file
    // Buffered bytes may be written only now, so closing can fail just like writing. The exchange
    // clears m_file, so DropFile won't close it again.
    bool isWhole = std::fclose(std::exchange(m_file, nullptr)) == 0;
    if (isWhole && Files::MoveIntoPlace(m_filePath, m_request.downloadPath)) {
        m_filePath.clear();
        return;
    }
    Fail(WebFailure::NotWritten, m_request.downloadPath + ": " + std::strerror(errno));
}

void WebJob::DropFile()
{
    if (m_file) std::fclose(std::exchange(m_file, nullptr));
    if (!m_filePath.empty()) std::remove(m_filePath.c_str());
    m_filePath.clear();
}

WebJob::Clock::time_point WebJob::StallsAt() const
{
    float seconds = LongestSilence();
    if (std::isinf(seconds)) return Clock::time_point::max();
    return m_lastMoved + std::chrono::milliseconds(static_cast<int64_t>(seconds * 1000.0f));
}

static WebFailure FailureOf(CURLcode result)
{
    switch (result) {
    case CURLE_OK:
        return WebFailure::None;
    case CURLE_UNSUPPORTED_PROTOCOL:
    case CURLE_URL_MALFORMAT:
    case CURLE_TOO_MANY_REDIRECTS:
        return WebFailure::BadRequest;
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
        return WebFailure::NoConnection;
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_SSL_CACERT_BADFILE:
        return WebFailure::NotSecure;
    case CURLE_OPERATION_TIMEDOUT:
        return WebFailure::TimedOut;
    case CURLE_FILESIZE_EXCEEDED:
        return WebFailure::TooLarge;
    default:
        return WebFailure::Broken;
    }
}

void WebJob::Finish(int resultOfTransfer)
{
    auto result = static_cast<CURLcode>(resultOfTransfer);
    long status = 0;
    curl_easy_getinfo(m_handle, CURLINFO_RESPONSE_CODE, &status);
    m_response.status = static_cast<int>(status);
    char* url = nullptr;
    curl_easy_getinfo(m_handle, CURLINFO_EFFECTIVE_URL, &url);
    m_response.url = url ? url : "";
    m_response.seconds = std::chrono::duration<double>(Clock::now() - m_begun).count();

    bool isAnswer = status / 100 == 2 || status == 304; // other statuses carry no usable answer
    // This comes before the check of the failure, so that a file that can't be put in place counts
    // as NotWritten rather than as success.
    if (result == CURLE_OK && status / 100 == 2 && !m_request.downloadPath.empty()) FinishFile();
    if (m_response.failure != WebFailure::Unfinished) return; // one of our own limits has ended the request
    if (result != CURLE_OK)
        Fail(FailureOf(result), m_errorText[0] ? m_errorText.c_str() : curl_easy_strerror(result));
    else if (!isAnswer)
        Fail(WebFailure::Refused, m_statusLine);
    else
        m_response.failure = WebFailure::None;
}

// Each failure also discards the partial download, so the path that the request names never gets
// half an answer.
void WebJob::Fail(WebFailure failure, std::string message)
{
    m_response.failure = failure;
    m_response.message = std::move(message);
    DropFile();
}
