/*
 * Checks files, the storage folder, shared resources and the list of files read at a start. The
 * tests work in temporary folders and go from single writes and reads up to packages laid over
 * each other. Some of them change state of the whole process, such as the claimed storage folder,
 * and the storage tests claim the earlier folder again at their end.
 */
#include "engine/data/Files.h"
#include "engine/data/ResourceHold.h"
#include "engine/data/Resources.h"
#include "engine/data/StartFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/TextAsset.h"
#include "engine/data/WarmUp.h"
#include "support/BytesRead.h"

#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

using testing::ElementsAre;

TEST(Files, AWriteReplacesTheWholeFileOrNothing)
{
    TemporaryFolder folder;
    std::string path = folder / "deep/er/save.bin";
    // The length 9 counts 4 + 1 + 4 bytes; without it the text would end at the null byte. The
    // shorter text written next must leave nothing of these bytes.
    ASSERT_TRUE(Files::Write(path, std::string_view("long\0text", 9)));
    ASSERT_TRUE(Files::Write(path, "new"));
    EXPECT_EQ(*Files::Read(path), "new");
    ASSERT_TRUE(Files::Append(path, "er"));
    EXPECT_EQ(*Files::Read(path), "newer");
    // The file has 5 bytes and the limit is 4: the read fails and doesn't return a shortened text.
    EXPECT_FALSE(Files::Read(path, 4));

    // A folder has the name of the file, so the write fails and leaves nothing behind.
    EXPECT_FALSE(Files::Write(folder / "deep/er", "x"));
    // `deep` contains the folder `er` but no file, so an empty list also proves that the failed
    // write left no temporary file.
    EXPECT_TRUE(Files::List(folder / "deep").empty());
    EXPECT_THAT(Files::List(folder / "deep/er"), ElementsAre("save.bin"));
    EXPECT_FALSE(Files::Read(folder / "deep"));
}

TEST(Files, AReaderHasTheWholeFileThoughItIsReplaced)
{
    TemporaryFolder folder;
    // The two texts differ in letter and length, so a half-written or mixed file equals neither of
    // them.
    const std::string path = folder / "table.json", texts[] = {std::string(10, 'a'), std::string(100'000, 'b')};
    ASSERT_TRUE(Files::Write(path, texts[0]));
    // The thread uses `path` and `texts` by reference. It is declared after them, so its
    // destructor stops and joins it before they go, even if an assertion leaves the test early.
    std::jthread writer([&](const std::stop_token& stop) {
        for (int i = 0; !stop.stop_requested(); ++i) EXPECT_TRUE(Files::Write(path, texts[i % 2]));
    });
    for (int i = 0; i < 20'000; ++i) {
        const Result<std::string> text = Files::Read(path);
        ASSERT_TRUE(text) << text.Error();
        ASSERT_TRUE(*text == texts[0] || *text == texts[1]) << text->size();
    }
}

TEST(Files, PathsStayInside)
{
    for (const char* inside : {"a", "a/b.txt", "a..b/..c", ""}) EXPECT_TRUE(Files::IsInside(inside)) << inside;
    // Two dots count only as a whole part of the path, which is why `a..b/..c` passes above. A
    // backslash separates parts too, and `a/..` is refused although it climbs no higher than its
    // start.
    for (const char* outside : {"/etc/passwd", "..", "a/../../b", "a/..", "..\\b"})
        EXPECT_FALSE(Files::IsInside(outside)) << outside;
    EXPECT_FALSE(Files::IsInside(std::string_view("a\0b", 3)));
}

TEST(Storage, TwoRunningGamesNeverShareAFolder)
{
    // The process already has a storage folder. It is claimed again at the end, before the
    // temporary home is deleted.
    std::string own = Storage::Folder();
    TemporaryFolder home;
    setenv("XDG_DATA_HOME", home.Path().c_str(), 1);
    ASSERT_TRUE(Storage::Claim(""));
    EXPECT_EQ(Storage::Folder(), home / "kravix");

    EXPECT_FALSE(Storage::IsBesideAnotherGame());

    // This opens the lock file without locking it. A lock of `flock` belongs to the opened file,
    // so this second handle competes with the game's own as another process would.
    int other = open((home / "kravix/running.lock").c_str(), O_RDWR);
    ASSERT_TRUE(Storage::Claim(home / "elsewhere"));
    EXPECT_EQ(std::filesystem::status(Storage::Folder()).permissions(), std::filesystem::perms::owner_all);
    // Claiming `elsewhere` has released the first folder, so the lock can be taken here. From now
    // on `kravix` counts as used by another game: claiming it by name fails, and the default
    // choice moves on to `kravix-2`.
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0) << "the first folder is free again";
    EXPECT_FALSE(Storage::Claim(home / "kravix"));
    ASSERT_TRUE(Storage::Claim(""));
    EXPECT_EQ(Storage::Folder(), home / "kravix-2");
    EXPECT_TRUE(Storage::IsBesideAnotherGame());
    close(other);
    ASSERT_TRUE(Storage::Claim(own));
}

TEST(Storage, WhatKilledRunsLeftHalfWrittenGoesAtTheNextStart)
{
    TemporaryFolder data;
    std::string own = Storage::Folder();
    // This is the name under which a write prepares its content, so the file looks like one that a
    // killed run left behind.
    ASSERT_TRUE(Files::Write(Files::TemporaryFor(data / "files/cards.json"), "{"));
    // These names only resemble those of temporary files, so they must survive the cleaning.
    for (const char* kept : {"notes.tmp", "v1-2.tmp", "4.12-7.part"}) ASSERT_TRUE(Files::Write(data / kept, "mine"));
    ASSERT_TRUE(Storage::Claim(data.Path()));
    // `running.lock` comes from the claim itself.
    EXPECT_THAT(Files::ListDeep(data.Path()), ElementsAre("4.12-7.part", "notes.tmp", "running.lock", "v1-2.tmp"));
    ASSERT_TRUE(Storage::Claim(own));
}

TEST(Resources, LaterPackagesComeFirstAndAssetsAreShared)
{
    TemporaryFolder package, update;
    ASSERT_TRUE(Files::Write(package / "notes/Beta.json", "old"));
    ASSERT_TRUE(Files::Write(package / "notes/Alpha.txt", "alpha"));
    ASSERT_TRUE(Files::Write(package / "notes/Picture.png", "no text"));
    ASSERT_TRUE(Files::Write(update / "notes/Beta.json", "new"));
    Resources::AddRoot(package.Path());
    auto old = Resources::Load<TextAsset>("notes/Beta");
    ASSERT_TRUE(old);
    EXPECT_EQ(old->Text(), "old");
    EXPECT_EQ(old->Name(), "Beta");
    EXPECT_EQ(Resources::Load<TextAsset>("notes/Beta"), old);

    const Resources::WarmFiles before = Resources::WarmUp("notes");
    Resources::AddRoot(update.Path());
    const Resources::WarmFiles after = Resources::WarmUp("notes");
    EXPECT_EQ(after.own, before.own);
    EXPECT_NE(after.all, before.all);
    auto all = Resources::LoadAll<TextAsset>("notes/");
    // Two, not three: the picture is no text, and Beta counts once though both packages have it,
    // with the text of the later one.
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0]->Text(), "alpha");
    EXPECT_EQ(all[1]->Text(), "new");
    EXPECT_FALSE(Resources::Load<TextAsset>("notes/Gamma"));
    EXPECT_FALSE(Resources::ReadFile("../" + std::filesystem::path(package.Path()).filename().string()));
    EXPECT_THAT(Resources::ListFiles("notes"), ElementsAre("notes/Alpha.txt", "notes/Beta.json", "notes/Picture.png"));
}

TEST(Resources, AreReadOnceWhileTheyAreHeld)
{
    TemporaryFolder package;
    ASSERT_TRUE(Files::Write(package / "notes/Held.txt", "first"));
    Resources::AddRoot(package.Path());
    {
        // The loaded pointers below are temporaries, so the hold alone keeps the asset. The end of
        // the inner hold must not release what the outer one still keeps.
        const Resources::Hold outer;
        {
            const Resources::Hold inner;
            EXPECT_EQ(Resources::Load<TextAsset>("notes/Held")->Text(), "first");
        }
        ASSERT_TRUE(Files::Write(package / "notes/Held.txt", "second"));
        EXPECT_EQ(Resources::Load<TextAsset>("notes/Held")->Text(), "first");
    }
    EXPECT_EQ(Resources::Load<TextAsset>("notes/Held")->Text(), "second");
}

TEST(StartFiles, WhatOneStartReadsTheNextAsksForAtOnce)
{
    // 5 << 20 is 5,242,880 bytes per file, enough to stand out in the count of bytes read.
    constexpr size_t size = 5 << 20;
    TemporaryFolder package;
    for (const char* name : {"b.json", "a.json", "c.json"})
        ASSERT_TRUE(Files::Write(package / name, std::string(size, ' ')));
    Resources::AddRoot(package.Path());
    StartFiles::Begin();
    // The list keeps the order of first reading: b, then a. The second reading of b and the
    // missing file add nothing.
    for (const char* name : {"b.json", "a.json", "b.json", "none.json"}) Resources::ReadFile(name);
    StartFiles::SaveList();
    Resources::ReadFile("c.json"); // the start is over, so this file isn't noted among those that the start reads
    StartFiles::SaveList();
    EXPECT_EQ(*Storage::Read("start-files.txt"), package / "b.json" + "\n" + package / "a.json");

    const size_t before = BytesRead();
    StartFiles::Begin();
    // The files are read ahead in the background, so the test waits until the count has risen by
    // two files, and gives up after 10,000 pauses of at least a millisecond.
    for (int i = 0; i < 10'000 && BytesRead() < before + 2 * size; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_GE(BytesRead(), before + 2 * size);
    StartFiles::End();
}
