// Among the news, an invitation to the social network where the game has one: to sign in there, or to follow the game's
// page. Either pays gold once. Remote variables switch them on, and say how much.
#pragma once

#include "screens/home/UIFeed.h"

#include <optional>

namespace SocialBanner {

/// The one that is for him now.
std::optional<UIFeed> Feed();
/// Whether that is one of them.
bool IsOne(const UIFeed& feed);
/// The player accepts the invitation.
void Open(const UIFeed& feed);
/// The gold that signing in would still bring him.
int LoginReward();
/// For whoever has signed in since; false where nothing is due.
bool GiveLoginReward();

}
