/*
 * Runs real requests against a StandInServer in the same process and checks what comes back. A
 * test registers replies by path, sends a WebRequest and runs engine frames until its WebTransfer
 * is done, because a transfer changes its state between frames and not in the middle of one. Ask
 * bundles these steps for tests that need just the final WebResponse; the others keep the transfer
 * to cancel it, watch its progress or await it. The limit set with SetMostAtOnce is static, so it
 * carries over from one test to the next.
 */
#include "engine/net/WebRequest.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/net/WebAddress.h"
#include "engine/scene/SceneObject.h"
#include "support/Frames.h"
#include "support/servers/Certificate.h"
#include "support/servers/StandInServer.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace fs = std::filesystem;

// If the transfer doesn't finish, the expectation fails but doesn't stop the test, so callers
// still get a response to compare.
static WebResponse Ask(const WebRequest& request)
{
    auto transfer = request.Send();
    EXPECT_TRUE(RunFramesUntil([&] { return transfer->IsDone(); }));
    return transfer->Response();
}

// Binary mode keeps every byte as it is on disk. A file that can't be opened reads as an empty
// string.
static std::string ReadAll(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

TEST(WebRequest, SendsEachKindAndReadsTheAnswer)
{
    StandInServer server;
    server.On("/echo", [](const StandInRequest& request) {
        return StandInReply{.body = request.method + "|" + request.query + "|" + request.body,
                            .headers = {{"ETag", "\"abc\""}, {"X-Type", request.headers.Get("content-TYPE")}}};
    });
    // The length is given because the text holds a zero byte: a, zero, b, CR and LF make 5.
    // Without it the string would end after the a.
    std::string binary("a\0b\r\n", 5);
    struct Case
    {
        WebRequest request;
        std::string body, type;
    };
    // The space and the two bytes of the accented letter are left raw on purpose. The server has
    // to see them as %20 and %C3%A9.
    std::string url = server.Url("/echo?q=a b\xC3\xA9");
    // The server echoes method, query and body, so one string proves all three. HEAD expects an
    // empty body but still the headers. In the form, the & and = inside a value become %26 and %3D
    // so that they can't be mistaken for separators, and an empty value still leaves "x=".
    for (const Case& it : {Case{WebRequest::Get(url), "GET|q=a%20b%C3%A9|", ""}, Case{WebRequest::Head(url), "", ""},
                           Case{WebRequest::Post(url, binary, "text/odd"), "POST|q=a%20b%C3%A9|" + binary, "text/odd"},
                           Case{WebRequest::Post(url, "", "text/odd"), "POST|q=a%20b%C3%A9|", "text/odd"},
                           Case{WebRequest::PostForm(url, {{"na me", "a&b=c"}, {"x", ""}}),
                                "POST|q=a%20b%C3%A9|na%20me=a%26b%3Dc&x=", "application/x-www-form-urlencoded"}}) {
        WebResponse response = Ask(it.request);
        EXPECT_TRUE(response.IsSuccess()) << response.message;
        EXPECT_EQ(response.status, 200);
        EXPECT_EQ(response.body, it.body);
        EXPECT_EQ(response.headers.Get("x-type"), it.type);
        EXPECT_EQ(response.headers.Get("etag"), "\"abc\"");
    }

    // A field with a file name turns the form into one sent in parts. There the binary value
    // travels unescaped, after the blank line that ends its part's headers.
    WebRequest inParts = WebRequest::PostForm(url, {{"name", "Kim"}, {"picture", binary, "me.png", "image/png"}});
    EXPECT_THAT(Ask(inParts).body, AllOf(HasSubstr("name=\"name\"\r\n\r\nKim\r\n"), HasSubstr("filename=\"me.png\""),
                                         HasSubstr("Content-Type: image/png\r\n\r\n" + binary)));
}

TEST(WebRequest, NamesEveryWayToFail)
{
    StandInServer server;
    TemporaryFolder folder;
    // 100,000 bytes, one more than the 99,999 that the TooLarge case for /long allows.
    std::string long_(100'000, 'x');
    server.On("/refused", {.status = 503, .body = "later"});
    server.On("/silent", {.body = long_, .fallsSilentAfter = 10});
    // The delay is far longer than either limit used with it, so the limit that a case sets
    // decides whether it ends as Stalled or TimedOut.
    server.On("/mute", {.delaySeconds = 60.0});
    server.On("/trickle", {.body = long_, .fallsSilentAfter = 10, .trickles = true});
    server.On("/lost", {.status = 302});
    server.On("/other-protocol", {.status = 101, .body = "x", .breaksOffAfter = 1});
    server.On("/broken", {.body = long_, .breaksOffAfter = 10});
    server.On("/long", {.body = long_});
    // 400 headers of 1000 characters make about 400 KB without any body, which shows that headers
    // count towards a limit too.
    StandInReply chatty;
    for (int i = 0; i < 400; ++i) chatty.headers.Add("X-" + std::to_string(i), std::string(1000, 'x'));
    server.On("/chatty", chatty);
    server.On("/circle", StandInReply::Redirect("/circle"));
    server.On("/to-file", StandInReply::Redirect("file:///etc/hostname"));
    // Port 0 lets the system choose a free port. The listener's life ends with the braces, so
    // nobody listens there when the NoConnection case tries it.
    uint16_t closedPort;
    {
        TcpListener listener;
        ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
        closedPort = listener.Port();
    }
    struct Case
    {
        WebFailure failure;
        WebRequest request;
        // Cases that leave the body out expect an empty one.
        std::string body = {};
    };
    // What arrived before a failure is kept: /silent and /broken still deliver their 10 bytes. The
    // trickling case sets timeoutSeconds to 0, so stallSeconds has to end it although bytes keep
    // coming. A 302 that names no target counts as Refused, while a circle or a redirect to a file
    // is a BadRequest. A line break inside a header value would start a second header, so that
    // request fails too.
    for (const Case& it : {
             Case{WebFailure::Refused, {.url = server.Url("/refused")}, "later"},
             Case{WebFailure::Refused, {.url = server.Url("/nowhere")}, "nothing here"},
             Case{WebFailure::Stalled, {.url = server.Url("/silent"), .stallSeconds = 0.5f}, "xxxxxxxxxx"},
             Case{WebFailure::Stalled, {.url = server.Url("/mute"), .stallSeconds = 0.1f}},
             Case{WebFailure::Stalled,
                  {.url = server.Url("/trickle"),
                   .downloadPath = folder / "trickle",
                   .timeoutSeconds = 0.0f,
                   .stallSeconds = 0.5f}},
             Case{WebFailure::Refused, {.url = server.Url("/lost")}},
             Case{WebFailure::Refused, {.url = server.Url("/other-protocol")}, "x"},
             Case{WebFailure::TimedOut, {.url = server.Url("/mute"), .timeoutSeconds = 0.1f}},
             Case{WebFailure::Broken, {.url = server.Url("/broken")}, "xxxxxxxxxx"},
             Case{WebFailure::TooLarge, {.url = server.Url("/long"), .mostBytes = 99'999}},
             Case{WebFailure::TooLarge, {.url = server.Url("/chatty")}},
             Case{WebFailure::BadRequest, {.url = server.Url("/circle")}},
             Case{WebFailure::BadRequest, {.url = server.Url("/to-file")}},
             Case{WebFailure::BadRequest, {.url = "file:///etc/hostname"}},
             Case{WebFailure::BadRequest, {.url = ""}},
             Case{WebFailure::BadRequest, {.url = server.Url("/long"), .headers = {{"X", "a\r\nInjected: yes"}}}},
             Case{WebFailure::NoConnection, {.url = "http://127.0.0.1:" + std::to_string(closedPort)}},
         }) {
        WebResponse response = Ask(it.request);
        // The names are compared instead of the values so that a failed check prints readable
        // text.
        EXPECT_EQ(EnumText(response.failure), EnumText(it.failure)) << it.request.url << ": " << response.message;
        EXPECT_EQ(response.body, it.body) << it.request.url;
        EXPECT_THAT(response.message, Not(IsEmpty())) << it.request.url;
    }
}

TEST(WebRequest, FollowsRedirectsAndTellsWhereTheyLed)
{
    StandInServer first, second;
    // Status 307 demands that method and body are repeated at the new address; that is why the
    // second server still receives "mail".
    first.On("/old", StandInReply::Redirect(second.Url("/new"), 307));
    second.On("/new", [](const StandInRequest& request) { return StandInReply{.body = "got " + request.body}; });
    WebResponse response = Ask(WebRequest::Post(first.Url("/old"), "mail", "text/plain"));
    EXPECT_EQ(response.body, "got mail");
    EXPECT_EQ(response.url, second.Url("/new"));
    // The headers are those of the last answer. The redirect's own Location must not be mixed in.
    EXPECT_FALSE(response.headers.Has("location"));
}

TEST(WebRequest, AsksThisMachineWithoutAProxy)
{
    StandInServer server;
    server.On("/here", [](const StandInRequest&) { return StandInReply{.body = "yes"}; });
    // a proxy that doesn't exist, which only requests to other machines use
    setenv("http_proxy", "http://127.0.0.1:1", true);
    EXPECT_EQ(Ask(WebRequest::Get(server.Url("/here"))).body, "yes");
    // This address is reserved for documentation, so it stands for another machine. The request
    // goes to the proxy on port 1, where the connection fails.
    EXPECT_EQ(Ask(WebRequest::Get("http://192.0.2.1/")).failure, WebFailure::NoConnection);
    // The variable belongs to the whole process and would reach later tests.
    unsetenv("http_proxy");
}

TEST(WebRequest, TrustsOnlyAValidCertificate)
{
    Certificate certificate("localhost");
    StandInServer server(&certificate);
    server.On("/", {.body = "safe"});
    // Nothing vouches for this certificate until trustedFile names it. The connection has to end
    // before the request is sent, so the server's list stays empty.
    EXPECT_EQ(Ask({.url = server.Url()}).failure, WebFailure::NotSecure);
    EXPECT_THAT(server.Requests(), IsEmpty());
    EXPECT_EQ(Ask({.url = server.Url(), .trustedFile = certificate.Path()}).body, "safe");
    StandInServer open;
    // Replaces the reply for "/" with a redirect from the encrypted server to one without a
    // certificate.
    server.On("/", StandInReply::Redirect(open.Url()));
    EXPECT_EQ(Ask({.url = server.Url(), .trustedFile = certificate.Path()}).failure, WebFailure::BadRequest);
    EXPECT_THAT(open.Requests(), IsEmpty()) << "what was asked in secret isn't repeated in the open";
}

TEST(WebRequest, ADownloadTakesItsPlaceOnlyOnceComplete)
{
    TemporaryFolder folder;
    // The folder "deep" doesn't exist yet; the download has to create it.
    fs::path path = fs::path(folder.Path()) / "deep" / "data.bin";
    std::string content(3'000'000, 'n');
    StandInServer server;
    server.On("/new", {.body = content});
    // Breaks off after 100,000 of 3,000,000 bytes, when part of the file has already arrived.
    server.On("/broken", {.body = content, .breaksOffAfter = 100'000});
    server.On("/unchanged", {.status = 304});
    server.On("/gone", {.status = 404, .body = "gone"});
    server.On("/empty", StandInReply{});

    EXPECT_TRUE(Ask(WebRequest::Download(server.Url("/new"), path)).IsSuccess());
    // Compared inside EXPECT_TRUE because EXPECT_EQ would print both texts of 3 MB on a failure.
    EXPECT_TRUE(ReadAll(path) == content);
    EXPECT_EQ(Ask(WebRequest::Download(server.Url("/broken"), path)).failure, WebFailure::Broken);
    EXPECT_EQ(Ask(WebRequest::Download(server.Url("/unchanged"), path)).status, 304);
    // The body of a refused download goes into the response and not into the file.
    EXPECT_EQ(Ask(WebRequest::Download(server.Url("/gone"), path)).body, "gone");
    // Neither the broken transfer nor the 304 or the 404 may have touched the file from the first
    // download.
    EXPECT_TRUE(ReadAll(path) == content);
    EXPECT_EQ(std::distance(fs::directory_iterator(path.parent_path()), {}), 1) << "temporary files are removed";
    // An empty body is still a complete download, so it replaces the old content with a file of 0
    // bytes.
    EXPECT_TRUE(Ask(WebRequest::Download(server.Url("/empty"), path)).IsSuccess());
    EXPECT_EQ(fs::file_size(path), 0u);
    // The parent of this path is a regular file, so no folder can be made there.
    EXPECT_EQ(Ask(WebRequest::Download(server.Url("/new"), path / "below a file")).failure, WebFailure::NotWritten);
}

TEST(WebRequest, ShowsProgressAndCanBeCancelled)
{
    StandInServer server;
    server.On("/", {.body = std::string(1000, 'x'), .fallsSilentAfter = 250});
    // With one turn in all, the second transfer has to queue behind the first, which stops at 250
    // of 1000 bytes and keeps its turn.
    WebRequest::SetMostAtOnce(1);
    auto transfer = WebRequest::Get(server.Url()).Send(), waiting = WebRequest::Get(server.Url()).Send();
    EXPECT_TRUE(RunFramesUntil([&] { return transfer->Progress() == 0.25f; }));
    // A transfer that is still queued can be cancelled without waiting for its turn and without
    // disturbing the running one.
    waiting->Cancel();
    EXPECT_TRUE(RunFramesUntil([&] { return waiting->IsDone(); }));
    EXPECT_FALSE(transfer->IsDone());
    transfer->Cancel();
    EXPECT_FALSE(transfer->IsDone()) << "nothing changes in the middle of a frame";
    EXPECT_TRUE(RunFramesUntil([&] { return transfer->IsDone(); }));
    EXPECT_EQ(transfer->Response().failure, WebFailure::Cancelled);
}

TEST(WebRequest, RunsNoMoreAtOnceThanItMay)
{
    StandInServer server;
    // The delay makes the requests overlap: 12 of them, three at a time, take four rounds of 0.05
    // s.
    server.On("/", {.delaySeconds = 0.05});
    WebRequest::SetMostAtOnce(3);
    std::vector<std::shared_ptr<WebTransfer>> transfers;
    for (int i = 0; i < 12; ++i) transfers.push_back(WebRequest::Get(server.Url()).Send());
    EXPECT_TRUE(RunFramesUntil([&] {
        return std::all_of(transfers.begin(), transfers.end(), [](auto& transfer) { return transfer->IsDone(); });
    }));
    EXPECT_EQ(server.Requests().size(), 12u);
    // Equality checks both directions: the limit is reached and not exceeded.
    EXPECT_EQ(server.MostAtOnce(), 3);
    WebRequest::SetMostAtOnce(16);
}

TEST(WebRequest, LeavesHalfOfTheTurnsToThoseThatCannotWait)
{
    StandInServer server;
    server.On("/file", {.delaySeconds = 0.1});
    server.On("/price", {.body = "3"});
    // Half of 4 leaves two turns for requests that can wait. The six files therefore need three
    // rounds of 0.1 s, and the price finds a free turn at once.
    WebRequest::SetMostAtOnce(4);
    std::vector<std::shared_ptr<WebTransfer>> files;
    for (int i = 0; i < 6; ++i) {
        WebRequest request = WebRequest::Get(server.Url("/file"));
        request.canWait = true;
        files.push_back(request.Send());
    }
    auto price = WebRequest::Get(server.Url("/price")).Send();
    EXPECT_TRUE(RunFramesUntil([&] { return price->IsDone(); }));
    // The last file belongs to the third round, so the price, though sent after it, is done first.
    EXPECT_FALSE(files.back()->IsDone());
    EXPECT_TRUE(RunFramesUntil(
        [&] { return std::all_of(files.begin(), files.end(), [](auto& file) { return file->IsDone(); }); }));
    // Two files and the price make three. A fourth would mean that files took more than their
    // half.
    EXPECT_LE(server.MostAtOnce(), 3);
    WebRequest::SetMostAtOnce(16);
}

TEST(WebRequest, CallsItsOwnerOrIsAwaited)
{
    struct Asker : Component
    {
        std::vector<std::string> heard;
        void Ask(const std::string& url)
        {
            // The callback captures this, so the owner is passed along: once it is destroyed, the
            // callback must not run.
            WebRequest::Get(url).Send(this, [this](const WebResponse& response) { heard.push_back(response.body); });
        }
        // The address is taken by value because the routine continues in later frames, when the
        // caller's temporary string is gone.
        Routine AskAndWait(std::string url)
        {
            auto first = WebRequest::Get(url).Send();
            co_await first->Finished();
            heard.push_back("awaited " + first->Response().body);
        }
    };
    StandInServer server;
    server.On("/", {.body = "hello"});
    Ref<Asker> asker = SceneObject::Create("Asker").Add<Asker>(), gone = SceneObject::Create("Gone").Add<Asker>();
    gone->Ask(server.Url());
    // Destroyed before any frame has run, so the answer arrives after its owner is gone.
    gone->Object().DestroyNow();
    asker->Ask(server.Url());
    EXPECT_TRUE(RunFramesUntil([&] { return !asker->heard.empty(); }));
    asker->StartRoutine(asker->AskAndWait(server.Url()));
    EXPECT_TRUE(RunFramesUntil([&] { return asker->heard.size() == 2; }));
    EXPECT_THAT(asker->heard, ElementsAre("hello", "awaited hello"));
}

TEST(WebAddress, TakesWhateverStandsInAQuery)
{
    // The address already has a query, so the new fields follow with & and not with a second
    // question mark. Escapes may be written %3D or %3d, so the result is compared in lower case.
    EXPECT_EQ(
        Text::ToLower(WebAddress::WithQuery("https://example.com/help?lang=de", {{"name", "Jo & Co=1"}, {"id", "#7"}})),
        "https://example.com/help?lang=de&name=jo+%26+co%3d1&id=%237");
}
