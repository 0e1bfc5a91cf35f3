// Locks of a clan that its servers know, too.
#pragma once

namespace ClanLockKey {

/// Who comes, goes, and rises: one member changes that at a time.
inline constexpr const char* membership = "|<RCA>|-";

}
