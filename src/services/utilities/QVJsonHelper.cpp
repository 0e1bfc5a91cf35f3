#include "services/utilities/QVJsonHelper.h"

#include "services/logs/Debug.h"

void QVJsonHelper::PrintException(std::string_view message, std::string_view functionName)
{
    Debug::LogImportant("QVJsonHelper->{0}->>InnerException: {1}", functionName, message);
}
