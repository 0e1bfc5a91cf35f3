// What the operator asks of the running servers by a command, such as `./serve --forget Zoe`. Only the servers
// themselves may change their data. So the command leaves its order as a file in their folder, and prints their answer.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <string>
#include <thread>

namespace Servers {

class Orders
{
public:
    struct Order
    {
        std::string what; // the command's option without its dashes, such as "forget"
        std::string name; // the player whom it is about
    };
    using CarryOut = std::function<Result<std::string>(const Order& order)>;

    /// Carries out all orders that come to the folder as long as this object exists, one after the other, on a thread
    /// of its own.
    Orders(const std::string& folder, CarryOut carryOut);
    /// Gives an order to the servers that run with this folder. Returns their answer.
    static Result<std::string> Give(const std::string& folder, const Order& order);

private:
    std::jthread m_thread;
};

}
