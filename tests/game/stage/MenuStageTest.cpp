// The wrestlers on the stage behind the menus.
#include "engine/render/models/Material.h"
#include "engine/render/models/Rope.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/presentation/ArenaManager.h"
#include "game/StartedGame.h"
#include "game/stage/MenuCharacterController.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/MenuManager.h"

#include <gmock/gmock.h>

using enum eCharacterNames;
using View = MenuManager::CameraState;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class MenuStageTest : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
        UiPlayer::RunSeconds(0.5f);
    }
    /// The names of the figures on the stage.
    static std::vector<std::string> Shown()
    {
        UiPlayer::RunSeconds(0.2f);
        std::vector<std::string> names;
        for (const auto* unit : Scenes::FindComponents<MenuCharacterController>()) names.push_back(unit->Name());
        return names;
    }
};

TEST_F(MenuStageTest, TryingAnOutfitOnLeavesTheWrestlerUnchanged)
{
    const CharacterDetails& master = *Warehouse::Current().m_CharMasterCollection.GetCharacter(Falcon, eRarity::STAR_3);
    ASSERT_FALSE(PlayerData::Current().IsCharacterOwned(Falcon, eRarity::STAR_3));
    const CharOutfit* night = nullptr;
    for (const CharOutfit& outfit : ItemTables::Current().m_CharOutfits)
        if (outfit.m_strPrefabName == "FalconNight") night = &outfit;
    ASSERT_TRUE(night);

    MenuManager::OnUnitPlayerPreviewWithOutfitEvent({Falcon, eRarity::STAR_3}, night->m_eOutFitID, View::HOME);
    EXPECT_THAT(Shown(), ElementsAre("FalconNight"));
    MenuManager::OnUnitPlayerPreviewEvent({Falcon, eRarity::STAR_3}, View::HOME);
    EXPECT_THAT(Shown(), ElementsAre("Falcon"));
    MenuManager::OnUnitOutfitPreviewEvent({Falcon, eRarity::STAR_3}, "FalconNight");
    EXPECT_THAT(Shown(), ElementsAre("FalconNight"));
    EXPECT_EQ(master.m_eAppliedOutFit, eCharOutFitIDs::None);
    CharacterDetails dressed = master;
    dressed.m_eAppliedOutFit = night->m_eOutFitID;
    EXPECT_TRUE(ArenaManager::FaceOf(dressed));
    EXPECT_NE(ArenaManager::FaceOf(dressed), ArenaManager::FaceOf(master)) << "the big screen knows it";
}

TEST_F(MenuStageTest, TheRingLooksAsUsualAfterASpecialShow)
{
    const auto ropes = [] {
        std::vector<Color> colors;
        for (const Rope* rope : Scenes::FindComponents<Rope>()) colors.push_back(rope->materials.front()->color);
        return colors;
    };
    const std::vector<Color> usual = ropes();
    ASSERT_FALSE(usual.empty());
    const auto show = std::make_shared<EpisodeData>();
    show->m_showType = eShowType::SPECIAL_1;
    GameManager::m_instance->m_currentEpisode = show;
    UIManager::GetInstance()->ReloadMenu();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(ropes(), usual);
}

TEST_F(MenuStageTest, DoublesAreToldApartAsInTheRing)
{
    MenuManager::OnUnitOpponentPreviewEvent({Oak, eRarity::STAR_3}, {}, View::FIGHT);
    MenuManager::OnUnitPlayerPreviewEvent({Oak, eRarity::STAR_1}, View::FIGHT);
    EXPECT_THAT(Shown(), UnorderedElementsAre("Oak", "OakDouble"));
    MenuManager::OnUnitPlayerPreviewEvent({}, View::FIGHT);
    EXPECT_THAT(Shown(), ElementsAre("OakDouble")) << "nobody changes as the other leaves";
    MenuManager::OnUnitPlayerPreviewEvent({Baker, eRarity::STAR_3}, View::FIGHT);
    EXPECT_THAT(Shown(), UnorderedElementsAre("Baker", "Oak"));
}

TEST_F(MenuStageTest, WrestlersStandBelowTheirNamesInEachLanguage)
{
    /// Returns the place of the player's wrestler, and checks that this wrestler and the other one look at each other.
    const auto meet = [] {
        MenuManager::OnUnitPlayerPreviewEvent({Falcon, eRarity::STAR_3}, View::FIGHT);
        MenuManager::OnUnitOpponentPreviewEvent({Titan, eRarity::STAR_3}, {}, View::FIGHT);
        MenuManager::OnStageAnimEvent("Entry");
        UiPlayer::RunSeconds(1.0f);
        float place = 0.0f;
        for (const auto* unit : Scenes::FindComponents<MenuCharacterController>()) {
            const float x = unit->Object().Position().x;
            EXPECT_LT((unit->Object().Rotation() * Vec3(0.0f, 0.0f, 1.0f)).x * x, 0.0f) << unit->Name() << " at " << x;
            if (unit->IsUnit("Falcon")) place = x;
        }
        return place;
    };
    const float left = meet();
    ASSERT_LT(left, 0.0f);
    Texts::SetLanguage("Arabic");
    EXPECT_FLOAT_EQ(meet(), -left);
    Texts::SetLanguage("English");
    EXPECT_FLOAT_EQ(meet(), left);
}

TEST_F(MenuStageTest, ANewerPreviewEndsAnOlderOne)
{
    for (eCharacterNames name : {Falcon, Comet, Oak, Baker})
        MenuManager::OnUnitPlayerPreviewEvent({name, eRarity::STAR_3}, View::FIGHT);
    MenuManager::OnUnitOpponentPreviewEvent({Titan, eRarity::STAR_3}, {}, View::FIGHT);
    EXPECT_THAT(Shown(), ElementsAre("Baker", "Titan"));
    MenuManager::OnUnitPlayerPreviewEvent({Comet, eRarity::STAR_3}, View::FIGHT);
    MenuManager::OnUnitPlayerPreviewEvent({}, View::FIGHT);
    EXPECT_THAT(Shown(), ElementsAre("Titan")) << "no wrestler should appear after the preview was sent away";
}
