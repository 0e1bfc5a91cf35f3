// The referee's count and calls. A pin's meter only runs on the attacker's device, which tells the other device how far
// the count has come.
#pragma once

#include "engine/base/Event.h"

#include <vector>

class LocalMpSessionService;

class LocalMpJumbotronSync
{
public:
    /// Sends the referee's counts to the other device, and shows those that it sends, for as long as the returned
    /// connections exist.
    static std::vector<Connection> Bind(LocalMpSessionService& session);
    /// Called when a pin begins. `id` is the number by which both devices identify it. `isOwn`: this device's player
    /// decides it.
    static void BeginPin(int id, bool isOwn);
};
