#pragma once

#include <string>
#include <vector>

/// Runs the test, which earns and pays for ever, as often as ROUNDS says, and kills it at random moments. Each of its
/// starts must add a line to the file "said": "start", and what it finds, with "BROKEN" where something was half done.
/// Returns all that it has said. On the disk that SMALL_DISK names, it is full now and then.
std::vector<std::string> KillAgainAndAgain(const std::string& test, int usualRounds = 6, int longestMilliseconds = 1200,
                                           const std::string& argument = {});
