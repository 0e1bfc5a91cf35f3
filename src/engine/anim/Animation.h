// Starts this folder's systems, together with the engine.
#pragma once

namespace Animation {

void Start();

}
