// Codes that players enter to get something. A server knows what each code is worth; the game gives the reward, and
// then confirms it.
//
//     ReedemRewardAPI::Reedem(code, [](const ReedemRewardAPI::ReedemRewardData& reward) {
//         if (!reward.IsError()) Give(reward.developerData), ReedemRewardAPI::SetCollected(reward.id);
//     });
// At rest: a screen in which players enter them.
#pragma once

#include "engine/base/NamedEnum.h"

#include <functional>
#include <string>

namespace ReedemRewardAPI {

/// E000: no connection; E001: invalid request; E002: unknown code; E003: this player has used the code already.
NAMED_ENUM(Error, None, E000, E001, E002, E003)

struct ReedemRewardData
{
    std::string id;
    std::string developerData; // says what the reward is, in a form that the game reads
    Error errorCode = Error::None;
    std::string errorDesc;

    bool IsError() const { return errorCode != Error::None; }
};

/// Asks the server what a code is worth. The callback is called once. Codes that were used on this device are
/// recognised without asking.
void Reedem(const std::string& id, std::function<void(const ReedemRewardData&)> callback);
/// Confirms that the player has got the reward. The request is repeated until the server has answered.
void SetCollected(const std::string& id);

}
