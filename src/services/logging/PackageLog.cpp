/*
 * Makes sure that logging has started before a package gets its logger.
 */
#include "services/logging/PackageLog.h"

#include "services/logging/QVLogs.h"

ModuleLog PackageLog::Create(const PackageLogCategory& category)
{
    QVLogs::EnsureInitializedIfNeeded();
    return ModuleLog(category.name);
}
