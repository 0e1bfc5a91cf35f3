#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/kinds/eCardTier.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "fight/presentation/WaitingFighter.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "game/Game.h"
#include "game/arena/ArenaSet.h"
#include "game/arena/BareFight.h"
#include "game/arena/Pairing.h"
#include "items/kinds/eRarity.h"
#include "roster/CharacterDetails.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(FightScene, PlaysAMatchForShowInThePicture)
{
    constexpr Rect picture{0.0f, 0.0f, 1280.0f, 720.0f};
    Screen::SetSize(1280, 720);
    Game::Start();
    Random::Start(1); // a fixed seed, with which the match isn't over too early
    Scenes::Load("Fight");
    UiPlayer::RunSeconds(30.0f);
    ASSERT_TRUE(KRN::p1ControlsScript && KRN::p2ControlsScript);
    float damage = 0.0f;
    for (int player : {1, 2}) {
        const ControlsScript& fighter = *KRN::GetControlsScript(player);
        damage += fighter.m_healthManager->m_DamageInFight;
        const Vec3 place = Camera::Main()->WorldToScreen(fighter.character->FindDeep("Hips")->Position());
        EXPECT_TRUE(picture.Contains(Vec2(place))) << player;
    }
    EXPECT_GT(damage, 50.0f);
}

TEST(FightScene, BeginsANewMatchAfterTheLast)
{
    Game::Start();
    Scenes::Load("Fight");
    UiPlayer::RunSeconds(10.0f);
    const Ref<ControlsScript> before = KRN::p1ControlsScript;
    ASSERT_TRUE(before);
    before->EndFightWithVictory(false);
    UiPlayer::RunSeconds(12.0f);
    EXPECT_FALSE(before);
    EXPECT_TRUE(KRN::p1ControlsScript);
}

TEST(FightScene, ATitleIsShownBeforeTheBellAndHeldUpByTheWinner)
{
    Game::Start();
    Pairing::isForTitle = true;
    Pairing::wanted = {{{"Titan"}, {"Falcon"}}};
    Scenes::Load("Fight");
    EXPECT_TRUE(UiPlayer::RunUntil([] { return Scenes::FindObject("TitleBelt(Clone)"); }, 12.0f));
    const SceneObject* screen = Scenes::FindObject("Widgets of Words");
    ASSERT_TRUE(screen);
    const auto& picture = screen->GetInChildren<Picture>(true)->GetTexture();
    EXPECT_EQ(picture ? picture->Name() : "", "Title");
    ASSERT_TRUE(UiPlayer::RunUntil([] { return LevelManager::_instance->m_fightStarted; }, 12.0f));
    UiPlayer::RunFrames(2);
    EXPECT_GT(Scenes::FindObject("TitleBelt(Clone)/Belt")->Position().y, 8.0f) << "nobody fights below it";
    KRN::p1ControlsScript->EndFightWithVictory(false);
    EXPECT_TRUE(UiPlayer::RunUntil([] { return Scenes::FindObject("zpl R Hand/Belt"); }, 2.0f));
    Pairing::isForTitle = false;
    Pairing::wanted = {};
}

TEST(FightScene, TheSameWrestlerOnBothSidesWearsTwoOutfits)
{
    Game::Start();
    for (const char* who : {"Titan", "Oak"}) { // only one of them has an outfit that is for sale
        Pairing::wanted = {{{who}, {who}}};
        Scenes::Load("Fight");
        ASSERT_TRUE(UiPlayer::RunUntil([] { return KRN::p1ControlsScript && KRN::p2ControlsScript; }, 5.0f));
        const auto looks = [](const ControlsScript& fighter) {
            return fighter.character->GetInChildren<MeshRenderer>(true)->mesh;
        };
        EXPECT_NE(looks(*KRN::p1ControlsScript), looks(*KRN::p2ControlsScript)) << who;
    }
    Pairing::wanted = {};
}

TEST(FightScene, PartnersCheerForTheirOwnTeamAndFearTheOther)
{
    Game::Start();
    Pairing::wanted = {{{"Titan", "Falcon"}, {"Baker", "Polar"}}};
    Scenes::Load("Fight");
    ASSERT_TRUE(UiPlayer::RunUntil([] { return Scenes::FindObject("Partner"); }, 20.0f));
    UiPlayer::RunFrames(2);
    const auto clipOf = [](float side) {
        const auto partners = Scenes::FindComponents<WaitingFighter>();
        const auto found = std::ranges::find_if(
            partners, [=](const WaitingFighter* partner) { return partner->Object().Position().x * side > 0.0f; });
        return found == partners.end() ? "" : (*found)->Object().GetInChildren<AnimatorControl>()->GetCurrentClipName();
    };
    const Ptr<MoveInfo> move = KRN::Objects().Make<MoveInfo>();
    move->m_reversalType = eReversalResult::SUCCESS;
    KRN::FireHit(nullptr, move, KRN::p2ControlsScript->myInfo.get());
    UiPlayer::RunFrames(2);
    EXPECT_EQ(clipOf(1.0f), "apron/cheers/WILDCARD");
    EXPECT_EQ(clipOf(-1.0f), "apron/fears/HIGHFLYER");
    KRN::OnDecided(1);
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return clipOf(-1.0f) == "apron/cheers/HIGHFLYER"; }, 3.0f));
    EXPECT_EQ(clipOf(1.0f), "apron/fears/WILDCARD");
    Pairing::wanted = {};
}

TEST(FightScene, PartnersMakeRoomForATeamMateAtTheRopes)
{
    Game::Start();
    Pairing::wanted = {{{"Titan", "Falcon"}, {"Baker", "Polar"}}};
    Scenes::Load("Fight");
    const auto partner = [] {
        const auto waiting = Scenes::FindComponents<WaitingFighter>();
        const auto left = std::ranges::min_element(
            waiting, {}, [](const WaitingFighter* figure) { return figure->Object().Position().x; });
        return left == waiting.end() ? 0.0f : (*left)->Object().Position().x;
    };
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return partner() < 0.0f; }, 20.0f));
    UiPlayer::RunFrames(2);
    const float alone = partner();
    const auto isAside = [&] {
        KRN::p1ControlsScript->Object().SetPosition({alone + 0.6f, 0.0f, 3.2f});
        return partner() < alone - 0.15f;
    };
    EXPECT_TRUE(UiPlayer::RunUntil(isAside, 2.0f));
    Pairing::wanted = {};
}

TEST(FightScene, PartnersOfAnySizeHoldTheTopRopeAndReachOutForABeatenTeamMate)
{
    Game::Start();
    Pairing::wanted = {{{"Baker", "Thistle"}, {"Baker", "Titan"}}};
    Scenes::Load("Fight");
    std::vector<WaitingFighter*> partners;
    ASSERT_TRUE(
        UiPlayer::RunUntil([&] { return (partners = Scenes::FindComponents<WaitingFighter>()).size() == 2; }, 20.0f));
    UiPlayer::RunFrames(30);
    constexpr float ropeHeight = 1.3f, ropePlace = 3.05f; // metres above the mat, and from the ring's middle
    // metres from the top rope to the palm that is nearest to it
    const auto toRope = [](const WaitingFighter* partner) {
        float least = 1.0f;
        for (const char* palm : {"zpl L Hand", "zpl R Hand"}) {
            const Vec3 place = partner->Object().FindDeep(palm)->Position();
            least = std::min(least, std::hypot(place.y - ropeHeight, place.z - ropePlace));
        }
        return least;
    };
    for (const WaitingFighter* partner : partners) EXPECT_LT(toRope(partner), 0.03f);

    const auto reachesOut = [](const WaitingFighter* partner) {
        constexpr float inRing = 2.95f;
        return partner->Object().FindDeep("HandL")->Position().z < inRing ||
               partner->Object().FindDeep("HandR")->Position().z < inRing;
    };
    EXPECT_TRUE(std::ranges::none_of(partners, reachesOut));
    KRN::p1ControlsScript->m_healthManager->m_CurrentHealth = 1.0f;
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return std::ranges::count_if(partners, reachesOut) == 1; }, 2.0f));
    Pairing::wanted = {};
}

TEST(FightScene, TheBigScreenBreaksOnceAndGoesOnInPieces)
{
    Game::Start();
    AudioManager::Instance().LoadAudioGroups("Characters/Audio_Generic_Character"); // as each fight does
    const ArenaManager& arena = *ArenaSet::Build().Get<ArenaManager>();
    UiPlayer::RunFrames(2);
    const auto& picture = *arena.m_mainScreen->Object().FindDeep("Picture")->Get<MeshRenderer>();
    const std::shared_ptr<Mesh> whole = picture.mesh;
    ArenaManager::OnBigScreenShatterEvent();
    const std::shared_ptr<Mesh> broken = picture.mesh;
    EXPECT_NE(broken, whole);
    EXPECT_EQ(broken->Parts().size(), picture.materials.size());
    EXPECT_TRUE(picture.Object().IsActive()) << "the arena's sign, in pieces";
    ArenaManager::OnBigScreenShatterEvent();
    EXPECT_EQ(picture.mesh, broken);
    const auto corners = [&] { return picture.mesh->Vertices().size(); };
    const size_t afterLoss = corners();
    arena.m_mainScreen->Show("You win!", {}, {});
    EXPECT_GT(corners(), afterLoss) << "words can be read, since no piece is missing";
    arena.m_mainScreen->Clear();
    EXPECT_EQ(picture.mesh, broken);
}

TEST(FightScene, TheBigScreensWordsAreBesideTheFighters)
{
    Game::Start();
    Pairing::wanted = {{{"Titan"}, {"Falcon"}}};
    Scenes::Load("Fight");
    ASSERT_TRUE(
        UiPlayer::RunUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 30.0f));
    BigScreen& screen = *Scenes::FindComponent<BigScreen>();
    const Camera& camera = *Camera::Main();
    const auto& canvas = *screen.Object().GetInChildren<WidgetScreen>(true);
    const auto& words = *canvas.Widgets().GetInChildren<Label>(true);
    const float metresPerUnit = screen.size.x / canvas.units.x;
    for (const float x : {-0.6f, -0.4f, -0.2f, 0.0f, 0.2f}) {
        KRN::GetControlsScript(1)->Object().SetPosition({x, 0.0f, 0.0f});
        KRN::GetControlsScript(2)->Object().SetPosition({x + 0.8f, 0.0f, 0.0f});
        screen.ShowFighter("Titan", ArenaManager::FaceOf(*KRN::GetControlsScript(1)->m_CharacterDetailsRef), nullptr);
        UiPlayer::RunFrames(2);
        const float half = words.PrintedSize().x * 0.5f;
        const auto seen = [&](float end) {
            const float at = -(words.Object().LocalPosition().x + end) * metresPerUnit;
            return camera.WorldToScreen(screen.Object().ToWorld({at, 0.0f, 0.0f})).x;
        };
        const float first = std::min(seen(-half), seen(half)), last = std::max(seen(-half), seen(half));
        for (const int player : {1, 2}) {
            const Vec3 head = KRN::GetControlsScript(player)->character->FindDeep("Head")->Position();
            const float at = camera.WorldToScreen(head).x;
            EXPECT_FALSE(at > first && at < last) << "player " << player << " at " << x;
        }
    }
    Pairing::wanted = {};
}

TEST(FightScene, TheBigScreensWordsStayBelowTheHealthBars)
{
    Game::Start();
    BigScreen& screen = *ArenaSet::Build().Get<ArenaManager>()->m_mainScreen;
    SceneObject& eye = SceneObject::Create("Eye");
    eye.SetTag("MainCamera");
    const Camera& camera = eye.Add<Camera>();
    const auto& words = *screen.Object().FindDeep("Words")->Get<WidgetScreen>()->Widgets().GetInChildren<Label>(true);
    const float metresPerUnit = screen.size.x / screen.Object().GetInChildren<WidgetScreen>(true)->units.x;
    int readable = 0, hidden = 0;
    for (const float below : {0.0f, 2.0f, 3.0f, 4.0f, 5.0f, 6.0f, 7.0f}) {
        eye.SetPosition(screen.Object().Position() - Vec3(0.0f, below, 11.0f));
        screen.ShowFighter("Falcon", nullptr, {});
        UiPlayer::RunFrames(3);
        if (!words.IsEnabled()) {
            ++hidden;
            continue;
        }
        ++readable;
        const float top = words.Object().LocalPosition().y + words.PrintedFontSize() * 0.4f;
        const float seen = camera.WorldToScreen(screen.Object().ToWorld({0.0f, top * metresPerUnit, 0.0f})).y;
        EXPECT_LT(seen, 0.9f * static_cast<float>(Screen::Height())) << below << " m below the screen";
    }
    EXPECT_GT(readable, 3);
    EXPECT_GT(hidden, 0) << "only a strip of the screen is seen";
}

TEST(FightScene, TheBigScreenHasNoWordsWhileTheFightRuns)
{
    Game::Start();
    Scenes::Load("Fight");
    const auto isFought = [] { return ArenaManager::IsBeingFought(); };
    std::set<std::string> before;
    const auto words = [] {
        const SceneObject* widgets = Scenes::FindObject("Widgets of Words");
        const Label* label = widgets ? widgets->GetInChildren<Label>(true) : nullptr;
        return label && label->Object().IsActive() ? label->Text() : "";
    };
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return before.insert(words()), isFought(); }, 30.0f));
    EXPECT_THAT(before, testing::IsSupersetOf({"1", "2", "3"}));
    UiPlayer::RunSeconds(1.0f); // "Fight!" has gone
    ArenaManager::OnSetBigScreenCountEvent(2);
    ArenaManager::OnSetBigScreenTextEvent("Tapped out!", {}, 0.0f, 30.0f);
    for (const auto state : {ArenaManager::BigScreenState::PLAYER2_0, ArenaManager::BigScreenState::REVERSAL1,
                             ArenaManager::BigScreenState::TANDEMTAG}) {
        ArenaManager::OnSetBigScreenEvent(state, true);
        UiPlayer::RunFrames(3);
        EXPECT_EQ(words(), "");
    }
}

TEST(FightScene, SpecialsLightUpTheArenaAndLeaveItAsItWas)
{
    Game::Start();
    ArenaManager& arena = *ArenaSet::Build().Get<ArenaManager>();
    UiPlayer::RunFrames(2);
    const HallLight::State plain = arena.WantedLight();
    const auto begin = [](eRarity rarity) { ArenaManager::OnSetSPMomentEvent(true, rarity, eCardTier::SP_SUPER); };
    const auto glows = [&] {
        return std::vector{arena.m_mainScreenGlow->IsActive(), arena.m_mainScreenGlow_6Star->IsActive(),
                           arena.m_mainScreenGlow_7Star->IsActive()};
    };
    begin(eRarity::STAR_6);
    EXPECT_FALSE(arena.WantedLight() == plain);
    EXPECT_TRUE(arena.m_SpecialMomentVFX->IsPlaying());
    EXPECT_EQ(glows(), (std::vector{true, true, false}));
    begin(eRarity::STAR_7); // the opponent, who has seven stars, has reversed the special
    EXPECT_EQ(glows(), (std::vector{false, false, true}));
    ArenaManager::OnSetBigScreenEvent(ArenaManager::BigScreenState::REVERSAL1, false);
    EXPECT_EQ(glows(), (std::vector{false, false, false}));

    begin(eRarity::STAR_5);
    ArenaManager::EndSpecialMoment();
    EXPECT_TRUE(arena.WantedLight() == plain);
    EXPECT_FALSE(arena.m_SpecialMomentVFX->IsPlaying());
    EXPECT_EQ(glows(), (std::vector{false, false, false}));

    begin(eRarity::STAR_5);
    StepsAgain::OnBeginEvent(DeterminismMode::FixedFrame);
    StepsAgain::OnEndEvent();
    EXPECT_TRUE(arena.WantedLight() == plain) << "only a wrong guess had lit it up";
}

TEST(FightScene, RopesOpenTowardsThePlaceFromWhichThePictureIsDrawn)
{
    Game::Start();
    const ArenaManager& arena = *ArenaSet::Build().Get<ArenaManager>();
    const RopeController& ropes = *arena.m_multiRopeController->m_ropeController[0];
    BareFight::AddManagers();
    KRN::MyLevelManager = Scenes::FindComponents<LevelManager>().front();
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    Vec3 drawnFrom(0.0f);
    const Connection draw = Loop::BeforeDraw().Connect([&] { eye.SetPosition(drawnFrom); });
    const auto hidden = [&](Vec3 from) {
        drawnFrom = from;
        // the fight has put the camera here; before the picture is drawn, the camera is moved to `drawnFrom`
        eye.SetPosition(Vec3(0.0f, 1.5f, 0.0f));
        UiPlayer::RunFrames(1);
        std::string sides;
        for (const auto& [name, side] : {std::pair{'L', &ropes.m_leftRope},
                                         {'R', &ropes.m_rightRope},
                                         {'F', &ropes.m_frontRope},
                                         {'B', &ropes.m_backRope}})
            if (!(*side)->m_ropes.front()->IsEnabled()) sides += name;
        return sides;
    };
    EXPECT_EQ(hidden({0.0f, 1.5f, 0.0f}), "");
    EXPECT_EQ(hidden({0.0f, 1.5f, -6.0f}), "F");
    EXPECT_EQ(hidden({6.0f, 1.5f, -6.0f}), "RF");
}
