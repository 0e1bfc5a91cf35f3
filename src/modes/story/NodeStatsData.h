// What the members of an alliance have done at a node that they fight for together.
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
    /// In place of his last one. True where it is more, or his first.
    bool AddContributiuon(const std::string& user, double score);
    /// Whether these are newer than those. Null: they are.
    bool IsLatest(const NodeStatsData* others) const;

    std::string Pack() const;
    /// False, and nothing changes, where the text makes no sense.
    bool Load(const std::string& text);
};
