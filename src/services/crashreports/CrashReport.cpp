/*
 * Hands every member of a report to Fields by name; a new member must be added here too.
 */
#include "services/crashreports/CrashReport.h"

#include "engine/base/Fields.h"

void CrashReport::Describe(Fields& f)
{
    MEMBERS(f, id, kind, severity, category, message, stackTrace, isFatal, timestamp, appVersion, platform, sessionId,
            userId, osVersion, deviceModel, customKeys, breadcrumbs);
}
