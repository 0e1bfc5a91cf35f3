/*
 * Fills the log file of a lockstep fight with several kinds of lines, told apart by their first
 * word: "l" for log records, "in" and "out" for presses and their refusals, "s" for statistics.
 * OnFrame drives it all: it notices when the file's path changes, starts or ends the log through
 * Begin, and then writes what has gathered. Log records come from another thread, so they wait in
 * FightSink until OnFrame fetches them.
 */
#include "localmp/diagnosis/LocalMpFightLog.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Files.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpEffectCensus.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/session/LocalMpSessionService.h"
#include "services/logging/LogRecord.h"
#include "services/logging/QVLogs.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <mutex>

namespace {

/// Receives the log lines of local matches, on the log's own thread.
class FightSink final : public ILogSink
{
public:
    std::string Name() const override { return "LocalMpFightFile"; }
    void Write(const LogRecord& record) override
    {
        // Runs on the log's thread, so it only formats and queues the line; the file is written
        // from OnFrame.
        if (!record.category.starts_with("LocalMP")) return;
        const std::string error = record.HasException() ? " | " + record.exceptionMessage : "";
        std::string line = fmt::format("l {} {} {}{}", record.utcTimestamp.ToLocal().ToText("HH:mm:ss.fff"),
                                       EnumText(record.level).front(), record.message, error);
        const std::scoped_lock lock(m_mutex);
        // The limit keeps memory bounded if no frame fetches the lines for a while. Lines beyond
        // it are only counted, and WriteWaiting reports their number after the ones that were
        // kept.
        m_lines.size() < mostWaiting ? m_lines.push_back(std::move(line)) : static_cast<void>(++m_dropped);
    }
    void WriteWaiting()
    {
        std::vector<std::string> lines;
        int dropped = 0;
        {
            // The lock covers just the swap. The slower writing happens after it, so the log's
            // thread never waits for the file.
            const std::scoped_lock lock(m_mutex);
            lines.swap(m_lines);
            dropped = std::exchange(m_dropped, 0);
        }
        for (const std::string& line : lines) DeterminismMode::WriteFightLine(line);
        if (dropped > 0) DeterminismMode::WriteFightLine(fmt::format("l dropped {} lines", dropped));
    }

private:
    static constexpr size_t mostWaiting = 20'000;
    std::mutex m_mutex;
    std::vector<std::string> m_lines;
    int m_dropped = 0;
};

const std::shared_ptr<FightSink>& Sink()
{
    // The pointer is deliberately never freed, so the sink still exists while static objects are
    // destroyed at the program's end.
    static const auto& sink = *new std::shared_ptr<FightSink>(std::make_shared<FightSink>());
    return sink;
}

/// Two marks for a fighter's special: "c" if the player has chosen one, then "f" if its move has begun.
std::string SpecialState(int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    if (!fighter) return "?";
    // A chosen special whose move hasn't begun reads "c/-", one in progress "c/f", and none at all
    // "-/-".
    return std::string(fighter->isInSpecialMode() ? "c" : "-") + (fighter->special.isInSpecialMoveFlow ? "/f" : "/-");
}

/// The end of a log file's name, which tells when the log began.
std::string_view TimeIn(std::string_view name)
{
    constexpr size_t length = std::string_view("yyyyMMdd-HHmmss.log").size();
    // The result points into the given name, so it must not outlive it. Shorter names are compared
    // whole.
    return name.size() < length ? name : name.substr(name.size() - length);
}

void DeleteOld(const std::string& folder)
{
    std::vector<std::string> names = Files::List(folder);
    std::erase_if(names, [](const std::string& name) { return !name.starts_with("determinism-lockstep-"); });
    // Times of this fixed width sort as text in order of time, so the newest names come first,
    // whatever stands between prefix and time. The loop then deletes all beyond the first
    // KeepFiles.
    std::ranges::sort(names, std::greater(), TimeIn);
    for (size_t i = LocalMpFightLog::KeepFiles; i < names.size(); ++i) Files::Delete(folder + "/" + names[i]);
}

}

void LocalMpFightLog::Describe(Fields& f)
{
    SKIPPED(f, m_path, m_nextStats, m_rates, m_gaps, m_touches, m_framesToLook, m_hears);
}

void LocalMpFightLog::Input(std::string_view what, eButton button)
{
    DeterminismMode::WriteFightLine(
        fmt::format("in R+{} {} {}", DeterminismMode::SinceRoundBegan(), what, EnumText(button)));
}

void LocalMpFightLog::OnFrame()
{
    // Comes before the check of the path, so silence of the other device is measured even when no
    // file is open.
    MeasureSilence();
    // An empty path that follows a set one also counts as a change, and this is how the log ends.
    if (const std::string path = DeterminismMode::FightFilePath(); path != m_path) Begin(path);
    if (m_path.empty()) return;
    WatchPlayer();
    Sink()->WriteWaiting();
    const auto now = static_cast<float>(Time::UnscaledNow());
    // Unscaled time keeps the interval the same when the fight runs in slow motion. After a long
    // frame one line is written, not one for each interval missed.
    if (LocalMpLockstepStream::IsRunning() && now >= m_nextStats) {
        m_nextStats = now + StatsEverySeconds;
        WriteStatistics();
    }
    // Stands last so that a flush includes the lines of this frame.
    DeterminismMode::FlushFightFileIfDue(now);
}

void LocalMpFightLog::MeasureSilence()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    // The other device owes packets only during a live fight that isn't paused. At other times its
    // silence means nothing, so the gap is ended instead of growing.
    const bool isOwedWords = session && LocalMpMatchContext::FightIsLive && !session->MatchPaused();
    isOwedWords ? m_gaps.Tick(session->Link().SecondsSincePeerPacket(), Time::UnscaledNow()) : m_gaps.End();
}

/// Logs the player's touches, and what the player sees and hears.
void LocalMpFightLog::WatchPlayer()
{
    constexpr int framesBetweenLooks = 6;
    // Begin creates m_touches only in development builds, so in others nothing is watched.
    if (!m_touches) return;
    m_touches->Tick();
    // Searching the scenes for all effects and sounds is too much work for each frame. After a
    // look the counter goes from 6 to 0, so the next look is at the sixth call.
    if (--m_framesToLook > 0) return;
    m_framesToLook = framesBetweenLooks;
    LocalMpEffectCensus::LogNewEffects();
}

void LocalMpFightLog::OnDestroyed()
{
    if (!m_path.empty()) Begin("");
}

void LocalMpFightLog::Begin(const std::string& path)
{
    m_path = path;
    m_touches.reset();
    if (path.empty()) {
        QVLogs::RemoveSink(Sink());
        m_hears.clear();
        return;
    }
    DeleteOld(std::filesystem::path(path).parent_path().string());
    QVLogs::AddSink(Sink());
    if constexpr (Engine::isDevelopmentBuild) {
        // This assignment replaces the whole list, so the connection for refused presses has to be
        // added after it.
        m_hears = LocalMpEffectCensus::Install();
        m_touches = std::make_unique<LocalMpTouchDiag>();
    }
    m_hears.push_back(SpecialEvents::OnPressLostEvent.Connect([](eButton button, eRefusal why) {
        DeterminismMode::WriteFightLine(fmt::format("out R+{} {} refused ({})", DeterminismMode::SinceRoundBegan(),
                                                    EnumText(button), EnumText(why)));
    }));
    m_rates.Measure();
}

void LocalMpFightLog::WriteStatistics()
{
    // Must come before the line is put together, which prints the rates for packets and frames.
    m_rates.Measure();
    const LocalMpLockstepRtt& rtt = LocalMpLockstepStream::Rtt();
    const LocalMpLockstepStream::Counts& stream = LocalMpLockstepStream::Counted();
    const LocalMpRollback::Counts& rollback = LocalMpRollback::Counted();
    // No blips print as "ok", and 2 of them as "fail2".
    const int blips = LocalMpLockstepStream::Hashes().Blips;
    DeterminismMode::WriteFightLine(fmt::format(
        "s R+{} ping={:.0f} max={:.0f} pkt={:.0f}/{:.0f} ahead={} rb={} depth={}/{} holds={} held={} "
        "gaps={} sync={} fps={:.0f} sp=P1:{} P2:{}",
        DeterminismMode::SinceRoundBegan(), rtt.RttLastMs, rtt.RttMaxMs, m_rates.sent, m_rates.received,
        LocalMpLockstepStream::FramesAhead(), rollback.Rollbacks, rollback.LastDepth, rollback.MaxDepth,
        LocalMpLockstepStream::FeltHolds(), stream.HeldSteps, stream.GapResends,
        blips == 0 ? "ok" : "fail" + std::to_string(blips), m_rates.frames, SpecialState(1), SpecialState(2)));
}
