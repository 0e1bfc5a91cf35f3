// The time of the game's server, which no player can set.
#pragma once

// At rest: asking the server. QVDateTimeUtility tells a web server's time meanwhile.
namespace QVTimer {

inline void Initialize() {}

}
