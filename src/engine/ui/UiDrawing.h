// Starts and ends what widgets need to be drawn.
#pragma once

namespace UiDrawing {

/// Registers the widgets' types and connects to the loop.
void Start();
void End();

}
