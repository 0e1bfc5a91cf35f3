// A player with two devices does in any order what changes his account, while answers come late, broken or never, and
// his game is killed now and then. Once all is quiet he has what he paid for or his money, and each gift once, on
// either device and at the server. Each run walks once; WALKS=200 build/game_tests --gtest_filter=OnlineWalk.* as often
// as that, and SEED=N as before.
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Files.h"
#include "game/online/AccountRun.h"
#include "online/PaidRequests.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/ServerSave.h"
#include "social/alliance/AllianceManager.h"
#include "support/Dice.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"

#include <mutex>
#include <set>

using Backend = QV_AsyncMultiplayer;

static constexpr const char* kit = "HEAL_REVIVE_KIT`1`0"; // what players give each other here
static constexpr int64_t money = 1'000'000;               // that he begins with
static constexpr int names = 10;                          // that he goes by

static std::string NameOf(unsigned number) { return "Oak" + std::to_string(number); }

/// What he does, in a process of his own. Whoever stands before the server tells what became of it there.
class OnlineWalkRun : public AccountRun
{
protected:
    static void Pass(double seconds)
    {
        (void)RunFramesUntil([] { return false; }, seconds);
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
    static int64_t Cash() { return PlayerData::Current().m_wallet.Cash(); }
    static int64_t Kits()
    {
        const ItemInfo info(eItemCategory::HEAL_REVIVE_KIT, 1, 0, 0, 0);
        int64_t all = PlayerData::Current().m_inventory->m_ItemsInventory.Count(info.Id());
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
    static bool IsIdle()
    {
        using enum PaidRequest::Kind;
        return !PaidRequests::IsWaiting(CreateClan) && !PaidRequests::IsWaiting(Gift) &&
               !PaidRequests::IsWaiting(Donation);
    }

    static std::string Step(std::mt19937& dice)
    {
        const auto chance = [&](unsigned below) { return static_cast<unsigned>(dice()) % below; };
        AllianceManager& alliance = *AllianceManager::Instance();
        const auto clan = AllianceManager::MyClan();
        switch (chance(10)) {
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
            (void)AsyncGameManager::UpdateUserName(NameOf(chance(names)));
            return "is renamed";
        case 8:
            if (chance(3) > 0) return "waits";
            GameManager::m_instance->RelaunchGame();
            EXPECT_TRUE(IsAtHomeAgain());
            GoHome();
            return "begins anew";
        default:
            GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
            return "saves";
        }
    }

    /// Nothing where both sides agree.
    static std::string Faults()
    {
        if (!Backend::IsInitialized()) return "he has no account";
        std::string faults;
        const auto check = [&](bool holds, const std::string& fault) { faults += holds ? "" : fault + "; "; };
        check(IsIdle() && !Backend::IsBusy() && !PanelConnecting::isActive, "a question is open");
        check(!GameManager::Manager<PlayerSaveData>()->IsBusySaving, "he saves for ever");
        check(Cash() + Told("/worth") == money,
              "his money is off by " + std::to_string(Cash() + Told("/worth") - money));
        check(Kits() + Told("/waiting") == Told("/given"), "he has " + std::to_string(Kits()) + " kits, " +
                                                               std::to_string(Told("/waiting")) + " wait, of " +
                                                               std::to_string(Told("/given")));
        check(Told("/named/" + Backend::userName) == 1, "nobody is called " + Backend::userName);
        return faults;
    }
};

TEST_F(OnlineWalkRun, DISABLED_HasAnAccount)
{
    ASSERT_TRUE(SignUp(NameOf(0)));
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    (void)wallet.AttemptCredit(eCurrency::Cash, static_cast<int>(money - wallet.Cash()), "test");
    (void)Told("/had/" + std::to_string(Kits()));
    ASSERT_TRUE(Saves(4321));
    SignIn("Oak");
    ASSERT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
}

TEST_F(OnlineWalkRun, DISABLED_HasASecondDevice)
{
    SignIn("Oak");
    ASSERT_TRUE(Comes<PanelPopupProfileSelect>());
    Shown<PanelPopupProfileSelect>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
}

TEST_F(OnlineWalkRun, DISABLED_Walks)
{
    std::mt19937 dice(static_cast<unsigned>(Told("/seed")));
    GoHome();
    std::string trail;
    for (int steps = 12; steps > 0; --steps) {
        trail += Step(dice) + ", ";
        Pass(0.05 * (dice() % 20));
    }
    std::cout << "He " << trail << "and goes." << std::endl;
}

TEST_F(OnlineWalkRun, DISABLED_HasAllOfIt)
{
    constexpr double longest = 60.0, pause = 2.0;
    GoHome();
    std::string faults;
    const auto agree = [&] {
        if (Backend::IsInitialized()) Backend::Instance()->LoadUserInventory({});
        Pass(pause);
        return (faults = Faults()).empty();
    };
    EXPECT_TRUE(RunFramesUntil(agree, longest)) << faults;
    GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true); // for the other device
    EXPECT_TRUE(RunFramesUntil([] { return !GameManager::Manager<PlayerSaveData>()->IsBusySaving; }));
}

/// The servers, and somebody on the way to them who breaks what he likes and counts what is done there.
class OnlineWalk : public testing::Test
{
protected:
    OnlineWalk()
    {
        m_item = server.AddItem(Json::Members{{"name", kit}, {"status", "ACTIVE"}});
        server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}}});
        server.StandBetween([this](const auto& request, const auto& answer) { return Between(request, answer); });
    }
    int Run(const std::string& what, const TemporaryFolder& device) const
    {
        return GameProcess("OnlineWalkRun.DISABLED_" + what, device.Path(), server.Url("")).Wait();
    }
    void Walk(std::mt19937& dice)
    {
        TemporaryFolder one, two;
        ASSERT_EQ(Run("HasAnAccount", one), 0);
        m_device = Files::Read(one / "device-key").ValueOr("");
        ASSERT_EQ(Run("HasASecondDevice", two), 0);
        for (const TemporaryFolder* device : {&one, &two}) {
            m_seed = static_cast<unsigned>(dice());
            m_disturbs = true;
            GameProcess walking("OnlineWalkRun.DISABLED_Walks", device->Path(), server.Url(""));
            const double end = dice() % 2 == 0 ? 60.0 : 4.0 + dice() % 8; // it may be killed
            (void)RunFramesUntil([&] { return !walking.IsRunning(); }, end);
            walking.Kill();
            m_disturbs = false;
        }
        for (const TemporaryFolder* device : {&two, &one}) EXPECT_EQ(Run("HasAllOfIt", *device), 0);
    }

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
    bool Done(const StandInServer::Handler& answer, const std::string& path, const std::string& form) const
    {
        StandInRequest request;
        request.method = "POST";
        request.path = "/v1/app/kravix/" + path;
        request.body = form;
        request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
        request.headers.Add("Device-Key", m_device);
        return Text::Contains(answer(request).body, "\"ok\"");
    }
    /// What he has paid, by the key that makes a second try harmless.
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

    std::string m_item;
    std::string m_device; // in whose name he gets something
    std::mutex m_lock;
    std::mt19937 m_dice{std::random_device{}()};
    std::set<std::string> m_keys;
    std::atomic<int64_t> m_worth = 0, m_given = 0;
    std::atomic<unsigned> m_seed = 0;
    std::atomic<bool> m_disturbs = false;
};

TEST_F(OnlineWalk, LosesAndDoublesNothing)
{
    std::mt19937 dice = NewDice();
    Walk(dice);
}
