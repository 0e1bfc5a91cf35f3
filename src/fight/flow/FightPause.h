// Pausing a fight, whoever asks for it: the player, a lost gamepad, or the system while he is away. In a match between
// two devices both stand still, so the other one is asked first, and each of them applies what they agree on.
#pragma once

#include <string>

namespace FightPause {

/// The device of whoever plays the other side. The local multiplayer installs itself.
struct Partner
{
    virtual ~Partner() = default;
    /// The other player, as labels call him.
    virtual std::string GetName() const = 0;
    virtual void Request(bool paused) = 0;
    /// Whoever has paused may go on, while the other one is heard.
    virtual bool MayResume() const = 0;
    /// The other one has.
    virtual bool HasPaused() const = 0;
    /// Then the match ends.
    virtual int SecondsLeft() const = 0;
    /// The player leaves the match, and the fight with it.
    virtual void Quit() = 0;
};
inline Partner* partner = nullptr;
/// Whether the fight in the ring is one with it.
bool IsShared();

void Begin();
void End();
/// Pauses this device's fight and its screens.
void Apply(bool paused);

}
