/*
 * Checks the loaders that fill described records from files, from a server or from a text, and the
 * component that writes single members through them. The common rule is that reading works as a
 * whole or not at all: a record that doesn't fit leaves the target untouched, and the next source
 * counts where there is one. The tests therefore put values into the broken texts that would show
 * if they had been taken over. Services and loaders are found by name in places, so
 * RegisterCoreData has to run before such a lookup.
 */
#include "core/data/CoreData.h"
#include "core/data/RecordFiles.h"
#include "core/data/iCDNEngineJSON.h"
#include "core/data/iWeb.h"
#include "core/wiring/ComponentSpliter.h"
#include "engine/data/DataAsset.h"
#include "engine/data/TextAsset.h"
#include "engine/scene/SceneObject.h"
#include "support/DataFiles.h"
#include "support/Frames.h"
#include "support/servers/RemoteDataServer.h"

#include <gmock/gmock.h>

namespace {

struct Boost
{
    int id = 0;
    float strength = 1.0f;
    void Describe(Fields& f) { MEMBERS(f, id, strength); }
};
struct Boosts
{
    // The id 7 marks a list that no text has replaced; the tests look for it after a failed read.
    std::vector<Boost> m_BoostList{{7}};
    int version = 1;
    void Describe(Fields& f) { MEMBERS(f, m_BoostList, version); }
};

}

TEST(iCDNEngineJSON, ATableThatCannotBeReadLeavesThePackagedValues)
{
    DataFiles files;
    files.Deliver("Good.txt", R"({"m_BoostList":[{"id":1},{"id":2,"strength":0.5}],"unknown":[1]})");
    files.Deliver("Empty.txt", R"({"m_BoostList":[]})");
    // In the fourth text the first boost is sound and only the second has an id of the wrong type,
    // so a reader that stored as it went would already have changed the list. The number 1e99 is
    // valid JSON but doesn't fit an int.
    const char* broken[] = {
        "", "{", "null", R"({"m_BoostList":[{"id":1},{"id":"x"}],"version":5})", R"({"version":1e99})", "[]"};
    iCDNEngineJSON loader;

    Boosts packaged;
    for (const char* text : broken) {
        files.Deliver("Broken.txt", text);
        // The three ways in: into an object that exists, into a new one, and from the text itself
        // instead of a file name.
        EXPECT_FALSE(loader.GetObject("Broken.txt", packaged)) << text;
        EXPECT_FALSE(loader.GetObject<Boosts>("Broken.txt")) << text;
        EXPECT_FALSE(loader.GetObject<Boosts>(text, true)) << text;
        EXPECT_EQ(packaged.m_BoostList.at(0).id, 7) << text;
        EXPECT_EQ(packaged.version, 1) << text;
    }
    EXPECT_FALSE(loader.GetObject<Boosts>("Missing.txt"));
    // An empty list is a valid value and replaces the default entry, unlike a list that is
    // missing.
    EXPECT_TRUE(loader.GetObject<Boosts>("Empty.txt")->m_BoostList.empty());

    // Good.txt names no version, so 3 has to survive the read. The list is replaced rather than
    // extended, and the unknown member is passed over.
    packaged.version = 3;
    ASSERT_TRUE(loader.GetObject("Good.txt", packaged));
    EXPECT_EQ(packaged.version, 3);
    ASSERT_EQ(packaged.m_BoostList.size(), 2u);
    EXPECT_EQ(packaged.m_BoostList[1].strength, 0.5f);
}

namespace {

/// A packaged table that a file from the server can replace.
struct BoostCollection : DataAsset
{
    std::vector<Boost> m_BoostList{{7}};
    std::shared_ptr<TextAsset> notes = std::make_shared<TextAsset>("packaged");
    std::unique_ptr<int> cache; // makes the object impossible to copy
    void Describe(Fields& f) override
    {
        MEMBERS(f, m_BoostList, notes);
        // Named so that the description is complete, but not read or written.
        SKIPPED(f, cache);
    }
};

}

TEST(iCDNEngineJSON, ATableOfThePackageIsRefreshedInPlaceAsAWhole)
{
    DataFiles files;
    files.Deliver("Good.txt", R"({"m_BoostList":[{"id":1}]})");
    // The empty notes come before the list that doesn't fit. The reference would be gone if
    // members were changed before the whole text was known to be readable.
    files.Deliver("Misfit.txt", R"({"notes":"","m_BoostList":[{"id":2},{"id":"x"}]})");
    BoostCollection boosts;
    ASSERT_TRUE(iCDNEngineJSON().GetObject("Good.txt", boosts));
    EXPECT_FALSE(iCDNEngineJSON().GetObject("Misfit.txt", boosts));
    ASSERT_EQ(boosts.m_BoostList.size(), 1u);
    EXPECT_EQ(boosts.m_BoostList[0].id, 1);
    EXPECT_TRUE(boosts.notes);
}

TEST(iCDNEngineJSON, WhereTheServersTableIsUnfitThePackagedOneCounts)
{
    DataFiles files;
    // This table has version 2 and no list, so its boost has the default id 7; the server's has
    // version 3 and id 9. The id thus tells which of them was read.
    files.Deliver("Shared.txt", R"({"version":2})");
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    server.On("/table", StandInReply{.body = server.Packed(R"({"version":3,"m_BoostList":[{"id":9}]})")});
    server.Answer(R"({"files":[)" + server.File("Shared.txt", "v1", server.Url("/table")) + "]}");
    ASSERT_TRUE(InitializeGameBalancing());
    ASSERT_TRUE(RunFramesUntil(GameBalancingPlugin::IsAllFilesDownloaded));
    const auto read = [](int mostVersion) {
        // The condition is put to the server's table first and then to the other. A limit of 3
        // accepts the server's, 2 refuses it and accepts the other, and 1 refuses both, so nothing
        // is returned.
        return iCDNEngineJSON().GetFitObject<Boosts>("Shared.txt",
                                                     [=](const Boosts& read) { return read.version <= mostVersion; });
    };
    EXPECT_EQ(read(3)->m_BoostList[0].id, 9);
    EXPECT_EQ(read(2)->m_BoostList[0].id, 7) << "nothing stays of the refused one";
    EXPECT_FALSE(read(1));
}

TEST(iCDNEngineJSON, WhereAPacksTableCannotBeReadTheGamesOwnCounts)
{
    DataFiles game, pack;
    game.Deliver("Shared.txt", R"({"m_BoostList":[{"id":1}]})");
    // An id that is a text doesn't fit, so the reader has to go on to the game's file of the same
    // name instead of giving up.
    pack.Deliver("Shared.txt", R"({"m_BoostList":[{"id":"of a newer game"}]})");
    const auto read = iCDNEngineJSON().GetObject<Boosts>("Shared.txt");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->m_BoostList[0].id, 1);
}

TEST(iCDNEngineJSON, KeepsTheHashOfWhatItReadWhereAskedTo)
{
    iCDNEngineJSON loader;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":1})", true));
    // Without calcHash the hash stays at 0, even after a successful read.
    EXPECT_EQ(loader.hash, 0);
    loader.calcHash = true;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":1})", true));
    int first = loader.hash;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":2})", true));
    EXPECT_NE(loader.hash, first);
}

TEST(RecordFiles, EachLoaderReadsItsOwnPlace)
{
    DataFiles files;
    RegisterCoreData();
    files.Package("boosts/List.json", R"({"version":2})");
    files.Deliver("List.txt", R"({"version":3})");
    EXPECT_EQ(iCDN().GetObject<Boosts>("boosts/List.json")->version, 2);
    EXPECT_EQ(iResource().GetObject<Boosts>("boosts/List.json")->version, 2);
    EXPECT_EQ(iCDNJSON().GetObject<Boosts>("List.txt")->version, 3);
    // Only the last ending goes; the one in the folder's name belongs to the path.
    EXPECT_EQ(iResource::WithoutEnding("a.json/b.json"), "a/b");

    Boosts large;
    large.m_BoostList.resize(100);
    for (const char* name : {"iCache", "iDocument"}) {
        SyncProtocol protocol;
        protocol.typeName = name;
        ASSERT_TRUE(protocol.isValid());
        ISynchronizeProtocol& loader = *protocol.GetInstance();
        EXPECT_FALSE(loader.GetObject<Boosts>("boosts.txt"));
        for (int version : {4, 5}) {
            // For iCache the first write holds 100 boosts and the second only one. Anything left
            // over from the longer text would make the shorter one unreadable.
            large.version = version;
            ASSERT_TRUE(loader.SetObject(MemberPlace::Of(large), "boosts.txt"));
            large.m_BoostList.resize(1);
        }
        EXPECT_EQ(loader.GetObject<Boosts>("boosts.txt")->version, 5);
        EXPECT_EQ(loader.GetObject<Boosts>("boosts.txt")->m_BoostList.size(), 1u);
        // A name that leads out of the loader's own folder is refused for writing as well as for
        // reading.
        EXPECT_FALSE(loader.SetObject(MemberPlace::Of(large), "../boosts.txt"));
        EXPECT_FALSE(loader.GetObject<Boosts>("../boosts.txt"));
    }
}

namespace {

struct Profile : Described
{
    Boosts boosts;
    std::string name;
    void Describe(Fields& f) override { MEMBERS(f, boosts, name); }
};

/// A record that counts how often it is written, and can make writing fail.
struct CountingLoader : ISynchronizeProtocol
{
    // Static, because the component makes its loaders from their type name and the test never
    // holds one of them.
    static inline int writes = 0;
    static inline bool isBroken = false;
    bool GetObject(const std::string&, const MemberPlace&) override { return false; }
    bool SetObject(const MemberPlace&, const std::string&) override
    {
        ++writes;
        return !isBroken;
    }
};

}

TEST(ComponentSpliter, WritesMembersOnlyWhenTheyHaveChanged)
{
    DataFiles files;
    RegisterCoreData();
    ReferenceType<Described>::Register<Profile>("Profile");
    SyncProtocol::Register<CountingLoader>("CountingLoader");
    // Plays one start of the game: it packages the profile, sets up a new component, runs a frame
    // and returns the number of writes, setting the counter back for the next start. As each start
    // has a new component, what was written last has to be remembered outside of it.
    auto start = [&](const char* profile) {
        files.Package("profile.json", profile);
        auto& spliter = SceneObject::Create("save").Add<ComponentSpliter>();
        spliter.objectType.typeName = "Profile";
        spliter.protocol.typeName = "iCDN";
        spliter.dataPath = "profile.json";
        spliter.records.resize(2);
        spliter.records[0].memberName = "name";
        // Profile has no such member. Its record uses the counting loader too, so a count of 1
        // shows that it wrote nothing.
        spliter.records[1].memberName = "missing";
        for (ComponentSpliter::Record& record : spliter.records) {
            record.protocol.typeName = "CountingLoader";
            record.dataPath = "name.txt";
        }
        Loop::Frame(0.02f);
        return std::exchange(CountingLoader::writes, 0);
    };
    EXPECT_EQ(start(R"({"name":"Zoë","boosts":{"version":1}})"), 1);
    // Only boosts differ from the last start, and no record covers them, so nothing is written.
    EXPECT_EQ(start(R"({"name":"Zoë","boosts":{"version":2}})"), 0);
    CountingLoader::isBroken = true;
    EXPECT_EQ(start(R"({"name":"Kim"})"), 1);
    EXPECT_EQ(start(R"({"name":"Kim"})"), 1); // the last write has failed, so this start writes again
    CountingLoader::isBroken = false;
    // The failed writes were not remembered as done, so the name is written once more. Only after
    // this success does the next start find nothing to do.
    EXPECT_EQ(start(R"({"name":"Kim"})"), 1);
    EXPECT_EQ(start(R"({"name":"Kim"})"), 0);
}

TEST(iWeb, AlwaysCallsBackAndNeverTakesNonsense)
{
    StandInServer server;
    server.On("/good", StandInReply::Json(R"({"version":6})"));
    server.On("/bad", StandInReply::Json("<html>"));
    // The version fits and the list doesn't, so the record has to keep its version 1.
    server.On("/misfit", StandInReply::Json(R"({"version":2,"m_BoostList":7})"));
    server.On("/empty", StandInReply());
    // The body could be read, but the status says that the request failed, so it must not be
    // taken.
    server.On("/refused", {.status = 500, .body = R"({"version":3})"});
    Component& owner = SceneObject::Create("owner").Add<ComponentSpliter>();
    const std::pair<const char*, bool> replies[] = {{"/good", true},   {"/bad", false},  {"/misfit", false},
                                                    {"/empty", false}, {"/none", false}, {"/refused", false}};
    for (const auto& [path, isGood] : replies) {
        Boosts boosts;
        int calls = 0, successes = 0;
        owner.StartRoutine(iWeb().GetObjectAsync(
            server.Url(path), [&] { return MemberPlace::Of(boosts); },
            [&](bool isDone) {
                ++calls;
                successes += isDone;
            }));
        // The routine refers to the locals of this loop, so the loop may go on only after the
        // callback has come.
        ASSERT_TRUE(RunFramesUntil([&] { return calls > 0; })) << path;
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(successes, isGood) << path;
        EXPECT_EQ(boosts.version, isGood ? 6 : 1);
    }
}
