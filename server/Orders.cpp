#include "server/Orders.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "server/Pause.h"

namespace Servers {

using std::chrono::milliseconds;

static constexpr milliseconds often(200); // time between two looks at the folder
static std::string OrderIn(const std::string& folder) { return folder + "/order.json"; }
static std::string AnswerIn(const std::string& folder) { return folder + "/answer.json"; }

Orders::Orders(const std::string& folder, CarryOut carryOut)
{
    // an order from before, whose command may have been given up
    Files::Delete(OrderIn(folder));
    m_thread = std::jthread([folder, carryOut = std::move(carryOut)](const std::stop_token& stop) {
        while (Pause(stop, often)) {
            if (!Files::Exists(OrderIn(folder))) continue;
            const Json order = Json::Parse(Files::Read(OrderIn(folder)).ValueOr("")).ValueOr(Json());
            Files::Delete(OrderIn(folder));
            const Result<std::string> done = carryOut({order["what"].Text(), order["name"].Text()});
            const Json answer = Json::Members{{done ? "done" : "failed", done ? *done : done.Error()}};
            (void)Files::Write(AnswerIn(folder), answer.Write()); // if the disk refuses, its log line tells why
        }
    });
}

Result<std::string> Orders::Give(const std::string& folder, const Order& order)
{
    // time in which running servers notice an order, and in which they carry it out
    constexpr milliseconds longest(3000), longestWork(600'000);
    Files::Delete(AnswerIn(folder));
    if (!Files::Write(OrderIn(folder), Json(Json::Members{{"what", order.what}, {"name", order.name}}).Write()))
        return Failure{folder + " can't be written to"};
    for (milliseconds waited(0); !Files::Exists(AnswerIn(folder)); waited += often) {
        std::this_thread::sleep_for(often);
        // Only the servers take the file away, which they do before they begin. From then on, this waits for their
        // answer.
        if (waited >= longest && Files::Delete(OrderIn(folder)))
            return Failure{"No servers run with " + folder + ". Start them, since only they can do that."};
        if (waited >= longestWork) return Failure{"The servers don't answer."};
    }
    const Json answer = Json::Parse(Files::Read(AnswerIn(folder)).ValueOr("")).ValueOr(Json());
    Files::Delete(AnswerIn(folder));
    if (!answer.Has("done")) return Failure{answer["failed"].Text()};
    return answer["done"].Text();
}

}
