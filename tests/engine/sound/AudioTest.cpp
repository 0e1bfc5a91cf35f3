#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <random>
#include <set>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

using namespace std::string_literals;

namespace {

std::shared_ptr<AudioClip> MakeClip(float seconds)
{
    return std::make_shared<AudioClip>(1, 1000, std::vector<int16_t>(static_cast<size_t>(seconds * 1000.0f)));
}

void Pass(float seconds)
{
    for (; seconds > 0.005f; seconds -= 0.01f) Loop::Frame(0.01f);
}

}

TEST(AudioSource, ComesToItsEndOnTimeWithoutADevice)
{
    struct Case
    {
        const char* what;
        void (*prepare)(AudioSource&);
        float endsAfter; // seconds until the sound ends; 0: it still plays after 3 seconds
    };
    for (const Case& c : {
             Case{"plain", [](AudioSource&) {}, 0.5f},
             Case{"twice as fast", [](AudioSource& source) { source.SetPitch(2.0f); }, 0.25f},
             Case{"fading out", [](AudioSource& source) { source.FadeTo(0.0f, 0.3f, true); }, 0.3f},
             Case{"paused", [](AudioSource& source) { source.SetPaused(true); }, 0.0f},
             Case{"in slow motion", [](AudioSource&) { Time::SetScale(0.1f); }, 0.5f},
             Case{"switched off", [](AudioSource& source) { source.Object().SetActive(false); }, 0.01f},
         }) {
        auto& source = SceneObject::Create(c.what).Add<AudioSource>();
        source.SetClip(MakeClip(0.5f));
        source.Play();
        c.prepare(source);
        float waited = 0.0f;
        for (; source.IsPlaying() && waited < 3.0f; waited += 0.01f) Loop::Frame(0.01f);
        EXPECT_NEAR(waited, c.endsAfter > 0.0f ? c.endsAfter : 3.0f, 0.021f) << c.what;
        Time::SetScale(1.0f);
    }
}

TEST(AudioSource, LoopsAndPlaysOneShotsOverEachOther)
{
    auto& source = SceneObject::Create("Crowd").Add<AudioSource>();
    source.SetClip(MakeClip(0.5f));
    source.SetLooping(true);
    source.Play();
    auto shout = MakeClip(0.2f);
    source.PlayOnce(shout);
    Pass(0.1f);
    source.PlayOnce(shout, 0.5f);
    EXPECT_EQ(shout.use_count(), 3);
    Pass(0.15f);
    EXPECT_EQ(shout.use_count(), 2) << "the first is over, the second isn't";
    Pass(0.5f);
    EXPECT_EQ(shout.use_count(), 1);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Seconds(), 0.25f, 0.02f);
}

TEST(AudioMixer, BlendsBetweenSnapshotsAndGoesThroughItsOutput)
{
    auto master = *AudioMixer::Parse(
        R"({"groups": ["Music"], "snapshots": {"Paused": {"Music": 0.5}, "Spoken": {"Music": 0.5}}})");
    auto music =
        *AudioMixer::Parse(R"({"groups": ["Calm", "Drums"], "snapshots": {"Idle": {"Drums": 0}, "Full": {}}})");
    music->output = {master, "Music"};
    AudioOutput drums{music, "Drums"}, calm{music, "Calm"};
    EXPECT_EQ(drums.Volume(), 1.0f);

    EXPECT_FALSE(music->BlendTo("Nothing", 1.0f));
    EXPECT_TRUE(music->BlendTo("Idle", 0.0f));
    EXPECT_EQ(drums.Volume(), 0.0f);
    EXPECT_TRUE(music->BlendTo("Full", 1.0f));
    Time::SetScale(0.0f); // pauses the fight; music still blends, since the menu of a pause has sound
    Pass(0.5f);
    EXPECT_NEAR(drums.Volume(), 0.5f, 0.02f);
    EXPECT_TRUE(music->BlendTo("Idle", 1.0f)); // turns back to the first music, from the volume reached so far
    Pass(0.5f);
    EXPECT_NEAR(drums.Volume(), 0.25f, 0.02f);
    Pass(1.0f);
    Time::SetScale(1.0f);

    EXPECT_TRUE(master->BlendTo("Paused", 0.0f));
    music->SetVolume("Calm", 0.5f);
    EXPECT_EQ(calm.Volume(), 0.25f);
    master->BlendToAll({"Paused", "Spoken"}, 0.0f);
    EXPECT_EQ(calm.Volume(), 0.125f) << "both turn it down";
}

TEST(AudioMixer, GoesNowhereThroughItself)
{
    TemporaryFolder package;
    ASSERT_TRUE(Files::Write(package / "Self.json", R"({"output": "Self/A", "groups": ["A"]})"));
    ASSERT_TRUE(Files::Write(package / "One.json", R"({"output": "Other/A", "groups": ["A"]})"));
    ASSERT_TRUE(Files::Write(package / "Other.json", R"({"output": "One/A", "groups": ["A"]})"));
    Resources::AddRoot(package.Path());
    for (const char* mixer : {"Self", "One", "Other"}) EXPECT_FALSE(Resources::Load<AudioMixer>(mixer)) << mixer;
}

namespace {

/// Runs frames until the condition holds, at the pace of the sound device: at most 10 seconds.
template <class Condition> bool Await(Condition isDone, float frameSeconds = 0.0f)
{
    const auto begin = std::chrono::steady_clock::now();
    while (!isDone() && std::chrono::steady_clock::now() - begin < std::chrono::seconds(10)) {
        Loop::Frame(frameSeconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return isDone();
}

}

TEST(SoundDevice, TakesOverWhatAlreadyPlays)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1); // a device that accepts all sound, but plays none
    auto& source = SceneObject::Create("Bell").Add<AudioSource>();
    source.SetClip(Resources::Load<AudioClip>("sounds/Punch"));
    ASSERT_TRUE(source.Clip());
    source.Play();
    Pass(0.1f);
    EXPECT_NEAR(source.Seconds(), 0.1f, 0.011f);

    SoundDevice::Open();
    const auto begin = std::chrono::steady_clock::now();
    // From here on, the device's clock counts, not that of the test.
    EXPECT_TRUE(Await([&] { return !source.IsPlaying(); }));
    EXPECT_TRUE(SoundDevice::IsOpen());
    EXPECT_GT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(300));
    source.SetClip(nullptr);
    SoundDevice::Close();
}

TEST(SoundDevice, LooksForOtherSpeakersOnceItsOwnHaveGone)
{
    const TemporaryFolder folder;
    const std::string headset = folder / "Headset";
    ASSERT_EQ(mkfifo(headset.c_str(), 0600), 0);
    const int listener = open(headset.c_str(), O_RDONLY | O_NONBLOCK);
    signal(SIGPIPE, SIG_IGN);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", headset.c_str(), 1);
    auto& source = SceneObject::Create("Music").Add<AudioSource>();
    source.SetClip(MakeClip(0.5f));
    source.SetLooping(true);
    source.Play();
    SoundDevice::Open();
    ASSERT_TRUE(Await(SoundDevice::IsOpen));
    close(listener); // unplugs the headset
    ASSERT_TRUE(Await([] { return !SoundDevice::IsOpen(); }));
    const float lostAt = source.Seconds();
    Pass(0.1f);
    EXPECT_NEAR(std::fmod(source.Seconds() - lostAt + 0.5f, 0.5f), 0.1f, 0.02f) << "it goes on in silence";
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    EXPECT_TRUE(Await(SoundDevice::IsOpen, 0.05f));
    EXPECT_TRUE(source.IsPlaying());
    source.SetClip(nullptr);
    SoundDevice::Close();
}

TEST(SoundDevice, IsFoundOnceTheMachineHasOne)
{
    setenv("SDL_AUDIODRIVER", "none", 1);
    auto& source = SceneObject::Create("Music").Add<AudioSource>();
    source.SetClip(MakeClip(0.5f));
    source.SetLooping(true);
    source.Play();
    bool isSilent = false;
    const int listener = Log::AddListener([&](LogKind, std::string_view line, std::string_view) {
        isSilent |= line.starts_with("there is no sound device");
    });
    SoundDevice::Open();
    EXPECT_TRUE(Await([&] { return isSilent; }));
    Log::RemoveListener(listener);
    EXPECT_FALSE(SoundDevice::IsOpen());
    setenv("SDL_AUDIODRIVER", "dummy", 1); // plugs in a headset
    EXPECT_TRUE(Await(SoundDevice::IsOpen, 0.05f));
    source.SetClip(nullptr);
    SoundDevice::Close();
}

/// The folders in which the system describes this program's threads. They disappear as the threads end.
static std::set<std::filesystem::path> Threads()
{
    const std::filesystem::directory_iterator all("/proc/self/task");
    return {begin(all), end(all)};
}

/// The sound device hangs: it is a pipe that nobody reads yet. The game must go on without waiting for it.
TEST(SoundDevice, KeepsNothingWaitingThatHangs)
{
    const TemporaryFolder folder;
    const std::string server = folder / "Server";
    ASSERT_EQ(mkfifo(server.c_str(), 0600), 0);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", server.c_str(), 1);
    auto& source = SceneObject::Create("Music").Add<AudioSource>();
    source.SetClip(MakeClip(0.5f));
    source.Play();
    const auto before = Threads();
    SoundDevice::Open();
    auto hanging = Threads();
    for (const auto& thread : before) hanging.erase(thread);
    Pass(0.1f);
    ThreadPool::WaitUntilIdle(); // waits for background work, as the game does at its end
    source.SetClip(nullptr);
    SoundDevice::Close();

    const int listener = open(server.c_str(), O_RDONLY);
    std::array<char, 4096> bytes{};
    // Reads from the pipe, so that the device no longer hangs. It opens too late and must be closed again at once,
    // which ends the pipe and this loop.
    while (read(listener, bytes.data(), bytes.size()) > 0) continue;
    close(listener);
    // waits until the threads that were hanging have ended, since the library can't close a device while the program
    // ends
    for (const auto& thread : hanging)
        while (std::filesystem::exists(thread)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

TEST(AudioClip, EveryShippedSoundIsReadAndStaysBelowTheLimit)
{
    auto clips = Resources::LoadAll<AudioClip>("sounds");
    EXPECT_GE(clips.size(), 14u);
    for (const auto& clip : clips) {
        int highest = 0;
        for (int16_t sample : clip->Samples()) highest = std::max(highest, std::abs(int{sample}));
        EXPECT_GT(highest, 3000) << clip->Name();
        EXPECT_LT(highest, 32767) << clip->Name() << " is clipped";
    }
}

TEST(AudioClip, WavFilesAreCheckedBeforeTheyAreBelieved)
{
    auto wav = [](std::string format, std::string data, const char* size) {
        return "RIFF\0\0\0\0WAVE"s + "LIST\x03\0\0\0abc\0"s + "fmt \x10\0\0\0"s + format + "data"s +
               std::string(size, 4) + data;
    };
    std::string stereo = "\x01\0\x02\0\x40\x1f\0\0\0\0\0\0\x04\0\x10\0"s;
    std::string eightBits = "\x01\0\x02\0\x40\x1f\0\0\0\0\0\0\x04\0\x08\0"s;
    std::string silent = "\x01\0\0\0\0\0\0\0\0\0\0\0\x04\0\x10\0"s;
    auto clip = AudioClip::DecodeWav(wav(stereo, "\x01\0\x02\0"s, "\x04\0\0\0"));
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Samples(), (std::vector<int16_t>{1, 2}));
    EXPECT_EQ(clip->SamplesPerSecond(), 8000);
    // A sound file that is incomplete, as after an interrupted download.
    clip = AudioClip::DecodeWav(wav(stereo, "\x01\0"s, "\xff\xff\xff\xff"));
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Samples().size(), 1u);
    EXPECT_FALSE(AudioClip::DecodeWav(wav(eightBits, "1234", "\x04\0\0\0")));
    EXPECT_FALSE(AudioClip::DecodeWav(wav(silent, "1234", "\x04\0\0\0")));
    EXPECT_FALSE(AudioClip::DecodeWav(wav(stereo, "", "\0\0\0\0"))) << "there is nothing to be heard";
    EXPECT_FALSE(AudioClip::DecodeWav("RIFF"));
}

TEST(AudioClip, DamagedOggFilesAreRefusedOrPlayedAsFarAsTheyGo)
{
    EXPECT_FALSE(AudioClip::DecodeOgg("OggS and nothing more"));
    const std::string good = Resources::ReadFile("sounds/Bell.ogg").value();
    ASSERT_TRUE(AudioClip::DecodeOgg(good));
    std::mt19937 random(1);
    for (int i = 0; i < 300; ++i) {
        std::string damaged = good.substr(0, i % 3 == 0 ? random() % good.size() : good.size());
        for (int byte = 0; byte < 4 && !damaged.empty(); ++byte)
            damaged[random() % std::min<size_t>(damaged.size(), 6000)] = static_cast<char>(random());
        if (auto clip = AudioClip::DecodeOgg(damaged)) EXPECT_GT(clip->LengthSeconds(), 0.0f);
    }
}
