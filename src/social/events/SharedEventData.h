// What the members of the player's alliance share about one event: all texts of their saved data whose keys begin with
// its league. It is read repeatedly, and taken over whenever it arrives, whichever part of the game has asked for it.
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

    /// Returns the keys of the texts that are requested from the servers: those of the event, and the alliance's
    /// rewards.
    std::vector<std::string> Keys() const;

    /// Returns the key of the text about the event itself.
    std::string Key() const { return m_league + ":"; }
    bool IsKnown() const { return m_isKnown; }
    /// Reads the data from the servers, and shows an overlay while waiting. `answer` is always called.
    void Refresh(const Answer& answer);
    /// Reads the data again from time to time. Returns true if no request is running, so that the event can send its
    /// own.
    bool Update();
    /// called each time the data is requested
    std::function<void()> onLook;

private:
    void RequestData();
    void FinishRequest(bool isThere);

    std::string m_league;
    std::function<void(const Saved&)> m_take;
    bool m_isKnown = false, m_isLooking = false;
    std::vector<Answer> m_looking;
    double m_nextLook = 0.0; // when the data is requested again, in real seconds since the program's start
    Connections m_listening;
};
