// The parts of a web address, for whoever has to judge one or to name it in a log.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct WebAddress
{
    std::string scheme; // in lower case
    std::string host;
    std::string path; // without the query, which may hold secrets

    /// Absent when it is no whole address.
    static std::optional<WebAddress> Parse(const std::string& url);
    /// Whether it is asked without a network.
    bool IsThisMachine() const;
    /// What tables, servers and settings name: the address, or nothing where it isn't https.
    static std::string OnlySafe(std::string url);
    /// Whether nobody on the way reads what is sent there: https, or this machine.
    static bool KeepsSecrets(const std::string& url);
    /// With such fields behind it, whatever signs they hold.
    static std::string WithQuery(const std::string& url, const std::vector<std::pair<std::string, std::string>>& query);
};
