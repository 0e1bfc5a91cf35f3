// Forwards the game's reports to the analytics service. To report something, use Reports.h instead.
#pragma once

namespace QVAnalytics {

/// Called while the game starts. Without an address, nothing is stored, requested or sent. Further calls have no
/// effect.
void Initialize();
bool IsInitialized();
/// Sends all waiting events at once, without waiting for more.
void Flush();

}
