#pragma once

/// Registers the types that the layouts of a fight's screens use.
void RegisterHudTypes();
