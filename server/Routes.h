// Finds the handler of a request. A route is a path, optionally with its method; a star stands for any part of the
// path without control characters. If several routes match, the one with the fewest stars is used.
//
//     routes.Set("GET /player/*", ShowPlayer);
//     if (const auto found = routes.Find("GET", "/player/Kim")) found->handler(found->parts[0]);
#pragma once

#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

template <class Handler> class Routes
{
public:
    struct Found
    {
        Handler handler;
        // the parts of the request's path that stand where the route has a `*`
        std::vector<std::string> parts;
    };

    /// Replaces an earlier handler of the same route.
    void Set(const std::string& route, Handler handler)
    {
        m_routes.insert_or_assign(Text::Split(route, "/"), std::move(handler));
    }
    std::optional<Found> Find(const std::string& method, const std::string& path) const
    {
        std::vector<std::string> asked = Text::Split(path, "/");
        const Handler* best = nullptr;
        std::vector<size_t> stars;
        for (const auto& [route, handler] : m_routes) {
            std::vector<size_t> own;
            if (!Leads(route, method, asked, own) || (best && own.size() >= stars.size())) continue;
            best = &handler;
            stars = std::move(own);
        }
        if (!best) return std::nullopt;
        Found found{*best, {}};
        // decodes the parts that a `*` has matched; in a path, unlike in a form, a plus doesn't mean a space
        for (size_t at : stars) found.parts.push_back(Encoding::FromUrl(Text::Replace(asked[at], "+", "%2B")));
        return std::ranges::any_of(found.parts, HasControls) ? std::nullopt : std::optional(std::move(found));
    }

private:
    /// A zero, for example, would end the name of a file early.
    static bool HasControls(const std::string& text)
    {
        return std::ranges::any_of(text, [](unsigned char c) { return std::iscntrl(c); });
    }
    static bool Leads(const std::vector<std::string>& route, const std::string& method,
                      const std::vector<std::string>& asked, std::vector<size_t>& stars)
    {
        if (route.size() != asked.size() || !(route[0].empty() || route[0] == method + " ")) return false;
        for (size_t i = 1; i < route.size(); ++i)
            if (route[i] == "*")
                stars.push_back(i);
            else if (route[i] != asked[i])
                return false;
        return true;
    }

    std::map<std::vector<std::string>, Handler> m_routes; // the handlers, by the parts of their routes
};
