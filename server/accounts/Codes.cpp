// Codes that are worth something: a file for each, whose name is the code. Every player gets it once.
#include "engine/data/Text.h"
#include "server/Limits.h"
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

static constexpr const char* guest = "guest "; // before what he says that his device is

/// First the game asks what a code is worth; once it has given that, it says so.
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
    const std::string who = player.empty() ? guest + Hidden(device) : player;
    const Json* found = call.documents.Find("code", code);
    const Json& claimed = found ? *found : Call::nobody;
    const bool hasHadIt = claimed.Has(who) || claimed.Has(Hidden(device)); // as it was kept before
    if (hasHadIt) return Failed("E003", "You have had it already.");
    const auto isGuest = [](const Json::Member& claim) { return claim.first.starts_with(guest); };
    const auto guests = static_cast<size_t>(std::ranges::count_if(claimed.AllMembers(), isGuest));
    if (player.empty() && guests >= Limits::codeGuests)
        return Failed("E001", "So many have had it already that it's for players with an account now.");
    if (asked["requestType"].IsNull()) call.documents.Make("code", code).Set(who, Now());
    return Json::Members{{"status", "ok"}, {"developerData", file->content["developerData"].Text()}};
}

void ServeCodes(Operations& on, const std::string& folder)
{
    on.On("POST /qvgamesapi/redeemReward", Who::IsChecked, [folder](Call& call) {
        return HttpReply{.body = CryptoUtil::EncryptData(Redeem(call, folder).Write()).value_or("")};
    });
}

}
