// Codes that are worth something: a file for each, whose name is the code. Every player gets it once.
#include "engine/data/Text.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/data/WrittenFiles.h"
#include "services/utilities/CryptoUtil.h"

#include <algorithm>

namespace Servers {

static Json Failed(const char* code, const char* message)
{
    return Json::Members{{"status", "error"}, {"code", code}, {"message", message}};
}

/// First the game asks what a code is worth; once it has given that, it says so. A device says itself which one it is:
/// so a code counts for the player whose it is.
static Json Redeem(Call& call, const std::string& folder)
{
    const Json asked = Json::Parse(call.request.body).ValueOr(Json());
    const std::string device = asked["uniqueId"].Text(), code = Text::ToLower(asked["redeemId"].Text());
    if (device.empty() || code.empty()) return Failed("E001", "A code and a device are needed.");
    const std::vector<WrittenFile> files = WrittenFilesIn(folder);
    const auto file =
        std::ranges::find(files, code + ".json", [](const WrittenFile& each) { return Text::ToLower(each.name); });
    if (file == files.end()) return Failed("E002", "There is no such code.");
    const std::string player = call.documents.IdBy("player", "device_id", Text::ToLower(device));
    if (player.empty()) return Failed("E001", "Codes are for players with a name: choose yours first.");
    const std::string claim = code + " " + player;
    const Json* found = call.documents.Find("code", code); // where all of them were kept before
    const Json& before = found ? *found : Call::nobody;
    if (call.documents.Find("claim", claim) || before.Has(player) || before.Has(Hidden(device)) ||
        before.Has("guest " + Hidden(device)))
        return Failed("E003", "You have had it already.");
    if (asked["requestType"].IsNull()) call.documents.Make("claim", claim).Set("time", Now());
    return Json::Members{{"status", "ok"}, {"developerData", file->content["developerData"].Text()}};
}

void ServeCodes(Operations& on, const std::string& folder)
{
    on.On("POST /qvgamesapi/redeemReward", Who::IsChecked, [folder](Call& call) {
        return HttpReply{.body = CryptoUtil::EncryptData(Redeem(call, folder).Write()).value_or("")};
    });
}

}
