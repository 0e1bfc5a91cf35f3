// What Time::SetCaptureDelta has set, for whoever notes how a recording was made.
#pragma once

namespace Time {

float CaptureDelta();

}
