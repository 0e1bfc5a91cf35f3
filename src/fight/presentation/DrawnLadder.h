// Lays a climber's hands on the sides of the ladder, and the feet on its rungs. All wrestlers share one clip, and one
// ladder, so that the clip's hands and feet would be beside it for others than the wrestler for whom the clip was made.
#pragma once

class SceneObject;
struct PlayedClip;

/// Whether the fighter's clip says now that the hands hold the ladder.
bool HasLadderInHands(const PlayedClip& fighter);

/// Bends the legs of a fighter whose feet are near rungs, so that they stand there. Feet on their way to another rung,
/// and those that kick or are held by the `opponent`, aren't moved.
void StandOnRungs(const PlayedClip& climber, const PlayedClip& opponent, const SceneObject& ladder);

/// Bends the arms of a fighter whose clip says that the hands hold the ladder.
void HoldLadder(const PlayedClip& climber, const SceneObject& ladder);
