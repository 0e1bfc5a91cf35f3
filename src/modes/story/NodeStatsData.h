// What the members of an alliance have achieved at a node for which they fight together.
#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

struct NodeStatsData
{
    int attempts = 0;
    double oppnHealth = 0.0;
    std::string username;
    OrderedMap<std::string, double> userContribution;

    int Contributers() const { return static_cast<int>(userContribution.size()); }
    double TotalContribution() const;
    double GetContribution(const std::string& user) const;
    /// Replaces the member's last contribution. Returns true if it is higher, or the member's first.
    bool AddContributiuon(const std::string& user, double score);
    /// Whether this record is newer than the other one; true if there is no other one.
    bool IsLatest(const NodeStatsData* others) const;

    std::string Pack() const;
    /// Reads the text. If it isn't valid, returns false and changes nothing.
    bool Load(const std::string& text);
};
