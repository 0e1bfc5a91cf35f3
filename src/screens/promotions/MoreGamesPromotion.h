// Other games of the same makers. The servers' news tell of them, with a picture and a page each; the remote variable
// "MORE_GAMES_PROMO_PAYLOAD" says which of them come up by themselves, and when. Without it the player finds all of
// them on the home screen, where "ENABLE_HOMESCREEN_MORE_GAMES" is "1".
#pragma once

#include "engine/base/Event.h"
#include "screens/promotions/Promotion.h"

namespace MoreGamesPromotion {

/// The news have come, or a picture of theirs.
[[clang::no_destroy]] inline constinit Event<> OnChanged;
void SetFeeds(std::vector<Promotion::OtherGame> games);

/// The games whose pictures are there, the most important first.
std::vector<Promotion> GetMoreGamesPromos();
/// The games that the home screen has a small picture of. Empty where it isn't to show any.
std::vector<Promotion> GetHomeIconGames();
/// Lets him look at all of them, that one first. False where there are none.
bool ShowMoreGames(int feedId = 0);
/// By itself, the first that is due. False where there is none.
bool ShowLaunchPromotion();

void Open(const Promotion& game);

}
