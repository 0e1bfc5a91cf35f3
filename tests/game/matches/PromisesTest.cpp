// Tests that matches fulfil what the game's texts promise: those about talents and teams, and those on wrestlers'
// pages.
#include "support/Promises.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuestMatch.h"
#include "fight/moves/MoveMapBase.h"
#include "game/StartedGame.h"
#include "items/tables/Gacha.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/stats/InFight.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/squad/talents/TalentPlace.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "ui/framework/popups/Popups.h"

#include <gmock/gmock.h>

using enum eCharacterNames;

namespace {

using Squad = QuestMatch::Squad;

class PromisesOfPages : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
    }
};

/// Makes a wrestler as the player would own one, with the effects of the player's talents.
std::shared_ptr<CharacterDetails> Owned(eCharacterNames name)
{
    auto wrestler = Warehouse::Current().m_CharMasterCollection.MakeCharacter(name, eRarity::STAR_5);
    wrestler->InitCharacterDetails(true);
    return wrestler;
}

/// Starts a match between these teams, and returns the values of both wrestlers who begin it.
Promises::Figures LookAtFight(const Squad& players, const Squad& opponents,
                              const std::function<void(Promises::Figures&)>& more)
{
    bool hasBegun = false;
    const Connection bell = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    QuestMatch::Begin(players, opponents, eDifficulty::MEDIUM, eMatchType::STANDARD);
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return hasBegun; }, 60.0f));
    TindraRandomAI::Of(2)->DisableAIDecisions(true);
    UiPlayer::RunFrames(5);
    Promises::Figures figures = Promises::Look();
    if (more) more(figures);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    return figures;
}
Promises::Figures LookAtMatch(Squad players, Squad opponents,
                              const std::function<void(Promises::Figures&)>& more = nullptr)
{
    for (Squad* squad : {&players, &opponents})
        for (auto& member : *squad) member = member->ForQuickMatch();
    return LookAtFight(players, opponents, more);
}

}

/// How much experience the player gets from a reward of 1000 points of experience while a boost increases it.
static double ExperienceWithDrink()
{
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1), -1};
    if (!inventory.GetActiveBoostOfType(eBoostType::XP_BOOST)) {
        inventory.Add(drink);
        inventory.UseBoost(drink);
    }
    const XpLevels& levels = PlayerData::Current().m_XpLevels;
    const auto before = levels.m_CurrentTotalXp;
    RewardAnalyser::ProcessRewardList({{eItemCategory::XP, 0, -1, 1000}}, 1.0f, "TEST");
    return static_cast<double>(levels.m_CurrentTotalXp - before);
}

/// Notes how the energy that a fighter gets when tagged in has changed. The energy for a hit must not change.
static void CompareEnergyAfterTag(Promises::Changes& changes)
{
    constexpr auto talent = eTalentType::INCREASE_TAG_IN_ENERGY_RATE;
    EnergySystem& energy = *KRN::GetControlsScript(1)->MyEnergySystem();
    const auto gained = [&](auto get) {
        energy.m_energy = 0.0f;
        get();
        return std::exchange(energy.m_energy, 0.0f);
    };
    const float ofHit = gained([&] { energy.AddEnergyOnHit(); });
    const float ofTag = gained([&] {
        Talents::GainEnergy(*KRN::GetControlsScript(1), talent, Talents::Seconds(1, talent), {});
        UiPlayer::RunSeconds(Talents::Seconds(1, talent));
    });
    changes.Compare({{"energy", ofHit}}, {{"energy", ofTag}});
}

/// Measures three values of a hurt fighter and adds them to the list `figures`: the loss by bleeding, the strength of a
/// strike, and the price of a special.
static void LookAtHurt(Promises::Figures& figures)
{
    ControlsScript& own = *KRN::GetControlsScript(1);
    HealthManager& health = *own.m_healthManager;
    const float before = health.m_CurrentHealth = 0.4f * health.m_FullHealth;
    UiPlayer::RunFrames(30);
    figures["health lost by bleeding"] = before - health.m_CurrentHealth;
    health.ApplyDirectDamage(1.0f);
    UiPlayer::RunFrames(5);
    figures["blow while hurt"] = Promises::Look()["own tap"];

    EnergySystem& energy = *own.MyEnergySystem();
    for (const auto& [key, card] : own.GetMyMoveMap()->CurrentDeck()->m_cardDict) {
        if (card->m_specialTier != eCardTier::SP_SHARED) continue;
        energy.m_energy = 2.0f * card->m_cost;
        own.ConsumeEnergy(card, false);
        figures["energy of a special"] = 2.0f * card->m_cost - std::exchange(energy.m_energy, 0.0f);
    }
}

TEST_F(PromisesOfPages, TalentsDoWhatTheirTextsSay)
{
    using enum eTalentType;
    using Category = eTalentCategoryType;
    auto& unlocked = TalentTreeManager::Current().m_PlayerTalentData.UnlockedTalents;
    const auto look = [](Promises::Changes& changes) {
        return LookAtMatch({Owned(Titan)}, {Owned(Oak)}, [&](Promises::Figures& figures) {
            const ControlsScript &own = *KRN::GetControlsScript(1), &opponent = *KRN::GetControlsScript(2);
            for (const auto& [key, card] : own.GetMyMoveMap()->CurrentDeck()->m_cardDict)
                if (card->m_specialTier == eCardTier::SP_SUPER) figures["energy of a super"] = card->m_cost;
            for (const auto& ability : CharacterAbilities::GetAllAbilities(*opponent.m_CharacterDetailsRef))
                if (ability->m_eAbility == eCharacterAbility::HEALTH_BLEED) ability->StartAbilityForced(2);
            for (const auto& [name, value] : Promises::Look()) figures[name + " while he harms"] = value;
            CompareEnergyAfterTag(changes);
            LookAtHurt(figures);
        });
    };
    unlocked.clear();
    // must come first: this experience raises the player to a level at which opponents no longer spare beginners
    const double experience = ExperienceWithDrink();
    Promises::Changes none;
    const Promises::Figures before = look(none);
    constexpr int level = 5;
    for (const TalentPlace& place : {TalentPlace{INCREASE_ATTACK_DAMAGE, 0, Category::OFFENSE},
                                     {INCREASE_CRIT_RATE, 0, Category::OFFENSE},
                                     {INCREASE_CRIT_DAMAGE, 1, Category::OFFENSE},
                                     {INCREASE_ATTACK_WHEN_HEALTH_BELOW_50_PERCENT, 2, Category::OFFENSE},
                                     {INCREASE_BASE_HEALTH, 0, Category::DEFENCE},
                                     {INCREASE_BASE_BLOCK_RATE, 0, Category::DEFENCE},
                                     {DECREASE_CRIT_DAMAGE_OVER_TIME, 1, Category::DEFENCE},
                                     {REDUCE_DAMAGE_FROM_BLEED_POISON_STEAL_EFFECTS, 2, Category::DEFENCE},
                                     {INCREASE_XP_GAIN, 0, Category::SPECIAL},
                                     {REDUCE_SP3_COST, 1, Category::SPECIAL},
                                     {INCREASE_TAG_IN_ENERGY_RATE, 1, Category::SPECIAL},
                                     {ENERGY_RETURN_ON_SP1, 2, Category::SPECIAL}}) {
        unlocked = {{place.category, {{place.TalentTier, place.TalentType, level}}}};
        Promises::Changes changes{.percent = {{"any block", 100.0 * InFight::BlockedPart(0.0f)}}};
        changes.Compare(before, look(changes));
        changes.percent.emplace_back("of the experience itself", (ExperienceWithDrink() - experience) / 10.0);
        for (const char* language : {"German", "English"}) {
            Texts::SetLanguage(language);
            EXPECT_EQ(Promises::Broken(place.Description(level), changes), "") << EnumText(place.TalentType);
        }
    }
}

/// For each synergy, compares what one popup says about the full team with what another says while the partner is
/// missing.
TEST_F(PromisesOfPages, PartnersGiveWhatTheirTextsSay)
{
    for (const auto& [one, other] : {std::pair(Titan, Walrus), {Falcon, Comet}, {Scarecrow, Oak}}) {
        const Squad alone{Owned(one), Owned(Polar)}, both{Owned(one), Owned(other)};
        const Squad opponents{Owned(Polar), Owned(Baker)};
        Promises::Changes changes;
        changes.Compare(LookAtMatch(alone, opponents), LookAtMatch(both, opponents));
        CharacterDetails::Squad before{alone[0].get()}, now{both[0].get(), both[1].get()};
        GameManager::m_instance->m_gameMode = eGameMode::QUEST;
        CharacterDetails::ComputeTotalStatsFromSynergies(now);
        for (const char* language : {"German", "English"}) {
            Texts::SetLanguage(language);
            const auto broken = [&]<class Row>(const CharacterDetails::Squad& team, const Row*) {
                const auto popup = Popups::Open<PanelPopupSynergy>(*team.front(), eGameMode::QUEST, &team);
                std::vector<std::string> found;
                for (const Row* row : popup->Object().template GetAllInChildren<Row>())
                    found.push_back(Promises::Broken(row->labelDesc->Text(), changes));
                PopupManager::GetInstance()->DeactivatePopup();
                UiPlayer::RunSeconds(0.5f);
                return found;
            };
            const PanelPopupSynergyObject* offered = nullptr;
            const PanelPopupSynergyTeamObject* given = nullptr;
            EXPECT_THAT(broken(before, offered), testing::Contains("")) << EnumText(one);
            EXPECT_THAT(broken(now, given), testing::AllOf(testing::SizeIs(1), testing::Each(""))) << EnumText(one);
            EXPECT_THAT(broken(now, offered), testing::Contains(""))
                << EnumText(one) << ", whichever other wrestlers would fit";
        }
    }
}

/// A full team is told what it would gain by a new partner, who would have to replace somebody.
TEST_F(PromisesOfPages, AFullTeamIsPromisedWhatOneChangeBrings)
{
    const int places = PlayerData::Current().m_teamSystem->GetTeam(eGameMode::STORY_MODE)->GetUnlockedSlotCount();
    Squad owned;
    for (const eCharacterNames name : {Polar, Titan, Thistle, Granite, Anvil})
        if (std::ssize(owned) < places) owned.push_back(Owned(name));
    ASSERT_EQ(std::ssize(owned), places);
    const auto partner = Owned(Baker);
    CharacterDetails::Squad team;
    for (const auto& member : owned) team.push_back(member.get());
    const auto energyOf = [&]<class Row>(const CharacterDetails::Squad& members, const Row*) {
        CharacterDetails::ComputeTotalStatsFromSynergies(members);
        const auto popup = Popups::Open<PanelPopupSynergy>(*members.front(), eGameMode::STORY_MODE, &members);
        std::string found;
        for (const Row* row : popup->Object().template GetAllInChildren<Row>()) {
            const std::string text = row->labelDesc->Text();
            const size_t plus = text.find('+');
            if (text.find("Energy") != std::string::npos) found = text.substr(plus, text.find('%') - plus);
        }
        PopupManager::GetInstance()->DeactivatePopup();
        UiPlayer::RunSeconds(0.5f);
        return found;
    };
    const PanelPopupSynergyObject* offered = nullptr;
    const PanelPopupSynergyTeamObject* given = nullptr;
    const std::string promised = energyOf(team, offered);
    ASSERT_NE(promised, "");
    std::vector<std::string> brought;
    for (size_t i = 1; i < team.size(); ++i) {
        CharacterDetails::Squad changed = team;
        changed[i] = partner.get();
        brought.push_back(energyOf(changed, given));
    }
    EXPECT_THAT(brought, testing::Contains(promised));
}

TEST_F(PromisesOfPages, PartnersHelpAsMuchInEitherPopup)
{
    const Squad owned{Owned(Titan), Owned(Walrus)};
    const CharacterDetails::Squad team{owned[0].get(), owned[1].get()};
    CharacterDetails::ComputeTotalStatsFromSynergies(team);
    const auto popup = Popups::Open<PanelPopupTeamInfo>(*team.front(), eGameMode::QUEST, true);
    const std::string told = popup->labelTeam->Text();
    EXPECT_NE(told, "");
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    const auto synergies = Popups::Open<PanelPopupSynergy>(*team.front(), eGameMode::QUEST, &team);
    EXPECT_EQ(synergies->labelTeamRatingBoost->Text(), told);
}

/// A passive ability has no end, so the duration in the manager's table must be ignored.
TEST_F(PromisesOfPages, WhatAManagerAlwaysGivesDoesntEnd)
{
    TeamManager manager = Warehouse::Current().m_TeamManagerCollection.TeamManagerList().front();
    for (const float seconds : {0.0f, 1.0f}) {
        manager.m_teamManagerAbilities.m_TeamManagerAbilityList = {{.m_ability = eCharacterAbility::DAMAGE,
                                                                    .m_abilityTrigger = eAbilityTriggerType::PASSIVE,
                                                                    .m_probabilityMin = 100.0f,
                                                                    .m_durationMin = seconds,
                                                                    .m_paramterMin = 0.5f}};
        const Squad players{Owned(Titan)->ForQuickMatch()}, opponents{Owned(Oak)->ForQuickMatch()};
        const double alone = LookAtFight(players, opponents, nullptr)["own tap"];
        manager.GiveAbilities(*players.front());
        const auto wait = [](Promises::Figures& figures) {
            UiPlayer::RunSeconds(2.0f);
            figures = Promises::Look();
        };
        EXPECT_NEAR(LookAtFight(players, opponents, wait)["own tap"], 1.5 * alone, 0.01) << seconds;
    }
}

/// Loot cases must not contain skill tickets of this kind: they are for a move that lasts as long as its button is
/// held, which no deck has yet.
TEST_F(PromisesOfPages, NobodyIsDealtATicketThatTeachesNothing)
{
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection)
        for (const GachaItemOption& option : gacha.m_GachaOption)
            for (const GachaItem& item : option.Items())
                EXPECT_NE(item.m_ItemCategory, eItemCategory::SKILL_MATERIAL_SMASH)
                    << EnumText(gacha.m_eGachaCollectionType);
}
