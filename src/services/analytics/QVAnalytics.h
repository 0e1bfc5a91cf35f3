// Forwards the game's reports to the analytics service. To report something, use Reports.h instead.
#pragma once

namespace QVAnalytics {

/// While the game starts. Without an address nothing is kept, asked or sent. Again does no harm.
void Initialize();
bool IsInitialized();
/// Whatever waits goes out at once.
void Flush();

}
