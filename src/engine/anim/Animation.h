// Registers clips, skeletons and animators when the engine starts.
#pragma once

namespace Animation {

void Start();

}
