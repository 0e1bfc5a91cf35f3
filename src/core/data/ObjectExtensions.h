// Writes objects only when they have changed since they were last written, by any run of the game.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

namespace ObjectExtensions {

/// False when it should have been written and wasn't; then the next call tries again.
[[nodiscard]] bool CheckHASHAndUpdateObject(const MemberPlace& obj, const std::string& fileName,
                                            SyncProtocol& protocol);

}
