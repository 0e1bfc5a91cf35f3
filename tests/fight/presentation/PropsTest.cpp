// Weapons in the fighters' hands, and props that moves bring into the ring.
#include "core/helpers/SceneIdentifier.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/combat/CustomEventParam.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/frames/ModifierObject.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/WeaponScript.h"
#include "game/arena/Pairing.h"
#include "support/DataFiles.h"
#include "support/RealFight.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

class Props : public testing::Test
{
protected:
    Props()
    {
        files.Package("18_ModifierAssets/Weapons/Stick.xml", "<object class=\"WeaponScript\"/>");
        files.Package("18_ModifierAssets/Modifiers/Table_Slam.xml", "<object class=\"ModifierController\"/>");
        files.Package("18_ModifierAssets/Modifiers/" + SceneIdentifier::GetSceneString(eScene::ARENA_1) +
                          "_Mat_RingBreak.xml",
                      "<object class=\"ModifierController\"/>");
    }
    void SetUp() override { ASSERT_TRUE(fight.IsReady() && fight.RunToBell()); }

    /// Strikes with a weapon that makes these effects.
    WeaponScript& Strike(int player, const std::vector<WeaponVFXConfig>& effects = {}, const char* name = "Stick")
    {
        ControlsScript& fighter = fight.Fighter(player);
        QuickCharacterController& looks = *fighter.m_myCharacterController();
        for (const char* hand : {"zpl L Hand", "zpl R Hand"})
            if (!fighter.character->FindDeep(hand)) SceneObject::Create(hand, &*fighter.character);
        looks.SetWeaponBones();
        const auto isReady = [&] { return fighter.currentSubState != SubStates::Stunned; };
        EXPECT_TRUE(fight.RunUntil(isReady, 3.0f))
            << "the fighter, whom the other one may have struck, should recover soon";
        fight.Press(player, eButton::TAP);
        EXPECT_TRUE(fight.RunUntil([&] { return fighter.currentMove != nullptr; }, 1.0f));
        CustomEvent weapon;
        weapon.stringValue = name;
        weapon.m_WeaponVFXList = effects;
        looks.EnableWeapon(fighter, CustomEventParam(fighter.currentMove, weapon));
        return *fighter.character->GetInChildren<WeaponScript>();
    }
    static void Cast(eModifierTypes type, eModifierState state, const ControlsScript& caster)
    {
        ModifierObject prop{.m_type = type, .m_position = {1.5f, 0.0f, 0.0f}};
        LevelManager::_instance->m_modifierManager->SetModifier(prop, {.m_state = state}, caster);
    }

    DataFiles files;
    RealFight fight;
};

}

TEST_F(Props, AWeaponLiesInTheHandUntilTheMoveIsOver)
{
    const WeaponScript& first = Strike(1);
    EXPECT_EQ(first.Object().Parent()->Name(), "zpl R Hand");
    EXPECT_EQ(first.Object().LocalScale(), Vec3(1.0f));
    const WeaponScript& second = Strike(2);
    EXPECT_EQ(second.Object().Parent()->Name(), "zpl L Hand");
    EXPECT_EQ(second.Object().LocalScale(), Vec3(-1.0f)) << "the mirror image";
    for (int player : {1, 2}) {
        const WeaponScript& weapon = player == 1 ? first : second;
        EXPECT_TRUE(fight.RunUntil([&] { return !fight.Fighter(player).currentMove; }, 3.0f));
        fight.RunFrames();
        EXPECT_FALSE(weapon.Object().IsActive());
    }
    EXPECT_EQ(&Strike(1), &first) << "it is kept for the next time";
    EXPECT_TRUE(first.Object().IsActive());
}

TEST_F(Props, AWeaponMakesItsEffectsOnTheirFrames)
{
    const auto isShown = [] {
        return std::ranges::count(KRN::gameEngine->GetAllInChildren<VFXObject>(true), eVFXName::FX_Arena_Confetti,
                                  &VFXObject::Playing) > 0;
    };
    Strike(1, {{.m_VFX = eVFXName::FX_Arena_Confetti, .m_frameNo = 3}});
    fight.RunFrames();
    EXPECT_FALSE(isShown());
    EXPECT_TRUE(fight.RunUntil(isShown, 0.2f));
}

TEST_F(Props, ABeltHangsUprightBetweenBothFists)
{
    for (int player : {1, 2}) {
        const SceneObject& edge = *Strike(player, {}, "Belt").Object().FindDeep("HeldEdge");
        const SceneObject& figure = *fight.Fighter(player).character;
        int drawn = 0;
        const Connection draw = Loop::Draw().Connect([&] {
            const Vec3 left = figure.FindDeep("zpl L Hand")->Position(),
                       right = figure.FindDeep("zpl R Hand")->Position(), top = edge.Position();
            EXPECT_LT(glm::distance(top, (left + right) * 0.5f), 0.01f);
            const Vec3 upwards = edge.ToWorld({0.0f, 1.0f, 0.0f}) - top, back = edge.ToWorld({0.0f, 0.0f, 1.0f}) - top;
            EXPECT_GT(upwards.y, 0.0f);
            EXPECT_NEAR(glm::dot(upwards, left - right), 0.0f, 0.01f);
            EXPECT_LT(glm::dot(back, figure.FindDeep("Chest")->Forward()), 0.0f) << "the front is seen by the audience";
            ++drawn;
        });
        fight.RunFrames(5);
        EXPECT_GT(drawn, 0);
    }
}

TEST_F(Props, StandWhereTheCasterLooksTo)
{
    for (int player : {1, 2}) {
        const ControlsScript& caster = fight.Fighter(player);
        Cast(eModifierTypes::Table_Slam, eModifierState::ENABLE, caster);
        const SceneObject& table = *LevelManager::_instance->Object().FindDeep("Table_Slam");
        EXPECT_TRUE(table.IsActive());
        EXPECT_EQ(table.Position().x, player == 1 ? 1.5f : -1.5f);
        Cast(eModifierTypes::Table_Slam, eModifierState::DISABLE, caster);
        EXPECT_FALSE(table.IsActive());
    }
}

TEST_F(Props, ABrokenRingTakesThePlaceOfTheWholeOne)
{
    LevelManager& level = *LevelManager::_instance;
    level.m_currentArena = eScene::ARENA_1;
    SceneObject& ring = SceneObject::Create("Ring", &level.Object());
    level.m_arenaManager = level.Object().Add<ArenaManager>();
    level.m_arenaManager->RingObjects = {ring};
    Cast(eModifierTypes::Mat_RingBreak, eModifierState::ENABLE, fight.Fighter(1));
    EXPECT_FALSE(ring.IsActive());
    level.m_modifierManager->DisableAllModifiers();
    EXPECT_TRUE(ring.IsActive());
}

TEST(PropsOfMoves, ComeInWithTheMovesThatMatchesWithoutRulesAllow)
{
    Pairing::rules = eMatchType::NoDQ;
    RealFight fight;
    Pairing::rules = eMatchType::STANDARD;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    const Connection getsFree = QuickTimeEvents::OnQTEDisplayEvent.Connect([](QTEInfo::EventType type, float, auto&&) {
        QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::EventResult::FAIL, 3);
    });
    const auto moves = [](const char* name) {
        const SceneObject* prop = Scenes::FindObject(name);
        return prop && prop->GetInChildren<LegacyAnimation>()->IsPlaying();
    };
    int heldByBothHands = 0; // frames in which both hands are drawn on the chair
    int cutsHead = 0;        // frames in which the chair is drawn inside the opponent's skull
    const Connection draw = Loop::Draw().Connect([&] {
        const SceneObject* chair = Scenes::FindObject("Chair");
        const SceneObject *grip = chair ? chair->FindDeep("OtherHand") : nullptr,
                          *palm = fight.Fighter(1).character->FindDeep("zpl L Hand");
        if (!grip || !palm || glm::distance(grip->Position(), palm->Position()) > 0.05f) return;
        ++heldByBothHands;
        // `length`: length of the seat in metres; `nearest`: if the skull's middle is nearer to the seat's middle than
        // this, the seat cuts the skull: the skull's radius and half of the seat's thickness together
        constexpr float length = 0.7f, nearest = 0.15f;
        const Vec3 skull = fight.Fighter(2).character->FindDeep("Head")->ToWorld(Vec3(0.0f, 0.1f, 0.0f));
        const Vec3 onChair = grip->Parent()->ToLocal(skull);
        const float middle = grip->LocalPosition().x * 0.5f; // the hands hold both sides of the seat
        const bool isBeside = std::abs(onChair.x - middle) > std::abs(middle) + nearest;
        cutsHead += !isBeside && onChair.y > 0.0f && onChair.y < length && std::abs(onChair.z) < nearest;
    });
    for (const auto& [button, name] : {std::pair(eButton::MOVE_2, "Table_Slam"), std::pair(eButton::MOVE_3, "Chair")}) {
        bool hasCome = false;
        // the cards of a button take turns, so the wanted one may be the third
        for (int turn = 0; turn < 3 && !hasCome; ++turn) {
            fight.ComeTogether();
            fight.GiveEnergy(1);
            fight.Fighter(2).m_healthManager->m_CurrentHealth = 1000.0f;
            fight.Press(1, button);
            hasCome = fight.RunUntil([&] { return moves(name); }, 15.0f);
        }
        EXPECT_TRUE(hasCome) << name;
        EXPECT_TRUE(fight.RunUntil([&] { return !Scenes::FindObject(name); })) << name << " goes again";
    }
    EXPECT_GT(heldByBothHands, 30);
    EXPECT_EQ(cutsHead, 0);
}
