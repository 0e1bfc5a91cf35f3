// Codes that players can redeem. Each code is a file with its name, and works once for every player.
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

/// Returns the id of who plays on the device now: the last one whose game has started there. Others may claim to have
/// the same device.
static std::string PlayerOn(const Call& call, const std::string& device)
{
    std::vector<const Json*> players = Players::On(call.documents, device);
    std::erase_if(players, [&](const Json* player) { return !Players::IsTheirs(*player, call.device); });
    const auto last =
        std::ranges::max_element(players, {}, [](const Json* player) { return Players::LastStart(*player); });
    return last == players.end() ? "" : IdOf(**last);
}

/// Answers a request to redeem a code. The game sends two: it first asks for the code's reward, and confirms after it
/// has given it. A code counts for the player, not for the device, since a device could claim to be another.
static Json Redeem(Call& call, const std::string& folder)
{
    const std::string &device = call["uniqueId"], code = Text::ToLower(call["redeemId"]);
    if (device.empty() || code.empty()) return Failed("E001", "A code and a device are needed.");
    const std::vector<WrittenFile> files = WrittenFilesIn(folder);
    const auto file =
        std::ranges::find(files, code + ".json", [](const WrittenFile& each) { return Text::ToLower(each.name); });
    if (file == files.end()) return Failed("E002", "There is no such code.");
    const std::string player = PlayerOn(call, device);
    if (player.empty()) return Failed("E001", "Codes are for players with a name: choose yours first.");
    const std::string claim = code + " " + player;
    // also looks in the document in which older servers stored all players who have used the code
    const Json* found = call.documents.Find("code", code);
    const Json& before = found ? *found : Call::nobody;
    if (call.documents.Find("claim", claim) || before.Has(player) || before.Has(Hidden(device)) ||
        before.Has("guest " + Hidden(device)))
        return Failed("E003", "You have had it already.");
    if (call["requestType"].empty()) call.documents.Make("claim", claim).Set("time", Now());
    return Json::Members{{"status", "ok"}, {"developerData", file->content["developerData"].Text()}};
}

void ServeCodes(Operations& on, const std::string& folder)
{
    on.On({"POST /qvgamesapi/redeemReward", Line("gameId"), Line("uniqueId"), Line("redeemId"), Line("requestType")},
          Who::IsChecked, [folder](Call& call) {
              return HttpReply{.body = CryptoUtil::EncryptData(Redeem(call, folder).Write()).value_or("")};
          });
}

}
