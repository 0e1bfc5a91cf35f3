#pragma once

/// The screens of a fight, for their layouts.
void RegisterHudTypes();
