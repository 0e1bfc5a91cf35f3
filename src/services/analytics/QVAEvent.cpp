#include "services/analytics/QVAEvent.h"

#include "services/remotedata/QVPluginsManager.h"

void QVAEvent::Send() const
{
    // There are 25 parameters behind the sub-event, empty or not.
    QVPluginsManager::SendAnalyticsEvent(name, subEvent + ";" + param_1 + ";" + param_2 + std::string(23, ';'));
}
