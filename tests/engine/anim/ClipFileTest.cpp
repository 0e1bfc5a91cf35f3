/*
 * Builds a binary glTF file in memory and checks how ClipFile turns its keys into a clip with
 * evenly spaced frames. Further tests add notes with events and faces to such a clip, and refuse a
 * joint that is moved twice. The last test cuts and damages the same file byte by byte to see that
 * reading stays within its bounds. All tests start from MakeFile, so a change to its layout
 * affects their expected numbers.
 */
#include "engine/anim/ClipFile.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

/// A file with hips that sink, an arm that turns 90 degrees about z, and a shoulder that doesn't move, within half a
/// second.
std::string MakeFile()
{
    // The sine and cosine of 45 degrees, which make a quaternion that turns by 90.
    constexpr float half = 0.70710678f;
    const float data[] = {0,    0.1f, 0.5f,                                           // times in seconds
                          0,    0,    0,    1,    0, 0, 0,    1,    0, 0, half, half, // rotations of the arm
                          0,    1,    0,    0,    1, 0, 0,    0.5f, 0,                // positions of the hips
                          0.2f, 0,    0,    0.2f, 0, 0, 0.2f, 0,    0};               // positions of the arm
    // The accessors' offsets follow the array above: 3 times take 12 bytes, 3 rotations 48, and
    // both sets of positions 36 each, so they begin at 0, 12, 60 and 96 and end at 132.
    std::string json = R"({"scenes": [{"nodes": [0, 4]}], "nodes": [
        {"name": "Root", "children": [1]}, {"name": "Hips", "translation": [0, 1, 0], "children": [2]},
        {"name": "ArmL", "translation": [0.2, 0, 0]}, {"name": "Unused"}, {"name": "Body", "mesh": 0}],
        "animations": [{"channels": [
            {"sampler": 0, "target": {"node": 2, "path": "rotation"}},
            {"sampler": 1, "target": {"node": 1, "path": "translation"}},
            {"sampler": 2, "target": {"node": 2, "path": "translation"}}],
            "samplers": [{"input": 0, "output": 1}, {"input": 0, "output": 2}, {"input": 0, "output": 3}]}],
        "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "SCALAR"},
            {"bufferView": 0, "byteOffset": 12, "componentType": 5126, "count": 3, "type": "VEC4"},
            {"bufferView": 0, "byteOffset": 60, "componentType": 5126, "count": 3, "type": "VEC3"},
            {"bufferView": 0, "byteOffset": 96, "componentType": 5126, "count": 3, "type": "VEC3"}],
        "bufferViews": [{"buffer": 0, "byteOffset": 0, "byteLength": 132}]})";
    // Chunks must have a length that is a multiple of four; JSON is filled up with spaces.
    json.resize((json.size() + 3) / 4 * 4, ' ');
    auto number = [](size_t value) {
        uint32_t bits = static_cast<uint32_t>(value);
        return std::string(reinterpret_cast<const char*>(&bits), sizeof bits);
    };
    // 28 is the file's header of 12 bytes plus 8 for the head of each of the two chunks. "BIN"
    // needs its length given, or the string would end before the zero byte.
    return "glTF" + number(2) + number(28 + json.size() + sizeof data) + number(json.size()) + "JSON" + json +
           number(sizeof data) + std::string("BIN\0", 4) +
           std::string(reinterpret_cast<const char*>(data), sizeof data);
}

}

TEST(ClipFile, KeysBecomeEvenFrames)
{
    auto clip = ClipFile::ReadClip(MakeFile());
    ASSERT_TRUE(clip) << clip.Error();
    const ClipTracks& tracks = (*clip)->Tracks();
    ASSERT_EQ(tracks.joints->size(), 3u);
    EXPECT_EQ((*tracks.joints)[2], (Joint{"ArmL", 1}));
    // Half a second at 30 frames per second, with a frame at both ends: 15 + 1.
    EXPECT_EQ(tracks.frames, 16);
    EXPECT_FLOAT_EQ(tracks.length, 0.5f);
    EXPECT_FLOAT_EQ((*clip)->hipHeight, 1.0f);
    EXPECT_EQ(tracks.movers, std::vector<int>{1}) << "the arm only stands where the figure has it";
    EXPECT_NEAR(tracks.positions[9].y, 0.75f, 1e-5f); // the hips at 0.3 s, half way from 0.1 to 0.5
    // Rotations are stored for every joint: frame 9 of 3 joints, then joint 2, the arm.
    EXPECT_NEAR(ToEuler(tracks.rotations[9 * 3 + 2]).z, -45.0f, 1e-2f) << "the file's x goes the other way";
    // Compares the pointers, not the contents.
    EXPECT_EQ((*ClipFile::ReadClip(MakeFile()))->Tracks().joints, tracks.joints) << "equal joints are shared";
}

TEST(ClipFile, NotesAddEventsLoopAndHips)
{
    Clip clip(**ClipFile::ReadClip(MakeFile()));
    ASSERT_TRUE(ClipFile::ReadNotes(clip, R"({"loop": true, "hipHeight": 0.9, "faces": [[0.2, "Pain"]], "events": [
        {"time": 0.4, "function": "OnLand", "text": "heavy"}, {"time": 0.2, "function": "OnStep", "number": 2}]})"));
    EXPECT_EQ(clip.wrapMode, WrapMode::Loop);
    EXPECT_FLOAT_EQ(clip.hipHeight, 0.9f);
    // The notes list the later event first; the clip has them in order of time.
    ASSERT_EQ(clip.Events()->size(), 2u);
    int foot = 0;
    std::string text;
    EXPECT_TRUE((*clip.Events())[0].argument.To(foot) && foot == 2);
    EXPECT_TRUE((*clip.Events())[1].argument.To(text) && text == "heavy");
    EXPECT_EQ(clip.FaceAt(0.0f), "");
    EXPECT_EQ(clip.FaceAt(0.7f), "Pain");
    // An event without a time is refused, and the events that were read before stay as they are.
    EXPECT_FALSE(ClipFile::ReadNotes(clip, R"({"events": [{"function": "OnStep"}]})"));
    EXPECT_EQ(clip.Events()->size(), 2u);
}

TEST(ClipFile, MovesAJointOnlyOnce)
{
    std::string file = MakeFile();
    // Both translation channels now move node 2. Only one digit is replaced, so the lengths in the
    // file's headers stay right.
    file[file.find(R"("node": 1, "path")") + 8] = '2';
    EXPECT_EQ(ClipFile::ReadClip(file).Error(), "a joint is moved twice");
}

TEST(ClipFile, DamagedFilesNeverReachOutsideTheirBytes)
{
    const std::string file = MakeFile();
    // Each copy has exactly the file's length, so that the sanitizer notices every byte that is read beyond it.
    auto read = [](std::string_view bytes) {
        std::vector<char> exact(bytes.begin(), bytes.end());
        auto clip = ClipFile::ReadClip({exact.data(), exact.size()});
        return static_cast<bool>(clip);
    };
    for (size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(read(std::string_view(file).substr(0, length))) << length;
    for (size_t i = 0; i < file.size(); ++i)
        for (char damage : {'9', '\xff', '-'}) {
            // In the JSON, '9' and '-' can make counts and offsets too large or negative. Some
            // damaged files remain readable, so the result is ignored and only the reading
            // matters.
            std::string damaged = file;
            damaged[i] = damage;
            (void)read(damaged);
        }
}
