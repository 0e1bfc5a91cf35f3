#include "services/crashreports/NativeCrashCapture.h"

#include "engine/base/program/Log.h"
#include "engine/base/program/SignalStack.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "services/platform/Device.h"

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

constexpr const char* folder = "crashes";

// The crash file, opened before any crash, so that the signal handler needs no memory.
static int s_file = -1;
static std::string s_path;
// the game's version, which is written to the crash file, since a later version may send the report
static std::string s_version;
static std::array<char, 1024> s_reason{};
static int s_logListener = 0;

static void Write(const char* text) { (void)!write(s_file, text, std::strlen(text)); }

static void OnSignal(int signal)
{
    Write(s_version.c_str());
    Write(s_reason.data());
    Write(signal == SIGABRT ? "\naborted\n" : "\nan illegal access or instruction\n");
    std::array<void*, 64> frames{};
    backtrace_symbols_fd(frames.data(), backtrace(frames.data(), static_cast<int>(frames.size())), s_file);
    // raises the signal again: after the return from this handler, it ends the program in the system's usual way
    raise(signal);
}

static void StoreReason(std::string reason)
{
    Device::HideId(reason);
    size_t length = std::min(reason.size(), s_reason.size() - 1);
    std::copy_n(reason.data(), length, s_reason.data());
    s_reason[length] = '\0';
}

[[noreturn]] static void OnTerminate()
{
    try {
        if (std::current_exception()) std::rethrow_exception(std::current_exception());
    } catch (const std::exception& failure) {
        StoreReason(std::string("nobody caught: ") + failure.what());
    } catch (...) {
        StoreReason("nobody caught an exception of no known class");
    }
    std::abort();
}

static void CatchSignal(int signal)
{
    struct sigaction current = {};
    sigaction(signal, nullptr, &current);
    if (current.sa_handler != SIG_DFL) return;
    struct sigaction ours = {};
    ours.sa_handler = OnSignal;
    ours.sa_flags = static_cast<int>(SA_RESETHAND) | SA_ONSTACK;
    sigaction(signal, &ours, nullptr);
}

void NativeCrashCapture::Install(bool withExceptions)
{
    s_version = "version " + Device::BuildVersion() + "\n";
    s_path = Storage::PathOf(std::string(folder) + "/" + Device::NewId() + ".txt");
    if (!Files::Append(s_path, "")) return; // creates the file, without waiting until it is on the disk
    s_file = open(s_path.c_str(), O_WRONLY | O_CLOEXEC);
    std::array<void*, 1> first{};
    backtrace(first.data(), 1); // called once before any crash, since the first call loads what later ones need
    // the main thread's stack for signals; never deleted
    [[maybe_unused]] static const auto& signalStack = *new SignalStack;
    for (int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT}) CatchSignal(signal);
    if (withExceptions) std::set_terminate(OnTerminate);
    s_logListener = Log::AddListener([](LogKind kind, std::string_view message, std::string_view) {
        // keeps the message of an assertion, since the program ends right after it
        if (kind == LogKind::Assert) StoreReason(std::string(message));
    });
}

std::vector<NativeCrashCapture::Crash> NativeCrashCapture::Find()
{
    std::vector<Crash> crashes;
    for (const std::string& name : Storage::List(folder)) {
        std::string path = std::string(folder) + "/" + name;
        std::string text = Storage::Read(path).ValueOr({});
        if (text.empty()) { // an empty file means that the game was ended from outside, without a crash
            Storage::Delete(path);
            continue;
        }
        struct stat file = {};
        stat(Storage::PathOf(path).c_str(), &file);
        crashes.push_back({path, DateTime::FromUnixSeconds(static_cast<double>(file.st_mtime)), text});
    }
    return crashes;
}

void NativeCrashCapture::Uninstall()
{
    if (s_file < 0) return;
    Log::RemoveListener(s_logListener);
    close(std::exchange(s_file, -1));
    Files::Delete(s_path);
}
