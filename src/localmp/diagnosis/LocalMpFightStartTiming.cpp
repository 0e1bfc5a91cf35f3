#include "localmp/diagnosis/LocalMpFightStartTiming.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Time.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"

#include <fmt/format.h>

static std::string& Latest()
{
    static auto& latest = *new std::string;
    return latest;
}
const std::string& LocalMpFightStartTiming::Summary() { return Latest(); }

void LocalMpFightStartTiming::NoteRoundBegan()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session) return;
    const double now = Time::RealSinceStart();
    Latest() = fmt::format("tapToRound={:.1f}_startToRound={:.1f}", now - session->LastReadyTapAt,
                           now - session->LastStartMatchAt);
    DeterminismMode::NoteFromLockstep("fightStartTiming", Latest());
}
