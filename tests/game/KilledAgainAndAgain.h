#pragma once

#include <string>
#include <vector>

/// Runs the test, which earns and pays for ever, as often as ROUNDS says, and kills it at random moments. Each of its
/// starts must add a line to the file "said": "start", and what it finds, with "BROKEN" where something was half done.
/// Returns all that it has said. Where SMALL_DISK names a disk, the game plays there, and has no room now and then.
std::vector<std::string> KillAgainAndAgain(const std::string& test, int usualRounds = 6, int longestMilliseconds = 1200,
                                           const std::string& argument = {});
