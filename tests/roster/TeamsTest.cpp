#include "roster/StarterRoster.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamOwner.h"
#include "roster/teams/TeamSystem.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace {

/// A player who owns all characters.
class Collector : public TeamOwner
{
public:
    Collector()
    {
        const CharMasterCollection& roster = StarterRoster();
        for (const auto& [key, original] : roster.CharacterDictionary())
            m_characters.push_back(roster.MakeCharacter(original->m_eNames, original->m_characterRarity));
    }
    int PlayerLevel() const override { return 3; } // three places in a team are open at this level
    std::shared_ptr<CharacterDetails> FindCharacter(const std::string& key) const override
    {
        for (const auto& character : m_characters)
            if (character->GetCharacterKey() == key) return character;
        return nullptr;
    }
    std::shared_ptr<TeamManager> FindManager(const std::string& key) const override
    {
        return m_manager && m_manager->GetManagerKey() == key ? m_manager : nullptr;
    }
    bool IsResting(const CharacterDetails&) const override { return false; }

    std::vector<std::shared_ptr<CharacterDetails>> m_characters;
    std::shared_ptr<TeamManager> m_manager;
};

struct Teams : testing::Test
{
    Teams()
    {
        teams.InitializeTeamSystem();
        for (int i = 0; i < 3; ++i)
            teams.m_pveStoryTeam.SetCharacterForSlot(owner.m_characters[static_cast<size_t>(i)], i);
    }

    Collector owner;
    TeamSystem teams{owner};
};

}

TEST_F(Teams, ComeBackFromTheSave)
{
    teams.m_pveStoryTeam.SetHealthForSlot(10.0f, 1);
    const std::string text = teams.Pack();
    TeamSystem loaded(owner);
    loaded.InitializeTeamSystem();
    loaded.LoadData(text);
    EXPECT_EQ(loaded.Pack(), text);
    ASSERT_EQ(loaded.m_pveStoryTeam.GetNonEmptySlotCount(), 3);
    EXPECT_EQ(loaded.m_pveStoryTeam.GetCharacterListForTeam()[2], owner.m_characters[2].get());
    EXPECT_FLOAT_EQ(loaded.m_pveStoryTeam.m_characterSlots[1].m_SlotHealth, 10.0f);
}

/// A wound so small that the screen shows full health doesn't count. Otherwise, first aid would be sold for it.
TEST_F(Teams, HaveNoWoundsThatCannotBeSeen)
{
    CharacterDetails& member = *teams.m_pveStoryTeam.GetCharacterForSlot(0);
    const float all = std::ceil(member.m_Health);
    member.SetCurrentHealth(all - 0.01f);
    EXPECT_EQ(member.m_CurrentHealth, member.m_Health);
    member.SetCurrentHealth(all - 1.0f);
    EXPECT_LT(member.m_CurrentHealth, member.m_Health);
}

TEST_F(Teams, KeepWhatClosedSlotsHold)
{
    Team& team = teams.m_pveStoryTeam;
    team.UpdateVudNewUnlockLevel("1,1,5,9,9");
    EXPECT_EQ(team.GetUnlockedSlotCountForLevel(5), 3);
    team.m_characterSlots[2].m_SlotUnlocked = 0; // locks the place, which is open at the player's level
    team.ResetAllPlayerSelections();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(!!team.m_characterSlots[static_cast<size_t>(i)].m_characterRef, i == 2);
}

TEST_F(Teams, ReadWhatIsLeftOfADamagedSave)
{
    const std::string text = teams.Pack();
    std::mt19937 random(12);
    for (size_t length = 0; length <= text.size(); ++length) {
        std::string damaged = text.substr(0, length);
        if (length > 0) damaged[random() % length] = static_cast<char>(random() % 256);
        TeamSystem loaded(owner);
        loaded.InitializeTeamSystem();
        loaded.LoadData(damaged);
        EXPECT_EQ(loaded.m_pveStoryTeam.Count(), 5);
    }
}

/// The player's other device has newer content, so this one doesn't know a wrestler in the team. The wrestler's place
/// must be kept.
TEST_F(Teams, KeepThePlaceOfAWrestlerWhomOnlyAnotherDeviceKnows)
{
    const std::string text = teams.Pack();
    const auto newest = owner.m_characters[1];
    std::erase(owner.m_characters, newest);
    TeamSystem here(owner), there(owner);
    here.InitializeTeamSystem();
    here.LoadData(text);
    EXPECT_EQ(here.m_pveStoryTeam.GetNonEmptySlotCount(), 2);
    owner.m_characters.push_back(newest);
    there.InitializeTeamSystem();
    there.LoadData(here.Pack());
    EXPECT_EQ(there.m_pveStoryTeam.GetCharacterForSlot(1), newest.get());
}

/// Some managers exist only in a player's own table, which is loaded after the save. The team must keep such a manager.
TEST_F(Teams, KeepAManagerWhoIsntKnownYet)
{
    const auto baron = owner.m_manager = std::make_shared<TeamManager>();
    baron->m_eNames = eTeamManagerName::Baron;
    teams.m_pveStoryTeam.SetTeamManagerSlot(baron->GetManagerKey());
    const std::string text = teams.Pack();
    owner.m_manager = nullptr;
    TeamSystem loaded(owner);
    loaded.InitializeTeamSystem();
    loaded.LoadData(text);
    EXPECT_FALSE(loaded.m_pveStoryTeam.GetTeamManager());
    owner.m_manager = baron;
    EXPECT_EQ(loaded.m_pveStoryTeam.GetTeamManager(), baron);
}
