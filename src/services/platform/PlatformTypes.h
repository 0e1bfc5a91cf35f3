// Registers the components for dialogs, short messages and progress bars in the style of the device, so that layouts
// can name them.
#pragma once

void RegisterPlatformTypes();
