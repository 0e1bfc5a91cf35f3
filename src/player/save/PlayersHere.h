// Who plays on this device. What it remembers of a player, his save among it, waits for him while somebody else plays;
// its settings are everybody's.
#pragma once

#include <string>
#include <vector>

namespace PlayersHere {

struct Player
{
    std::string id;       // of his account; this device's own for a guest
    std::string userName; // of his account; empty for a guest
    std::string name;     // as he called himself here; empty while he hadn't
};

/// What Preferences::GetTextBefore knows is of the one who plays, too: nobody else has left the device since.
bool IsBeforeHis();

/// By which account of the social network the one is known who plays; also once he has signed out.
void NoteNetwork(const std::string& id);
/// The one who plays is known by another one.
bool IsOfAnother(const std::string& network);
/// Who isn't playing now, but may be known by that account of the network, the last one who left first. Nobody, where
/// it has been that of the one who plays.
std::vector<Player> WhoMayBe(const std::string& network);

/// The one who plays would find all that is his again. False where the disk refuses to keep it.
[[nodiscard]] bool CanLeave();
/// Another one plays from now on: as he has left this device, or with nothing. Without an id, it is a new guest.
void Change(const std::string& player);
/// For each start of the game: nothing waits any longer for the one who plays, whatever ended it as he came or was
/// about to leave.
void Arrive();

}
