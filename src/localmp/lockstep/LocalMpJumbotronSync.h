// The referee's count on the arena's big screen. A pin's meter only runs on the attacker's device, which tells the
// other device how far the count has come.
#pragma once

#include "engine/base/Event.h"

#include <vector>

class LocalMpSessionService;

class LocalMpJumbotronSync
{
public:
    /// Works for as long as the connections exist.
    static std::vector<Connection> Bind(LocalMpSessionService& session);
    /// Both devices identify the pin by the same number.
    static void BeginPin(int id, bool isOwn);
};
