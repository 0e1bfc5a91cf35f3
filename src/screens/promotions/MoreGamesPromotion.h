// Promotions of other games by the same makers. The servers' news provide their pictures and pages. The remote variable
// "MORE_GAMES_PROMO_PAYLOAD" says which of them open by themselves, and when. Without it, the player finds all of them
// on the home screen, if "ENABLE_HOMESCREEN_MORE_GAMES" is "1".
#pragma once

#include "engine/base/Event.h"
#include "screens/promotions/Promotion.h"

namespace MoreGamesPromotion {

/// Raised when the servers' news, or a picture that belongs to them, have arrived.
[[clang::no_destroy]] inline constinit Event<> OnChanged;
void SetFeeds(std::vector<Promotion::OtherGame> games);

/// The games whose pictures are loaded, the most important first.
std::vector<Promotion> GetMoreGamesPromos();
/// The games that have a small picture for the home screen. Empty if the home screen isn't to promote any games.
std::vector<Promotion> GetHomeIconGames();
/// Opens the promotion of this game; arrows lead to the other games. False if there are none.
bool ShowMoreGames(int feedId = 0);
/// Opens the first promotion that may open by itself now. False if there is none.
bool ShowLaunchPromotion();

void Open(const Promotion& game);

}
