// Asks the game for something, and runs the loop until the event with the answer comes:
//
//     EXPECT_TRUE(Hears(QV_AsyncMultiplayer::OnLeaveClanSuccessEvent, [] { Manager().clans.LeaveClan({}); }));
//     const auto [wallet, tag] = Told(Wallet::OnWalletUpdated, [&] { oak->wallet.Refresh("shop"); });
#pragma once

#include "engine/base/Event.h"
#include "support/Frames.h"

#include <gtest/gtest.h>
#include <optional>
#include <tuple>

/// Calls `ask`, and returns whether the event is raised afterwards.
template <class... Args, class Ask> bool Hears(Event<Args...>& event, Ask ask)
{
    bool hasCome = false;
    const Connection hears = event.Connect([&](const auto&...) { hasCome = true; });
    ask();
    return RunFramesUntil([&] { return hasCome; });
}

/// Calls `ask`, waits until the event is raised, and returns the event's arguments.
template <class... Args, class Ask> auto Told(Event<Args...>& event, Ask ask)
{
    std::optional<std::tuple<std::decay_t<Args>...>> told;
    const Connection keeps = event.Connect([&](const auto&... all) { told.emplace(all...); });
    EXPECT_TRUE(Hears(event, ask));
    return told.value();
}
