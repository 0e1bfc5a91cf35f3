/*
 * Copies the platform's name and the id for logs into LogEnrichmentState, which LogLineJsonWriter
 * reads for every line.
 */
#include "services/logging/enrichers/DeviceEnricher.h"

#include "services/logging/enrichers/LogEnrichmentState.h"
#include "services/platform/Device.h"

void DeviceEnricher::Register()
{
    LogEnrichmentState::Platform = Device::PlatformName();
    LogEnrichmentState::DeviceId = Device::IdForLogs();
}
