// Pauses a fight, at the request of the player, a lost gamepad, or the system while the player is away. In a match
// between two devices both must stop, so the other device is asked first, and both apply the result.
#pragma once

#include <string>

namespace FightPause {

/// The other device in a match between two devices. The code for such matches installs itself here.
struct Partner
{
    virtual ~Partner() = default;
    /// The other player's name, as labels show it.
    virtual std::string GetName() const = 0;
    virtual void Request(bool paused) = 0;
    /// Whether this player may end the pause.
    virtual bool MayResume() const = 0;
    /// Whether the other player has paused.
    virtual bool HasPaused() const = 0;
    /// Seconds until the pause ends the match.
    virtual int SecondsLeft() const = 0;
    /// The player leaves the match, which ends the fight.
    virtual void Quit() = 0;
};
inline Partner* partner = nullptr;
/// Whether the current fight is one between two devices.
bool IsShared();

void Begin();
void End();
/// Pauses this device's fight and its screens.
void Apply(bool paused);

}
