#pragma once

#include <string>

/// Runs the test, which earns and pays for ever, as often as ROUNDS says, and kills it at random moments. Each of its
/// starts must add a line to the file "said", which begins with "whole" when nothing was half done.
void KillAgainAndAgain(const std::string& test);
