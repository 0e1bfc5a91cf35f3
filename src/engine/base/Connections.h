// The connections of an object to events, dropped together. They are dropped with their owner, too.
//
//     m_connections.Add(Texts::Changed(), this, &Scoreboard::ShowNames);
#pragma once

#include "engine/base/Bind.h"
#include "engine/base/Event.h"

#include <vector>

class Connections
{
public:
    template <class... Args, class Owner, class Handler> void Add(Event<Args...>& event, Owner* owner, Handler handler)
    {
        m_all.push_back(event.Connect(Bind(owner, std::move(handler))));
    }
    void Clear() { m_all.clear(); }

private:
    std::vector<Connection> m_all;
};
