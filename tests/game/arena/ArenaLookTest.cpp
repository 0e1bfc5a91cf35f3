#include "game/arena/ArenaLook.h"

#include "engine/render/models/Crowd.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "game/Game.h"
#include "game/arena/ArenaSet.h"

#include <gtest/gtest.h>

#include <set>

TEST(ArenaLook, AnArenaCanTurnIntoEachOther)
{
    Game::Start();
    const SceneObject& arena = ArenaSet::Build();
    const BigScreen& screen = *arena.Get<ArenaManager>()->m_mainScreen;
    std::set<const Mesh*> stages;
    for (int i = static_cast<int>(eScene::ARENA_1); i < static_cast<int>(eScene::MAX); ++i) {
        arena.Get<ArenaLook>()->ApplyLook(static_cast<eScene>(i));
        ASSERT_TRUE(screen.sign) << i;
        EXPECT_TRUE(screen.sign->materials.front()->texture) << i;
        EXPECT_NEAR(screen.Object().Position().z, screen.sign->WorldBounds().center.z, 6.0f) << i;
        EXPECT_GT(arena.GetInChildren<Crowd>(true)->spectators.size(), 300u) << i;
        EXPECT_TRUE(arena.FindDeep("TautMat")->Get<MeshRenderer>()->materials.front()->texture) << i;
        stages.insert(arena.FindDeep("Stage")->Get<MeshRenderer>()->mesh.get());
    }
    EXPECT_GE(stages.size(), 4u) << "halls differ in more than their colours";
}
