// A player with two devices changes the account in random order, while answers come late, broken or never, and the game
// is killed now and then. Once all is quiet, the player has either the money or what it paid for, and each gift once,
// on both devices and at the server. Such a series of random changes on one device is called a walk. The test takes one
// walk on each device. WALKS=200 takes 200 on each, and SEED=N takes other ones:
//
//     WALKS=200 build/game_tests --gtest_filter=OnlineWalk.*
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Resources.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventData.h"
#include "online/KeptRequests.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "shop/StoreDataItem.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "social/alliance/AllianceManager.h"
#include "social/war/AllianceWarManager.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

#include <mutex>
#include <set>

using Backend = QV_AsyncMultiplayer;

static constexpr const char* kit = "HEAL_REVIVE_KIT`1`0"; // the item that players give each other here
static constexpr int64_t money = 1'000'000;               // money of the player at the start
static constexpr int names = 10;                          // number of names that the player may choose from

static std::string NameOf(unsigned number) { return "Oak" + std::to_string(number); }

/// The player's game, in a process of its own. The proxy before the server records what became of each request there.
class OnlineWalkRun : public AccountRun
{
protected:
    /// Starts the game. If both devices have progress, the player goes on with the servers' save.
    void Begin() override
    {
        m_answers = Loop::ReadInput().Connect([] {
            PanelPopupYesNo* question = PopupManager::GetInstance() ? Shown<PanelPopupYesNo>() : nullptr;
            if (question && question->callbackTag == "TWO_SAVES" && !question->GetInTransition())
                question->OnButton_Left();
        });
        AccountRun::Begin();
    }

    /// Whether the condition comes true within this number of seconds of the game's time, which runs three times as
    /// fast as real time. The number must be large, since the game makes long pauses before it tries again.
    template <class Holds> static bool Happens(Holds holds, double seconds = 300.0)
    {
        constexpr float frame = 1.0f / 30.0f;
        for (; !holds(); seconds -= frame) {
            if (seconds <= 0.0) return false;
            Loop::Frame(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return true;
    }
    static void Pass(double seconds)
    {
        (void)Happens([] { return false; }, seconds);
    }
    static int64_t Told(const std::string& question)
    {
        return Text::ToInt64(WebRequest::Get(GameProcess::Argument() + question).SendAndWait().body).value_or(-1);
    }
    static void GoHome()
    {
        UIManager::SetIntroComplete(true);
        (void)RunUntilMenu(UIManager::MenuState::HOME);
    }
    /// Waits while the game restarts by itself, as it does after the player has gone on on another device.
    static void WaitForGame()
    {
        const bool isThere = GameManager::m_instance && GameManager::IsInitializationComplete() &&
                             GameManager::Manager<PlayerSaveData>()->Loaded();
        if (!isThere) EXPECT_TRUE(IsAtHomeAgain());
        GoHome();
    }
    static int64_t Cash() { return PlayerData::Current().m_wallet.Cash(); }
    static int64_t Kits()
    {
        const ItemId one = StackKind::Normalized({eItemCategory::HEAL_REVIVE_KIT, 1});
        const PlayerInventory& inventory = *PlayerData::Current().m_inventory;
        int64_t all = inventory.m_ItemsInventory.Count(one);
        for (const auto& spare : inventory.GetStashList()) // the stash, for items that exceed the 50 a player can hold
            if (spare->m_id == one) all += spare->GetQuantity();
        for (const auto& message : Gifts())
            for (const RewardItem& item : message->m_RewardItem) all += item.m_quantity;
        return all;
    }
    static PlayerInbox::Messages Gifts()
    {
        PlayerInbox::Messages gifts = PlayerInbox::Claimable(PlayerInbox::Current().GetMessages());
        std::erase_if(gifts, [](const auto& message) {
            return message->m_RewardItem.front().m_ItemCategory != eItemCategory::HEAL_REVIVE_KIT;
        });
        return gifts;
    }
    static const StoreDataItem& SeasonPass()
    {
        return *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.season_pass");
    }
    static bool HasPass() { return PlayerData::Current().m_inventory->m_OwnedSeasonPass.LastsUntil() > 0; }
    /// Returns the player's gold, plus the price of the season pass if the player has bought it.
    static int64_t GoldOfAll()
    {
        return Gold() + (HasPass() ? static_cast<int64_t>(SeasonPass().CostOf(1).Amount) : 0);
    }
    static bool IsLinked() { return Backend::IsInitialized() && Backend::Instance()->player->IsFBLinked(); }
    /// Whether one of the player's own chat messages shows twice.
    static bool HearsAnEcho()
    {
        const auto clan = AllianceManager::MyClan();
        std::set<std::string> lines;
        if (clan)
            for (const auto& activity : clan->activities.GetActivities(ActivityType::CLAN_USER_MSG))
                if (const auto* line = activity->As<QV_ClanActivityMessage>(); !lines.insert(line->message).second)
                    return true;
        return false;
    }

    static void SignInOrOut()
    {
        if (!AsyncGameManager::CanSignIn()) {
            const auto end = [] { --m_open; };
            ++m_open;
            Backend::Instance()->DeLinkSocialAccount(
                QV_Login_Type::Facebook, ReplyTag().Either(Backend::OnDeLinkSocialAccountSuccessEvent, end, end));
            return;
        }
        AsyncGameManager::GetInstance()->SignIn();
        const auto browser =
            WebRequest::PostForm(Browser::LastAddress(), {{"login", "Oak"}, {"password", "a long secret"}}).Send();
        (void)Happens([&] { return browser->IsDone(); });
    }

    static std::string Step(std::mt19937& dice)
    {
        const auto chance = [&](unsigned below) { return static_cast<unsigned>(dice()) % below; };
        AllianceManager& alliance = *AllianceManager::Instance();
        const auto clan = AllianceManager::MyClan();
        switch (chance(14)) {
        case 0:
        case 1:
        case 2:
            if (clan) return alliance.Donate(eCurrency::Cash, 100, {{eCurrency::Cash, 100}}), "donates";
            alliance.Create({{"name", "Oaks " + std::to_string(chance(1'000'000))}, {"membership", "open"}});
            return "founds";
        case 3:
        case 4: {
            if (!clan) return "looks";
            (void)Told("/join/" + clan->id);
            RewardItem gift;
            gift.m_ItemCategory = eItemCategory::HEAL_REVIVE_KIT;
            gift.m_subType1 = 1;
            alliance.SendGift(QV_User::Create("Beth"), gift, {eCurrency::Cash, 10});
            return "gives";
        }
        case 5:
            PlayerInbox::Current().Claim(Gifts());
            return "claims";
        case 6:
            (void)Told("/give");
            if (Backend::IsInitialized()) Backend::Instance()->LoadUserInventory({});
            return "gets";
        case 7:
            if (clan && chance(3) == 0) return alliance.Leave(), "leaves";
            // the player may choose another name before the servers have answered about the first one
            for (unsigned times = 1 + chance(2); times > 0; --times) {
                (void)AsyncGameManager::UpdateUserName(NameOf(chance(names)));
                Pass(0.2);
            }
            return "is renamed";
        case 8:
            if (chance(3) > 0) return "waits";
            GameManager::m_instance->RelaunchGame();
            EXPECT_TRUE(IsAtHomeAgain());
            GoHome();
            return "begins anew";
        case 9:
            if (!clan || !clan->IsChatConnected()) return "is silent";
            return clan->SendChatMessage("Hello " + std::to_string(dice())) ? "talks" : "can't talk";
        case 10: {
            AllianceWarManager& war = *AllianceWarManager::Instance();
            if (!clan || !war.CanParticipate()) return "sees no war";
            ++m_open;
            war.AttemptEnlist(!war.IsEnlisted(), [](bool) { --m_open; });
            return "enlists";
        }
        case 11:
            if (!Backend::IsInitialized()) return "has no account";
            return SignInOrOut(), "signs in or out";
        case 12:
            if (HasPass()) return "has the pass";
            ++m_open;
            Till::Buy(SeasonPass(), 1, [](bool) { --m_open; });
            return "buys a pass";
        default:
            GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
            return "saves";
        }
    }

    /// Describes where the game and its server disagree; empty if they agree.
    static std::string Faults()
    {
        if (!Backend::IsInitialized()) return "the player has no account";
        std::string faults;
        const auto check = [&](bool holds, const std::string& fault) { faults += holds ? "" : fault + "; "; };
        const auto clan = AllianceManager::MyClan();
        const AllianceWarManager& war = *AllianceWarManager::Instance();
        check(m_open == 0, std::to_string(m_open) + " answers are missing");
        for (const auto kind : {KeptRequest::Kind::CreateClan, KeptRequest::Kind::Gift, KeptRequest::Kind::Donation})
            check(!KeptRequests::IsWaiting(kind), "the player has paid, and still waits for the " + EnumText(kind));
        check(!Backend::IsBusy(), "the servers are asked for ever");
        check(!PanelConnecting::IsNeeded(), "the game says for ever that it asks");
        check(!GameManager::Manager<PlayerSaveData>()->IsBusySaving, "the game saves for ever");
        check(Cash() + Told("/worth") == money,
              "the player's money is off by " + std::to_string(Cash() + Told("/worth") - money));
        check(GoldOfAll() == Told("/gold"),
              "the player's gold is off by " + std::to_string(GoldOfAll() - Told("/gold")));
        check(Kits() + Told("/waiting") == Told("/given"), "the player has " + std::to_string(Kits()) + " kits, " +
                                                               std::to_string(Told("/waiting")) + " wait, of " +
                                                               std::to_string(Told("/given")));
        check(Told("/named/" + Backend::userName) == 1, "nobody is called " + Backend::userName);
        check(Told("/linked") == IsLinked(), IsLinked() ? "only the game knows that the player has signed in"
                                                        : "only the server knows that the player has signed in");
        check(!HearsAnEcho(), "a line came twice");
        if (clan && war.CanParticipate())
            check(Told("/enlisted/" + war.CurrentEventData()->league->id + "/" + clan->id + "/" + Backend::userName) ==
                      war.IsEnlisted(),
                  war.IsEnlisted() ? "only the game knows that the alliance goes to war"
                                   : "only the server knows that the alliance goes to war");
        return faults;
    }
    /// Whether everything has arrived within five minutes of game time. That long, since the game waits before it
    /// repeats a request that wasn't answered.
    static bool HasAllOfIt()
    {
        constexpr double pause = 1.5;
        std::string faults;
        for (double seconds = 300.0; seconds > 0.0; seconds -= pause) {
            if (Backend::IsInitialized()) Backend::Instance()->LoadUserInventory({});
            Pass(pause);
            if ((faults = Faults()).empty()) return true;
        }
        ADD_FAILURE() << faults;
        return false;
    }

private:
    Connection m_answers;
    static inline int m_open = 0; // requests without an answer yet
};

TEST_F(OnlineWalkRun, DISABLED_HasAnAccount)
{
    ASSERT_TRUE(SignUp(NameOf(0)));
    PlayerData::Current().m_XpLevels.AddXp(100'000); // enough to chat, and to buy a pass
    GoHome();
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    SignIn("Oak");
    ASSERT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    Pass(3.0); // waits until the rewards for signing in have arrived
    (void)wallet.AttemptCredit(eCurrency::Cash, static_cast<int>(money - wallet.Cash()), "test");
    ASSERT_TRUE(Saves(4321));
    (void)Told("/had/" + std::to_string(Kits()));
    (void)Told("/earned/" + std::to_string(Gold()));
}

TEST_F(OnlineWalkRun, DISABLED_HasASecondDevice)
{
    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupProfileSelect>());
    Shown<PanelPopupProfileSelect>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
}

/// Checks that everything is as the other device has left it, and then does random things.
TEST_F(OnlineWalkRun, DISABLED_Walks)
{
    std::mt19937 dice(static_cast<unsigned>(Told("/seed")));
    GoHome();
    ASSERT_TRUE(HasAllOfIt());
    (void)Told("/storm/1");
    std::string trail;
    for (int steps = 12; steps > 0; --steps) {
        WaitForGame();
        trail += Step(dice) + ", ";
        Pass(0.1 * (dice() % 20));
    }
    (void)Told("/storm/0");
    std::cout << "The player " << trail << "and is at rest." << std::endl;
    EXPECT_TRUE(HasAllOfIt());
    // sends the whole save to the servers, for the player's other device
    GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
    EXPECT_TRUE(Happens([] { return !GameManager::Manager<PlayerSaveData>()->IsBusySaving; }));
}

TEST_F(OnlineWalkRun, DISABLED_HasAllOfIt)
{
    GoHome();
    EXPECT_TRUE(HasAllOfIt());
}

/// The servers, and a proxy before them that breaks some answers and counts what the player does at the servers.
class OnlineWalk : public testing::Test
{
protected:
    OnlineWalk()
    {
        m_item = server.AddItem(Json::Members{{"name", kit}, {"status", "ACTIVE"}});
        server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}}});
        Json war = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr({})[0];
        Json phases = Json::Object();
        int minutes = 3000; // minutes for which alliances may enlist
        for (const auto& [phase, end] : war["phases"].AllMembers()) phases.Set(phase, minutes += 1000);
        war.Set("phases", phases);
        war.Set("first", DateTime::UtcNow().UnixSeconds());
        for (const char* length : {"everyMinutes", "lastsMinutes"}) war.Set(length, 9999);
        server.SetLeagues(Json::Items{war});
        server.StandBetween([this](const auto& request, const auto& answer) { return Between(request, answer); });
    }
    void SetUp() override { ASSERT_TRUE(server.OpenChat()); }
    int Run(const std::string& what, const TemporaryFolder& device) const
    {
        return GameProcess("OnlineWalkRun.DISABLED_" + what, device.Path(), server.Url("")).Wait();
    }
    void BeginOn(const TemporaryFolder& one, const TemporaryFolder& two)
    {
        ASSERT_EQ(Run("HasAnAccount", one), 0);
        m_device = LastDeviceAt(server);
        ASSERT_EQ(Run("HasASecondDevice", two), 0);
    }
    /// Waits before the other device is used, since saves are told apart by the second in which they were written.
    static void TakeUpAnother() { std::this_thread::sleep_for(std::chrono::seconds(2)); }
    /// Lets the player do random things on this device, where the test may kill the game. Returns false if the game has
    /// reported a fault.
    bool Walks(const TemporaryFolder& device, std::mt19937& dice)
    {
        constexpr double longest = 1000.0; // most seconds that the game may take, even on a busy machine
        TakeUpAnother();
        m_seed = static_cast<unsigned>(dice());
        const bool isKilled = dice() % 2 == 0;
        const double end = isKilled ? 0.5 * (dice() % 10) : longest;
        GameProcess walking("OnlineWalkRun.DISABLED_Walks", device.Path(), server.Url(""));
        const auto isOver = [&] { return !walking.IsRunning(); };
        (void)RunFramesUntil([&] { return isOver() || m_disturbs; }, longest);
        const bool hasEnded = RunFramesUntil(isOver, end);
        if (!hasEnded) walking.Kill();
        m_disturbs = false;
        return hasEnded ? walking.Wait() == 0 : isKilled;
    }

private: // declared before the server, since its threads use these members until it ends
    std::string m_item;
    std::string m_device; // the device key with which the test acts as the player
    std::mutex m_lock;
    std::mt19937 m_dice{std::random_device{}()};
    std::set<std::string> m_keys;
    std::atomic<int64_t> m_worth = 0, m_given = 0, m_gold = 0;
    std::atomic<unsigned> m_seed = 0;
    std::atomic<bool> m_disturbs = false;

protected:
    BackendServer server;

private:
    Json Player()
    {
        for (unsigned i = 0; i < names; ++i)
            if (Json player = server.Player(NameOf(i)); !player.IsNull()) return player;
        return {};
    }
    StandInReply Between(const StandInRequest& request, const StandInServer::Handler& answer)
    {
        const auto number = [](int64_t told) { return StandInReply{.body = std::to_string(told)}; };
        const auto isAsked = [&](std::string_view question) { return request.path.starts_with(question); };
        const auto last = [&] { return request.path.substr(request.path.rfind('/') + 1); };
        if (isAsked("/seed")) return number(m_seed);
        if (isAsked("/worth")) return number(m_worth);
        if (isAsked("/given")) return number(m_given);
        if (isAsked("/gold")) return number(m_gold);
        if (isAsked("/enlisted/")) {
            // the request's path, which names a war, an alliance and a player
            const std::vector<std::string> about = Text::Split(request.path, "/");
            const Json asked = Json::Members{{"leagueId", about[2]}, {"clanId", about[3]}, {"userName", about[4]}};
            return number(
                Text::Contains(Post(answer, "/qvgamesapi/userParticipate/get", asked.Write()), R"("status":"1")"));
        }
        if (isAsked("/storm/")) return m_disturbs = last() == "1", number(1);
        if (isAsked("/linked")) return number(!Player()["attribs"]["fbid"].Text().empty());
        if (isAsked("/earned/")) return m_gold = Text::ToInt64(last()).value_or(0), number(1);
        if (isAsked("/had/")) return m_given = Text::ToInt64(last()).value_or(0), number(1);
        if (isAsked("/waiting")) return number(Player()["items"][m_item]["units"].Int64());
        if (isAsked("/named/")) return number(!server.Player(last()).IsNull());
        if (isAsked("/join/")) return number(Done(answer, "groups/clan/" + last() + "/user/username/Beth/join", {}));
        if (isAsked("/give")) {
            constexpr int units = 3;
            const std::string name = Player()["attribs"]["username"].Text();
            const bool isGiven = Done(answer, "inventory/user/username/" + name + "/" + m_item + "/acquire",
                                      "units=" + std::to_string(units));
            m_given += isGiven ? units : 0;
            return number(isGiven);
        }

        std::unique_lock guard(m_lock);
        const unsigned luck = m_disturbs ? m_dice() % 100 : 100, late = m_disturbs ? m_dice() % 100 : 100;
        guard.unlock();
        if (luck < 6) return StandInReply{.status = 502};
        StandInReply reply = answer(request);
        Count(request, reply);
        if (luck < 12) reply.breaksOffAfter = 1;
        if (late < 15) reply.delaySeconds = 0.06 * late;
        return reply;
    }
    std::string Post(const StandInServer::Handler& answer, const std::string& path, const std::string& body) const
    {
        StandInRequest request;
        request.method = "POST";
        request.path = path;
        request.body = body;
        request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
        request.headers.Add("Device-Key", m_device);
        return answer(request).body;
    }
    bool Done(const StandInServer::Handler& answer, const std::string& path, const std::string& form) const
    {
        return Text::Contains(Post(answer, "/v1/app/kravix/" + path, form), "\"ok\"");
    }
    /// Counts the player's payments. Each has a key, by which a repeated request counts only once.
    void Count(const StandInRequest& request, const StandInReply& reply)
    {
        std::string key;
        int64_t paid = request.path.ends_with("/new") ? 500 : request.path.ends_with("/acquire") ? 10 : 0;
        for (const auto& [name, value] : request.Fields()) {
            if (name == "once") key = value;
            if (name == "currency_2") paid = Text::ToInt64(value).value_or(0);
        }
        if (key.empty() || request.path.ends_with("/debit") || !Text::Contains(reply.body, "\"ok\"")) return;
        const std::lock_guard guard(m_lock);
        if (m_keys.insert(key).second) m_worth += paid;
    }
};

TEST_F(OnlineWalk, LosesAndDoublesNothing)
{
    std::mt19937 dice = NewDice();
    TemporaryFolder one, two;
    BeginOn(one, two);
    for (int walk = 1; walk <= Asked("WALKS", 1) && !HasFailure(); ++walk)
        for (const TemporaryFolder* device : {&one, &two}) ASSERT_TRUE(Walks(*device, dice)) << "in walk " << walk;
    for (const TemporaryFolder* device : {&one, &two}) {
        TakeUpAnother();
        EXPECT_EQ(Run("HasAllOfIt", *device), 0);
    }
}
