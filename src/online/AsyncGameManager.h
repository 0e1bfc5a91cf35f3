// Knows the player at the game's server: logs him in while the game starts.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

// At rest: the server, which would refuse a name that somebody else has. Everybody plays with a profile of his own
// device.
class AsyncGameManager : public Component
{
public:
    void OnStarted() override;

    /// What the player calls himself; a guest until he has chosen something.
    static std::string GetUserName();
    static bool IsGuest() { return localUserName.empty(); }
    /// False, and nothing changes, for a name that he may not have.
    static bool UpdateUserName(const std::string& name);
    static inline auto& OnAsyncUserName = *new Event<const std::string&>;

    static inline auto& localUserName = *new std::string; // the save keeps it
};
