// Promotions of other games by the same makers. The servers' news provide their pictures and pages. The remote variable
// "MORE_GAMES_PROMO_PAYLOAD" says which of them open by themselves, and when. Without it, the player finds all of them
// on the home screen, if "ENABLE_HOMESCREEN_MORE_GAMES" is "1".
#pragma once

#include "engine/base/Event.h"
#include "screens/promotions/Promotion.h"

namespace MoreGamesPromotion {

/// Raised when the news or one of their pictures have arrived.
[[clang::no_destroy]] inline constinit Event<> OnChanged;
void SetFeeds(std::vector<Promotion::OtherGame> games);

/// The games whose pictures are loaded, the most important first.
std::vector<Promotion> GetMoreGamesPromos();
/// The games that have a small picture for the home screen. Empty if it isn't to show any.
std::vector<Promotion> GetHomeIconGames();
/// Lets the player look at all games, beginning with this one. False if there are none.
bool ShowMoreGames(int feedId = 0);
/// Opens the first promotion that is due. False if there is none.
bool ShowLaunchPromotion();

void Open(const Promotion& game);

}
