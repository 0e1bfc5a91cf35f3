// What a player has won for a wrestler can be worn.
#include "game/GameManager.h"
#include "game/StartedGame.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "player/COwnedCharacter.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "support/UiPlayer.h"
#include "ui/framework/UIManager.h"
#include "ui/squad/PanelMenuSquadInfo.h"

#include <gtest/gtest.h>

using Outfits = GameTest;

TEST_F(Outfits, ArePutOnAndOffInTheSquad)
{
    StartGame();
    RewardAnalyser::ProcessItem(
        ItemInfo::Of(eItemCategory::CHAR_OUTFIT, static_cast<int>(eCharOutFitIDs::TitanCrimson), 0, 1), 1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
    ASSERT_TRUE(squad);
    const PlayerData& player = *GameManager::m_instance->m_playerData;
    const CharacterDetails& titan = *player.GetTopCharacters(1).front()->m_character;
    for (const char* look : {"TitanCrimson", "Titan", "TitanCrimson"}) {
        UiPlayer::Click(*squad, "buttonOutfit");
        UiPlayer::RunSeconds(0.3f);
        EXPECT_EQ(titan.GetCharacterPrefab(true), look);
    }
    UiPlayer::Picture("outfit");
}
