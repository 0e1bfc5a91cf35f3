#include "server/WebFront.h"

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/net/TcpConnection.h"
#include "engine/net/WebRequest.h"
#include "server/Limits.h"
#include "server/WorkTime.h"
#include "services/logging/Complaints.h"

#include <atomic>
#include <gmock/gmock.h>
#include <latch>

static constexpr size_t places = 500; // most connections in tests that take all of them

static std::shared_ptr<TcpConnection> LineTo(const WebFront& front)
{
    auto line = TcpConnection::Connect("127.0.0.1", front.Port());
    while (line->CurrentPhase() < TcpConnection::Phase::Open) line->Wait(10);
    return line;
}

/// Reads until the server has closed the connection, or until nothing has come for a while.
static std::string AnswerTo(const WebFront& front, const std::string& sent)
{
    const auto line = LineTo(front);
    std::string heard;
    for (size_t at = 0; at < sent.size() && !line->IsClosed(); at += 1 << 16)
        while (!line->Send(std::string_view(sent).substr(at, 1 << 16)) && !line->IsClosed()) line->Drain(10);
    while (line->Wait(300)) {
        const std::string bytes = line->Receive();
        if (bytes.empty()) break;
        heard += bytes;
    }
    return heard;
}

TEST(WebFront, HandsOverWhatWasAskedAsItWas)
{
    HttpRequest asked;
    WebFront front;
    ASSERT_TRUE(front.Open());
    EXPECT_FALSE(WebFront().Open(front.Port())) << "two servers would share what comes";
    front.Begin([&](const HttpRequest& request) {
        asked = request;
        return HttpReply{.status = 201, .body = "done", .headers = {{"X-Note", "here"}}};
    });
    const std::string save(2 << 20, '%'); // far larger than most forms
    WebRequest request = WebRequest::PostForm(front.Url("/v1/J%C3%BCrgen%2F1?a=b%26c"), {{"save", save}});
    request.headers.Add("Device-Key", "his");
    const WebResponse response = request.SendAndWait();
    EXPECT_EQ(response.status, 201);
    EXPECT_EQ(response.body, "done");
    EXPECT_EQ(response.headers.Get("X-Note"), "here");
    EXPECT_EQ(asked.path, "/v1/J%C3%BCrgen%2F1");
    EXPECT_EQ(asked.headers.Get("device-key"), "his");
    const std::vector<HttpRequest::Field> fields{{"a", "b&c"}, {"save", save}};
    EXPECT_EQ(asked.Fields(), fields);
    WebRequest relayed = WebRequest::Get(front.Url());
    relayed.headers.Add("Host", "localhost:9");
    (void)relayed.SendAndWait();
    EXPECT_EQ(asked.headers.Get("Host"), "localhost:" + std::to_string(front.Port())) << "whatever others are called";

    EXPECT_EQ(WebRequest::Post(front.Url(), std::string(40 << 20, 'x'), "text/plain").SendAndWait().status, 413);
    EXPECT_EQ(WebRequest::Get(front.Url("/next")).SendAndWait().body, "done") << "it goes on after that";
}

TEST(WebFront, CountsWhateverComesInHoweverItIsSent)
{
    WebFront front("play.example");
    ASSERT_TRUE(front.Open());
    int asked = 0;
    front.Begin([&](const HttpRequest& request) {
        ++asked;
        return HttpReply{.body = request.path + request.body, .headers = {{"X-Sent", "a\r\nSet-Cookie: b"}}};
    });
    const std::string host = "Host: play.example\r\n",
                      packed = host + "Content-Encoding: gzip\r\nContent-Length: 1\r\n";
    const std::pair<std::string, const char*> refused[] = {
        {"POST / HTTP/1.1\r\n" + host + "Transfer-Encoding: chunked\r\n\r\n", " 411 "},
        {"POST / HTTP/1.1\r\n" + packed + "\r\nx", " 415 "},
        {"POST / HTTP/1.1\r\n" + host + "Content-Length: -1\r\n\r\n", " 400 "},
        {"POST / HTTP/1.1\r\n" + host + "Content-Length: 1\r\nContent-Length: 9\r\n\r\nx", " 400 "},
        {"GET /" + std::string(2 * Servers::Limits::head, 'a'), " 431 "},
        {"GET / HTTP/1.1\r\nHost: elsewhere.example\r\n\r\n", " 403 "},
        {"GET / HTTP/1.1\r\nHost: play.example:1@elsewhere.example\r\n\r\n", " 403 "},
        // refused: another server on a player's machine has forwarded this request
        {"GET / HTTP/1.1\r\nHost: 127.0.0.1:1\r\n\r\n", " 403 "},
        {"POST / HTTP/1.1\r\n" + host + "Origin: http://elsewhere.example\r\nContent-Length: 0\r\n\r\n", " 403 "},
        {"nonsense\r\n\r\n", " 400 "}};
    for (const auto& [request, status] : refused)
        EXPECT_THAT(AnswerTo(front, request), testing::StartsWith("HTTP/1.1" + std::string(status)));
    EXPECT_EQ(asked, 0);

    const std::string ranges = "GET /a HTTP/1.1\r\nHost: PLAY.example\r\nRange: bytes=0-,0-,0-\r\n\r\n";
    const std::string two =
        ranges + "POST /b HTTP/1.1\r\n" + host + "Content-Length: 2\r\n\r\nxyHEAD /c HTTP/1.0\r\n\r\n";
    const std::string heard = AnswerTo(front, two);
    EXPECT_THAT(heard,
                testing::ContainsRegex("Length: 2\r\n\r\n/aHTTP/1.1 200(.|\r|\n)*Length: 4\r\n\r\n/bxyHTTP/1.1 200"));
    EXPECT_THAT(heard, testing::EndsWith("Content-Length: 2\r\n\r\n"));
    EXPECT_THAT(heard, testing::Not(testing::HasSubstr("Set-Cookie")));
}

/// The server must read a request's header only once, not again for each byte of the body. Otherwise, a long header
/// would cost much time.
TEST(WebFront, ReadsAHeaderOnlyOnce)
{
    constexpr int pieces = 50;
    // how often the server has asked how much work the sender has caused lately: once for each header, and once before
    // the answer
    std::atomic<int> lookedAt = 0;
    WebFront front;
    ASSERT_TRUE(front.Open());
    front.Begin([](const HttpRequest& request) { return HttpReply{.body = request.body}; },
                [&](const HttpRequest&) { return ++lookedAt, Servers::Budgets::Recent(); });
    const auto slow = LineTo(front);
    EXPECT_TRUE(slow->Send("POST / HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 50\r\n\r\n"));
    EXPECT_TRUE(slow->Wait(5000));
    EXPECT_EQ(slow->Receive(), "HTTP/1.1 100 Continue\r\n\r\n");
    for (int i = 0; i < pieces; ++i) {
        EXPECT_TRUE(slow->Send("x") && slow->Drain(1000));
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // the request's pieces should arrive one by one
    }
    EXPECT_TRUE(slow->Wait(5000));
    EXPECT_THAT(slow->Receive(), testing::EndsWith("\r\n\r\n" + std::string(pieces, 'x')));
    EXPECT_LT(lookedAt, 5);
}

TEST(WebFront, KeepsNobodyWaitingForASlowClient)
{
    WebFront front({}, places);
    ASSERT_TRUE(front.Open());
    front.Begin([](const HttpRequest&) { return HttpReply{.body = "done"}; });
    const auto player = LineTo(front);
    const auto asksAgain = [&] {
        return player->Send("GET / HTTP/1.1\r\n\r\n") && player->Wait(5000) && player->Receive().ends_with("done");
    };
    EXPECT_TRUE(asksAgain());
    std::vector<std::shared_ptr<TcpConnection>> slow;
    for (size_t i = 0; i < places / 2; ++i) {
        slow.push_back(LineTo(front));
        EXPECT_TRUE(slow.back()->Send("POST /inbox HTTP/1.1\r\nContent-Length: 1000\r\n\r\na"));
    }
    for (size_t i = 0; i < places; ++i) {
        const auto silent = LineTo(front);
        if (i % 100 != 0) continue;
        const auto begin = std::chrono::steady_clock::now();
        EXPECT_EQ(WebRequest::Get(front.Url()).SendAndWait().body, "done");
        EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
    }
    EXPECT_EQ(WebRequest::Get(front.Url()).SendAndWait().body, "done");
    EXPECT_TRUE(asksAgain()) << "the client should be answered on the connection that it has kept";
}

/// All games ask at the end of a league. They must get answers although other programs keep idle connections open.
TEST(WebFront, AnswersAllWhoComeAtOnceThoughOthersKeepTheirLines)
{
    constexpr size_t newcomers = 2 * places;
    WebFront::AllowManyConnections();
    WebFront front({}, places);
    ASSERT_TRUE(front.Open());
    front.Begin([](const HttpRequest&) { return HttpReply{.body = "done"}; });
    const auto hears = [](TcpConnection& line) { return line.Wait(10'000) && line.Receive().ends_with("done"); };
    std::vector<std::shared_ptr<TcpConnection>> kept, others;
    for (size_t i = 0; i < places; ++i) {
        kept.push_back(LineTo(front));
        EXPECT_TRUE(kept.back()->Send("GET / HTTP/1.1\r\n\r\n") && hears(*kept.back()));
    }
    for (size_t i = 0; i < newcomers; ++i) {
        others.push_back(LineTo(front));
        EXPECT_TRUE(others.back()->Send("GET / HTTP/1.1\r\n\r\n"));
    }
    EXPECT_EQ(std::ranges::count_if(others, [&](const auto& line) { return hears(*line); }), std::ssize(others));
}

TEST(WebFront, KnowsAHomeByAnyOfItsAddresses)
{
    WebFront front("play.example");
    ASSERT_TRUE(front.Open());
    front.Begin([](const HttpRequest& request) { return HttpReply{.body = request.from}; });
    const auto homeOf = [&](const char* address) {
        WebRequest request = WebRequest::Get(front.Url());
        request.headers.Add("Host", "play.example");
        request.headers.Add("X-Real-IP", address);
        return request.SendAndWait().body;
    };
    EXPECT_EQ(homeOf("2001:db8:5:a01::1"), homeOf("2001:db8:5:aff:1:2:3:4"));
    EXPECT_NE(homeOf("2001:db8:5:a01::1"), homeOf("2001:db8:5:b01::1"));
    EXPECT_EQ(homeOf("::ffff:10.0.0.1"), homeOf("10.0.0.1"));
    EXPECT_NE(homeOf("::ffff:10.0.0.1"), homeOf("::ffff:10.0.0.2"));
    EXPECT_EQ(homeOf("192.0.2.7"), "192.0.2.7");
}

TEST(WebFront, LetsNewcomersInWhenOthersAskWithoutWaitingForAnswers)
{
    WebFront::AllowManyConnections();
    WebFront front({}, places);
    ASSERT_TRUE(front.Open());
    front.Begin([](const HttpRequest&) {
        for (const double begun = Servers::WorkTime(); Servers::WorkTime() - begun < 0.001;) continue;
        return HttpReply{.body = "done"};
    });
    std::string questions;
    for (int i = 0; i < 100; ++i) questions += "GET / HTTP/1.1\r\n\r\n";
    std::vector<std::shared_ptr<TcpConnection>> hasty;
    for (size_t i = 0; i < places; ++i) {
        hasty.push_back(LineTo(front));
        EXPECT_TRUE(hasty.back()->Send(questions));
    }
    const double begun = Servers::SteadyTime();
    EXPECT_EQ(WebRequest::Get(front.Url()).SendAndWait().body, "done");
    EXPECT_LT(Servers::SteadyTime() - begun, 10.0) << "all their questions take 50 s";
}

TEST(WebFront, LetsOthersInBetweenManyRequestsOfOneClient)
{
    constexpr size_t count = 50;
    WebFront front;
    ASSERT_TRUE(front.Open());
    std::vector<std::string> answered;
    std::latch hasBegun(1), othersWait(1);
    front.Begin([&](const HttpRequest& request) {
        if (answered.empty()) hasBegun.count_down(), othersWait.wait();
        answered.push_back(request.path);
        return HttpReply{.body = "done"};
    });
    std::string many;
    for (size_t i = 0; i < count; ++i) many += "GET /many HTTP/1.1\r\n\r\n";
    const auto eager = LineTo(front);
    EXPECT_TRUE(eager->Send(many));
    hasBegun.wait();
    const auto player = LineTo(front);
    EXPECT_TRUE(player->Send("GET /one HTTP/1.1\r\n\r\n") && player->Drain(1000));
    othersWait.count_down();
    EXPECT_TRUE(player->Wait(5000));
    std::string heard;
    while (Text::Split(heard, "done").size() <= count && eager->Wait(5000)) heard += eager->Receive();
    front.End();
    EXPECT_EQ(answered.size(), count + 1) << "all of them, though nothing more comes";
    EXPECT_LT(std::ranges::find(answered, "/one") - answered.begin(), 5);
}

TEST(WebFront, AnswersTheClientFirstThatHasCostLess)
{
    WebFront front;
    ASSERT_TRUE(front.Open());
    std::vector<std::string> answered;
    std::latch hasBegun(1), allWait(1);
    const auto answer = [&](const HttpRequest& request) {
        if (answered.empty()) {
            hasBegun.count_down();
            allWait.wait();
            std::this_thread::sleep_for(std::chrono::milliseconds(10)); // gives other requests the time to arrive
        }
        answered.push_back(request.path);
        return HttpReply{.body = "done"};
    };
    front.Begin(answer, [](const HttpRequest& request) {
        return Servers::Budgets::Recent{.work = request.path == "/much" ? 3.0 : 0.1};
    });
    std::vector<std::shared_ptr<TcpConnection>> lines;
    const auto ask = [&](const char* path) {
        lines.push_back(LineTo(front));
        EXPECT_TRUE(lines.back()->Send(std::string("GET ") + path + " HTTP/1.1\r\n\r\n") && lines.back()->Drain(1000));
    };
    for (int i = 0; i < 30; ++i) ask("/much");
    hasBegun.wait();
    ask("/little");
    allWait.count_down();
    for (const auto& line : lines) EXPECT_TRUE(line->Wait(5000));
    front.End();
    ASSERT_EQ(answered.size(), 31u);
    EXPECT_LT(std::ranges::find(answered, "/little") - answered.begin(), 5) << "others had asked before";
}

/// Somebody has hundreds of requests open all the time. A player elsewhere has just asked for something.
TEST(WebFront, LetsAddressesTakeTurns)
{
    constexpr int many = 200;
    WebFront front("play.example");
    ASSERT_TRUE(front.Open());
    std::vector<std::string> answered;
    std::latch hasBegun(1), allWait(1);
    front.Begin([&](const HttpRequest& request) {
        if (answered.empty()) {
            hasBegun.count_down();
            allWait.wait();
            std::this_thread::sleep_for(std::chrono::milliseconds(10)); // gives other requests the time to arrive
        }
        answered.push_back(request.from);
        return HttpReply{.body = "done"};
    });
    std::vector<std::shared_ptr<TcpConnection>> lines;
    const auto askFrom = [&](const std::string& address) {
        lines.push_back(LineTo(front));
        const std::string request = "GET / HTTP/1.1\r\nHost: play.example\r\nX-Real-IP: " + address + "\r\n\r\n";
        EXPECT_TRUE(lines.back()->Send(request) && lines.back()->Drain(1000));
    };
    for (int i = 0; i < many; ++i) askFrom("10.0.0.1");
    hasBegun.wait();
    askFrom("10.0.0.2");
    allWait.count_down();
    for (const auto& line : lines) EXPECT_TRUE(line->Wait(5000));
    front.End();
    ASSERT_EQ(answered.size(), many + 1u);
    EXPECT_LT(std::ranges::find(answered, "10.0.0.2") - answered.begin(), 20);
}

TEST(WebFront, LeavesMostOfTheTimeToOthersWhileManyWantLongAnswers)
{
    constexpr double takes = 0.02;
    constexpr int count = 8;
    std::atomic<int> longAnswers = 0; // declared before the server, whose thread uses it until the end
    WebFront::AllowManyConnections();
    WebFront front({}, places);
    ASSERT_TRUE(front.Open());
    const auto answer = [&](const HttpRequest& request) {
        const bool isLong = request.path == "/long";
        for (const double begun = Servers::WorkTime(); isLong && Servers::WorkTime() - begun < takes;) continue;
        longAnswers += isLong;
        return HttpReply{.body = "done"};
    };
    front.Begin(answer,
                [](const HttpRequest& request) { return Servers::Budgets::Recent{.isSlow = request.path == "/long"}; });
    std::vector<std::shared_ptr<TcpConnection>> lines;
    const double begun = Servers::SteadyTime();
    for (size_t i = 0; i < places; ++i) {
        lines.push_back(LineTo(front));
        EXPECT_TRUE(lines.back()->Send("GET /long HTTP/1.1\r\n\r\n"));
    }
    EXPECT_EQ(WebRequest::Get(front.Url()).SendAndWait().body, "done") << "there is room for newcomers";
    while (longAnswers < count) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_GT(Servers::SteadyTime() - begun, Servers::Limits::restsAfterLong * takes * (count - 1));
}

TEST(WebFront, PutsOffLongAnswersWhileOthersWait)
{
    std::atomic<int> begun = 0; // declared before the server, whose thread uses it until the end
    std::atomic<bool> othersAreDone = false;
    WebFront front;
    ASSERT_TRUE(front.Open());
    const auto answer = [&](const HttpRequest& request) {
        if (request.path != "/long") return HttpReply{.body = "done"};
        ++begun;
        while (!othersAreDone)
            if (request.mustGiveWay && request.mustGiveWay()) return HttpReply{.isPutOff = true};
        return HttpReply{.body = request.body};
    };
    front.Begin(answer, [](const HttpRequest& request) {
        return Servers::Budgets::Recent{.own = request.path == "/much" ? 3.0 : 0.0};
    });
    const auto costly = LineTo(front), player = LineTo(front), other = LineTo(front);
    EXPECT_TRUE(costly->Send("POST /long HTTP/1.1\r\nContent-Length: 5\r\n\r\nwhole"));
    while (begun == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(other->Send("GET /much HTTP/1.1\r\n\r\n"));
    EXPECT_FALSE(other->Wait(100)) << "a client that has cost much shouldn't be served first";
    EXPECT_EQ(begun, 1);
    for (int i = 1; i <= 3; ++i) {
        EXPECT_TRUE(player->Send("GET /short HTTP/1.1\r\n\r\n") && player->Wait(5000));
        EXPECT_THAT(player->Receive(), testing::EndsWith("done"));
    }
    EXPECT_GT(begun, 1);
    othersAreDone = true;
    EXPECT_TRUE(costly->Wait(5000));
    EXPECT_THAT(costly->Receive(), testing::EndsWith("whole"));
}

TEST(WebFront, TellsTheOperatorWhenPlayersWaitAllTheTime)
{
    constexpr double rush = 0.5;
    struct Case
    {
        int clients;
        double rests; // seconds for which each client waits before it asks again
        bool isTold;
    };
    for (const Case& each : {Case{.clients = 3, .rests = 0.02, .isTold = false}, {40, 0.0, true}}) {
        Complaints complaints;
        WebFront front({}, places, rush);
        ASSERT_TRUE(front.Open());
        front.Begin([](const HttpRequest&) {
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
            return HttpReply{.body = "done"};
        });
        std::vector<std::jthread> clients;
        for (int i = 0; i < each.clients; ++i)
            clients.emplace_back([&] {
                const auto line = LineTo(front);
                for (const double begun = Servers::SteadyTime(); Servers::SteadyTime() - begun < 3.0 * rush;) {
                    EXPECT_TRUE(line->Send("GET / HTTP/1.1\r\n\r\n") && line->Wait(5000));
                    line->Receive();
                    std::this_thread::sleep_for(std::chrono::duration<double>(each.rests));
                }
            });
        clients.clear(); // waits until they have ended
        EXPECT_EQ(Text::Contains(complaints.Heard(), "More players play"), each.isTold) << each.clients << " clients";
    }
}

/// A long answer, such as new content that every game downloads, must not delay other players' requests.
TEST(WebFront, SendsWhatIsLongWhileOthersAsk)
{
    TemporaryFolder folder;
    const std::string path = folder.Path() + "/pack", pack = std::string(30 << 20, 'x') + "end";
    ASSERT_TRUE(Files::Write(path, pack));
    WebFront front;
    ASSERT_TRUE(front.Open());
    front.Begin([&](const HttpRequest& request) {
        return request.path == "/pack" ? HttpReply{.file = path} : HttpReply{.file = folder.Path() + "/none"};
    });
    std::vector<std::shared_ptr<TcpConnection>> slow; // they read nothing, so their answers are never sent whole
    for (int i = 0; i < 100; ++i) {
        slow.push_back(LineTo(front));
        EXPECT_TRUE(slow.back()->Send("GET /pack HTTP/1.1\r\n\r\n"));
    }
    EXPECT_EQ(WebRequest::Get(front.Url("/gone")).SendAndWait().status, 404) << "nobody waits for those answers";
    EXPECT_EQ(WebRequest::Get(front.Url("/pack")).SendAndWait().body, pack);
}
