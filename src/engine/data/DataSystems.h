// What this folder does when the engine starts and ends.
#pragma once

namespace DataSystems {

void Start();
void End();

}
