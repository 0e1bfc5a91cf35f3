// Everything above the engine, started in its order: each folder registers its types, screens and scenes.
#pragma once

namespace Game {

/// Called once, after the engine has started.
void Start();

}
