// How what happens in an alliance reads in its feed.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>

struct QV_ClanActivity;

namespace AllianceFeed {

/// Empty for what isn't told. Names in it are fit for a label with markup.
std::string TextOf(const QV_ClanActivity& activity);
Color ColorOf(const QV_ClanActivity& activity);
/// "2h ago"
std::string TimeAgo(int64_t time);
/// "Open for 2h"
std::string TimeLeft(int64_t seconds);

}
