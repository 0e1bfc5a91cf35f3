#include "ui/shared/LivingGuest.h"

#include "engine/render/Camera.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/WaitingFighter.h"
#include "game/StartedGame.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/details/PanelPopUpStats.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/squad/details/PanelPopupTags.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/Duelist.h"

#include <gmock/gmock.h>
#include <set>

/// Writes the layout "Pair": two pictures of this size, a and b, with such a guest each.
static void WritePair(TestLayouts& layouts, const std::string& guest, const std::string& size = "540x430")
{
    const std::string picture = " size='" + size + "'>" + guest + "</picture>";
    layouts.Write("Pair",
                  "<widget size='900x500'><picture name='a'" + picture + "<picture name='b'" + picture + "</widget>");
}

using Guests = GameTest;

/// The camera that draws the guest.
static const Camera& Watching(const LivingGuest& guest)
{
    const auto& picture = guest.Get<Picture>()->GetTexture();
    return **std::ranges::find(Camera::All(), picture, &Camera::target);
}

TEST_F(Guests, AreSeenWholeWhateverTheyDo)
{
    StartGame();
    TestLayouts layouts;
    layouts.Write("Visited", "<dialog size='900x500'/>");
    std::set<std::string> seen;
    for (const auto& [key, wrestler] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        if (!seen.insert(wrestler->GetCharacterIcon(false)).second) continue;
        SCOPED_TRACE(wrestler->GetNameDisplay());
        SceneObject& popup = *Templates::Make("Visited", UiRoot::Get().Object());
        LivingGuest& guest = *popup.GetInChildren<LivingGuest>(true);
        guest.Show(*wrestler);
        const Camera& camera = Watching(guest);
        for (int moment = 0; moment < 16; ++moment) {
            UiPlayer::RunSeconds(0.25f);
            for (const char* joint : {"Head", "HandL", "HandR", "FootL", "FootR"}) {
                const Vec3 place = camera.WorldToScreen(camera.Object().Parent()->FindDeep(joint)->Position());
                EXPECT_TRUE(camera.PixelRect().Contains(Vec2(place))) << joint;
            }
        }
        UiPlayer::Picture("guest_" + wrestler->GetCharacterIcon(false));
        popup.DestroyNow();
    }
    EXPECT_GE(seen.size(), 16u);
}

TEST_F(Guests, FaceTheirOpponentsWithoutLosingAFistAndDontMoveInStep)
{
    StartGame();
    TestLayouts layouts;
    WritePair(layouts, "<LivingGuest isReady='true'/>", "900x880");
    std::set<std::string> seen;
    for (const auto& [key, wrestler] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        if (!seen.insert(wrestler->GetCharacterIcon(false)).second) continue;
        SCOPED_TRACE(wrestler->GetNameDisplay());
        SceneObject& page = *Templates::Make("Pair", UiRoot::Get().Object());
        std::vector<const Camera*> cameras;
        for (const char* name : {"a", "b"}) {
            LivingGuest& guest = *page.Find(name)->Get<LivingGuest>();
            guest.Show(*wrestler);
            cameras.push_back(&Watching(guest));
        }
        constexpr int moments = 60;
        int alike = 0, cut = 0;
        for (int moment = 0; moment < moments; ++moment) {
            UiPlayer::RunSeconds(0.2f);
            std::vector<Vec3> hands;
            for (const Camera* camera : cameras) {
                const SceneObject& stage = *camera->Object().Parent();
                hands.push_back(stage.FindDeep("HandL")->Position() - stage.Position());
                for (const auto& [joint, above] : {std::pair("HandL", 0.18f), {"HandR", 0.18f}, {"Head", 0.4f}}) {
                    const Vec3 top = stage.FindDeep(joint)->Position() + Vec3(0.0f, above, 0.0f);
                    if (!camera->PixelRect().Contains(Vec2(camera->WorldToScreen(top)))) ++cut;
                }
            }
            if (glm::distance(hands[0], hands[1]) < 0.002f) ++alike;
        }
        EXPECT_EQ(cut, 0);
        EXPECT_LT(alike, moments / 10);
        page.DestroyNow();
    }
}

TEST_F(Guests, WearDifferentOutfitsWhereAWrestlerMeetsTheSameOne)
{
    StartGame();
    const SceneObject& popup =
        *Templates::Make("03_UI_Assets/Prefabs/Popup/PanelPopupRivalInfo", UiRoot::Get().Object());
    const std::vector<Duelist*> sides = popup.GetAllInChildren<Duelist>(true);
    ASSERT_EQ(sides.size(), 2u);
    const auto worn = [](const Duelist& side) {
        return Watching(LivingGuest::GuestBeside(side)).Object().Parent()->GetInChildren<WaitingFighter>(true)->looks;
    };
    const auto meet = [&](Duelist& first, eCharacterNames one, Duelist& second, eCharacterNames other) {
        for (const auto& [side, name] : {std::pair(&first, one), std::pair(&second, other)})
            side->EnableSquadInfo(*Warehouse::Current().m_CharMasterCollection.MakeCharacter(name, eRarity::STAR_1));
    };
    for (const eCharacterNames name :
         {eCharacterNames::Titan, eCharacterNames::Oak}) { // with and without a shop outfit
        meet(*sides[1], name, *sides[0], name);
        EXPECT_NE(worn(*sides[0]), worn(*sides[1]));
        const auto besideItself = worn(*sides[1]);
        meet(*sides[0], eCharacterNames::Falcon, *sides[1], name);
        EXPECT_NE(worn(*sides[1]), besideItself) << "alone, everybody wears their own outfit";
    }
}

TEST_F(Guests, StandAloneWhileTheirNeighboursChange)
{
    StartGame();
    TestLayouts layouts;
    WritePair(layouts, "<LivingGuest/>");
    const SceneObject& page = *Templates::Make("Pair", UiRoot::Get().Object());
    LivingGuest &stays = *page.Find("a")->Get<LivingGuest>(), &changes = *page.Find("b")->Get<LivingGuest>();
    const auto& all = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    stays.Show(*all.begin()->second);
    for (const auto& [key, wrestler] : all) {
        changes.Show(*wrestler);
        UiPlayer::RunFrames();
        const auto place = [](const LivingGuest& guest) { return Watching(guest).Object().Position(); };
        EXPECT_GT(glm::distance(place(stays), place(changes)), 10.0f) << wrestler->GetNameDisplay();
    }
}

TEST_F(Guests, StandAtOnceInASceneThatIsBeingBuilt)
{
    StartGame();
    TestLayouts layouts;
    WritePair(layouts, "<LivingGuest/>");
    bool isSeen = false;
    Scenes::Register("Built", [&](Scene&) -> Routine {
        LivingGuest& guest = *Templates::Make("Pair", UiRoot::Get().Object())->Find("a")->Get<LivingGuest>();
        guest.Show(*PlayerData::Current().GetTopCharacters(1).front()->m_character);
        isSeen = Watching(guest).Object().Parent()->FindDeep("Head") != nullptr;
        co_return;
    });
    Scenes::Load("Built", LoadMode::Additive);
    UiPlayer::RunFrames(3);
    EXPECT_TRUE(isSeen);
}

TEST_F(Guests, AreThoseWhomThePopupIsAbout)
{
    StartGame();
    const auto& all = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    const auto granite =
        std::ranges::find_if(all, [](const auto& each) { return each.second->GetCharacterIcon(false) == "Granite"; });
    ASSERT_NE(granite, all.end());
    const CharacterDetails& who = *granite->second;
    std::vector<std::string> seen;
    const Connection shown = LivingGuest::OnShown.Connect([&](const LivingGuest&, const CharacterDetails& wrestler) {
        seen.push_back(wrestler.GetCharacterIcon(false));
    });
    const std::function<void()> popups[] = {
        [&] { Popups::Open<PanelPopUpAbility>(who); }, [&] { Popups::Open<PanelPopupMoves>(who); },
        [&] { Popups::Open<PanelPopUpStats>(who, "Health"); }, [&] { Popups::Open<PanelPopupTags>(who); }};
    for (const auto& open : popups) {
        open();
        UiPlayer::RunSeconds(0.5f);
        while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
        UiPlayer::RunFrames(2);
    }
    EXPECT_THAT(seen, testing::AllOf(testing::SizeIs(std::size(popups)), testing::Each("Granite")));
}

TEST_F(Guests, PerformEachMoveOfTheListInFullView)
{
    StartGame();
    const auto& all = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    for (const std::string name : {"Titan", "Falcon", "Juniper"}) {
        const auto isCalled = [&](const auto& each) { return each.second->GetCharacterIcon(false) == name; };
        const auto popup = Popups::Open<PanelPopupMoves>(*std::ranges::find_if(all, isCalled)->second);
        UiPlayer::RunSeconds(0.5f);
        for (PanelPopupMovesObject* row : popup->tableMoves->Object().GetAllInChildren<PanelPopupMovesObject>()) {
            SCOPED_TRACE(name + " " + row->labelName->Text());
            row->OnButton_Move();
            const Camera& camera = Watching(LivingGuest::GuestBeside(*popup));
            float lowest = 1e3f; // height of the opponent's head above the mat
            for (int moment = 0; moment < 30; ++moment) {
                UiPlayer::RunSeconds(0.15f);
                for (const auto* face : camera.Object().Parent()->GetAllInChildren<LivingFace>()) {
                    const Vec3 head = face->Object().FindDeep("Head")->Position();
                    EXPECT_TRUE(camera.PixelRect().Contains(Vec2(camera.WorldToScreen(head))));
                    lowest = std::min(lowest, head.y);
                }
            }
            EXPECT_LT(lowest, 0.6f) << "nobody fell";
        }
        popup->ClosePopup(true);
        UiPlayer::RunFrames(2);
    }
}
