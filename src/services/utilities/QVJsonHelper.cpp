/*
 * Writes the failures of the header's JSON templates to the developers' log.
 */
#include "services/utilities/QVJsonHelper.h"

#include "services/logging/Debug.h"

void QVJsonHelper::PrintException(std::string_view message, std::string_view functionName)
{
    Debug::LogImportant("QVJsonHelper->{0}->>InnerException: {1}", functionName, message);
}
