// What the members of the player's alliance share of one event: all texts of their saved data whose keys begin with its
// league. It is asked for again and again, and taken whenever it comes, whoever has asked.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class SharedEventData : public Tracked
{
public:
    using Saved = OrderedMap<std::string, std::string>;
    using Answer = std::function<void(bool isThere)>;

    SharedEventData(std::string league, std::function<void(const Saved&)> take);
    ~SharedEventData();

    /// What stands for all of it. Rewards of the alliance lie beside it.
    std::vector<std::string> Keys() const;

    /// Under which the event itself stands.
    std::string Key() const { return m_league + ":"; }
    bool IsKnown() const { return m_isKnown; }
    /// Asks the servers for it; the player sees the overlay until it is there. The answer always comes.
    void Refresh(const Answer& answer);
    /// True where nothing is asked just now, and something else may be done.
    bool Update();
    /// It has been asked for again.
    std::function<void()> onLook;

private:
    void Look();
    void EndLook(bool isThere);

    std::string m_league;
    std::function<void(const Saved&)> m_take;
    bool m_isKnown = false, m_isLooking = false;
    std::vector<Answer> m_looking;
    double m_nextLook = 0.0; // in real seconds since the start
    Connections m_listening;
};
