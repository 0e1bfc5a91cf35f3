#include "server/Budgets.h"

#include <algorithm>
#include <cmath>

namespace Servers {

Cost Budgets::Accounts::LeftOf(const Spent& spent, double now) const
{
    const double minutes = std::max(now - spent.since, 0.0) / 60.0;
    Cost left;
    for (const auto kind : Cost::kinds) left.*kind = std::max(spent.cost.*kind - m_budget.aMinute.*kind * minutes, 0.0);
    return left;
}

double Budgets::Accounts::WaitOf(const std::string& who, const Cost& next, double now) const
{
    const auto found = m_all.find(who);
    if (found == m_all.end()) return 0.0;
    const Cost left = LeftOf(found->second, now);
    double seconds = 0.0;
    for (const auto kind : Cost::kinds)
        if (next.*kind > 0.0)
            seconds = std::max(seconds, (left.*kind - m_budget.atOnce.*kind) / (m_budget.aMinute.*kind) * 60.0);
    return seconds;
}

void Budgets::Accounts::Add(const std::string& who, const Cost& cost, double now)
{
    if (who.empty()) return;
    DropSettled(now);
    Spent& spent = m_all[who];
    spent = {LeftOf(spent, now), now};
    for (const auto kind : Cost::kinds) spent.cost.*kind += cost.*kind;
}

Cost Budgets::Accounts::RecentOf(const std::string& who, double now) const
{
    const auto found = m_all.find(who);
    return found == m_all.end() ? Cost() : LeftOf(found->second, now);
}

void Budgets::Accounts::DropSettled(double now)
{
    constexpr double looksEvery = 60.0;
    if (now - m_lookedAt < looksEvery) return;
    m_lookedAt = now;
    std::erase_if(m_all, [&](const auto& each) {
        const Cost left = LeftOf(each.second, now);
        return std::ranges::all_of(Cost::kinds, [&](const auto kind) { return left.*kind <= 0.0; });
    });
}

/// Returns a waiting time in whole seconds, but at most a minute. Games ask again after that.
static int InSeconds(double wait)
{
    constexpr double longest = 60.0;
    return static_cast<int>(std::ceil(std::min(wait, longest)));
}

int Budgets::SecondsToWait(const Asker& asker, const Cost& next, double now, const std::function<bool()>& isOfPlayer)
{
    double ofAddress = 0.0, ofReserve = 0.0;
    {
        std::lock_guard guard(m_lock);
        if (const double ofDevice = m_devices.WaitOf(asker.device, next, now); ofDevice > 0.0)
            return InSeconds(ofDevice);
        ofAddress = m_addresses.WaitOf(asker.address, next, now);
        if (ofAddress <= 0.0) return 0;
        ofReserve = m_reserves.WaitOf(asker.device, next, now);
    }
    const bool hasReserve = ofReserve <= 0.0 && !asker.device.empty() && isOfPlayer();
    return hasReserve ? 0 : InSeconds(ofAddress);
}

Budgets::Recent Budgets::RecentOf(const Asker& asker, double now)
{
    const bool isKnown = !asker.device.empty();
    const Cost slow{.slow = 1.0};
    // Nobody knows what a device without a key has done. It counts as if it had caused all work of its address, but at
    // most this many seconds: it shouldn't wait long because of other devices there.
    constexpr double mostForNewcomers = 0.2;
    std::lock_guard guard(m_lock);
    const Cost ofAddress = m_addresses.RecentOf(asker.address, now);
    const double own =
        isKnown ? m_devices.RecentOf(asker.device, now).work : std::min(ofAddress.work, mostForNewcomers);
    return {.isSlow = m_addresses.WaitOf(asker.address, slow, now) > 0.0 &&
                      (!isKnown || m_devices.WaitOf(asker.device, slow, now) > 0.0),
            .own = own,
            .work = own + ofAddress.slow};
}

void Budgets::Charge(const Asker& asker, const Cost& cost, double now)
{
    std::lock_guard guard(m_lock);
    m_devices.Add(asker.device, cost, now);
    // Who pays for the request: the address, or the player's own reserve once the address has used up its budget. If
    // the address went on paying, nothing of its budget would ever be left for new players.
    Cost limited = cost;
    limited.slow = 0.0; // the time of long answers makes later requests wait, but doesn't use up the budget
    const bool isFromReserve = m_addresses.WaitOf(asker.address, limited, now) > 0.0;
    isFromReserve ? m_reserves.Add(asker.device, cost, now) : m_addresses.Add(asker.address, cost, now);
}

}
