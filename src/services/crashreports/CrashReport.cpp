#include "services/crashreports/CrashReport.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

const EnumTable& NamesOf(ErrorSeverity)
{
    static const EnumTable table{{"Info", 0}, {"Warning", 1}, {"Error", 2}, {"Fatal", 3}};
    return table;
}

const EnumTable& NamesOf(ReportKind)
{
    static const EnumTable table{{"Error", 0}, {"Exception", 1}, {"EngineLogError", 2}, {"NativeCrash", 3}};
    return table;
}

void CrashReport::Describe(Fields& f)
{
    MEMBERS(f, id, kind, severity, category, message, stackTrace, isFatal, timestamp, appVersion, platform, sessionId,
            userId, osVersion, deviceModel, customKeys, breadcrumbs);
}
