// Starts and ends the systems behind widgets: templates, pointers, and the classes that layouts name.
#pragma once

namespace UiSystems {

/// Registers the types and connects to the loop.
void Start();
void End();

}
