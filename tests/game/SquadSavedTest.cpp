// Tests that the training of wrestlers and managers is saved completely.
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "game/KilledAgainAndAgain.h"
#include "game/RemoteSwitches.h"
#include "game/Shopper.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/Training.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eTalentType.h"
#include "roster/managers/TeamManager.h"
#include "support/Dice.h"

#include <fstream>
#include <random>

namespace {

CharacterDetails& Titan()
{
    return *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1);
}
COwnedCharacter& Baker() { return *PlayerData::Current().GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_3); }
TeamManager& Baron()
{
    return *PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron)->m_TeamManager;
}
ItemInfo Stone()
{
    return ItemInfo::Of(eItemCategory::OVERDRIVE_MATERIAL, static_cast<int>(eRarity::STAR_3),
                        static_cast<int>(Baker().m_character->m_characterColors), 1);
}

/// Describes what the player has for training, and the ranks and levels that have been reached with it.
std::string Books(Shopper& player)
{
    const ItemInventory& items = player.Data().m_inventory->m_ItemsInventory;
    const auto count = [&](const std::vector<ItemInfo>& kinds) {
        int things = 0;
        for (const ItemInfo& item : kinds) things += items.Count(item.Id());
        return things;
    };
    const auto describe = [&](auto& who) {
        const Training training(who);
        return Text::Format("{0} to train with, {1} to promote with, rank {2}, level {3}, experience {4}",
                            training.All().size(), count(training.Materials()), who.m_currentRank, who.m_currentLevel,
                            who.m_currentXp);
    };
    return Text::Format("{0} cash, {1} stones, {2} of them used, {3} talent points, {4} of them spent; ",
                        player.Data().m_wallet.Cash(), count({Stone()}), Baker().m_character->GetAppliedODMats(),
                        TalentTreeManager::Current().GetLifetimeTalentPointsReceived(),
                        TalentTreeManager::Current().GetTalentPointsInvestedInCategory(eTalentCategoryType::DEFENCE)) +
           Text::Format("Titan: {0}; Baron: {1}", describe(Titan()), describe(Baron()));
}
int Sum(const std::string& books) { return static_cast<int>(std::hash<std::string>()(books) % 1'000'000'007u); }

void Expect(bool isPaid) { EXPECT_TRUE(isPaid); }

/// Does the next step of a character's or manager's training: wins what is missing, or uses it.
void Raise(PlayerData& player, auto& who, const std::function<void()>& beginAnew)
{
    const Training training(who);
    if (training.IsMaxedOut()) {
        beginAnew();
    } else if (const std::optional<ItemInfo> missing = training.MissingItem()) {
        player.m_inventory->m_ItemsInventory.Add(missing->Id(), std::max(missing->Quantity, 2));
    } else if (!training.IsPossible()) {
        player.m_wallet.AttemptCredit(eCurrency::Cash, 300, "");
    } else if (training.CanPromote()) {
        training.Promote(Expect);
    } else {
        training.Train(training.SuggestedUnits(), Expect);
    }
}

void Overdrive(PlayerData& player)
{
    const ItemInfo stone = Stone();
    if (Baker().Use(stone)) return;
    if (player.m_inventory->m_ItemsInventory.Count(stone.Id()) == 0) {
        player.m_inventory->m_ItemsInventory.Add(stone.Id(), 3);
        return;
    }
    // The player owned all characters already, so this one is removed and added anew.
    player.m_ownedCharacters.erase(PlayerData::KeyOf(eCharacterNames::Baker, eRarity::STAR_3));
    player.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_3, 1, "");
}

void Learn()
{
    TalentTreeManager& talents = TalentTreeManager::Current();
    if (talents.m_PlayerTalentData.AvailableTalentPoints == 0 && talents.GetLifetimeTalentPointsReceived() < 5)
        talents.AddTalentPoints(1);
    else if (!talents.UpgradeTalent(eTalentType::INCREASE_BASE_HEALTH, 0, 1))
        talents.ResetTalentTreeByCategory(eTalentCategoryType::DEFENCE, [](int, int price) {
            PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, price, "");
            bool isPaid = false;
            PlayerData::Current().m_wallet.AttemptDebit(eCurrency::Cash, price, "", [&](bool is) { isPaid = is; });
            return isPaid;
        });
}

/// Does what a player might do in one frame.
void LiveOn(PlayerData& player)
{
    static int frame = 0;
    switch (frame++ % 4) {
    case 0:
        return Raise(player, Titan(), [&] {
            player.m_ownedCharacters.erase(PlayerData::KeyOf(eCharacterNames::Titan, eRarity::STAR_1));
            player.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
        });
    case 1:
        return Raise(player, Baron(), [] { Baron().m_currentRank = Baron().m_currentLevel = 0; });
    case 2:
        return Overdrive(player);
    default:
        return Learn();
    }
}

}

TEST(SavedSquad, IsAsStrongTheNextTime)
{
    const auto give = [](eItemCategory item, int type, int subType, int count) {
        PlayerData::Current().m_inventory->m_ItemsInventory.Add({item, type, subType}, count);
    };
    const auto train = [](auto& who) {
        Training(who).Train(Training(who).SuggestedUnits(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    };
    const auto describe = [](PlayerData& data) {
        std::string all;
        for (const auto& [key, owned] : data.m_ownedCharacters) {
            CharacterDetails& character = *owned->m_character;
            character.InitCharacterDetails(true); // as the game does once the player is loaded
            owned->UpdateFreeAgentTime();
            all += Text::Format("{0}: {1} health, {2} power, overdrive {3}, skills {4} {5}, free agent {6}, {7}\n", key,
                                character.m_Health, character.m_Damage, character.m_OverDriveLevel,
                                character.m_iCountAppliedSmashSkill, character.m_iCountAppliedStealSkill,
                                character.m_IsFreeAgentTypeActive, character.GetCharacterPrefab(true));
        }
        return all + Text::Format("Baron: {0} rating\n", Baron().m_ManagerRating);
    };
    DateTime::SetClock([] { return DateTime::FromUnixSeconds(1'798'800'000.0); });
    // creates a save with this version: a version's first run changes the save by itself, which must not disturb the
    // comparisons below
    Shopper().Packed();
    std::string before, described;
    {
        Shopper player;
        PlayerData& data = player.Data();
        data.m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
        data.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
        data.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_3, 1, "");
        data.m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
        give(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1), 0, 9);
        give(eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L), -1, 9);
        train(Titan());
        train(Baron());
        Titan().SetOutfit(
            ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, eCharOutFitIDs::TitanCrimson));
        COwnedCharacter& baker = Baker();
        const eCharacterColors color = baker.m_character->m_characterColors;
        EXPECT_TRUE(baker.ApplyOverDriveMat(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplySmashingSkill(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplyStealSkill(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplyFreeAgent());
        TalentTreeManager::Current().AddTalentPoints(2);
        EXPECT_TRUE(TalentTreeManager::Current().UpgradeTalent(eTalentType::INCREASE_BASE_HEALTH, 0, 2));
        described = describe(data);
        before = player.Packed();
    }
    Shopper player;
    EXPECT_EQ(describe(player.Data()), described);
    EXPECT_EQ(player.Packed(), before);
    std::printf("%s", described.c_str());
    DateTime::SetClock({});
}

// --- Killed at any moment

/// Trains wrestlers until the program is killed; the test below does that again and again. At each start, reports
/// whether the saved data is whole: each change also stores a checksum of the data, in a number that nothing else uses.
TEST(SavedSquad, DISABLED_TrainsForEver)
{
    Shopper player;
    PlayerData& data = player.Data();
    if (data.m_ownedCharacters.empty()) {
        data.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
        data.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_3, 1, "");
        data.m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
    }
    // number of the story's season: in the first one (0), each change is saved at once; later, several changes share a
    // write
    const int season = NewDice()() % 2 ? 2 : 0;
    RemoteSwitches::Get().LocalSaveCounter = 5;
    int& noted = data.m_reservedStatus;
    const std::string books = Books(player);
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (noted == 0 || noted == Sum(books) ? "start whole " : "start BROKEN ") << books << std::endl;
    for (;;) {
        LiveOn(data);
        noted = Sum(Books(player));
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(season);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// Kills the game several times; tools/proof does so more often.
TEST(SavedSquad, IsNeverHalfTrainedWhenTheGameIsKilled) { KillAgainAndAgain("SavedSquad.DISABLED_TrainsForEver"); }
