// Regularly fetches new activities of the player's clan. The answers raise
// Vantorix::Events::Groups::Clan::OnClanActivityFeedRetrieved.
#pragma once

#include "backend/client/ReplyTag.h"

#include <cstdint>
#include <memory>
#include <string>

class VXClan;

namespace ClanActivityManager {

/// Fetches activities regularly from this time on, in seconds since 1970. A new call replaces the last one.
void StartActivityPoll(const std::shared_ptr<VXClan>& clan, int64_t since, const ReplyTag& tag);
void StopActivityPoll();
/// Continues the regular requests from where they were stopped.
void ResumeActivityPoll(const std::shared_ptr<VXClan>& clan, const ReplyTag& tag);
/// Fetches new activities once, in addition to the regular requests.
void FetchNextActivities(const ReplyTag& tag);

}
