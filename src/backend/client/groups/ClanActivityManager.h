// Asks again and again what has happened in the player's clan since it was last told. The answers come as
// Vantorix::Events::Groups::Clan::OnClanActivityFeedRetrieved.
#pragma once

#include "backend/client/ReplyTag.h"

#include <cstdint>
#include <memory>
#include <string>

class VXClan;

namespace ClanActivityManager {

/// From a moment on, in seconds since 1970. A new start takes the place of the old one.
void StartActivityPoll(const std::shared_ptr<VXClan>& clan, int64_t since, const ReplyTag& tag);
void StopActivityPoll();
/// Goes on from where it was stopped.
void ResumeActivityPoll(const std::shared_ptr<VXClan>& clan, const ReplyTag& tag);
/// Once more in between.
void FetchNextActivities(const ReplyTag& tag);

}
