// The chat server, with players who send the same lines as their games.
#include "backend/chat/ChatLine.h"
#include "backend/chat/ChatNames.h"
#include "engine/data/TemporaryFolder.h"
#include "server/Limits.h"
#include "server/WebFront.h"
#include "support/servers/Talker.h"

#include <gmock/gmock.h>
#include <list>

namespace {

class ChatServerTest : public testing::Test
{
protected:
    explicit ChatServerTest(const ServerOptions& options = {}) : server(options) {}
    void SetUp() override
    {
        ASSERT_TRUE(server.OpenChat());
        for (const std::string name : {"Ann", "Bo", "Di"}) Tell(server, "profile/username/" + name + "/new", {}, name);
        const Form form{{"name", "Oak Hill"}, {"attributes", R"({"tag":"OAK"})"}};
        clan = Tell(server, "groups/clan/user/username/Ann/new", form, "Ann")["clan"]["id"].Text();
        Tell(server, "groups/clan/" + clan + "/user/username/Bo/join", {}, "Bo");
    }

    BackendServer server;
    std::string clan;
};

/// A chat in which players write as much in a moment as usually in hours.
class ChatAfterHours : public ChatServerTest
{
protected:
    ChatAfterHours() : ChatServerTest({.linesASecond = 1000.0}) {}
};

class SmallChat : public ChatServerTest
{
protected:
    static constexpr size_t places = 500;
    SmallChat() : ChatServerTest({.talkers = places}) {}
};

}

TEST_F(ChatServerTest, LetsMembersTalkAndKeepsWhatTheySaid)
{
    const std::string channel = "#" + clan;
    Talker ann(server, "Ann", "Ann"), bo(server, "Bo", "Bo"), di(server, "Di", "Di");
    EXPECT_EQ(ann.channels["channels"][1].Text(), channel);
    for (Talker* each : {&ann, &bo, &di}) {
        ASSERT_TRUE(each->Hears(" 422 "));
        ASSERT_TRUE(each->Hears("PING :chat")) << "only then do games ask whether the server is there";
        each->Say("JOIN " + channel);
    }
    EXPECT_TRUE(bo.Hears(" 366 "));
    EXPECT_TRUE(di.Hears(" 473 ")) << "she isn't in it";
    ann.Say("PRIVMSG " + channel + " :<>>-1<:|:>Grüße!-<<>");
    EXPECT_TRUE(bo.Hears("PRIVMSG " + channel + " :<>>-1<:|:>Grüße!-<<>"));
    di.Say("PRIVMSG user-Ann- :hello");
    EXPECT_TRUE(ann.Hears(":user-Di-!username-Di@"));
    di.Say("PRIVMSG user-Cy- :hello");
    EXPECT_TRUE(di.Hears(" 401 "));
    di.Say("ISON user-Ann- user-Cy- history");
    EXPECT_TRUE(di.Hears("303 user-Di- :user-Ann- history\r\n"));

    di.Say("PRIVMSG user-Bo- :<>>-2<:|:>Are you there?-<<>");
    di.Say("PING x");
    EXPECT_TRUE(di.Hears(" PONG ")) << "the server should have sent Di's message to Bo by now";
    Talker again(server, "Bo", "Bo");
    EXPECT_TRUE(again.Hears("Are you there?"))
        << "Bo should hear the message again, since the first connection may have been broken for a while";
    EXPECT_FALSE(bo.Hears("never", 200)) << "a device that comes back takes its old place";
    again.Say("JOIN " + channel);
    again.Say("PRIVMSG history :scrollback " + channel + " 5");
    EXPECT_TRUE(again.Hears(":BEGINHIST"));
    EXPECT_TRUE(again.Hears(channel + "::!!::user-Ann-!"));
    EXPECT_TRUE(again.Hears("Grüße!-<<>\r\n"));
    EXPECT_TRUE(again.Hears(":ENDHIST"));

    Tell(server, "groups/clan/" + clan + "/user/username/Bo/leave", {}, "Bo");
    EXPECT_TRUE(again.Hears("KICK " + channel + " user-Bo-"));
    ann.Say("PRIVMSG " + channel + " :secret");
    EXPECT_FALSE(again.Hears("secret", 30));
}

TEST_F(ChatServerTest, KeepsNoTalkThatNobodyAsksFor)
{
    Talker ann(server, "Ann", "Ann");
    const auto isKept = [&](const std::string& channel) {
        ann.Say("JOIN " + channel);
        ann.Say("PRIVMSG " + channel + " :<>>-1<:|:>hello-<<>");
        ann.Say("PRIVMSG history :scrollback " + channel + " 5");
        EXPECT_TRUE(ann.Hears(":BEGINHIST"));
        return ann.Hears("hello-<<>", 20);
    };
    EXPECT_TRUE(isKept("#" + clan));
    EXPECT_TRUE(isKept("#AllianceEventChat_" + clan));
    for (const std::string& invented : {std::string("#1"), "#1_" + clan, "#" + clan + "1"})
        EXPECT_FALSE(isKept(invented)) << invented;
}

TEST_F(ChatServerTest, ReachesAPlayerOnAllDevices)
{
    Tell(server, "profile/username/Ann", {{"attrib:fbid", SignInAs(server, "Ann", "Ann")}}, "Ann");
    SignInAs(server, "Ann", "sofa");
    Talker di(server, "Di", "Di"), desk(server, "Ann", "Ann");
    ASSERT_TRUE(desk.Hears(" 422 "));
    Talker sofa(server, "Ann", "sofa");
    ASSERT_TRUE(sofa.Hears(" 433 "));
    EXPECT_FALSE(sofa.Hears(" 433 ", 20)) << "games would choose two other names";
    sofa.Say("NICK user-Ann_alias_0-");
    ASSERT_TRUE(sofa.Hears(" 422 "));
    di.Say("PRIVMSG user-Ann- :<>>-1<:|:>Where are you?-<<>");
    for (Talker* each : {&desk, &sofa}) EXPECT_TRUE(each->Hears("Where are you?"));
    desk.Say("QUIT");
    EXPECT_FALSE(desk.Hears("never"));
    di.Say("PRIVMSG user-Ann- :<>>-2<:|:>Still there?-<<>");
    EXPECT_TRUE(sofa.Hears("Still there?")) << "the first one may have gone";
}

TEST_F(ChatServerTest, TellsAgainWhatNobodyHasConfirmed)
{
    Talker bo(server, "Bo", "Bo"), di(server, "Di", "Di");
    ASSERT_TRUE(bo.Hears("PING :chat"));
    di.Say("PRIVMSG user-Bo- :<>>-1<:|:>Good night-<<>");
    ASSERT_TRUE(bo.Hears("Good night"));
    std::this_thread::sleep_for(std::chrono::milliseconds(2500));
    bo.Say("PING x");
    ASSERT_TRUE(bo.Hears(" PONG ")) << "Bo's ping was on its way when Bo's machine fell asleep, and should be answered";
    Talker awake(server, "Bo", "Bo");
    EXPECT_TRUE(awake.Hears("Good night"));
    for (int i = 0; i < 2; ++i) awake.Say("PONG chat");
    awake.Say("PING x");
    ASSERT_TRUE(awake.Hears(" PONG "));
    Talker later(server, "Bo", "Bo");
    EXPECT_FALSE(later.Hears("Good night", 30));
}

TEST_F(ChatAfterHours, LosesNoLineAmongThoseOfAnother)
{
    constexpr int times = 4, lines = 50; // `lines`: as many as the chat keeps for a player; Di sends four times as many
    Talker bo(server, "Bo", "Bo"), ann(server, "Ann", "Ann");
    ASSERT_TRUE(bo.Hears("PING :chat"));
    ann.Say("PRIVMSG user-Bo- :<>>-1<:|:>See you at eight-<<>");
    ASSERT_TRUE(bo.Hears("See you at eight"));
    for (int time = 0; time < times; ++time) {
        Talker di(server, "Di", "Di"); // a new connection may send many lines at once
        for (int i = 0; i < lines; ++i)
            di.Say(Text::Format("PRIVMSG user-Bo- :<>>-{0}<:|:>Junk-<<>", 2 + time * lines + i));
        di.Say("PING x");
        ASSERT_TRUE(di.Hears(" PONG ", 2000));
    }
    Talker again(server, "Bo", "Bo");
    EXPECT_TRUE(again.Hears("See you at eight"));
}

/// Each of the accounts writes less than Ann, but all of them belong to one person.
TEST_F(ChatAfterHours, LosesNoLineAmongThoseOfManyAccountsAtOneAddress)
{
    constexpr int accounts = 45, lines = 5, anns = 8; // together more than the chat keeps for a player
    Talker bo(server, "Bo", "Bo"), ann(server, "Ann", "Ann");
    for (int i = 0; i < anns; ++i) ann.Say(Text::Format("PRIVMSG user-Bo- :<>>-{0}<:|:>Ann's {0}-<<>", i));
    ASSERT_TRUE(bo.Hears(Text::Format("Ann's {0}", anns - 1)));
    for (int account = 0; account < accounts; ++account) {
        const std::string name = "Mob" + std::to_string(account);
        HttpRequest request{
            .method = "POST", .path = "/v1/app/kravix/profile/username/" + name + "/new", .from = "10.0.0.1"};
        request.headers.Add("Device-Key", name);
        server.GameServers::Answer(request);
        Talker mob(server, name, name);
        for (int i = 0; i < lines; ++i) mob.Say(Text::Format("PRIVMSG user-Bo- :<>>-{0}<:|:>Junk-<<>", i));
        mob.Say("PING x");
        ASSERT_TRUE(mob.Hears(" PONG ", 2000));
    }
    Talker again(server, "Bo", "Bo");
    for (int i = 0; i < anns; ++i) EXPECT_TRUE(again.Hears(Text::Format("Ann's {0}", i))) << i;
}

TEST_F(ChatAfterHours, KeepsWhatAMemberSaidAmongTheLinesOfOthers)
{
    // 12 players write 10 lines each: together more than the chat keeps for an alliance
    constexpr int others = 12, lines = 10;
    const std::string channel = "#" + clan;
    Talker ann(server, "Ann", "Ann");
    ann.Say("JOIN " + channel);
    ann.Say("PRIVMSG " + channel + " :<>>-1<:|:>See you at eight-<<>");
    for (int other = 0; other < others; ++other) {
        const std::string name = "Mob" + std::to_string(other);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        Tell(server, "groups/clan/" + clan + "/user/username/" + name + "/join", {}, name);
        Talker mob(server, name, name);
        mob.Say("JOIN " + channel);
        for (int i = 0; i < lines; ++i) mob.Say(Text::Format("PRIVMSG {0} :<>>-{1}<:|:>Junk-<<>", channel, i));
        mob.Say("PING x");
        ASSERT_TRUE(mob.Hears(" PONG ", 2000));
    }
    ann.Say("PRIVMSG history :scrollback " + channel + " 100");
    EXPECT_TRUE(ann.Hears("See you at eight"));
    EXPECT_TRUE(ann.Hears(channel + "::!!::user-Mob0-!"));
}

/// What a chat program writes counts, too, though games show only lines in their own form.
TEST_F(ChatServerTest, LetsNobodyFloodAChannel)
{
    const std::string channel = "#kravix";
    Talker ann(server, "Ann", "Ann");
    ann.Say("JOIN " + channel);
    ASSERT_TRUE(ann.Hears(" 366 "));
    for (const char* form : {"Line {0}.", "<>>-{0}<:|:>Line {0}.-<<>"}) {
        Talker bo(server, "Bo", "Bo"); // Bo's lines on both connections must count towards the same limit
        bo.Say("JOIN " + channel);
        const bool isFirst = form[0] == 'L';
        for (int i = 0; i < 20; ++i) bo.Say("PRIVMSG " + channel + " :" + Text::Format(form, i));
        EXPECT_TRUE(bo.Hears(" 404 user-Bo- " + channel)) << "Bo should know that nobody has heard it";
        EXPECT_EQ(ann.Hears("Line 4."), isFirst);
        EXPECT_FALSE(ann.Hears("Line 19.", 50)) << "half a second";
    }
}

/// Thousands may be in the common channel. If each heard of all who come and go, the server would do little else.
TEST_F(ChatServerTest, TellsInTheCommonChannelOnlyOfAPlayersOwnDevices)
{
    Talker ann(server, "Ann", "Ann"), bo(server, "Bo", "Bo");
    for (Talker* each : {&ann, &bo}) each->Say("JOIN #kravix");
    EXPECT_TRUE(ann.Hears("353 user-Ann- = #kravix :user-Ann- \r\n"));
    EXPECT_TRUE(bo.Hears("353 user-Bo- = #kravix :user-Bo- \r\n")) << "and not whom he doesn't know";
    bo.Say("PRIVMSG #kravix :<>>-1<:|:>Hello!-<<>");
    EXPECT_TRUE(ann.Hears("PRIVMSG #kravix :<>>-1<:|:>Hello!-<<>"));

    Tell(server, "profile/username/Ann", {{"attrib:fbid", SignInAs(server, "Ann", "Ann")}}, "Ann");
    SignInAs(server, "Ann", "sofa");
    Talker sofa(server, "Ann", "sofa");
    ASSERT_TRUE(sofa.Hears(" 433 "));
    sofa.Say("NICK " + ChatNames::Alias("Ann", 1));
    sofa.Say("JOIN #kravix");
    EXPECT_TRUE(ann.Hears(" JOIN #kravix")) << "games tell players that they are there twice";
}

TEST_F(ChatServerTest, LetsNobodyFloodAChannelWithManyAccounts)
{
    constexpr int accounts = 10, lines = 5;
    const StandInBetween between(server, [](StandInRequest request, const StandInServer::Handler& answer) {
        request.from = "192.0.2.7";
        return answer(request);
    });
    Talker ann(server, "Ann", "Ann");
    ann.Say("JOIN #kravix");
    ASSERT_TRUE(ann.Hears(" 366 "));
    std::list<Talker> mob;
    for (int i = 0; i < accounts; ++i) {
        const std::string name = "Mob" + std::to_string(i);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        mob.emplace_back(server, name, name).Say("JOIN #kravix");
        ASSERT_TRUE(mob.back().Hears(" 366 "));
    }
    for (Talker& each : mob)
        for (int i = 0; i < lines; ++i) each.Say("PRIVMSG #kravix :Junk");
    int heard = 0;
    while (ann.Hears("Junk", 50)) ++heard;
    EXPECT_GE(heard, 5 * lines);
    EXPECT_LT(heard, 8 * lines) << "as many as from five players, and what is allowed in the following second";
}

/// Games answer questions of others, for example who is there. Whoever asks without end silences no player by that.
TEST_F(ChatServerTest, LetsNobodySilenceOthersByAsking)
{
    const std::string channel = "#" + clan, question = ChatLine::Write(ChatLine::Notice::AskStatus);
    Talker ann(server, "Ann", "Ann"), bo(server, "Bo", "Bo"), di(server, "Di", "Di");
    for (Talker* each : {&ann, &bo}) each->Say("JOIN " + channel);
    for (Talker* each : {&ann, &di}) each->Say("JOIN #kravix");
    for (const char* target : {"#kravix", "user-Ann-"}) di.Say(Text::Format("PRIVMSG {0} :{1}", target, question));
    di.Say("PING x");
    ASSERT_TRUE(di.Hears(" PONG "));
    EXPECT_FALSE(ann.Hears(question, 20)) << "no game needs to answer a stranger";
    for (int i = 0; i < 50; ++i) ann.Say("PRIVMSG " + channel + " :" + ChatLine::Write(ChatLine::Notice::Offline));
    ann.Say("PRIVMSG " + channel + " :<>>-1<:|:>I am!-<<>");
    EXPECT_TRUE(bo.Hears("I am!"));
}

/// The pupils of a school, or all who play through one mobile network, share an address.
TEST_F(ChatServerTest, HearsAPupilWhileOthersOfTheSchoolFloodAChannel)
{
    const StandInBetween between(server, [](StandInRequest request, const StandInServer::Handler& answer) {
        request.from = "192.0.2.7";
        return answer(request);
    });
    const std::string channel = "#" + clan;
    Talker ann(server, "Ann", "Ann"), bo(server, "Bo", "Bo");
    for (Talker* each : {&ann, &bo})
        for (const std::string& heard : {channel, std::string("#kravix")}) each->Say("JOIN " + heard);
    std::list<Talker> mob;
    for (int i = 0; i < 8; ++i) {
        const std::string name = "Mob" + std::to_string(i);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        mob.emplace_back(server, name, name).Say("JOIN #kravix");
        ASSERT_TRUE(mob.back().Hears(" 366 "));
    }
    for (int i = 0; i < 10; ++i)
        for (Talker& each : mob) each.Say("PRIVMSG #kravix :Junk");
    ASSERT_TRUE(mob.back().Hears(" 404 "));
    bo.Say("PRIVMSG #kravix :<>>-1<:|:>Hello, all!-<<>");
    EXPECT_TRUE(ann.Hears("Hello, all!")) << "he was quiet until now";
    for (int i = 2; i < 5; ++i) bo.Say(Text::Format("PRIVMSG {0} :<>>-{1}<:|:>Line {1}-<<>", channel, i));
    EXPECT_TRUE(ann.Hears("Line 4")) << "nobody floods the alliance";
}

/// Games tell each other several things at once, for example when they come in, or in wars.
TEST_F(ChatServerTest, PassesOnTheNoticesOfGames)
{
    const std::string channel = "#" + clan;
    Talker ann(server, "Ann", "Ann"), bo(server, "Bo", "Bo");
    ann.Say("JOIN " + channel);
    ASSERT_TRUE(ann.Hears(" 366 "));
    bo.Say("JOIN " + channel);
    for (int i = 0; i < 20; ++i) bo.Say(Text::Format("PRIVMSG {0} :<<::>>-<++><:>{1}<:>war<:>7", channel, i));
    EXPECT_TRUE(ann.Hears("<:>19<:>war"));
}

/// Accounts with many connections fill the chat. A player who only listens must stay connected.
TEST_F(SmallChat, KeepsListenersWhenOthersTakeAllPlaces)
{
    WebFront::AllowManyConnections();
    Talker ann(server, "Ann", "Ann");
    ASSERT_TRUE(ann.Hears("PING :chat"));
    std::vector<std::shared_ptr<TcpConnection>> mob;
    const auto isLetIn = [](TcpConnection& line) {
        std::string heard;
        while (!Text::Contains(heard, " 001 ") && line.Wait(5000) && !line.IsClosed()) heard += line.Receive();
        return Text::Contains(heard, " 001 ");
    };
    for (int i = 0; mob.size() < places + 50; ++i) {
        const std::string name = "Mob" + std::to_string(i);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        const Json connect = Ask(server, "chat/user/username/" + name + "/join", name)["connect"];
        const std::string& address = connect["server"].Text();
        const auto port = static_cast<uint16_t>(*Text::ToInt(address.substr(address.find(':') + 1)));
        for (int device = 0; device < Servers::Limits::guestsOfOne; ++device) {
            const std::shared_ptr<TcpConnection> line = TcpConnection::Connect("127.0.0.1", port);
            while (line->CurrentPhase() < TcpConnection::Phase::Open) line->Wait(10);
            const std::string nick = ChatNames::Alias(name, device + 1);
            EXPECT_TRUE(line->Send(Text::Format("PASS {0}\r\nNICK {1}\r\nUSER username-{2} 0 * :x\r\n",
                                                connect["auth"]["password"].Text(), nick, name)));
            mob.push_back(line);
        }
        if (mob.size() >= places) EXPECT_TRUE(isLetIn(*mob.back()));
    }
    ann.Say("PING x");
    EXPECT_TRUE(ann.Hears(" PONG "));
}

TEST_F(ChatServerTest, AnswersQuietPlayersWhileOthersKeepItBusy)
{
    Talker ann(server, "Ann", "Ann");
    std::list<Talker> mob;
    for (int i = 0; i < 100; ++i) {
        const std::string name = "Mob" + std::to_string(i);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        ASSERT_TRUE(mob.emplace_back(server, name, name).Hears(" 422 "));
    }
    std::string nobody = "x";
    for (int i = 0; i < 200; ++i) nobody += ",x";
    for (int i = 0; i < 20; ++i)
        for (Talker& each : mob) each.Say("PRIVMSG " + nobody + " :hello");
    ann.Say("PING x");
    EXPECT_TRUE(ann.Hears(" PONG ", 200)) << "two seconds";
    EXPECT_TRUE(mob.front().Hears(" 401 ")) << "they wait, but are answered";
}

TEST(ChatServerAnew, TellsWhatNobodyHasConfirmedBeforeItEnded)
{
    TemporaryFolder folder;
    for (const bool isAnew : {false, true}) {
        BackendServer server({.folder = folder.Path()});
        ASSERT_TRUE(server.OpenChat());
        for (const std::string name : {"Bo", "Di"}) Tell(server, "profile/username/" + name + "/new", {}, name);
        Talker bo(server, "Bo", "Bo"), di(server, "Di", "Di");
        ASSERT_TRUE(bo.Hears("PING :chat"));
        if (!isAnew) di.Say("PRIVMSG user-Bo- :<>>-1<:|:>Good night-<<>");
        EXPECT_TRUE(bo.Hears("Good night"));
    }
}

TEST_F(ChatServerTest, KnowsEachPlayerByTheDevicesOwnPassword)
{
    EXPECT_EQ(ErrorOf(Ask(server, "chat/user/username/Ann/join", "Di")), "E_ILLEGAL_LOGIN");
    Talker guessed(server, "Ann", "Ann", "guessed");
    EXPECT_TRUE(guessed.Hears(" 464 "));
    const std::string dis = Ask(server, "chat/user/username/Di/join", "Di")["connect"]["auth"]["password"].Text();
    Talker false_(server, "Ann", "Ann", dis);
    EXPECT_TRUE(false_.Hears(" 464 ")) << "Di says she is Ann";
}

TEST_F(ChatServerTest, KeepsShortLinesForAnAbsentPlayer)
{
    const auto leave = [&](const char* device, const std::string& key, const std::string& line) {
        const std::string states = Json(Json::Items{Json::Members{{"key", key}, {"value", line}}}).Write();
        return ErrorOf(Tell(server, "storage/username/Ann/latest", SaveOf(states), device));
    };
    for (const char* key : {"#OLH#|#Private|2|Di|17|1", "#OLH#|#Private|2|Di|17|3", "#OLH#|#Private|2|Di|17|3"})
        EXPECT_EQ(leave("Di", key, "hello"), "") << "also where she hasn't heard that it is there";
    EXPECT_EQ(leave("Di", "#OLH#|#Private|2|Di|17|4", "hello"), "E_ILLEGAL_LOGIN") << "a third one";
    EXPECT_EQ(leave("Di", "#OLH#|#Private|2|Bo|17|1", "hello"), "E_ILLEGAL_LOGIN") << "in Bo's name";
    EXPECT_EQ(leave("Di", "gameData", "hello"), "E_ILLEGAL_LOGIN");
    EXPECT_EQ(leave("Bo", "#OLH#|#Private|2|Bo|17|2", std::string(2000, 'x')), "E_ILLEGAL_LOGIN");
}

TEST_F(ChatServerTest, AnswersWhateverChatProgramsAsk)
{
    Talker ann(server, "Ann", "Ann");
    for (const auto& [said, answer] : {std::pair("CAP LS 302", " CAP user-Ann- LS :\r\n"),
                                       {"CAP REQ :echo-message", " CAP user-Ann- NAK :echo-message"},
                                       {"TOPIC #oaks", " 421 user-Ann- TOPIC :"}}) {
        ann.Say(said);
        EXPECT_TRUE(ann.Hears(answer)) << said;
    }
}

TEST(ChatServerAddress, IsThatOfTheWebServerBeforeIt)
{
    BackendServer server;
    ASSERT_TRUE(server.OpenChat(0, "play.example.org:6697"));
    Tell(server, "profile/username/Ann/new", {}, "Ann");
    EXPECT_EQ(Ask(server, "chat/user/username/Ann/join", "Ann")["connect"]["server"].Text(), "play.example.org:6697");
}
