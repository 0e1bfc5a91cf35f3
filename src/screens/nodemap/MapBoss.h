// Shows the last opponent of a map on the cards of difficulties, seasons and chapters.
#pragma once

class EpisodeDifficulty;
class Picture;

namespace MapBoss {

/// Leaves the picture empty if the map is null or has no fight, or if the roster doesn't know the opponent.
void Show(Picture& where, EpisodeDifficulty* map);
/// Does the same for a large card: shows the wrestler in action, or a portrait if there is no such picture.
void ShowLarge(Picture& where, EpisodeDifficulty* map);

}
