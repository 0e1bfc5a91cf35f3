#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "core/input/GamepadFamilyTracker.h"
#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "engine/base/Random.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/ForPicture.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/widgets/UiBounds.h"
#include "fight/FightTypes.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/ai/ComputerVerdicts.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/MoveFrames.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGamePauseNew.h"
#include "fight/hud/PanelGamePauseNoteObject.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/buttons/ControlRow.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/hud/buttons/KeyCap.h"
#include "fight/hud/buttons/KeyRow.h"
#include "fight/hud/notices/FightTips.h"
#include "fight/hud/notices/PanelGameCinematic.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/hud/notices/PanelGameNotificationAbilities.h"
#include "fight/hud/notices/PanelGameNotificationBanner.h"
#include "fight/hud/quicktime/PanelGameQTECircle.h"
#include "fight/hud/quicktime/PanelGameQTEDamageBar.h"
#include "fight/hud/quicktime/PanelGameQTEMatch.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/hud/quicktime/PanelGameQTETap.h"
#include "fight/input/ControlsGuide.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "support/AbilityFight.h"
#include "support/UiPlayer.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <gmock/gmock.h>

template <class Panel> static Panel& Open(const char* name)
{
    RegisterFightTypes();
    Panel& panel = *Templates::Make<Panel>(std::string("03_UI_Assets/Prefabs/Game/") + name, UiRoot::Get().Object());
    panel.Initialize(true);
    return panel;
}

TEST(FightScreens, WhatWasLostStaysToBeSeenForAMoment)
{
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    const PanelGamePlayerObject& side = *panel.playerObj;
    PanelGamePlayer::OnHealthInitEvent(true, "Titan", 1.0f);
    EXPECT_EQ(side.labelName->Text(), "TITAN");
    panel.playerObj->DamagePlayer(0.6f);
    UiPlayer::RunSeconds(0.25f);
    UiPlayer::Picture("HealthLost");
    EXPECT_FLOAT_EQ(side.barHealth->Value(), 0.6f);
    EXPECT_FLOAT_EQ(side.barHealthDamage->Value(), 1.0f);
    UiPlayer::RunSeconds(0.85f);
    EXPECT_FLOAT_EQ(side.barHealthDamage->Value(), 0.6f);
    UiPlayer::Picture("HealthLostClosed");

    panel.playerObj->DamagePlayer(0.25f);
    for (int frame = 0; frame < 66; ++frame) {
        panel.playerObj->DamagePlayer(0.25f + 0.0001f * static_cast<float>(frame));
        UiPlayer::RunSeconds(1.0f / 60.0f);
    }
    EXPECT_NEAR(side.barHealthDamage->Value(), 0.257f, 0.001f)
        << "the bar of lost health should close, although the fighter heals all the time";
}

TEST(FightScreens, SayHowMuchOfLentHealthIsLeftWhileThereIsSome)
{
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    PanelGamePlayerObject& side = *panel.playerObj;
    side.InitAbilityHealthBar(200.0f);
    EXPECT_EQ(side.labelAbilityHealth->Text(), "+200 health");
    side.DamagePlayerAbilityHealthBar(0.05f);
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(side.labelAbilityHealth->Text(), "+10 health");
    side.InitAbilityHealthBar(100.0f);
    for (int frame = 1; frame <= 240; ++frame) {
        side.DamagePlayerAbilityHealthBar(1.0f - 0.002f * static_cast<float>(frame));
        UiPlayer::RunFrames();
    }
    EXPECT_LT(std::stoi(side.labelAbilityHealth->Text()), 70)
        << "the number should follow the lent health, although the fighter bleeds all the time";
    side.DamagePlayerAbilityHealthBar(0.0f);
    UiPlayer::RunSeconds(1.5f);
    EXPECT_FALSE(side.labelAbilityHealth->Object().IsActive());
}

TEST(FightScreens, FitTheWindowWhateverShapeItHadAtTheBell)
{
    const auto places = [](int widthAtTheBell) {
        Screen::SetSize(widthAtTheBell, 720);
        auto& health = Open<PanelGamePlayer>("PanelGamePlayer");
        auto& specials = Open<PanelGameSpecial>("PanelGameSpecial");
        auto& notices = Open<PanelGameNotification>("PanelGameNotification");
        for (PanelBase* panel : std::initializer_list<PanelBase*>{&health, &specials, &notices}) panel->Enable(true);
        UiPlayer::RunFrames(2);
        Screen::SetSize(960, 720);
        UiPlayer::RunFrames(2);
        std::vector<float> found;
        for (const SceneObject* part : {&health.playerObj->Object(), &health.opponentObj->Object(),
                                        specials.objPlayer.Get(), notices.objLeft.Get(), notices.objRight.Get()})
            found.push_back(std::round(UiRoot::WorldToScreen(part->Position()).x));
        for (PanelBase* panel : std::initializer_list<PanelBase*>{&health, &specials, &notices})
            panel->Object().DestroyNow();
        return found;
    };
    EXPECT_EQ(places(1920), places(960));
    Screen::SetSize(1280, 720);
}

TEST(FightScreens, TellTheNameOfASuperOnce)
{
    auto& panel = Open<PanelGameNotification>("PanelGameNotification");
    panel.Enable(true);
    const std::string name = "Drill";
    const auto tell = [&] { NoticeEvents::OnUpdateMoveEvent(1, name, 3.0f); };
    tell();
    ArenaEvents::OnSuperEvent(1, name);
    tell();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(panel.objSuper->label->Text(), name);
    for (const auto& side : {panel.objMovePlayer, panel.objMoveOpponent}) EXPECT_NE(side->label->Text(), name);
    NoticeEvents::OnUpdateMoveEvent(1, "Side Slam", 3.0f);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(panel.objMovePlayer->label->Text(), "Side Slam");
    panel.Object().DestroyNow();
}

TEST(FightScreens, ShowDamageBesideBothFaces)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameNotification>("PanelGameNotification");
    panel.Enable(true);
    SceneObject &upper = *fight.Fighter(1).character, &lower = *fight.Fighter(2).character;
    const Vec3 apart = upper.Position();
    for (const float above : {0.0f, 0.2f, 0.35f}) { // metres from one head to the other, as if one lay on the other
        NoticeEvents::OnUpdateDamageEvent(2, -53, NoticeEvents::HitMark::Critical, false);
        const ForPicture closer(PictureStage::LOOSE_PARTS, [&] { // where the fight doesn't know them to be
            upper.SetPosition(upper.Position() + lower.FindDeep("Head")->Position() -
                              upper.FindDeep("Head")->Position() + Vec3(0.0f, above, 0.0f));
        });
        ForPicture::Change();
        const auto labels = panel.objDamageOpponent->GetAllInChildren<Label>();
        const Label& number = **std::ranges::max_element(labels, {}, &Label::Alpha);
        const Vec2 half = number.PrintedSize() * 0.5f, place(number.Object().Position());
        for (const SceneObject* fighter : {&upper, &lower}) {
            const Vec3 face = fighter->FindDeep("Head")->ToWorld(Vec3(0.0f, 0.08f, 0.0f));
            const Vec2 seen(UiRoot::ScreenToWorld(Vec2(Camera::Main()->WorldToScreen(face))));
            EXPECT_TRUE(std::abs(seen.x - place.x) > half.x || std::abs(seen.y - place.y) > half.y)
                << "the upper head is " << above << " m above the other one";
        }
        ForPicture::PutBack();
        upper.SetPosition(apart);
        UiPlayer::RunSeconds(1.0f);
    }
    panel.Object().DestroyNow();
}

TEST(FightScreens, ShowDamageAboveWhoLiesBelowTheOpponent)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameNotification>("PanelGameNotification");
    panel.Enable(true);
    SceneObject& lying = *fight.Fighter(2).character;
    const Vec3 head = lying.FindDeep("Head")->Position();
    lying.SetPosition(lying.Position() + Vec3(0.0f, 0.2f - head.y, 0.0f));
    NoticeEvents::OnUpdateDamageEvent(2, -53, NoticeEvents::HitMark::None, false);
    const auto labels = panel.objDamageOpponent->GetAllInChildren<Label>();
    const Label& number = **std::ranges::max_element(labels, {}, &Label::Alpha);
    const Vec2 aboveBoth(UiRoot::ScreenToWorld(Vec2(Camera::Main()->WorldToScreen({head.x, 0.8f, head.z}))));
    EXPECT_GT(number.Object().Position().y, aboveBoth.y);
    panel.Object().DestroyNow();
}

TEST(FightScreens, PromiseAWinOnlyWhereThePinNeedsNoPress)
{
    RealFight fight;
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    ControlsScript& opponent = fight.Fighter(2);
    const auto told = [&] {
        fight.RunFrames(2);
        const Label& danger = *panel.opponentObj->labelDanger;
        return danger.Object().IsActive() ? danger.Text() : "";
    };
    EXPECT_EQ(told(), "");
    opponent.pins.lastChanceNum = 1;
    opponent.m_healthManager->DecrementHealthInstantly(opponent.m_healthManager->m_FullHealth);
    EXPECT_EQ(told(), "One kick-out left") << "at the third count, the player has to press";
    opponent.pins.lastChanceNum = 0;
    EXPECT_EQ(told(), "No health left");
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([] { return KRN::IsInSpecial(); }));
    EXPECT_EQ(told(), "") << "the pin follows by itself";
    ASSERT_TRUE(fight.RunUntil([&] { return opponent.IsPinned(); }));
    EXPECT_EQ(told(), "") << "the opponent is being pinned already, so nothing should be promised";
}

TEST(FightScreens, WarnOfAPinAsSoonAsAnAbilityAllowsIt)
{
    AbilityFight fight;
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    const auto isWarned = [&] {
        fight.RunFrames(2);
        return panel.opponentObj->labelDanger->Object().IsActive();
    };
    AbilityBase& early = fight.Give(1, eCharacterAbility::PIN_EARLY);
    HealthManager& health = fight.HealthOf(2);
    health.DecrementHealthInstantly(0.6f * health.m_FullHealth);
    // starts the ability by hand; in a real fight, the hit that lowers the opponent's health starts it
    early.StartAbilityForced(1);
    EXPECT_TRUE(isWarned());
    UiPlayer::Picture("HealthInDanger");
    early.StopAbility(true);
    EXPECT_FALSE(isWarned());
}

namespace {

/// Player 1 pins a tired opponent. To hold the pin, the player must tap while an arrow on the screen is in a marked
/// zone.
class PinOnScreen : public testing::Test
{
protected:
    void SetUp() override
    {
        Open<PanelGameQTE>("PanelGameQTE");
        meter = UiRoot::Get().Object().GetInChildren<PanelGameQTESwing>(true);
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 400.0f;
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return meter->GetMeterActive(); }));
    }
    /// Taps as soon as the moving arrow is at a place where a tap has this result.
    void TapWhen(PanelGameQTE::EventResult result)
    {
        const auto isThere = [&] {
            return meter->GetMeterActive() && meter->GetMeterResult() == result && meter->barMeter->Value() > 0.35f;
        };
        ASSERT_TRUE(fight.RunUntil(isThere));
        const float untilZone = meter->objHitZone->LocalPosition().x - meter->objIndicator->LocalPosition().x;
        EXPECT_EQ(untilZone > static_cast<float>(meter->spriteHitZone->Width()) / 2.0f + 2.0f,
                  result == PanelGameQTE::EventResult::FAIL)
            << "the arrow goes with the bar";
        PanelGameQTE::OnControllerPinPress(1);
        ASSERT_TRUE(meter->GetMeterSet());
        UiPlayer::Picture((result == PanelGameQTE::EventResult::FAIL ? "PinMiss" : "PinHeld") + std::to_string(++taps));
        ASSERT_TRUE(fight.RunUntil([&] { return !meter->GetMeterActive(); }));
    }

    RealFight fight;
    Ref<PanelGameQTESwing> meter;
    int taps = 0;
};

}

TEST_F(PinOnScreen, ThreeGoodTapsWin)
{
    bool isOver = false;
    const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
    for (int count = 0; count < 3; ++count) TapWhen(PanelGameQTE::EventResult::CRITICAL);
    EXPECT_EQ(meter->labelResult->Text(), "Held! 3 of 3");
    EXPECT_TRUE(fight.RunUntil([&] { return isOver; }));
}

TEST_F(PinOnScreen, TellsWhatToDoWithWhateverThePlayerTakesUp)
{
    DeviceInUse::Start();
    Input::Add<Keyboard>();
    const SceneObject& hint = meter->hint->GetInChildren<FightButtonHint>(true)->Object();
    for (const DeviceKind device : {DeviceKind::Keyboard, DeviceKind::Mouse, DeviceKind::Keyboard}) {
        DeviceInUse::SwitchToIfConnected(device);
        EXPECT_EQ(hint.IsActive(), device == DeviceKind::Keyboard);
        EXPECT_EQ(meter->labelDesc->Text(), Texts::Get(DeviceInUse::TextForDevice("k_TAP_IN_BLUE")));
    }
    TapWhen(PanelGameQTE::EventResult::CRITICAL);
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
    EXPECT_EQ(meter->labelDesc->Text(), "") << "the player has pressed in time, so the hint should be gone";
}

TEST_F(PinOnScreen, APauseChangesNothing)
{
    TapWhen(PanelGameQTE::EventResult::CRITICAL);
    ASSERT_TRUE(fight.RunUntil([&] { return meter->GetMeterActive(); }));
    fight.RunFrames(5);
    EXPECT_EQ(meter->labelResult->Text(), "Held! 1 of 3") << "until the next one";
    const float filled = meter->barMeter->Value();
    KRN::PauseGame(true);
    PanelGameQTE::OnControllerPinPress(1);
    fight.RunFrames(60);
    EXPECT_EQ(meter->barMeter->Value(), filled);
    EXPECT_FALSE(meter->GetMeterSet());
    UiPlayer::Picture("PinPaused");
    KRN::PauseGame(false);

    bool isOver = false;
    const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
    for (int count = 1; count < 3; ++count) TapWhen(PanelGameQTE::EventResult::CRITICAL);
    EXPECT_TRUE(fight.RunUntil([&] { return isOver; }));
}

TEST_F(PinOnScreen, APressThatWasMeantAsAStrikeIsNoMiss)
{
    fight.RunFrames(6);
    PanelGameQTE::OnControllerPinPress(1);
    EXPECT_FALSE(meter->GetMeterSet()) << "nobody can react to the bar so soon";
    for (int count = 0; count < 3; ++count) TapWhen(PanelGameQTE::EventResult::CRITICAL);
    EXPECT_EQ(meter->labelResult->Text(), "Held! 3 of 3");
}

TEST_F(PinOnScreen, AMissEndsIt)
{
    TapWhen(PanelGameQTE::EventResult::FAIL);
    EXPECT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; }));
    EXPECT_GT(fight.Health(2), 0.0f);
    const auto strikes = [&] {
        fight.Press(1, eButton::TAP);
        return fight.Fighter(1).currentMove != nullptr;
    };
    EXPECT_TRUE(fight.RunUntil(strikes)) << "the fight goes on";
}

namespace {

/// One of the small games of a fight, such as that of a pin, without the fight that leads to it.
class GameOnScreen : public testing::Test
{
protected:
    using Result = PanelGameQTE::EventResult;
    struct Answer
    {
        Result result;
        int count;
    };

    void SetUp() override
    {
        Open<PanelGameQTE>("PanelGameQTE");
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    }
    template <class Game> Game& Begin(QTEInfo::EventType type, bool isPlayerPin, float value = 1.0f)
    {
        PanelGameQTE::_info.ControlScript = &fight.Fighter(1);
        PanelGameQTE::_info.QTE = type;
        PanelGameQTE::_info.IsPlayerPin = isPlayerPin;
        PanelGameQTE::OnQTEInitEvent(PanelGameQTE::_info);
        PanelGameQTE::OnQTEDisplayEvent(
            type, value, [this](QTEInfo::EventType, Result result, int count) { answers.push_back({result, count}); });
        fight.RunFrames(20);
        return *UiRoot::Get().Object().GetInChildren<Game>();
    }
    template <class Holds> void TapWhen(Holds holds)
    {
        ASSERT_TRUE(fight.RunUntil(holds, 5.0f));
        PanelGameQTE::OnControllerPinPress(1);
    }

    /// The pin must end soon, and hold the opponent to the third count.
    void ExpectHeldDown()
    {
        ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 3.0f));
        EXPECT_EQ(answers.front().result, Result::CRITICAL);
        EXPECT_EQ(answers.front().count, 3);
    }

    RealFight fight;
    std::vector<Answer> answers;
};

/// The same for a new player, to whom the game explains everything.
class BeginnersGameOnScreen : public GameOnScreen
{
protected:
    void SetUp() override
    {
        GameOnScreen::SetUp();
        Preferences::DeleteAll();
        TutorialManager::teaches = true;
    }
    void TearDown() override
    {
        TutorialManager::teaches = false;
        Preferences::DeleteAll();
    }
};

}

/// The player lets the computer take over during the pin, and then plays again. The count must go on.
TEST_F(GameOnScreen, APinIsCountedOnAsControlChanges)
{
    constexpr QTEInfo::EventType pin = QTEInfo::EventType::PIN_FORCE_END;
    constexpr float health = 0.1f;
    fight.Hub().Object().Add<ComputerVerdicts>();
    fight.Fighter(2).pins.lastChanceNum = 0;
    std::vector<int> counts;
    const Connection hears = ArenaEvents::OnSetBigScreenCountEvent.Connect([&](int count) { counts.push_back(count); });
    QuickTimeEvents::_running = {.type = pin, .value = health};
    const SceneObject& meter = Begin<PanelGameQTESwing>(pin, true, health).Object();
    ASSERT_TRUE(meter.IsActive());
    KRN::SetCPU(1, true);
    ASSERT_TRUE(fight.RunUntil([&] { return !counts.empty(); }, 3.0f));
    EXPECT_FALSE(meter.IsActive());
    KRN::SetCPU(1, false);
    ASSERT_TRUE(fight.RunUntil([&] { return counts.size() == 3; }, 5.0f));
    EXPECT_TRUE(meter.IsActive());
    EXPECT_THAT(counts, testing::ElementsAre(1, 2, 3));
    QuickTimeEvents::EndOpenEvent();
}

TEST_F(GameOnScreen, ADamageBarPaysForGoodTaps)
{
    struct Case
    {
        bool isPlayersMove;
        Result tap;
        int percent;
    };
    for (const Case& each : {Case{true, Result::CRITICAL, 120},
                             {true, Result::SUCCESS, 112},
                             {false, Result::CRITICAL, 80},
                             {true, Result::FAIL, 100}}) {
        answers.clear();
        const auto& bar = Begin<PanelGameQTEDamageBar>(QTEInfo::EventType::DAMAGE_BAR, each.isPlayersMove);
        TapWhen([&] { return bar.GetMeterResult() == each.tap; });
        UiPlayer::Picture("DamageBar");
        ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 2.0f));
        EXPECT_EQ(answers.front().result, each.tap);
        EXPECT_EQ(answers.front().count, each.percent);
    }
    EXPECT_FLOAT_EQ(PanelGameQTEDamageBar::ZoneSize(500.0f), 0.13f);
    EXPECT_FLOAT_EQ(PanelGameQTEDamageBar::ZoneSize(-2000.0f), 0.04f);
}

TEST_F(BeginnersGameOnScreen, TheFirstBarsOfASuperWaitInTheGreen)
{
    const auto& bar = Begin<PanelGameQTEDamageBar>(QTEInfo::EventType::DAMAGE_BAR, true);
    fight.RunFrames(10);
    PanelGameQTE::OnControllerPinPress(1);
    fight.RunFrames(180);
    UiPlayer::Picture("FirstBar");
    EXPECT_TRUE(KRN::isPaused());
    EXPECT_EQ(bar.GetMeterResult(), Result::CRITICAL)
        << "the first bar should give the best result, although the player has pressed too early";
    PanelGameQTE::OnControllerPinPress(1);
    ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 2.0f));
    EXPECT_EQ(answers.front().result, Result::CRITICAL);
    EXPECT_FALSE(KRN::isPaused());
}

TEST_F(GameOnScreen, FasterTapsMakeASpinHurtMore)
{
    const Ptr<Card> card = fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_1);
    card->m_myButton = eMyButton::Giant_Swing;
    fight.Fighter(1).SetCurrentCard(card);
    for (const bool isPlayersMove : {true, false}) {
        answers.clear();
        const auto& race = Begin<PanelGameQTETap>(QTEInfo::EventType::DAMAGE_BAR, isPlayersMove, 1.5f);
        for (int tap = 0; tap < 8; ++tap) {
            PanelGameQTE::OnControllerPinPress(1);
            fight.RunFrames(6);
        }
        UiPlayer::Picture("TapRace");
        const int percent = race.CurrentDamage();
        EXPECT_NEAR(percent, isPlayersMove ? 136 : 64, 2);
        ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 2.0f));
        EXPECT_EQ(answers.front().result, Result::SUCCESS);
        EXPECT_GT(std::abs(percent - 100), std::abs(answers.front().count - 100)) << "it drains";
    }
}

TEST_F(GameOnScreen, TheCircleHurtsWithEachGoodTapAndEndsWithAMiss)
{
    const auto& circle = Begin<PanelGameQTECircle>(QTEInfo::EventType::SUBMISSION_TAP, false);
    for (size_t hits = 0; hits < 2; ++hits) {
        TapWhen([&] { return circle.IsOnTarget(); });
        ASSERT_TRUE(fight.RunUntil([&] { return answers.size() > hits; }, 1.0f));
        UiPlayer::Picture("TapCircle");
        EXPECT_EQ(answers.back().result, Result::SUCCESS);
        fight.RunFrames(70);
    }
    ASSERT_TRUE(fight.RunUntil([&] { return answers.size() == 3; }, 5.0f)) << "nobody taps";
    EXPECT_EQ(answers.back().result, Result::NULL_);
}

TEST_F(BeginnersGameOnScreen, TheFirstPinShowsHowToKickOut)
{
    const auto& meter = Begin<PanelGameQTESwing>(QTEInfo::EventType::PIN, true, 0.3f);
    EXPECT_EQ(meter.labelDesc->Text(), "Pin!");
    ASSERT_TRUE(fight.RunUntil([&] { return meter.GetMeterActive(); }, 2.0f));
    EXPECT_EQ(meter.labelDesc->Text(), "Tap when the bar is in the blue") << "now there is one";
    ASSERT_TRUE(fight.RunUntil([] { return KRN::isPaused(); }, 2.0f));
    EXPECT_EQ(meter.labelDesc->Text(), "Tap now to kick out!");
    const float seconds = KRN::timer, filled = meter.barMeter->Value();
    fight.RunFrames(180);
    UiPlayer::Picture("KickOut");
    EXPECT_EQ(meter.barMeter->Value(), filled) << "the bar should wait for the player";
    EXPECT_EQ(KRN::timer, seconds) << "and so does the clock";
    PanelGameQTE::OnControllerPinPress(1);
    ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 3.0f));
    EXPECT_EQ(answers.front().result, Result::CRITICAL);
    EXPECT_FALSE(KRN::isPaused());
}

TEST_F(BeginnersGameOnScreen, TheFirstPinWaitsForEachOfItsThreePresses)
{
    const auto& meter = Begin<PanelGameQTESwing>(QTEInfo::EventType::PIN, false, 0.3f);
    for (int count = 1; count <= 3; ++count) {
        ASSERT_TRUE(fight.RunUntil([&] { return meter.GetMeterMiddle(); }, 5.0f)) << "at count " << count;
        EXPECT_EQ(meter.labelDesc->Text(), "Tap now to hold them down!");
        EXPECT_EQ(meter.labelResult->Text(), "") << "it would cover the instruction";
        fight.RunFrames(180);
        UiPlayer::Picture("HoldDown" + std::to_string(count));
        ASSERT_TRUE(answers.empty());
        PanelGameQTE::OnControllerPinPress(1);
    }
    ExpectHeldDown();
}

TEST_F(BeginnersGameOnScreen, OnlyTheFirstThreePinsWaitWhoeverIsPinned)
{
    using enum QTEInfo::EventType;
    const auto waits = [&](bool isPlayerPinned) {
        answers.clear();
        Begin<PanelGameQTESwing>(PIN, isPlayerPinned, 0.3f);
        bool hasWaited = false;
        fight.RunUntil(
            [&] {
                hasWaited |= KRN::isPaused();
                if (KRN::isPaused()) PanelGameQTE::OnControllerPinPress(1);
                return !answers.empty();
            },
            15.0f);
        return hasWaited;
    };
    for (const bool isPlayerPinned : {false, true, false}) EXPECT_TRUE(waits(isPlayerPinned));
    for (const bool isPlayerPinned : {false, true}) EXPECT_FALSE(waits(isPlayerPinned));
}

TEST_F(BeginnersGameOnScreen, TheNextPinBeginsAnewAfterAnEarlyPress)
{
    const auto& meter = Begin<PanelGameQTESwing>(QTEInfo::EventType::PIN, false, 0.3f);
    for (int press = 0; press < 2; ++press) {
        ASSERT_TRUE(fight.RunUntil([&] { return meter.GetMeterActive() && meter.barMeter->Value() > 0.35f; }, 2.0f));
        PanelGameQTE::OnControllerPinPress(1);
        EXPECT_TRUE(meter.GetTutorialFail());
    }
    ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 5.0f));
    Begin<PanelGameQTESwing>(QTEInfo::EventType::PIN, false, 0.3f);
    EXPECT_FALSE(meter.GetTutorialFail()) << "the bar has yet to move";
}

/// The first two counts of a pin may need no input. The screen must tell from the beginning that the player will have
/// to press at the third.
TEST_F(BeginnersGameOnScreen, APinThatWillAskForAPressSaysSoFromItsBeginning)
{
    fight.Fighter(2).pins.lastChanceNum = 1;
    const auto& meter = Begin<PanelGameQTESwing>(QTEInfo::EventType::PIN_FORCE_END, false, 0.0f);
    EXPECT_THAT(meter.labelDesc->Text(), testing::StartsWith("Get ready"));
    EXPECT_GT(meter.labelDesc->FinalAlpha(), 0.9f);
    UiPlayer::Picture("PinAnnounced");
    ASSERT_TRUE(fight.RunUntil([&] { return meter.GetMeterMiddle(); }, 8.0f))
        << "the first meter should wait for the player";
    UiPlayer::Picture("PinLastChance");
    PanelGameQTE::OnControllerPinPress(1);
    ExpectHeldDown();
}

TEST_F(BeginnersGameOnScreen, TheFirstArrowsWaitToBeFound)
{
    const auto& arrows = Begin<PanelGameQTEMatch>(QTEInfo::EventType::SUBMISSION, true);
    const auto swipe = [&](bool isRight, int frames = 30) {
        const SwipeDirection wanted = arrows.Next()->Direction();
        const SwipeDirection other = wanted == SwipeDirection::Up ? SwipeDirection::Down : SwipeDirection::Up;
        PanelGameQTE::OnControllerQTESwipe(1, isRight ? wanted : other);
        fight.RunFrames(frames);
    };
    swipe(false, 1); // the player swipes before having looked at the arrows
    ASSERT_TRUE(fight.RunUntil([] { return KRN::isPaused(); }, 2.0f));
    const float seconds = arrows.MatchTimer();
    swipe(false);
    UiPlayer::Picture("FirstArrows");
    EXPECT_EQ(arrows.MatchTimer(), seconds) << "a wrong one costs nothing yet";
    swipe(true);
    EXPECT_FALSE(KRN::isPaused());
    EXPECT_LT(arrows.MatchTimer(), seconds);
    for (int left = GameVariables::Instance().GameplayVariables.MATCH_COUNT - 1; left > 0; --left) swipe(true);
    UiPlayer::Picture("NextArrows");
    EXPECT_EQ(arrows.labelTask->Text(), Texts::Get("k_HOLD_SHORTER")) << "why there is another row";
}

/// The player answers the arrows of a submission hold with both thumbs in turn. While one swipes, the other may still
/// rest on the screen where its last swipe ended, even if that swipe came before the hold.
TEST_F(GameOnScreen, TwoThumbsSwipeArrowsInTurn)
{
    Touchscreen& screen = Input::Add<Touchscreen>();
    const auto swipe = [&](int finger, Vec2 way) {
        screen.Lift(finger);
        fight.RunFrames(2);
        const Vec2 from(finger == 0 ? 300.0f : 900.0f, 300.0f);
        screen.TouchAt(finger, from);
        fight.RunFrames();
        screen.Move(finger, from + 100.0f * way);
        fight.RunFrames(20);
    };
    swipe(0, {0.0f, 1.0f});
    swipe(1, {0.0f, -1.0f});
    const auto& arrows = Begin<PanelGameQTEMatch>(QTEInfo::EventType::SUBMISSION, true);
    fight.RunFrames(20);
    const auto row = arrows.Object().GetAllInChildren<PanelGameQTEMatchObject>();
    for (int i = 0; i < GameVariables::Instance().GameplayVariables.MATCH_COUNT; ++i) {
        ASSERT_EQ(arrows.Next(), row[static_cast<size_t>(i)]);
        const SwipeDirection wanted = arrows.Next()->Direction();
        const float x = wanted == SwipeDirection::Right ? 1.0f : wanted == SwipeDirection::Left ? -1.0f : 0.0f;
        const float y = wanted == SwipeDirection::Up ? 1.0f : wanted == SwipeDirection::Down ? -1.0f : 0.0f;
        swipe(i % 2, {x, y});
    }
    EXPECT_NE(arrows.Next(), row[GameVariables::Instance().GameplayVariables.MATCH_COUNT - 1]);
    Input::RemoveAll();
}

TEST_F(GameOnScreen, AbilitiesMoveTheTimeOfAHold)
{
    const auto seconds = [&] { return Begin<PanelGameQTEMatch>(QTEInfo::EventType::SUBMISSION, false).MatchTimer(); };
    const auto give = [&](int player, eCharacterAbility kind) {
        AbilityBase& ability = AbilityFight::Give(fight.Fighter(player), kind);
        ability.m_AbilityParam1Lerped = 0.25f;
        ability.StartAbilityForced(player);
    };
    const float quarter = GameVariables::Instance().GameplayVariables.MATCH_TIME_INIT / 4.0f, usual = seconds();
    give(1, eCharacterAbility::INCREASE_SUBMISSION_DURATION);
    EXPECT_NEAR(seconds(), usual + quarter, 0.01f);
    give(2, eCharacterAbility::DECREASE_SUBMISSION_DURATION);
    EXPECT_NEAR(seconds(), usual - quarter, 0.01f);
}

TEST_F(GameOnScreen, OnALadderArrowsKeepTheOtherOneOff)
{
    const auto& arrows = Begin<PanelGameQTEMatch>(QTEInfo::EventType::LADDER_DEFENSE, true);
    ASSERT_TRUE(fight.RunUntil([&] { return !answers.empty(); }, 4.0f)) << "the first turn is lost";
    EXPECT_EQ(answers.front().result, Result::SUCCESS);
    fight.RunFrames(20);
    const auto* first = arrows.Object().GetAllInChildren<PanelGameQTEMatchObject>().front();
    EXPECT_FLOAT_EQ(Widget::AlphaUnder(&first->Object()), 0.0f) << "swipes do nothing until the next turn";
    const auto isNextTurn = [&] { return arrows.MatchTimer() > 0.5f; };
    ASSERT_TRUE(fight.RunUntil(isNextTurn, 4.0f));
    const bool isUp = first->Direction() == SwipeDirection::Up;
    PanelGameQTE::OnControllerQTESwipe(1, isUp ? SwipeDirection::Down : SwipeDirection::Up);
    EXPECT_TRUE(fight.RunUntil([&] { return answers.size() == 2; }, 0.1f)) << "one wrong arrow loses the turn";
    ASSERT_TRUE(fight.RunUntil(isNextTurn, 4.0f));
    UiPlayer::Picture("LadderDefence");
    for (PanelGameQTEMatchObject* target : arrows.Object().GetAllInChildren<PanelGameQTEMatchObject>()) {
        PanelGameQTE::OnControllerQTESwipe(1, target->Direction());
        fight.RunFrames(12);
    }
    PanelGameQTE::OnControllerQTESwipe(1, SwipeDirection::Up); // one swipe too many, before the screen disappears
    ASSERT_TRUE(fight.RunUntil([&] { return answers.back().result == Result::NULL_; }, 1.0f));
    EXPECT_EQ(answers.size(), 3u);
}

TEST(FightButtons, SayWhichKeyDoesTheSame)
{
    Keyboard& keyboard = Input::Add<Keyboard>();
    GamepadFamilyTracker::Start();
    DeviceInUse::Start();
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameSpecial>("PanelGameSpecial");
    panel.Enable(true);
    fight.GiveEnergy(1);
    fight.RunFrames(5);
    const auto hint = [&](const char* key) { return UiPlayer::TextOf(*panel.GetSpecialObject(0), key); };
    EXPECT_EQ(hint("first"), "U");
    UiPlayer::Picture("KeyHints");
    Gamepad& pad = Input::Add<Gamepad>("DualShockGamepad", DeviceDescription{.interfaceName = "HID", .product = "Any"});
    pad.Report("buttonWest", 1.0f);
    fight.RunFrames(3);
    EXPECT_EQ(hint("first"), "R1");
    UiPlayer::Picture("ButtonHints");
    keyboard.Press(Key::J);
    fight.RunFrames(3);
    EXPECT_EQ(hint("first"), "U") << "the gamepad lies on its button";
    Input::Add<Touchscreen>().TouchAt(0, {10.0f, 10.0f});
    fight.RunFrames(3);
    EXPECT_EQ(DeviceInUse::Current(), DeviceKind::Touch) << "a player who uses fingers should be told no keys";
    Input::Remove(pad);
    fight.RunFrames(1);
    DeviceInUse::Start();
    EXPECT_EQ(DeviceInUse::Current(), DeviceKind::Touch) << "phones tell of a keyboard, too";
    keyboard.Release(Key::J);
    keyboard.Press(Key::J);
    fight.RunFrames(3);
    EXPECT_EQ(DeviceInUse::Current(), DeviceKind::Keyboard);
    Input::RemoveAll();
}

/// When a special's button is lit, a press must bring the special, whatever the fighter is doing at the moment.
TEST(FightButtons, BringTheirSpecialWheneverTheyAreLit)
{
    Random::Start(1);
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    auto& panel = Open<PanelGameSpecial>("PanelGameSpecial");
    panel.Enable(true);
    ControlsScript& player = fight.Fighter(1);
    const PanelGameSpecialObject& special = *panel.GetSpecialObject(2);
    bool isHit = false;
    const Connection hits = player.m_callBackMgr->Del_OnHit.Connect([&](const Ptr<Hit>&) { isHit = true; });
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"a strike", [&] { fight.Press(1, eButton::TAP); }},
        {"a taunt", [&] { fight.Press(1, eButton::TAUNT); }},
        {"a dash", [&] { fight.Press(1, eButton::DASH_BACK); }},
        {"a blow", [&] { fight.Press(2, eButton::TAP); }},
        {"a hard blow", [&] { fight.Press(2, eButton::RIGHT_SWIPE); }},
        {"a daze", [&] { player.SetStunStateStunAnim(1.5f); }}};
    const auto isSeizing = [&] {
        return player.currentMove && player.currentMove->m_reversalType == eReversalResult::INIT_1;
    };
    int lit = 0, grey = 0;
    for (int round = 0; round < 20; ++round)
        for (const auto& [moment, begin] : moments) {
            KRN::SetTimer(60.0f);
            fight.ComeTogether();
            for (const int each : {1, 2}) fight.Fighter(each).m_healthManager->m_CurrentHealth = 1000.0f;
            fight.GiveEnergy(1);
            begin();
            const int frames = Random::Range(2, 80);
            fight.RunFrames(frames);
            const bool isLit = special.objSpecial->IsSetActive();
            ++(isLit ? lit : grey);
            isHit = false;
            Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press),
                            static_cast<int>(special.Map()));
            const bool comes = fight.RunUntil([&] { return isSeizing() || isHit; }, 1.0f);
            EXPECT_TRUE(comes || !isLit) << frames << " frames after " << moment;
            ASSERT_TRUE(fight.RunUntil([&] {
                return !player.currentMove && !fight.Fighter(2).currentMove && !KRN::IsInSpecial() &&
                       !player.stun.m_isInPhysicalStun;
            }));
        }
    EXPECT_GT(lit, 50);
    EXPECT_GT(grey, 20);
}

TEST(FightButtons, ComeBackAfterASpecial)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameSpecial>("PanelGameSpecial");
    panel.Enable(true);
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_3);
    const auto areShown = [&] { return panel.gridSpecials->Object().IsActive(); };
    ASSERT_TRUE(fight.RunUntil([&] { return !areShown(); }));
    const auto strikes = [&] {
        fight.Press(1, eButton::TAP);
        return !KRN::IsInSpecial() && fight.Fighter(1).currentMove;
    };
    ASSERT_TRUE(fight.RunUntil(strikes));
    fight.RunFrames();
    EXPECT_TRUE(areShown()) << "the buttons should stay, whatever the fighter does next";
}

TEST(FightButtons, AreGoneOnceItIsTooLateToAnswerASpecial)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameSpecial>("PanelGameSpecial");
    panel.Enable(true);
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.GiveEnergy(2);
    fight.RunFrames(2);
    fight.Press(2, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).myMoveSetScript->IsReversible(); }, 2.0f));
    for (const bool isOffered : {true, false}) {
        SpecialEvents::OnSpecialReversalEvent(isOffered ? eButton::MOVE_3 : eButton::MAX, isOffered ? 1.0f : 0.0f);
        fight.RunFrames(2);
        EXPECT_EQ(panel.gridSpecials->Object().IsActive(), isOffered);
        const PanelGameSpecialObject& other = *panel.GetSpecialObject(1);
        EXPECT_EQ(other.objSpecial->IsSetActive(), !isOffered);
        EXPECT_EQ(other.hint->Object().IsSetActive(), !isOffered) << "its key does nothing meanwhile";
    }
}

TEST(FightButtons, ShakeWhenTheyArePressedForNothing)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameSpecial>("PanelGameSpecial");
    panel.Enable(true);
    const auto x = [&](int index) { return panel.GetSpecialObject(index)->objScale->LocalPosition().x; };
    const float rest = x(2);
    SpecialEvents::OnPressLostEvent(panel.GetSpecialObject(2)->Map(), eRefusal::UNPAID);
    EXPECT_TRUE(fight.RunUntil([&] { return std::abs(x(2) - rest) > 3.0f; }, 0.3f));
    EXPECT_EQ(x(1), rest);
    SpecialEvents::OnPressLostEvent(panel.GetSpecialObject(2)->Map(), eRefusal::UNPAID);
    EXPECT_TRUE(fight.RunUntil([&] { return x(2) == rest; }, 1.0f));
    const Label& reason = *panel.GetSpecialObject(2)->labelTier;
    EXPECT_EQ(reason.Text(), Texts::Get("k_REFUSED_UNPAID")) << "however often the player has read the longer tip";
    EXPECT_TRUE(fight.RunUntil([&] { return reason.Text() == Texts::Get("k_CARD_TIER_SPECIAL"); }, 2.0f));
}

TEST_F(GameOnScreen, ASuperWaitsForTheBar)
{
    const HealthManager& victim = *fight.Fighter(2).m_healthManager;
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_1);
    const auto* bar = UiRoot::Get().Object().GetInChildren<PanelGameQTEDamageBar>(true);
    TapWhen([&] { return bar->IsActive() && bar->GetMeterResult() == Result::CRITICAL; });
    EXPECT_GT(fight.Health(2), 950.0f) << "it has only begun";
    ASSERT_TRUE(fight.RunUntil([&] { return victim.m_QTEDamageBarMult != 1.0f; }, 2.0f));
    EXPECT_FLOAT_EQ(victim.m_QTEDamageBarMult, 1.2f);
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Health(2) < 900.0f && victim.m_QTEDamageBarMult == 1.0f; }));
}

static std::vector<std::string> Titles(const PanelGamePauseNew& panel)
{
    std::vector<std::string> titles;
    for (const PanelGamePauseNoteObject* note : panel.gridNotes->Object().GetAllInChildren<PanelGamePauseNoteObject>())
        titles.push_back(note->labelTitle->Text());
    return titles;
}

TEST(PauseMenu, SaysWhoFightsByWhichRulesAndWithWhichKeys)
{
    Input::Add<Keyboard>();
    DeviceInUse::Start();
    RealFight fight("Titan", "Falcon", "Falcon");
    ASSERT_TRUE(fight.RunToBell());
    FightBase& rules = *GameManager::CurrentFight();
    rules.m_matchType = eMatchType::SUBMISSION;
    rules.m_fightType = eFightType::FIGHT_TAG;
    GameManager::m_instance->m_episodeNode = std::make_shared<EpisodeNode>();
    EpisodeNode& node = *GameManager::m_instance->m_episodeNode;
    node.m_exitEligibility.winMoveType2 = {fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_2)->m_myButton};
    node.m_enhancement = {eEnhancementType::ENHANCE_ABIL_DURATION, 1.5f, eEnhancementPlayer::AI};
    fight.Fighter(2).m_CharacterDetailsRef->m_OverDriveLevel = 1;
    auto& panel = Open<PanelGamePauseNew>("PanelGamePauseNew");
    panel.Enable(true);
    UiPlayer::RunSeconds(0.1f);
    UiPlayer::Picture("PauseMenu");
    const auto starsOf = [](const Ref<Grid>& team) {
        const auto* first = team->Object().GetInChildren<PanelMenuItemObject>(true);
        return first->gridStars->Object().Child(0).Get<Sprite>()->SpriteName();
    };
    EXPECT_EQ(starsOf(panel.gridPlayers), PanelMenuSquadObject::SPRITE_STAR);
    EXPECT_EQ(starsOf(panel.gridOpponents), PanelMenuSquadObject::SPRITE_STAR_OVERDRIVE);
    EXPECT_EQ(UiPlayer::TextOf(*panel.gridPlayers, "labelName"), "Titan");
    EXPECT_THAT(Titles(panel),
                testing::ElementsAre("Tag team match", "Submission match", "How to win", "Duration of abilities +"));
    const auto badges = panel.gridNotes->Object().GetAllInChildren<PanelMenuNodeSelectBadgeObject>();
    ASSERT_EQ(badges.size(), 2u) << "who fights, and by which rules";
    EXPECT_EQ(badges.back()->spriteIcon->SpriteName(), "MatchSubmission");
    EXPECT_EQ(UiPlayer::TextOf(*panel.gridControls, "keys"), "J");
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
    EXPECT_EQ(panel.gridControls->Children().size(), ControlsGuide::ByHand().size());
    UiPlayer::Picture("PauseMenuByMouse");
    Input::RemoveAll();
    panel.OnButton_ToggleSFX();
    EXPECT_TRUE(AudioMutes::IsMuted(AudioMutes::Kind::Effects));
    EXPECT_EQ(panel.labelSFX->Text(), "Sound: off");
    panel.OnButton_ToggleSFX();
    EXPECT_FALSE(AudioMutes::IsMuted(AudioMutes::Kind::Effects));
    panel.OnButton_ToggleMusic();
    EXPECT_TRUE(AudioMutes::IsMuted(AudioMutes::Kind::Music));
    EXPECT_EQ(panel.labelMusic->Text(), "Music: off");
    panel.OnButton_ToggleMusic();
}

TEST(PauseMenu, ListsAllEnhancementsOfAMatch)
{
    RealFight fight("Titan", "Falcon", "Falcon");
    ASSERT_TRUE(fight.RunToBell());
    GameManager& game = *GameManager::m_instance;
    game.m_IsEnhancementAdditive = true;
    game.m_episodeNode = std::make_shared<EpisodeNode>();
    for (const float value : {1.1f, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f})
        game.m_episodeNode->m_SelectedEnhancements.push_back(
            {eEnhancementType::ENHANCE_ABIL_DURATION, value, eEnhancementPlayer::AI});
    auto& panel = Open<PanelGamePauseNew>("PanelGamePauseNew");
    panel.Enable(true);
    UiPlayer::RunSeconds(0.1f);
    UiPlayer::Picture("PauseMenuWithManyNotes");
    EXPECT_EQ(Titles(panel).size(), 8u) << "one is about the teams";
    const SceneObject& content = *panel.widgetContent;
    const Vec4 all = UiBounds::OfChildren(content) * content.LocalScale().y;
    EXPECT_GE(content.LocalPosition().y + all.y, -0.5f * UiRoot::Height);
    EXPECT_LE(content.LocalPosition().y + all.w, 0.5f * UiRoot::Height);
    game.m_IsEnhancementAdditive = false;
}

TEST(PauseMenu, ListsOnlyControlsThatHaveAUseInThisMatch)
{
    const auto usesFor = [](const std::vector<std::string>& team) {
        Input::Add<Keyboard>();
        DeviceInUse::Start();
        RealFight fight(team, {"Falcon"});
        EXPECT_TRUE(fight.RunToBell());
        auto& panel = Open<PanelGamePauseNew>("PanelGamePauseNew");
        panel.Enable(true);
        UiPlayer::RunSeconds(0.1f);
        UiPlayer::Picture("PauseMenuOf" + std::to_string(team.size()));
        std::vector<std::string> uses;
        for (const ControlRow* row : panel.gridControls->Object().GetAllInChildren<ControlRow>())
            uses.push_back(row->labelUse->Text());
        DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
        for (const ControlRow* row : panel.gridControls->Object().GetAllInChildren<ControlRow>())
            uses.push_back("by mouse: " + row->labelUse->Text());
        Input::RemoveAll();
        return uses;
    };
    using testing::Contains, testing::IsSupersetOf, testing::Not;
    const std::vector<std::string> alone = usesFor({"Titan"}), two = usesFor({"Titan", "Falcon"});
    EXPECT_THAT(alone, Contains("Light strike"));
    for (const char* use : {"Tag partner", "by mouse: Tag partner", "Second partner", "Partner's help", "Manager"})
        EXPECT_THAT(alone, Not(Contains(use)));
    EXPECT_THAT(two, IsSupersetOf({"Tag partner", "by mouse: Tag partner", "Partner's help"}));
    EXPECT_THAT(two, Not(Contains("Second partner")));
    EXPECT_THAT(usesFor({"Titan", "Falcon", "Polar"}), Contains("Second partner"));
}

TEST(PauseMenu, LeavesRoomForTheTextBesideKeysOfAnyKeyboard)
{
    RegisterFightTypes();
    ControlRow& row = *Templates::Make<ControlRow>("Component/ControlRow", UiRoot::Get().Object());
    for (const char* letters : {"W", "ض", "ضض", "Ctrl"}) {
        const ButtonFace key{.text = letters}, joint{.text = "/", .isKey = false};
        row.Show({"k_CTRL_DASH", {key, joint, key}, {}});
        const Widget& last = *row.keys->Object().GetAllInChildren<KeyCap>().back()->plate;
        const float end = last.Object().ToWorld({0.5f * static_cast<float>(last.Width()), 0.0f, 0.0f}).x;
        const Label& text = *row.labelUse;
        EXPECT_LT(end, text.Object().ToWorld({-0.5f * static_cast<float>(text.Width()), 0.0f, 0.0f}).x) << letters;
    }
}

TEST(SpecialToWinWith, IsAlwaysAtHandAndPointedOut)
{
    RealFight fight("Polar", "Falcon");
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    EpisodeNode& node = *(GameManager::m_instance->m_episodeNode = std::make_shared<EpisodeNode>());
    MoveMapBase& moves = *fight.Fighter(1).GetMyMoveMap();
    const MoveMapBase::Cards signatures = moves.GetCardListForTier({}, eCardTier::SP_SIGNATURE);
    ASSERT_EQ(signatures.size(), 2u);
    for (const Ptr<Card>& wanted : signatures) {
        node.m_exitEligibility.winMoveType2 = {wanted->m_myButton};
        moves.Init(moves.CurrentPlayerConfig());
        EXPECT_EQ(moves.GetCard(eButton::MOVE_2), wanted) << "whatever the lot says";
        moves.RemoveUsedButton(wanted);
        EXPECT_EQ(moves.GetCard(eButton::MOVE_2), wanted) << "the player may need the winning special again at once";
    }
    auto& specials = Open<PanelGameSpecial>("PanelGameSpecial");
    specials.Enable(true);
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 100.0f;
    UiPlayer::RunSeconds(0.1f);
    for (const int index : {0, 1, 2}) EXPECT_EQ(specials.GetSpecialObject(index)->objWinWith->IsActive(), index == 1);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    EXPECT_EQ(tips->Shown(), FightTips::Tip::WinWith);
    EXPECT_THAT(tips->labelTip->Text(), testing::HasSubstr(Texts::Get(signatures.back()->m_name)));
    EXPECT_EQ(tips->hint->deed, FightDeed::Signature);
    UiPlayer::Picture("tip-win-with");
    // the special with which the player must win may change, for example when a partner comes in
    node.m_exitEligibility.winMoveType2 = {signatures.front()->m_myButton};
    UiPlayer::RunSeconds(0.1f);
    EXPECT_THAT(tips->labelTip->Text(), testing::HasSubstr(Texts::Get(signatures.front()->m_name)));
}

TEST(AutoPlayButton, LetsThePlayerTakeOverWithoutAPass)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    eGameMode& mode = GameManager::m_instance->m_gameMode;
    const eGameMode before = std::exchange(mode, eGameMode::STORY_MODE);
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    std::vector<std::string> told;
    const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
        [&](int, const auto&, float, std::string_view what) { told.emplace_back(what); });
    EXPECT_FALSE(UiPlayer::IsShown(panel, "buttonAuto"));
    AutoPlay::BeginMatch();
    EXPECT_FALSE(AutoPlay::DidUsePlayerBot());
    AutoPlay::TogglePlayerAI(mode, true);
    panel.Enable(true);
    EXPECT_TRUE(UiPlayer::IsShown(panel, "buttonAuto"));
    panel.OnButton_AutoPlay();
    EXPECT_FALSE(AutoPlay::IsPlayerBotActive(mode));
    EXPECT_FALSE(UiPlayer::IsShown(panel, "buttonAuto"));
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 16;
    panel.OnButton_AutoPlay(); // the key for this button works although the button is hidden
    EXPECT_FALSE(AutoPlay::IsPlayerBotActive(mode));
    EXPECT_THAT(told, testing::ElementsAre("k_AUTOPLAY_TAKEN_OVER", "k_AUTOPLAY_BEFORE_FIGHT"));
    EXPECT_TRUE(AutoPlay::DidUsePlayerBot()) << "reports tell it although the player has taken over";
    mode = before;
}

TEST(AbilityIcons, HaveASignForWhatTheyChange)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGamePlayer>("PanelGamePlayer");
    panel.Enable(true);
    Heap heap;
    using enum eAbilityCategoryType;
    for (const eAbilityCategoryType kind : {DAMAGE, ENERGY_GAIN, HEALTH_REGEN, CRITICAL_DAMAGE, HEALTH_BLEED}) {
        const Ptr<AbilityBase> ability = heap.Make<AbilityBase>();
        ability->m_eAbilityType = kind;
        ability->m_IsActive = true;
        const std::string sign = PanelGamePlayerAbilityObject::GetAbilitySprite(*ability);
        EXPECT_TRUE(SpriteAtlas::Find(sign)) << sign;
        PanelGamePlayer::OnAbilityInitEvent(1, ability);
        for (const auto* icon : panel.Object().GetAllInChildren<PanelGamePlayerAbilityObject>())
            if (icon->abilityRef() == ability)
                EXPECT_EQ(icon->spriteArrow->SpriteName().ends_with("Down"), kind == HEALTH_BLEED) << sign;
    }
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("AbilityIcons");
}

TEST(AbilityNames, StandOnTheSideWhereTheyWorkForTheirTime)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    auto& panel = Open<PanelGameNotification>("PanelGameNotification");
    panel.Enable(true);
    Heap heap;
    const auto begin = [&](int player, eCharacterAbility kind, eAbilityCategoryType category, float seconds) {
        const Ptr<AbilityBase> ability = heap.Make<AbilityBase>();
        ability->m_eAbility = kind;
        ability->m_eAbilityType = category;
        ability->m_isManagerAbility = kind == eCharacterAbility::DAMAGE;
        ability->AbilityName = "The Baron's blessing";
        ability->a_charRef = fight.Fighter(3 - player).m_CharacterDetailsRef;
        PanelGameNotification::OnUpdateAbilityEvent(player, {}, ability, seconds);
    };
    begin(1, eCharacterAbility::DAMAGE, eAbilityCategoryType::DAMAGE, 1.0f);
    begin(1, eCharacterAbility{2}, eAbilityCategoryType::ENERGY_GAIN, 3.0f);
    begin(2, eCharacterAbility::HEALTH_BLEED, eAbilityCategoryType::HEALTH_BLEED, 3.0f);
    EXPECT_EQ(panel.objAbilityOpponent->Object().GetAllInChildren<Label>().size(), 1u) << "a line for each name";
    const auto line = [](const auto& list, const char* name) { return UiPlayer::TextOf(*list, name); };
    EXPECT_THAT(line(panel.objAbilityPlayer, "line0"), testing::HasSubstr(Texts::Get("k_ABILITY_DAMAGE")))
        << "a manager's says what it does";
    const std::string second = line(panel.objAbilityPlayer, "line1");
    EXPECT_FALSE(second.empty());
    EXPECT_THAT(second, testing::Not(testing::HasSubstr("Falcon")));
    EXPECT_THAT(line(panel.objAbilityOpponent, "line0"), testing::HasSubstr("Bleeding (by Titan)"));
    UiPlayer::Picture("AbilityNames");
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(line(panel.objAbilityPlayer, "line0"), second) << "it moves up";
    PanelGameNotification::OnRemoveAbilityEvent(2, eAbilityCategoryType::NONE);
    EXPECT_THAT(line(panel.objAbilityOpponent, "line0"), testing::HasSubstr("Debuffs removed"));
    PanelGameNotification::OnUpdateDamageEvent(2, -80, NoticeEvents::HitMark::Critical, false);
    UiPlayer::RunSeconds(0.05f);
    UiPlayer::Picture("CriticalHit");
    for (const auto& [damage, isGrowing] : {std::pair(-12, false), {-20, true}, {-21, true}}) {
        PanelGameNotification::OnUpdateDamageEvent(2, damage, NoticeEvents::HitMark::None, isGrowing);
        UiPlayer::RunSeconds(0.05f);
    }
    UiPlayer::Picture("ThreeHits");
    std::vector<Label*> numbers = panel.objDamageOpponent->GetAllInChildren<Label>();
    std::erase_if(numbers, [](const Label* number) { return number->Alpha() <= 0.0f; });
    ASSERT_EQ(numbers.size(), 3u);
    const auto left = [](const Label* number) {
        return number->Object().LocalPosition().x - number->PrintedSize().x * 0.5f;
    };
    std::ranges::sort(numbers, {}, left);
    for (size_t i = 1; i < numbers.size(); ++i)
        EXPECT_GE(left(numbers[i]), left(numbers[i - 1]) + numbers[i - 1]->PrintedSize().x) << "they can all be read";
    for (int hits = 0; hits < 3; ++hits) {
        PanelGameNotification::OnUpdateDamageEvent(2, -80, NoticeEvents::HitMark::Critical, false);
        UiPlayer::RunSeconds(0.05f);
    }
    const float edge = UIManager::GetRelativeSize().x * 0.5f;
    for (const Label* number : panel.objDamageOpponent->GetAllInChildren<Label>()) {
        const float middle = panel.Object().ToLocal(number->Object().Position()).x;
        EXPECT_LE(std::abs(middle) + number->PrintedSize().x * 0.5f, edge) << number->Text() << " is cut off";
    }
}

namespace {

/// Makes the fight a match between two devices, as long as this object exists.
struct Guessing : ILockstepMatch
{
    Guessing() { DeterminismMode::Match = this; }
    ~Guessing() override { DeterminismMode::Match = usual; }

    bool IsRunning() const override { return true; }
    bool IsLockstep() const override { return true; }
    bool RollsBack() const override { return true; }
    bool MayRunAgain() const override { return true; }
    bool IsResimulating() const override { return isRunningAgain; }
    Result<void> InstallInputs() override { return {}; }
    std::unique_ptr<DeterminismArmFile> CreateArm() override
    {
        auto arm = std::make_unique<DeterminismArmFile>();
        arm->mode = DeterminismArmFile::ModeLockstep;
        return arm;
    }

    ILockstepMatch* usual = DeterminismMode::Match;
    bool isRunningAgain = false;
};

}

TEST(Notices, StandAsOnTheDeviceThatHadNothingToGuess)
{
    Guessing match;
    {
        RealFight fight;
        auto& panel = Open<PanelGameNotification>("PanelGameNotification");
        panel.Enable(true);
        const PanelGameNotificationBanner& banner = *panel.objActionPlayer;
        const auto tell = [](int step, const char* text) {
            DeterminismMode::FixedFrame = step;
            DeterminismMode::InFixedStep = true;
            NoticeEvents::Show(1, text);
            DeterminismMode::InFixedStep = false;
        };
        const auto runAgain = [&](int since, const auto& steps) {
            StepsAgain::OnBeginEvent(since);
            match.isRunningAgain = true;
            steps();
            match.isRunningAgain = false;
            StepsAgain::OnEndEvent();
            UiPlayer::RunSeconds(0.5f);
        };
        const char *interrupted = "k_GAMEPLAY_NOTIFICATION_SP_INTERRUPT", *reversal = "k_REVERSAL";
        tell(100, interrupted);
        runAgain(97, [&] { tell(98, reversal), tell(100, interrupted); });
        EXPECT_EQ(banner.label->Text(), Texts::Get(interrupted)) << "the later one";
        EXPECT_EQ(banner.Object().LocalPosition().x, 0.0f);
        tell(110, reversal);
        runAgain(107, [] {});
        EXPECT_EQ(banner.label->Text(), Texts::Get(interrupted)) << "as before the wrong guess";
        UiPlayer::RunSeconds(2.0f);
        tell(300, reversal);
        runAgain(297, [] {});
        EXPECT_NE(banner.Object().LocalPosition().x, 0.0f) << "it never happened";
        runAgain(303, [&] { tell(305, reversal); });
        EXPECT_EQ(banner.Object().LocalPosition().x, 0.0f) << "it did, a little later";
        NoticeEvents::Show(1, interrupted);
        runAgain(306, [] {});
        EXPECT_EQ(banner.Object().LocalPosition().x, 0.0f) << "this device's own";

        const auto count = [](int step, int first, int second) {
            DeterminismMode::FixedFrame = step;
            NoticeEvents::OnUpdateComboEvent(first, second);
        };
        count(400, 0, 1);
        runAgain(397, [&] { count(398, 4, 0), count(404, 0, 1); });
        EXPECT_NE(panel.objComboPlayer->Object().LocalPosition().x, 0.0f)
            << "the player's row of hits is over, so its number should have left its place";
        count(500, 5, 0);
        UiPlayer::RunSeconds(3.0f);
        count(700, 0, 1);
        runAgain(697, [] {});
        EXPECT_NE(panel.objComboPlayer->Object().LocalPosition().x, 0.0f) << "it has had its time";

        Heap heap;
        const Ptr<AbilityBase> ability = heap.Make<AbilityBase>();
        ability->m_eAbility = eCharacterAbility{1};
        const auto named = [&] { return UiPlayer::TextOf(*panel.objAbilityPlayer, "line0"); };
        DeterminismMode::FixedFrame = 800;
        runAgain(797, [&] { NoticeEvents::OnUpdateAbilityEvent(1, {}, ability, 3.0f); });
        EXPECT_NE(named(), "") << "no guess had it";
        runAgain(797, [] {});
        EXPECT_EQ(named(), "");

        const auto& frame = Open<PanelGameCinematic>("PanelGameCinematic");
        NoticeEvents::OnShowCinematicEvent("Avalanche", false);
        EXPECT_TRUE(frame.IsOpen());
        runAgain(797, [] {});
        EXPECT_FALSE(frame.IsOpen()) << "or else the health bars stay away";

        const auto isHeard = [](int step) {
            DeterminismMode::FixedFrame = step;
            return DeterminismMode::ShowsNow("Blow");
        };
        EXPECT_TRUE(isHeard(900));
        DeterminismMode::RollbackSetFixedFrame(897);
        match.isRunningAgain = true;
        EXPECT_FALSE(isHeard(898)) << "a little earlier than the guess had it";
        DeterminismMode::RollbackSetFixedFrame(904);
        EXPECT_TRUE(isHeard(908)) << "the next one";
        for (const bool isNew : {true, false}) {
            for (const int step : {950, 956, 956})
                EXPECT_EQ(isHeard(step), isNew) << "one after the other, at " << step;
            DeterminismMode::RollbackSetFixedFrame(948);
        }
        match.isRunningAgain = false;
    }
}

TEST(Commentators, NameASpecialOnceThoughItsStepsRunAgain)
{
    Guessing match;
    RealFight fight;
    AudioManager& audio = AudioManager::Instance();
    audio.LoadAudioGroups("Characters/Commentary/Audio_Commentary Generic");
    Heap heap;
    const auto begin = [&](const char* name) {
        const Ptr<MoveInfo> special = heap.Make<MoveInfo>();
        special->VOEffects = {{.m_audioSource = eAudioSource::VOICE_COMM1, .soundKey = name, .canOverride = true}};
        return special;
    };
    const auto play = [&](MoveInfo& special, int step) {
        DeterminismMode::FixedFrame = step;
        MoveFrames::CheckVoiceOverEffects(fight.Fighter(1), special, false, false);
    };
    const auto secondsOf = [&](const std::string& special) {
        for (const AudioSource* source : audio.Object().GetAll<AudioSource>())
            if (source->IsPlaying() && source->Clip()->Name().starts_with(special)) return source->Seconds();
        return -1.0f;
    };
    play(*begin("Headbutt"), 100);
    UiPlayer::RunSeconds(0.2f);
    DeterminismMode::RollbackSetFixedFrame(97);
    match.isRunningAgain = true;
    const Ptr<MoveInfo> again = begin("Headbutt");
    play(*again, 101);
    match.isRunningAgain = false;
    play(*again, 102);
    EXPECT_GT(secondsOf("Headbutt"), 0.1f) << "the commentator shouldn't break off to say the same again";

    match.isRunningAgain = true;
    play(*begin("Drop_Kick"), 200);
    match.isRunningAgain = false;
    EXPECT_EQ(secondsOf("DropKick"), 0.0f) << "the other player's press came late";
    audio.UnloadAudioGroups();
}

TEST(Deeds, CountOnceNoLatePressCanUndoThem)
{
    Guessing match;
    RealFight fight;
    std::string counted;
    const auto run = [&](int step, const std::string& deeds) {
        DeterminismMode::FixedFrame = step;
        for (char deed : deeds) DeterminismMode::CallWhenCertain([&counted, deed] { counted += deed; });
    };
    const auto countThrough = [&](int step) {
        DeterminismMode::EmitFrameHash(step, 0, 0);
        DeterminismMode::HoldsFixedStep();
        return std::exchange(counted, {});
    };
    run(100, "a"), run(101, "b"), run(103, "c");
    EXPECT_EQ(countThrough(99), "");
    EXPECT_EQ(countThrough(101), "ab");
    // the opponent's input for step 102 was guessed wrong, so the steps from 100 on run again
    match.isRunningAgain = true;
    DeterminismMode::RollbackSetFixedFrame(99);
    run(100, "a"), run(101, "b"), run(102, "d"), run(103, "");
    EXPECT_EQ(countThrough(102), "") << "not while steps run again";
    match.isRunningAgain = false;
    EXPECT_EQ(countThrough(103), "d");
}

TEST(FightTips, TellWhyTheButtonOfASignatureHasAnother)
{
    Preferences::DeleteAll();
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    MoveMapBase& moves = *fight.Fighter(1).GetMyMoveMap();
    const auto signature = [&] { return moves.GetCard(eButton::MOVE_2); };
    while (signature()->m_key != "chin_lock") moves.RemoveUsedButton(signature());
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), FightTips::Tip::Begins)
        << "the tip should explain the button, which had the other signature in the player's first matches";
    UiPlayer::RunSeconds(4.1f);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Begins);
    NoticeEvents::Show(1, "k_PARRY");
    moves.RemoveUsedButton(signature());
    fight.Fighter(1).special.isInSpecialMoveFlow = true;
    UiPlayer::RunSeconds(5.0f);
    fight.Fighter(1).special.isInSpecialMoveFlow = false;
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), FightTips::Tip::Turns)
        << "the tip should come as soon as the player's buttons are there again";
    UiPlayer::Picture("tip-turns");
    UiPlayer::RunSeconds(4.1f);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Turns);
}

TEST(FightTips, TellWhyASpecialCameToNothing)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    ASSERT_TRUE(Texts::SetLanguage("German"));
    using enum SpecialEvents::Failure;
    SpecialEvents::OnSpecialFailedEvent(2, Missed);
    UiPlayer::RunSeconds(2.1f);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Missed) << "it was the opponent's";
    for (const auto& [failure, tip] : {std::pair(Missed, FightTips::Tip::Missed),
                                       {Blocked, FightTips::Tip::Blocked},
                                       {Reversed, FightTips::Tip::Reversed},
                                       {Interrupted, FightTips::Tip::Interrupted}}) {
        SpecialEvents::OnSpecialFailedEvent(1, failure);
        UiPlayer::RunSeconds(2.1f);
        EXPECT_EQ(tips->Shown(), tip);
        UiPlayer::Picture("tip-" + EnumText(tip));
    }
    UiPlayer::RunSeconds(2.0f);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Interrupted)
        << "the tip shouldn't come any more once its moment has passed, however late the failure was told";
    NoticeEvents::Show(2, "k_DODGE");
    SpecialEvents::OnSpecialFailedEvent(1, Missed);
    UiPlayer::RunSeconds(2.1f);
    EXPECT_EQ(tips->Shown(), FightTips::Tip::Dodge)
        << "the tip should speak of the dodge, since the player stood close enough";
    Texts::SetLanguage("English");
}

TEST(FightTips, ForgetAFailedSpecialOnceTheNextOneBegins)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    const auto playSpecial = [&](int player) {
        fight.Fighter(player).special.isInSpecialMoveFlow = true;
        UiPlayer::RunSeconds(10.0f);
        fight.Fighter(player).special.isInSpecialMoveFlow = false;
        UiPlayer::RunSeconds(1.0f);
    };
    SpecialEvents::OnSpecialFailedEvent(1, SpecialEvents::Failure::Reversed);
    playSpecial(1);
    EXPECT_EQ(tips->Shown(), FightTips::Tip::Reversed) << "it comes after the reversal, however long that takes";
    playSpecial(2);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Reversed) << "it would seem to speak of the opponent's special";
}

TEST(FightTips, TellOfParriesAndDodgesWhenThePlayerCanTryThem)
{
    Preferences::DeleteAll();
    Input::Add<Keyboard>();
    DeviceInUse::Start();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    for (const auto& [feat, tip] : {std::pair("k_PARRY", FightTips::Tip::Parry), {"k_DODGE", FightTips::Tip::Dodge}}) {
        NoticeEvents::Show(2, feat);
        // as right after a block or a dodge, when the player or the opponent often plays a special
        for (ControlsScript* inSpecial : {&fight.Fighter(1), &fight.Fighter(2)}) {
            inSpecial->special.isInSpecialMoveFlow = true;
            UiPlayer::RunSeconds(4.5f);
            EXPECT_EQ(tips->Shown(), FightTips::Tip::None) << "nobody can strike";
            inSpecial->special.isInSpecialMoveFlow = false;
        }
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(tips->Shown(), tip);
        UiPlayer::Picture(feat);
        UiPlayer::RunSeconds(4.5f);
        EXPECT_NE(tips->Shown(), tip) << "the player has read it";
    }
    Input::RemoveAll();
}

TEST(FightTips, AnswerPressesThatDoNothing)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    const auto press = [] {
        Hands::Of(1).ApplyWish(Hands::Wish::Press, static_cast<int>(eButton::MOVE_1));
        UiPlayer::RunSeconds(0.1f);
    };
    press();
    EXPECT_EQ(tips->Shown(), FightTips::Tip::Unpaid);
    UiPlayer::Picture("tip-unpaid");
    fight.GiveEnergy(1);
    UiPlayer::RunSeconds(0.1f);
    EXPECT_NE(tips->Shown(), FightTips::Tip::Unpaid) << "the player has enough energy by now";
    fight.Fighter(1).stun.stunTime = 2.0f;
    press();
    EXPECT_EQ(tips->Shown(), FightTips::Tip::HeldUp);
    UiPlayer::Picture("tip-held-up");
    fight.Fighter(1).stun.gotBlockedStunTime = 2.0f;
    press();
    EXPECT_EQ(tips->Shown(), FightTips::Tip::AfterBlock)
        << "nobody strikes the player, whom only the blocked strike holds up";
    fight.Fighter(1).stun.gotBlockedStunTime = 0.0f;
    for (const bool isInSpecial : {true, false}) {
        fight.Fighter(1).special.isInSpecialMoveFlow = isInSpecial;
        UiPlayer::RunSeconds(0.1f);
        EXPECT_NE(tips->Shown(), FightTips::Tip::AfterBlock) << "the player has had this tip already";
    }
}

TEST(FightTips, TellHowToTakeOverFromTheComputer)
{
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    GameManager::SetMode(eGameMode::STORY_MODE);
    for (const bool isOn : {true, false}) {
        AutoPlay::TogglePlayerAI(eGameMode::STORY_MODE, isOn);
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(tips->Shown() == FightTips::Tip::AutoPlay, isOn);
    }
}

TEST(FightTips, TellThatAReversalWasTooLate)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    std::vector<std::string> notices;
    const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
        [&](int, const std::string& text, auto&&...) { notices.push_back(text); });
    const auto offer = [](bool isOn) {
        SpecialEvents::OnSpecialReversalEvent(isOn ? eButton::MOVE_3 : eButton::MAX, isOn ? 1.0f : 0.0f);
        UiPlayer::RunFrames(2);
    };
    offer(true);
    offer(false);
    EXPECT_THAT(notices, testing::ElementsAre("Too late to reverse"));
    fight.ComeTogether();
    fight.GiveEnergy(2);
    fight.Press(2, eButton::MOVE_1);
    EXPECT_TRUE(fight.RunUntil([&] { return notices.back() == "Keep a full bar to reverse a super"; }, 3.0f));
    fight.GiveEnergy(1);
    offer(true);
    const std::vector<eButton> offered = Reversals::Offered(fight.Fighter(1));
    ASSERT_TRUE(!offered.empty() && Reversals::Answer(fight.Fighter(1), offered.front()));
    offer(false);
    EXPECT_EQ(notices.back(), "Reversal!") << "the player's reversal was in time";
}

TEST(FightTips, AreReadThoughThePlayerPressesTheSameInVainAgain)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    EnergySystem& energy = *fight.Fighter(1).MyEnergySystem();
    int shown = 0;
    for (int press = 0; press < 30; ++press) {
        energy.m_energy = 0.0f;
        Hands::Of(1).ApplyWish(Hands::Wish::Press, static_cast<int>(eButton::MOVE_1));
        UiPlayer::RunSeconds(0.8f);
        shown += tips->Shown() == FightTips::Tip::Unpaid;
    }
    EXPECT_GT(shown, 3);
    EXPECT_LT(shown, 15) << "the player has read it three times";
}

TEST(BigScreen, ShowsAReversalInTheColourOfWhoeverHasReversed)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    std::vector<ArenaEvents::BigScreenState> shown;
    const Connection sees = ArenaEvents::OnSetBigScreenEvent.Connect(
        [&](ArenaEvents::BigScreenState state, bool) { shown.push_back(state); });
    fight.ComeTogether();
    for (const int player : {1, 2}) fight.GiveEnergy(player);
    fight.Press(2, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return !Reversals::Offered(fight.Fighter(1)).empty(); }, 3.0f));
    fight.Press(1, eButton::MOVE_3);
    fight.RunFrames(120);
    EXPECT_THAT(shown, testing::Contains(ArenaEvents::BigScreenState::REVERSAL2)) << "the player's colour";
    EXPECT_THAT(shown, testing::Not(testing::Contains(ArenaEvents::BigScreenState::REVERSAL1)));
}

/// A new player presses one key while the opponent's special holds the fighter.
TEST(FightTips, TellWhyAPressHasNotReversedTheSpecial)
{
    constexpr int never = 1000, before = 0, atOnce = -1;
    constexpr const char* tooLate = "Too late to reverse";
    struct Case
    {
        Key key;
        int frames; // how many frames after the special has become reversible the player presses the key
        const char* text;
    };
    for (const Case& each : {Case{Key::J, never, tooLate},
                             {Key::J, 10, "Only a red special reverses this"},
                             {Key::O, atOnce, tooLate}, // it was meant for a special of the player
                             {Key::O, before, "Too early: wait until it turns red"},
                             {Key::O, 1, "Reversal!"},
                             {Key::O, 50, "Reversal!"},
                             {Key::O, 56, "Reversal!"}}) { // the button's light has just gone out
        Preferences::DeleteAll();
        Keyboard& keyboard = Input::Add<Keyboard>();
        RealFight fight;
        Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
        Open<PanelGameInput>("PanelGameInput").Enable(true);
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        std::vector<std::string> notices;
        const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
            [&](int, const std::string& text, auto&&...) { notices.push_back(text); });
        const auto mayReverse = [&] { return !Reversals::Offered(fight.Fighter(1)).empty(); };
        const auto press = [&] {
            keyboard.Press(each.key);
            fight.RunFrames(3);
            keyboard.Release(each.key);
        };
        fight.ComeTogether();
        for (const int player : {1, 2}) fight.GiveEnergy(player);
        fight.Press(2, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).didMoveHit; }, 3.0f) && !mayReverse());
        if (each.frames == atOnce) press();
        fight.RunFrames(each.frames == before ? 10 : 0);
        if (each.frames == before) press();
        ASSERT_TRUE(fight.RunUntil(mayReverse, 3.0f));
        for (int frame = 1; frame < 100 && mayReverse(); ++frame) frame == each.frames ? press() : fight.RunFrames(1);
        fight.RunFrames(20);
        EXPECT_THAT(notices, testing::Contains(each.text)) << each.frames;
        EXPECT_EQ(testing::Matches(testing::Contains(tooLate))(notices), each.text == tooLate) << each.frames;
        Input::RemoveAll();
    }
}

/// Whoever touches a lit button lifts the finger later, when it may be too late.
TEST(SpecialButtons, ReverseAsSoonAsTheyAreTouched)
{
    RealFight fight;
    Open<PanelGameInput>("PanelGameInput").Enable(true);
    PanelGameSpecial& specials = Open<PanelGameSpecial>("PanelGameSpecial");
    specials.Enable(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    int tries = 0;
    const Connection hears = PanelGameInput::OnAttemptSpecialEvent.Connect([&](eButton) { ++tries; });
    fight.ComeTogether();
    for (const int player : {1, 2}) fight.GiveEnergy(player);
    fight.Press(2, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return !Reversals::Offered(fight.Fighter(1)).empty(); }, 3.0f));
    fight.RunFrames(5);
    UiPlayer::Drag(specials.GetSpecialObject(2)->Object(), {}, 3);
    EXPECT_TRUE(fight.Fighter(1).special.GetReverseResultCard()) << "the finger is still down";
    UiPlayer::Release();
    EXPECT_EQ(tries, 0) << "the press has had its effect";
}

TEST(FightTips, TellWhyAReversalIsImpossible)
{
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    std::vector<std::string> notices;
    const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
        [&](int, const std::string& text, auto&&...) { notices.push_back(text); });
    const auto grab = [&] {
        fight.ComeTogether();
        for (const int player : {1, 2}) fight.GiveEnergy(player);
        fight.Press(2, eButton::MOVE_3);
    };
    grab();
    ASSERT_TRUE(fight.RunUntil([&] { return !Reversals::Offered(fight.Fighter(1)).empty(); }, 3.0f));
    fight.RunFrames(5);
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; }, 20.0f));
    EXPECT_THAT(notices, testing::Not(testing::Contains("Keep half a bar for reversals")))
        << "the player has just done what this notice asks for";
    EXPECT_FALSE(FightTips::CountShowing("Reverse", 1)) << "the player has just reversed a special";
    AbilityBase& stun = AbilityFight::Give(fight.Fighter(2), eCharacterAbility::STUN);
    stun.SetDuration(30.0f);
    stun.StartAbilityForced(2);
    grab();
    EXPECT_TRUE(fight.RunUntil([&] { return !notices.empty() && notices.back() == "Too stunned to reverse"; }, 3.0f));
}

TEST(FightTips, TellWhatHelpsNowUntilItIsKnown)
{
    using Tip = FightTips::Tip;
    Random::Start(1); // a fixed seed, since a strike may fail by chance
    Preferences::DeleteAll();
    RealFight fight;
    Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
    const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), Tip::Run);
    UiPlayer::Picture("tip");
    fight.GiveEnergy(1);
    fight.ComeTogether();
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), Tip::Strike) << "at once, since there is nowhere to run, and before any special";
    for (int strike = 0; strike < 3; ++strike) {
        fight.Press(1, eButton::TAP);
        UiPlayer::RunSeconds(1.5f);
    }
    for (int charge = 0; charge < 3; ++charge) {
        fight.ComeTogether();
        fight.Press(1, eButton::CHARGE); // only a charge, which isn't a special yet
        UiPlayer::RunSeconds(9.0f);
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 1000.0f;
    }
    fight.GiveEnergy(1);
    fight.ComeTogether();
    fight.Press(2, eButton::TAP);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(tips->Shown(), Tip::Block);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(tips->Shown(), Tip::Special);
    const auto& key = *tips->Object().GetInChildren<FightButtonHint>(true);
    SpecialEvents::OnDeactivateSPMove(eMoveType::SIGNATURE, true);
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(key.deed, FightDeed::Super) << "not the signature, which an ability forbids";
    SpecialEvents::OnActivateSPMove(eMoveType::SIGNATURE, true);
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 100.0f;
    UiPlayer::RunSeconds(2.1f);
    EXPECT_EQ(tips->Shown(), Tip::Pin);
    UiPlayer::Picture("tip-pin");
    EXPECT_EQ(key.deed, FightDeed::Super);
    EnergySystem& energy = *fight.Fighter(1).MyEnergySystem();
    const Ptr<Card> signature = fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_2);
    EnergySystem& theirs = *fight.Fighter(2).MyEnergySystem();
    energy.m_energy = signature->m_cost;
    theirs.m_energy = 0.0f;
    for (const bool isHold : {false, true}) {
        signature->m_isSubmission = isHold;
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(key.deed, isHold ? FightDeed::Special : FightDeed::Signature) << "holds pin nobody";
    }
    energy.DecrementEnergyInstantly(energy.m_maxEnergy * 0.3f);
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(key.deed, FightDeed::Special) << "the player can't pay for more than this special now";
    energy.DecrementEnergyInstantly(energy.m_maxEnergy);
    UiPlayer::RunSeconds(2.1f);
    EXPECT_EQ(tips->Shown(), Tip::GatherForPin);
    for (const bool hasEnergy : {true, false, true}) {
        hasEnergy ? fight.GiveEnergy(1) : energy.DecrementEnergyInstantly(energy.m_maxEnergy);
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(tips->Shown(), hasEnergy ? Tip::Pin : Tip::GatherForPin)
            << "the player should be asked to gather energy only while it is missing";
    }
    theirs.m_energy = theirs.m_maxEnergy;
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), Tip::None) << "the opposite of the last tip would confuse the player";
    UiPlayer::RunSeconds(4.1f);
    EXPECT_EQ(tips->Shown(), Tip::Wait);
    EXPECT_EQ(key.deed, FightDeed::Special) << "the smallest one, which the opponent pays to reverse";
    UiPlayer::Picture("tip-wait");
    theirs.m_energy = 0.0f;
    UiPlayer::RunSeconds(0.1f);
    EXPECT_EQ(tips->Shown(), Tip::Pin) << "at once, since the player has waited for this";
    SpecialEvents::OnSpecialReversalEvent(eButton::MOVE_3, 1.0f);
    UiPlayer::RunFrames(2);
    EXPECT_EQ(tips->Shown(), Tip::Reverse) << "at once, for it is soon too late";
    SpecialEvents::OnSpecialReversalEvent(eButton::MAX, 0.0f);
    UiPlayer::RunFrames(2);
    EXPECT_NE(tips->Shown(), Tip::Reverse);
}

/// The weak opponent strikes again and again. The player presses the special at different moments of that.
TEST(FightTips, AskOnlyForPressesThatAreTaken)
{
    using Tip = FightTips::Tip;
    int asked = 0, refused = 0;
    for (int frames = 1; frames < 60; frames += 4) {
        Random::Start(1);
        Preferences::DeleteAll();
        RealFight fight;
        Open<PanelGameSpecial>("PanelGameSpecial").Enable(true);
        const auto* tips = UiRoot::Get().Object().GetInChildren<FightTips>(true);
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        bool isRefused = false;
        int explained = 0; // frames
        const Connection hears = SpecialEvents::OnPressLostEvent.Connect([&](auto&&...) { isRefused = true; });
        const auto run = [&](int count) {
            for (int frame = 0; frame < count; ++frame) {
                fight.RunFrames(1);
                explained += tips->Shown() == Tip::HeldUp;
            }
        };
        const auto strike = [&](int count) {
            for (int frame = 0; frame < count; ++frame) {
                if (frame % 10 == 0) fight.Press(2, eButton::TAP);
                run(1);
            }
        };
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 100.0f;
        fight.RunFrames(150);
        EXPECT_EQ(tips->Shown(), Tip::Pin);
        strike(frames);
        const bool isAsked = tips->Shown() == Tip::Pin;
        Hands::Of(1).ApplyWish(Hands::Wish::Press, static_cast<int>(eButton::MOVE_2));
        strike(40);
        EXPECT_FALSE(isAsked && isRefused) << frames;
        asked += isAsked;
        refused += isRefused;
        if (!isRefused) continue;
        EXPECT_EQ(tips->Shown(), Tip::HeldUp) << frames;
        const auto isCalm = [&] { return !fight.Fighter(2).currentMove && fight.Fighter(1).stun.stunTime <= 0.0f; };
        for (int frame = 0; frame < 300 && !isCalm(); ++frame) run(1);
        ASSERT_TRUE(isCalm());
        run(75);
        EXPECT_NE(tips->Shown(), Tip::HeldUp) << "nobody hits the player any more";
        EXPECT_GT(explained, 60) << frames << ": the player must have time to read it";
    }
    EXPECT_TRUE(asked > 0 && refused > 0);
}
