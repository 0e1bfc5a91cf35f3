// An object's connections to events. All of them end together, at the latest when the object is destroyed.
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
