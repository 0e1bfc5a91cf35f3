// Draws every frame: each active camera in its order, with what lies on its layers. Owns what drawing needs.
#pragma once

namespace Renderer {

void Start();
void End();
/// While nobody will see the frames, nothing is drawn.
void SetSeen(bool isSeen);

}
