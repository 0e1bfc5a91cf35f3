// Numbers that the backend keeps of a user or a group, by their names.
#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

class Json;

struct ScoreValues
{
    OrderedMap<std::string, double> scores;

    void set(const Json& data);
    /// An update is a whole value or, with its sign before it, a change. Only that books anything.
    static bool IsChange(const std::string& update) { return update.starts_with('+') || update.starts_with('-'); }
    /// What the server would have made of an update, where it doesn't say so itself.
    void Apply(const OrderedMap<std::string, std::string>& updates);
};
