// Writes objects only if they have changed since they were last written, in this or an earlier run.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

namespace ObjectExtensions {

/// Writes the object if it has changed. Returns false if writing failed; then the next call tries it again.
[[nodiscard]] bool CheckHASHAndUpdateObject(const MemberPlace& obj, const std::string& fileName,
                                            SyncProtocol& protocol);

}
