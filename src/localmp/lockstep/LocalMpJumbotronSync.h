// The referee's count on the arena's big screen. A pin's meter runs only at whoever pins, so his device tells the other
// one how far it has come.
#pragma once

#include "engine/base/Event.h"

#include <vector>

class LocalMpSessionService;

class LocalMpJumbotronSync
{
public:
    /// For as long as the connections are kept.
    static std::vector<Connection> Bind(LocalMpSessionService& session);
    /// Both devices know the same pin by its number.
    static void BeginPin(int id, bool isOwn);
};
