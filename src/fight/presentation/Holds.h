// Two who hold each other stay in touch, whatever their builds. A clip for two is made on one pair; when others play
// it, whoever hangs on his partner and the hands that grip go to where the skin of these two lies.
#pragma once

class Clip;
class SceneObject;

struct PlayedClip
{
    SceneObject& figure; // with the joints below it, posed by the clip
    const Clip& clip;
    float place = 0.0f; // 0 is the clip's beginning, 1 its end
    bool isMirrored = false;
    float hipHeight = 0.0f; // of the figure at rest
    float weight = 1.0f;    // while the clip is faded in
};

/// Bends their poses. The attacker comes first.
void KeepInTouch(const PlayedClip& attacker, const PlayedClip& victim);
