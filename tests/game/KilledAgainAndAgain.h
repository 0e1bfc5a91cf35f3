#pragma once

#include <string>
#include <vector>

/// Starts the test, which earns and pays until it is killed, ROUNDS times, and kills it at random moments. Each start
/// must add a line to the file "said": "start" and what it found, with "BROKEN" if something was half done. Returns all
/// lines. If SMALL_DISK names a disk, the game's data lie there, and the disk is full now and then.
std::vector<std::string> KillAgainAndAgain(const std::string& test, int usualRounds = 6, int longestMilliseconds = 1200,
                                           const std::string& argument = {});
