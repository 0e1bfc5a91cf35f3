/*
 * Binds methods and a free function to arguments, calls them, and reads the effect from counters
 * in the targets. One action is kept to the end: it is compared with freshly made ones, then
 * called again once its owner is destroyed. The rest are temporaries that are called at once.
 */
#include "engine/base/Action.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

int g_rounds = 0;
void CastRound(int count) { g_rounds += count; }

struct Fighter : Component
{
    int stunned = 0;
    virtual void Stun(int frames, bool isLong) { stunned += isLong ? 2 * frames : frames; }
    void Stand() { stunned = 0; }
};
struct StrongFighter : Fighter
{
    void Stun(int, bool) override { stunned = 1; }
};
struct Ability : HeapObject
{
    Ref<Fighter> target;
    void Use(Ref<Fighter> fighter) { target = fighter; }
    void Describe(Fields& f) override { MEMBERS(f, target); }
};

}

TEST(Action, CallsAMethodWithItsArgumentsWhileItsOwnerLives)
{
    SceneObject& object = SceneObject::Create("object");
    Fighter& fighter = object.Add<Fighter>();
    Fighter& strong = object.Add<StrongFighter>();
    Heap heap;
    Ptr<Ability> ability = heap.Make<Ability>();
    Action stun(&fighter, &Fighter::Stun, 10, true);
    stun();
    // The method is named through the base class, yet the override runs: 1, not 20.
    Action(&strong, &Fighter::Stun, 10, true)();
    Action(ability, &Ability::Use, &fighter)();
    Action(&CastRound, 2)();
    Action()();
    EXPECT_EQ(fighter.stunned, 20);
    EXPECT_EQ(strong.stunned, 1);
    EXPECT_EQ(ability->target, &fighter);
    EXPECT_EQ(g_rounds, 2);

    EXPECT_EQ(stun, Action(&fighter, &Fighter::Stun, 10, true));
    // Owner, method and arguments all count when actions are compared.
    EXPECT_NE(stun, Action(&fighter, &Fighter::Stun, 9, true));
    EXPECT_NE(stun, Action(&strong, &Fighter::Stun, 10, true));
    EXPECT_NE(stun, Action(&fighter, &Fighter::Stand));

    fighter.DestroyNow();
    // The owner is gone, so nothing is called; another stun would have made it 40.
    stun();
    EXPECT_EQ(fighter.stunned, 20);
}
