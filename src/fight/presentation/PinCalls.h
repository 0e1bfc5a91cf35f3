// How the hall follows a pin, whoever decides it: a hand on the mat and the number on the big screen, or a gasp.
#pragma once

#include <string>

namespace PinCalls {

/// The music steps back for it. Each call tells how many seconds it is until the next number, at least.
void Begin(float silence);
/// 1 to 3.
void Count(int count, float silence);
void Break();
void End();
/// A commentator's line, soon and between two numbers; none where it is too long for that.
void Comment(std::string line);

}
