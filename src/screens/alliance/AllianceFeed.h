// The texts and colours of an alliance's feed, which tells what has happened there.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>

struct QV_ClanActivity;

namespace AllianceFeed {

/// Returns the text for an activity; empty if the feed doesn't show it. Names are escaped for labels with markup.
std::string TextOf(const QV_ClanActivity& activity);
Color ColorOf(const QV_ClanActivity& activity);
/// Returns how long ago `time` was, such as "2h ago".
std::string TimeAgo(int64_t time);
/// Returns the remaining time, such as "Open for 2h".
std::string TimeLeft(int64_t seconds);

}
