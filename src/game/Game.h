// Everything above the engine, started in its order: each folder registers its types, screens and scenes.
#pragma once

namespace Game {

/// Once, after the engine has started.
void Start();

}
