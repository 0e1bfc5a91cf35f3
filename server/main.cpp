// The program that runs the game's servers on this machine. Accounts are stored in a folder.
#include "engine/Engine.h"
#include "engine/base/program/Log.h"
#include "engine/base/program/StandardStreams.h"
#include "engine/data/OneLine.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "items/kinds/eCurrency.h"
#include "server/GameServers.h"
#include "server/LinePrinter.h"
#include "server/WebFront.h"
#include "server/data/Database.h"
#include "server/data/OwnFolder.h"
#include "server/starters/Starters.h"
#include "services/analytics/ReportReader.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <limits>
#include <map>
#include <mutex>
#include <unistd.h>

static void Say(std::string_view text)
{
    constexpr size_t longest = 1000;
    static LinePrinter printer(STDOUT_FILENO);
    printer.Print(OneLine(text, longest));
}

/// Returns the time for the beginning of a log line.
static std::string Moment() { return DateTime::Now().ToText("yyyy-MM-dd HH:mm:ss"); }

/// Prints errors with their time for the operator, and repeated ones only once an hour. Other messages of the game's
/// code are dropped.
static void TellOfErrors()
{
    Log::SetConsole(false);
    Log::AddListener([](LogKind kind, std::string_view message, std::string_view) {
        using Clock = std::chrono::steady_clock;
        static std::mutex lock;
        static std::string last;
        static Clock::time_point toldAt;
        std::lock_guard guard(lock);
        const bool isKnown = message == last && Clock::now() - toldAt < std::chrono::hours(1);
        if (kind == LogKind::Log || kind == LogKind::Warning || isKnown) return;
        last = message;
        toldAt = Clock::now();
        Say(Moment() + " " + last);
    });
}

/// Prints a report of a game as one line, with the names of its values.
static void Print(const Json& event)
{
    const std::string &name = event["Player"].Text(), device = event["DeviceID"].Text().substr(0, 4);
    std::string line =
        // the device's id is printed in brackets, so that it doesn't look like a player's name
        Text::Format("{0} {1} {2}", Moment(), name.empty() ? "(" + device + ")" : name,
                     ReportReader::DescribeReport(event["Name"].Text(), event["Subevent"].Text()));
    if (const std::string& currency = event["CurrencyType"].Text(); !currency.empty())
        line += Text::Format("  [{0}: {1}, now {2}]", EnumText(eCurrency(Text::ToInt(currency).value_or(-1))),
                             event["CurrencyValue"].Text(), event["AccountBalance"].Text());
    Say(line);
}

/// Returns when servers last wrote to the folder; the earliest time if they never did.
static std::filesystem::file_time_type LastRun(const std::string& folder)
{
    auto last = std::filesystem::file_time_type::min();
    std::error_code isMissing;
    for (const char* file : {"/servers.db", "/servers.db-wal"})
        last = std::max(last, std::filesystem::last_write_time(folder + file, isMissing));
    return last;
}

/// After the machine has started, its clock may be slow until it gets the right time. The servers would then think that
/// their clock was fast before, and continue wars and events that are over. So this waits for the right time. Returns
/// false if the servers are to end.
static bool AwaitClock(std::filesystem::file_time_type lastRun, const sigset_t& ends)
{
    constexpr int longest = 120; // seconds after which the clock counts as right
    constexpr timespec second{.tv_sec = 1, .tv_nsec = 0};
    const auto isSlow = [&] { return std::filesystem::file_time_type::clock::now() < lastRun; };
    if (isSlow())
        Say(Moment() + " The clock is slow, or was fast when the servers last ran. They begin once it is right, or in "
                       "two minutes.");
    for (int waited = 0; isSlow() && waited < longest; ++waited)
        if (sigtimedwait(&ends, nullptr, &second) > 0) return false;
    return true;
}

static void RenewOldPages(const std::string& folder)
{
    if (!Servers::Database::HasOldPages(folder)) return;
    Say(Moment() + " The database gets the form of this version, which takes some minutes if there are many players.");
    if (const Result<void> renewed = Servers::Database::RenewPages(folder); !renewed)
        Say(Moment() + " It stays as it was, and the next start tries again: " + renewed.Error());
}

static constexpr const char* help = R"(Usage: serve [options]
  --port N           default 8080; the next one is for the chat
  --data FOLDER      where accounts are kept, default "server-data"
  --host NAME        name of the web server that lets others in: its own port is for the game, 6697 there for the chat.
                     See server/RUNNING.md
  --reports no       games don't report what their players do; otherwise each report is a line here
  --development yes  for developers: anybody may clear leaderboards, add to the catalogue of items, and ask what no game
                     asks yet

While the servers run, these options ask them for something:
  --new-password NAME  a password for a player who has forgotten theirs. It works once, for choosing another
  --tell NAME          everything that they know of a player
  --forget NAME        deletes all that

To send something to every player's inbox, put a file inbox/ANY-NAME.json into the data folder. Players find it the next
time their game starts, and can collect it once:
  {"rwd_name": "Hello", "description": "Have fun!", "rwd_data": "YES,,,,CURRENCY;Gold;;20"}
With "for": "NAME", only that player gets it; "rwd_img_url": "/pictures/NAME.png" shows a picture with it.

News on the home screen are files news/ANY-NAME.json, with their pictures in pictures/. Two are there from the start.
)";

using Options = std::map<std::string, std::string>;

/// Options that ask something of servers that run already; their value is a player's name.
static constexpr std::array orders = {"--new-password", "--tell", "--forget"};

static bool CanBe(const std::string& option, const std::string& value)
{
    if (option == "--data") return true;
    if (std::ranges::count(orders, option) > 0) return !value.empty();
    if (option == "--host") return value.find_first_of(value.starts_with('[') ? "/ " : "/: ") == std::string::npos;
    if (option != "--port") return value == "yes" || value == "no";
    const int port = Text::ToInt(value).value_or(0);
    return port > 0 && port < std::numeric_limits<uint16_t>::max();
}

/// Reads the program's arguments. Fails with a message if one is invalid.
static Result<Options> Read(int count, char** texts)
{
    Options options = {
        {"--port", "8080"}, {"--data", "server-data"}, {"--host", ""}, {"--reports", "yes"}, {"--development", "no"}};
    for (const char* order : orders) options[order] = "";
    for (int i = 1; i < count; i += 2) {
        const std::string option = texts[i];
        if (!options.contains(option)) return Failure{option + " is no option"};
        if (i + 1 == count) return Failure{option + " lacks its value"};
        if (!CanBe(option, texts[i + 1])) return Failure{Text::Format("{0} can't be {1}", option, texts[i + 1])};
        options[option] = texts[i + 1];
    }
    return options;
}

/// Gives an order to the running servers, and prints their answer. Returns the program's status.
static int Give(const std::string& folder, const Servers::Orders::Order& order)
{
    const Result<std::string> done = Servers::Orders::Give(folder, order);
    std::fprintf(done ? stdout : stderr, "%s\n", done ? done->c_str() : done.Error().c_str());
    return done ? 0 : 1;
}

/// Blocks the signals that end the program, so that it can wait for them: Ctrl+C, a shutdown of the system, and a
/// closed terminal, unless the program was started with "nohup".
static sigset_t BlockRequestsToEnd()
{
    sigset_t requests;
    sigemptyset(&requests);
    for (const int request : {SIGINT, SIGTERM, SIGHUP}) {
        struct sigaction current = {};
        sigaction(request, nullptr, &current);
        if (current.sa_handler != SIG_IGN) sigaddset(&requests, request);
    }
    pthread_sigmask(SIG_BLOCK, &requests, nullptr);
    return requests;
}

int main(int count, char** texts)
{
    StandardStreams::FillGaps();
    if (std::find(texts, texts + count, std::string_view("--help")) != texts + count)
        return std::fputs(help, stdout), 0;
    Result<Options> read = Read(count, texts);
    if (!read) return std::fprintf(stderr, "%s; see --help\n", read.Error().c_str()), 2;
    Options& options = *read;
    for (const std::string order : orders)
        if (!options[order].empty()) return Give(options["--data"], {order.substr(2), options[order]});
    const auto port = static_cast<uint16_t>(*Text::ToInt(options["--port"]));
    const std::string& host = options["--host"];
    // the chat's address for other machines, with the port that chats with a certificate usually have
    const std::string chat = host.empty() ? "" : host + ":6697";
    // when servers last wrote to the folder; read before these servers write to it
    const auto lastRun = LastRun(options["--data"]);
    WebFront front(host);
    Servers::OwnFolder folder(options["--data"]);
    for (const Result<void>& ready : {front.Open(port), folder.Take()})
        if (!ready) return std::fprintf(stderr, "%s\n", ready.Error().c_str()), 1;
    WebFront::AllowManyConnections();

    // signals that end the program; blocked before any thread starts, so that all threads inherit this
    const sigset_t ends = BlockRequestsToEnd();
    TellOfErrors();
    if (!Engine::StartWithoutWindow(options["--data"] + "/game")) return 1;
    bool isSound = false; // whether the servers have found no fault in the database
    if (AwaitClock(lastRun, ends)) {
        RenewOldPages(options["--data"]);
        ReportReader::AddKnownReports(Resources::ReadFile(ReportReader::file).value_or(""));
        Starters::WriteLeagues(options["--data"]);
        Starters::WriteNews(options["--data"]);
        GameServers servers({.folder = options["--data"],
                             .wantsReports = options["--reports"] == "yes",
                             .hearsReport = Print,
                             .isForDevelopment = options["--development"] == "yes",
                             .isSound = folder.IsAsLeft()});
        Starters::AddTo(servers);
        if (const Result<void> opened = servers.OpenChat(static_cast<uint16_t>(port + 1), chat); !opened)
            Say("Nobody can talk: " + opened.Error());
        front.Begin([&](const HttpRequest& request) { return servers.Answer(request); },
                    [&](const HttpRequest& request) { return servers.RecentOf(request); });
        Say(Text::Format("{0} knows {1} players. Ctrl+C ends it.", front.Url(""), servers.PlayerCount()));
        int signal = 0;
        sigwait(&ends, &signal);
        front.End();
        isSound = !servers.HasFailed();
    }
    Engine::EndWithoutWindow();
    if (isSound) folder.Leave();
    return 0;
}
