// The log of one run: its settings, a hash for each fixed step, the whole state from time to time, and notes. Logs of
// two devices, or of a fight and its replay, are compared line by line. Owned by DeterminismMode.
#pragma once

#include <cstdint>
#include <fstream>
#include <span>
#include <string>
#include <string_view>
#include <utility>

class FightStateWriter;

class DeterminismRunLog
{
public:
    /// Begins the log in this file; an existing one is replaced.
    explicit DeterminismRunLog(std::string path);
    ~DeterminismRunLog();
    const std::string& Path() const { return m_path; }

    // Writes named values into the log, with underscores instead of white space.
    void WriteHeader(std::span<const std::pair<std::string, std::string>> values);
    void WriteNote(std::string_view key, std::string_view value);
    void WriteRoundBegan(int frame);
    void WriteHash(int frame, uint64_t hash, int64_t rngDraws);
    void WriteDump(int frame, const FightStateWriter& writer);
    /// Writes a step's whole state, which was turned into text earlier.
    void WriteDumpText(int frame, std::string_view text);
    /// Writes the text unchanged, as one line.
    void WriteRaw(std::string_view text);
    void WriteDisabled(int frame, std::string_view reason);
    void WriteFooter(int frame, uint64_t hash, int64_t rngDraws, int roundBeganAt);

    /// Writes waiting lines to the file if it was last written at least `seconds` ago, for runs with few lines.
    void FlushIfDue(float now, float seconds);

private:
    void Line(std::string_view text);
    void Flush();

    std::string m_path;
    std::ofstream m_file;
    bool m_hasFailed = false;
    int m_linesSinceFlush = 0;
    float m_lastFlushAt = 0.0f;
};
