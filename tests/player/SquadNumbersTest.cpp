/*
 * Follows damage through the layers of a squad's numbers, from the plain value over overdrive,
 * talents and synergy to the class bonus. Each layer multiplies the result of the one before: a
 * plain 100 would give Titan 104, 110.24, 115.752 and at last 127.3272. The fixture provides the
 * talents and the story team, and Join fills its slots. The synergy rule is also tested on loose
 * characters that belong to no team.
 */
#include "player/OnePlayer.h"

#include "player/COwnedCharacter.h"
#include "roster/stats/EnhancementData.h"
#include "roster/stats/StatRow.h"
#include "roster/synergies/SynergyData.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"

#include <fmt/format.h>

class SquadNumbers : public OnePlayer
{
protected:
    SquadNumbers()
    {
        game.Make<TalentTreeManager>();
        Player().m_teamSystem->InitializeTeamSystem();
    }

    // The returned pointer doesn't own the character, so it is good only as long as the player
    // keeps the wrestler.
    CharacterDetails* Join(eCharacterNames name, int copies, int slot)
    {
        EXPECT_TRUE(Player().AddedCharactersToOwnedList(name, eRarity::STAR_3, copies, ""));
        const auto character = Player().GetOwnedCharacter(name, eRarity::STAR_3)->m_character;
        Team().SetCharacterForSlot(character, slot);
        return character.get();
    }
    Team& Team() { return Player().m_teamSystem->m_pveStoryTeam; }
};

TEST_F(SquadNumbers, GrowLayerByLayer)
{
    Team().UpdateVudNewUnlockLevel("1,1,1,1,1");
    // The player gets three copies of Titan: the first one is the wrestler, and the other two give two levels of
    // overdrive.
    CharacterDetails* titan = Join(eCharacterNames::Titan, 3, 0);
    CharacterDetails* granite = Join(eCharacterNames::Granite, 1, 1);
    CharacterDetails* falcon = Join(eCharacterNames::Falcon, 1, 2);
    // These points come first, to pay for the upgrade. Three levels at 2 % give the factor 1.06
    // expected below.
    TalentTreeManager::Current().AddTalentPoints(3);
    // Raises damage by 2 % for each level of the talent.
    ASSERT_TRUE(TalentTreeManager::Current().UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 3));
    const CharacterDetails::Squad squad = Team().GetCharacters();
    GameVariables::Instance().ClassBonusConfig.PositiveBonus.m_fDamagePercent = 10.0f;
    GameVariables::Instance().ClassBonusConfig.NegativeBonus.m_fDamagePercent = -5.0f;
    CharacterDetails opponent;
    opponent.m_characterColors = eCharacterColors::HIGHFLYER;
    CharacterDetails::CalculatePlayerClassBonusStat_1v1(squad, &opponent, {});

    fmt::print("{:<8}{:>8}{:>10}{:>9}{:>9}{:>8}\n", "damage", "plain", "overdrive", "talents", "synergy", "class");
    for (const CharacterDetails* it : {titan, granite, falcon}) {
        const float plain = it->GetUpgraded(Stats::damage, 0, 0), overdrive = plain + it->m_MyOverDriveBoost.m_fDamage;
        fmt::print("{:<8}{:>8.2f}{:>10.2f}{:>9.2f}{:>9.2f}{:>8.2f}\n", it->m_name, plain, overdrive, it->m_Damage,
                   it->m_DamageSynergy, it->m_DamageClassBonus);
        // Titan's two overdrive levels add 4 % of the plain damage; the others came as single
        // copies and have no boost.
        EXPECT_FLOAT_EQ(overdrive, plain * (it == titan ? 1.04f : 1.0f));
        EXPECT_FLOAT_EQ(it->m_Damage, overdrive * 1.06f);
        // 5 % more, since two strong wrestlers in the team give everybody 2.5 % each.
        EXPECT_FLOAT_EQ(it->m_DamageSynergy, it->m_Damage * 1.05f);
    }
    EXPECT_FLOAT_EQ(titan->m_DamageClassBonus, titan->m_DamageSynergy * 1.1f);
    // Falcon neither gains nor loses against a HIGHFLYER, so neither the 10 % nor the -5 % shows
    // up.
    EXPECT_FLOAT_EQ(falcon->m_DamageClassBonus, falcon->m_DamageSynergy);
}

TEST_F(SquadNumbers, CountEverybodyWhoBringsASynergyAbout)
{
    const auto data = std::make_shared<SynergyData>(
        SynergyData{.m_eStatType = eCharStatTypeID::Damage, .m_fStatBoost = 5.0f, .m_fStatBoostMax = 10.0f});
    CharacterDetails giver, first, second, receiver;
    // The giver asks for Titan and Oak. The receiver is neither of them and still gets the boost.
    giver.m_SynergyList = {{.m_Requirements = {{eCharacterNames::Titan, eCharacterNames::Oak}}, .m_SynergyData = data}};
    first.m_eNames = first.m_IsActualChar = eCharacterNames::Titan;
    second.m_eNames = second.m_IsActualChar = eCharacterNames::Oak;
    receiver.m_eNames = receiver.m_IsActualChar = eCharacterNames::Baker;
    receiver.m_characterRarity = eRarity::STAR_4;
    receiver.m_Damage = 100.0f;
    // A null pointer among the characters must be passed over. The results are written into the
    // characters themselves.
    CharacterDetails::ComputeTotalStatsFromSynergies({&giver, &first, &second, nullptr, &receiver});
    // 17 % is more than a single boost between 5 % and 10 % could give, so Titan and Oak must both
    // count.
    EXPECT_FLOAT_EQ(receiver.m_DamageSynergy, 117.0f);
}
