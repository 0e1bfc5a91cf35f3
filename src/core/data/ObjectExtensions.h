// Writes objects only if they have changed since they were last written, in this or an earlier run.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

namespace ObjectExtensions {

/// False if writing failed; then the next call tries again.
[[nodiscard]] bool CheckHASHAndUpdateObject(const MemberPlace& obj, const std::string& fileName,
                                            SyncProtocol& protocol);

}
