// The program's command-line options; --help lists all of them.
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
    /// Fails with a message if an option is invalid.
    static Result<Arguments> Read(int count, char** texts);
    static const std::string& Help();

    EngineOptions engine;
    bool wantsHelp = false;
    std::string scene = firstScene;
    std::string layout; // path of a layout to be shown instead of the scene
    std::string content;
    std::string shortcut;
    std::string link;
    std::string trace;
    std::string vendors;
    bool hasAdverts = false;
    int graphics = -1;
    std::array<std::string, 2> logs; // paths of two logs to be compared
    std::string eventRewards;
    bool isMatch = false;
    bool isRewound = false;
    MatchPlan match;
    int seasonDays = 0;
    std::optional<LinkedMatch::Plan> linkedMatch;

    /// Whether the program was started as the normal game, in which new players begin with the tutorial.
    bool IsForPlayer() const
    {
        return scene == firstScene && layout.empty() && !isMatch && seasonDays == 0 && !linkedMatch;
    }
    /// Whether the computer plays by itself, after which the program ends.
    bool IsTrial() const { return isMatch || seasonDays > 0 || (linkedMatch && engine.isHeadless); }
};
