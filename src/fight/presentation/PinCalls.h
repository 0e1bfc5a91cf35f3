// Sounds and pictures for a pin. At each count, a hand slaps the mat and the HUD shows the number; if the pinned
// fighter gets free, the crowd gasps. All kinds of pins use these functions.
#pragma once

#include <string>

namespace PinCalls {

/// Lowers the music when a pin begins. `silence`, here and in Count, is the least number of seconds until the next
/// number is called. The commentators may speak in this time.
void Begin(float silence);
/// Calls the count's next number, which is 1 to 3.
void Count(int count, float silence);
void Break();
void End();
/// Says a commentator's line soon, between two numbers; drops it if it is too long for that.
void Comment(std::string line);

}
