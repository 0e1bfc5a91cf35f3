#include "support/servers/RemoteDataServer.h"

#include <benchmark/benchmark.h>

using Clock = std::chrono::steady_clock;

static void ARemoteVariable(benchmark::State& state)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    std::string variables;
    // Each entry ends with a comma, so the answer needs the LAST entry to be valid JSON.
    for (int i = 0; i < 1000; ++i) variables += "\"ENABLE_FEATURE_" + std::to_string(i) + "\":\"1\",";
    server.Answer(R"({"gameVariables":{)" + variables + R"("LAST":"1"}})");
    InitializeGameBalancing();
    for (auto _ : state) benchmark::DoNotOptimize(PluginsManager::GetVariableValue("ENABLE_FEATURE_500") == "1");
}
BENCHMARK(ARemoteVariable);

/// Returns a text with lines like those in the game's tables, which compression reduces to a fifth.
static std::string Table(size_t size, int version)
{
    std::string text = "[";
    // The unsigned product wraps around, which scatters the ids, and the version shifts all of
    // them, so each version gives a different text.
    for (unsigned i = 1; text.size() < size; ++i)
        text += "{\"id\":" + std::to_string(i * 2654435761u + static_cast<unsigned>(version)) + ",\"quantity\":5},\n";
    return text + "0]";
}

static void TheLongestFrameWhile10MegabytesArrive(benchmark::State& state)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    int version = 0;
    for (auto _ : state) {
        // A new version for each iteration, with new contents to match.
        std::string name = std::to_string(++version);
        server.On("/table", StandInReply{.body = server.Packed(Table(10 << 20, version))});
        server.Answer(R"({"files":[)" + server.File("Table.json", name, server.Url("/table")) + "]}");
        InitializeGameBalancing();
        double longest = 0.0;
        while (!GameBalancingPlugin::IsAllFilesDownloaded()) {
            auto start = Clock::now();
            Loop::Frame(0.001f);
            longest = std::max(longest, std::chrono::duration<double>(Clock::now() - start).count());
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Reports the longest frame instead of the whole download, so the pauses between frames
        // don't count. The result is the average of these maxima over 20 downloads.
        state.SetIterationTime(longest);
    }
}
BENCHMARK(TheLongestFrameWhile10MegabytesArrive)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
