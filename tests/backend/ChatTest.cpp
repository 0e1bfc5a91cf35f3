// The chat between games, and attacks on it by others.
#include "backend/QV_Player.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXManager.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "support/ClanPlayers.h"
#include "support/servers/Talker.h"

#include <atomic>
#include <gmock/gmock.h>
#include <random>

using testing::ElementsAre;

namespace {

class Chat : public ClanPlayers
{
protected:
    // Static, since the clock's lambda captures nothing and may still be called after a fixture is
    // gone. It isn't set back between tests, so the time that the game sees doesn't jump backwards
    // when the next test begins. It is atomic so that threads other than the test's may read the
    // clock, too.
    static inline std::atomic<double> ahead = 0.0; // seconds by which the test's clock is ahead of the real one

    // Wait passes 0.02 seconds of game time for each millisecond of sleep, thus twenty seconds in
    // one real second. Twenty lines in a real second are therefore about one line in a second of
    // the game's time.
    Chat() : ClanPlayers({.linesASecond = 20.0}) // as fast as Wait
    {
        // The real clock runs on beneath the added seconds, so time also passes where a test
        // doesn't call Wait.
        Time::SetClock([] {
            return ahead + std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
        });
    }
    void SetUp() override
    {
        // The chat has to be open before the base class sets up the rest. If it can't be opened,
        // the assertion leaves SetUp here and the test doesn't run.
        ASSERT_TRUE(server.OpenChat());
        ClanPlayers::SetUp();
        QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    }

    // Dereferences the handler without a check. Tests that have just called Play therefore ask for
    // Manager().chatHandler first and rely on && to stop there while it is still null.
    static QV_ChatHandler& Talk() { return *Manager().chatHandler; }
    /// Runs frames until the condition holds, twenty times as fast as a game.
    static bool Wait(const std::function<bool()>& holds, double seconds = 300.0, float frame = 0.02f)
    {
        // The limit counts frame time, not real time: 300 seconds at 0.02 are 15,000 rounds, which
        // take at least 15 real seconds. A condition that just returns false turns this into a
        // plain pause, so 5.0 means 250 frames.
        for (double left = seconds; left > 0.0; left -= frame) {
            if (holds()) return true;
            // The clock moves before the frame runs, so that the frame already sees the time at
            // its own end.
            ahead += frame;
            Loop::Frame(frame);
            // The server and the sockets work in real time. Without this pause the game's time
            // would run out before an answer could arrive.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    /// Signs up another player whose game isn't connected.
    void Meet(const std::string& name) { Tell(server, "profile/username/" + name + "/new", {}, name); }
    /// Returns the clan's id.
    std::string FoundByBo(const std::string& name)
    {
        // Bo founds the clan by requests to the server alone, so the game under test knows nothing
        // of it until it asks or joins.
        Meet("Bo");
        const Form form{{"name", name}, {"attributes", R"({"tag":"OAK"})"}};
        return Tell(server, "groups/clan/user/username/Bo/new", form, "Bo")["clan"]["id"].Text();
    }
    static const QV_ChatChannel& Private() { return *Talk().GetChannel(QV_ChatHandler::UserToUserChannelName); }
    static bool Write(const std::string& name, const std::string& text)
    {
        // The handler refuses a message that follows too soon on another, so this tries again in
        // each frame until one is taken. True means that the game has accepted the text, not that
        // it has been delivered; a refusal can still come later as an event.
        return Wait([&] { return Manager().SendChatMessage(name, name, text); });
    }
    static bool IsThere() { return Clan().IsChatConnected(); }
    static std::vector<std::string> Said(const QV_ChatChannel& channel)
    {
        std::vector<std::string> said;
        for (const auto& message : channel.messages) said.push_back(message->fromName + ": " + message->message);
        return said;
    }
    static std::vector<std::string> Feed()
    {
        std::vector<std::string> lines;
        // Has the same form as Said, so a test can compare the feed with the channel line by line.
        for (const auto& activity : Clan().activities.GetActivities(ActivityType::CLAN_USER_MSG))
            lines.push_back(activity->user->userName + ": " + activity->As<QV_ClanActivityMessage>()->message);
        return lines;
    }
    static bool Hears(size_t lines)
    {
        // IsThere comes first because the clan's channel may only be dereferenced once the chat is
        // connected.
        return RunFramesUntil([=] { return IsThere() && Clan().chatChannel->messages.size() >= lines; });
    }
    /// Repeats the message until the chat takes it, since there must be a pause between two messages.
    static void Say(const std::string& text)
    {
        EXPECT_TRUE(RunFramesUntil([&] { return Clan().SendChatMessage(text); })) << text;
    }
};

}

// Two games run this same body. The one that gets a SecondPlayer is Oak and speaks first; the
// other is Elm, who waits for that line before answering. Waiting for one line and then for two
// fixes the order, so both must end up with the same list.
TEST_F(Chat, StandsInTheFeedOfBoth)
{
    const std::unique_ptr<SecondPlayer> second = MeetInForest();
    ASSERT_TRUE(RunFramesUntil([] { return IsThere() && Clan().MembersOnline() == 2; }));
    if (second) Say("Grüße, Elm!");
    ASSERT_TRUE(Hears(1));
    // The answer holds a mark that also separates fields in private messages, and a web address.
    // The first must arrive unchanged, the second as "***".
    if (!second) Say("Hallo Oak <~> see www.example.com");
    ASSERT_TRUE(Hears(2));
    Loop::Frame(0.001f);
    EXPECT_THAT(Said(*Clan().chatChannel), ElementsAre("Oak: Grüße, Elm!", "Elm: Hallo Oak <~> see ***"));
    EXPECT_EQ(Feed(), Said(*Clan().chatChannel));
    // Only Oak's side holds the other game, so it waits for that game to end and takes over its
    // result. A failure on Elm's side thus fails this test as well.
    if (second) EXPECT_TRUE(RunFramesUntil([&] { return second->HasEnded(); }) && second->HasPassed());
}

TEST_F(Chat, KeepsPrivateLinesForAnAbsentPlayer)
{
    // Elm plays first so that the server knows her. Oak's turn then replaces hers, which leaves
    // her absent while he writes.
    for (const char* name : {"Elm", "Oak"}) {
        Play(name);
        Manager().JoinChatServer({}, {});
        ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    }
    for (const char* text : {"one < 2", "two > 1"}) {
        EXPECT_TRUE(Write("Elm", text));
        EXPECT_FALSE(Manager().SendChatMessage("Elm", "Elm", "at once")) << "that is too fast";
    }
    // The name is written in lower case, so the game must recognise the player's own name whatever
    // its case.
    EXPECT_FALSE(Manager().SendChatMessage("oak", "Oak", "to himself"));
    Wait([] { return false; }, 5.0); // waits until the message is saved for the absent player
    EXPECT_THAT(Said(Private()), ElementsAre("Oak: one < 2", "Oak: two > 1"));

    // Each entry gives the number of new messages expected and whether Elm then reads them. She
    // comes once without reading, so the second visit still finds 2 new ones; she reads them
    // there, and the third visit finds 0.
    for (const auto& [news, reads] : {std::pair(2, false), {2, true}, {0, false}}) {
        Play("Elm");
        Manager().JoinChatServer({}, {});
        ASSERT_TRUE(Wait([] { return Manager().chatHandler && Private().MessageCount() == 2; }));
        Wait([] { return false; }, 5.0); // waits until the messages are saved
        EXPECT_THAT(Said(Private()), ElementsAre("Oak: one < 2", "Oak: two > 1"));
        EXPECT_EQ(Private().NewMessagesCount(), news)
            << "the messages should stay new until Elm has read them, however often Elm comes";
        EXPECT_EQ(Private().messages[0]->Partner(), "Oak");
        if (reads) Talk().MarkRead("Oak");
        // Gives the mark time to reach the server, because the next Play starts afresh and knows
        // only what was saved.
        if (reads) Wait([] { return false; }, 5.0);
    }
}

TEST_F(Chat, LeavesTwoLinesMoreOnceTheOthersAreRead)
{
    Meet("Elm");
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    std::vector<std::pair<int, std::string>> refused;
    const Connection hears = Backend::OnChatMessageSentFailureEvent.Connect(
        [&](int code, const auto&, const std::string& text) { refused.emplace_back(code, text); });
    // Asks as Elm which keys lie in her storage. In this test each line waiting for her takes up
    // one key.
    const auto waiting = [this] { return Ask(server, "storage/username/Elm/latest/keys", "Elm")["keys"]; };
    // Two lines fit and the third is refused, then Elm reads them and two more fit. The second
    // round shows that room is made again and that a refusal doesn't block later messages.
    for (const size_t round : {1, 2}) {
        for (const char* text : {"one", "two"}) EXPECT_TRUE(Write("Elm", text + std::to_string(round)));
        EXPECT_TRUE(Wait([&] { return waiting().Count() == 2; }));
        EXPECT_TRUE(Write("Elm", "three"));
        EXPECT_TRUE(Wait([&] { return !refused.empty(); }));
        // The exchange empties the list as it is checked, so the second round can't take the first
        // round's refusal for its own.
        EXPECT_THAT(std::exchange(refused, {}), ElementsAre(testing::Pair(QV_ChatHandler::LinesWait, "three")));
        // The refused line must not stay in the player's own chat either: 2 lines after the first
        // round and 4 after the second, not 3 and 6.
        EXPECT_EQ(Said(Private()).size(), 2 * round);
        const Json keys = waiting();
        Json read = Json::List();
        // A minus before a key removes it from the storage. This stands for Elm's game clearing
        // the lines that she has read.
        for (const Json& key : keys.AllItems()) read.Add(Json::Members{{"key", "-" + key.Text()}});
        Tell(server, "storage/username/Elm/latest", SaveOf(read.Write()), "Elm");
    }
    // From here each request fails with 503. The sender must hear of that as well, but with
    // another code than the one for a full storage.
    server.StandBetween([](const auto&, const auto&) { return StandInReply{.status = 503}; });
    EXPECT_TRUE(Write("Elm", "to nobody"));
    EXPECT_TRUE(Wait([&] { return !refused.empty(); }));
    EXPECT_THAT(refused, ElementsAre(testing::Pair(testing::Ne(QV_ChatHandler::LinesWait), "to nobody")));
}

TEST_F(Chat, BringsLinesLeftForThePlayerThoughAnAnswerWasLost)
{
    // Elm comes once to be known, Oak leaves her a line, then she comes again. In both of her
    // turns the requests for the latest state fail, so she can't receive the line at first; Oak's
    // requests are passed on to the usual answer.
    for (const char* name : {"Elm", "Oak", "Elm"}) {
        Play(name);
        const bool isLost = name == std::string("Elm");
        server.StandBetween([=](const StandInRequest& request, const auto& answer) {
            return isLost && Text::Contains(request.path, "/latest") ? StandInReply{.status = 503} : answer(request);
        });
        Manager().JoinChatServer({}, {});
        ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
        if (!isLost) EXPECT_TRUE(Write("Elm", "Hello"));
        Wait([] { return false; }, 5.0);
    }
    // The server answers again, but the game isn't restarted. It has to ask once more by itself,
    // for which it gets 60 seconds of game time below.
    server.StandBetween({});
    // Another device leaves an entry for Oak that is dated one day, or 86,400 seconds, ahead.
    // Oak's line is older than that, yet it must still count as new.
    const std::string tomorrow = std::to_string(Backend::TimeInSeconds() + 86'400);
    ::VXManager::UpdateAppState(Manager().currentPlayerUser, {{"#RH#|#Private|0|phone", "Oak|" + tomorrow + ">"}},
                                "latest", "another device");
    EXPECT_TRUE(Wait([] { return Private().MessageCount() == 1; }, 60.0));
    EXPECT_TRUE(Wait([] { return Private().NewMessagesCount() == 1; }, 5.0)) << "the servers' clock was ahead before";
}

TEST_F(Chat, KeepsWhatThePlayerSaysOnTwoDevicesAtOnce)
{
    Meet("Elm");
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    Wait([] { return false; }, 2.0); // gives the game time to read the earlier lines
    // Builds one saved message in the form in which the game keeps it, ended by ">". The text is
    // part of the id, so the two entries below don't count as the same message.
    const auto keptOnPhone = [](const char* text, int64_t time) {
        QV_ChatMessage said;
        said.fromName = said.displayName = "Oak";
        said.toName = said.toDisplayName = "Elm";
        said.message = text;
        said.timeStampSec = time;
        said.id = std::string("Oak|") + text;
        return said.Pack() + ">";
    };
    // The phone's entry is as recent as this device's own line and must be kept beside it. Half of
    // the present Unix time lies decades back, so the old phone's entry must be dropped as out of
    // date.
    const int64_t now = Backend::TimeInSeconds();
    ::VXManager::UpdateAppState(Manager().currentPlayerUser,
                                {{"#LH#|#Private|0|phone", keptOnPhone("from the phone", now)},
                                 {"#LH#|#Private|0|old phone", keptOnPhone("long ago", now / 2)}},
                                "latest", "another device");
    // This line is saved while the other devices' entries already lie on the server. Saving it
    // must not overwrite them.
    EXPECT_TRUE(Write("Elm", "from here"));
    Wait([] { return false; }, 5.0); // waits until the message is saved

    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Private().MessageCount() == 2; }));
    EXPECT_THAT(Said(Private()), testing::UnorderedElementsAre("Oak: from here", "Oak: from the phone"));
    std::vector<std::string> keys;
    const Connection hears = Vantorix::Events::Storage::OnStateKeysRetrieved.Connect(
        [&](const auto&, const auto&, const auto& told, const auto&) { keys = *told; });
    // The answer comes through the event in a later frame, so the list is asked for again in each
    // round. The check for an empty list matters: before the first answer the count would be 0 and
    // the test would pass without having seen any keys.
    EXPECT_TRUE(Wait([&] {
        ::VXManager::ListAppStateKeys(Manager().currentPlayerUser, "latest", "test");
        return !keys.empty() && std::ranges::count(keys, "#LH#|#Private|0|old phone") == 0;
    })) << "only what is out of date goes";
    EXPECT_EQ(std::ranges::count(keys, "#LH#|#Private|0|phone"), 1);
}

TEST_F(Chat, TellsANewMemberWhatWasSaid)
{
    const std::string clan = FoundByBo("Hill");
    Talker bo(server, "Bo", "Bo");
    const std::string besideMaps = "#AllianceEventChat_" + clan;
    // Bo speaks in both channels before Oak's game starts, so Oak can only learn the lines from
    // what the server has kept. The reply 366 ends the list of names after a JOIN, so Bo is in the
    // channel by then.
    for (const std::string& channel : {"#" + clan, besideMaps}) {
        bo.Say("JOIN " + channel);
        bo.Say("PRIVMSG " + channel + " :<>>-1<:|:>Cake is ready-<<>");
        EXPECT_TRUE(bo.Hears(" 366 "));
    }
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    Hear(Backend::OnClanAutoJoinedSuccessEvent,
         [] { Manager().clans.SendClanJoinRequest(Find("Hill"), ClanRole::none, {}, {}); });
    ASSERT_TRUE(Wait([] { return IsThere() && Clan().chatChannel->MessageCount() == 1; }));
    EXPECT_THAT(Feed(), ElementsAre("Bo: Cake is ready"));
    EXPECT_TRUE(Wait([&] { return Talk().GetChannel(besideMaps)->MessageCount() == 1; })) << "there, too";
    // The talker lives until the end of the test, so Bo still counts as online beside Oak.
    EXPECT_EQ(Clan().MembersOnline(), 2u);
}

/// The server lets the player into the clan's channel before their game hears that they have joined the clan. The game
/// must still show what was said.
TEST_F(Chat, TellsANewMemberWhatWasSaidBefore)
{
    const std::string clan = FoundByBo("Hill");
    Talker bo(server, "Bo", "Bo");
    bo.Say("JOIN #" + clan);
    bo.Say("PRIVMSG #" + clan + " :<>>-1<:|:>Cake is ready-<<>");
    EXPECT_TRUE(bo.Hears(" 366 "));
    Play("Oak");
    // Joins with the credentials of the player's own device, but past the game. The server then
    // has Oak as a member while PlayersClan() is still empty, which the check after the connection
    // confirms.
    Tell(server, "groups/clan/" + clan + "/user/username/Oak/join", {}, LastDeviceAt(server));
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([&] { return Manager().chatHandler && Talk().IsChannelConnected(clan); }));
    EXPECT_FALSE(Manager().PlayersClan());
    // Only this answer tells the game of its clan. By then the channel's history has already
    // arrived, so the game must have kept it for a clan that it didn't know yet.
    Manager().GetProfile({}, {});
    ASSERT_TRUE(Wait([] { return Manager().PlayersClan() && IsThere() && Clan().chatChannel->MessageCount() == 1; }));
    EXPECT_THAT(Feed(), ElementsAre("Bo: Cake is ready"));
}

TEST_F(Chat, ShowsAtOnceWhoHasJoined)
{
    Play("Oak");
    Found("Forest");
    Meet("Bo");
    ASSERT_TRUE(RunFramesUntil(IsThere));
    Tell(server, "groups/clan/" + Clan().id + "/user/username/Bo/join", {}, "Bo");
    Talker bo(server, "Bo", "Bo");
    bo.Say("JOIN #" + Clan().id);
    // The short limit is the point of the test: the member has to appear because of the JOIN in
    // the channel, not through a later regular request.
    EXPECT_TRUE(RunFramesUntil([] { return Clan().HasMember("Bo"); }, 10.0)) << "without waiting to ask again";
    EXPECT_EQ(Clan().memberCount, 2);
}

TEST_F(Chat, MarksWhoIsThereAndSilencesOthers)
{
    Play("Oak");
    Found("Forest");
    for (const char* name : {"Bo", "Di"}) Meet(name);
    Tell(server, "groups/clan/" + Clan().id + "/user/username/Bo/join", {}, "Bo");
    ASSERT_TRUE(Wait(IsThere));
    const std::string channel = "#" + Clan().id;
    const auto isOnline = [](bool is) { return Wait([=] { return Clan().IsMemberOnline("Bo") == is; }); };
    {
        Talker bo(server, "Bo", "Bo");
        bo.Say("JOIN " + channel);
        EXPECT_TRUE(isOnline(true));
        // The notices with "-<->" and "-<+>" switch Bo's mark off and on while he stays connected.
        // Further down, the player's own SendStatus(false) must send the same "-<->" to the
        // others.
        bo.Say("PRIVMSG " + channel + " :<<::>>-<-><:>7");
        EXPECT_TRUE(isOnline(false)) << "Bo is fighting and shouldn't count as online";
        bo.Say("PRIVMSG " + channel + " :<<::>>-<+><:>7");
        EXPECT_TRUE(isOnline(true));
        Talk().SendStatus(false);
        EXPECT_TRUE(bo.Hears("<<::>>-<-><:>"));
        std::optional<bool> isThere;
        // Di isn't connected yet and Bo is. The second answer only gives true if the first one was
        // false, so a final true proves both answers and their order.
        Talk().IsUserOnline("Di", [&](const auto&, bool is) { isThere = is; });
        Talk().IsUserOnline("Bo", [&](const auto&, bool is) { isThere = is && isThere == false; });
        EXPECT_TRUE(Wait([&] { return isThere == true; }));

        Talker di(server, "Di", "Di");
        // Says the same number to the clan as Bo and privately to Oak as Di, so that each step
        // tests both kinds of channel. The private form also names the receiver between "<~>"
        // marks.
        const auto say = [&](const std::string& text) {
            bo.Say("PRIVMSG " + channel + " :<>>-" + text + "<:|:>" + text + "-<<>");
            di.Say("PRIVMSG user-Oak- :<>>-" + text + "<:|:>" + text + "-<<><~>Oak<~>");
        };
        say("1");
        ASSERT_TRUE(Wait([] { return Clan().chatChannel->MessageCount() + Private().MessageCount() == 2; }));
        for (const char* name : {"Bo", "Di"}) EXPECT_TRUE(Talk().BanUser(name));
        say("2");
        // The silenced lines need time to arrive while the ban still holds. Without this pause
        // they might be read after the ban has ended, and the count would be wrong.
        Wait([] { return false; }, 2.0);
        for (const char* name : {"Bo", "Di"}) EXPECT_TRUE(Talk().UnbanUser(name));
        say("3");
        // The two channels together hold 2 lines from the first step and 2 from the third; the 2
        // from the second must stay lost even after the ban is lifted.
        ASSERT_TRUE(Wait([] { return Clan().chatChannel->MessageCount() + Private().MessageCount() == 4; }));
        EXPECT_THAT(Said(*Clan().chatChannel), ElementsAre("Bo: 1", "Bo: 3"));
        EXPECT_THAT(Said(Private()), ElementsAre("Di: 1", "Di: 3"));
    }
    // Both talkers were destroyed at the end of the block, so Bo's connection is gone and he must
    // no longer count as online.
    EXPECT_TRUE(isOnline(false));
}

TEST_F(Chat, StillSilencesThemAfterALostAnswerAndANewStart)
{
    // The first round bans Bo while each request fails, then gives the game a minute with a
    // working server to save the ban again. The second round only starts the game anew, so the ban
    // checked after the loop must come from the server.
    for (const bool isLost : {true, false}) {
        Play("Oak");
        Manager().JoinChatServer({}, {});
        ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
        if (!isLost) break;
        server.StandBetween([](const auto&, const auto&) { return StandInReply{.status = 503}; });
        EXPECT_TRUE(Talk().BanUser("Bo"));
        Wait([] { return false; }, 5.0);
        server.StandBetween({});
        Wait([] { return false; }, 60.0);
    }
    EXPECT_TRUE(Talk().IsBanned("Bo"));
}

TEST_F(Chat, SilencesThoseSilencedOnAnotherDevice)
{
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    const auto kept = [this] { return server.Player("Oak")["states"]["latest"]["ChatBanList"]["value"].Text(); };
    // Replaces the whole list on the server, as another device of the same player would, without
    // telling the running game.
    const auto keepElsewhere = [this](const std::string& list) {
        const std::string states = R"([{"key":"ChatBanList","value":")" + list + R"("}])";
        EXPECT_EQ(ErrorOf(Tell(server, "storage/username/Oak/latest", SaveOf(states), LastDeviceAt(server))), "");
    };
    // Lets the game finish reading its own list first. The change made elsewhere then comes after
    // that, so the game's copy is out of date when it bans Di.
    Wait([] { return false; }, 5.0);
    keepElsewhere("user-Bo-$user-Cy-");
    EXPECT_TRUE(Talk().BanUser("Di"));
    EXPECT_TRUE(Wait([&] { return kept() == "user-Bo-$user-Cy-$user-Di-"; })) << kept();
    EXPECT_TRUE(Talk().IsBanned("Bo"));
    // Now Bo is missing from the list on the server, though this game still has him. Removing Di
    // must leave just Cy, and Bo must be free here, too: the change is applied to the server's
    // list, not to the game's older copy.
    keepElsewhere("user-Cy-$user-Di-");
    EXPECT_TRUE(Talk().UnbanUser("Di"));
    EXPECT_TRUE(Wait([&] { return kept() == "user-Cy-"; })) << kept();
    EXPECT_FALSE(Talk().IsBanned("Bo"));
}

TEST_F(Chat, ReachesAFriendByTheNewName)
{
    Play("Oak");
    Found("Forest");
    Meet("Di");
    ASSERT_TRUE(Wait(IsThere));
    Hear(Backend::OnUpdateUserNameSuccessEvent,
         [] { Manager().UpdateUserName("Willow", QV_Username_Type::Custom, {}); });
    Talker di(server, "Di", "Di");
    // The game may still be coming back under its new name, and a line sent before that is lost.
    // Di therefore repeats it in each round.
    EXPECT_TRUE(Wait([&] {
        di.Say("PRIVMSG user-Willow- :<>>-1<:|:>Hi-<<><~>Willow<~>");
        return Private().MessageCount() > 0;
    }));
    EXPECT_TRUE(Wait(IsThere));
}

/// When a player changes their name, the chat must still treat them as the same person.
TEST_F(Chat, KnowsWhoHasAnotherName)
{
    for (const char* name : {"Bo", "Di"}) Meet(name);
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    Talker bo(server, "Bo", "Bo");
    // The reply 422 comes at the end of the login, so Bo is there to receive the line that
    // follows.
    ASSERT_TRUE(bo.Hears(" 422 "));
    ASSERT_TRUE(Write("Bo", "Hello"));
    // Two changes in a row, from Oak to Ash to Willow, so the name that Bo knows isn't just the
    // last one before the present.
    for (const char* name : {"Ash", "Willow"})
        Hear(Backend::OnUpdateUserNameSuccessEvent,
             [&] { Manager().UpdateUserName(name, QV_Username_Type::Custom, {}); });
    EXPECT_TRUE(Wait([&] {
        bo.Say("PRIVMSG user-Oak- :<>>-1<:|:>Hi-<<><~>Oak<~>");
        return Private().MessageCount() > 1;
    })) << "Bo should reach the player by the name that Bo knows";
    // Holds for the player's own line and for Bo's answer alike, so both stand in one talk
    // although the player's name has changed in between.
    for (const auto& message : Private().messages) EXPECT_EQ(message->Partner(), "Bo");

    EXPECT_TRUE(Talk().BanUser("Di"));
    // Di changes the name after the ban. The talker then appears as Eve but logs in as Di, and the
    // game must find out that both are the same person.
    Tell(server, "profile/username/Di", {{"attrib:username", "Eve"}}, "Di");
    Talker eve(server, "Eve", "Di");
    ASSERT_TRUE(eve.Hears(" 422 "));
    eve.Say("PRIVMSG user-Willow- :<>>-2<:|:>Me again-<<><~>Willow<~>");
    EXPECT_TRUE(Wait([] { return Talk().IsBanned("Eve"); }));
    // These are "Hello" and "Hi". Bo may have said "Hi" several times, but with the same number,
    // so it counts once; Eve's line must not be added.
    EXPECT_EQ(Private().MessageCount(), 2u);
}

/// A player can be blocked by a former name, since their old messages stand in the chat under it.
TEST_F(Chat, SilencesAPlayerByAFormerName)
{
    Meet("Di");
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    // Each call logs Di in under the given name, says the next number and logs out again. The
    // number rises for a silenced line as well, so the missing "Eve: 3" at the end shows which one
    // was held back.
    auto says = [this, number = 0](const std::string& name) mutable {
        Talker di(server, name, "Di");
        ASSERT_TRUE(di.Hears(" 422 "));
        di.Say(Text::Format("PRIVMSG user-Oak- :<>>-{0}<:|:>{0}-<<><~>Oak<~>", ++number));
        Wait([] { return false; }, 5.0);
    };
    says("Di");
    Tell(server, "profile/username/Di", {{"attrib:username", "Eve"}}, "Di");
    says("Eve");
    // Looking up the former name must lead to the present one. The ban and its end both rely on
    // this, since they are given "Di" while the player is called Eve.
    ASSERT_TRUE(Talk().WhoIs("Di"));
    EXPECT_EQ(Talk().WhoIs("Di")->userName, "Eve");
    EXPECT_TRUE(Talk().BanUser("Di"));
    EXPECT_TRUE(Talk().IsBanned("Eve"));
    says("Eve");
    EXPECT_TRUE(Talk().UnbanUser("Di"));
    says("Eve");
    EXPECT_THAT(Said(Private()), ElementsAre("Di: 1", "Eve: 2", "Eve: 4"));
}

/// All private chats share one limited storage. A long one must not push out the others.
TEST_F(Chat, KeepsEachTalkHoweverLongAnotherOneGets)
{
    for (const char* name : {"Bo", "Di"}) Meet(name);
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    constexpr int room = 50;
    // Bo writes 1 line and Di 55, together 6 more than the 50 that fit. Bo's line is the oldest,
    // so dropping by age alone would remove it; instead Di's talk must shrink to 49 lines.
    for (const auto& [name, lines] : {std::pair("Bo", 1), {"Di", room + 5}}) {
        Talker talker(server, name, name);
        ASSERT_TRUE(talker.Hears(" 422 "));
        for (int i = 1; i <= lines; ++i) talker.Say(Text::Format("PRIVMSG user-Oak- :<>>-{0}<:|:>{0}-<<><~>Oak<~>", i));
        const std::string last = std::to_string(lines);
        ASSERT_TRUE(Wait([&] { return !Private().messages.empty() && Private().messages.back()->message == last; }));
    }
    EXPECT_EQ(Private().MessageCount(), room);
    EXPECT_THAT(Said(Private()), testing::IsSupersetOf({"Bo: 1", "Di: 55"}));
}

TEST_F(Chat, KeepsTalksWithFriendsHoweverManyStrangersWrite)
{
    constexpr int strangers = 55; // more private chats than there is room for
    const auto write = [this](const std::string& name, int number) {
        Talker talker(server, name, name);
        ASSERT_TRUE(talker.Hears(" 422 "));
        talker.Say(Text::Format("PRIVMSG user-Oak- :<>>-{0}<:|:>{0}-<<><~>Oak<~>", number));
        const std::string line = name + ": " + std::to_string(number);
        ASSERT_TRUE(Wait([&] { return std::ranges::count(Said(Private()), line) > 0; })) << line;
    };
    Meet("Bo");
    Play("Oak");
    Manager().JoinChatServer({}, {});
    ASSERT_TRUE(Wait([] { return Manager().chatHandler && Talk().IsConnected(); }));
    // Oak's own line to Bo is what sets this talk apart from the others, in which only the
    // stranger has written.
    ASSERT_TRUE(Write("Bo", "Hello"));
    write("Bo", 1);
    // An assertion in the lambda leaves just the lambda, so the loop must ask for the failure
    // itself. Otherwise each remaining stranger would wait for the full time, too.
    for (int i = 1; i <= strangers && !HasFatalFailure(); ++i) {
        const std::string name = "Stranger" + std::to_string(i);
        Meet(name);
        write(name, 1 + i); // no two lines have the same number
    }
    EXPECT_THAT(Said(Private()), testing::IsSupersetOf({"Oak: Hello", "Bo: 1", "Stranger55: 56"}));
}

/// A chat server that isn't the game's own, or that has been taken over by an attacker.
class ChatOfOthers : public Chat
{
protected:
    void SetUp() override
    {
        // Calls the base of Chat and passes over Chat::SetUp, so the server's own chat isn't
        // opened. The switches that it sets must therefore be set here again.
        ClanPlayers::SetUp();
        QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
        // Port 0 lets the system choose a free one. The answer below reads the port only when the
        // game asks, and the listener must be open by then.
        ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
        // Must be in place before Play and Found, so that the game is sent to the listener from
        // its first request on. The test then plays the chat server by hand.
        server.On("GET /v1/app/*/chat/user/*/*/join", [this](const auto&) {
            return StandInReply::Json(Text::Format(
                R"({{"status": "ok", "connect": {{"server": "127.0.0.1:{0}", "channels": [],
                    "auth": {{"username": "username-Oak", "password": "p", "nick": "user-Oak-"}}}}}})",
                listener.Port()));
        });
        Play("Oak");
        Found("Forest");
        channel = "#" + Clan().id;
    }
    void LetIn()
    {
        // Takes the game's next connection into line, replacing an earlier one, so a test can call
        // this again after a break. Steps of 0.1 seconds shorten the wait to 3,000 rounds.
        ASSERT_TRUE(Wait([this] { return (line = listener.Accept()) != nullptr; }, 300.0, 0.1f));
        Say(":s 422 user-Oak- :none\r\n:user-Oak-!u@h JOIN " + channel + "\r\nPING :s");
        ASSERT_TRUE(Wait(IsThere));
    }
    void Say(const std::string& text) { EXPECT_TRUE(line->Send(text + "\r\n")); }
    /// Returns whether the game sends this text within some seconds.
    bool Hears(const std::string& text)
    {
        // Text can arrive in pieces, so all of it is gathered before the search. Since nothing is
        // removed, this also finds what arrived during an earlier call.
        return Wait([&] { return Text::Contains(heard += line->Receive(), text); }, 20.0);
    }
    size_t Asked(const std::string& what) const
    {
        // Counts since the start of the server, so tests compare with an earlier count instead of
        // expecting a fixed number.
        return static_cast<size_t>(std::ranges::count_if(
            server.Requests(), [&](const StandInRequest& request) { return Text::Contains(request.path, what); }));
    }

    TcpListener listener;
    std::shared_ptr<TcpConnection> line;
    std::string channel, heard;
};

TEST_F(ChatOfOthers, KnowsThePlayerOnASecondDevice)
{
    int twins = 0;
    const Connection hears = Backend::OnChatMultipleConnectionFound.Connect([&] { ++twins; });
    ASSERT_TRUE(Wait([this] { return (line = listener.Accept()) != nullptr; }));
    // 433 says that the name is in use, here by the same player on another device. The game must
    // take an alias and tell its listeners once about the second connection.
    Say(":s 433 * user-Oak- :taken");
    ASSERT_TRUE(Hears("NICK user-Oak_alias_0-\r\n"));
    // The list of names holds the player twice, once under the alias. Both must become one "Oak"
    // among the users, and a line from the other device must count as the player's own and not as
    // new.
    Say(":s 422 user-Oak_alias_0- :none\r\n:user-Oak_alias_0-!u@h JOIN " + channel + "\r\n:s 353 me = " + channel +
        " :user-Oak- user-Oak_alias_0-\r\n:s 366 me " + channel + " :end");
    Say(":user-Oak-!u@h PRIVMSG " + channel + " :<>>-5<:|:>Hello from the sofa-<<>");
    ASSERT_TRUE(Wait([] { return IsThere() && Clan().chatChannel->MessageCount() == 1; }));
    EXPECT_TRUE(Clan().chatChannel->messages[0]->IsMine());
    EXPECT_EQ(Clan().chatChannel->NewMessagesCount(), 0);
    EXPECT_THAT(Clan().chatChannel->users, ElementsAre("Oak"));
    EXPECT_EQ(twins, 1);
}

TEST_F(ChatOfOthers, TriesTheNameAgainLaterWhereNoneIsTaken)
{
    ASSERT_TRUE(Wait([this] { return (line = listener.Accept()) != nullptr; }));
    // The name is refused eleven times, with 432 instead of 433. Another alias can't help there,
    // so the game has to give up this connection and come back later.
    for (int i = 0; i <= 10; ++i) Say(":s 432 * user-Oak- :no such names here");
    ASSERT_TRUE(Wait([this] { return line->Receive().empty() && line->IsClosed(); }, 20.0));
    ASSERT_TRUE(Wait([this] { return (line = listener.Accept()) != nullptr; }));
    // What came over the first connection was thrown away, so this can only find the name sent on
    // the second one. It must be the plain name, not an alias.
    EXPECT_TRUE(Hears("NICK user-Oak-\r\n"));
}

TEST_F(ChatOfOthers, CutsWhatIsTooLongForALine)
{
    // A line in IRC has 512 bytes with its line break, which leaves 510. The server also puts the
    // sender's name and host in front when passing it on, so the game must leave room for the
    // longest host.
    constexpr size_t longestLine = 510, longestHost = 63;
    LetIn();
    std::string text;
    // Each word holds two letters of two bytes, and a space follows just one word in seven. Cuts
    // will therefore fall inside long runs, where they must not split a letter.
    for (int i = 0; text.size() < 480; ++i) text += "größer" + std::to_string(i) + (i % 7 ? "" : " ");
    ASSERT_TRUE(Clan().SendChatMessage(text));
    ASSERT_TRUE(Hears("PING :s"));
    std::string whole;
    for (const std::string& sent : Text::Lines(heard)) {
        const size_t begin = sent.find("<:|:>"), end = sent.find("-<<>");
        if (begin == std::string::npos) continue;
        EXPECT_LE((":user-Oak-!username-Oak@ " + sent).size() + longestHost, longestLine);
        EXPECT_TRUE(Text::IsValidUtf8(sent));
        ASSERT_NE(end, std::string::npos);
        // Skips the five characters of "<:|:>" and takes the text up to the end mark, so the
        // pieces join to the whole message.
        whole += sent.substr(begin + 5, end - begin - 5);
    }
    // Spaces may be lost or added where the text is cut, so they are left out of the comparison.
    EXPECT_EQ(Text::Replace(whole, " ", ""), Text::Replace(text, " ", ""));
}

TEST_F(ChatOfOthers, TakesBackWhatTheServerRefuses)
{
    LetIn();
    std::string told;
    const Connection hears = Backend::OnChatMessageSentFailureEvent.Connect(
        [&](int code, const auto& whose, const auto& text) { told = Text::Format("{0} {1} {2}", code, whose, text); });
    ASSERT_TRUE(Clan().SendChatMessage("Hello?"));
    ASSERT_TRUE(Wait([] { return Feed().size() == 1; }));
    // The reply names the channel but not the text. The game has to work out itself which message
    // was refused, and report it with the code and the channel.
    Say(":s 404 user-Oak- " + channel + " :Cannot send to channel");
    EXPECT_TRUE(Wait([&] { return !told.empty(); }));
    EXPECT_EQ(told, "404 " + channel + " Hello?");
    EXPECT_TRUE(Wait([] { return Feed().empty(); })) << "nobody has read it";
}

TEST_F(ChatOfOthers, GoesOnThoughTheServersClockWasAhead)
{
    LetIn();
    ASSERT_TRUE(Hears("scrollback"));
    const int64_t tomorrow = DateTime::UtcNow().UnixSeconds() + 86'400;
    const std::string history = ":history!h@h PRIVMSG user-Oak- :";
    Say(history + "BEGINHIST");
    // Fills the channel to its limit with lines dated tomorrow. If lines were ordered or dropped
    // by the sender's time alone, one said today would sort before all of these and not be seen as
    // the last.
    for (int i = 0; i < Clan().chatChannel->MessagesMaxLimit(); ++i)
        Say(history +
            Text::Format("{0}::!!::user-Elm-!u@h::!!::{1}::!!::<>>-{2}<:|:>Line {2}-<<>", channel, tomorrow, i));
    Say(history + "ENDHIST");
    ASSERT_TRUE(Wait([] { return Feed().size() > 1; }));
    EXPECT_EQ(Clan().chatChannel->NewMessagesCount(), 0)
        << "the player may have read these lines before, so they shouldn't count as new";
    Say(":user-Elm-!u@h PRIVMSG " + channel + " :<>>-99<:|:>Hello-<<>");
    EXPECT_TRUE(Wait([] { return Feed().back() == "Elm: Hello"; }, 20.0)) << "it is read today";
    EXPECT_EQ(Said(*Clan().chatChannel).back(), "Elm: Hello");
}

/// The game repeats a message if the connection broke while the player's name changed. Readers must see the message
/// only once.
TEST_F(ChatOfOthers, ReadsOnceWhatIsSaidAgainUnderAnotherName)
{
    LetIn();
    ASSERT_TRUE(Clan().SendChatMessage("Hello"));
    ASSERT_TRUE(Hears("Hello-<<>"));
    // Takes the game's own line with its number from what was received. Willow's copy has the same
    // number and text and must be dropped, while Elm's has the same text but another number and
    // must stay.
    const size_t begin = heard.rfind("<>>-");
    const std::string said = heard.substr(begin, heard.find("\r\n", begin) - begin);
    Say(":user-Willow-!u@h PRIVMSG " + channel + " :" + said);
    Say(":user-Elm-!u@h PRIVMSG " + channel + " :<>>-5<:|:>Hello-<<>");
    ASSERT_TRUE(Wait([] { return Feed().size() > 1; }));
    EXPECT_THAT(Feed(), ElementsAre("Oak: Hello", "Elm: Hello"));
}

TEST_F(ChatOfOthers, MakesNoFloodOfQuestions)
{
    LetIn();
    // Requests still running from the start would raise the count later, so the count is taken
    // once the game is idle.
    Wait([] { return !Backend::IsBusy(); });
    const size_t read = Asked("/storage/groups/");
    // Five forms of notice, each filled with the running number, so the game can't dismiss them as
    // repeats of one another.
    const std::string notices[] = {"-<<>>", "-<<+>><:>key{0}<:>tag{0}", "-<-+>", "-<><><:>a|<>|{0}|<>|b<:>tag{0}",
                                   "-<++><:>{0}<:>tag{0}"};
    for (int i = 0; i < 10'000; ++i)
        Say(":user-Eve-!u@h PRIVMSG user-Oak- :<<::>>" + Text::Format(notices[i % 5], i) + "<:>7");
    const std::string talk = ":user-Eve-!u@h PRIVMSG " + channel + " :<>>-17<:|:>hello-<<>";
    // Without a seed the generator gives the same sequence in each run, so a failure can be
    // repeated.
    std::minstd_rand random;
    for (int i = 0; i < 1'000; ++i) {
        // Cuts the line at a random length and then changes up to three bytes, which can also
        // become line breaks or broken UTF-8. The length can be 0, and then the loop must not run,
        // since it would divide by zero.
        std::string altered = talk.substr(0, random() % talk.size());
        for (int changes = 0; changes < 3 && !altered.empty(); ++changes)
            altered[random() % altered.size()] = static_cast<char>(random());
        Say(altered);
    }
    // The lines are read in order, so seeing this one shows that the game has got through all
    // those before it and still works.
    Say(":user-Eve-!u@h PRIVMSG " + channel + " :<>>-18<:|:>the end-<<>");
    ASSERT_TRUE(Wait([] { return std::ranges::count(Said(*Clan().chatChannel), "Eve: the end") > 0; }));
    EXPECT_EQ(Asked("/storage/groups/"), read) << "a stranger's";

    // The same kind of notice, now in the clan's channel. A thousand of them with different keys
    // may cause one request soon and a second one only after a pause: read + 1 still holds after 8
    // more seconds, and then it must rise again.
    for (int i = 0; i < 1'000; ++i)
        Say(":user-Eve-!u@h PRIVMSG " + channel + " :<<::>>" + Text::Format(notices[1], i) + "<:>7");
    EXPECT_TRUE(Wait([&] { return Asked("/storage/groups/") > read; }, 5.0));
    Wait([] { return false; }, 8.0);
    EXPECT_EQ(Asked("/storage/groups/"), read + 1) << "members may tell, but once is enough";
    EXPECT_TRUE(Wait([&] { return Asked("/storage/groups/") > read + 1; }, 10.0)) << "later ones count, too";
}

TEST_F(ChatOfOthers, GoesOnWithoutAServerThatFallsSilent)
{
    int lost = 0, connections = 0;
    const Connection hears = Backend::OnChatServerDisconnected.Connect([&] { ++lost; });
    LetIn();
    EXPECT_TRUE(Clan().SendChatMessage("Is anybody there?"));
    // The test neither answers nor closes the connection, so the game must notice the silence by
    // itself.
    EXPECT_TRUE(Wait([&] { return lost > 0; }, 60.0, 0.1f));
    EXPECT_FALSE(Clan().SendChatMessage("Hello?"));
    EXPECT_EQ(Feed().size(), 1u) << "the feed still shows what was said";
    EXPECT_FALSE(Backend::IsBusy()) << "nothing waits for it";
    // Returns false in each round so that Wait runs for its full 120 seconds. Odd connections are
    // greeted as if the login had worked, even ones are turned away, so a short success must not
    // make the game start again with quick attempts.
    const auto count = [&] {
        if (const auto next = listener.Accept()) { // accepts the connection, and closes every second one
            (void)next->Send(++connections % 2 ? ":s 422 user-Oak- :none\r\n" : "ERROR :Closing Link\r\n");
        }
        return false;
    };
    Wait(count, 120.0, 0.1f);
    EXPECT_THAT(connections, testing::AllOf(testing::Ge(3), testing::Le(12))) << "it is tried less and less often";
    LetIn();
    // Hides the member of the same name on purpose of the check: that one may already hold the
    // message from the first connection, while this one starts empty and proves that it was sent
    // again.
    std::string heard;
    EXPECT_TRUE(Wait([&] { return Text::Contains(heard += line->Receive(), "Is anybody there?"); }))
        << "it is said again";
}
