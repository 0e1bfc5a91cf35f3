// Writes into the log of a lockstep match what this device's player has pressed, how the link and the predictions did,
// and what else was logged meanwhile, so that a match that felt bad can be examined afterwards.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/kinds/eButton.h"
#include "localmp/diagnosis/LocalMpFightRates.h"
#include "localmp/diagnosis/LocalMpGapHistogram.h"
#include "localmp/diagnosis/LocalMpTouchDiag.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class LocalMpFightLog : public Component
{
public:
    static constexpr size_t KeepFiles = 30; // how many logs of the latest matches are kept
    static constexpr float StatsEverySeconds = 2.0f;

    /// Logs what has happened to a button. `what` is "tap", "press" or "release" when the player does this, and
    /// "applied" when the fight carries it out, some steps later.
    static void Input(std::string_view what, eButton button);

    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void Begin(const std::string& path);
    void WriteStatistics();
    void MeasureSilence();
    void WatchPlayer();

    std::string m_path; // the path of the match's log; empty between matches
    float m_nextStats = 0.0f;
    LocalMpFightRates m_rates;
    LocalMpGapHistogram m_gaps;
    std::unique_ptr<LocalMpTouchDiag> m_touches; // only exists in development builds
    int m_framesToLook = 0;
    std::vector<Connection> m_hears;
};
