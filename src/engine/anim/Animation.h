// What this folder does when the engine starts.
#pragma once

namespace Animation {

void Start();

}
