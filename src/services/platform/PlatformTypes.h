// Registers what the device shows over the game, by the names that its layouts use.
#pragma once

void RegisterPlatformTypes();
