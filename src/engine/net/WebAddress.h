// The parts of a web address, for checks and for logs.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct WebAddress
{
    std::string scheme; // in lower case
    std::string host;
    std::string path; // without the query, which may hold secrets

    /// Splits a web address into its parts; absent if it isn't complete.
    static std::optional<WebAddress> Parse(const std::string& url);
    /// Whether requests to this address stay on this machine.
    bool IsThisMachine() const;
    /// For addresses from tables, servers and settings: the address, or an empty text if it isn't https.
    static std::string OnlySafe(std::string url);
    /// Whether nobody on the way can read what is sent to this address: it is https, or this machine.
    static bool KeepsSecrets(const std::string& url);
    /// The address with these fields added as its query, escaped where needed.
    static std::string WithQuery(const std::string& url, const std::vector<std::pair<std::string, std::string>>& query);
};
