/*
 * Checks the player's wrestlers: how copies are counted, how they are ranked, saved and shown to
 * others, and how their rests and free agent times run. The fixture gives the player three
 * one-star wrestlers at a fixed time. Timed tests move now and then call an update method, which
 * brings the stored remaining time up to date before it is read. Saving is tested by packing to
 * text, loading that and packing again.
 */
#include "core/balancing/GameVariables.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/CharacterDataSummary.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// The fixture adds them in this order, which decides between equal ratings later.
constexpr auto titan = static_cast<eCharacterNames>(2), juniper = static_cast<eCharacterNames>(11),
               falcon = static_cast<eCharacterNames>(6);

std::vector<eCharacterNames> Names(const PlayerData::OwnedCharacters& characters)
{
    std::vector<eCharacterNames> names;
    for (const auto& it : characters) names.push_back(it->m_CharacterName);
    return names;
}

}

class Characters : public OnePlayer
{
protected:
    Characters()
    {
        // Set before the wrestlers are added, so that tests can write times as begin plus the
        // seconds passed.
        now = begin;
        for (eCharacterNames name : {titan, juniper, falcon})
            EXPECT_TRUE(Player().AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, ""));
    }
    // Finds only the one-star wrestler and dereferences the result, so he must be owned.
    CharacterDetails& Get(eCharacterNames name) { return *Player().GetOwnedCharacterDetails(name, eRarity::STAR_1); }

    static constexpr int64_t begin = 10'000;
};

TEST_F(Characters, AreAddedAndTakenByCopies)
{
    EXPECT_TRUE(Player().AddedCharactersToOwnedList(titan, eRarity::STAR_1, 2, ""));
    EXPECT_FALSE(Player().AddedCharactersToOwnedList(eCharacterNames::None, eRarity::STAR_1, 2, ""));
    // Two more copies of a wrestler don't add a second mark: three wrestlers, three marks.
    EXPECT_EQ(Player().m_newOwnedCharacters.size(), 3u);
    EXPECT_EQ(Player().ReturnCharacterCount(titan, eRarity::STAR_1), 3);
    Player().RemoveCharacterFromOwnedList(titan, eRarity::STAR_1, 2);
    EXPECT_EQ(Player().ReturnCharacterCount(titan, eRarity::STAR_1), 1);
    // The last copy takes the wrestler himself away, and his mark as new with him.
    Player().RemoveCharacterFromOwnedList(titan, eRarity::STAR_1, 1);
    EXPECT_FALSE(Player().IsCharacterOwned(titan, eRarity::STAR_1));
    EXPECT_EQ(Player().m_newOwnedCharacters.size(), 2u);
}

/// If the player gets the same wrestler with more stars, only the new one is marked as new.
TEST_F(Characters, AreNewEachByItselfThoughTheyHaveOneName)
{
    Player().m_newOwnedCharacters.clear();
    EXPECT_TRUE(Player().AddedCharactersToOwnedList(titan, eRarity::STAR_3, 1, ""));
    const std::string older = Get(titan).GetCharacterKey();
    // The one mark left must not be the key of the one-star wrestler, so the key has to depend on
    // more than the name.
    EXPECT_THAT(Player().m_newOwnedCharacters, testing::ElementsAre(testing::Ne(older)));
    Player().RemoveCharacterFromOwnedList(titan, eRarity::STAR_1, 1);
    // Removing the one-star wrestler must leave the mark of his three-star namesake.
    EXPECT_EQ(Player().m_newOwnedCharacters.size(), 1u);
}

TEST_F(Characters, TheBestComeFirstAndEqualOnesInTheirOrder)
{
    Get(titan).m_CharRating = 50.2f;
    Get(juniper).m_CharRating = Get(falcon).m_CharRating = 70.5f;
    EXPECT_THAT(Names(Player().GetTopCharacters(2)), ElementsAre(juniper, falcon));
    // Asking for more than there are gives all of them.
    EXPECT_THAT(Names(Player().GetTopCharacters(9)), ElementsAre(juniper, falcon, titan));
    // Each rating is rounded up before adding: 50.2 counts as 51 and 70.5 as 71, together 193.
    EXPECT_EQ(Player().GetTotalRating(), 51 + 71 + 71);
    // 193 / 3 = 64.3, rounded up to 65. The unrounded ratings would give 63.7, and so 64.
    EXPECT_EQ(Player().GetAverageRating(), 65);
    // An average over no wrestlers is 0, not a division by zero.
    EXPECT_EQ(Player().GetAverageTopCharacterRating(0), 0.0f);
    EXPECT_TRUE(Player().DoesContainCharacterWithNames({titan}));
    EXPECT_FALSE(Player().DoesContainCharacterWithRarities({eRarity::STAR_5, eRarity::HERO}));
    // An empty list of names matches nobody.
    EXPECT_FALSE(Player().DoesContainCharacterWithNames({}));

    Get(juniper).m_CharRating = 9000.0f; // the wrestler has been trained a lot
    // Adding a copy of falcon makes the player look for the best among all wrestlers, so juniper's
    // changed rating is noticed.
    EXPECT_TRUE(Player().AddedCharactersToOwnedList(falcon, eRarity::STAR_1, 1, ""));
    EXPECT_EQ(Player().m_bestCharacter.ID, juniper);
}

TEST_F(Characters, ArePackedWithAllThatThePlayerDidForThem)
{
    auto owned = Player().GetOwnedCharacter(titan, eRarity::STAR_1);
    owned->m_character->m_iCountAppliedODMatsMyType = 1;
    owned->m_character->m_FreeAgentActivatedTimeStamp = -1;
    EXPECT_EQ(owned->Pack(), "1|0|0|0|0|-1|1,0|0|0|0|0|-1|-1");
    // Shorter text is accepted, and the fields it lacks keep their values.
    EXPECT_TRUE(owned->LoadData("3|0|2|120"));
    EXPECT_EQ(owned->Pack(), "3|0|2|120|0|-1|1,0|0|0|0|0|-1|-1");
    // False reports the broken field, but the others are still read: "many" leaves the quantity at
    // 3, rank 99 is cut to the highest rank, level -4 becomes 0, and "4,1" makes 5 applied
    // materials.
    EXPECT_FALSE(owned->LoadData("many|99|-4|7|0|-1|4,1"));
    EXPECT_EQ(owned->GetQuantity(), 3);
    EXPECT_EQ(owned->m_character->m_currentRank, owned->m_character->MaxRank());
    EXPECT_EQ(owned->m_character->m_currentLevel, 0);
    EXPECT_EQ(owned->m_character->GetAppliedODMats(), 5);

    // a save in which a character has more ranks than there are today; they may come again
    const std::string further = "1|7|3|120|0|-1|1,0|0|0|0|0|-1|-1";
    EXPECT_TRUE(owned->LoadData(further));
    EXPECT_TRUE(owned->m_character->IsMaxedOut())
        << "the wrestler should count as fully trained, or the player would pay for nothing";
    // Packing gives back rank 7 and not today's highest, or one save would lose the further ranks
    // for good.
    EXPECT_EQ(owned->Pack(), further);

    const std::string stranger = "4711;3;2|0|0|5"; // a character who exists only in other tables
    EXPECT_TRUE(Player().LoadCharacter(stranger));
    // The unknown character can't be used, but his text is kept and written back unchanged, so
    // that saving doesn't delete him.
    EXPECT_TRUE(Player().PackCharacters().starts_with(stranger + "~"));
    EXPECT_FALSE(Player().LoadCharacter("who;3;2"));
}

TEST_F(Characters, RestAfterFightsAndCanBeWoken)
{
    PVP_CONFIG& config = GameVariables::Instance().m_PvPConfig;
    // Without scaling, the rest of a one-star wrestler is simply the 3600 seconds set here.
    config.useCoolDownScaling = false;
    config.coolDownCost1Star.CooldownTime = 3600;
    auto owned = Player().GetOwnedCharacter(titan, eRarity::STAR_1);
    EXPECT_EQ(owned->CalculateCoolDownCost(), 0);
    EXPECT_FALSE(Player().IsResting(*owned->m_character));
    owned->SetPVPCoolDownTimer(1, now, 1.0f);
    EXPECT_TRUE(Player().IsResting(*owned->m_character));
    struct Case
    {
        int64_t passed;
        int cost;
    };
    // The price to wake him falls with the time left. It is still 30 after 120 seconds, stays at 1
    // up to the last second, and is 0 only when the whole 3600 have passed.
    for (const Case& it : {Case{0, 30}, {119, 30}, {120, 30}, {3599, 1}, {3600, 0}}) {
        now = begin + it.passed;
        owned->UpdateCoolDownTimer();
        EXPECT_EQ(owned->CalculateCoolDownCost(), it.cost) << it.passed;
    }
    config = {};
    config.CoolDownXPMin = 1.0f;
    config.CoolDownXPMax = 51.0f;
    config.CoolDownTimeMin = 600.0f;
    config.CoolDownTimeMax = 1800.0f;
    // 26 lies halfway between 1 and 51, so the time is halfway between 600 and 1800, which is
    // 1200. The factor 0.5 makes that 600.
    owned->SetPVPCoolDownTimer(26, 0, 0.5f);
    EXPECT_EQ(owned->m_PVPCoolDownTimer.m_TimeInSeconds, 600);
}

TEST_F(Characters, NobodyWaitsForAClockThatWasAhead)
{
    auto owned = Player().GetOwnedCharacter(titan, eRarity::STAR_1);
    constexpr int64_t day = 86'400, year = 365 * day;
    // All three timers start while the clock is a year ahead, and are looked at after it has been
    // put right. Counted plainly, each would have more than a year left; instead none may exceed
    // its usual full length.
    now += year;
    owned->SetPVPCoolDownTimer(1, now, 1.0f);
    ASSERT_TRUE(owned->ApplyFreeAgent());
    Player().SetAdCoolDownTimeStamp();
    now -= year;
    owned->UpdateCoolDownTimer();
    EXPECT_LE(owned->m_PVPCoolDownTimer.m_TimeLeftInSeconds, 86'400);
    owned->UpdateFreeAgentTime();
    EXPECT_LE(owned->m_character->m_FreeAgentTimeRemaining,
              GameVariables::Instance().m_FreeAgentConfigData.FreeAgentActiveTimeDurationInSecs);
    EXPECT_LE(Player().UpdateAdsTime(), Player().AdCoolDownTimeInSec);
    // A day and a second are enough to end the rest, so the timer really runs on from the
    // corrected time.
    now += day + 1;
    owned->UpdateCoolDownTimer();
    EXPECT_EQ(owned->CalculateCoolDownCost(), 0);
}

TEST_F(Characters, AFreeAgentIsActiveForATimeAndThenIdle)
{
    FreeAgentConfigData& config = GameVariables::Instance().m_FreeAgentConfigData;
    config.FreeAgentActiveTimeDurationInSecs = 3600;
    config.FreeAgentInactiveTimeDurationInSecs = 7200;
    auto owned = Player().GetOwnedCharacter(titan, eRarity::STAR_1);
    ASSERT_TRUE(owned->ApplyFreeAgent());
    // A wrestler who is already active can't be applied again.
    EXPECT_FALSE(owned->ApplyFreeAgent());
    struct Case
    {
        int64_t passed;
        bool isActive;
        int64_t left;
    };
    // Both phases count from the activation: 3600 - 1000 = 2600 left while active, then 3600 +
    // 7200 - 5000 = 5800 left of the idle time, and 1 second left at 10,799.
    for (const Case& it : {Case{1000, true, 2600}, {5000, false, 5800}, {10'799, false, 1}}) {
        now = begin + it.passed;
        owned->UpdateFreeAgentTime(); // ends a free agent's time if it is over
        owned->UpdateFreeAgentTime();
        EXPECT_EQ(owned->m_character->m_IsFreeAgentTypeActive, it.isActive) << it.passed;
        EXPECT_EQ(owned->m_character->m_FreeAgentTimeRemaining, it.left) << it.passed;
    }
    now += 1;
    owned->UpdateFreeAgentTime();
    // At 10,800 seconds both phases are over, and -1 stands for no activation.
    EXPECT_EQ(owned->m_character->m_FreeAgentActivatedTimeStamp, -1);
}

TEST_F(Characters, StayFreeAgentsWhenTheGameStartsAnew)
{
    auto owned = Player().GetOwnedCharacter(titan, eRarity::STAR_1);
    ASSERT_TRUE(owned->ApplyFreeAgent());
    now += 600;
    auto loaded = COwnedCharacter::Make(titan, eRarity::STAR_1);
    // The 600 seconds pass without an update, so the loaded wrestler must get his remaining time
    // from the saved moment of activation.
    ASSERT_TRUE(loaded->LoadData(owned->Pack()));
    loaded->UpdateFreeAgentTime();
    EXPECT_TRUE(loaded->m_character->m_IsFreeAgentTypeActive);
    EXPECT_EQ(loaded->m_character->m_FreeAgentTimeRemaining,
              GameVariables::Instance().m_FreeAgentConfigData.FreeAgentActiveTimeDurationInSecs - 600);

    // One second past the end, so that the next update closes the active time.
    now += loaded->m_character->m_FreeAgentTimeRemaining + 1;
    loaded->UpdateFreeAgentTime();
    EXPECT_FALSE(loaded->m_character->m_IsFreeAgentTypeActive)
        << "the wrestler's contract has ended, and a rest should follow";
    // A second update works out how long the rest lasts, which the next line needs.
    loaded->UpdateFreeAgentTime();
    now += loaded->m_character->m_FreeAgentTimeRemaining + 1;
    loaded->UpdateFreeAgentTime();
    EXPECT_EQ(loaded->m_character->m_FreeAgentActivatedTimeStamp, -1)
        << "the wrestler has rested, and should wait for the player";
    loaded->ActivateFreeAgentMaterial();
    EXPECT_TRUE(loaded->m_character->m_IsFreeAgentTypeActive);
}

TEST_F(Characters, AreShownToOthersInTheProfile)
{
    // A fourth copy, but titan still counts once, so the profile shows 3 wrestlers.
    Player().AddedCharactersToOwnedList(titan, eRarity::STAR_1, 1, "");
    PlayerProfileData own, seen;
    own.UpdateMyProfileData();
    // a name with the separator between fields, which is left out when the name is saved
    own.AllianceName = "The `Quiet` Ones";
    EXPECT_TRUE(own.Pack().ends_with('`'));
    seen.Load(own.Pack());
    EXPECT_EQ(seen.Pack(), own.Pack());
    EXPECT_EQ(seen.AllianceName, "The Quiet Ones");
    EXPECT_EQ(seen.TotalNumberOfHeroes, 3);
    EXPECT_EQ(seen.GetTopCharacters(6)[2]->CharacterRating(), own.GetTopCharacters(6)[2]->CharacterRating());
    // With three wrestlers, the places after them are empty, and callers must check for that.
    EXPECT_FALSE(seen.GetTopCharacters(6)[3]);
    seen.Load("7`8`9");
    // Text with too few fields must leave the profile as it was.
    EXPECT_EQ(seen.Pack(), own.Pack());
}

TEST_F(Characters, TravelAsASummary)
{
    CharacterDataSummary sent(Get(titan)), received;
    // Changed after the summary was made, so that the rank must come through the text and can't
    // match by chance.
    sent.m_rank = 2;
    received.Load(sent.Pack());
    EXPECT_TRUE(sent.Pack().starts_with("291;091;291;"));
    EXPECT_EQ(received.Pack(), sent.Pack());
}
