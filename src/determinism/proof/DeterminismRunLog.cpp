/*
 * Formats a run's events as text lines: "#" starts settings and notes, "h" a step's hash, "d" a
 * whole state that ends with a lone dot. Line appends to the stream and flushes it at the 25th
 * line since the last flush, while FlushIfDue goes by time. The footer and the destructor flush at
 * once.
 */
#include "determinism/proof/DeterminismRunLog.h"

#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/program/Log.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr int flushEvery = 25; // after so many new lines, they are written to the file

std::string InOneLine(std::string_view text)
{
    std::string line(text);
    std::ranges::replace_if(line, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return line;
}

// Line breaks become spaces first, then underscores. A space left in a value would look like the
// start of the next key in the header line.
std::string InOneWord(std::string_view text)
{
    std::string word = InOneLine(text);
    std::ranges::replace(word, ' ', '_');
    return word;
}

}

DeterminismRunLog::DeterminismRunLog(std::string path)
    : m_path(std::move(path)), m_file(m_path, std::ios::binary | std::ios::trunc)
{}

DeterminismRunLog::~DeterminismRunLog() { Flush(); }

void DeterminismRunLog::WriteHeader(std::span<const std::pair<std::string, std::string>> values)
{
    std::string line = "# det";
    for (const auto& [key, value] : values) line += fmt::format(" {}={}", key, InOneWord(value));
    Line(line);
}

void DeterminismRunLog::WriteNote(std::string_view key, std::string_view value)
{
    Line(fmt::format("# {}={}", key, InOneWord(value)));
}

void DeterminismRunLog::WriteRoundBegan(int frame) { Line(fmt::format("# roundBeganAt={}", frame)); }

void DeterminismRunLog::WriteHash(int frame, uint64_t hash, int64_t rngDraws)
{
    Line(fmt::format("h {} {:016x} {}", frame, hash, rngDraws));
}

void DeterminismRunLog::WriteDump(int frame, const FightStateWriter& writer)
{
    std::string text;
    writer.WriteDump(text);
    WriteDumpText(frame, text);
}

void DeterminismRunLog::WriteDumpText(int frame, std::string_view text)
{
    // The text must end with its own line break, or the dot would land on its last line. The whole
    // state counts as one line toward the next flush.
    m_file << "d " << frame << '\n' << text;
    Line(".");
}

void DeterminismRunLog::WriteRaw(std::string_view text)
{
    if (!text.empty()) Line(InOneLine(text));
}

void DeterminismRunLog::WriteDisabled(int frame, std::string_view reason)
{
    Line(fmt::format("# disabled F={} reason={}", frame, InOneWord(reason)));
}

void DeterminismRunLog::WriteFooter(int frame, uint64_t hash, int64_t rngDraws, int roundBeganAt)
{
    Line(fmt::format("# end F={} hash={:016x} rng={} roundBeganAt={}", frame, hash, rngDraws, roundBeganAt));
    Flush();
}

void DeterminismRunLog::FlushIfDue(float now, float seconds)
{
    // Flushes by line count don't move m_lastFlushAt; only those made here do.
    if (m_linesSinceFlush == 0 || now - m_lastFlushAt < seconds) return;
    Flush();
    m_lastFlushAt = now;
}

void DeterminismRunLog::Line(std::string_view text)
{
    m_file << text << '\n';
    if (++m_linesSinceFlush >= flushEvery) Flush();
}

void DeterminismRunLog::Flush()
{
    m_file.flush();
    m_linesSinceFlush = 0;
    // The stream stays failed once opening or writing has failed, so the flag keeps later flushes
    // from logging the same error again.
    if (m_file || m_hasFailed) return;
    m_hasFailed = true;
    Log::Error("[DET] can't write the run log " + m_path);
}
