// Limits what each device and each address may cost the servers. Those that have cost too much must wait, so that
// nobody else has to. Limits.h has the amounts, which are far more than games need.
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
    double work = 0.0;     // seconds of processor time
    double slow = 0.0;     // seconds of work on long answers, which count more the longer an answer takes
    double answered = 0.0; // bytes of answers
    double kept = 0.0;     // bytes that stay on the disk
    double accounts = 0.0; // number of new accounts
    double names = 0.0;    // number of new names with which somebody signs in

    static constexpr std::array kinds{&Cost::work, &Cost::slow,     &Cost::answered,
                                      &Cost::kept, &Cost::accounts, &Cost::names};
    /// Called if the request's changes are dropped.
    void KeepNothing() { kept = accounts = names = 0.0; }
};

/// How much an asker may cost at once, and how much of that is restored each minute.
struct Budget
{
    Cost atOnce, aMinute;
};

class Budgets
{
public:
    struct Asker
    {
        std::string device;  // a name made from the device's key; empty if the request has no key
        std::string address; // the address from which the request comes; empty if it isn't known
    };
    Budgets(const Budget& ofDevice, const Budget& ofAddress, const Budget& ofReserve)
        : m_devices(ofDevice), m_addresses(ofAddress), m_reserves(ofReserve)
    {}

    /// Returns for how many seconds the asker must wait before causing the cost `next`; 0: not at all. All devices at
    /// an address share its budget. If that is used up, a player's device may still use a small reserve of its own, so
    /// that other devices at the address can't lock the player out. `isOfPlayer` tells whether the device belongs to a
    /// player; it is only called if the reserve is needed.
    int SecondsToWait(const Asker& asker, const Cost& next, double now, const std::function<bool()>& isOfPlayer);
    void Charge(const Asker& asker, const Cost& cost, double now);
    /// What an asker's requests have cost lately. Askers who have cost less are answered earlier.
    struct Recent
    {
        // whether the address has got many long answers lately, and this device at least one of them
        bool isSlow = false;
        double own = 0.0;  // seconds of work that the device has caused lately; if it is unknown, those of its address
        double work = 0.0; // `own`, plus what long answers to its whole address have cost lately
    };
    Recent RecentOf(const Asker& asker, double now);

private:
    struct Spent
    {
        Cost cost;
        double since = 0.0; // when these costs were last updated, in seconds
    };
    /// What each device, each address or each player's reserve has cost.
    class Accounts
    {
    public:
        explicit Accounts(const Budget& budget) : m_budget(budget) {}
        double WaitOf(const std::string& who, const Cost& next, double now) const;
        void Add(const std::string& who, const Cost& cost, double now);
        Cost RecentOf(const std::string& who, double now) const;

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
