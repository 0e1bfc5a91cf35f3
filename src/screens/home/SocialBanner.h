// An invitation among the news to a social network: to sign in there, or to follow the game's page. The player gets
// gold once for each. Remote variables switch the invitations on, and say how much gold they bring.
#pragma once

#include "screens/home/UIFeed.h"

#include <optional>

namespace SocialBanner {

/// Returns the invitation that fits the player now. Absent if there is none.
std::optional<UIFeed> FindInvitation();
/// Whether a card of the news is an invitation to the social network.
bool IsInvitation(const UIFeed& feed);
/// Opens the popup to sign in, or the game's page in the social network, as the invitation says.
void Open(const UIFeed& feed);
/// The gold that the player would still get for signing in.
int LoginReward();
/// Gives the gold to a player who has accepted the invitation and signed in. False if nothing is due.
bool GiveLoginReward();

}
