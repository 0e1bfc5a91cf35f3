/*
 * Creates one session ID at its first use and keeps it until the program ends.
 */
#include "services/logging/SessionEnricher.h"

#include "services/logging/LogEnrichmentState.h"
#include "services/platform/Device.h"

const std::string& SessionEnricher::SessionId()
{
    static const std::string id = Device::NewId();
    return id;
}

void SessionEnricher::Register() { LogEnrichmentState::SessionId = SessionId(); }
