#include "localmp/session/LocalMpQaSwitches.h"

#include "engine/data/Text.h"
#include "localmp/session/LocalMpLockstepCapability.h"

LocalMpQaSwitches& LocalMpQaSwitches::Get()
{
    static LocalMpQaSwitches switches;
    return switches;
}

std::string LocalMpQaSwitches::Describe() const
{
    auto word = [](bool isOn) { return isOn ? "on" : "off"; };
    auto capital = [](bool isOn) { return isOn ? "ON" : "off"; };
    auto seconds = [](float value) { return Text::Format("{0:0.00}", value); };
    int hertz = ApplePeerKeepAliveHz;
    return Text::Format("autoReconnect={0} gapThreshold={1}s retryEvery={2}s strictResumeId={3}",
                        capital(AutoReconnectEnabled), seconds(SnapshotGapSeconds), seconds(ReconnectRetrySeconds),
                        capital(StrictResumeIdentity)) +
           Text::Format(" inputs={0} keepAlive={1} clipStart={2}", InputBurstMode ? "burst" : "seq",
                        hertz == 0 ? "off" : std::to_string(hertz) + "Hz",
                        ClipStartFromFrameZero ? "frame0" : "hostTime") +
           Text::Format(" predict={0}/{1}s pin={2}", word(JoinerStartPrediction),
                        seconds(PredictionConfirmWindowSeconds), word(JoinerCardPinning)) +
           Text::Format(" hostDelay={0}/{1}s dropSpecial={2} lockstep={3}", word(HostInputDelay),
                        seconds(HostInputDelaySeconds), word(ReleaseDroppedSpecial),
                        word(LocalMpLockstepCapability::SwitchOn()));
}
