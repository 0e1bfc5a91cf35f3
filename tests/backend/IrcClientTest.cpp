// The chat's client, with a server that sends whatever the test wants.
#include "backend/chat/irc/IrcClient.h"
#include "engine/data/Text.h"
#include "engine/net/TcpListener.h"
#include "support/Frames.h"
#include "support/servers/Certificate.h"

#include <gmock/gmock.h>

using namespace Palavrix;
using testing::ElementsAre;
using testing::IsEmpty;

// Checks the parsing of IRC lines, user masks and server addresses by themselves, then runs a
// client against a listener on the same machine. The fixture turns the client's events into short
// texts in `told`, and the raw lines that the client sends come back from `Answers` or lie in
// `answered`. Neither side moves by itself: a test has to run frames and call `Update`, so the
// helpers poll client and server in one loop. The last test builds its own client and listener,
// because it needs an encrypted connection.
TEST(IrcMessage, IsTakenApartAtItsSpaces)
{
    struct Case
    {
        std::string line, prefix, command;
        std::vector<std::string> parameters;
    };
    // Two spaces enclose an empty parameter, so "A b  c" has three, but a single space at the end
    // adds none. A colon begins a last parameter that may hold spaces or be empty: "A :" has one
    // parameter, "A" has none.
    for (const Case& each : std::vector<Case>{
             {":ann!a@b PRIVMSG #oaks :hello there", "ann!a@b", "PRIVMSG", {"#oaks", "hello there"}},
             {"PING :chat", "", "PING", {"chat"}},
             {"A b  c", "", "A", {"b", "", "c"}},
             {"A b ", "", "A", {"b"}},
             {"A :", "", "A", {""}},
             {"A", "", "A", {}},
             {"", "", "", {}},
             {":nothing", "nothing", "", {}},
         }) {
        const IrcMessage message(each.line);
        EXPECT_EQ(message.Prefix, each.prefix) << each.line;
        EXPECT_EQ(message.Command, each.command) << each.line;
        EXPECT_EQ(message.Parameters, each.parameters) << each.line;
    }
}

TEST(IrcUser, FitsMasks)
{
    const IrcUser bob{.Nick = "Bob", .User = "b", .Hostname = "x.example"};
    // Case doesn't matter, `?` stands for one character, and what follows `$` doesn't keep the
    // mask from fitting.
    for (const char* mask : {"*!*@*", "b?b!*@*", "*!*@*.example", "BOB!b@x.example$ring"})
        EXPECT_TRUE(bob.Match(mask)) << mask;
    // A bare "bob" fails although the nick is right, as it has no parts for user and host. "b?"
    // fits only nicks of two characters.
    for (const char* mask : {"bob", "b?!*@*", "*!*@*.org", "*!c@*"}) EXPECT_FALSE(bob.Match(mask)) << mask;
}

TEST(IrcClientAddress, NeedsAHostAndMayNameAPort)
{
    // 6667 is the port if the address names none.
    EXPECT_EQ(*IrcClient::ParseAddress("chat.example"), (NetAddress{"chat.example", 6667}));
    EXPECT_EQ(*IrcClient::ParseAddress("127.0.0.1:7000"), (NetAddress{"127.0.0.1", 7000}));
    // A port must be a number from 1 to 65535, and there may be only one colon.
    for (const char* wrong : {"", ":7000", "a:b", "a:0", "a:70000", "a:1:2"})
        EXPECT_FALSE(IrcClient::ParseAddress(wrong)) << wrong;
}

namespace {

/// Client and server, and the events that the client has raised since the last check.
class IrcClientTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // Port 0 lets the system choose a free port, which `listener.Port()` then tells the
        // client.
        ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
        client =
            std::make_unique<IrcClient>(NetAddress{"127.0.0.1", listener.Port()},
                                        IrcUser{.Nick = "me", .User = "mine", .RealName = "I", .Password = "secret"});
        Hear(client->ConnectionComplete, [] { return "connected"; });
        Hear(client->NetworkError, [](const Failure&) { return "lost"; });
        Hear(client->ChannelMessageReceived,
             [](const PrivateMessage& it) { return it.User->Nick + " in " + it.Source + ": " + it.Message; });
        // For a message to the client itself, `Source` is the sender's nick and not the
        // receiver's: "PRIVMSG me" from Ann is heard as "Ann: psst".
        Hear(client->UserMessageReceived, [](const PrivateMessage& it) { return it.Source + ": " + it.Message; });
        Hear(client->NickRefused, [](const std::string& nick) { return "no " + nick; });
        Hear(client->UserJoinedChannel,
             [](const IrcChannel& channel, const IrcUser& user) { return user.Nick + " joins " + channel.Name; });
        Hear(client->UserPartedChannel,
             [](const IrcChannel& channel, const IrcUser& user) { return user.Nick + " leaves " + channel.Name; });
        Hear(client->UserKicked,
             [](const IrcChannel& channel, const IrcUser&, const IrcUser& user, const std::string& why) {
                 return user.Nick + " out of " + channel.Name + ": " + why;
             });
        Hear(client->UserQuit, [](const IrcUser& user) { return user.Nick + " quits"; });
        // The user already bears the new nick when this event comes, so the old one is passed
        // beside it.
        Hear(client->NickChanged, [](const IrcUser& user, const std::string& old) { return old + " is " + user.Nick; });
        Hear(client->ModeChanged,
             [](const std::string& where, const IrcUser&, const std::string& change) { return where + " " + change; });
        // Reads the topic from the channel and not from the second argument, which shows that the
        // channel is up to date before the event is raised.
        Hear(client->ChannelTopicReceived,
             [](const IrcChannel& channel, const std::string&) { return channel.Name + " is about " + channel.Topic; });
        Hear(client->OnNoUserFoundException, [](const std::string& nick) { return "nobody: " + nick; });
        Hear(client->OnUnHandledException, [](const IrcMessage& message) { return "? " + message.Command; });
        SignIn();
    }
    // Can be called again after `Close`: `server` then becomes the new connection. The password
    // has to come before NICK and USER.
    void SignIn()
    {
        client->Connect();
        // The comma runs `Update` in each frame, and only the accepted connection decides whether
        // the wait is over.
        ASSERT_TRUE(RunFramesUntil([&] { return client->Update(), (server = listener.Accept()) != nullptr; }));
        EXPECT_THAT(Answers(3), ElementsAre("PASS secret", "NICK me", "USER mine hostname servername :I"));
    }
    template <class... Args, class Telling> void Hear(Event<Args...>& event, Telling telling)
    {
        hears.push_back(event.Connect([this, telling](Args... args) { told.push_back(telling(args...)); }));
    }
    /// Waits until the client has sent `count` lines, and returns them.
    std::vector<std::string> Answers(size_t count)
    {
        std::string sent;
        const auto lines = [&] { return Text::Lines(sent); };
        // More than `count` lines may have come by then. They are returned too, so a surplus line
        // makes the caller's `ElementsAre` fail.
        EXPECT_TRUE(RunFramesUntil([&] {
            return client->Update(), sent += server->Receive(), lines().size() >= count;
        })) << sent;
        return lines();
    }
    /// Sends these lines to the client, and returns the events that it raises for them. A ping follows, whose answer
    /// shows that the client has read all lines.
    std::vector<std::string> Tells(const std::string& lines)
    {
        told.clear();
        // Tests write plain line feeds, but IRC ends its lines with CR and LF.
        EXPECT_TRUE(server->Send(Text::Replace(lines, "\n", "\r\n") + "\r\nPING :end\r\n"));
        std::string sent;
        EXPECT_TRUE(RunFramesUntil(
            [&] { return client->Update(), sent += server->Receive(), Text::Contains(sent, "PONG :end"); }));
        // Whatever the client sent besides the answer to the ping, such as a WHOIS of its own.
        answered = Text::Lines(Text::Replace(sent, "PONG :end\r\n", ""));
        return told;
    }
    void BeIn(const std::string& channel)
    {
        // Has to come before the 422 line, which completes the sign-in: by default the client then
        // sends a WHOIS about itself, as `AsksAboutOthers` shows.
        client->Settings.WhoIsOnConnect = client->Settings.ModeOnJoin = false;
        EXPECT_THAT(Tells(":s 422 me :none\n:me!mine@h JOIN " + channel),
                    ElementsAre("connected", "me joins " + channel));
    }

    TcpListener listener;
    std::shared_ptr<TcpConnection> server;
    std::unique_ptr<IrcClient> client;
    // Declared after `client`, so these connections are destroyed before the client whose events
    // they listen to.
    std::vector<Connection> hears;
    std::vector<std::string> told, answered;
};

}

TEST_F(IrcClientTest, KnowsWhoIsWhere)
{
    BeIn("#oaks");
    // PREFIX pairs letters and signs by their position: `%` is the fourth sign and `h` the fourth
    // letter, so "%Ann" is Ann with mode `h`.
    EXPECT_THAT(Tells(":s 005 me PREFIX=(qaohv)~&@%+ CHANTYPES=# :are supported\n"
                      ":s 353 me = #oaks :me %Ann +Bo Cy\n:s 366 me #oaks :end"),
                IsEmpty());
    EXPECT_EQ(client->Users.UsersIn("#oaks").size(), 4u);
    EXPECT_EQ(client->Users.Find("Ann")->ChannelModes["#oaks"], 'h');
    // Three lines raise nothing: Di's JOIN to a channel that the client isn't in, Cy's second
    // PART, and the QUIT of Eve, whom the client doesn't know.
    EXPECT_THAT(
        Tells(":Di!d@h JOIN #oaks\n:Di!d@h JOIN #elsewhere\n:Cy!c@h PART #oaks\n:Cy!c@h PART #oaks\n"
              ":Bo!b@h NICK Bob\n:Ann!a@h KICK #oaks Bob :too loud\n:Ann!a@h QUIT :gone\n:Eve!e@h QUIT :unknown\n"
              ":s 332 me #oaks :trees"),
        ElementsAre("Di joins #oaks", "Cy leaves #oaks", "Bo is Bob", "Bob out of #oaks: too loud", "Ann quits",
                    "#oaks is about trees"));
    // Di made five of the four; Cy, Bob and Ann have gone, which leaves Di and the client itself.
    EXPECT_EQ(client->Users.UsersIn("#oaks").size(), 2u);
    EXPECT_EQ(client->Users.Users().size(), 2u) << "users who are in no channel should be forgotten";
    // Once the client is kicked, it forgets the channel, so Di's JOIN right after it raises no
    // event.
    EXPECT_THAT(Tells(":Di!d@h KICK #oaks me :out\n:Di!d@h JOIN #oaks"), ElementsAre("me out of #oaks: out"));
    EXPECT_FALSE(client->FindChannel("#oaks"));
}

TEST_F(IrcClientTest, SignsInByTheSameNameAgain)
{
    Tells(":s 422 me :none\n:s 311 me me ~mine h * :I\n:s 318 me me :end");
    EXPECT_EQ(client->Me->User, "~mine") << "as the server marks those whom it doesn't know";
    client->Close();
    // `SignIn` expects "USER mine" again, so the client must send the name it was given and not
    // the "~mine" that the server reported.
    SignIn();
}

TEST_F(IrcClientTest, ReadsWhatMembersMayDo)
{
    BeIn("#oaks");
    Tells(":s 353 me = #oaks :me Ann Bo");
    // A sign holds until the next one, and the parameters are used up in order: `o` takes Ann, `v`
    // takes Bo, `l` takes 5. Only the members' modes raise events here. A `+k` without its
    // parameter must do no harm.
    EXPECT_THAT(Tells(":s MODE #oaks +o-v+l Ann Bo 5\n:s MODE #oaks +k\n:s MODE #elsewhere +o Ann"),
                ElementsAre("#oaks +o Ann", "#oaks -v Bo"));
    EXPECT_EQ(client->Users.Find("Ann")->ChannelModes["#oaks"], 'o');
    std::string mode;
    // The callback runs only when the 324 reply comes, and until then a second question is
    // refused.
    ASSERT_TRUE(client->GetMode("#oaks", [&](const IrcChannel& channel) { mode = channel.Mode; }));
    EXPECT_FALSE(client->GetMode("#oaks")) << "one question at a time";
    Tells(":s 005 me CHANMODES=b,k,l,imnt\n:s 324 me #oaks +nt");
    EXPECT_EQ(mode, "nt");
    MaskCollection bans;
    ASSERT_TRUE(client->GetModeList("#oaks", 'b', [&](const MaskCollection& masks) { bans = masks; }));
    // Each 367 line adds one mask, and 368 ends the list and hands it to the callback.
    Tells(":s 367 me #oaks *!*@bad.example Ann 86400\n:s 368 me #oaks :end");
    ASSERT_EQ(bans.size(), 1u);
    EXPECT_EQ(bans[0].Value + " " + bans[0].Creator, "*!*@bad.example Ann");
}

TEST_F(IrcClientTest, AsksAboutOthers)
{
    // The 422 line is addressed to "me2", and the client takes its new nick from there.
    EXPECT_THAT(Tells(":s 433 * me :taken\n:s 422 me2 :none"), ElementsAre("no me", "connected"));
    EXPECT_THAT(answered, ElementsAre("WHOIS me2")) << "the client should use the name that the server has given it";
    Tells(":s 311 me2 me2 mine2 host * :I myself\n:s 318 me2 me2 :end");
    EXPECT_EQ(client->Me->Hostmask(), "me2!mine2@host") << "as the server has it";
    std::vector<std::string> heard;
    ASSERT_TRUE(client->AskWhoIs("Ann", [&](const WhoIs& who) {
        heard = {who.User.User, Text::Join(who.Channels, " "), std::to_string(who.SecondsIdle)};
    }));
    // The replies say "ann" although "Ann" was asked for, so nicks must be compared without case.
    // The sign before "#oaks" is not part of the channel's name.
    Tells(":s 311 me ann a h * :Ann\n:s 319 me ann :@#oaks #elms\n:s 317 me ann 7 :idle\n:s 318 me ann :end");
    EXPECT_THAT(heard, ElementsAre("a", "#oaks #elms", "7"));
    for (const char* online : {"Ann", ""}) {
        // Stays empty if no answer comes, which a plain bool couldn't tell from "not there".
        std::optional<bool> isThere;
        ASSERT_TRUE(client->ISON("Ann", [&](bool is) { isThere = is; }));
        Tells(std::string(":s 303 me :") + online);
        EXPECT_EQ(isThere, *online != '\0');
    }
    EXPECT_THAT(Tells(":s 401 me Cy :nobody\n:s 999 me\nERROR :Closing Link"),
                ElementsAre("nobody: Cy", "? 999", "? ERROR"));
}

TEST_F(IrcClientTest, SaysOnlyWhatFitsOnALine)
{
    EXPECT_FALSE(client->SendMessage("hello", {}));
    // A line break within the text would end the line, and the server would read "QUIT" as a
    // command. The length 3 keeps the zero byte, at which the string would otherwise stop.
    for (const std::string& wrong : {std::string("a\nQUIT"), std::string("a\rb"), std::string("a\0b", 3)})
        EXPECT_FALSE(client->SendMessage(wrong, {"#oaks"}));
    EXPECT_FALSE(client->PartChannel("#oaks")) << "the client can't leave a channel that it isn't in";
    ASSERT_TRUE(client->SendMessage("Grüße :)", {"#oaks", "Ann"}));
    // This is the first line to arrive, so the refused calls above have sent nothing.
    EXPECT_THAT(Answers(1), ElementsAre("PRIVMSG #oaks,Ann :Grüße :)"));
    EXPECT_THAT(Tells(":Ann!a@h PRIVMSG #oaks :hi\n:Ann!a@h PRIVMSG me :psst\nPRIVMSG\n:Ann PRIVMSG me"),
                ElementsAre("Ann in #oaks: hi", "Ann: psst"));
}

TEST_F(IrcClientTest, PutsPiecesTogetherAndOutlivesNonsense)
{
    // The cuts fall within a command, between two parameters, and between CR and LF.
    for (const char* piece : {":Ann!a@h PRIV", "MSG me :one\r\n:Ann!a@h PRIVMSG me", " :two\r", "\n"}) {
        ASSERT_TRUE(server->Send(piece));
        // The condition is never true, so frames run until the time limit and the client reads
        // each piece before the next is sent.
        RunFramesUntil([&] { return client->Update(), false; }, 0.02);
    }
    EXPECT_THAT(told, ElementsAre("Ann: one", "Ann: two"));
    // Looks only for the message after the overlong line, as that line may raise events of its
    // own.
    EXPECT_THAT(Tells(std::string(100'000, 'x') + "\n:Ann!a@h PRIVMSG me :three"), testing::Contains("Ann: three"));
    server->Close();
    EXPECT_TRUE(RunFramesUntil([&] { return client->Update(), !told.empty() && told.back() == "lost"; }));
    EXPECT_FALSE(client->SendMessage("hello", {"Ann"}));
}

TEST_F(IrcClientTest, NoticesThatAServerHasFallenSilent)
{
    EXPECT_EQ(client->Ping(), 0u) << "it hasn't said its name";
    Tells(":s 422 me :none\nPING :s");
    client->ServerNameFromPing = "s";
    const uint64_t question = client->Ping();
    // `Ping` returns the question's number, and `AnsweredPings` reaches it only with the server's
    // PONG.
    EXPECT_LT(client->AnsweredPings(), question);
    Tells(":s PONG s :s");
    EXPECT_EQ(client->AnsweredPings(), question);
    client->Ping();
    told.clear();
    // This second question gets no answer. The bound of 1000 frames lets the test fail instead of
    // hanging if the client never gives up.
    for (int i = 0; i < 1000 && told.empty(); ++i) Loop::Frame(1.0f), client->Update();
    EXPECT_THAT(told, ElementsAre("lost"));
}

TEST(IrcClientSecrecy, HoldsForEveryServerButThisMachine)
{
    const Certificate certificate("localhost");
    TcpListener listener;
    ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
    ASSERT_TRUE(listener.Secure(certificate.Path()));
    for (const bool isTrusted : {true, false}) {
        IrcClient client({"localhost", listener.Port()}, IrcUser{.Nick = "me", .Password = "secret"},
                         {.trustedFile = isTrusted ? certificate.Path() : ""});
        bool isLost = false;
        const Connection hears = client.NetworkError.Connect([&](const Failure&) { isLost = true; });
        client.Connect();
        std::shared_ptr<TcpConnection> server;
        std::string heard;
        EXPECT_TRUE(RunFramesUntil([&] {
            client.Update();
            if (!server) server = listener.Accept();
            if (server) heard += server->Receive();
            // USER is the last line of the sign-in, so a password would already be in `heard` by
            // then.
            return isLost || Text::Contains(heard, "USER");
        }));
        // Without trust, the connection must fail before the password is sent.
        EXPECT_EQ(Text::Contains(heard, "PASS secret"), isTrusted);
        EXPECT_EQ(isLost, !isTrusted);
    }
}
