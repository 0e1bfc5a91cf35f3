// Shows the last opponent of a map on the cards of difficulties, seasons and chapters.
#pragma once

class CharacterDetails;
class EpisodeDifficulty;
class Picture;

namespace MapBoss {

/// Shows the map's last opponent. The picture stays empty if the map is null or has no fight, or if the roster doesn't
/// know the opponent.
void Show(Picture& where, EpisodeDifficulty* map);
/// Shows the map's last opponent on a large card: in action, or as a portrait if there is no such picture.
void ShowLarge(Picture& where, EpisodeDifficulty* map);
/// Shows this wrestler in the same way.
void ShowFigure(Picture& where, const CharacterDetails& wrestler);

}
