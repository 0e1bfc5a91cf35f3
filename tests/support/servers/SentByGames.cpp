#include "support/servers/SentByGames.h"

#include "server/Routes.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <mutex>

/// Drops the fields that any request may have: the game's key, who sends the request, and a key by which it counts only
/// once.
static std::set<std::string> WithoutGeneral(std::set<std::string> lines)
{
    std::erase_if(lines, [](const std::string& line) {
        return std::ranges::any_of(std::array{" secret_key", " mode", " id", " once"},
                                   [&](const char* general) { return line.ends_with(general); });
    });
    return lines;
}

static void AddDeclared(const std::string& before, const std::vector<Servers::Field>& fields,
                        std::set<std::string>& lines)
{
    for (const Servers::Field& field : fields) {
        if (!field.name.empty()) lines.insert(before + field.name);
        if (field.kind != Servers::Field::Kind::OneOf) AddDeclared(before + field.name + ".", field.parts, lines);
    }
}

std::set<std::string> SentByGames::Taken(const GameServers& servers)
{
    std::set<std::string> lines;
    for (const auto& route : servers.Routes()) {
        lines.insert(route->path);
        AddDeclared(route->path + " ", route->fields, lines);
    }
    return WithoutGeneral(std::move(lines));
}

static void AddSent(const std::string& before, const std::vector<Servers::Field>& fields, const Json& sent,
                    std::set<std::string>& lines)
{
    for (const Json& item : sent.AllItems()) AddSent(before, fields, item, lines);
    for (const auto& [name, value] : sent.AllMembers())
        if (const Servers::Field* field = Servers::Declared(fields, name)) {
            lines.insert(before + field->name);
            AddSent(before + field->name + ".", field->parts, value, lines);
        }
}

void SentByGames::Note(const GameServers& servers, const HttpRequest& request)
{
    static const char* const file = std::getenv("SENT");
    if (!file || servers.IsForDevelopment()) return;
    Routes<std::shared_ptr<const Servers::Route>> routes;
    for (const auto& route : servers.Routes()) routes.Set(route->path, route);
    const auto found = routes.Find(request.method, request.path);
    const Result<Servers::Sent> sent =
        found ? Servers::Read(request, found->handler->fields) : Result<Servers::Sent>(Failure{});
    if (!sent) return;
    const Servers::Route& route = *found->handler;
    std::set<std::string> lines{route.path};
    for (const auto& [name, text] : sent->texts)
        AddSent(route.path + " ", route.fields, Json::Members{{name, text}}, lines);
    for (const auto& [name, value] : sent->values)
        AddSent(route.path + " ", route.fields, Json::Members{{name, value}}, lines);
    static std::mutex lock;
    std::lock_guard guard(lock);
    std::ofstream all(file, std::ios::app);
    for (const std::string& line : WithoutGeneral(std::move(lines))) all << line + "\n";
}
