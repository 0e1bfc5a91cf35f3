// The way of the game's reports to the analytics service. Nobody calls it to report something: see Reports.h.
#pragma once

namespace QVAnalytics {

/// While the game starts. Without an address nothing is kept, asked or sent. Again does no harm.
void Initialize();
bool IsInitialized();
/// Whatever waits goes out at once.
void Flush();

}
