// Tasks listen to each hit of a fight, which must cost almost no time.
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "modes/quests/Quest.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "roster/kinds/eAbilityTriggerType.h"

#include <cstdlib>
#include <new>

// Counts per thread, so allocations by other threads can't spoil the comparison below. Where the
// operators that follow are left out, it stays at 0 and the comparison holds by itself.
static thread_local size_t allocations = 0;

// Left out with sanitizers, which replace these functions themselves.
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
void* operator new(size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Both forms must be replaced together with operator new: its memory comes from malloc, so it has
// to go back through free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

using BusyFight = OnePlayer;

TEST_F(BusyFight, AHitWithFortyTasksListeningAllocatesNothing)
{
    game.Make<QuestCallbackManager>();
    TaskDefinition task;
    task.m_eTaskType = eQuestTaskTypes::INFLICT_DAMAGE;
    // So much damage is never reached in this test, so no task is completed and no reward is paid
    // while allocations are counted.
    task.m_floatParam1 = 1e9f;
    task.m_EnumParams[1] = task.m_EnumParams[2] = -1;
    task.m_EnumParams[8] = static_cast<int>(eDifficulty::MAX);
    QuestDefinition definition{.m_strQuestID = "Busy", .m_QuestTaskDefn = std::vector(40, task)};
    Quest quest(definition, eQuestType::DAILY_QUEST, "busy/");
    quest.RegisterQuestCallbacks();
    const CharacterDetails fighter;
    // The first hit comes before the measurement, so whatever is set up once doesn't count. It is
    // part of the sum at the end: 101 hits of 10 make 1010.
    HealthManager::OnDamageDone(10.0f, fighter);
    const size_t before = allocations;
    for (int i = 0; i < 100; ++i) HealthManager::OnDamageDone(10.0f, fighter);
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(quest.m_QuestTasks.back().TaskCount(), 1010.0);
}

TEST_F(BusyFight, ABlockCountsOnceForThisDevicesPlayer)
{
    game.Make<QuestCallbackManager>();
    int blocks = 0;
    const Connection counting = Happening::OnDone.Connect([&](const Happening&) { ++blocks; });
    CharacterDetails fighter;
    // Both players block in each round, but one of them plays on this device, so one block is
    // reported whichever number is local.
    for (int local : {1, 2}) {
        KRN::localPlayer = local;
        blocks = 0;
        for (int player : {1, 2})
            CharacterAbilities::CheckForAbilityTriggers(fighter, player, eAbilityTriggerType::BLOCK_SUCCESS);
        EXPECT_EQ(blocks, 1) << local;
    }
    // The value is static and outlives this test, so later tests in the same process would
    // otherwise run as player 2.
    KRN::localPlayer = 1;
}
