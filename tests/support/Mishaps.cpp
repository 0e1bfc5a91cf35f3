/*
 * A listener on the log gathers mishaps from any thread in one shared text, which is emptied when
 * a test starts and makes the test fail if something is in it at the end.
 */
#include "support/Mishaps.h"

#include "engine/base/program/Log.h"

#include <utility>

Mishaps::Mishaps()
{
    Log::AddListener([](LogKind kind, std::string_view message, std::string_view where) {
        const bool isSilent = kind == LogKind::Warning && message.starts_with("There is no sound ");
        if (kind != LogKind::Exception && !isSilent) return;
        const std::lock_guard lock(guard);
        all += std::string(message) + "\n  " + std::string(where) + "\n";
    });
}

void Mishaps::Expect()
{
    const std::lock_guard lock(guard);
    isExpecting = true;
}

void Mishaps::OnTestStart(const testing::TestInfo&)
{
    const std::lock_guard lock(guard);
    all.clear();
    isExpecting = false;
}

void Mishaps::OnTestEnd(const testing::TestInfo&)
{
    std::unique_lock lock(guard);
    const std::string mishaps = std::exchange(all, {});
    const bool areExpected = isExpecting;
    // Released before the failure is reported, so that nothing which this sets off has to wait for
    // the guard.
    lock.unlock();
    if (!areExpected && !mishaps.empty()) ADD_FAILURE() << "Caught on the way:\n" << mishaps;
}
