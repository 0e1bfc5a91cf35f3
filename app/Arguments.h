// What the program was asked to do, by its options: --help tells them all.
#pragma once

#include "engine/base/Result.h"
#include "engine/base/program/EngineOptions.h"
#include "game/GameScenes.h"
#include "game/arena/ComputerMatch.h"
#include "game/arena/LinkedMatch.h"

#include <array>
#include <optional>
#include <string>

struct Arguments
{
    /// Fails with what is wrong with one.
    static Result<Arguments> Read(int count, char** texts);
    static const std::string& Help();

    EngineOptions engine;
    bool wantsHelp = false;
    std::string scene = firstScene;
    std::string layout; // in place of the scene
    std::string content;
    std::string shortcut;
    std::string link;
    std::string trace;
    std::string vendors;
    bool hasAdverts = false;
    int graphics = -1;
    std::array<std::string, 2> logs; // to compare
    std::string eventRewards;
    bool isMatch = false;
    bool isRewound = false;
    MatchPlan match;
    int seasonDays = 0;
    std::optional<LinkedMatch::Plan> linkedMatch;

    /// Whoever begins anew learns to play.
    bool IsForPlayer() const
    {
        return scene == firstScene && layout.empty() && !isMatch && seasonDays == 0 && !linkedMatch;
    }
};
