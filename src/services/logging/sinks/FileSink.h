// Writes each record as a line of JSON to a few files in the data folder, of which the oldest is overwritten in turn.
// After a crash, they tell what has happened.
#pragma once

#include "services/logging/sinks/ILogSink.h"

#include <cstdint>
#include <cstdio>
#include <mutex>

struct FileSinkOptions
{
    std::string directoryName = "QVLogs";
    std::string fileNamePrefix = "session";
    int64_t maxBytes = 5'000'000; // limit for the size of one file
    int maxFileCount = 5;
};

class FileSink : public ILogSink
{
public:
    /// Begins a new file while there are fewer than allowed; otherwise continues the one that was written last.
    explicit FileSink(FileSinkOptions options);
    ~FileSink() override;

    std::string Name() const override { return "File"; }
    void Write(const LogRecord& record) override;
    void Flush(LogDeadline until) override;
    /// Closes the file. The next write opens it again.
    void Dispose() override;

private:
    std::string PathOf(int rollIndex) const;
    int ResolveStartRollIndex() const;
    void Open(const char* mode);
    void Close();
    void RollFile();
    void Prune() const;

    const std::string m_prefix;
    const int64_t m_maxBytes;
    const int m_maxFileCount;
    const std::string m_directoryPath;

    std::mutex m_fileLock; // guards all members below
    std::FILE* m_file = nullptr;
    int64_t m_bytesWritten = 0;
    int m_rollIndex = 0;
    bool m_hasFailed = false; // whether it was reported already that the file can't be written
};
