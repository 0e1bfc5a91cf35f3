#include "engine/Engine.h"

#include "engine/anim/Animation.h"
#include "engine/base/program/Guarded.h"
#include "engine/base/program/Log.h"
#include "engine/data/ContentCheck.h"
#include "engine/data/DataSystems.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/StartFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/WebRequest.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/sound/Sound.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiSystems.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <malloc.h>
#include <memory>
#include <mutex>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

namespace {

struct Endings
{
    std::mutex lock;
    std::vector<std::function<void()>> actions;
};
Endings& GetEndings()
{
    static auto* endings = new Endings;
    return *endings;
}

}

static bool s_restarts = false;

static std::atomic<bool> s_isAskedToEnd = false; // atomic, since the system may report a request to end on any thread

static void OnRequestToEnd(int request)
{
    s_isAskedToEnd = true;
    std::signal(request, SIG_DFL);
}

/// Ends the game in an orderly way, with everything saved, when the system or a user asks the program to end. A second
/// request ends it at once.
static void HeedRequestsToEnd()
{
    for (int request : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(request, OnRequestToEnd) == SIG_IGN)
            // if the program that started the game ignores this signal, the game ignores it, too
            std::signal(request, SIG_IGN);
    static Connection& eachFrame = *new Connection;
    eachFrame = Loop::ReadInput().Connect([] {
        if (s_isAskedToEnd) Loop::Quit();
    });
}

/// Takes much memory from the system in the background, and never gives any back. Drawing takes and frees memory all
/// the time, and whenever memory comes from the system, each page is cleared first, which can take longer than drawing
/// itself. On small machines, less is taken.
static void PrepareMemory()
{
    constexpr size_t piece = 8 << 20, most = 40, page = 4096;
    const size_t machine = static_cast<size_t>(sysconf(_SC_PHYS_PAGES)) * static_cast<size_t>(sysconf(_SC_PAGESIZE));
    const size_t pieceCount = std::min(machine / 16 / piece, most);
    mallopt(M_ARENA_MAX, 1); // all threads share one pool of memory, so that each reuses what others have freed
    // Freed memory of up to this size stays with the program, which can soon use it again without asking the system.
    // The library allows no higher limit.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_TOP_PAD, 32 << 20);
    std::vector<std::shared_ptr<volatile char[]>> pieces(pieceCount);
    // all pieces are allocated before the first is freed, or they would be the same memory
    for (auto& memory : pieces) memory.reset(new (std::nothrow) char[piece]);
    for (auto& memory : pieces)
        ThreadPool::Run([memory = std::move(memory)] {
            for (size_t at = 0; memory && at < piece; at += page) memory[at] = 0;
        });
}

static void BeginAnew()
{
    std::ifstream given("/proc/self/cmdline");
    std::vector<std::string> texts;
    for (std::string text; std::getline(given, text, '\0');) texts.push_back(text);
    std::vector<char*> arguments;
    for (std::string& text : texts) arguments.push_back(text.data());
    arguments.push_back(nullptr);
    execv("/proc/self/exe", arguments.data());
    Log::Error("the game can't be started again; please start it yourself");
}

/// Starts the program again, so that the processor draws instead of the graphics chip: those of old computers lack what
/// the game needs. Mesa's drivers must be told this before the program starts.
static void BeginWithoutGraphicsChip()
{
    constexpr const char* variable = "LIBGL_ALWAYS_SOFTWARE";
    if (std::getenv(variable)) return;
    Log::Warning("the processor draws instead of the graphics chip");
    setenv(variable, "1", 1);
    BeginAnew();
}

bool Engine::Start(const EngineOptions& options)
{
    HeedRequestsToEnd();
    SetOptions(options);
    if (!Resources::AreFound() || !Storage::Claim(options.dataFolder)) return false;
    StartFiles::Begin(); // reads files in the background while the window opens
    if (!options.isHeadless) PrepareMemory();
    // Starts the engine's systems, from the window to the renderer. Each registers its types and connects to the phases
    // of the loop.
    if (!Window::Open(options)) {
        if (Window::LacksDriver()) BeginWithoutGraphicsChip();
        return false;
    }
    // keeps the program running if it writes to a closed connection, which is then an ordinary error
    std::signal(SIGPIPE, SIG_IGN);
    MainThread::Start();
    DataSystems::Start();
    Animation::Start();
    Input::Start();
    Sound::Start();
    Physics::Start();
    Renderer::Start();
    UiDrawing::Start();
    UiSystems::Start();
    return true;
}

bool Engine::StartWithoutWindow(const std::string& dataFolder)
{
    SetOptions({.isHeadless = true, .dataFolder = dataFolder});
    if (!Resources::AreFound() || !Storage::Claim(dataFolder)) return false;
    std::signal(SIGPIPE, SIG_IGN); // see above
    MainThread::Start();
    DataSystems::Start();
    return true;
}

/// "match.png" becomes "match-00030.png".
static std::string NumberedPicture(int frame)
{
    std::filesystem::path path = Engine::Options().screenshotPath;
    return path.replace_filename(path.stem().string() + Text::Format("-{0:D5}", frame) + path.extension().string());
}

/// Runs `count` frames of 1/60 s on a clock of their own, as fast as the machine can. Frames of which no picture is
/// written aren't drawn.
static int RunCounted(int count)
{
    const int every = Engine::Options().pictureEvery, first = Engine::Options().firstPicture;
    constexpr double frameSeconds = 1.0 / 60.0;
    double now = 0.0;
    Time::SetClock([&now] { return now; });
    bool isWritten = true;
    for (int frame = 1; isWritten && frame <= count && !Loop::IsQuitting(); ++frame) {
        now = frame * frameSeconds;
        const bool isPicture = every > 0 && frame >= first && frame % every == 0;
        Renderer::SetSeen(every == 0 || isPicture || frame == count);
        Loop::Frame(static_cast<float>(frameSeconds));
        // waits for background work, so that its results always arrive in the next frame, however slow the machine is
        ThreadPool::WaitUntilIdle();
        if (isPicture) isWritten = Window::SavePicture(NumberedPicture(frame));
        if (frame < count) Window::Present();
    }
    Time::SetClock([now] { return now; });
    const std::string& picture = Engine::Options().screenshotPath;
    return isWritten && (picture.empty() || Window::SavePicture(picture)) ? 0 : 1;
}

int Engine::Run()
{
    if (Options().frameCount > 0) return RunCounted(Options().frameCount);
    double last = Time::RealSinceStart(), next = last;
    while (!Loop::IsQuitting()) {
        double now = Time::RealSinceStart();
        Loop::Frame(static_cast<float>(now - last));
        Window::Present();
        last = now;
        // Sleeps until the next frame is due, in case no display sets the pace. If a sleep lasts a little too long, the
        // next one is shorter; after a late frame, the following ones don't hurry.
        double drawn = Time::RealSinceStart();
        next = std::max(next + Window::ShortestFrameSeconds(), drawn);
        if (next > drawn) std::this_thread::sleep_for(std::chrono::duration<double>(next - drawn));
    }
    return 0;
}

void Engine::AtEnd(std::function<void()> action)
{
    std::lock_guard guard(GetEndings().lock);
    GetEndings().actions.push_back(std::move(action));
}

static std::vector<std::function<void()>> TakeEndings()
{
    std::lock_guard guard(GetEndings().lock);
    return std::exchange(GetEndings().actions, {});
}

/// Runs the actions given to AtEnd, the last one first. An action may add others, which run after all that were there:
/// the log, for example, adds its own when it gets its first line.
static void RunEndings()
{
    for (auto actions = TakeEndings(); !actions.empty(); actions = TakeEndings())
        for (auto action = actions.rbegin(); action != actions.rend(); ++action)
            // if one action fails, the others still run, since they save the player's data
            Guarded(*action, [] { return "while the game ended"; });
}

void Engine::Restart()
{
    s_restarts = true;
    Loop::Quit();
}

void Engine::EndWithoutWindow()
{
    DataSystems::End();
    WebRequest::End();
    ThreadPool::End();
    MainThread::End();
    RunEndings();
    KeptFiles::End();
}

void Engine::End()
{
    Loop::Shutdown();
    StartFiles::End();
    EndWithoutWindow();
    Input::End();
    Sound::End();
    Physics::End();
    UiSystems::End();
    UiDrawing::End();
    Renderer::End();
    Window::Close();
    if (s_restarts) BeginAnew();
}
