/*
 * Runs Util's helpers for files, folders, JSON values, packed texts, times and pictures, mostly on
 * real files in a temporary folder that each test makes for itself. Failure shows in the result:
 * no value, false, an empty text or the caller's default. Within a test the steps build on each
 * other, since later checks expect the files that earlier ones wrote or deleted.
 */
#include "services/utilities/Util.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/render/Texture.h"
#include "services/platform/QVEngineManager.h"
#include "services/platform/android/QVAndroidNativeManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/QVStringExtension.h"
#include "support/Frames.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Optional;
using enum Util::SearchOption;

TEST(Util, AnEmptyFileCountsAsNone)
{
    TemporaryFolder folder;
    std::string empty = folder / "empty.txt", text = folder / "deep/text.json";
    ASSERT_TRUE(Files::Write(empty, ""));
    // The file is on the disk, but with no bytes in it the checks and readers treat it as missing.
    // DeleteFile still removes it, and fails only on the second call, when it's really gone.
    EXPECT_FALSE(Util::IsFileExist(empty));
    EXPECT_FALSE(Util::ReadAllBytes(empty));
    EXPECT_FALSE(Util::ReadLines(empty));
    EXPECT_FALSE(Util::IsJsonFile(empty));
    EXPECT_EQ(QVStringExtension::GetFileNameWithoutExtension(empty), "empty");
    EXPECT_TRUE(Util::DeleteFile(empty));
    EXPECT_FALSE(Util::DeleteFile(empty));

    EXPECT_FALSE(Util::WriteFile(text, ""));
    // The folder "deep" doesn't exist yet, so WriteFile has to make it. False replaces the
    // content, true appends to it.
    EXPECT_TRUE(Util::WriteFile(text, "[1]", false, "x"));
    EXPECT_TRUE(Util::IsJsonFile(text));
    EXPECT_TRUE(Util::WriteFile(text, "\r\n2\r3", true, "x"));
    // The file now holds "[1]\r\n2\r3". Both \r\n and a single \r end a line, which gives three
    // lines without empty ones between them.
    EXPECT_THAT(*Util::ReadLines(text), ElementsAre("[1]", "2", "3"));
    // The name is the same as before, so the content decides: text after the array makes it
    // invalid.
    EXPECT_FALSE(Util::IsJsonFile(text));
}

TEST(Util, FindsCopiesAndDeletesFolders)
{
    TemporaryFolder folder;
    for (const char* name : {"a/Logs_1.txt", "a/Logs_2.txt", "a/keep.bak", "a/sub/Logs_3.txt", "a/sub/deep/x.txt"})
        ASSERT_TRUE(Files::Write(folder / name, name));
    // A question mark stands for one character and an asterisk for a run of them, so "Logs_?.t*"
    // fits Logs_1.txt. The files of a folder come before those of its subfolders.
    EXPECT_THAT(Util::SearchFilesAtPath(folder / "a", "Logs_?.t*", AllDirectories),
                ElementsAre(folder / "a/Logs_1.txt", folder / "a/Logs_2.txt", folder / "a/sub/Logs_3.txt"));
    EXPECT_EQ(Util::SearchFileAtPath(folder / "a", "*.txt", TopDirectoryOnly), folder / "a/Logs_1.txt");
    EXPECT_EQ(Util::SearchDirectoryAtPath(folder / "a", "d*p", AllDirectories), folder / "a/sub/deep");
    EXPECT_TRUE(Util::SearchFilesAtPath(folder / "none", "*", AllDirectories).empty());

    // Leaves out keep.bak by its ending and Logs_1.txt by its name, so only Logs_2.txt arrives at
    // the top. True takes the subfolders along.
    Util::CopyDirectory(folder / "a", folder / "b", true, ".bak", {"Logs_1"});
    EXPECT_THAT(Files::List(folder / "b"), ElementsAre("Logs_2.txt"));
    EXPECT_TRUE(Files::Exists(folder / "b/sub/deep/x.txt"));
    EXPECT_TRUE(Files::Exists(folder / "b/sub/Logs_3.txt"));

    EXPECT_TRUE(Util::DeleteFileRegex(folder / "a/Logs_"));
    EXPECT_THAT(Files::List(folder / "a"), ElementsAre("keep.bak"));
    // Without a second argument this deletes the files at every depth but leaves the folders
    // standing.
    Util::DeleteDirectory(folder / "a");
    EXPECT_TRUE(Util::SearchFilesAtPath(folder / "a", "*", AllDirectories).empty());
    EXPECT_TRUE(Util::IsDirectoryExist(folder / "a/sub/deep"));
    ASSERT_TRUE(Files::Write(folder / "b/z.txt", "last of all"));
    // False doesn't mean that nothing happened: the files directly in b are gone, although sub
    // still holds some. Passing false to DeleteDirectory then removes b with all that is left.
    EXPECT_FALSE(Util::DeleteFolderContent(folder / "b")) << "a folder in it isn't empty";
    EXPECT_TRUE(Files::List(folder / "b").empty());
    EXPECT_TRUE(Util::DeleteDirectory(folder / "b", false));
    EXPECT_FALSE(Util::IsDirectoryExist(folder / "b"));
    EXPECT_FALSE(Util::DeleteDirectory(folder / "b", true));
}

TEST(Util, NamesFromOutsideStayInTheirFolder)
{
    EXPECT_EQ(Util::CombinePersistancePath("a/b.txt"), QVEngineManager::GetQVPluginsDataFolderPath() + "/a/b.txt");
    QVAndroidNativeManager::Initilize();
    // A name that climbs out, an absolute path and an empty name are all refused before anything
    // is read or written.
    for (const char* name : {"../../x", "/etc/x", ""}) {
        EXPECT_EQ(Util::CombinePersistancePath(name), "") << name;
        EXPECT_FALSE(Util::WriteFileInExternal_Android(name, "text")) << name;
        EXPECT_FALSE(Util::ReadFromExternalStorage_Android(name)) << name;
        EXPECT_FALSE(Util::ReadFileFromStreamingAssets(name)) << name;
    }
    // A plain name works, so the refusals above are due to the names and not to the storage.
    EXPECT_TRUE(Util::WriteFileInExternal_Android("note.txt", "text"));
    EXPECT_THAT(Util::ReadFromExternalStorage_Android("note.txt"), Optional(std::string("text")));
}

TEST(Util, ReadsAFileOnAnotherThread)
{
    TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "text", "text"));
    std::vector<std::optional<std::string>> answers;
    // Holds a reference to answers, so the test must wait for both calls before it ends.
    auto take = [&](const std::optional<Util::Bytes>& bytes) { answers.push_back(bytes); };
    Util::ReadFile_Asynchronous(folder / "text", take);
    Util::ReadFile_Asynchronous(folder / "none", take);
    EXPECT_THAT(answers, ElementsAre(std::nullopt)) << "a missing one is answered at once";
    // The file that exists was asked for first but is answered second, since its bytes arrive only
    // while frames run.
    EXPECT_TRUE(RunFramesUntil([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers.back(), Optional(std::string("text")));
}

TEST(Util, PacksTextsAndTellsDamagedOnes)
{
    std::string packed = *Util::CompressToString("Überraschung");
    EXPECT_TRUE(packed.starts_with("eN")); // the beginning of a zlib stream with the best compression
    EXPECT_THAT(Util::DecompressToString(packed), Optional(std::string("Überraschung")));
    EXPECT_FALSE(Util::CompressToString(""));
    EXPECT_FALSE(Util::DecompressToString("no base64!"));
    EXPECT_FALSE(Util::DecompressToString("bm8gemxpYg=="));
    // The hash takes "ü" as a single question mark, so texts that differ only in such letters can
    // share a hash.
    EXPECT_EQ(Util::GenerateMD5FromString("ü"), Util::GenerateMD5FromString("?"));
}

TEST(Util, ConvertsJsonValues)
{
    Json json =
        *Json::Parse(R"({"half":2.5,"odd":3.5,"none":null,"text":"12","empty":"","yes":"TRUE","list":[1],"big":1e12})");
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. Null counts as 0, while a
    // word, a missing key or a number too big for an int, such as 1e12, gives the default 9.
    EXPECT_EQ(Util::GetIntFromJson(json, "half", 9), 2);
    EXPECT_EQ(Util::GetIntFromJson(json, "odd", 9), 4);
    EXPECT_EQ(Util::GetIntFromJson(json, "none", 9), 0);
    EXPECT_EQ(Util::GetIntFromJson(json, "text", 9), 12);
    EXPECT_EQ(Util::GetIntFromJson(json, "yes", 9), 9);
    EXPECT_EQ(Util::GetIntFromJson(json, "big", 9), 9);
    EXPECT_EQ(Util::GetIntFromJson(json, "missing", 9), 9);
    // Unlike GetIntFromJson, this doesn't round a fraction but returns the default.
    EXPECT_EQ(Util::GetLongFromJson(json, "half", 9), 9);
    EXPECT_EQ(Util::GetStringFromJson(json, "empty", "default"), "default");
    EXPECT_EQ(Util::GetStringFromJson(json, "half", ""), "2.5");
    EXPECT_TRUE(Util::GetBoolFromJson(json, "yes", false));
    // Here null gives the default, not false.
    EXPECT_TRUE(Util::GetBoolFromJson(json, "none", true));
    EXPECT_TRUE(Util::GetBoolFromJson(json, "text", true));
    EXPECT_EQ(Util::ConvertStringToDouble("1,234.5", 0), 1234.5);
    // The whole text must be a number; leading digits aren't enough.
    EXPECT_EQ(Util::ConvertStringToInt("12 apples", 3), 3);
}

TEST(Util, CountsMillisecondsSince1970)
{
    EXPECT_EQ(Util::GetMillisFromServerTime("Thu, 01 Jan 1970 00:00:01 GMT"), 1000);
    // Without the weekday the date can't be read, and the answer is 0, the same as for the start
    // of 1970.
    EXPECT_EQ(Util::GetMillisFromServerTime("01 Jan 1970 00:00:01 GMT"), 0);
    EXPECT_EQ(Util::GetMilliSeconds(Util::GetDateFromMillis(-1500.0)), -1500);
    // 86,400,000 ms are 24 * 3600 * 1000, exactly one day.
    EXPECT_EQ(Util::GetDateFromMillis("86400000").ToText(), "1970-01-02 00:00:00");
    EXPECT_EQ(Util::GetTimestamp().size(), 18u);
}

TEST(Util, ReadsPackagedTexts)
{
    EXPECT_TRUE(Util::ReadFileFromResourceFolder("texts/Shared.json")->ends_with("}"));
    EXPECT_FALSE(Util::ReadFileFromResourceFolder("texts/Klingon.json"));
}

TEST(Util, SavesPicturesByTheirName)
{
    TemporaryFolder folder;
    std::shared_ptr<Texture> texture = Texture::Create(30, 20, TextureFormat::Rgba);
    // The name picks the format: ".png" in lower case, even in the middle, gives a PNG. "IMG.PNG"
    // doesn't match and becomes a JPEG, which starts with FF D8.
    Util::SaveTextureInLocalStorage(*texture, folder / "img.png.bak");
    Util::SaveTextureInLocalStorage(*texture, folder / "IMG.PNG");
    EXPECT_TRUE(Util::ReadAllBytes(folder / "img.png.bak")->starts_with("\x89PNG"));
    EXPECT_TRUE(Util::ReadAllBytes(folder / "IMG.PNG")->starts_with("\xFF\xD8"));
    std::shared_ptr<Texture> loaded = Util::LoadTextureFromFile(folder / "img.png.bak", true, true);
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->Width(), 30);
    EXPECT_FALSE(Util::LoadTextureFromFile(folder / "none.png", true, true));
}
