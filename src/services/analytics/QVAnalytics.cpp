/*
 * Starts a single event pipeline for the project's address, provided that WebAddress::KeepsSecrets
 * accepts it, and then records the reports of the start.
 */
#include "services/analytics/QVAnalytics.h"

#include "engine/base/Ref.h"
#include "engine/net/WebAddress.h"
#include "services/analytics/DefaultQVAEvent.h"
#include "services/analytics/pipeline/EventPipeline.h"
#include "services/utilities/ProjectManager.h"

static Ref<EventPipeline>& Pipeline()
{
    static auto& pipeline = *new Ref<EventPipeline>;
    return pipeline;
}

bool QVAnalytics::IsInitialized() { return static_cast<bool>(Pipeline()); }

void QVAnalytics::Initialize()
{
    const std::string endpoint = ProjectManager::GetInstance().GetDefaultUrlToSendQVA();
    if (IsInitialized() || !WebAddress::KeepsSecrets(endpoint)) return;
    Consent::isNeeded = true;
    Pipeline() = EventPipeline::Start({.Endpoint = endpoint});
    // Only a No holds back the reports of the start; while the player hasn't answered, they are
    // recorded too.
    if (Consent::Get() == Consent::Answer::No) return;
    DefaultQVAEvent::SendFirstLaunch();
    DefaultQVAEvent::SendGameLaunch();
    DefaultQVAEvent::SendDeviceIdChanged();
}

void QVAnalytics::Flush()
{
    if (IsInitialized()) Pipeline()->Flush();
}
