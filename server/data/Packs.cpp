// Packs of content: gzipped tar files in a folder. Games load them before their own.
#include "engine/data/Files.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Rooms.h"

namespace Servers {

constexpr std::string_view packEnding = ".tar.gz";

static Json Named(const std::string& folder)
{
    Json packs = Json::List();
    for (const std::string& file : Files::List(folder)) {
        const Result<std::string> bytes = file.ends_with(packEnding) ? Files::Read(folder + "/" + file) : Failure{""};
        if (!bytes) continue;
        packs.Add(Json::Members{{"name", file.substr(0, file.size() - packEnding.size())},
                                {"size", static_cast<int64_t>(bytes->size())},
                                {"digest", Encoding::ToHex(Digest::Sha256(*bytes))}});
    }
    return Json::Members{{"packs", std::move(packs)}};
}

void ServePacks(Operations& on, const std::string& folder)
{
    on.On("GET /content/packs/*", [folder](Call&) { return HttpReply::Json(Named(folder).Write()); });
    on.On("GET /content/packs/*/*", [folder](Call& call) -> HttpReply {
        const std::string& name = call.parts[0];
        const bool isName = !folder.empty() && name.find_first_of("/\\") == name.npos;
        Result<std::string> pack = isName ? Files::Read(folder + "/" + name + std::string(packEnding)) : Failure{""};
        constexpr int none = 404;
        return pack ? HttpReply{.body = std::move(*pack)} : HttpReply{.status = none};
    });
}

}
