// Writes objects only if they have changed since they were last written. This is remembered when the game ends.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

namespace ObjectExtensions {

/// Writes the object if it has changed. Returns false if writing failed; then the next call tries it again.
[[nodiscard]] bool CheckHASHAndUpdateObject(const MemberPlace& obj, const std::string& fileName,
                                            SyncProtocol& protocol);

}
