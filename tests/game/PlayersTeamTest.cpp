// The player's team for a fight, and the team's training.
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "game/StartedGame.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "support/GameProcess.h"

namespace {

using PlayersTeam = GameTest;

PlayerData& Player() { return PlayerData::Current(); }
TalentTreeManager& Talents() { return TalentTreeManager::Current(); }

// Joins the packed teams and the packed talents into one string, so that a single comparison
// covers both.
std::string TeamsAndTalents() { return Player().m_teamSystem->Pack() + "\n" + Talents().m_PlayerTalentData.Pack(); }

}

// GoogleTest skips tests whose names begin with DISABLED_ in a normal run. The last test here
// starts this one by name in a process of its own, ahead of IsStillChosen, which reads the text
// written below.
TEST_F(PlayersTeam, DISABLED_IsChosen)
{
    StartGame();
    const std::string before = TeamsAndTalents();
    TeamSystem& teams = *Player().m_teamSystem;
    ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Granite, eRarity::STAR_5, 1, ""));
    const auto granite = Player().GetOwnedCharacter(eCharacterNames::Granite, eRarity::STAR_5)->m_character;
    teams.m_pveStoryTeam.SetCharacterForSlot(granite, 1);
    teams.m_pveStoryTeam.SetHealthForSlot(321.0f, 1);
    teams.m_pvpEventTeam.SetCharacterForSlot(granite, 0);
    Talents().AddTalentPoints(5);
    ASSERT_TRUE(Talents().UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 3));
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS | eSave::TALENT_PROGRESS_DATA);
    UiPlayer::RunFrames(2);
    // If the changes left the packed text as it was, the comparison in the next process would
    // prove nothing.
    EXPECT_NE(TeamsAndTalents(), before);
    ASSERT_TRUE(Files::Write(GameProcess::Argument(), TeamsAndTalents()));
}
TEST_F(PlayersTeam, DISABLED_IsStillChosen)
{
    StartGame();
    // A file that can't be read gives "nothing", so the comparison fails instead of matching by
    // accident.
    EXPECT_EQ(TeamsAndTalents(), Files::Read(GameProcess::Argument()).ValueOr("nothing"));
    CharacterDetails* granite = Player().m_teamSystem->m_pveStoryTeam.GetCharacterForSlot(1);
    ASSERT_TRUE(granite);
    // Compares pointers: the slot must hold the very object in the owned list, not an equal copy.
    EXPECT_EQ(granite, Player().GetOwnedCharacterDetails(eCharacterNames::Granite, eRarity::STAR_5));
    EXPECT_FLOAT_EQ(granite->m_CurrentHealth, 321.0f);
}
TEST_F(PlayersTeam, AndItsTalentsAreTheSameTheNextTime)
{
    const TemporaryFolder data, notes;
    // The order matters: both processes share the data folder and the notes path, and the second
    // checks what the first left there.
    for (const char* test : {"PlayersTeam.DISABLED_IsChosen", "PlayersTeam.DISABLED_IsStillChosen"})
        EXPECT_EQ(GameProcess(test, data.Path(), notes / "chosen").Wait(), 0) << test;
}
