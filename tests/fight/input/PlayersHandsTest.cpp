// A person who fights with a gamepad, the mouse or the keyboard.
#include "core/audio/AudioManager.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Contains.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "fight/FightTypes.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TaughtFight.h"
#include "fight/hands/Hands.h"
#include "fight/hands/InputReferences.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "support/RealFight.h"
#include "ui/framework/UIManager.h"

#include <gmock/gmock.h>

namespace {

// Creates the panel that reads the player's devices. The types must be registered before the
// prefab is made from its template. The caller gets a plain reference and has to take the panel
// down with DestroyPanelBase and DestroyNow, as TearDown does.
PanelGameInput& OpenPanel()
{
    RegisterFightTypes();
    // Positions of the mouse and the fingers are pixels on a screen of this size, so x = 640 is
    // the middle. A place such as {100, 300} lies at the left edge, and {900, 300} in the right
    // half.
    Screen::SetSize(1280, 720);
    auto& panel = *Templates::Make<PanelGameInput>("03_UI_Assets/Prefabs/Game/PanelGameInput", UiRoot::Get().Object());
    panel.Initialize(true);
    return panel;
}

// Runs a real fight with a panel, a gamepad and a mouse. A test reports input to a device, lets
// frames pass, and then reads the fighter's state or the list of moves begun. Keyboards and
// touchscreens are added only by the tests that use them.
class PlayersHands : public testing::Test
{
protected:
    void SetUp() override
    {
        // If the fight can't start, this ends SetUp and the test's body is skipped, but TearDown
        // still runs.
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        fight.ComeTogether();
        Rest();
        // The callback looks up the card at the moment the move is set, as a later look would find
        // another card or none. A move without a card is kept as NONE, so it still shows up in
        // comparisons with played.
        m_moves = player.m_callBackMgr->Del_OnSetMove.Connect([this](const Ptr<MoveInfo>&) {
            played.push_back(player.GetCurrentCard() ? player.GetCurrentCard()->m_type : eMoveType::NONE);
        });
    }
    // Runs before the members are destroyed, so the panel goes while the fight still exists. After
    // RemoveAll, the references pad and mouse must not be used any more.
    void TearDown() override
    {
        panel.DestroyPanelBase(true);
        panel.Object().DestroyNow();
        Input::RemoveAll();
    }
    /// Waits until both fighters are idle, with full health.
    void Rest()
    {
        KRN::ResetTimer();
        for (const int side : {1, 2}) {
            HealthManager& health = *fight.Fighter(side).m_healthManager;
            // Sets both values, so each round starts from the same known health.
            // AreToldThatAChargeHasHitOnlyWhereItHas compares with the same 1e6f to see whether
            // the opponent was hurt.
            health.m_FullHealth = health.m_CurrentHealth = 1e6f;
        }
        ASSERT_TRUE(fight.RunUntil([&] { return !player.currentMove && !fight.Fighter(2).currentMove; }));
        // The list is cleared only after these extra frames, so that a move which still begins in
        // them doesn't count for the next part of the test.
        fight.RunFrames(40);
        played.clear();
    }
    // The cast cuts off the fraction of a frame, so a time shorter than one frame runs none at
    // all.
    void RunSeconds(float seconds) { fight.RunFrames(static_cast<int>(seconds * BareFight::framesPerSecond)); }
    // The time after the release lets moves begin that start only when the button comes up. The
    // whole call therefore lasts 0.1 seconds longer than the button is held.
    void HoldButton(const char* button, float seconds)
    {
        pad.Report(button, 1.0f);
        RunSeconds(seconds);
        pad.Report(button, 0.0f);
        RunSeconds(0.1f);
    }
    /// Drags a finger across the screen, within a few frames.
    void Drag(Vec2 from, Vec2 to)
    {
        mouse.MoveTo(from);
        mouse.Press();
        // Moves in five equal steps with a frame before each, so the panel sees a path and not a
        // jump. From x = 700 to 1000, the steps are 760, 820, 880, 940 and 1000.
        for (int i = 1; i <= 5; ++i) {
            fight.RunFrames();
            mouse.MoveTo(from + (to - from) * (static_cast<float>(i) / 5.0f));
        }
        // The last position needs a frame of its own while the button is still down, or the
        // release would arrive together with it.
        fight.RunFrames();
        mouse.Release();
        fight.RunFrames(3);
    }
    // A short click where a held button means a block. WhoBlocksAllTheTimeThrowsNobodyBack repeats
    // it to make the player count as one who spams blocks.
    void ClickLeft()
    {
        mouse.MoveTo({100.0f, 300.0f});
        mouse.Press();
        fight.RunFrames(2);
        mouse.Release();
        fight.RunFrames(6);
    }

    // Members are built in the order in which they are declared: the panel exists before the fight
    // starts, and player can refer to a fighter only because fight stands above it.
    PanelGameInput& panel = OpenPanel();
    RealFight fight;
    ControlsScript& player = fight.Fighter(1);
    Gamepad& pad = Input::Add<Gamepad>("Gamepad", DeviceDescription{.interfaceName = "HID"});
    Mouse& mouse = Input::Add<Mouse>();
    // Answers each quick time event as failed as soon as it is displayed, so that a special goes
    // on without the test having to press anything for it.
    const Connection m_bar = QuickTimeEvents::OnQTEDisplayEvent.Connect([](QTEInfo::EventType type, float, auto&&) {
        QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::EventResult::FAIL, 100);
    });
    std::vector<eMoveType> played; // the kind of the card for each move that the fighter has begun

private:
    // Declared after played, so it is destroyed first and its callback can't reach a list that is
    // already gone.
    Connection m_moves;
};

}

// --- All of them

TEST_F(PlayersHands, EachInputActsInTheNextStep)
{
    Keyboard& keys = Input::Add<Keyboard>();
    // This and the next two helpers wrap a key, a button or a stick in a function that takes true
    // for down and false for up, so the loop below can treat all devices alike.
    const auto key = [&keys](Key which) {
        return [&keys, which](bool isDown) { isDown ? keys.Press(which) : keys.Release(which); };
    };
    const auto button = [this](const char* name) {
        return [this, name](bool isDown) { pad.Report(name, isDown ? 1.0f : 0.0f); };
    };
    const auto stick = [this](float x) {
        return [this, x](bool isDown) { pad.Report("leftStick", Vec2(isDown ? x : 0.0f, 0.0f)); };
    };
    // Each row holds a name for messages, the function that works the input, and the kind of card
    // that the input must play.
    const std::tuple<const char*, std::function<void(bool)>, eMoveType> inputs[] = {
        {"J", key(Key::J), eMoveType::TAP},
        {"K", key(Key::K), eMoveType::SWIPE},
        {"W", key(Key::W), eMoveType::DASH_FORWARD_FAR},
        {"S", key(Key::S), eMoveType::DASH_BACKWARD},
        {"T", key(Key::T), eMoveType::TAUNT},
        {"L", key(Key::L), eMoveType::CHARGE},
        {"U", key(Key::U), eMoveType::SUPER},
        {"I", key(Key::I), eMoveType::SIGNATURE},
        {"O", key(Key::O), eMoveType::SPECIAL_MOVE},
        {"Space", key(Key::Space), eMoveType::BLOCK},
        {"X", button("buttonWest"), eMoveType::TAP},
        {"A", button("buttonSouth"), eMoveType::SWIPE},
        {"Y", button("buttonNorth"), eMoveType::TAUNT},
        {"stick to the right", stick(1.0f), eMoveType::DASH_FORWARD_FAR},
        {"stick to the left", stick(-1.0f), eMoveType::DASH_BACKWARD},
        {"LB", button("leftShoulder"), eMoveType::BLOCK},
    };
    for (const auto& [name, press, kind] : inputs) {
        Rest();
        fight.GiveEnergy(1);
        press(true);
        fight.RunFrames(2); // the first frame reads the input, the next one carries it out
        press(false);
        // A block is a state and not a move, so it is read from isBlocking, and each other input
        // must leave that false. No frame runs after the release above, so this still sees what
        // the press has done.
        EXPECT_EQ(player.isBlocking, kind == eMoveType::BLOCK) << name;
        if (kind != eMoveType::BLOCK) EXPECT_EQ(played, std::vector{kind}) << name;
    }
}

// Times each defence by the opponent's blow: wait until the blow is a given number of frames from
// landing, act, and check that the right counter has gone up by exactly one.
TEST_F(PlayersHands, EachDeviceParriesAndDodgesJustBeforeABlowLands)
{
    constexpr int click = 6; // frames for which the button is down
    Keyboard& keys = Input::Add<Keyboard>();
    const GameplayQVA& feats = *player.m_GameplayQVA;
    const auto press = [&](Key key) {
        keys.Press(key);
        fight.RunFrames(click);
        keys.Release(key);
    };
    // The number says how many frames before the blow the action starts. A click starts at 5 + 6 =
    // 11, so its release comes 5 frames before the blow, the same lead as the press of Space. The
    // drag releases after 6 frames, which leaves 6 of its 12. The last item is a reference, so it
    // shows the live counter.
    const std::tuple<const char*, int, std::function<void()>, const int&> ways[] = {
        {"Space", 5, [&] { press(Key::Space); }, feats.parryCount},
        {"a click at the left edge", 5 + click,
         [&] {
             mouse.MoveTo({100.0f, 300.0f});
             mouse.Press();
             fight.RunFrames(click);
             mouse.Release();
         },
         feats.parryCount},
        {"S", 8, [&] { press(Key::S); }, feats.dodgeCount},
        {"a drag to the left", 12, [&] { Drag({900.0f, 300.0f}, {600.0f, 300.0f}); }, feats.dodgeCount},
    };
    for (const auto& [name, early, act, count] : ways) {
        Rest();
        fight.ComeTogether();
        Rest();
        // The counters run on through the whole fight, so only the difference tells what this one
        // action has achieved.
        const int before = count;
        // The distance to the hit is counted in the move's own frames and converted to frames of
        // the fight. If the fight ran at 60 and the move at 30 frames per second, 10 frames of the
        // move would be 20 of the fight. The checks for a move and its hits must come first, since
        // untilIt reads both.
        const auto landsSoon = [&, frames = early] {
            const Ptr<MoveInfo>& blow = fight.Fighter(2).currentMove;
            const auto untilIt = [&] { return blow->hits.front()->activeFramesBegin - blow->currentFrame; };
            return blow && !blow->hits.empty() && untilIt() * BareFight::framesPerSecond / blow->fps <= frames;
        };
        fight.Press(2, eButton::RIGHT_SWIPE);
        ASSERT_TRUE(fight.RunUntil(landsSoon, 1.0f)) << name;
        act();
        // Lets the blow land or miss before the counter is read.
        RunSeconds(0.5f);
        EXPECT_EQ(count - before, 1) << name;
    }
}

// In a quick time event, J, K and Space count as taps, while A, W, D and the down arrow or S give
// directions. Both kinds write to one string, so the comparison also covers their order.
TEST_F(PlayersHands, BothHandsAnswerQuickTimeEvents)
{
    Keyboard& keys = Input::Add<Keyboard>();
    std::string heard;
    const Connection taps = QuickTimeEvents::OnControllerPinPress.Connect([&](int) { heard += "tap "; });
    const Connection swipes =
        QuickTimeEvents::OnControllerQTESwipe.Connect([&](int, SwipeDirection way) { heard += EnumText(way) + " "; });
    for (const Key key : {Key::J, Key::K, Key::Space, Key::A, Key::W, Key::DownArrow, Key::D}) {
        keys.Press(key);
        fight.RunFrames();
        keys.Release(key);
        fight.RunFrames();
    }
    EXPECT_EQ(heard, "tap tap tap Left Up Down Right ");

    heard.clear();
    for (const Key key : {Key::S, Key::D, Key::A}) keys.Press(key); // presses all keys within one slow frame
    fight.RunFrames();
    // The swipes must come in the order of the presses and not in a fixed order of keys: S, D, A
    // gives Down, Right, Left.
    EXPECT_EQ(heard, "Down Right Left ");
}

// First measures how long a dash lasts, then repeats the dash twice and presses J at 0.3 and at
// 0.5 seconds before its end. Only the later press may be kept until the fighter is free.
TEST_F(PlayersHands, APressDuringAMoveWaitsForItsEnd)
{
    // seconds before a move's end: a press at this time waits for the end, or comes too early
    constexpr float soon = 0.3f, tooEarly = 0.5f;
    Keyboard& keys = Input::Add<Keyboard>();
    const auto tap = [&](Key key) {
        keys.Press(key);
        fight.RunFrames();
        keys.Release(key);
        fight.RunFrames();
    };
    // Each run begins with the same rest and the same tap, which takes two frames, so the steps
    // counted in the first run fit the others too.
    const auto runIn = [&] {
        Rest();
        tap(Key::W);
        EXPECT_EQ(played, std::vector{eMoveType::DASH_FORWARD_FAR});
    };
    runIn();
    int steps = 0;
    for (; player.currentMove; ++steps) fight.RunFrames();
    for (const float early : {soon, tooEarly}) {
        runIn();
        // Stops as many frames before the end of the dash as early asks for. At 60 frames per
        // second, 0.3 seconds would be 18 frames, so of 50 steps 32 would run before the key.
        fight.RunFrames(steps - static_cast<int>(early * BareFight::framesPerSecond));
        tap(Key::J);
        // Goes on until just after the end of the dash, when a press that was kept must have begun
        // its move.
        RunSeconds(early + 0.1f);
        EXPECT_EQ(played.back(), early == soon ? eMoveType::TAP : eMoveType::DASH_FORWARD_FAR);
    }
}

// The key for the special is followed by two more taps while the first tap may still be running.
// They must not push the waiting special out.
TEST_F(PlayersHands, ASpecialComesThoughTapsGoOn)
{
    Keyboard& keys = Input::Add<Keyboard>();
    fight.GiveEnergy(1);
    for (const Key key : {Key::J, Key::O, Key::J, Key::J}) {
        keys.Press(key);
        fight.RunFrames(3);
        keys.Release(key);
        fight.RunFrames(3);
    }
    // Other taps may be played before the special, so this waits for it to be the latest move and
    // doesn't look at the list just once.
    EXPECT_TRUE(fight.RunUntil([&] { return played.back() == eMoveType::SPECIAL_MOVE; }, 2.0f));
}

TEST_F(PlayersHands, ASpecialBeginsAtTheEndOfADash)
{
    Keyboard& keys = Input::Add<Keyboard>();
    // frames from the key for the dash to the key for the special: the dash may have only just begun
    for (const int framesBetween : {1, 2, 3, 6}) {
        SCOPED_TRACE(framesBetween);
        Rest();
        fight.GiveEnergy(1);
        keys.Press(Key::W);
        fight.RunFrames(framesBetween);
        keys.Press(Key::O);
        fight.RunFrames(3);
        for (const Key key : {Key::W, Key::O}) keys.Release(key);
        // Three frames after the key for the special, the dash must still be the only move: the
        // special neither replaces it nor is lost, and follows when the dash ends.
        EXPECT_EQ(played, std::vector{eMoveType::DASH_FORWARD_FAR});
        EXPECT_TRUE(fight.RunUntil([&] { return played.back() == eMoveType::SPECIAL_MOVE; }, 2.0f));
    }
}

// The device that counts is the one the player fought with. The mouse is used here in a pause,
// after the end of the fight and during the celebration, and none of this may replace the
// keyboard.
TEST_F(PlayersHands, TheNextMatchSpeaksOfTheDeviceUsedInTheLastOne)
{
    Keyboard& keys = Input::Add<Keyboard>();
    DeviceInUse::Start();
    keys.Press(Key::J);
    fight.RunFrames(3);
    keys.Release(Key::J);
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse); // the player has paused with the mouse
    // The mouse is current at this point, and this call must bring the keyboard back.
    PanelGameInput::ExpectPlayersDevice();
    EXPECT_EQ(DeviceInUse::Current(), DeviceKind::Keyboard);
    LevelManager::_instance->m_fightEnded = true;
    // the player has used the mouse in the menus, and during the winner's celebration
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
    // An attempt at a special after the end of the fight must not make the mouse the device to
    // remember.
    PanelGameInput::OnAttemptSpecialEvent(eButton::MOVE_3);
    // Opening the panel for the next match is what switches back to the keyboard. TearDown knows
    // only the first panel, so this one is destroyed at the end of the test.
    PanelGameInput& next = OpenPanel();
    EXPECT_EQ(DeviceInUse::Current(), DeviceKind::Keyboard);
    next.DestroyPanelBase(true);
    next.Object().DestroyNow();
}

// Space is still down when the special is asked for and comes up 12 frames later. That release may
// end the block but not the special, which shows by the opponent losing health.
TEST_F(PlayersHands, ASpecialOutOfABlockComesToItsEnd)
{
    Keyboard& keys = Input::Add<Keyboard>();
    fight.GiveEnergy(1);
    keys.Press(Key::Space);
    fight.RunFrames(10);
    ASSERT_TRUE(player.isBlocking);
    keys.Press(Key::O);
    fight.RunFrames(12);
    keys.Release(Key::Space);
    const float before = fight.Health(2);
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Health(2) < before; }, 10.0f));
}

// --- Gamepad

TEST_F(PlayersHands, ATapIsHeardInOneStep)
{
    float longest = 0.0f;
    // Keeps the longest time that any input of side 1 was reported as held. The button stays down
    // for 0.3 seconds, yet the fight must never hear of more than one fixed step.
    const Connection inputs = KRN::OnInput.Connect([&](std::span<const Ptr<InputReferences>> pressed, int side) {
        if (side == 1)
            for (const auto& each : pressed) longest = std::max(longest, each->heldDown);
    });
    HoldButton("buttonWest", 0.3f);
    ASSERT_FALSE(played.empty());
    EXPECT_EQ(played.front(), eMoveType::TAP);
    EXPECT_FLOAT_EQ(longest, Time::FixedDelta());
}

// Holding the button for 0.1 seconds must do nothing, and 0.2 seconds must begin a charge, so the
// limit lies between the two.
TEST_F(PlayersHands, AChargeMustBeHeld)
{
    fight.GiveEnergy(1);
    HoldButton("buttonEast", 0.1f);
    EXPECT_TRUE(played.empty());
    HoldButton("buttonEast", 0.2f);
    ASSERT_FALSE(played.empty());
    EXPECT_EQ(played.front(), eMoveType::CHARGE);
}

/// A charge strikes only once its key is released. Until then, the fighter runs to the opponent and winds up there.
TEST_F(PlayersHands, AChargeWaitsWhileTheKeyIsHeld)
{
    Keyboard& keys = Input::Add<Keyboard>();
    // While the fighter is winding up, the current move has the reversal type LOOP. The other
    // tests of charges recognise this stage in the same way.
    const auto isWoundUp = [&] {
        return player.currentMove && player.currentMove->m_reversalType == eReversalResult::LOOP;
    };
    // Tells whether the opponent loses health within the given time, counted from the health at
    // the moment of the call.
    const auto hits = [&](float seconds) {
        const float before = fight.Health(2);
        return fight.RunUntil([&] { return fight.Health(2) < before; }, seconds);
    };
    // Three ways to end the winding up. Letting go and a pause both release the strike, the pause
    // even though the key is still down. A blow from the opponent breaks the charge off, so no
    // strike follows.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"let go", [&] { keys.Release(Key::L); }},
        {"a pause",
         [] {
             KRN::PauseGame(true);
             KRN::PauseGame(false);
         }},
        {"a blow",
         [&] { player.GetHit(fight.Fighter(2).myMoveSetScript->GetMoveByName("Tap_1")->hits.front(), 10, {}); }}};
    for (const auto& [name, end] : ends) {
        Rest();
        fight.ComeTogether();
        keys.Press(Key::L);
        ASSERT_TRUE(fight.RunUntil(isWoundUp, 2.0f)) << name;
        EXPECT_FALSE(hits(2.0f)) << name;
        EXPECT_TRUE(isWoundUp()) << name;
        end();
        // Comparing with a string_view compares the text; two plain pointers would be compared by
        // address. The result is true for the first two ways and false for the blow.
        EXPECT_EQ(hits(1.0f), name != std::string_view("a blow")) << name;
        // After the pause and the blow the key is still down, and the next round has to begin with
        // a fresh press.
        keys.Release(Key::L);
    }
}

// Counts the notices of a hit by side 1, once against an open opponent and once against one who
// blocks.
TEST_F(PlayersHands, AreToldThatAChargeHasHitOnlyWhereItHas)
{
    int told = 0;
    const Connection listening =
        NoticeEvents::OnUpdateActionEvent.Connect([&](int who, const std::string&, float, std::string_view what) {
            told += who == 1 && what == "k_GAMEPLAY_NOTIFICATION_CH_HIT";
        });
    for (const bool isBlocked : {false, true}) {
        Rest();
        fight.ComeTogether();
        // Sets the block in both rounds, so that false also takes back whatever block there was.
        Hands::Of(2).ApplyWish(Hands::Wish::Block, isBlocked);
        told = 0;
        HoldButton("buttonEast", 1.2f);
        RunSeconds(1.0f);
        EXPECT_EQ(told, isBlocked ? 0 : 1);
        // A blocked charge costs health too. This shows that the charge has reached the opponent,
        // so the missing notice comes from the block and not from a miss.
        EXPECT_LT(fight.Health(2), 1e6f);
    }
}

/// A charge by mouse strikes when the button is released, even if the player has just put a gamepad away.
TEST_F(PlayersHands, AChargeByMouseStrikesOnRelease)
{
    // Makes the gamepad the device used last, just before the mouse takes over.
    HoldButton("buttonWest", 0.1f);
    Rest();
    fight.ComeTogether();
    const float before = fight.Health(2);
    mouse.MoveTo({900.0f, 300.0f});
    mouse.Press();
    RunSeconds(2.5f);
    // Must end the test if there is no move, because the next check reads from it.
    ASSERT_TRUE(player.currentMove);
    EXPECT_EQ(player.currentMove->m_reversalType, eReversalResult::LOOP)
        << "the fighter should stay wound up while the button is held";
    EXPECT_EQ(fight.Health(2), before);
    mouse.Release();
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Health(2) < before; }, 1.0f));
}

// Measures the damage of a plain charge, then of charges during which the key for a special, a tap
// or a taunt is pressed. The damage must stay within a tenth: if a plain charge did 100, the
// others would have to do 90 to 110.
TEST_F(PlayersHands, WhatIsPressedDuringAChargeNeitherStrengthensNorWeakensIt)
{
    Keyboard& keys = Input::Add<Keyboard>();
    const auto damageWith = [&](std::optional<Key> other) {
        Rest();
        fight.ComeTogether();
        fight.GiveEnergy(1);
        const float before = fight.Health(2);
        keys.Press(Key::L);
        fight.RunUntil(
            [&] { return player.currentMove && player.currentMove->m_reversalType == eReversalResult::LOOP; }, 2.0f);
        if (other) keys.Press(*other);
        fight.RunFrames(3);
        if (other) keys.Release(*other);
        // Each run waits equally long before the release, with or without another key, so the
        // length of the charge can't explain a difference in damage.
        fight.RunFrames(60);
        keys.Release(Key::L);
        fight.RunUntil([&] { return fight.Health(2) < before; }, 1.0f);
        return before - fight.Health(2);
    };
    const float damage = damageWith({});
    EXPECT_GT(damage, 0.0f);
    for (Key other : {Key::O, Key::J, Key::T}) EXPECT_NEAR(damageWith(other), damage, 0.1f * damage);
}

// The block is asked for while the special is running, when it can't begin yet. Whichever device
// holds it, the fighter must be blocking within three frames after the special.
TEST_F(PlayersHands, ABlockBegunDuringASpecialGoesOnAfterIt)
{
    Keyboard& keys = Input::Add<Keyboard>();
    // Only the way with a finger needs this: pressing at the left edge means a block, and the
    // button goes down later without another movement.
    mouse.MoveTo({100.0f, 300.0f});
    const std::pair<const char*, std::function<void(bool)>> ways[] = {
        {"Space", [&](bool isDown) { isDown ? keys.Press(Key::Space) : keys.Release(Key::Space); }},
        {"LB", [&](bool isDown) { pad.Report("leftShoulder", isDown ? 1.0f : 0.0f); }},
        {"a finger", [&](bool isDown) { isDown ? mouse.Press() : mouse.Release(); }}};
    for (const auto& [name, hold] : ways) {
        Rest();
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return player.isInSpecialMode(); }, 2.0f)) << name;
        hold(true);
        ASSERT_TRUE(fight.RunUntil([] { return !KRN::IsInSpecial(); }, 10.0f)) << name;
        fight.RunFrames(3);
        EXPECT_TRUE(player.isBlocking) << name;
        hold(false);
    }
}

// A stick may already be pushed aside when the bell rings or when its gamepad is plugged in. It
// must then be ignored, and only a push after a return to the centre may count.
TEST_F(PlayersHands, AStickThatRestsAsideDoesNothingUntilItWasAtRest)
{
    const auto push = [](Gamepad& stick, float x) { stick.Report("leftStick", Vec2(x, 0.0f)); };
    // Lets the stick go aside while the game isn't running and starts the game only after two
    // frames, so the panel never sees it at rest before the bell.
    const auto bell = [&]() -> Gamepad& {
        KRN::gameRunning = false;
        push(pad, -1.0f);
        fight.RunFrames(2);
        KRN::gameRunning = true;
        return pad;
    };
    // The first thing that the new gamepad reports is a stick pushed aside.
    const auto plug = [&]() -> Gamepad& {
        auto& other = Input::Add<Gamepad>("Gamepad", DeviceDescription{.interfaceName = "HID"});
        push(other, -1.0f);
        return other;
    };
    for (const std::function<Gamepad&()>& begin : {std::function<Gamepad&()>(bell), {plug}}) {
        Rest();
        Gamepad& worn = begin();
        RunSeconds(3.0f);
        EXPECT_TRUE(played.empty());
        // The centre has to be seen for some frames before the next push, or the two reports would
        // fall into one frame.
        push(worn, 0.0f);
        fight.RunFrames(2);
        push(worn, -1.0f);
        fight.RunFrames(2);
        EXPECT_EQ(played, std::vector{eMoveType::DASH_BACKWARD});
        // Leaves this stick at rest, so it can't disturb the next round, which may use another
        // gamepad.
        push(worn, 0.0f);
    }
}

// No release is reported for a gamepad that vanishes with a button down. Its loss must therefore
// end the block by itself, besides pausing the fight.
TEST_F(PlayersHands, ALostGamepadEndsTheBlockAndPausesTheFight)
{
    UIManager& screens = SceneObject::Create("Screens").Add<UIManager>();
    UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT);
    pad.Report("leftShoulder", 1.0f);
    fight.RunFrames(5);
    EXPECT_TRUE(player.isBlocking);
    Input::Remove(pad);
    // No frame runs between the removal and this check, so the pause has to begin within the
    // removal itself.
    EXPECT_TRUE(KRN::isPaused());
    EXPECT_EQ(UIManager::GetStateGame(), UIManager::GameState::PAUSE);
    KRN::PauseGame(false);
    fight.RunFrames(5);
    EXPECT_FALSE(player.isBlocking);
    // The state is reached through static functions, so it is reset before the object goes and
    // doesn't leak into later tests.
    UIManager::OnGameUITransitionEvent(UIManager::GameState::NULL_);
    screens.Object().DestroyNow();
}

/// When the player takes another gamepad, the first one's buttons count as released: it may have run out of power, and
/// never report that.
TEST_F(PlayersHands, WhoTakesAnotherGamepadHasLetGoOfTheFirst)
{
    pad.Report("leftShoulder", 1.0f);
    fight.RunFrames(5);
    EXPECT_TRUE(player.isBlocking);
    Gamepad& other = Input::Add<Gamepad>();
    // The first report says only that the other gamepad's button is up, and this must already end
    // the block, though the first gamepad still holds its button. Then the other one blocks and
    // lets go as usual.
    for (const bool blocks : {false, true, false}) {
        other.Report("leftShoulder", blocks ? 1.0f : 0.0f);
        fight.RunFrames(30);
        EXPECT_EQ(player.isBlocking, blocks);
    }
}

// The pause comes one frame after the release, while the fighter may still be leaving the block.
// Going on after the pause must not bring the block back.
TEST_F(PlayersHands, WhoHasJustStoppedBlockingHasDoneSoAfterAPauseToo)
{
    const ControlsScript& opponent = fight.Fighter(2);
    fight.Hold(2, "P2Button5");
    ASSERT_TRUE(fight.RunUntil([&] { return opponent.isBlocking; }, 1.0f));
    fight.LetGo(2);
    fight.RunFrames();
    KRN::PauseGame(true);
    fight.RunFrames(3);
    KRN::PauseGame(false);
    fight.RunFrames(3);
    EXPECT_FALSE(opponent.isBlocking);
}

// Side 2 begins a special that side 1 can reverse. The buttons for it may appear only while the
// player can pay, and must vanish once the player has answered.
TEST_F(PlayersHands, AReversalLightsUpOnlyWithEnoughEnergy)
{
    fight.GiveEnergy(2);
    // GiveEnergy has given energy for the opponent's special, so the player's own is set to
    // nothing afterwards.
    player.MyEnergySystem()->m_energy = 0.0f;
    fight.Press(2, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).myMoveSetScript->IsReversible(); }, 3.0f));
    fight.RunFrames();
    EXPECT_TRUE(panel.ReversalButtons().empty());
    fight.GiveEnergy(1);
    fight.RunFrames();
    ASSERT_FALSE(panel.ReversalButtons().empty());
    // Read after the energy was given, so the checks at the end see only what the reversal costs
    // and does.
    const float mine = fight.Health(1), theirs = fight.Health(2), energy = player.MyEnergySystem()->m_energy;
    pad.Report("rightShoulder", 1.0f);
    fight.RunFrames();
    // Presses all three while the shoulder button stays down, so the test doesn't depend on which
    // of them the reversal asks for.
    for (const char* button : {"buttonWest", "buttonSouth", "buttonEast"}) pad.Report(button, 1.0f);
    fight.RunFrames(3);
    EXPECT_TRUE(fight.Fighter(2).myMoveSetScript->IsReversible())
        << "the player's fighter is still held, so the opponent's move should still be reversible";
    EXPECT_TRUE(panel.ReversalButtons().empty())
        << "the player has answered the hold already, so no buttons for it should be left";
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < theirs; }));
    EXPECT_EQ(fight.Health(1), mine);
    // The reversal must cost more than one unit of energy, hurt the opponent and leave the
    // player's health as it was.
    EXPECT_LT(player.MyEnergySystem()->m_energy, energy - 1.0f);
}

// --- Mouse

TEST_F(PlayersHands, TheMouseBlocksStrikesAndRunsIn)
{
    mouse.MoveTo({100.0f, 300.0f});
    mouse.Press();
    RunSeconds(0.5f);
    EXPECT_TRUE(player.isBlocking);
    mouse.Release();
    fight.RunFrames(5);
    EXPECT_FALSE(player.isBlocking);

    Drag({700.0f, 300.0f}, {1000.0f, 310.0f});
    ASSERT_FALSE(played.empty());
    EXPECT_EQ(played.front(), eMoveType::SWIPE);
    Rest();

    // Puts the fighter six units away from the opponent. The same drag that was a swipe at close
    // range must now be a dash forward, so the distance decides.
    player.Object().SetPosition(fight.Fighter(2).Object().Position() - Vec3(6.0f, 0.0f, 0.0f));
    fight.RunFrames(5);
    Drag({700.0f, 300.0f}, {1000.0f, 310.0f});
    ASSERT_FALSE(played.empty());
    EXPECT_EQ(played.front(), eMoveType::DASH_FORWARD_FAR);
}

/// The player can't see where the area for blocks ends. A player who holds the finger beside this area must lose no
/// energy, and is told where to hold it.
TEST_F(PlayersHands, WhoHoldsTooFarInsideToBlockPaysForNoSpecialAndHearsWhereToHold)
{
    std::vector<std::string> told;
    const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
        [&](int, const std::string& text, auto&&...) { told.push_back(text); });
    // Recognises the special by the tier of its card and by its move having the reversal type
    // SUCCESS, so the check passes only once the special has got that far.
    const auto isInSpecial = [&] {
        const Ptr<Card> card = player.GetCurrentCard();
        return card && card->m_specialTier == eCardTier::SP_CHARGE && player.currentMove &&
               player.currentMove->m_reversalType == eReversalResult::SUCCESS;
    };
    for (const float x : {500.0f, 900.0f}) { // in the left half of the screen, and in the right half
        Rest();
        fight.ComeTogether();
        fight.GiveEnergy(1);
        told.clear();
        const float energy = player.MyEnergySystem()->m_energy;
        mouse.MoveTo({x, 300.0f});
        mouse.Press();
        RunSeconds(0.5f);
        mouse.Release();
        ASSERT_TRUE(fight.RunUntil(isInSpecial, 5.0f)) << x;
        // The special begins, but the energy must not have dropped below what it was before the
        // touch.
        EXPECT_GE(player.MyEnergySystem()->m_energy, energy) << x;
        // The hint is expected only for x = 500, left of the middle at 640. A player who holds at
        // 900 evidently didn't mean to block, so there the hint must be missing.
        EXPECT_EQ(Contains(told, Texts::Get(DeviceInUse::TextForDevice("k_TIP_Block"))), x < 640.0f) << x;
    }
}

// A block just before a blow normally counts as a parry and is called out by the commentator.
// After three quick clicks for blocks, the same timing must bring neither.
TEST_F(PlayersHands, WhoBlocksAllTheTimeThrowsNobodyBack)
{
    AudioManager& audio = AudioManager::Instance();
    audio.LoadAudioGroups("Characters/Commentary/Audio_Commentary Generic");
    // Looks for a source that is playing a clip whose name begins with Parry. Whether it plays is
    // asked first, so the clip is read only from a source in use.
    const auto isCalled = [&] {
        return std::ranges::any_of(audio.Object().GetAll<AudioSource>(), [](const AudioSource* source) {
            return source->IsPlaying() && source->Clip()->Name().starts_with("Parry");
        });
    };
    const ControlsScript& attacker = fight.Fighter(2);
    // True from two frames before the hit, counted in the move's own frames: if the hit began at
    // frame 12, it would be true from frame 10 on.
    const auto isAboutToHit = [&] {
        const Ptr<MoveInfo>& blow = attacker.currentMove;
        return blow && !blow->hits.empty() && blow->currentFrame + 2 >= blow->hits.front()->activeFramesBegin;
    };
    for (const bool isSpamming : {false, true}) {
        Rest();
        if (isSpamming)
            for (int i = 0; i < 3; ++i) ClickLeft();
        EXPECT_EQ(Hands::Of(1).GetBlockSpamExploit(), isSpamming);
        const int before = player.m_GameplayQVA->parryCount;
        fight.Press(2, eButton::TAP);
        ASSERT_TRUE(fight.RunUntil(isAboutToHit, 1.0f));
        pad.Report("leftShoulder", 1.0f);
        fight.RunFrames(20);
        pad.Report("leftShoulder", 0.0f);
        EXPECT_EQ(player.m_GameplayQVA->parryCount - before, isSpamming ? 0 : 1);
        EXPECT_EQ(isCalled(), !isSpamming);
    }
}

// --- Fingers

/// Each thumb does one thing for each touch, even if it stays on the screen afterwards.
TEST_F(PlayersHands, TwoThumbsDoOneThingEachWithEachTouch)
{
    Touchscreen& screen = Input::Add<Touchscreen>();
    const Vec2 left(100.0f, 300.0f), right(900.0f, 300.0f);
    const auto touch = [&](int finger, Vec2 place, float seconds) {
        screen.TouchAt(finger, place);
        RunSeconds(seconds);
    };
    const auto lift = [&](int finger) {
        screen.Lift(finger);
        RunSeconds(0.1f);
    };
    // Both thumbs take each finger number once, so the result can't depend on which number belongs
    // to which side.
    for (const int leftOne : {0, 1}) {
        const int rightOne = 1 - leftOne;
        Rest();
        touch(rightOne, right, 0.05f);
        // The right thumb swipes from 900 to 700 and then rests for a second. The list at the end
        // of this part must hold one dash backward and nothing for the rest.
        screen.Move(rightOne, right - Vec2(200.0f, 0.0f));
        RunSeconds(1.0f);
        touch(leftOne, left, 0.5f);
        EXPECT_TRUE(player.isBlocking) << "the other one has swiped and rests";
        lift(leftOne);
        EXPECT_FALSE(player.isBlocking);
        lift(rightOne);
        EXPECT_EQ(played, std::vector{eMoveType::DASH_BACKWARD});

        Rest();
        fight.ComeTogether();
        Rest();
        int charges = 0;
        // Counts the panel's own event and not the moves, as the question is how often the touch
        // is taken for a charge.
        const Connection hears = panel.OnChargeAttackEvent.Connect([&] { ++charges; });
        touch(rightOne, right, 1.0f);
        touch(leftOne, left, 0.05f);
        lift(leftOne);
        RunSeconds(1.0f);
        lift(rightOne);
        EXPECT_EQ(charges, 1)
            << "the charge should count, although the player has touched the screen with the other thumb meanwhile";
        Rest();
        // The other finger now touches the right half for 0.3 seconds. That is still a tap and not
        // a second charge.
        touch(leftOne, right, 0.3f);
        lift(leftOne);
        EXPECT_EQ(played, std::vector{eMoveType::TAP}) << "too short for another";
    }
}

// Removing the screen ends the touch without the finger being lifted. It must not count as a
// release, which after 0.3 seconds in the right half would be a tap.
TEST_F(PlayersHands, AFingerThatTheSystemTakesStrikesNobody)
{
    for (const float held : {0.1f, 0.3f}) {
        // Each round needs a new screen, as the last one was removed with its touch still on it.
        Touchscreen& screen = Input::Add<Touchscreen>();
        screen.TouchAt(0, {900.0f, 300.0f});
        RunSeconds(held);
        Input::Remove(screen);
        RunSeconds(0.2f);
        EXPECT_THAT(played, testing::IsEmpty()) << "after " << held;
    }
}

// --- Keyboard

TEST_F(PlayersHands, KeysWalkAndStrike)
{
    Keyboard& keys = Input::Add<Keyboard>();
    const auto place = [&] { return player.Object().Position().x; };
    const float before = place();
    keys.Press(Key::A);
    RunSeconds(0.5f);
    keys.Release(Key::A);
    EXPECT_LT(place(), before - 0.1f);
    RunSeconds(0.2f);
    keys.Press(Key::J);
    RunSeconds(0.2f);
    ASSERT_FALSE(played.empty());
    EXPECT_EQ(played.front(), eMoveType::TAP);
}

// Gives both fighters the same wishes without any panel or device, through the decisions that
// input turns into: a block, a tap that must fail during it, and a tap that must work after it.
TEST(Hands, ObeyTheSameRulesOnBothSides)
{
    RealFight fight; // the second player may be a person at another device, so both sides must obey the same rules
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    fight.ComeTogether();
    const auto wish = [](int side, Hands::Wish wish, int what) {
        Decisions::Make(side, Decisions::Kind::Wish, static_cast<int>(wish), what);
    };
    for (const int side : {1, 2}) {
        const ControlsScript& fighter = fight.Fighter(side);
        wish(side, Hands::Wish::Block, true);
        fight.RunFrames(8);
        EXPECT_TRUE(fighter.isBlocking) << side;
        wish(side, Hands::Wish::Press, static_cast<int>(eButton::TAP)); // a fighter who blocks can't strike
        fight.RunFrames(2);
        EXPECT_FALSE(fighter.currentMove) << side;
        wish(side, Hands::Wish::Block, false);
        fight.RunFrames(8);
        EXPECT_FALSE(fighter.isBlocking) << side;
        wish(side, Hands::Wish::Press, static_cast<int>(eButton::TAP));
        EXPECT_TRUE(fight.RunUntil([&] { return fighter.currentMove != nullptr; })) << side;
        // Waits for both fighters, since the one who was hit may still be in a move when the
        // striker has finished.
        ASSERT_TRUE(fight.RunUntil([&] { return !fighter.currentMove && !fighter.opControlsScript->currentMove; }));
        fight.RunFrames(60);
    }
}

TEST(Hands, CallNobodyWhileTheOthersChangePlaces)
{
    RealFight fight("Titan", "Falcon", "Baker");
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    EXPECT_TRUE(Hands::Of(1).CanCallPartner());
    // Sets the stage by hand, so the other side counts as changing places without a real tag
    // having to run.
    Hands::Of(2).m_tagStage = Hands::TagStage::InputGiven;
    EXPECT_FALSE(Hands::Of(1).CanCallPartner());
}

/// Several causes may keep a fighter from acting. The player may act again when the last one has ended or was
/// interrupted.
TEST(Hands, AreFreeAsSoonAsNothingHoldsThem)
{
    using enum Hands::Deed;
    RealFight fight("Titan", "Falcon", "Baker");
    const auto may = [](Hands::Deed deed) { return Hands::Of(1).May(deed); };
    fight.RunFrames();
    EXPECT_FALSE(may(Tap)) << "before the bell";
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    EXPECT_TRUE(may(Tap));

    ControlsScript &first = fight.Fighter(1), &second = fight.Fighter(2);
    first.ForceTaunt();
    fight.RunFrames(20);
    // The second taunt starts 20 frames later and so outlasts the first. When only the first has
    // ended, the player must still be held.
    second.ForceTaunt();
    ASSERT_TRUE(fight.RunUntil([&] { return !first.MustTaunt(); }, 10.0f) && second.MustTaunt());
    EXPECT_FALSE(may(Tap));
    second.KillCurrentMove(true);
    EXPECT_TRUE(may(Tap));

    fight.ComeTogether();
    // The opponent's forced attack holds the player from the moment it is ordered, even before it
    // begins. If it never begins because the movements are locked, the hold must end as well.
    Hands::Of(2).ForceAttack(eButton::MOVE_3);
    EXPECT_FALSE(may(Tap));
    KRN::config->lockMovements = true; // the round ends before the forced attack begins
    fight.RunFrames(60);
    KRN::config->lockMovements = false;
    EXPECT_TRUE(may(Tap));

    fight.Press(1, eButton::TAG);
    ASSERT_TRUE(fight.RunUntil([] { return Hands::Of(1).IsChangingPlaces(); }));
    EXPECT_FALSE(may(Tap));
    fight.Fighter(1).SetMove(nullptr); // interrupts the tag, so that the partner never comes
    fight.RunFrames(2);
    EXPECT_TRUE(may(Tap));

    // Lessons add up, and a deed needs the consent of each one that exists. The outer one allows
    // only Block and the inner one only Tap, so together they allow neither. When the inner one is
    // destroyed, Block alone is possible again.
    TaughtFight lesson;
    lesson.Allow({Block});
    {
        TaughtFight other;
        other.Allow({Tap});
        EXPECT_FALSE(may(Tap) || may(Block));
    }
    EXPECT_TRUE(!may(Tap) && may(Block));
    second.ForceTaunt();
    lesson.AllowAll();
    EXPECT_FALSE(may(Block)) << "what a lesson allows, the fight may still forbid";
}

// The wish names the card that the button showed. The order Tap_2, Tap_1, Tap_2 makes sure that
// the fighter obeys this name and doesn't just play the cards in turn.
TEST(Hands, PlayTheCardThatWasSeenOnTheButton)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    const ControlsScript& fighter = fight.Fighter(2);
    for (const eMyButton seen : {eMyButton::Tap_2, eMyButton::Tap_1, eMyButton::Tap_2}) {
        fight.ComeTogether();
        Decisions::Make(2, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press), static_cast<int>(eButton::TAP),
                        static_cast<int>(seen));
        ASSERT_TRUE(fight.RunUntil([&] { return fighter.currentMove != nullptr; }));
        EXPECT_EQ(fighter.GetCurrentCard()->m_myButton, seen);
        ASSERT_TRUE(fight.RunUntil([&] { return !fighter.currentMove && !fighter.opControlsScript->currentMove; }));
        fight.RunFrames(60);
    }
}

// Each press that leads to nothing must be reported once, whether energy is lacking, the stun
// lasts too long, or a charge is asked for during a stun. A special that does begin must add no
// report.
TEST_F(PlayersHands, AreToldWhereASpecialOrAChargeDoesntBegin)
{
    int told = 0;
    const Connection listening = SpecialEvents::OnPressLostEvent.Connect([&](eButton, eRefusal) { ++told; });
    const auto press = [&](eButton button = eButton::MOVE_3) {
        Hands::Of(1).ApplyWish(Hands::Wish::Press, static_cast<int>(button));
        // Long enough for a press that waits to begin or to be given up, so the count is final
        // when it is read.
        RunSeconds(0.6f);
    };
    player.MyEnergySystem()->m_energy = 0.0f;
    press();
    EXPECT_EQ(told, 1) << "it isn't paid for";
    fight.GiveEnergy(1);
    player.stun.stunTime = 2.0f;
    press();
    EXPECT_EQ(told, 2) << "the player should be told that the fighter is held up for too long";
    // Even a stun of 0.1 seconds, which is shorter than the time waited after each press, is
    // enough to refuse a charge.
    player.stun.stunTime = 0.1f;
    press(eButton::CHARGE);
    EXPECT_EQ(told, 3) << "it never waits";
    // With no stun and the energy given above, the special must begin, so the count stays at 3 and
    // the move appears in played.
    player.stun.stunTime = 0.0f;
    press();
    EXPECT_EQ(told, 3);
    EXPECT_THAT(played, testing::Contains(eMoveType::SPECIAL_MOVE));
}
