// Requests over connections that lose, delay or damage messages: each must succeed, or fail with a reason.
#include "backend/client/BusyCount.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "engine/base/Connections.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/logging/WireLog.h"
#include "support/Frames.h"
#include "support/servers/BackendServer.h"

#include <ctime>
#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;
using Vantorix::Events::Storage, Vantorix::Events::UserProfile, Vantorix::Events::Wallet;

namespace {

/// The client, with counts of how each request ended.
class Requests : public testing::Test
{
protected:
    // Tallies what was reported for one tag, that is for one request of a test.
    struct Ends
    {
        // errors: how often the event that all requests share has reported a failure
        int successes = 0, failures = 0, errors = 0;
        // One failure may be reported twice, by the request's own event and by the shared one,
        // hence the larger of the two: 0 + max(1, 1) is 1. A success together with a failure gives
        // 2, and no report at all gives 0; both are wrong.
        bool IsOne() const { return successes + std::max(failures, errors) == 1; }
    };

    Requests()
    {
        server.AddPlayer({.attributes = Json::Members{{"username", "Oak"}}});
        client.app_id = "kravix";
        client.secret_key = "marked-secret";
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, server.Url("/v1/app"));
        Count(Wallet::OnWalletCreditSuccess, &Ends::successes);
        Count(Storage::OnStateRetrieved, &Ends::successes);
        Count(Storage::OnStateUpdated, &Ends::successes);
        Count(UserProfile::OnProfileSearchCompleted, &Ends::successes);
        for (auto* failed : {&Wallet::OnWalletCreditFailed, &Storage::OnStateRetrievalFailed,
                             &Storage::OnStateUpdateFailed, &UserProfile::OnProfileSearchFailed})
            Count(*failed, &Ends::failures);
        Count(Vantorix::Events::VXManager::OnServerError, &Ends::errors);
    }
    // The client goes first, while the server and the tallies that its events write to still
    // exist.
    ~Requests() override { client.Object().DestroyNow(); }

    // Works for events with different arguments, as long as the last one is the request's tag.
    // kind says which number of Ends goes up.
    template <class... Args> void Count(Event<Args...>& event, int Ends::* kind)
    {
        listening.Add(event, &client, [this, kind](const auto&... args) {
            const std::string& tag = std::get<sizeof...(Args) - 1>(std::tie(args...));
            // The first report for a tag creates its entry, so the size of ended is the number of
            // requests that have reported.
            ++(ended[tag].*kind);
        });
    }
    // Both conditions are needed: a report alone doesn't show that nothing else is under way, and
    // a busy count of zero doesn't show that each request has reported.
    bool AreAllEnded(size_t count) const { return ended.size() >= count && BusyCount::Get() == 0; }

    BackendServer server;
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    std::shared_ptr<VXUser> oak = VXUser::Make("username", "Oak");
    std::map<std::string, Ends> ended;
    // Declared last and so destroyed first, before ended, to which the listeners write.
    Connections listening;
};

// Measures the processor time of the calling thread, so waiting for the network or for other
// processes doesn't count. 2 seconds and 500'000'000 nanoseconds give 2.5.
double WorkSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

}

TEST_F(Requests, EndOnceThoughTheWayIsBad)
{
    // A thousand profiles make the reply to each search long, so that reading it would show in the
    // length of a frame.
    Json rows = Json::List();
    for (int i = 0; i < 1000; ++i)
        rows.Add(Json::Members{{"is_bot", true}, {"attribs", Json::Members{{"username", Text::Format("Bot{0}", i)}}}});
    const Json found = Json::Members{{"status", "ok"}, {"count", 1000}, {"profiles", rows}};
    server.On("POST /v1/app/kravix/profile/search", StandInReply::Json(found.Write()));
    // Stores a million letters for the later fetches, while the connection is still good.
    VXManager::UpdateAppState(oak, {{"save", std::string(1'000'000, 'x')}}, "latest", "save");
    ASSERT_TRUE(RunFramesUntil([&] { return AreAllEnded(1); }));
    ASSERT_EQ(ended["save"].successes, 1);

    // Atomic because requests may be answered on several threads. The fixed start gives the same
    // row of numbers each time, though which request gets which number depends on their order.
    std::atomic<unsigned> dice = 1;
    const StandInBetween between(server, [&dice](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request); // the server carries the request out, even if the answer gets lost
        constexpr int later = 429; // the server asks for a pause on a busy machine, and hasn't booked anything yet
        if (reply.status == later) return reply;
        // Takes four bits of a simple random number, so 4 of 16 values spoil a reply. From 1 comes
        // 1'103'527'590; shifted by 16 that is 16838, whose lowest four bits are 6, so the first
        // reply passes unharmed.
        switch ((dice = dice * 1'103'515'245 + 12'345) >> 16 & 15) {
        case 0:
            return StandInReply{.status = 500};
        case 1:
            // The connection ends in the middle of the body, whereas the next case delivers a
            // complete message whose JSON is cut short.
            reply.breaksOffAfter = reply.body.size() / 2;
            return reply;
        case 2:
            return StandInReply::Json("{\"status\": \"ok\"");
        case 3:
            return StandInReply::Json(
                R"({"status":"maintenance","error":{"code":-9,"code_str":"E_MAINTENANCE","message":"soon back"}})");
        default:
            return reply;
        }
    });
    constexpr int all = 500, atOnce = 16;
    int sent = 0;
    double longestFrame = 0.0, begun = WorkSeconds();
    const auto send = [&] {
        // The tag is the number before counting up, so a request with tag 9 is sent when sent is
        // already 10. The sum over the credits below relies on it.
        const std::string tag = std::to_string(sent++);
        // Has the request counted in BusyCount, which limits how many run at once and tells when
        // all have ended.
        const BusyCount::Gate gate(BusyCount::Gate::Kind::Counted);
        // Of ten requests one is a search, one a fetch, and eight are credits.
        if (sent % 10 == 0) return VXUser::Search({}, {}, tag);
        if (sent % 10 == 5) return VXManager::FetchAppState(oak, "latest", {}, tag);
        oak->wallet.Credit({{"currency_1", 1.0f}}, tag);
    };
    EXPECT_TRUE(RunFramesUntil(
        [&] {
            // Measures from the end of the last call to the start of this one, so it covers the
            // client's work in a frame but not the sending below.
            longestFrame = std::max(longestFrame, WorkSeconds() - begun);
            while (sent < all && BusyCount::Get() < atOnce) send();
            begun = WorkSeconds();
            // One more than were sent here, because "save" from above is still among the tallies.
            return sent == all && AreAllEnded(all + 1);
        },
        120.0));
    EXPECT_EQ(BusyCount::Get(), 0);
    EXPECT_LT(longestFrame, 0.008);
    // leaves out requests without a name: the client itself sends them, to find out why some of the test's requests
    // have failed
    ended.erase("");
    int credits = 0;
    for (const auto& [tag, ends] : ended) {
        EXPECT_TRUE(ends.IsOne()) << tag << ": " << ends.successes << ", " << ends.failures << ", " << ends.errors;
        // Tags whose number plus one divides by five were searches or fetches: 4 was a fetch, 9 a
        // search, 3 a credit. "save" is sorted out first, as stoi would throw on it.
        if (tag != "save" && (std::stoi(tag) + 1) % 5 != 0) ++credits;
    }
    // 400 of the 500 were credits. A spoiled reply comes after the booking, so a credit repeated
    // on account of it would make the sum larger.
    EXPECT_EQ(server.Player("Oak")["currencies"]["currency_1"].Int(), credits) << "each was booked once";
}

TEST_F(Requests, EndOnceThoughTheServerFallsSilent)
{
    client.connectionSettings = {.retryCount = 2, .connectTimeout = 1};
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        // The server does its work first, then the reply stops after its beginning with the
        // connection still open. So the client can't know whether the credit was booked.
        StandInReply reply = answer(request);
        reply.fallsSilentAfter = 1;
        return reply;
    });
    VXManager::FetchAppState(oak, "latest", {}, "read");
    oak->wallet.Credit({{"currency_1", 1.0f}}, "book");
    ASSERT_TRUE(RunFramesUntil([&] { return ended["read"].errors > 0 && ended["book"].errors > 0; }));
    // Reading changes nothing and may be tried again, so it is sent twice before it fails. The
    // credit is sent just once.
    EXPECT_EQ(server.Requests("/v1/app/kravix/storage/username/Oak/latest").size(), 2u);
    EXPECT_EQ(server.Requests("/v1/app/kravix/wallet/username/Oak/credit").size(), 1u) << "it may have been booked";
    EXPECT_EQ(server.Player("Oak")["currencies"]["currency_1"].Int(), 1);
}

/// Servers that get too many requests from an address say when they will answer again. The game must repeat its request
/// then.
TEST_F(Requests, ComeAgainWhenTheServersWantIt)
{
    std::atomic<int> refused = 0;
    server.StandBetween([&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // The first four requests are refused without being passed on, so nothing was carried out
        // and even a credit may be repeated.
        return ++refused <= 4 ? StandInReply{.status = 429, .headers = {{"Retry-After", "1"}}} : answer(request);
    });
    oak->wallet.Credit({{"currency_1", 1.0f}}, "book");
    VXManager::UpdateAppState(oak, {{"note", "first"}}, "latest", "save");
    ASSERT_TRUE(RunFramesUntil([&] { return AreAllEnded(2); }));
    EXPECT_EQ(ended["book"].successes, 1) << "nothing had been booked";
    EXPECT_EQ(ended["save"].successes, 1);
    EXPECT_EQ(server.Player("Oak")["currencies"]["currency_1"].Int(), 1);
}

/// In a hotel, the network's own page may come in place of the first answers. The game must ask again.
TEST_F(Requests, AskOnceMoreBehindAHotelsNetwork)
{
    std::atomic<int> pages = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // The server has already answered when the page takes the place of its reply. So the
        // credit is booked although the game sees a failure, and repeating it would book it twice.
        return ++pages <= 2 ? StandInReply{.body = "<html>Sign in</html>"} : reply;
    });
    oak->wallet.Credit({{"currency_1", 1.0f}}, "book");
    ASSERT_TRUE(RunFramesUntil([&] { return ended["book"].failures > 0; })) << "it may have been booked";
    // Saving the same value twice does no harm, so the game may repeat this request by itself and
    // the player sees no error.
    VXManager::UpdateAppState(oak, {{"note", "first"}}, "latest", "save");
    ASSERT_TRUE(RunFramesUntil([&] { return ended["save"].successes > 0; }));
    EXPECT_EQ(ended["save"].errors, 0);
    EXPECT_EQ(server.Player("Oak")["currencies"]["currency_1"].Int(), 1);
}

TEST_F(Requests, AreWrittenDownWithoutTheirSecrets)
{
    TemporaryFolder folder;
    WireLog::path = folder / "wire.txt";
    // The umlaut, the spaces, the & and the % all have to be encoded on their way, and must arrive
    // unchanged.
    VXManager::UpdateAppState(oak, {{"note", "Jürgen & Co. 100%"}}, "latest", "mark me");
    ASSERT_TRUE(RunFramesUntil([&] { return AreAllEnded(1); }));
    // Takes the path away from WireLog while reading the file, so nothing is written there once
    // the folder is gone.
    const std::string written = Files::Read(std::exchange(WireLog::path, "")).ValueOr("");
    EXPECT_THAT(written, HasSubstr("mark me"));
    EXPECT_THAT(written, HasSubstr("storage/username/Oak/latest"));
    // The tag "mark me" shows that the request was logged at all; otherwise an empty log would
    // pass here too.
    EXPECT_THAT(written, Not(HasSubstr("marked-secret")));
    EXPECT_EQ(server.Player("Oak")["states"]["latest"]["note"]["value"].Text(), "Jürgen & Co. 100%");
}

TEST(Messages, OfTimersTellWhichOneItWas)
{
    // The status takes the place of the only question mark in the message.
    const auto read = [](const char* status) {
        const std::string message = R"({"msg": "timer", "custom": {"other": 1}, "event": {"event":
            {"timer_id": "t7", "status": "?", "at_time": 1700000000, "timer_type": "period"}}})";
        return VXNotificationMessage::Read(*Json::Parse(Text::Replace(message, "?", status)), nullptr);
    };
    const VXNotificationMessage completed = read("Completed");
    EXPECT_EQ(completed.type, VXMsgType::MSG_TYPE_TIMER_COMPLETED);
    // The timer's id and time are handed on among the custom attributes, at_time under the name
    // "timestamp".
    EXPECT_EQ(completed.custom_attrs["timer_id"].Text(), "t7");
    EXPECT_EQ(completed.custom_attrs["timestamp"].Int64(), 1'700'000'000);
    EXPECT_EQ(read("cancelled").type, VXMsgType::MSG_TYPE_TIMER_CANCELLED);
    // A status that isn't known gives no type instead of a wrong one.
    EXPECT_EQ(read("paused").type, VXMsgType::MSG_TYPE_NONE);
}

TEST_F(Requests, GoOnlyWhereTheyAreSafe)
{
    // The second one only begins like an address of the own machine. A check of the first few
    // letters would take it for one.
    for (const char* unsafe : {"http://example.com/v1", "http://127.example.com/v1"})
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, unsafe);
    // Refused addresses leave the one from the constructor in force.
    EXPECT_EQ(client.BaseURL(), server.Url("/v1/app"));
    server.On("GET /v1/app/kravix/storage/username/Oak/latest", StandInReply::Redirect(server.Url("/elsewhere")));
    VXManager::FetchAppState(oak, "latest", {}, "sent away");
    ASSERT_TRUE(RunFramesUntil([&] { return AreAllEnded(1); }));
    // The client must not follow the redirect, but report it as a failure.
    EXPECT_TRUE(server.Requests("/elsewhere").empty());
    EXPECT_EQ(ended["sent away"].errors, 1);
    VXManager::FetchAppState(VXUser::Make("username", "a/../b?c#d"), "latest", {}, "odd name");
    ASSERT_TRUE(RunFramesUntil([&] { return AreAllEnded(2); }));
    // Inside the name, / becomes %2F, ? becomes %3F and # becomes %23. So the whole name stays one
    // part of the path and can't lead to another place on the server.
    EXPECT_EQ(server.Requests().back().path, "/v1/app/kravix/storage/username/a%2F..%2Fb%3Fc%23d/latest");
}
