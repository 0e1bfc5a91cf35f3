// Players who may chat are connected while they are at home, without doing anything for it, and get no messages during
// fights. What a player writes reaches others, and their messages show on the player's screens.
#include "backend/QV_User.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/ui/Widgets.h"
#include "game/online/AccountRun.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "screens/alliance/PanelMenuAllianceFeed.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/chat/ChatInput.h"
#include "screens/chat/ChatRows.h"
#include "screens/chat/PanelMenuAllianceUserChatObject.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "support/Hears.h"
#include "support/servers/Talker.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"

#include <gmock/gmock.h>

using Backend = QV_AsyncMultiplayer;

class ChatAtHome : public AccountRun
{
protected:
    static bool IsThere()
    {
        return Backend::Instance()->chatHandler && Backend::Instance()->chatHandler->IsConnected();
    }
    static void BeginAtHome()
    {
        ASSERT_TRUE(SignUp("Ann"));
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    }
    static void Join()
    {
        EXPECT_TRUE(Hears(Backend::OnClanAutoJoinedSuccessEvent, [] { AskToJoin("Oak Hill"); }));
    }
    static void BeginInAlliance()
    {
        BeginAtHome();
        Join();
        const auto clan = Backend::Instance()->PlayersClan();
        ASSERT_TRUE(RunFramesUntil([&] { return IsThere() && clan && clan->HasMember("Beth"); }));
    }
    static void Say(const Component& where, const std::string& text)
    {
        const ChatInput& input = *where.Object().GetAllInChildren<ChatInput>().front();
        UiPlayer::Click(input, "inputChat");
        UiPlayer::Type(text);
        UiPlayer::Click(input, "buttonChat");
    }
    /// Types the text into this chat, and returns whether the text and Beth's answer appear there.
    static bool IsAnswered(const Component& where, const std::string& text)
    {
        Say(where, text);
        return RunFramesUntil([&] {
            bool isSaid = false, isAnswered = false;
            for (auto* row : where.Object().GetAllInChildren<PanelMenuAllianceChatObject>()) {
                isSaid |= UiPlayer::TextOf(*row, "labelActivity") == text;
                isAnswered |= UiPlayer::TextOf(*row, "labelName") == "Beth";
            }
            return isSaid && isAnswered;
        });
    }
    /// Loses the connection and restores it while the player types. The text must stay.
    static void ExpectToTypeOn(const Component& where)
    {
        const ChatInput& input = *where.Object().GetAllInChildren<ChatInput>().front();
        UiPlayer::Click(input, "inputChat");
        UiPlayer::Type("Wait");
        auto chat = std::exchange(Backend::Instance()->chatHandler, nullptr);
        UiPlayer::RunFrames(2);
        EXPECT_FALSE(input.inputChat->IsActive());
        Backend::Instance()->chatHandler = std::move(chat);
        UiPlayer::RunFrames(2);
        UiPlayer::Type(" for me");
        EXPECT_EQ(input.inputChat->Value(), "Wait for me");
        input.inputChat->SetValue("");
    }
    static int64_t LinesOfBeth(const PanelPopupAlliancePrivateChat& talk)
    {
        return std::ranges::count_if(talk.Object().GetAllInChildren<PanelMenuAllianceChatObject>(), [](auto* row) {
            return row->Object().IsActive() && UiPlayer::TextOf(*row, "labelName") == "Beth";
        });
    }
    /// Blocks Beth, and unblocks her again.
    static void ExpectToBlock(const PanelPopupAlliancePrivateChat& talk)
    {
        const int64_t lines = LinesOfBeth(talk);
        EXPECT_GT(lines, 0);
        EXPECT_TRUE(Backend::Instance()->chatHandler->BanUser("Beth"));
        UiPlayer::RunFrames(2);
        EXPECT_EQ(LinesOfBeth(talk), 0);
        EXPECT_TRUE(Backend::Instance()->chatHandler->UnbanUser("Beth"));
        UiPlayer::RunFrames(2);
        EXPECT_EQ(LinesOfBeth(talk), lines);
    }
    /// New messages arrive while the player reads older ones; the list must not jump.
    static void ExpectToReadOn(const PanelPopupAlliancePrivateChat& talk)
    {
        const auto channel = Backend::Instance()->chatHandler->GetChannel(QV_ChatHandler::UserToUserChannelName);
        const auto hear = [&](int count) {
            for (int i = 0; i < count; ++i) {
                const auto line = std::make_shared<QV_ChatMessage>(*channel->messages.back());
                line->id += "+";
                channel->AddMessage(line);
            }
            Backend::OnChatMessageReceivedEvent(channel);
            UiPlayer::RunFrames(2);
        };
        hear(20);
        EXPECT_TRUE(ChatRows::IsAtEnd(*talk.scrollChat));
        talk.scrollChat->SetProgress({0.0f, 0.0f});
        hear(1);
        EXPECT_LT(talk.scrollChat->Progress().y, 0.2f);
    }
};

TEST_F(ChatAtHome, DISABLED_BeginsAtItsLevelAndRestsInFights)
{
    ASSERT_TRUE(SignUp("Ann"));
    EXPECT_FALSE(RunFramesUntil(IsThere, 0.5)) << "the player hasn't met anybody yet, so the chat shouldn't be there";
    PlayerData::Current().m_XpLevels.AddXp(100'000);
    ASSERT_TRUE(RunFramesUntil(IsThere, 20.0));
    EXPECT_TRUE(QV_ChatHandler::SilentMessagingEnable && QV_ChatHandler::ReConnectEnable);

    GameManager::OnStateChanged(eGameState::GAME, eGameState::MENU);
    EXPECT_FALSE(QV_ChatHandler::SilentMessagingEnable || QV_ChatHandler::ReConnectEnable);
    GameManager::OnStateChanged(eGameState::MENU, eGameState::GAME);
    EXPECT_TRUE(QV_ChatHandler::SilentMessagingEnable && QV_ChatHandler::ReConnectEnable);
}

TEST_F(ChatAtHome, DISABLED_ComesToItsAllianceThoughNobodyAnswers)
{
    BeginAtHome();
    ASSERT_TRUE(RunFramesUntil(IsThere, 20.0));
    Join();
    EXPECT_TRUE(RunFramesUntil([] { return Backend::Instance()->PlayersClan()->IsChatConnected(); }, 20.0));
}

TEST_F(ChatAtHome, DISABLED_TalksToAllAndToOne)
{
    BeginInAlliance();
    const auto clan = Backend::Instance()->PlayersClan();

    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    UiPlayer::RunSeconds(1.5f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(2);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(IsAnswered(*Scenes::FindComponent<PanelMenuAllianceFeed>(), "Grüße, Beth!"));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("chat_feed");
    ExpectToTypeOn(*Scenes::FindComponent<PanelMenuAllianceFeed>());
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuAllianceFeed>(), "buttonChatNotify");
    EXPECT_FALSE(AllianceManager::AllianceChatNotify);

    ASSERT_TRUE(RunFramesUntil([] { return Backend::Instance()->chatHandler->IsAvailable(Backend::TimeInSeconds()); }));
    Popups::Open<PanelPopupAlliancePrivateChat>(clan->GetMember("Beth"));
    ASSERT_TRUE(Comes<PanelPopupAlliancePrivateChat>());
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(IsAnswered(*Shown<PanelPopupAlliancePrivateChat>(), "Only for you"));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("chat_private");
    ExpectToReadOn(*Shown<PanelPopupAlliancePrivateChat>());
    ASSERT_TRUE(RunFramesUntil([] { return Backend::Instance()->chatHandler->IsAvailable(Backend::TimeInSeconds()); }));
    EXPECT_TRUE(IsAnswered(*Shown<PanelPopupAlliancePrivateChat>(), "You, too?"));
    EXPECT_TRUE(ChatRows::IsAtEnd(*Shown<PanelPopupAlliancePrivateChat>()->scrollChat))
        << "the chat should show what the player has just said";
    ExpectToBlock(*Shown<PanelPopupAlliancePrivateChat>());

    RewardItem kit;
    kit.m_ItemCategory = eItemCategory::HEAL_REVIVE_KIT;
    AllianceManager::Instance()->SendGift(clan->GetMember("Beth"), kit, {eCurrency::Cash, 1});
    const auto& profile = *GameManager::Manager<PlayerProfileData>();
    EXPECT_TRUE(RunFramesUntil([&] { return profile.AllianceGiftsGiven == 1; }));

    const auto renamed = std::make_shared<QV_User>(*clan->GetMember("Beth"));
    renamed->name = "Bethany";
    std::ranges::replace(clan->members, clan->GetMember("Beth"), renamed);
    AllianceManager::OnClanRefreshed(clan);
    const auto& feed = Scenes::FindComponent<PanelMenuAllianceFeed>()->Object();
    EXPECT_TRUE(std::ranges::any_of(feed.GetAllInChildren<PanelMenuAllianceChatObject>(), [](const auto* row) {
        return UiPlayer::TextOf(*row, "labelName") == "Bethany";
    })) << "what she has said is hers";
}

TEST_F(ChatAtHome, DISABLED_TalksToAMemberWhoTakesAnotherName)
{
    BeginInAlliance();
    ASSERT_TRUE(RunFramesUntil([] { return PrivateChats::NewCount() > 0; }));
    EXPECT_TRUE(Backend::Instance()->chatHandler->BanUser("Beth"));
    EXPECT_EQ(PrivateChats::NewCount(), 0) << "no badge leads to a blocked player";
    EXPECT_TRUE(PrivateChats::All().empty());
    EXPECT_TRUE(Backend::Instance()->chatHandler->UnbanUser("Beth"));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    UiPlayer::RunSeconds(1.5f);
    const SceneObject& news = Scenes::FindComponent<PanelMenuSubNavigation>()->gridNav->Object().Child(2);
    const auto isMarked = [&] { return news.Get<PanelMenuSubNavigationObject>()->widgetBadge->Object().IsActive(); };
    for (const int tab : {2, 0}) { // the player looks at the news, and goes back to the feed
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.5f);
    }
    EXPECT_TRUE(isMarked()) << "the news should be marked, since the player finds there what the other member has said";

    Popups::Open<PanelPopupAlliancePrivateChat>(Backend::Instance()->PlayersClan()->GetMember("Beth"));
    ASSERT_TRUE(Comes<PanelPopupAlliancePrivateChat>());
    UiPlayer::RunSeconds(0.5f);
    Say(*Shown<PanelPopupAlliancePrivateChat>(), "Who are you?");
    EXPECT_TRUE(RunFramesUntil([] {
        const auto rows =
            Shown<PanelPopupAlliancePrivateChat>()->Object().GetAllInChildren<PanelMenuAllianceChatObject>();
        return std::ranges::any_of(rows, [](auto* row) { return UiPlayer::TextOf(*row, "labelActivity") == "Willow"; });
    }));
    EXPECT_EQ(PrivateChats::All().size(), 1u);
    Shown<PanelPopupAlliancePrivateChat>()->ClosePopup(true);
    EXPECT_FALSE(isMarked());
}

TEST_F(ChatAtHome, DISABLED_ListsOneTalkWithARenamedPlayer)
{
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    ASSERT_TRUE(RunFramesUntil(IsThere, 20.0));
    std::string longLine;
    for (int i = 0; i < 18; ++i) longLine += "wer das liest ";
    for (const auto& [name, line] : {std::pair("Beth", std::string("Hi")), {"Willow", longLine}})
        EXPECT_TRUE(RunFramesUntil([&] { return Backend::Instance()->SendChatMessage(name, name, line); }));
    EXPECT_TRUE(RunFramesUntil([] { return PrivateChats::All().size() == 1; }));

    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    UiPlayer::RunSeconds(1.5f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(2);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("chat_talks");
    const auto talks = Scenes::FindComponents<PanelMenuAllianceUserChatObject>();
    ASSERT_EQ(talks.size(), 1u);
    EXPECT_EQ(talks.front()->labelName->Text(), "Willow");
    const Label& last = *talks.front()->labelLast;
    EXPECT_THAT(last.Text(), testing::AllOf(testing::StartsWith("wer das liest"), testing::EndsWith("…")));
    EXPECT_EQ(last.PrintedFontSize(), last.FontSize());

    Popups::Open<PanelPopupAllianceUserSearch>();
    ASSERT_TRUE(Comes<PanelPopupAllianceUserSearch>());
    UiPlayer::RunSeconds(0.5f);
    const PanelPopupAllianceUserSearch& search = *Shown<PanelPopupAllianceUserSearch>();
    UiPlayer::Click(search, "inputUserName");
    UiPlayer::Type("Willow");
    UiPlayer::Click(search, "buttonSearch");
    EXPECT_TRUE(RunFramesUntil([&] { return search.labelEmpty->Text().starts_with("Willow "); }))
        << "who is there, though alliances aren't open to her yet";
    for (const std::string name : {"Mary-Ann Lou", "Jo"}) {
        search.inputUserName->SetValue("");
        UiPlayer::Click(search, "inputUserName");
        UiPlayer::Type(name);
        UiPlayer::Click(search, "buttonSearch");
        EXPECT_TRUE(RunFramesUntil([&] { return search.labelEmpty->Text().starts_with(name + " "); }))
            << "as everybody reads it, whatever the account is called";
    }
    UiPlayer::Picture("chat_search");
}

class ChatInTheGame : public testing::Test
{
protected:
    void SetUp() override { ASSERT_TRUE(server.OpenChat()); }
    int Play(const std::string& what) const
    {
        return GameProcess("ChatAtHome.DISABLED_" + what, device.Path(), server.Url("")).Wait();
    }

    BackendServer server;
    const TemporaryFolder device;
};

TEST_F(ChatInTheGame, BeginsAtItsLevelAndRestsInFights) { EXPECT_EQ(Play("BeginsAtItsLevelAndRestsInFights"), 0); }

TEST_F(ChatInTheGame, ComesToItsAllianceThoughNobodyAnswers)
{
    server.AddClan({.name = "Oak Hill", .membership = "open"});
    std::atomic<int> lost = 0; // how many of the next requests for the chat's address get no answer
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (!request.path.ends_with("/join")) return reply;
        if (Text::Contains(request.path, "/clan/"))
            lost = 3; // the next three answers get lost
        else if (lost > 0 && lost-- > 0)
            reply.breaksOffAfter = 1;
        return reply;
    });
    EXPECT_EQ(Play("ComesToItsAllianceThoughNobodyAnswers"), 0);
    EXPECT_EQ(lost, 0);
}

TEST_F(ChatInTheGame, TalksToAllAndToOne)
{
    server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}, {"first_name", "Beth"}}, .isMadeUp = true});
    server.AddClan(
        {.name = "Oak Hill", .membership = "open", .attributes = Json::Members{{"tag", "OAK"}}, .members = {"Beth"}});
    server.AddItem(Json::Members{{"name", "HEAL_REVIVE_KIT`0`0"}, {"status", "ACTIVE"}});
    EXPECT_EQ(Play("TalksToAllAndToOne"), 0);
}

TEST_F(ChatInTheGame, TalksToAMemberWhoTakesAnotherName)
{
    server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}, {"first_name", "Beth"}}});
    server.AddClan({.name = "Oak Hill", .membership = "open", .members = {"Beth"}});
    GameProcess ann("ChatAtHome.DISABLED_TalksToAMemberWhoTakesAnotherName", device.Path(), server.Url(""));
    Talker beth(server, "Beth", "Beth");
    constexpr int mostTries = 20, pause = 200; // every two seconds, since the chat refuses more than a line a second
    for (int i = 0; i < mostTries && !beth.Hears("Who are you?", pause); ++i)
        beth.Say("PRIVMSG user-Ann- :<>>-1<:|:>Hi-<<><~>Ann<~>");
    Tell(server, "profile/username/Beth", {{"attrib:username", "Willow"}}, "Beth");
    Talker willow(server, "Willow", "Beth");
    ASSERT_TRUE(willow.Hears(" 422 "));
    willow.Say("PRIVMSG user-Ann- :<>>-2<:|:>Willow-<<><~>Ann<~>");
    EXPECT_EQ(ann.Wait(), 0);
}

TEST_F(ChatInTheGame, ListsOneTalkWithARenamedPlayer)
{
    server.AddPlayer({.attributes = Json::Members{{"username", "Beth"}, {"first_name", "Beth"}}});
    Tell(server, "profile/username/Beth", {{"attrib:username", "Willow"}}, "Beth");
    server.AddPlayer(
        {.attributes = Json::Members{
             {"username", "10158012345"}, {"uType", "3"}, {"first_name", "Mary-Ann Lou"}, {"name", "Mary-Ann Lou"}}});
    server.AddPlayer({.attributes = Json::Members{
                          {"username", "10158067890"}, {"uType", "3"}, {"first_name", "Jo"}, {"name", "Jo"}}});
    EXPECT_EQ(Play("ListsOneTalkWithARenamedPlayer"), 0);
}
