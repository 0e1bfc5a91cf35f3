// Players and their alliance, each on a separate device, through their screens: one founds it, another one finds it, is
// let in and promoted, and invites a third.
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/ui/Widgets.h"
#include "game/AllPressed.h"
#include "game/online/AccountRun.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAlliance.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "screens/alliance/PanelMenuAllianceClanObject.h"
#include "screens/alliance/PanelMenuAllianceClanSearch.h"
#include "screens/alliance/PanelMenuAllianceCreate.h"
#include "screens/alliance/PanelMenuAllianceFeed.h"
#include "screens/alliance/PanelMenuAllianceInfo.h"
#include "screens/alliance/PanelMenuAllianceMembers.h"
#include "screens/alliance/players/PanelMenuAllianceMemberObject.h"
#include "screens/alliance/players/PanelMenuSocialUserObject.h"
#include "screens/alliance/players/PanelPlayerBubble.h"
#include "screens/alliance/players/PanelPlayerBubbleObject.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "screens/alliance/popups/PanelPopupAllianceEdit.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/inbox/PanelMenuSocialInbox.h"
#include "screens/inbox/PanelMenuSocialInboxObject.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/InviteMessages.h"
#include "social/events/BattleGroupData.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

namespace {

// Plays the life of one alliance through the game's screens. Each DISABLED_ test is one player's
// step and runs in a game process of its own; TakeInPlayersUntilTheLastOneCloses starts them in
// order. What one step leaves behind reaches the next through the shared server and through the
// folder that serves as the player's device, so a step relies on those before it. This fixture
// gives the steps their helpers, which press controls and wait for popups and answers. The
// AllianceNames tests stand apart and check texts without a server.
class AllianceScreensRun : public AccountRun
{
protected:
    /// Waits until the server has the player's last changes, and all locks are released.
    void TearDown() override
    {
        // Has to come before the base class's teardown: the next step, often another player's,
        // starts as soon as this process ends and builds on what the server has by then.
        EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
        AccountRun::TearDown();
    }
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }
    static QV_Player& Player() { return *QV_AsyncMultiplayer::Instance()->player; }
    static void BecomeSomebody(const std::string& name)
    {
        ASSERT_TRUE(SignUp(name));
        // An ASSERT that fails inside PassTitle leaves only PassTitle. The macro makes this helper
        // stop as well.
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
        (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "test");
        ASSERT_TRUE(Saves(100));
    }
    static void OpenPage()
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        UiPlayer::RunSeconds(1.5f);
    }
    // The same number leads to different pages: tab 1 is the form for founding while the player
    // has no alliance, and the list of members once there is one.
    static void OpenTab(int tab)
    {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.5f);
    }
    static std::string ChosenTab()
    {
        for (const auto* tab : Part<PanelMenuSubNavigation>().Object().GetAllInChildren<PanelMenuSubNavigationObject>())
            if (tab->objSelected->IsActive()) return tab->labelSelected->Text();
        return {};
    }
    // The component must exist, since the pointer is followed unchecked. Where it appears only
    // after an answer from the server, the steps first wait for FindComponent to return something.
    template <class T> static T& Part() { return *Scenes::FindComponent<T>(); }
    /// Presses one of the buttons in the menu beside a player's name.
    static void Press(const std::string& button)
    {
        // The return ends the search at the first button with this text, so the failure below is
        // reached only if there is none.
        for (auto* one : Part<PanelPlayerBubble>().Object().GetAllInChildren<PanelPlayerBubbleObject>())
            if (one->labelButton->Text() == button) return UiPlayer::Click(one->Object());
        ADD_FAILURE() << "no " << button;
    }
    static void Choose(const std::string& member, const std::string& button)
    {
        for (auto* row : Part<PanelMenuAllianceMembers>().Object().GetAllInChildren<PanelMenuAllianceMemberObject>())
            if (UiPlayer::TextOf(*row, "labelName") == member) UiPlayer::Click(row->Object());
        // The click on the row opens the menu in which Press looks for the button, and the menu
        // needs some frames to appear.
        UiPlayer::RunSeconds(0.2f);
        Press(button);
    }
    static void Confirm()
    {
        ASSERT_TRUE(Comes<PanelPopupYesNo>());
        // The right button agrees. To decline, FollowsTheInvitation clicks the left one instead.
        Shown<PanelPopupYesNo>()->OnButton_Right();
    }
    /// Changes the alliance's description. Meanwhile, the leader's other device chooses another country, which must
    /// stay.
    static void ChangeWordsOnly()
    {
        UiPlayer::Click(Part<PanelMenuAllianceInfo>(), "buttonEdit");
        ASSERT_TRUE(Comes<PanelPopupAllianceEdit>());
        UiPlayer::RunSeconds(0.5f);
        // Goes past the popup, which is open already and knows only the former country. If its
        // update sent all fields back instead of the changed ones, it would undo this choice.
        QV_AsyncMultiplayer::Instance()->clans.UpdateClan(Json::Members{{"country", "JP"}}, {});
        // Waits until this game has heard of the new country. Otherwise the update could overtake
        // the change, and the check at the end would prove nothing.
        ASSERT_TRUE(Happens([] { return Player().clan->country == "JP"; }));
        Shown<PanelPopupAllianceEdit>()->inputDescription->SetValue("We bring tea.");
        Shown<PanelPopupAllianceEdit>()->OnButton_Update();
        EXPECT_TRUE(Happens([] { return !Shown<PanelPopupAllianceEdit>(); }));
        EXPECT_EQ(Player().clan->description, "We bring tea.");
        EXPECT_EQ(Player().clan->country, "JP");
    }
    static void ReadAnswer(const std::string& text)
    {
        ASSERT_TRUE(Comes<PanelPopupOk>());
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), text);
        // Closes the answer, so that the next call waits for a new one and doesn't read this one
        // again.
        Shown<PanelPopupOk>()->OnButton_Center();
        UiPlayer::RunSeconds(0.5f);
    }
};

class AllianceScreens : public testing::Test
{
protected:
    static int Run(const char* what, const TemporaryFolder& device, const BackendServer& server)
    {
        // Turns "FoundsOne" into "AllianceScreensRun.DISABLED_FoundsOne". The prefix keeps
        // googletest from running a step in an ordinary pass, where the steps before it would be
        // missing. The result is the process's exit code, 0 if the step passed.
        return GameProcess(std::string("AllianceScreensRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
};

}

TEST_F(AllianceScreensRun, DISABLED_FoundsOne)
{
    BecomeSomebody("Ann");
    OpenPage();
    OpenTab(1);
    PanelMenuAllianceCreate& create = Part<PanelMenuAllianceCreate>();
    AllPressed(OnlyKeys(), 20).On("Founding");
    UiPlayer::Click(create, "inputName");
    // The tag is typed in small letters but expected as "OAK" below, and the quotation marks in
    // the description have to survive the way to the server and back.
    for (const char* text : {"Oak Street", "oak", "We bring \"cake\"."}) { // Enter leads to the next text field
        UiPlayer::Type(text);
        UiPlayer::PressEnter();
    }
    UiPlayer::Click(create, "buttonType"); // makes the alliance closed: the leader has to accept each new member
    UiPlayer::Picture("alliance_create");
    const int64_t before = PlayerData::Current().m_wallet.Balance(eCurrency::Cash);
    // Taken from the field, not from the typed text, so the label is compared with what the form
    // really held when it was sent.
    const std::string written = create.inputDescription->Value();
    // No frame runs between the calls, so the second and third come before the game can have
    // handled an answer to the first.
    for (int i = 0; i < 3; ++i) create.OnButton_Create(); // an impatient player presses three times, but pays once
    ReadAnswer("Oak Street is founded! Now it needs members.");
    // The price is 500. If a second press counted too, the balance would be 1000 lower.
    EXPECT_EQ(PlayerData::Current().m_wallet.Balance(eCurrency::Cash), before - 500);
    ASSERT_TRUE(Player().clan);
    EXPECT_EQ(Player().clan->tag, "OAK");
    EXPECT_EQ(UiPlayer::TextOf(Part<PanelMenuAllianceInfo>(), "labelAllianceName"), "[OAK] Oak Street");
    EXPECT_EQ(UiPlayer::TextOf(Part<PanelMenuAllianceInfo>(), "labelDescription"), written);
    // The rating may arrive later than the alliance itself, so "0" counts as not there yet.
    EXPECT_TRUE(Happens([] { return UiPlayer::TextOf(Part<PanelMenuAllianceInfo>(), "labelRating") != "0"; }));
    UiPlayer::Picture("alliance_info");
}

TEST_F(AllianceScreensRun, DISABLED_AsksToJoin)
{
    BecomeSomebody("Beth");
    OpenPage();
    PanelMenuAllianceClanSearch& search = Part<PanelMenuAllianceClanSearch>();
    UiPlayer::Click(search, "inputName");
    UiPlayer::Type("Oak");
    UiPlayer::Click(search, "buttonSearch");
    // The results come from the server, and the click below needs a first row to exist.
    ASSERT_TRUE(Happens([] { return Scenes::FindComponent<PanelMenuAllianceClanObject>() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_search");
    UiPlayer::Click(Part<PanelMenuAllianceClanObject>().Object());
    ASSERT_TRUE(Comes<PanelPopupAllianceClanInfo>());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*Shown<PanelPopupAllianceClanInfo>(), "buttonJoin");
    Confirm();
    ReadAnswer("Oak Street knows that you want to join. You're a member as soon as a leader lets you in.");
    // The alliance's popup is still open behind the answer, and its button must have changed by
    // itself. "Asked" depends on FoundsOne having closed the alliance; in an open one there would
    // be no request to accept.
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupAllianceClanInfo>(), "labelJoin"), "Asked");
}

TEST_F(AllianceScreensRun, DISABLED_LetsBethIn)
{
    OpenPage();
    OpenTab(2);
    // The request was made in another process while this game wasn't running, so it has to arrive
    // from the server first.
    ASSERT_TRUE(Happens([] { return Player().clan && !Player().clan->requests.requestList.empty(); }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_feed");
    const auto lines = Part<PanelMenuAllianceFeed>().Object().GetAllInChildren<PanelMenuAllianceChatObject>(true);
    // A reference, not a copy: the made-up request goes into the game's own data, and has to be
    // taken out again before Beth's can be answered.
    QV_ClanJoinRequests& requests = Player().clan->requests;
    QV_ClanJoinRequest another = requests.requestList.front();
    another.id = "another";
    requests.requestList.insert(requests.requestList.begin(), another);
    AllianceManager::OnJoinRequests(requests);
    UiPlayer::Click(*lines.back(), "buttonAccept"); // accepts another player's request, which this line shows by now
    UiPlayer::RunSeconds(1.0f);
    std::erase_if(requests.requestList, [](const QV_ClanJoinRequest& request) { return request.id == "another"; });
    AllianceManager::OnJoinRequests(requests);
    UiPlayer::RunSeconds(1.0f);
    // The same line shows Beth's request again. The earlier press on its button, meant for the
    // other request, must not keep this one from being accepted.
    UiPlayer::Click(*lines.back(), "buttonAccept");
    ReadAnswer("Beth is in!");
    // Makes this game forget that Beth is a member, so that accepting her request again goes
    // through as if for the first time.
    Player().clan->members.clear();
    AllianceManager::Instance()->AnswerJoinRequest(requests.requestList.front(), true);
    // Beth is in the alliance already: she has accepted an invitation of which this game hasn't heard yet
    ReadAnswer("Beth is in!");
    OpenTab(1);
    // The list was emptied above, so Beth can only be found after the members have been loaded
    // anew.
    ASSERT_TRUE(Happens([] { return Player().clan->HasMember("Beth"); }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_members");

    Choose("Beth", "Profile");
    ASSERT_TRUE(Comes<PanelPopupPlayerProfile>());
    // The profile opens before it is known whether the button belongs there, so the popup alone
    // isn't enough to wait for.
    ASSERT_TRUE(Happens([] { return UiPlayer::IsShown(*Shown<PanelPopupPlayerProfile>(), "buttonPromote"); }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_profile");
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupPlayerProfile>(), "labelAllianceName"), "[OAK] Oak Street");
    UiPlayer::Click(*Shown<PanelPopupPlayerProfile>(), "buttonPromote");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_promote");
    Confirm();
    ReadAnswer("Beth is promoted.");
    // Calls the manager directly, since the profile may no longer offer the button. Beth has been
    // promoted a moment ago, so the second attempt has to be turned down with an explanation.
    AllianceManager::Instance()->Promote(QV_User::Create("Beth")); // happens if a screen still shows Beth's old role
    ReadAnswer("Too late! That member already has another role, or has left.");
}

TEST_F(AllianceScreensRun, DISABLED_Invites)
{
    // When Beth's game last ran, she had only asked to join. That she was let in and promoted has
    // to come from the server.
    ASSERT_TRUE(Happens([] { return Player().clan != nullptr; }));
    EXPECT_EQ(Player().clanRole, ClanRole::co_leader);
    OpenPage();
    OpenTab(1);
    UiPlayer::Click(Part<PanelMenuAllianceMembers>(), "buttonSearch");
    ASSERT_TRUE(Comes<PanelPopupAllianceUserSearch>());
    PanelPopupAllianceUserSearch& search = *Shown<PanelPopupAllianceUserSearch>();
    UiPlayer::Click(search, "inputUserName");
    // Carl is found by the start of his name. He must have signed up by now, which is why SignsUp
    // runs before this step.
    UiPlayer::Type("Car");
    UiPlayer::Click(search, "buttonSearch");
    ASSERT_TRUE(Happens([] { return Scenes::FindComponent<PanelMenuSocialUserObject>() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(Part<PanelMenuSocialUserObject>().Object());
    UiPlayer::RunSeconds(0.2f);
    UiPlayer::Picture("alliance_bubble");
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(Scenes::FindComponent<PanelPlayerBubble>());
    ASSERT_TRUE(Shown<PanelPopupAllianceUserSearch>()) << "only the innermost closes";
    // After the menu was closed with Back, the same row must be able to open it again.
    UiPlayer::Click(Part<PanelMenuSocialUserObject>().Object());
    UiPlayer::RunSeconds(0.2f);
    Press("Invite");
    ReadAnswer("Your invitation is on its way.");
    UiPlayer::Click(Part<PanelMenuSocialUserObject>().Object());
    UiPlayer::RunSeconds(0.2f);
    Press("Profile");
    EXPECT_TRUE(Comes<PanelPopupPlayerProfile>()) << "it waits behind the search";
}

TEST_F(AllianceScreensRun, DISABLED_SignsUp)
{
    BecomeSomebody("Carl");
    // Makes the last invitation seem to come from tomorrow, as if the servers' clock had been ahead.
    AllianceManager::Instance()->lastInviteTime = GameManager::TimeInSeconds() + 86'400;
    // The time was set directly, so the save must be told that it has changed, or the next process
    // wouldn't see it. With 86'400 seconds, one day, added, Beth's invitation will look older than
    // the last one, and Carl must still receive it.
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
    UiPlayer::RunSeconds(1.0f);
}

TEST_F(AllianceScreensRun, DISABLED_FollowsTheInvitation)
{
    const auto isInvited = [] { return !Player().clanInvites.inviteList.empty(); };
    ASSERT_TRUE(Happens(isInvited));
    // Opens the alliance by its id, without going through the inbox, to see that the button knows
    // of the invitation here too.
    PanelPopupAllianceClanInfo::OpenForAlliance(Player().clanInvites.inviteList.front().id);
    ASSERT_TRUE(Comes<PanelPopupAllianceClanInfo>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupAllianceClanInfo>(), "labelJoin"), "Accept")
        << "the button should accept the invitation, wherever the player finds it";
    Shown<PanelPopupAllianceClanInfo>()->ClosePopup(true);
    InviteMessages::OnShowEvent(); // happens when the player presses the invitation's banner
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Click(Part<PanelMenuSocialInboxObject>().Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("alliance_invitation");
    EXPECT_EQ(UiPlayer::TextOf(Part<PanelMenuAllianceClanObject>(), "labelName"), "[OAK] Oak Street");
    UiPlayer::Click(Part<PanelMenuSocialInbox>(), "buttonDelete");
    ASSERT_TRUE(Comes<PanelPopupYesNo>())
        << "the game should ask first, since the player may have meant the other button";
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_invitation_delete");
    // Declines, so the invitation stays in the inbox and can be followed with the next click.
    UiPlayer::Click(*Shown<PanelPopupYesNo>(), "buttonLeft");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(Part<PanelMenuSocialInbox>(), "buttonNavigate");
    ASSERT_TRUE(Comes<PanelPopupAllianceClanInfo>());
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupAllianceClanInfo>(), "labelJoin"), "Accept");
    UiPlayer::Click(*Shown<PanelPopupAllianceClanInfo>(), "buttonJoin");
    Confirm();
    // Both must hold: the game knows of the new alliance, and the popup has closed without the
    // player's help.
    EXPECT_TRUE(Happens([] { return Player().clan && !Shown<PanelPopupAllianceClanInfo>(); }));
    // Messages of other kinds may remain; only one that still carries an invitation's id is wrong
    // here.
    for (const auto& message : PlayerInbox::Current().GetMessages())
        EXPECT_EQ(message->m_InviteID, "")
            << "the player has followed the invitation, which should have left the inbox";
    OpenPage();
    UiPlayer::Picture("alliance_joined");
    UiPlayer::Click(Part<PanelMenuAllianceInfo>(), "buttonLeave");
    Confirm();
    ReadAnswer("You have left Oak Street.");
    // Raises by hand the event for a chat message with the invitation's tag, addressed to this
    // player. The counter in x[7] must then go back to 0.
    QV_AsyncMultiplayer::OnChatCustomDataRefreshEvent(QV_AsyncMultiplayer::userName, QV_ChatHandler::InviteTag);
    EXPECT_TRUE(Happens([] { return Player().profileScores->x[7] == 0.0; }))
        << "the inviting player's game tells of the invitation, and the invited player's game should look at once";
}

TEST_F(AllianceScreensRun, DISABLED_Leaves)
{
    ASSERT_TRUE(Happens([] { return Player().clan != nullptr; }));
    OpenPage();
    UiPlayer::Picture("alliance_member_info");
    KeyPlayer keys;
    keys.Click(UiPlayer::Find(Part<PanelMenuAllianceInfo>(), "buttonLeave"));
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    UiPlayer::RunSeconds(0.5f);
    keys.Click(UiPlayer::Find(*Shown<PanelPopupYesNo>(), "buttonRight"));
    ReadAnswer("You have left Oak Street.");
    EXPECT_FALSE(Player().clan);
}

TEST_F(AllianceScreensRun, DISABLED_ClosesIt)
{
    OpenPage();
    constexpr float seconds = 60.0f;
    PanelNotification::AddMessage("", "News", "Beth has left.", seconds).Open = [] { AllianceManager::OnShowNews(); };
    // Each try shows what is pending and runs a second of frames itself, so the condition isn't a
    // mere check and takes its time.
    ASSERT_TRUE(Happens([] {
        // notifications don't appear by themselves before the end of the lessons
        PanelNotification::ShowPendingNotifications();
        UiPlayer::RunSeconds(1.0f); // waits, since notifications can't appear before another page is open
        return UiPlayer::TextOf(Part<PanelNotification>(), "labelMessage") == "Beth has left.";
    }));
    // hides the navigation, as the screen with the points after a won fight does
    UIManager::GetInstance()->ToggleNavigation(false, true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(Part<PanelNotification>(), "buttonOpen");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("alliance_news");
    // The navigation was hidden above, so opening the news must have brought it back. Otherwise
    // the player would be stuck on the page.
    EXPECT_TRUE(UIManager::GetInstance()->_pnlMenuNavigation->GetActive());
    EXPECT_EQ(ChosenTab(), "News");
    EXPECT_TRUE(Scenes::FindComponent<PanelMenuAllianceFeed>());
    // Goes back to the alliance's own page, where the buttons for editing and dissolving are.
    OpenTab(0);
    ChangeWordsOnly();
    PadPlayer pad;
    pad.Click(UiPlayer::Find(Part<PanelMenuAllianceInfo>(), "buttonDissolve"));
    ASSERT_TRUE(Comes<PanelPopupYesNo>());
    UiPlayer::RunSeconds(0.5f);
    pad.Click(UiPlayer::Find(*Shown<PanelPopupYesNo>(), "buttonRight"));
    ReadAnswer("Oak Street is dissolved.");
    EXPECT_FALSE(Player().clan);
}

/// Players who signed in with a social network's account have its id in place of a user name. It must not be shown as
/// their name.
TEST(AllianceNames, OfThoseWhoHaveLeftAreNoNumbers)
{
    EXPECT_EQ(AllianceNames::OfMember(nullptr, "zoe"), "zoe");
    // An id of digits only gives way to a general text, while "zoe" above is shown as it is.
    EXPECT_EQ(AllianceNames::OfMember(nullptr, "104523876543210"), Texts::Get("k_NO_FB_NAME"));
    BattleGroupData group;
    // The contribution is in the fourth entry, so the name is found only if the search goes beyond
    // the first.
    group.userBattleGroupScore[3].userContributionList = {{"104523876543210", 20, "Mary-Ann"}};
    EXPECT_EQ(group.DisplayNameOf("104523876543210"), "Mary-Ann");
}

/// An alliance was founded half an hour after midnight in Berlin, but before midnight in UTC. The player must read the
/// day in Berlin.
TEST(AllianceNames, SayOnWhichLocalDayAnAllianceWasFounded)
{
    setenv("TZ", "Europe/Berlin", 1);
    // Local time follows the changed variable for certain only after tzset.
    tzset();
    QV_Clan clan;
    // 23:30 in UTC is 00:30 in Berlin, which is one hour ahead in winter. Day, month and year all
    // change, so a date taken from UTC would read 2026/12/31.
    clan.creationTime = *DateTime::From(2026, 12, 31, 23, 30);
    EXPECT_EQ(AllianceNames::FoundedText(clan), "Founded: 2027/01/01");
    // Takes the zone away again, since later tests in the same process would otherwise reckon in
    // Berlin's time.
    unsetenv("TZ");
    tzset();
}

TEST(AllianceNames, AreRudeByTheirWordsOnly)
{
    // These hold rude words only across the gaps between words, as in "push it", or something like
    // a web address where a space is missing after a full stop.
    for (const char* text : {"We push it to the limit.Really.", "Smash it!", "This hits hard", "who relies on us"})
        EXPECT_FALSE(AllianceNames::IsRude(text)) << text;
    // Rude words count inside longer ones, between commas and with a digit for a letter. Web
    // addresses count as well, whether they end in a full stop, start with www or go on with a
    // path.
    for (const char* text :
         {"Total bullshit!", "what,a,b1tch", "Free gold: oak.com.", "see www.oak.street", "by oak.top/1"})
        EXPECT_TRUE(AllianceNames::IsRude(text)) << text;
}

TEST_F(AllianceScreens, TakeInPlayersUntilTheLastOneCloses)
{
    // The folders outlive the single processes, so Ann's second step finds the account that her
    // first one made.
    const TemporaryFolder ann, beth, carl;
    const BackendServer server;
    // ASSERT ends the chain at the first step that fails, since the later ones would only fail for
    // want of its results. The last step needs no more than EXPECT.
    ASSERT_EQ(Run("FoundsOne", ann, server), 0);
    ASSERT_EQ(Run("AsksToJoin", beth, server), 0);
    ASSERT_EQ(Run("LetsBethIn", ann, server), 0);
    ASSERT_EQ(Run("SignsUp", carl, server), 0);
    ASSERT_EQ(Run("Invites", beth, server), 0);
    // The server's x8 is x[7] in the game, which counts from zero. Beth's invitation has raised it
    // to 1, and Carl's game has to bring it back to 0 in the next step.
    EXPECT_EQ(server.Player("Carl")["profile_scores"]["x8"].Int(), 1);
    ASSERT_EQ(Run("FollowsTheInvitation", carl, server), 0);
    EXPECT_EQ(server.Player("Carl")["profile_scores"]["x8"].Int(), 0);
    ASSERT_EQ(Run("Leaves", beth, server), 0);
    EXPECT_EQ(Run("ClosesIt", ann, server), 0);
}
