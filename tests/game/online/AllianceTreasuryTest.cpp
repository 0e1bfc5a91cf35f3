// What a member gives: money to the alliance, and things to others.
#include "backend/QV_Player.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/net/WebRequest.h"
#include "engine/ui/Widgets.h"
#include "game/online/AccountRun.h"
#include "player/Donations.h"
#include "screens/alliance/treasury/PanelMenuAllianceTreasury.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelectGroupObject.h"
#include "support/Hears.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/shared/PanelMenuItemObject.h"

using Backend = QV_AsyncMultiplayer;

class Giver : public AccountRun
{
protected:
    static int64_t Cash() { return PlayerData::Current().m_wallet.Cash(); }
    // Waits for the message popup, copies its text before pressing the button, and runs on for
    // half a second. Each call answers one message, so a step that leads to a message needs its
    // own call.
    static std::string Answer()
    {
        EXPECT_TRUE(Comes<PanelPopupOk>());
        const std::string text = UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo");
        Shown<PanelPopupOk>()->OnButton_Center();
        UiPlayer::RunSeconds(0.5f);
        return text;
    }
};

// GoogleTest skips names that begin with DISABLED_ in a normal run, where no server address would
// be given.
TEST_F(Giver, DISABLED_GivesMoneyAndThings)
{
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    // Level 8 is below the 20 that the last shelf of gifts asks for, so there is something that
    // the player may not choose.
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "test");
    EXPECT_TRUE(Hears(Backend::OnCreateClanSuccessEvent, [] {
        Backend::Instance()->clans.CreateClan(
            Json::Members{{"name", "Oak Hill"}, {"membership", "open"}, {"tag", "OAK"}}, {});
    }));
    const auto clan = Backend::Instance()->PlayersClan();
    const std::string join = "/v1/app/kravix/groups/clan/" + clan->id + "/user/username/Beth/join";
    (void)WebRequest::PostForm(GameProcess::Argument() + join, {}).SendAndWait();
    // Beth joined without Ann's game taking part, so the list of members is asked for again before
    // it is checked.
    EXPECT_TRUE(
        Hears(Backend::OnClanListMembersSuccessEvent, [] { Backend::Instance()->clans.GetClanMembers(true, {}); }));
    ASSERT_TRUE(clan->HasMember("Beth"));

    constexpr int treasury = 5;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    UiPlayer::RunSeconds(1.5f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(treasury);
    UiPlayer::RunSeconds(0.5f);
    auto& panel = *Scenes::FindComponent<PanelMenuAllianceTreasury>();
    const int64_t before = Cash();
    UiPlayer::Click(panel, "buttonCash");
    ASSERT_TRUE(Comes<PanelPopupAllianceDonate>());
    auto& donate = *Shown<PanelPopupAllianceDonate>();
    // A drag over no distance, without a release, keeps the button pressed while the next 0.8
    // seconds pass.
    UiPlayer::Drag(UiPlayer::Find(donate, "buttonMore"), {0, 0}, 1);
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Release();
    EXPECT_NE(UiPlayer::TextOf(donate, "DonateValueStr"), "100") << "it counts on while it is held";
    // How far the amount has counted depends on the frames that ran, so a huge step down brings it
    // to its lower limit first. The step of 20 then leads to a known amount, the 200 checked
    // below.
    donate.OnButton_Change(-1'000'000);
    donate.OnButton_Change(20);
    donate.OnButton_ChangeGold(-1);
    UiPlayer::Click(donate, "buttonDonate");
    EXPECT_EQ(Answer(), "Your alliance thanks you!");
    EXPECT_EQ(Cash(), before - 200);
    EXPECT_EQ(UiPlayer::TextOf(panel, "clanWalletCash"), "200");
    UiPlayer::Picture("alliance_treasury");
    (void)WebRequest::PostForm(GameProcess::Argument() + "/v1/app/kravix/wallet/groups/clan/" + clan->id + "/credit",
                               {{"currency_2", "50"}})
        .SendAndWait();
    // The credit went to the server only, so the open panel must notice it by itself: 200 from Ann
    // and 50 more make 250.
    EXPECT_TRUE(RunFramesUntil([&] { return UiPlayer::TextOf(panel, "clanWalletCash") == "250"; }, 30.0))
        << "a friend gives, too";
    // The key ends in the member's name in small letters. The value is the server's time and two
    // numbers, divided by bars.
    const std::string ofBeth = R"({"_custom_stats_beth": ")" + std::to_string(Backend::TimeInSeconds()) + R"(|0|50"})";
    (void)WebRequest::PostForm(GameProcess::Argument() + "/v1/app/kravix/groups/clan/" + clan->id,
                               {{"mode", "username"}, {"id", "Beth"}, {"attributes", ofBeth}})
        .SendAndWait();
    EXPECT_TRUE(RunFramesUntil([&] { return panel.donorGrid->Children().size() == 2; }, 30.0))
        << "and her name comes, too";
    UiPlayer::Picture("alliance_treasury_both");
    (void)WebRequest::PostForm(GameProcess::Argument() + "/v1/app/kravix/profile/username/Beth",
                               {{"attrib:username", "Flora"}})
        .SendAndWait();
    EXPECT_TRUE(
        Hears(Backend::OnClanListMembersSuccessEvent, [] { Backend::Instance()->clans.GetClanMembers(true, {}); }));
    ASSERT_TRUE(clan->HasMember("Flora"));
    UiPlayer::RunSeconds(0.5f);
    // Her gift is still stored under the old name. The grid must neither drop her nor show her
    // twice.
    EXPECT_EQ(panel.donorGrid->Children().size(), 2) << "whatever she is called";

    // The player tries to choose more cash than the wallet contains. The popup must stop at the wallet's amount.
    UiPlayer::Click(panel, "buttonCash");
    ASSERT_TRUE(Comes<PanelPopupAllianceDonate>());
    Shown<PanelPopupAllianceDonate>()->OnButton_Change(1'000'000);
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupAllianceDonate>(), "DonateValueStr"), Texts::Fill("{0:n0}", Cash()));
    Shown<PanelPopupAllianceDonate>()->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);

    // Taken anew after the donation, so that the difference at the end is the price of the gift
    // alone.
    const int64_t rest = Cash();
    Popups::Open<PanelPopupAllianceDonateSelect>(clan->GetMember("Beth"));
    ASSERT_TRUE(Comes<PanelPopupAllianceDonateSelect>());
    auto& shelf = *Shown<PanelPopupAllianceDonateSelect>()
                       ->Object()
                       .GetAllInChildren<PanelPopupAllianceDonateSelectGroupObject>()
                       .back();
    EXPECT_EQ(UiPlayer::TextOf(shelf, "labelTitle"), "From level 20");
    // An item without a handler in OnSelect can't be chosen.
    EXPECT_FALSE(shelf.Object().GetAllInChildren<PanelMenuItemObject>().front()->OnSelect)
        << "the player is at level 8, and shouldn't be able to choose this";
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_gifts");
    UiPlayer::Click(*Shown<PanelPopupAllianceDonateSelect>(), "buttonSelect");
    EXPECT_EQ(Answer(), "Your gift will be there in a moment.");
    EXPECT_EQ(Cash(), rest - 40);
}

TEST(AllianceTreasury, TakesWhatMembersGive)
{
    BackendServer server;
    std::string kit;
    // The server needs an item for each gift it is to hand out. The id of one kit is kept, since
    // Beth's items are looked up by id at the end.
    for (const auto& [name, description] : Donations::Load().KnownToServers()) {
        const std::string id = server.AddItem(Json::Members{{"name", name}, {"status", "ACTIVE"}});
        if (name == "ALLIANCE_HEAL_REVIVE_KIT`0`0") kit = id;
    }
    server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}}});
    // number of requests that get lost when Ann's game tells the others what she has given
    std::atomic<int> lost = 3;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool tellsIt = Text::Contains(request.body, "_custom_stats_ann");
        // Only requests that tell of the gift use up the counter, so the first three of them fail
        // and the fourth gets through. The decrement itself decides, so two requests at the same
        // moment can't both take the last loss.
        return tellsIt && lost > 0 && lost-- > 0 ? StandInReply{.status = 503} : answer(request);
    });
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Giver.DISABLED_GivesMoneyAndThings", ann.Path(), server.Url("")).Wait(), 0);
    EXPECT_EQ(server.Player("Beth")["items"][kit]["units"].Int(), 1);
    // The profile is asked for with the key of the device that the server saw last, which is
    // Ann's.
    const Json told = Ask(server, "profile/username/Ann", LastDeviceAt(server))["groups"]["clan"]["attributes"];
    EXPECT_TRUE(Text::Contains(told["_custom_stats_ann"].Text(), "|200|")) << "the others see what she has given";
}
