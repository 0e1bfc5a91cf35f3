// Sounds and pictures for a pin: a hand on the mat and the number on the big screen, or a gasp. Used whichever code
// decides the pin.
#pragma once

#include <string>

namespace PinCalls {

/// Lowers the music for the pin. In all functions, `silence` is the least number of seconds until the next number.
void Begin(float silence);
/// Calls the count's next number, which is 1 to 3.
void Count(int count, float silence);
void Break();
void End();
/// Says a commentator's line soon, between two numbers; drops it if it is too long for that.
void Comment(std::string line);

}
