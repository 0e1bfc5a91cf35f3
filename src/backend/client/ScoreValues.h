// The scores that the backend keeps of a user or a group, by name.
#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

class Json;

struct ScoreValues
{
    OrderedMap<std::string, double> scores;

    void set(const Json& data);
    /// Returns whether the update has a sign before it, and so changes a score instead of replacing it. Changes must
    /// not be sent twice.
    static bool IsChange(const std::string& update) { return update.starts_with('+') || update.starts_with('-'); }
    /// Applies updates as the server would, for replies that don't contain the new values.
    void Apply(const OrderedMap<std::string, std::string>& updates);
};
