/*
 * Makes the id when it is first asked for and keeps it, so that the log and other callers get the
 * same one.
 */
#include "services/logging/enrichers/SessionEnricher.h"

#include "services/logging/enrichers/LogEnrichmentState.h"
#include "services/platform/Device.h"

const std::string& SessionEnricher::SessionId()
{
    static const std::string id = Device::NewId();
    return id;
}

void SessionEnricher::Register() { LogEnrichmentState::SessionId = SessionId(); }
