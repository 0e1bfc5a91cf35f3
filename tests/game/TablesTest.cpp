// All of the game's tables: most are read on the way home, the others by whoever needs them first.
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "game/StartedGame.h"
#include "player/Donations.h"
#include "services/logging/Complaints.h"
#include "shop/offers/GoldOffers.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "social/events/EventSetItemsUsage.h"
#include "social/events/MapCosting.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"

using Tables = GameTest;

TEST_F(Tables, AreReadWithoutARemark)
{
    Complaints complaints;
    StartGame();
    AssistAbilityCardCollection::Current();
    AssistAbilityBarFillData::Current();
    Donations::Load();
    GoldOffers::OfTitleMatches();
    GoldOffers::OfUpgrades();
    UnownedCharacterOffers::Current();
    EventSetItemsUsage::Load();
    BattleGroupsCosting::Load();
    AllianceWarRewards::Load();
    AllianceWarScoreInfo::Load();
    EXPECT_EQ(complaints.Heard(), "");
}
