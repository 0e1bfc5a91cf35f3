// Draws every frame: each active camera in its order, with what lies on its layers. Owns what drawing needs.
#pragma once

namespace Renderer {

void Start();
void End();
/// Switches drawing off while nobody can see the frames.
void SetSeen(bool isSeen);

}
