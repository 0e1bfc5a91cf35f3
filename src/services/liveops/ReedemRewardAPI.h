// Codes that players type to get something. A server knows what each is worth; the game gives it, and then says so.
//
//     ReedemRewardAPI::Reedem(code, [](const ReedemRewardAPI::ReedemRewardData& reward) {
//         if (!reward.IsError()) Give(reward.developerData), ReedemRewardAPI::SetCollected(reward.id);
//     });
// At rest: a screen in which he types them.
#pragma once

#include "engine/base/NamedEnum.h"

#include <functional>
#include <string>

namespace ReedemRewardAPI {

/// No connection, no such request, no such code, and one that this player has had.
NAMED_ENUM(Error, None, E000, E001, E002, E003)

struct ReedemRewardData
{
    std::string id;
    std::string developerData; // what the game makes of it
    Error errorCode = Error::None;
    std::string errorDesc;

    bool IsError() const { return errorCode != Error::None; }
};

/// Calls back once. What was collected on this device is known without asking.
void Reedem(const std::string& id, std::function<void(const ReedemRewardData&)> callback);
/// The player has got the reward. The server hears of it until it has answered.
void SetCollected(const std::string& id);

}
