// Payments at the game's servers, while answers get lost and the game is killed.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXManager.h"
#include "engine/data/Text.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/widgets/Label.h"
#include "game/KilledAgainAndAgain.h"
#include "game/online/AccountRun.h"
#include "social/alliance/AllianceManager.h"
#include "support/Dice.h"
#include "support/Hears.h"
#include "ui/framework/PanelNotification.h"

#include <fstream>
#include <random>
#include <set>

using Backend = QV_AsyncMultiplayer;

namespace {

// Must describe the same item as the gift in SendGift: the same category, with 1 as its first
// subtype.
constexpr const char* kit = "HEAL_REVIVE_KIT`1`0";
// The balance that Begins gives the player, and the sum that cash and paid goods must always add
// up to. The price of a clan is what Till adds for one, so it must equal what the game takes, or
// each founding would look like a loss.
constexpr int64_t money = 1'000'000, clanPrice = 500;
// Both the game's offer and Till use this price, so the two sides can't drift apart.
constexpr int giftPrice = 10;

}

/// A game that pays at the test's server, which also answers "/worth" with the value of everything that was paid for.
class Payer : public AccountRun
{
protected:
    static AllianceManager& Alliance() { return *AllianceManager::Instance(); }
    static int64_t Cash() { return PlayerData::Current().m_wallet.Cash(); }
    // Looks only at the three kinds of requests with which these tests pay. Other kept requests
    // don't delay a start.
    static bool IsIdle()
    {
        using enum KeptRequest::Kind;
        return !KeptRequests::IsWaiting(CreateClan) && !KeptRequests::IsWaiting(Gift) &&
               !KeptRequests::IsWaiting(Donation);
    }
    static int64_t Worth()
    {
        const std::string told = WebRequest::Get(GameProcess::Argument() + "/worth").SendAndWait().body;
        // An unreadable answer counts as -1, so it can't pass for "nothing was paid": a full
        // wallet would give 999,999 instead of 1,000,000.
        return Text::ToInt64(told).value_or(-1);
    }
    static bool IsInClan()
    {
        return RunFramesUntil(
            [] { return Backend::Instance()->player && Backend::Instance()->player->HasJoinedClan(); });
    }
    static void Found(int number)
    {
        Alliance().Create({{"name", "Oak " + std::to_string(number)}, {"membership", "open"}, {"tag", "OAK"}});
    }
    static void Say(const std::string& line)
    {
        // The file is opened for appending and flushed with each line, so reports of earlier
        // starts remain, and a line is written out even if the game is killed right after it.
        std::ofstream(GameProcess::DataFolder() + "/said", std::ios::app) << line << std::endl;
    }
    /// Starts the game and waits until interrupted requests are finished. Then the player must have either the money or
    /// what it paid for.
    template <class Prepare> static void Begins(Prepare prepare)
    {
        // Only the first start on a device signs up and fills the wallet. Later starts must find
        // the money as the killed game left it.
        if (!Backend::IsLoginCreated()) {
            ASSERT_TRUE(SignUp("Ann"));
            prepare();
            // The wallet is filled after prepare, which may cost money itself. Only the difference
            // is added: with 2,000 in hand, the player gets 998,000.
            PlayerWallet& wallet = PlayerData::Current().m_wallet;
            (void)wallet.AttemptCredit(eCurrency::Cash, static_cast<int>(money - wallet.Cash()), "test");
            PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
            // Everything is saved before the first payment. Otherwise a game killed early could
            // come back without the sum that all later checks start from.
            save.SetDirty(eSave::ALL, true, true);
            ASSERT_TRUE(RunFramesUntil([&] { return !save.IsBusySaving; }));
        }
        const bool hasEnded = RunFramesUntil(IsIdle, 60.0);
        // After one gift, 999,990 in cash and 10 at the server make the full sum. If a request is
        // still waiting, the start counts as broken without a look at the sums, since that money
        // may be on its way.
        const bool isWhole = hasEnded && Cash() + Worth() == money;
        Say(Text::Format("start {0} and {1}{2}", Cash(), Worth(), isWhole ? "" : " BROKEN"));
    }
    /// Plays for a random time, in half of the cases until the server has answered.
    static void Live()
    {
        // Between 0 and 199 short frames pass, so the next payment, or the end of the process, can
        // come before, during or after an answer.
        const size_t frames = Chance() % 200;
        for (size_t i = 0; i < frames; ++i) Loop::Frame(0.01f);
        if (Chance() % 2 == 0) (void)RunFramesUntil(IsIdle, 5.0);
    }

    static void FoundWithBeth()
    {
        // The clan is known to the game only after the success event, and its id is needed for the
        // next request.
        EXPECT_TRUE(Hears(Backend::OnCreateClanSuccessEvent, [] {
            Backend::Instance()->clans.CreateClan(Json::Members{{"name", "Oak Hill"}, {"membership", "open"}}, {});
        }));
        // Beth has no game of her own here, so she joins by a plain request to the server. The
        // address is put together by hand because the game's own client acts for Ann.
        const std::string clan = GameProcess::Argument() + "/v1/app/kravix/groups/clan/";
        const std::string& id = Backend::Instance()->PlayersClan()->id;
        (void)WebRequest::PostForm(clan + id + "/user/username/Beth/join", {}).SendAndWait();
    }
    static void SendGift()
    {
        RewardItem gift;
        gift.m_ItemCategory = eItemCategory::HEAL_REVIVE_KIT;
        gift.m_subType1 = 1;
        Alliance().SendGift(QV_User::Create("Beth"), gift, {eCurrency::Cash, giftPrice});
    }
    static bool Reads(const char* title)
    {
        // The notice is looked up anew in each frame, as it may not exist at first. Its title is
        // compared with the text for the key, not with the key itself.
        return RunFramesUntil([title] {
            const auto* notice = Scenes::FindComponent<PanelNotification>();
            return notice && notice->labelTitle->Text() == Texts::Get(title);
        });
    }

    /// Returns a random number; all tests of this program share one generator.
    static unsigned Chance()
    {
        static std::mt19937 dice = NewDice();
        return static_cast<unsigned>(dice());
    }
};

/// Never ends. Reports at each start whether all money is still there, and then gives the player a new sum.
TEST_F(Payer, DISABLED_FoundsForEver)
{
    Begins([] {});
    for (;;) {
        // The choice depends on the clan that the player has now, not on the last step, since that
        // request may still be open or its answer lost. The random number makes it unlikely that a
        // new clan gets a name already used.
        if (!Backend::Instance()->PlayersClan())
            Found(static_cast<int>(Chance() % 1'000'000));
        else
            Alliance().Leave();
        Live();
    }
}

TEST_F(Payer, DISABLED_GivesForEver)
{
    Begins(FoundWithBeth);
    for (;;) {
        // Donations and gifts are mixed at random, so requests of both kinds can be waiting when
        // the game is killed.
        if (Chance() % 2 == 0)
            Alliance().Donate(eCurrency::Cash, 100, {{eCurrency::Cash, 100}});
        else
            SendGift();
        Live();
    }
}

// The server fails at each purchase of the gift in this run. The price is gone from the wallet all
// the same, 999,990 being left, and the gift stays kept for the runs that follow on this device.
TEST_F(Payer, DISABLED_GivesAndHearsNothing)
{
    Begins(FoundWithBeth);
    UIManager::SetIntroComplete(true);
    SendGift();
    EXPECT_TRUE(Reads("k_PAID_LATER_TITLE"));
    EXPECT_EQ(Cash(), money - giftPrice);
}
// Doesn't sign up or send anything: it goes on with the gift that an earlier run left in the
// device folder. The refusal brings the 10 back, from 999,990 to 1,000,000.
TEST_F(Payer, DISABLED_ReadsThatItIsRefused)
{
    UIManager::SetIntroComplete(true);
    EXPECT_TRUE(Reads("k_PAID_BACK_TITLE"));
    EXPECT_EQ(Cash(), money);
}
/// The servers answer that they are being serviced. The game repeats a request that they may have received before, and
/// the player must pay only once.
TEST_F(Payer, DISABLED_HearsThatTheyAreServiced)
{
    bool isAnswered = false;
    const Connection hears = KeptRequests::OnAnswered.Connect([&](const auto&, const auto&) { isAnswered = true; });
    EXPECT_TRUE(RunFramesUntil([&] {
        Loop::Frame(0.1f); // long frames, since the game pauses between its requests
        return isAnswered;
    }));
    // An answer about maintenance settles nothing, so the price is neither returned nor taken a
    // second time.
    EXPECT_EQ(Cash(), money - giftPrice);
}
// Also goes on with the gift of the run before. Here the purchase succeeds, so the price stays
// paid.
TEST_F(Payer, DISABLED_ReadsThatItComesLater)
{
    UIManager::SetIntroComplete(true);
    EXPECT_TRUE(Reads("k_PAID_LATER_TITLE"));
    EXPECT_EQ(Cash(), money - giftPrice);
}
/// The server fails at an earlier request of the player, which must not hold up the next one.
TEST_F(Payer, DISABLED_DonatesAllTheSame)
{
    // Set before the first request, so that the failing gift is given up quickly instead of being
    // tried many times in a row.
    VXManager::instance()->connectionSettings = {.retryCount = 1, .connectTimeout = 1};
    Begins(FoundWithBeth);
    SendGift();
    // Time is measured by the game's own unscaled clock while frames run. The short sleep leaves
    // real time for the server to answer in between.
    const auto rest = [](double seconds) {
        for (double end = Time::UnscaledNow() + seconds; Time::UnscaledNow() < end;) {
            Loop::Frame(0.1f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    };
    // The gift is already waiting when the first donation is made. If it held up the queue, the
    // first of these waits would fail.
    for (int times = 4; times > 0; --times) {
        Alliance().Donate(eCurrency::Cash, 100, {{eCurrency::Cash, 100}});
        EXPECT_TRUE(RunFramesUntil([] {
            Loop::Frame(0.1f); // long frames, since the game pauses between its requests
            return !KeptRequests::IsWaiting(KeptRequest::Kind::Donation);
        }));
        rest(4.0);
    }
    EXPECT_TRUE(KeptRequests::IsWaiting(KeptRequest::Kind::Gift));
    // Counting starts only now, when the gift alone is waiting, so each answer belongs to it. In
    // 120 seconds, one request every 20 seconds makes 6 at most. The lower bound shows that the
    // game hasn't given up.
    int asked = 0;
    const Connection counts = KeptRequests::OnAnswered.Connect([&](const auto&, const auto&) { ++asked; });
    rest(120.0);
    EXPECT_GE(asked, 1);
    EXPECT_LE(asked, 6) << "the game should ask every 20 seconds, however often the player has paid since";
}

/// Notes what the server was paid for. Each payment has a key, and counts once.
class Till
{
public:
    // The request goes to the real server first, and is counted only if that accepts it. Only then
    // may the answer be cut off, so the loss always hits a payment that has been made.
    StandInReply Count(const StandInRequest& request, const StandInServer::Handler& answer)
    {
        // Answered without the lock, which works because the sum is atomic.
        if (request.path == "/worth") return {.body = std::to_string(m_worth)};
        StandInReply reply = answer(request);
        if (!Text::Contains(reply.body, "\"ok\"")) return reply;
        std::string key;
        int64_t paid = 0;
        // A donation carries its amount in a field. For a clan or a gift the path decides, and the
        // constants below replace whatever was read here.
        for (const auto& [name, value] : request.Fields()) {
            if (name == "once") key = value;
            if (name == "currency_2") paid = Text::ToInt64(value).value_or(0);
        }
        // Requests without a key are passed on untouched and don't move the count that decides
        // which answers get lost.
        if (key.empty()) return reply;
        if (request.path.ends_with("/new")) paid = clanPrice;
        if (request.path.ends_with("/acquire")) paid = giftPrice;
        // Requests may be handled at the same time, so the keys, the sum and the count change
        // together under the lock.
        std::lock_guard guard(m_lock);
        // If the game repeats a gift because its answer was lost, the key is already in the set:
        // the first request adds 10, the second nothing.
        if (m_keys.insert(key).second) m_worth += paid;
        // Hits the 5th, 10th and 15th accepted payment, and so on. Repeated ones count too, so a
        // repeat can lose its answer as well.
        if (++m_count % 5 == 0) reply.breaksOffAfter = 1; // the player gets no answer
        return reply;
    }

private:
    std::mutex m_lock;
    std::set<std::string> m_keys;
    std::atomic<int64_t> m_worth = 0;
    int m_count = 0;
};

/// A server with an item that can be given, and with Beth, who receives it.
struct GiftServer : BackendServer
{
    // Both must be there before a game starts: Beth has to exist to join the clan, and the item to
    // be given.
    GiftServer()
    {
        AddItem(Json::Members{{"name", kit}, {"status", "ACTIVE"}});
        AddPlayer({.attributes = Json::Members{{"username", "Beth"}}});
    }
};

TEST(KeptRequests, LoseNoMoneyWhenTheGameIsKilled)
{
    for (const char* what : {"FoundsForEver", "GivesForEver"}) {
        // Each kind of run gets a new server and a new till, so the paid sum starts at zero along
        // with a new player.
        GiftServer server;
        Till till;
        const StandInBetween between(
            server, [&](const auto& request, const auto& answer) { return till.Count(request, answer); });
        KillAgainAndAgain(std::string("Payer.DISABLED_") + what, 3, 2000, server.Url(""));
    }
}

TEST(KeptRequests, GiveBackWhatIsRefusedLater)
{
    // The three runs share one device and one gift, while the server's answer to its purchase
    // changes from a plain failure to maintenance and then to a refusal.
    GiftServer server;
    // Atomic, since the test changes them while the server's handler may read them.
    std::atomic<bool> answers = false, isClosed = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        // No purchase is ever accepted here, so nothing has been paid for when Begins compares the
        // sums.
        if (request.path == "/worth") return StandInReply{.body = "0"};
        if (!request.path.ends_with("/acquire")) return answer(request);
        // Maintenance is checked first and hides the other two answers, so it has to be switched
        // off again before the refusal can be heard.
        if (isClosed)
            return StandInReply::Json(
                R"({"status": "maintenance", "error": {"code": -500, "code_str": "E_MAINTENANCE", "message": ""}})");
        if (!answers) return StandInReply{.status = 502};
        return StandInReply::Json(
            R"({"status": "error", "error": {"code": -90003, "code_str": "E_GIFT_QUOTA_EXCEEDED", "message": ""}})");
    });
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Payer.DISABLED_GivesAndHearsNothing", ann.Path(), server.Url("")).Wait(), 0);
    isClosed = true;
    EXPECT_EQ(GameProcess("Payer.DISABLED_HearsThatTheyAreServiced", ann.Path(), server.Url("")).Wait(), 0);
    isClosed = false;
    answers = true;
    EXPECT_EQ(GameProcess("Payer.DISABLED_ReadsThatItIsRefused", ann.Path(), server.Url("")).Wait(), 0);
}

TEST(KeptRequests, WaitUntilItIsKnownWhichGoodsThereAre)
{
    GiftServer server;
    std::atomic<bool> answers = false, hasGoods = true;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        if (request.path == "/worth") return StandInReply{.body = "0"};
        if (request.path.ends_with("/acquire") && !answers) return StandInReply{.status = 502};
        // Only requests for the list reach the exchange, which returns the old value and sets the
        // flag again. After hasGoods becomes false, exactly one list fails, and the next one is
        // answered truly.
        if (!request.path.ends_with("/inventory/list") || hasGoods.exchange(true)) return answer(request);
        return StandInReply::Json(R"({"status": "error", "error": {"code": 1, "code_str": "E_SERVER_ERROR"}})");
    });
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Payer.DISABLED_GivesAndHearsNothing", ann.Path(), server.Url("")).Wait(), 0);
    // The purchase would now succeed, but the second run gets an error for its first list of
    // goods. The gift has to outlast that and must not be paid back as unknown.
    answers = true;
    hasGoods = false;
    EXPECT_EQ(GameProcess("Payer.DISABLED_ReadsThatItComesLater", ann.Path(), server.Url("")).Wait(), 0);
}

TEST(KeptRequests, DontWaitForEachOther)
{
    GiftServer server;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        if (request.path == "/worth") return StandInReply{.body = "0"};
        // The gift fails each time while donations reach the real server, so any delay of a
        // donation can only come from the waiting gift.
        return request.path.ends_with("/acquire") ? StandInReply{.status = 500} : answer(request);
    });
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Payer.DISABLED_DonatesAllTheSame", ann.Path(), server.Url("")).Wait(), 0);
}
