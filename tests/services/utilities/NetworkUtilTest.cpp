#include "services/utilities/NetworkUtil.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/render/Texture.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <gmock/gmock.h>
#include <thread>

using testing::HasSubstr;
using testing::Not;
using testing::Optional;

namespace {

/// The answer, and how often it arrived.
struct Reply
{
    int calls = 0;
    NetworkUtil::Answer text;
    ResponseHeader header;

    // The callback holds a pointer to this Reply, which therefore has to outlive the request. Use
    // a new Reply for each request, since Wait expects the count to start at 0.
    NetworkUtil::OnAnswer Take()
    {
        return [this](const NetworkUtil::Answer& answer, const ResponseHeader& told) {
            ++calls;
            text = answer;
            header = told;
        };
    }
    void Wait()
    {
        EXPECT_EQ(calls, 0) << "never from within the call";
        EXPECT_TRUE(RunFramesUntil([&] { return calls > 0; }));
        // Checking goes on until the counter reaches 4, so that a second, mistaken call would
        // still be noticed.
        RunFramesUntil([frames = 0]() mutable { return ++frames > 3; });
        EXPECT_EQ(calls, 1);
    }
};

}

TEST(NetworkUtil, AsksAndAnswersOnceWhateverHappens)
{
    StandInServer server;
    // The echo shows where the parameters ended up. POST sends "?x=1" as the body, and the empty
    // query leaves two blanks in a row; GET sends x=1 as the query, and the empty body leaves a
    // blank at the end.
    server.On("/echo", [](const StandInRequest& request) {
        return StandInReply{.body = request.method + " " + request.query + " " + request.body,
                            .headers = {{"date", "Mon, 01 Jan 2024 00:00:00 GMT"}}};
    });
    server.On("/empty", {.status = 204});
    server.On("/down", {.status = 500, .body = "sorry"});
    server.On("/mute", {.delaySeconds = 60.0});
    server.On("/file", StandInReply::Redirect("file:///etc/hostname"));
    struct Case
    {
        std::string url;
        HTTPMethod method;
        NetworkUtil::Answer text;
        int status;
        bool isError;
    };
    using enum HTTPMethod;
    // An empty text and no text differ: 204 gives an empty answer, while failures give none.
    // Status 0 stands for no answer at all, as with the mute server or an address that isn't
    // requested. The redirect to a local file isn't followed, so its own 302 is reported.
    for (const Case& it :
         {Case{server.Url("/echo"), POST, "POST  ?x=1", 200, false},
          Case{server.Url("/echo"), GET, "GET x=1 ", 200, false}, Case{server.Url("/empty"), POST, "", 204, false},
          Case{server.Url("/down"), POST, std::nullopt, 500, true},
          Case{server.Url("/mute"), POST, std::nullopt, 0, true},
          Case{server.Url("/file"), GET, std::nullopt, 302, true},
          Case{"file:///etc/hostname", POST, std::nullopt, 0, true}, Case{"", GET, std::nullopt, 0, true}}) {
        Reply reply;
        NetworkUtil::WebRequest(it.url, "?x=1", 1, reply.Take(), it.method);
        reply.Wait();
        EXPECT_EQ(reply.text, it.text) << it.url;
        EXPECT_EQ(reply.header.statusCode, it.status) << it.url;
        // Status 204 is neither a success nor an error here, so the two can't be derived from each
        // other.
        EXPECT_EQ(reply.header.IsSuccess(), it.status == 200);
        EXPECT_EQ(reply.header.IsError(), it.isError) << it.url;
        if (it.status == 200) EXPECT_EQ(reply.header.Date(), "Mon, 01 Jan 2024 00:00:00 GMT");
    }
}

TEST(NetworkUtil, TriesAgainOnlyWhileNobodyAnswers)
{
    StandInServer server;
    server.On("/down", {.status = 500, .body = "sorry"});
    server.On("/mute", {.body = "never", .breaksOffAfter = 0});
    struct Case
    {
        std::string path;
        int tries, asked;
        NetworkUtil::Answer text;
    };
    // An answer ends the tries even if it is a 500, and its body is handed over, unlike in
    // WebRequest. A connection that breaks off uses up all three tries and gives an empty text.
    // With no tries nothing is sent, but the callback still comes, without a text.
    for (const Case& it : {Case{"/down", 3, 1, "sorry"}, Case{"/mute", 3, 3, ""}, Case{"/down", 0, 0, std::nullopt}}) {
        // The first and third rows share a path and a server, so the requests made earlier have to
        // be subtracted.
        size_t before = server.Requests(it.path).size();
        Reply reply;
        NetworkUtil::WebRequest_Post_Async(server.Url(it.path), "{}", 1, it.tries, NetworkUtil::CONTENT_JSON, "",
                                           reply.Take());
        reply.Wait();
        EXPECT_EQ(reply.text, it.text);
        EXPECT_EQ(server.Requests(it.path).size() - before, static_cast<size_t>(it.asked));
    }
}

TEST(NetworkUtil, TellsByItsTagWhetherAFileChanged)
{
    StandInServer server;
    server.On("/tagged", {.body = "text", .headers = {{"ETag", "\"0cc1\""}}});
    server.On("/plain", {.body = "text"});
    // The quotes around the server's tag don't count, but upper and lower case do. Without a tag
    // to compare, or without the file, the answer is that it changed.
    for (auto [path, tag, isChanged] : {std::tuple{"/tagged", "0cc1", false},
                                        {"/tagged", "0CC1", true},
                                        {"/plain", "0cc1", true},
                                        {"/none", "0cc1", true}}) {
        std::optional<bool> answer;
        NetworkUtil::IsFileChangeOnServer(server.Url(path), tag, [&](bool changed) { answer = changed; });
        ASSERT_TRUE(RunFramesUntil([&] { return answer.has_value(); }));
        EXPECT_EQ(*answer, isChanged) << path << " " << tag;
    }
    std::optional<std::string> tag;
    NetworkUtil::DownloadFile(server.Url("/tagged"), [&](const NetworkUtil::Answer& text, const std::string& eTag) {
        EXPECT_THAT(text, Optional(std::string("text")));
        tag = eTag;
    });
    ASSERT_TRUE(RunFramesUntil([&] { return tag.has_value(); }));
    EXPECT_EQ(*tag, "0cc1");
}

TEST(NetworkUtil, WaitsOnAnotherThreadAndKeepsAFileThatCantBeReplaced)
{
    StandInServer server;
    server.On("/file", {.body = "new"});
    server.On("/empty", {.body = ""});
    TemporaryFolder folder;
    // The folder "deep" doesn't exist yet, so the download has to create it.
    std::string path = folder / "deep/file.txt";
    std::thread([&] {
        EXPECT_TRUE(NetworkUtil::DownloadFileByWebClient(server.Url("/file"), path, 5));
        // An empty body and a path the server doesn't know both fail, and neither may touch the
        // file written before.
        for (const char* bad : {"/empty", "/none"})
            EXPECT_FALSE(NetworkUtil::DownloadFileByWebClient(server.Url(bad), path, 5));
        ResponseHeader header;
        EXPECT_THAT(
            NetworkUtil::WebClientMethod(server.Url("/file"), "{}", HTTPMethod::POST, 5, "text/odd", "a/b", &header),
            Optional(std::string("new")));
        EXPECT_TRUE(header.IsSuccess());
    }).join();
    EXPECT_EQ(Files::Read(path).ValueOr(""), "new");
    // The last request is the one made through WebClientMethod, the call that was given "a/b".
    EXPECT_EQ(server.Requests("/file").back().headers.Get("Accept"), "a/b");
}

TEST(NetworkUtil, LogsNoSecret)
{
    testing::internal::CaptureStderr();
    StandInServer server;
    server.On("/login", {.status = 403, .body = "S3CRET"});
    Reply reply;
    // The secret stands in the address, the body sent and the server's reply, the three places a
    // log line might quote. What remains is the host, the path and the length: S3CRET has 6 bytes.
    std::string url = server.Url("/login?token=S3CRET");
    NetworkUtil::WebRequest_Post_Async(url, "S3CRET", 1, 1, NetworkUtil::CONTENT_JSON, "Login->>", reply.Take());
    reply.Wait();
    std::string log = testing::internal::GetCapturedStderr();
    EXPECT_THAT(log, HasSubstr("Login->>Url: 127.0.0.1/login, 6 bytes"));
    EXPECT_THAT(log, Not(HasSubstr("S3CRET")));
}
