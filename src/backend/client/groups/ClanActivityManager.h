// Asks again and again what has happened in the player's clan since it was last told. The answers come as
// Vantorix::Events::Groups::Clan::OnClanActivityFeedRetrieved.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

class VXClan;

namespace ClanActivityManager {

/// From a moment on, in seconds since 1970. A new start takes the place of the old one.
void StartActivityPoll(const std::shared_ptr<VXClan>& clan, int64_t since, const std::string& tag);
void StopActivityPoll();
/// Goes on from where it was stopped.
void ResumeActivityPoll(const std::shared_ptr<VXClan>& clan, const std::string& tag);
/// Once more in between.
void FetchNextActivities(const std::string& tag);

}
