// The player fills the story's team: slots, list, filters, and back again.
#include "core/balancing/GameVariables.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "game/SavedPlayer.h"
#include "game/matches/StoryRoad.h"
#include "modes/events/EventData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/PanelPopupCooldown.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/team/popups/PanelPopupManagerInfo.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "support/KeyPlayer.h"
#include "support/UiPlayer.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/cards/Duelist.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

void Own(std::initializer_list<eCharacterNames> names)
{
    for (eCharacterNames name : names)
        RewardAnalyser::ProcessItem(
            ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(name), static_cast<int>(eRarity::STAR_1), 1), 1,
            "");
}

/// The screen below the team builder, for modes that have none of their own.
PanelBase& Home() { return *UIManager::GetInstance()->GetMenuScreen("PanelMenuHome"); }

void Tap(SceneObject& object)
{
    UiPlayer::Click(object);
    UiPlayer::RunSeconds(0.4f);
}

/// The characters that the list shows, with a mark for those picked.
std::vector<std::string> Listed(const PanelMenuSquadSelectTeam& builder)
{
    std::vector<std::string> names;
    for (const auto* entry : builder.gridList->Object().GetAllInChildren<PanelMenuSquadSelectListObject>())
        if (entry->Who().Valid()) names.push_back((entry->Selected() ? "*" : "") + EnumText(entry->Who().ID));
    return names;
}
PanelMenuSquadSelectListObject& Entry(const PanelMenuSquadSelectTeam& builder, eCharacterNames name)
{
    for (auto* entry : builder.gridList->Object().GetAllInChildren<PanelMenuSquadSelectListObject>())
        if (entry->Who().ID == name) return *entry;
    throw std::runtime_error("the wrestler isn't in the list");
}
/// Opens the page for a map on which men and women wait. The team has a strong man, and a woman of this level.
const PanelMenuSquadSelectTeam& ForMenAndWomen(int levelOfWoman)
{
    constexpr int medium = 1;
    StoryTeam().ResetAllPlayerSelections();
    const auto join = [](eCharacterNames name, int slot, int rank, int level) {
        const auto& owned = PlayerData::Current().GetOwnedCharacter(name, eRarity::STAR_1)->m_character;
        owned->InitCharacterDetailsForRankAndLevel(rank, level);
        StoryTeam().SetCharacterForSlot(owned, slot);
    };
    join(eCharacterNames::Titan, 0, 2, 3);
    join(eCharacterNames::Juniper, 1, 0, levelOfWoman);
    const std::shared_ptr<EpisodeData> evening = EpisodeData::LoadFromFile("LocalHall_1");
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::STORY_MODE, .episode = evening, .difficulty = medium},
                                   {});
    UiPlayer::RunSeconds(1.0f);
    return *PanelMenuSquadSelectTeam::Get();
}
std::vector<std::string> Members()
{
    std::vector<std::string> names;
    for (const CharacterDetails* member : StoryTeam().GetCharacterListForTeam())
        names.push_back(EnumText(member->m_eNames));
    return names;
}

}

using TeamBuilder = GameTest;

TEST_F(TeamBuilder, LeadsFromTheStoryOverTheListIntoTheFight)
{
    StartGame();
    Own({eCharacterNames::Falcon, eCharacterNames::Granite});
    StoryTeam().ResetAllPlayerSelections();
    StoryTeam().SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character, 0);
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_MATCH_CHANGE"));
    UiPlayer::Picture("builder");
    EXPECT_EQ(UiPlayer::TextOf(*builder.firstOpponent, "labelName"), "FALCON");
    const auto slots = builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>();
    ASSERT_EQ(slots.size(), 3u) << "of the locked slots, the player sees the next one only";
    EXPECT_TRUE(slots.back()->Locked());

    EXPECT_THAT(Members(), ElementsAre("Titan", "Falcon"))
        << "a place that was never taken is for somebody who can fight there: only men wait";
    Tap(slots[1]->Object());
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>(), "buttonSwap");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("builder_list");
    EXPECT_EQ(Listed(builder).size(), 4u);
    Tap(Entry(builder, eCharacterNames::Granite).Object());
    UiPlayer::Picture("builder_full");
    EXPECT_THAT(Members(), Not(Contains("Granite"))) << "nothing is written yet";
    const auto firstRating = [](const Grid& cards) {
        return cards.Object().GetInChildren<PanelMenuSquadObject>()->labelRating->Text();
    };
    const std::string titansRating = firstRating(*builder.gridSelected);
    PlayerData::Current()
        .GetOwnedCharacterDetails(eCharacterNames::Juniper, eRarity::STAR_1)
        ->InitCharacterDetailsForRankAndLevel(1, 0);
    Tap(builder.buttonList->Object());
    EXPECT_THAT(Members(), ElementsAre("Titan", "Granite"));
    EXPECT_EQ(firstRating(*builder.gridTeam), titansRating);
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_TEAM_EDIT_MEN")) << "she could only watch";
    EXPECT_EQ(builder.labelRatingTotal->Text(), titansRating) << "and makes nobody's chances better";
    PlayerData& player = PlayerData::Current();
    StoryTeam().SetCharacterForSlot(player.GetOwnedCharacter(eCharacterNames::Falcon, eRarity::STAR_1)->m_character, 1);
    Own({eCharacterNames::Oak});
    player.GetOwnedCharacterDetails(eCharacterNames::Oak, eRarity::STAR_1)->InitCharacterDetailsForRankAndLevel(1, 0);
    PlayerSaveData::OnChanged(eSave::MY_PLAYER);
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_TEAM_EDIT_BETTER")) << "somebody better has come";
    builder.ShowRule("Men only");
    PlayerSaveData::OnChanged(eSave::MY_PLAYER);
    EXPECT_EQ(builder.lblTeamDesc->Text(), "Men only") << "whatever else changes";
    UiPlayer::Picture("builder_done");
    UiPlayer::Click(builder, "buttonSelectTeam");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(StoryRoad::Story().State(), eMapStep::SELECT_NODE);
    EXPECT_FALSE(builder.IsWaiting());
}

/// A wrestler joins the player in the store, to which a button in the list has led. The list must then show this
/// wrestler.
TEST_F(TeamBuilder, ListsWrestlersWhoHaveJoinedMeanwhile)
{
    StartGame();
    StoryTeam().ResetAllPlayerSelections();
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const auto comeBack = [] {
        UiPlayer::RunSeconds(1.0f);
        ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORE);
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(1.0f);
    };
    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[1]->Object());
    builder.OnButton_GetMore();
    Own({eCharacterNames::Oak});
    comeBack();
    EXPECT_THAT(Listed(builder), Contains("Oak"));
    builder.OnButton_Back();
    Tap(builder.teamManager->Object());
    ASSERT_TRUE(builder.objManagerEmpty->IsActive());
    builder.OnButton_GetManager();
    PlayerData::Current().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
    comeBack();
    EXPECT_FALSE(builder.objManagerEmpty->IsActive());
}

TEST_F(TeamBuilder, GoesBackStepByStep)
{
    StartGame();
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const std::vector<std::string> before = Members();
    builder.OnButton_GetMore();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(builder.Object().IsActive())
        << "the team builder should be closed while the player looks around in the store";
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(builder.Object().IsActive());

    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[0]->Object());
    if (auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>()) {
        UiPlayer::Picture("builder_member");
        UiPlayer::Click(*popup, "buttonSwap");
        UiPlayer::RunSeconds(0.5f);
    }
    Tap(Entry(builder, eCharacterNames::Titan).Object());
    auto* filter = builder.Object().GetInChildren<PanelMenuFilterObject>();
    Tap(filter->widgetFilter->Object());
    UiPlayer::Picture("builder_filter");
    std::string way;
    const auto back = [&] {
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(0.7f);
        way += filter->FilterActive() ? "filter "
               : builder.ListActive() ? "list "
               : builder.IsWaiting()  ? "team "
                                      : "story ";
    };
    for (int i = 0; i < 3; ++i) back();
    EXPECT_EQ(way, "list team story ");
    EXPECT_EQ(Members(), before) << "the team should be as before, since the player chose nobody in the end";
}

TEST_F(TeamBuilder, RefusesATeamThatCantFight)
{
    StartGame();
    StoryRoad::PassNode(); // the next episode needs a man and a woman
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const auto titan = PlayerData::Current().GetTopCharacters(1).front()->m_character;
    for (const auto& [member, title] : {std::pair{std::shared_ptr<CharacterDetails>(), "Your team is empty"},
                                        std::pair{titan, "No woman in your team"}}) {
        StoryTeam().ResetAllPlayerSelections();
        StoryTeam().SetCharacterForSlot(member, 0);
        builder.Disable(true);
        builder.Enable(true);
        UiPlayer::RunSeconds(0.8f); // a price must be visible for a moment before it can be paid
        UiPlayer::Click(builder, "buttonSelectTeam");
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->labelTitle->Text(), title);
        UiPlayer::Click(*popup, "buttonCenter");
        UiPlayer::RunSeconds(0.5f);
    }
    EXPECT_TRUE(builder.IsWaiting());
}

/// The team is too weak, but the player has nobody better. So the game must advise training, not another look at the
/// team.
TEST_F(TeamBuilder, AdvisesTrainingWhereNobodyIsBetter)
{
    StartGame();
    // the team's rating counts 0 times, so any team is too weak
    GameVariables::Instance().PvEModeConfig.RatingWarningPopupMulti = 0.0f;
    const auto all = PlayerData::Current().GetTopCharacters(99);
    StoryTeam().ResetAllPlayerSelections();
    CharacterDetails& titan = *all.front()->m_character;
    titan.UpgradeLevel(titan.GetRequiredXPToLevelFromCurrent(1));
    for (size_t slot = 0; slot < all.size(); ++slot)
        StoryTeam().SetCharacterForSlot(all[slot]->m_character, static_cast<int>(slot));
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const auto answer = [&](const std::string& advice) {
        UiPlayer::RunSeconds(0.8f);
        UiPlayer::Click(builder, "buttonSelectTeam");
        UiPlayer::RunSeconds(0.5f);
        const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupRatingMismatch>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->labelEdit->Text(), advice);
        UiPlayer::Click(*popup, "buttonLeft");
        UiPlayer::RunSeconds(1.5f);
    };
    answer("Train");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::SQUAD);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuSquadInfoDetails>()->Who().ID, all.back()->m_character->m_eNames)
        << "who has trained less can learn more";
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORY);
    const auto better = ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Polar),
                                     static_cast<int>(eRarity::STAR_5), 1);
    RewardAnalyser::ProcessItem(better, 1, "");
    answer("Change team");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORY);
}

/// Men and women wait on the map, and each fights only opponents of the same sex. So a strong man doesn't make up for a
/// weak woman.
TEST_F(TeamBuilder, CountsNoStrongManForTheWomenAhead)
{
    StartGame();
    const PanelMenuSquadSelectTeam& builder = ForMenAndWomen(0);
    UiPlayer::Picture("builder_weak_women");
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_TEAM_EDIT_WEAK_WOMEN"));
    EXPECT_LT(std::stoi(builder.labelRatingTotal->Text()), std::stoi(builder.labelRatingTarget->Text()));
}

/// The page before the fight calls the same woman well ahead.
TEST_F(TeamBuilder, CallsNobodyWeakWhoIsBetterThanTheOpponents)
{
    StartGame();
    constexpr int trained = 3;
    const PanelMenuSquadSelectTeam& builder = ForMenAndWomen(trained);
    UiPlayer::Picture("builder_strong_woman");
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_MATCH_CHANGE"));
    EXPECT_EQ(std::stoi(builder.labelRatingTotal->Text()),
              static_cast<int>(CharacterDetails::GetTeamRating(StoryTeam().GetCharacterListForTeam())));
}

TEST_F(TeamBuilder, TellsOfAnOpponentWhatTheCardShows)
{
    StartGame();
    const PanelMenuSquadSelectTeam& builder = ForMenAndWomen(0);
    UiPlayer::Click(builder.firstOpponent->Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("builder_opponent");
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->objCard->labelRating->Text(), builder.firstOpponent->labelRating->Text());
    EXPECT_GT(std::stof(popup->labelHealth->Text()), builder.firstOpponent->ShownCharacter()->m_MinHealth);
}

TEST_F(TeamBuilder, SendsOnlyWholeTeamsOfOneGenderToVersus)
{
    StartGame();
    Own({eCharacterNames::Falcon});
    const PlayerData& player = PlayerData::Current();
    Team& team = player.m_teamSystem->m_pvpEventTeam;
    const auto owned = [&](eCharacterNames name) {
        return player.GetOwnedCharacter(name, eRarity::STAR_1)->m_character;
    };
    std::vector<SquadInfo> sent;
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVP_EVENT, .slots = 2},
                                   [&](const auto& ids) { sent = ids; });
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    const auto confirm = [&](std::shared_ptr<CharacterDetails> second) -> std::string {
        team.SetCharacterForSlot(owned(eCharacterNames::Titan), 0);
        team.SetCharacterForSlot(std::move(second), 1);
        builder.Disable(true);
        builder.Enable(true);
        UiPlayer::RunSeconds(0.8f); // a price must be visible for a moment before it can be paid
        UiPlayer::Click(builder, "buttonSelectTeam");
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
        if (!popup) return "";
        const std::string title = popup->labelTitle->Text();
        UiPlayer::Click(*popup, "buttonCenter");
        UiPlayer::RunSeconds(0.5f);
        return title;
    };
    EXPECT_EQ(confirm(nullptr), "Free slots");
    EXPECT_EQ(confirm(owned(eCharacterNames::Juniper)), "Men or women only");
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(confirm(owned(eCharacterNames::Falcon)), "");
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(TeamBuilder, TakesTheWrestlerPressedLastForTheOnlyPlace)
{
    StartGame();
    Own({eCharacterNames::Falcon, eCharacterNames::Baker});
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVP_EVENT, .slots = 1}, {});
    UiPlayer::RunSeconds(1.0f);
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[0]->Object());
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        Tap(Entry(builder, name).Object());
    EXPECT_THAT(Listed(builder), Contains("*Baker"));
    EXPECT_THAT(Listed(builder), Not(Contains("*Falcon")));
}

TEST_F(TeamBuilder, SwapsInWhoeverIsReadyAndBack)
{
    using enum eCharacterNames;
    StartGame();
    Own({Falcon, Baker, Oak});
    PlayerData& player = PlayerData::Current();
    player.GetOwnedCharacter(Baker, eRarity::STAR_1)->SetPVPCoolDownTimer(1, GameManager::TimeInSeconds(), 1.0f);
    Team& team = player.m_teamSystem->m_pvpEventTeam;
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVP_EVENT, .slots = 2}, {});
    UiPlayer::RunSeconds(1.0f);
    const auto press = [](eCharacterNames name) {
        for (auto* card : PanelMenuSquadSelectTeam::Get()->gridBench->Object().GetAllInChildren<PanelMenuSquadObject>())
            if (card->CharID() == name) return Tap(card->Object()), true;
        return false;
    };
    const auto members = [&] {
        std::vector<eCharacterNames> names;
        for (const CharacterDetails* member : team.GetCharacterListForTeam()) names.push_back(member->m_eNames);
        return names;
    };
    EXPECT_TRUE(press(Titan) && press(Falcon));
    EXPECT_THAT(members(), ElementsAre(Titan, Falcon));
    EXPECT_FALSE(press(Baker)) << "he rests";
    EXPECT_FALSE(press(Juniper)) << "men and women can't fight in one team";
    EXPECT_TRUE(press(Oak));
    EXPECT_THAT(members(), ElementsAre(Titan, Oak));
    EXPECT_TRUE(press(Falcon));
    EXPECT_THAT(members(), ElementsAre(Titan, Falcon));
}

TEST_F(TeamBuilder, LetsARestingWrestlerWakeForAPrice)
{
    StartGame();
    auto& player = PlayerData::Current();
    const auto titan = player.GetTopCharacters(1).front();
    titan->SetPVPCoolDownTimer(1, GameManager::TimeInSeconds(), 1.0f);
    player.m_wallet.AttemptCredit(titan->GetCooldownCurrency(), 1000, "");
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVP_EVENT}, {});
    UiPlayer::RunSeconds(1.0f);
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[0]->Object());
    const auto tapTitan = [&] { Tap(Entry(builder, eCharacterNames::Titan).Object()); };
    tapTitan();
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupCooldown>();
    ASSERT_TRUE(popup);
    EXPECT_THAT(Listed(builder), Not(Contains("*Titan")));
    for (const int width : {960, 1280}) { // a new width rebuilds the list below the popup
        Screen::SetSize(width, 720);
        UiPlayer::RunSeconds(0.3f);
    }
    UiPlayer::Click(*popup, "buttonGoldCost");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("wake");
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupBuy>(), "buttonRight");
    UiPlayer::RunSeconds(1.0f);
    tapTitan();
    EXPECT_THAT(Listed(builder), Contains("*Titan"));
}

TEST_F(TeamBuilder, ShowsWhoDefendsInTheAlliancesWar)
{
    StartGame();
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    teams.m_allianceWarDefenseTeam.SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1).front()->m_character,
                                                       0);
    teams.m_allianceWarDefenseTeam.m_id = "this war";
    for (const auto& [war, defends] : {std::pair{"this war", true}, std::pair{"the next one", false}}) {
        TeamSystem::IsWarOn() = [war = war](const std::string& league) { return league == war; };
        PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVE_EVENT}, {});
        UiPlayer::RunSeconds(1.0f);
        const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
        Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[0]->Object());
        EXPECT_EQ(Entry(builder, eCharacterNames::Titan).widgetDefense->IsSetActive(), defends);
        EXPECT_FALSE(Entry(builder, eCharacterNames::Juniper).widgetDefense->IsSetActive());
    }
}

/// An event is only for wrestlers of a certain show. The player's only wrestler belongs to another one, and could only
/// take part as a free agent. That contract has run out, so the team must become empty.
TEST_F(TeamBuilder, LetsGoOfAFreeAgentWhoseContractHasRunOut)
{
    StartGame();
    Own({eCharacterNames::Baker});
    const PlayerData& player = PlayerData::Current();
    const auto baker = player.GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_1);
    const ItemInfo contract = ItemInfo::Of(eItemCategory::FREE_AGENT, 0, 0, 1);
    RewardAnalyser::ProcessItem(contract, 1, "");
    ASSERT_TRUE(baker->Use(contract));
    player.m_teamSystem->GetTeam(eGameMode::PVE_EVENT)->SetCharacterForSlot(baker->m_character, 0);
    const auto event = std::make_shared<EventData>();
    event->modeData.entry.showTypeList = {eShowType::ZOMBIE};
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVE_EVENT, .event = event}, {});
    UiPlayer::RunSeconds(1.0f);
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    const auto* slot = builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[0];
    EXPECT_EQ(slot->Who(), baker->m_character->Info());

    baker->m_character->m_FreeAgentActiveTimeStamp = GameManager::TimeInSeconds();
    baker->m_character->m_FreeAgentActivatedTimeStamp -=
        GameVariables::Instance().m_FreeAgentConfigData.FreeAgentActiveTimeDurationInSecs;
    baker->UpdateFreeAgentTime();
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    ASSERT_TRUE(popup);
    EXPECT_FALSE(slot->Who().Valid());
    UiPlayer::Click(*popup, "buttonCenter");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(builder.ListActive()) << "for another one";
    EXPECT_TRUE(Listed(builder).empty());
}

TEST_F(TeamBuilder, TakesKeysAsWellAsAMouse)
{
    StartGame();
    Own({eCharacterNames::Granite});
    StoryRoad::Choose(eCharacterNames::Juniper, 1);
    const PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    Keyboard& keyboard = Input::Add<Keyboard>();
    const auto press = [&](Key key) {
        keyboard.Press(key);
        UiPlayer::RunFrames();
        keyboard.Release(key);
        UiPlayer::RunSeconds(0.5f);
    };
    const auto choose = [&](const SceneObject& object) {
        for (int i = 0; i < 30 && MenuKeyboard::GetInstance()->Framed() != &object; ++i) press(Key::Tab);
        press(Key::Enter);
    };
    choose(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[1]->Object());
    choose(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>()->buttonSwap);
    choose(Entry(builder, eCharacterNames::Juniper).Object());
    choose(Entry(builder, eCharacterNames::Granite).Object());
    choose(builder.buttonList->Object());
    EXPECT_THAT(Members(), ElementsAre("Titan", "Granite"));
    Input::RemoveAll();
}

TEST_F(TeamBuilder, PicksOneManagerAndSendsOneAway)
{
    StartGame();
    for (const auto name : {eTeamManagerName::Baron, eTeamManagerName::Duchess})
        PlayerData::Current().m_ownedTeamManagers.AddedTeamMangersToOwnedList(name, 1);
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const auto tap = [&](eTeamManagerName name) {
        for (auto* entry : builder.managerGridList->Object().GetAllInChildren<PanelMenuMgrSelectListObject>())
            if (entry->Who().ID == name) return Tap(entry->Object());
    };
    const auto manager = [] {
        const auto chosen = StoryTeam().GetTeamManager();
        return chosen ? chosen->m_eNames : eTeamManagerName::NONE;
    };
    Tap(builder.teamManager->Object());
    tap(eTeamManagerName::Duchess);
    UiPlayer::Picture("builder_managers");
    EXPECT_EQ(manager(), eTeamManagerName::NONE) << "nothing is written yet";
    Tap(builder.buttonManagerSelect->Object());
    EXPECT_EQ(manager(), eTeamManagerName::Duchess);

    Tap(builder.teamManager->Object());
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupManagerInfo>(), "buttonSwap");
    UiPlayer::RunSeconds(0.5f);
    tap(eTeamManagerName::Baron);
    Tap(builder.buttonManagerSelect->Object());
    EXPECT_EQ(manager(), eTeamManagerName::Baron);

    builder.OnButton_Manager();
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupManagerInfo>(), "buttonSwap");
    UiPlayer::RunSeconds(0.5f);
    tap(eTeamManagerName::Baron);
    Tap(builder.buttonManagerSelect->Object());
    EXPECT_EQ(manager(), eTeamManagerName::NONE);
}

TEST_F(TeamBuilder, LeadsEnterToTheEmptyPlaceWhereNobodyIsThere)
{
    StartGame();
    Own({eCharacterNames::Falcon, eCharacterNames::Granite, eCharacterNames::Juniper});
    PanelMenuSquadSelectTeam::Show(Home(), {.mode = eGameMode::PVP_EVENT}, {});
    UiPlayer::RunSeconds(1.0f);
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    KeyPlayer keys;
    std::string isChoosing;
    // presses Enter on the slot, on a card, on the wrestler on that card, and on the golden button
    for (int i = 0; i < 4; ++i) {
        keys.Press(Key::Enter);
        UiPlayer::RunSeconds(0.5f);
        isChoosing += builder.ListActive() ? "1" : "0";
    }
    EXPECT_EQ(isChoosing, "1110");
    EXPECT_TRUE(PlayerData::Current().m_teamSystem->m_pvpEventTeam.GetCharacterForSlot(0));
    Input::RemoveAll();
}

TEST_F(TeamBuilder, LeadsKeysFromAPickedWrestlerToItsButton)
{
    StartGame();
    Own({eCharacterNames::Granite});
    PlayerData::Current().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    KeyPlayer keys;
    const auto framed = [] { return MenuKeyboard::GetInstance()->Framed(); };
    const auto list = [&](Key key) {
        keys.Press(key);
        UiPlayer::RunSeconds(0.4f);
        return builder.ListActive();
    };
    builder.OnButton_Manager();
    UiPlayer::RunSeconds(0.5f);
    const SceneObject& baron =
        builder.managerGridList->Object().GetAllInChildren<PanelMenuMgrSelectListObject>()[0]->Object();
    EXPECT_TRUE(list(Key::Enter)) << "Enter should do nothing to the list before the player has looked at a manager";
    EXPECT_EQ(framed(), &baron) << "the manager should stay framed, although a notice has come over the list";
    UiPlayer::Picture("builder_framed");
    list(Key::Enter);
    EXPECT_TRUE(builder.selectedManager->Who().Valid());
    EXPECT_FALSE(list(Key::Enter));
    EXPECT_TRUE(StoryTeam().GetTeamManager());

    for (const Key way : {Key::DownArrow, Key::RightArrow}) {
        builder.OnButton_Manager();
        UiPlayer::RunSeconds(0.8f);
        UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupManagerInfo>(), "buttonSwap");
        UiPlayer::RunSeconds(0.5f);
        for (int i = 0; i < 30 && framed() != &baron; ++i) keys.Press(Key::Tab);
        keys.Press(way);
        EXPECT_EQ(framed(), &builder.buttonManagerSelect->Object());
        keys.Press(Key::LeftArrow);
        EXPECT_EQ(framed(), &baron) << "not the bar above";
        builder.OnButton_Back();
    }

    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[1]->Object());
    const SceneObject& granite = Entry(builder, eCharacterNames::Granite).Object();
    for (int i = 0; i < 30 && framed() != &granite; ++i) keys.Press(Key::Tab);
    list(Key::Enter);
    EXPECT_FALSE(list(Key::Enter)) << "nobody else fits in";
    EXPECT_THAT(Members(), Contains("Granite"));
    Input::RemoveAll();
}

/// Adds copies of the roster's wrestlers under other numbers, until the player has this many.
static void AddMadeUpWrestlers(int many)
{
    Warehouse& warehouse = *GameManager::Manager<Warehouse>();
    std::vector<CharacterDefinition> roster;
    for (const auto& [key, character] : warehouse.m_CharMasterCollection.CharacterDictionary())
        roster.push_back(*character);
    const size_t real = roster.size();
    for (int number = 356; std::ssize(roster) < many; --number) {
        const auto name = static_cast<eCharacterNames>(number);
        if (std::ranges::count(roster, name, &CharacterDefinition::m_eNames)) continue;
        roster.push_back(roster[roster.size() % real]);
        roster.back().m_eNames = name;
    }
    warehouse.m_CharMasterCollection.SetDefinitions(std::move(roster));
    warehouse.m_CharMasterCollection.InitializeData(warehouse.m_CharRankConfigCollection,
                                                    warehouse.m_synergyCollection);
}

/// The list must always fit the window, and be quick enough for each frame. Measures processor time without drawing,
/// which needs the rest of a frame's 16 ms.
TEST_F(TeamBuilder, ListsEverybodyWithinTheWindowAsItIsNow)
{
    using enum eCharacterNames;
    StartGame();
    Own({Falcon, Granite, Baker, Polar, Anvil, Thunder, Juniper});
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    Tap(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>().front()->Object());
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>(), "buttonSwap");
    const Vec2 usual(Screen::Width(), Screen::Height());
    for (const Vec2& size : {Vec2(960, 720), usual}) {
        Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("builder_" + std::to_string(Screen::Width()));
        EXPECT_GE(Listed(builder).size(), 8u);
        for (const auto* entry : builder.gridList->Object().GetAllInChildren<PanelMenuSquadSelectListObject>()) {
            const float middle = UiRoot::WorldToScreen(entry->Object().Position()).x;
            EXPECT_TRUE(middle > 0.0f && middle < size.x) << middle << " of " << size.x;
        }
    }
}

TEST_F(TeamBuilder, ScrollsThroughAHundredUnnoticed)
{
    constexpr int many = 100;
    StartGame();
    AddMadeUpWrestlers(many);
    PlayerData& player = PlayerData::Current();
    for (const auto& [key, character] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (std::ssize(player.GetTopCharacters(many)) < many)
            player.AddedCharactersToOwnedList(key.characterNames, key.rarity, 2, "");
    ASSERT_EQ(std::ssize(player.GetTopCharacters(many + 1)), many);
    StoryTeam().ResetAllPlayerSelections();
    StoryTeam().SetCharacterForSlot(player.GetTopCharacters(1).front()->m_character, 0);
    PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    UiPlayer::Click(builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()[1]->Object());
    UiPlayer::RunSeconds(0.4f);
    const double opened = SavedPlayer::WorkSeconds();
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>(), "buttonSwap");
    UiPlayer::RunFrames(2);
    const double toOpen = SavedPlayer::WorkSeconds() - opened;
    UiPlayer::RunSeconds(0.4f);
    auto* view = builder.gridList->Object().GetInParents<ScrollView>();
    ASSERT_TRUE(view && view->CanScroll());
    double longest = 0.0, all = 0.0;
    int frames = 0;
    for (; frames < 1000 && view->ScrollBy({-60.0f, 60.0f}) != Vec2(-60.0f, 60.0f); ++frames) {
        const double begun = SavedPlayer::WorkSeconds();
        UiPlayer::RunFrames(1);
        const double frame = SavedPlayer::WorkSeconds() - begun;
        longest = std::max(longest, frame);
        all += frame;
    }
    std::printf("opened in %.1f ms; %d frames, %.2f ms on average, the longest %.2f ms\n", toOpen * 1000.0, frames,
                all / frames * 1000.0, longest * 1000.0);
    EXPECT_LT(toOpen, 0.05);
    EXPECT_GT(frames, 20);
    EXPECT_LT(longest, 0.004);
    UiPlayer::Picture("builder_hundred");
}
