// Who plays on this device. While one player plays, all that the device remembers of the others waits for them, their
// saves included. The device's settings are the same for all.
#pragma once

#include <string>
#include <vector>

namespace PlayersHere {

struct Player
{
    std::string id;        // of the account; this device's own for a guest
    bool isGuest = true;   // no server has let the player in yet
    std::string userName;  // of the account; empty for a guest
    std::string name;      // as the player is called here; empty while none was chosen
    std::string networkId; // of the social network's account that leads to this one; it stays after signing out
};
/// Who plays now.
Player Current();

/// What Preferences::GetTextBefore knows belongs to the same player: nobody else has left the device since.
bool IsBeforeHis();

void NoteNetwork(const std::string& id);
/// Who isn't playing now, but may be known by that account of the network, the last one who left first. Nobody, where
/// it leads to the one who plays.
std::vector<Player> WhoMayBe(const std::string& network);

/// Keeps all that belongs to the player who plays. False where the disk refuses it.
[[nodiscard]] bool CanLeave();
/// Another player plays from now on, with what this device has kept of them, or nothing. Without an id: a new guest.
void Change(const std::string& player);
/// For each start of the game: what waited for the player who plays now is deleted, also if the game ended while
/// players changed.
void Arrive();

}
