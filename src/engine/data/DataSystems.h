// Starts and ends text assets and preferences, together with the engine.
#pragma once

namespace DataSystems {

void Start();
void End();

}
