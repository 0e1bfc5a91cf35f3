// Achievements that the backend counts from the scores of a profile.
// At rest: a server that has achievements; the game's own come from tables.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Fields.h"
#include "engine/data/Json.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

struct Goal
{
    std::string description;
    std::string op, field, value; // condition for the user's profile: an operator, a field and a value
    Json reward;

    static Goal Create(const Json& data);
};

struct Achievement
{
    std::string id, name, description;
    bool incremental = false, repeatable = false;
    int total_goals = 0;
    std::vector<Goal> goals;

    void parse(const Json& data);
    static void FetchAll(const ReplyTag& tag);
};

struct UserAchievement : Achievement // an achievement whose list of goals contains only those that the user has reached
{
    std::shared_ptr<VXUser> owner;
    float completion_percentage = 0.0f;
    std::optional<Goal> next_goal;
};
