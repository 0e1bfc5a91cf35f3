// Who plays on this device. What it remembers of a player, his save among it, waits for him while somebody else plays;
// its settings are everybody's.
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

/// The one who plays would find all that is his again. False where the disk refuses to keep it.
[[nodiscard]] bool CanLeave();
/// Another one plays from now on: as he has left this device, or with nothing. Without an id, it is a new guest.
void Change(const std::string& player);
/// For each start of the game: nothing waits any longer for the one who plays, whatever ended it as he came or was
/// about to leave.
void Arrive();

}
