/*
 * The tests load texts, pictures, scenes and packs through AssetBundleHandler and check when they
 * arrive and what lets them go. The fixture writes a few small files into a temporary folder and
 * adds it to the resource roots, so the keys in the tests lead to those files. Loads run in the
 * background of the frame loop, so a test has to run frames or wait for completion before it reads
 * a result. A load can carry a tag, and releasing that tag drops what was loaded under it.
 */
#include "game/assets/AssetBundleHandler.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/TextAsset.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/render/Texture.h"
#include "engine/scene/Loop.h"
#include "game/GameManager.h"
#include "support/Frames.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

struct AssetsByKey : testing::Test
{
    TemporaryFolder package;

    void SetUp() override
    {
        std::string onePixel = Encoding::FromBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR4nGP4"
                                                    "DwQACfsD/fteaysAAAAASUVORK5CYII=")
                                   .value();
        ASSERT_TRUE(Files::Write(package / "21_BigScreen/Kim_STAR_3.png", onePixel));
        // The slash binds before the plus, so the ending is added to the whole path. Each file
        // holds its own name as text: "a.txt" contains "a" and is loaded by the key "a".
        for (const char* name : {"a", "b"}) ASSERT_TRUE(Files::Write(package / std::string(name) + ".txt", name));
        Resources::AddRoot(package.Path());
    }
    using Load = std::shared_ptr<AssetLoad<TextAsset>>;
    // A weak pointer watches the asset without keeping it alive, so only the tag and the load can
    // hold it.
    static bool IsInMemory(const std::weak_ptr<TextAsset>& asset) { return !asset.expired(); }
};

TEST_F(AssetsByKey, ArriveInALaterFrameAndGoWithTheirLastHandle)
{
    std::string heard;
    Load load = AssetBundleHandler::LoadAssetAsync<TextAsset>("a", "MoveInfo");
    // The error is appended, so a failed load would give more than the plain "done" expected
    // below.
    Connection completed = load->Completed.Connect([&](AssetOperation& done) { heard = "done" + done.Error(); });
    EXPECT_FALSE(load->IsDone());
    EXPECT_TRUE(RunFramesUntil([&] { return load->IsDone(); }));
    EXPECT_EQ(heard, "done");
    EXPECT_EQ(load->Result()->Text(), "a");

    std::weak_ptr<TextAsset> asset = load->Result();
    load.reset();
    EXPECT_TRUE(IsInMemory(asset)) << "the tag still holds it";
    AssetBundleHandler::ReleaseOperations("another tag");
    EXPECT_TRUE(IsInMemory(asset));
    AssetBundleHandler::ReleaseOperations("MoveInfo");
    EXPECT_FALSE(IsInMemory(asset));
    // Releasing a tag that holds nothing any more must do no harm.
    AssetBundleHandler::ReleaseOperations("MoveInfo");
}

TEST_F(AssetsByKey, AreReleasedInGroupsWhenTheMainSceneChanges)
{
    struct Case
    {
        // The two flags tell which of the loads below should still have its result after the
        // change of state.
        eGameState from, to;
        bool keepsFight, keepsMenu;
    };
    for (const Case& it :
         {Case{eGameState::MENU, eGameState::GAME, true, false}, Case{eGameState::GAME, eGameState::MENU, false, true},
          Case{eGameState::INTRO, eGameState::MENU, true, true}}) {
        Load fight = AssetBundleHandler::LoadAssetAsync<TextAsset>("a", "MoveInfo");
        Load menu = AssetBundleHandler::LoadAssetAsync<TextAsset>("b", AssetBundleHandler::MenuStoreTexture);
        fight->WaitForCompletion();
        menu->WaitForCompletion();
        // The states are set by hand, and no scene really changes.
        GameManager::m_statePrev = it.from;
        GameManager::m_state = it.to;
        AssetBundleHandler::ReleaseAddressableAsset();
        // The test still holds both handles, so a null result shows that the release empties the
        // load itself and doesn't just forget the tag.
        EXPECT_EQ(fight->Result() != nullptr, it.keepsFight);
        EXPECT_EQ(menu->Result() != nullptr, it.keepsMenu);
        AssetBundleHandler::ReleaseAllTrackOperations();
        EXPECT_EQ(fight->Result(), nullptr);
        EXPECT_EQ(menu->Result(), nullptr);
    }
}

TEST_F(AssetsByKey, MayBeMissingOrReleasedBeforeTheyCame)
{
    // One missing key doesn't spoil the others: two of three results come, and the error names the
    // third.
    Load missing = AssetBundleHandler::LoadAssetAsync<TextAsset>({"a", "nowhere", "b"});
    missing->WaitForCompletion();
    EXPECT_EQ(missing->Results().size(), 2u);
    EXPECT_THAT(missing->Error(), HasSubstr("nowhere"));

    Load released = AssetBundleHandler::LoadAssetAsync<TextAsset>("a", "tag");
    AssetBundleHandler::ReleaseOperations("tag");
    EXPECT_TRUE(released->IsDone());
    // The frame gives a late result the chance to arrive, which must not happen after the release.
    Loop::Frame(0.01f);
    EXPECT_EQ(released->Result(), nullptr);
}

TEST_F(AssetsByKey, PicturesComeAtOnceAndAreFoundByAPartOfTheirKey)
{
    // Loading needs the whole key without the file ending, while the check for existence accepts
    // its beginning. Upper and lower case and the kind of asset must still match.
    EXPECT_TRUE(AssetBundleHandler::LoadTextureSync("21_BigScreen/Kim_STAR_3"));
    EXPECT_FALSE(AssetBundleHandler::LoadTextureSync("21_BigScreen/Kim"));
    EXPECT_TRUE(AssetBundleHandler::IsAssetExistSync("Texture2D", "21_BigScreen/Kim"));
    EXPECT_FALSE(AssetBundleHandler::IsAssetExistSync("Texture2D", "21_BigScreen/kim"));
    EXPECT_FALSE(AssetBundleHandler::IsAssetExistSync("Material", "21_BigScreen/Kim"));
}

TEST(ScenesByKey, AreUnloadedByNameEvenWhileTheyLoad)
{
    for (const char* name : {"Arena", "Slow"})
        Scenes::Register(name, [](Scene& scene) -> Routine {
            SceneObject::Create("Ring");
            if (scene.Name() == "Slow") co_await NextFrame();
        });
    AssetBundleHandler::LoadSceneAsync("Arena", true);
    AssetBundleHandler::LoadSceneAsync("Slow", true);
    // Arena has nothing to wait for and stands at once, while Slow still waits for its next frame.
    EXPECT_TRUE(Scenes::Find("Arena"));
    EXPECT_FALSE(Scenes::Find("Slow"));
    AssetBundleHandler::UnloadSceneTracker();
    EXPECT_FALSE(Scenes::Find("Arena"));
    // Slow could finish loading in these frames, but the unloading has to cover it too.
    for (int i = 0; i < 5; ++i) Loop::Frame(0.01f);
    EXPECT_FALSE(Scenes::Find("Slow"));

    // With false the scene isn't tracked, so the tracker leaves it standing.
    AssetBundleHandler::LoadSceneAsync("Arena", false);
    AssetBundleHandler::UnloadSceneTracker();
    EXPECT_TRUE(Scenes::Find("Arena"));
    Scenes::Unload("Arena");
    AssetBundleHandler::UnloadScene("Arena"); // only causes a warning, since the scene is gone already
}

TEST(AssetPacks, AreAllThereOnceSomebodyHasAsked)
{
    // The size is -1 until somebody has asked for the packs, and 0 once nothing is left to load.
    EXPECT_EQ(QVAssetOnDemand::TotalDownloadSize(), -1);
    auto packs = AssetBundleHandler::IsAllAssetPacksDownloaded();
    EXPECT_FALSE(packs->IsDone());
    EXPECT_TRUE(RunFramesUntil([&] { return packs->IsDone(); }));
    EXPECT_TRUE(packs->IsAllAssetDownloaded);
    EXPECT_EQ(QVAssetOnDemand::TotalDownloadSize(), 0);
    // 52,428,800 bytes are 50 times 1,048,576, and a quarter of that is 12.50.
    EXPECT_EQ(AssetBundleHandler::FormatSize(52'428'800, 0.25f), "12.50MB/50.00MB");
    EXPECT_EQ(AssetBundleHandler::FormatSize(0, 1.0f), "0.00MB/0.00MB");
}
