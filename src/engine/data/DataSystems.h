// Starts and ends this folder's systems, together with the engine.
#pragma once

namespace DataSystems {

void Start();
void End();

}
