#include "server/Orders.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "server/Call.h"
#include "server/Pause.h"

#include <deque>
#include <exception>
#include <filesystem>
#include <future>

namespace Servers {

using std::chrono::milliseconds;

static constexpr milliseconds often(200);           // time between two looks at the folder
static constexpr milliseconds longestWork(600'000); // time for which a command waits for its answer

// Several commands may run at the same time, so each has files of its own.
static constexpr const char *orderFile = "order-", *answerFile = "answer-", *ending = ".json";
static std::string FileOf(const std::string& folder, const char* beginning, const std::string& id)
{
    return folder + "/" + beginning + id + ending;
}
/// Returns the ids of the orders, or of the answers, that are in the folder.
static std::vector<std::string> IdsIn(const std::string& folder, const std::string& beginning)
{
    std::vector<std::string> ids;
    for (const std::string& name : Files::List(folder))
        if (name.starts_with(beginning) && name.ends_with(ending))
            ids.push_back(name.substr(beginning.size(), name.size() - beginning.size() - std::string(ending).size()));
    return ids;
}

/// Deletes answers for which no command waits any more, since they may tell everything about a player.
static void DropAnswers(const std::string& folder)
{
    for (const std::string& id : IdsIn(folder, answerFile)) {
        const std::string file = FileOf(folder, answerFile, id);
        std::error_code isGone;
        const auto written = std::filesystem::last_write_time(file, isGone);
        if (!isGone && std::filesystem::file_time_type::clock::now() - written > longestWork) Files::Delete(file);
    }
}

static Json AnswerTo(const Json& order, const Orders::CarryOut& carryOut)
{
    try {
        const Result<std::string> done = carryOut({order["what"].Text(), order["name"].Text()});
        return Json::Members{{done ? "done" : "failed", done ? *done : done.Error()}};
    } catch (const std::exception& exception) { // the disk refuses to read something
        return Json::Members{{"failed", exception.what()}};
    }
}

Orders::Orders(const std::string& folder, CarryOut carryOut)
{
    // orders from before, whose commands may have been given up
    for (const std::string& id : IdsIn(folder, orderFile)) Files::Delete(FileOf(folder, orderFile, id));
    m_thread = std::jthread([folder, carryOut = std::move(carryOut)](const std::stop_token& stop) {
        std::deque<std::pair<std::string, Json>> waiting;
        std::future<void> work; // one order after the other, while others are already accepted
        while (Pause(stop, often)) {
            for (const std::string& id : IdsIn(folder, orderFile)) {
                const std::string file = FileOf(folder, orderFile, id);
                waiting.emplace_back(id, Json::Parse(Files::Read(file).ValueOr("")).ValueOr(Json()));
                Files::Delete(file);
            }
            const bool isBusy = work.valid() && work.wait_for(milliseconds(0)) != std::future_status::ready;
            if (waiting.empty() || isBusy) continue;
            DropAnswers(folder);
            work = std::async(std::launch::async, [&folder, &carryOut, next = waiting.front()] {
                const Json answer = AnswerTo(next.second, carryOut);
                // if the disk refuses, its log line tells why
                (void)Files::Write(FileOf(folder, answerFile, next.first), answer.Write());
            });
            waiting.pop_front();
        }
    });
}

Result<std::string> Orders::Give(const std::string& folder, const Order& order)
{
    constexpr milliseconds longest(3000); // time in which running servers notice an order
    const std::string id = NewId(), file = FileOf(folder, orderFile, id), answered = FileOf(folder, answerFile, id);
    if (!Files::Write(file, Json(Json::Members{{"what", order.what}, {"name", order.name}}).Write()))
        return Failure{folder + " can't be written to"};
    for (milliseconds waited(0); !Files::Exists(answered); waited += often) {
        std::this_thread::sleep_for(often);
        // Only the servers take the file away, which they do before they begin. From then on, this waits for their
        // answer.
        if (waited >= longest && Files::Delete(file))
            return Failure{"No servers of this version run with " + folder +
                           ". Start them, or restart them, since only they can do that."};
        if (waited >= longestWork) return Failure{"The servers don't answer."};
    }
    const Json answer = Json::Parse(Files::Read(answered).ValueOr("")).ValueOr(Json());
    Files::Delete(answered);
    if (!answer.Has("done")) return Failure{answer["failed"].Text()};
    return answer["done"].Text();
}

}
