/*
 * Measures two costs: how long a logging call holds its thread, with one thread and with eight,
 * and how long a thousand preference writes and one save take together.
 */
#include "services/logging/GameLog.h"
#include "services/logging/QVLogs.h"
#include "services/logging/QVLogsConfig.h"
#include "services/logging/sinks/ILogSink.h"
#include "services/utilities/QVPlayerPref.h"

#include <benchmark/benchmark.h>

namespace {

struct NoSink : ILogSink
{
    std::string Name() const override { return "None"; }
    void Write(const LogRecord&) override {}
    void Flush(LogDeadline) override {}
    void Dispose() override {}
};

}

/// How long a thread that logs is blocked. The log's queue overflows during the measurement, which is allowed.
static void ALogCall(benchmark::State& state)
{
    // Only thread 0 sets the log up and shuts it down. All threads wait for each other where the
    // timed loop starts and ends, so none logs too early or too late.
    if (state.thread_index() == 0) {
        QVLogsConfig config;
        config.captureEngineLogs = false;
        config.sinks = {std::make_shared<NoSink>()};
        QVLogs::Initialize(config);
    }
    for (auto _ : state) GameLog::Info("A line as the game writes them, with a number: 12345");
    if (state.thread_index() == 0) QVLogs::Shutdown();
}
BENCHMARK(ALogCall)->Threads(1)->Threads(8)->UseRealTime();

static void AThousandPreferenceWrites(benchmark::State& state)
{
    int value = 0;
    for (auto _ : state) {
        // The keys repeat after 100, so each pass writes every key ten times, with a new value
        // each time.
        for (int i = 0; i < 1000; ++i) QVPlayerPref::SetInt("key " + std::to_string(i % 100), ++value);
        QVPlayerPref::Save();
    }
}
BENCHMARK(AThousandPreferenceWrites)->Unit(benchmark::kMillisecond);
