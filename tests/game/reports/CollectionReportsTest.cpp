#include "game/reports/HeardReports.h"
#include "items/kinds/eCurrency.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/OnePlayer.h"
#include "player/inbox/PlayerInbox.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;
using CollectionReports = OnePlayer;

/// A report has room for four items and one currency. If a collection also completes a triumph, the report names the
/// currency that the triumph gives.
TEST_F(CollectionReports, TellWhatTheLastTaskBrings)
{
    game.Make<QuestCallbackManager>();
    game.Make<PlayerInbox>();
    const RewardItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 20);
    const RewardItem kit(eItemCategory::HEAL_REVIVE_KIT, 0, -1, 1);
    TaskDefinition win;
    win.m_EnumParams = {-1, 0, -1, 0, -1, -1, -1, 0, 13};
    const CollectionDefination ropes{.m_strCollnID = "ropes",
                                     .m_CollnTaskDefn = {win},
                                     .m_eCollnType = eCollnType::REGULAR,
                                     .m_CompletionRwds = Reward({kit, kit, kit, gold, kit, kit, kit})};
    CollectionManager& manager = game.Make<CollectionManager>();
    manager.Triumphs.push_back(std::make_unique<Triumph>(
        TriumphDefination{.m_strTriumphID = "ring", .m_CollnDefn = {ropes}, .m_CompletionRwds = Reward({gold})}));
    manager.Begin();
    manager.ActivateCollection(*manager.Triumphs[0]->Collections[0]);
    HeardReports heard;
    Happening::OnDone({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
    std::erase_if(heard.texts, [](const std::string& text) { return !Text::Contains(text, "_Comple"); });
    const std::string kits = "HEAL_REVIVE_KIT;heal_kit;;1;HEAL_REVIVE_KIT;heal_kit;;1;";
    EXPECT_THAT(heard.texts,
                ElementsAre(StartsWith("Task_Completed: ring;;ropes;;0;;1;FIGHT_WIN_FIGHT_TYPE;"),
                            StartsWith("Task_Completion_Rewards: ring;;ropes;;0;;1;"),
                            StartsWith("Triumph_Completed: ring;;;;;;1;;;1;1;"),
                            AllOf(StartsWith("Triumph_Completion_Rewards: ring;"), EndsWith(";Source 0 20 40")),
                            StartsWith("Collection_Completed: ring;;ropes;;;;1;;1;1;0;"),
                            AllOf(StartsWith("Collection_Completion_Rewards: ring;;ropes;;;;1;" + kits + kits),
                                  EndsWith(";Source 0 20 40")),
                            "Collection_Completion_Rewards: ring;;ropes;;;;1;" + kits + ";;;;;;;;;;"));
}
