// How the hall follows a pin, whoever decides it: a hand on the mat and the number on the big screen, or a gasp.
#pragma once

namespace PinCalls {

/// The music steps back for it.
void Begin();
/// 1 to 3.
void Count(int count);
void Break();
void End();

}
