/*
 * Keeps a ring of numbered files: the constructor picks one, Write appends to it, and a full file
 * makes RollFile go on to the next number and empty that one. Write, Flush and Dispose take
 * m_fileLock; Open, Close, RollFile and Prune don't, and rely on their caller holding it. The
 * constructor and destructor do without, since no other thread may use the object then.
 */
#include "services/logging/sinks/FileSink.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "services/logging/EngineLogCapture.h"
#include "services/logging/sinks/LogLineJsonWriter.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

namespace fs = std::filesystem;

static std::string TrimmedOr(std::string_view text, const char* otherwise)
{
    std::string trimmed = Text::Trim(text);
    return trimmed.empty() ? otherwise : trimmed;
}

static std::string ResolveDirectoryPath(const FileSinkOptions& options)
{
    // Falls back to "QVLogs" if the name is blank or Files::IsInside rejects it.
    std::string name = Text::Replace(TrimmedOr(options.directoryName, "QVLogs"), "\\", "/");
    return Storage::PathOf(Files::IsInside(name) ? name : "QVLogs");
}

// Limits below 1 are raised to 1, which RollFile needs, since it divides by the number of files.
FileSink::FileSink(FileSinkOptions options)
    : m_prefix(TrimmedOr(options.fileNamePrefix, "session")), m_maxBytes(std::max<int64_t>(1, options.maxBytes)),
      m_maxFileCount(std::max(1, options.maxFileCount)), m_directoryPath(ResolveDirectoryPath(options))
{
    // Has to come before Open, which takes the file's path from m_rollIndex. Mode "ab" keeps what
    // a continued file already contains.
    m_rollIndex = ResolveStartRollIndex();
    Open("ab");
}

FileSink::~FileSink() { Close(); }

std::string FileSink::PathOf(int rollIndex) const
{
    return m_directoryPath + "/" + m_prefix + "_" + std::to_string(rollIndex) + ".log";
}

/// Returns the number of the file to write to: the first one that doesn't exist yet, or else that of the file that was
/// written last.
int FileSink::ResolveStartRollIndex() const
{
    int latest = 0;
    fs::file_time_type latestTime = fs::file_time_type::min();
    for (int i = 0; i < m_maxFileCount; ++i) {
        std::error_code missing;
        fs::file_time_type time = fs::last_write_time(PathOf(i), missing);
        // If files 0 and 1 exist and five are allowed, this returns 2. Times are compared only
        // when all five exist; if two are equal, the lower number wins.
        if (missing) return i;
        if (time <= latestTime) continue;
        latest = i;
        latestTime = time;
    }
    return latest;
}

void FileSink::Open(const char* mode)
{
    std::error_code ignored; // this error is ignored, since it is noticed when the file is opened
    fs::create_directories(m_directoryPath, ignored);
    std::string path = PathOf(m_rollIndex);
    m_file = std::fopen(path.c_str(), mode);
    // Goes to the end first, because the position after opening for appending needn't be there. A
    // continued file thus counts with its present size; a failing ftell gives -1, which becomes 0.
    m_bytesWritten = m_file ? std::max(0L, (std::fseek(m_file, 0, SEEK_END), std::ftell(m_file))) : 0;
    // Only the first failure is reported, though Write tries to open the file again for each
    // record.
    if (!m_file && !std::exchange(m_hasFailed, true)) {
        EngineLogCapture::Suppression quiet;
        Log::Error("no log file: " + path + ": " + std::strerror(errno));
    }
}

void FileSink::Close()
{
    // Sets the pointer to null as it closes, so Dispose and then the destructor don't close the
    // file twice.
    if (m_file) std::fclose(std::exchange(m_file, nullptr));
}

void FileSink::Write(const LogRecord& record)
{
    // Built before the lock is taken, to hold it briefly. Line breaks within the record are
    // escaped, so this one ends it.
    std::string line = LogLineJsonWriter::WriteLine(record) + "\n";
    std::lock_guard guard(m_fileLock);
    // Opens the file again after Dispose or an earlier failure. If that fails too, the record is
    // dropped.
    if (!m_file) Open("ab");
    if (!m_file) return;
    std::fwrite(line.data(), 1, line.size(), m_file);
    // passes each line to the system at once, so that a crash doesn't lose anything that was logged before
    std::fflush(m_file);
    m_bytesWritten += static_cast<int64_t>(line.size());
    // Checked after writing, so that no record is split. A file may exceed the limit by part of
    // its last line: 4,999,900 bytes and a line of 300 make 5,000,200, and then the next file
    // begins.
    if (m_bytesWritten >= m_maxBytes) RollFile();
}

void FileSink::RollFile()
{
    Close();
    // With five files, 3 is followed by 4, and 4 by 0. Mode "wb" then empties the file, even if it
    // is the only one.
    m_rollIndex = (m_rollIndex + 1) % m_maxFileCount;
    Open("wb");
    Prune();
}

/// Deletes files with higher numbers that an earlier configuration with more files has left.
void FileSink::Prune() const
{
    std::vector<std::string> present, strangers;
    for (const std::string& name : Files::List(m_directoryPath))
        if (name.starts_with(m_prefix + "_") && name.ends_with(".log")) present.push_back(m_directoryPath + "/" + name);
    for (const std::string& path : present) {
        bool isOurs = false;
        for (int i = 0; i < m_maxFileCount; ++i) isOurs |= path == PathOf(i);
        if (!isOurs) strangers.push_back(path);
    }
    // Deletes no more than the excess, and none of the ring's own files. With five allowed and
    // files 0 to 7 present, the excess is 3 and 5, 6 and 7 go. With only 0, 1, 5, 6 and 7 present,
    // nothing is deleted yet.
    size_t most = static_cast<size_t>(m_maxFileCount);
    size_t excess = present.size() > most ? present.size() - most : 0;
    for (size_t i = 0; i < std::min(excess, strangers.size()); ++i) Files::Delete(strangers[i]);
}

void FileSink::Flush(LogDeadline until)
{
    std::lock_guard guard(m_fileLock);
    if (m_file) std::fflush(m_file);
}

void FileSink::Dispose()
{
    std::lock_guard guard(m_fileLock);
    Close();
}
