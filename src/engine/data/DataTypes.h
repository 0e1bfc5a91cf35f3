// What this folder adds when the engine starts.
#pragma once

void RegisterDataTypes();
