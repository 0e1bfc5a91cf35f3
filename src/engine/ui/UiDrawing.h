// Starts and ends the systems that draw widgets.
#pragma once

namespace UiDrawing {

/// Registers the widgets' types and connects to the loop.
void Start();
void End();

}
