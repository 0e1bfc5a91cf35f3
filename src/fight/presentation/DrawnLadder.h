// Lays a climber's hands on the sides of the ladder. All wrestlers share one clip, and one ladder, so that the clip's
// hands would be beside it for others than the wrestler for whom the clip was made.
#pragma once

class SceneObject;
struct PlayedClip;

/// Whether the fighter's clip says now that the hands hold the ladder.
bool HasLadderInHands(const PlayedClip& fighter);

/// Bends the arms of a fighter whose clip says that the hands hold the ladder.
void HoldLadder(const PlayedClip& climber, const SceneObject& ladder);
