// Starts and ends what makes widgets answer: templates, pointers, and the classes that layouts name.
#pragma once

namespace UiControls {

/// Registers the types and connects to the loop.
void Start();
void End();

}
