// What each asker costs the servers, and how much that may be: a device, and the address from which it asks. Whoever
// has cost too much waits, so that nobody else does. Limits.h says how much it is: far more than games need.
//
//     if (const int seconds = budgets.SecondsToWait(asker, {.work = 1.0}, now, plays)) return TryAgainIn(seconds);
//     budgets.Charge(asker, cost, now);
#pragma once

#include <array>
#include <functional>
#include <map>
#include <mutex>
#include <string>

namespace Servers {

struct Cost
{
    double work = 0.0;     // seconds of a processor
    double answered = 0.0; // bytes
    double kept = 0.0;     // bytes that stay on the disk
    double accounts = 0.0; // that were made

    static constexpr std::array kinds{&Cost::work, &Cost::answered, &Cost::kept, &Cost::accounts};
};

/// What an asker may cost at once, and how much of that comes back each minute.
struct Budget
{
    Cost atOnce, aMinute;
};

class Budgets
{
public:
    struct Asker
    {
        std::string device;  // what its key comes to; empty where a question has none
        std::string address; // empty where it isn't known
    };
    Budgets(const Budget& ofDevice, const Budget& ofAddress, const Budget& ofReserve)
        : m_devices(ofDevice), m_addresses(ofAddress), m_reserves(ofReserve)
    {}

    /// Until the asker may have more of what the next cost names; 0: at once. Where the address has cost too much, each
    /// device of a player still has a reserve of its own, so no neighbour keeps a player out. Whether it is such a
    /// device is asked only then.
    int SecondsToWait(const Asker& asker, const Cost& next, double now, const std::function<bool()>& isOfPlayer);
    void Charge(const Asker& asker, const Cost& cost, double now);
    /// What they have worked for lately, in seconds: for a device, or else for an address.
    double WorkFor(const Asker& asker, double now);

private:
    struct Spent
    {
        Cost cost;
        double since = 0.0; // in seconds: when it was so much
    };
    /// Of one kind of askers.
    class Accounts
    {
    public:
        explicit Accounts(const Budget& budget) : m_budget(budget) {}
        double WaitOf(const std::string& who, const Cost& next, double now) const;
        void Add(const std::string& who, const Cost& cost, double now);
        double WorkFor(const std::string& who, double now) const;

    private:
        Cost LeftOf(const Spent& spent, double now) const;
        void DropSettled(double now);

        const Budget m_budget;
        std::map<std::string, Spent> m_all;
        double m_lookedAt = 0.0;
    };

    std::mutex m_lock;
    Accounts m_devices, m_addresses, m_reserves;
};

}
