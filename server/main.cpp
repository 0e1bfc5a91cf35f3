// The game's servers as a program, on this machine: accounts lie in a folder, and live until it is deleted.
#include "engine/Engine.h"
#include "engine/data/OneLine.h"
#include "engine/data/Text.h"
#include "game/reports/Catalogue.h"
#include "items/kinds/eCurrency.h"
#include "server/GameServers.h"
#include "server/WebFront.h"
#include "server/starters/Starters.h"
#include "services/analytics/ReportReader.h"

#include <csignal>
#include <cstdio>
#include <map>

/// A line for each, with names for its values.
static void Print(const Json& event)
{
    std::string line =
        Text::Format("{0} {1} {2}", DateTime::Now().ToText("HH:mm:ss"), event["DeviceID"].Text().substr(0, 4),
                     ReportReader::Explain(event["Name"].Text(), event["Subevent"].Text()));
    if (const std::string& currency = event["CurrencyType"].Text(); !currency.empty())
        line += Text::Format("  [{0}: {1}, now {2}]", EnumText(eCurrency(Text::ToInt(currency).value_or(-1))),
                             event["CurrencyValue"].Text(), event["AccountBalance"].Text());
    std::puts(OneLine(line, 1000).c_str());
    std::fflush(stdout);
}

static constexpr const char* help = R"(Usage: serve [options]
  --port N           8080 where nothing is said; the next one is for the chat
  --data FOLDER      where accounts are kept; "server-data" where nothing is said
  --reports no       games are told not to report what their players do; else each report is a line here
  --development yes  for developers: whoever asks may clear leaderboards and add to the catalogue of items

What is to reach every player's inbox is a file inbox/ANY-NAME.json in that folder. He finds it when his game starts
next, and claims what it gives once:
  {"rwd_name": "Hello", "description": "Have fun!", "rwd_data": "YES,,,,CURRENCY;Gold;;20"}
With "for": "NAME", it reaches that player alone; "rwd_img_url": "/pictures/NAME.png" shows a picture with it.

What the home screen tells is a file news/ANY-NAME.json, and its picture lies in pictures/. Two are there to begin with.
)";

int main(int count, char** texts)
{
    std::map<std::string, std::string> options = {
        {"--port", "8080"}, {"--data", "server-data"}, {"--reports", "yes"}, {"--development", "no"}};
    for (int i = 1; i < count; i += 2) {
        if (!options.contains(texts[i]) || i + 1 == count) return std::fputs(help, stderr), 2;
        options[texts[i]] = texts[i + 1];
    }
    const auto port = static_cast<uint16_t>(Text::ToInt(options["--port"]).value_or(0));
    if (port == 0) return std::fputs(help, stderr), 2;
    WebFront front;
    if (const Result<void> opened = front.Open(port); !opened)
        return std::fprintf(stderr, "%s\n", opened.Error().c_str()), 1;

    sigset_t ends; // before any thread begins, so that all leave them to this one
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    // The game's own code makes teams for whoever is there from the start. Its services talk a lot.
    if (!std::freopen("/dev/null", "w", stderr)) return 1;
    if (!Engine::Start({.isHeadless = true, .dataFolder = options["--data"] + "/game"})) return 1;
    {
        RegisterReports(); // so that their fields have names
        Starters::WriteLeagues(options["--data"]);
        Starters::WriteNews(options["--data"]);
        GameServers servers({.folder = options["--data"],
                             .wantsReports = options["--reports"] != "no",
                             .hearsReport = Print,
                             .isForDevelopment = options["--development"] == "yes"});
        Starters::AddTo(servers);
        if (const Result<void> opened = servers.OpenChat(static_cast<uint16_t>(port + 1)); !opened)
            std::printf("Nobody can talk: %s\n", opened.Error().c_str());
        front.Begin([&](const HttpRequest& request) { return servers.Answer(request); });
        std::printf("%s knows %zu players. Ctrl+C ends it.\n", front.Url("").c_str(), servers.PlayerCount());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
        front.End();
    }
    Engine::End();
    return 0;
}
