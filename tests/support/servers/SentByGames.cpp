#include "support/servers/SentByGames.h"

#include "server/Routes.h"

#include <cstdlib>
#include <fstream>
#include <mutex>

static void AddDeclared(const std::string& before, const std::vector<Servers::Field>& fields,
                        std::set<std::string>& lines)
{
    for (const Servers::Field& field : fields) {
        // each request may have these two
        if (field.name == "secret_key" || field.name == "once") continue;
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
    return lines;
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
    if (!file) return;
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
    for (const std::string& line : lines) all << line << "\n";
}
