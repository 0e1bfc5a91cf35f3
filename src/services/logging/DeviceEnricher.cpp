#include "services/logging/DeviceEnricher.h"

#include "services/logging/LogEnrichmentState.h"
#include "services/platform/Device.h"

void DeviceEnricher::Register()
{
    LogEnrichmentState::Platform = Device::PlatformName();
    LogEnrichmentState::DeviceId = Device::IdForLogs();
}
