// The screen before a fight: shows the opponents, lets the player choose the fighters, and heals those who are hurt.
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/PanelGamePauseNew.h"
#include "fight/kinds/eMyButton.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/texts/AbilityTexts.h"
#include "game/matches/StoryRoad.h"
#include "game/stage/FightStageController.h"
#include "game/stage/MenuCharacterController.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eTeamManagerName.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/teams/TeamSystem.h"
#include "screens/nodemap/popups/PanelPopupWinCondition.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuItemSelectObject.h"
#include "screens/team/PanelMenuItemTeamObject.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/PanelMenuSquadSelectObject.h"
#include "screens/team/PanelMenuSquadSelectVersusObject.h"
#include "screens/team/PanelMenuSquadSelectVersusTagObject.h"
#include "screens/team/SelectVersusInfo.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "support/KeyPlayer.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"

namespace {

// The reference leads straight into the data of the current player, so health or fighters set
// through it are what the screens find when they read the team. It is looked up anew at each call.
Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

// Menus change with a transition, so a simulated second runs after the event. Without it, the
// caller's next line would meet a screen that is still on its way.
void GoTo(UIManager::MenuState state)
{
    UIManager::OnMenuUITransitionEvent(state);
    UiPlayer::RunSeconds(1.0f);
}

// Takes the parts in the order in which the scene delivers them, so an index means a position on
// the screen. at() throws when there are fewer parts, which ends the test there instead of reading
// past the end.
template <class Part> Part& PartOf(const PanelMenuSquadSelect& screen, size_t index)
{
    return *screen.Object().GetAllInChildren<Part>().at(index);
}
// Chooses one of the player's own fighters. The short wait lets the screen react, but is too short
// to complete a change of fighters on the stage; a test below relies on that.
void TapSlot(const PanelMenuSquadSelect& screen, size_t slot)
{
    UiPlayer::Click(PartOf<PanelMenuSquadSelectObject>(screen, slot).Object());
    UiPlayer::RunSeconds(0.3f);
}
// What the tap does depends on what came before it. After TapSlot it tries to place the chosen
// fighter against this opponent; with nobody chosen it opens the popup about the one who stands
// there.
void TapEntry(const PanelMenuSquadSelect& screen, size_t entry)
{
    UiPlayer::Click(PartOf<PanelMenuSquadSelectVersusTagObject>(screen, entry), "objPlayer");
    UiPlayer::RunSeconds(0.3f);
}
/// For each opponent, the slot of the player's fighter who meets them.
std::vector<int> Placed(const PanelMenuSquadSelect& screen)
{
    // Hidden entries are left out, so the list is as long as the number of opponents shown. A
    // place without a fighter counts as -1: {0, -1} means that slot 0 meets the first opponent and
    // nobody meets the second.
    std::vector<int> slots;
    for (const auto& entry : screen.Object().GetAllInChildren<PanelMenuSquadSelectVersusTagObject>())
        if (entry->Object().IsSetActive()) slots.push_back(entry->TeamIndex);
    return slots;
}

/// Presses the fight button and waits for the bell.
void Enter(const PanelMenuSquadSelect& screen)
{
    bool hasBegun = false;
    // The listener must be there before the click, or a start that follows at once would go
    // unheard. It writes to a local variable, so it is of use only within this function.
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    UiPlayer::Click(screen, "buttonFight");
    // Stops at the bell or after 3000 frames, so a fight that doesn't come makes the test fail
    // instead of running forever.
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    EXPECT_TRUE(hasBegun);
}

}

using Prefight = GameTest;
using testing::ElementsAre;

// Goes the whole way from the map to the bell, with the computer switched on for the player. The
// level has to be raised before the screen opens.
TEST_F(Prefight, LeadsFromTheStoryIntoTheRing)
{
    StartGame();
    // a level at which the computer may fight for the player, which beginners can't choose
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 6;
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    UiPlayer::Picture("single");
    // The first info on the screen belongs to the player's side, the side whose advantage is
    // checked here.
    const SceneObject& titan = PartOf<SelectVersusInfo>(screen, 0).Object();
    EXPECT_EQ(titan.FindDeep("spriteAdvantage")->Get<Sprite>()->SpriteName(), "ClassAdvantageUp")
        << "Titan meets a high-flyer, so the advantage should be shown";
    // The switch for the computer lies among the further buttons, so these have to be opened
    // before it can be pressed.
    UiPlayer::Click(screen, "buttonMore");
    UiPlayer::Picture("more");
    UiPlayer::Click(screen, "buttonAutoplay");
    Enter(screen);
    EXPECT_TRUE(KRN::GetCPU(1)) << "the computer should fight in the player's place";
}

// Leaves the screen and looks at once, while it is still fading out. In that time the map has a
// new opponent already, but the screen still shows the old one and needs its data.
TEST_F(Prefight, ShowsItsOpponentUntilItIsGone)
{
    StartGame();
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    const EpisodeDifficulty& map = *GameManager::m_instance->m_currentEpisode->GetDifficulty(0);
    // A weak pointer, so that the test itself doesn't keep the opponent alive. A shared one would
    // make the last check pass whatever the screen does.
    const std::weak_ptr<CharacterDetails> opponent = map.GetAllOpponents().front();
    screen.OnButton_Back();
    // The later checks mean something only while the screen is on its way out, so the test ends
    // here if it isn't.
    ASSERT_TRUE(screen.GetInTransition());
    // lock() gives null for an opponent who is gone, which would differ from the new one too. The
    // check after this one rules that case out.
    EXPECT_NE(map.GetAllOpponents().front(), opponent.lock());
    EXPECT_FALSE(opponent.expired())
        << "the map has made another opponent, but this one's numbers go on changing on the screen";
}

// Escape leads back from the training, and Enter follows without a pause, when the screen has
// hardly returned. The press must still count and begin the fight.
TEST_F(Prefight, HearsAPressRightAfterTraining)
{
    StartGame();
    const PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    UiPlayer::Click(screen, "buttonMore");
    UiPlayer::Click(screen, "buttonUpgrade");
    UiPlayer::RunSeconds(1.0f);
    // Makes sure that the training has really replaced this screen; otherwise Escape would leave
    // the screen itself, and the test would try something else.
    ASSERT_FALSE(screen.IsOpen());
    KeyPlayer keys;
    keys.Press(Key::Escape);
    keys.Press(Key::Enter);
    // Gives the screen up to 60 frames to take the press. IsWaiting() turns false when the
    // player's choice has been made.
    for (int frame = 0; frame < 60 && screen.IsWaiting(); ++frame) UiPlayer::RunFrames();
    EXPECT_FALSE(screen.IsWaiting()) << "the fight should begin";
    Input::RemoveAll();
}

TEST_F(Prefight, TellsWhyAWrestlerCantFightHere)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    // The wrestler must be owned before she can be looked up and put into slot 1. Slot 0 keeps the
    // man who was there.
    player.AddedCharactersToOwnedList(eCharacterNames::Juniper, eRarity::STAR_1, 1, "");
    StoryTeam().SetCharacterForSlot(player.GetOwnedCharacter(eCharacterNames::Juniper, eRarity::STAR_1)->m_character,
                                    1);
    const PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    UiPlayer::Picture("refused");
    std::string refusals;
    // Joins the labels of both slots, each followed by a semicolon, so one comparison covers both.
    // ";Men fight men here;" means that slot 0 has no refusal and slot 1 has this one.
    for (size_t slot = 0; slot < 2; ++slot)
        refusals += UiPlayer::TextOf(PartOf<PanelMenuSquadSelectObject>(screen, slot), "labelRefusal") + ";";
    EXPECT_EQ(refusals, ";Men fight men here;");
}

// Follows the energy from nothing to the first fight: the way is barred, a purchase brings 3,
// choosing the team takes 1, and 2 remain however often the first fight is entered.
TEST_F(Prefight, CostsEnergyOnTheWayThere)
{
    StartGame();
    ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    // Spends everything there is, so that choosing a team can't be paid for and leads to the items
    // instead.
    ASSERT_TRUE(energy.AttemptConsumeEnergy(energy.m_EnergyLevel));
    const PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    UiPlayer::Click(builder, "buttonSelectTeam");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("exhausted");
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuItemSelectObject>(), "buttonBuy");
    UiPlayer::RunSeconds(1.0f);
    // The purchase has to be confirmed in a popup. Only then does the item belong to the player
    // and can be used.
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupBuy>(), "buttonRight");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuItemSelectObject>(), "buttonUse");
    UiPlayer::RunSeconds(2.0f);
    // The level was 0 before, so the item has brought exactly 3.
    EXPECT_EQ(energy.m_EnergyLevel, 3);
    // Noted after the purchase above, so that a difference later can come only from the press that
    // follows.
    const int64_t gold = PlayerData::Current().m_wallet.Gold();
    // Once the item is used up, the button for buying is pressed in the same row. This stands for
    // a second press on "Use" that comes too soon, and it must cost nothing.
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuItemSelectObject>(), "buttonBuy");
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), gold) << "pressing \"Use\" twice shouldn't buy another one";
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(builder, "buttonSelectTeam");
    // The second round comes back to the fight after leaving it. Choosing the team took one, 3 - 1
    // = 2, and the level must still be 2 in both rounds.
    for (int times = 0; times < 2; ++times) {
        UiPlayer::RunSeconds(1.5f);
        StoryRoad::Enter(0);
        EXPECT_EQ(energy.m_EnergyLevel, 2) << "the first fight belongs to the way into the episode";
        UIManager::GetInstance()->OnInput_Back();
    }
}

TEST_F(Prefight, TellsWhichSpecialMustEndTheFight)
{
    StartGame();
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    EXPECT_FALSE(UiPlayer::IsShown(screen, "buttonWinCondition"));
    // Writes the condition into the first node of the running episode, behind the back of the open
    // screen. The check before it has shown that the button is hidden without a condition.
    StoryModeProgressionData::Current()->Episode()->GetDifficulty(0)->Nodes[0].m_exitEligibility.winMoveType2 = {
        eMyButton::Swipe_3};
    // The screen has read its node already. Switching it off and on makes it read the node again
    // and find the condition.
    screen.Disable(true);
    screen.Enable(true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(screen, "buttonWinCondition");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupWinCondition>());
}

/// Names of the abilities that the fight and the manager give to a wrestler, each with its values.
static std::vector<std::string> GivenAbilities(const CharacterDetails& details)
{
    std::vector<std::string> given;
    // The abilities of the fight come first and those of the manager after them. The lists of two
    // moments are compared as a whole, so this order has to stay the same for both.
    for (const auto& abilities : {CharacterAbilities::GetDynamicAbilities_Revamp(details),
                                  CharacterAbilities::GetManagerAbilities_Revamp(details)})
        for (const Ptr<AbilityBase>& ability : abilities) {
            const AbilityView view{.ability = *ability, .character = details};
            // An entry reads like "name: value for duration". Two equal lists therefore mean equal
            // values and durations too, not just equal names.
            given.push_back(GameTexts::GetOwnAbilityName(*ability, details.m_eNames) + ": " +
                            GameTexts::GetAbilityEffectiveValue(view) + " for " +
                            GameTexts::GetAbilityEffectiveDurationValue(view));
        }
    return given;
}

/// Opens the list of a wrestler's abilities, reads it and closes it again.
static std::vector<std::string> ReadAbilities(const Component& info)
{
    // The info may be the one before the fight or the popup of the paused fight, as both have a
    // button of this name. That allows the texts of the two to be compared.
    UiPlayer::Click(info, "buttonAbilities");
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
    // An empty list also stands for a popup that hasn't opened, so the caller can go on and
    // compare.
    if (!popup) return {};
    std::vector<std::string> told;
    for (const auto* row : popup->Object().GetAllInChildren<PanelPopupAbilityObject>())
        told.push_back(row->labelTrigger->Text() + " " + row->labelDescription->Text());
    // Closes the list again, so that the popup or screen below it can be used by the caller.
    UiPlayer::Click(*popup, "buttonClose");
    UiPlayer::RunSeconds(0.5f);
    return told;
}

// Reads the abilities three times: from the data, from the screen before the fight, and from the
// pause in the fight itself. What the player was told must hold in the ring.
TEST_F(Prefight, TellsWhatFightAndManagerGive)
{
    StartGame();
    PlayerData::Current().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Duchess, 1);
    GoTo(UIManager::MenuState::STORY);
    StoryTeam().SetTeamManagerSlot("Duchess");
    GoTo(UIManager::MenuState::HOME);
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(2);
    // This list is the yardstick for the number of rows in the popup and for the fighter's data
    // once the fight runs.
    const std::vector<std::string> told = GivenAbilities(*StoryTeam().GetCharacterForSlot(1));
    // With fewer than two abilities, the comparisons below would say little about what comes from
    // the fight and what from the manager.
    EXPECT_GE(told.size(), 2u);
    UiPlayer::Click(screen, "buttonMore");
    EXPECT_TRUE(UiPlayer::IsShown(*screen.versusObj->infoPlayer, "bonusEnhance")) << "signatures hit harder here";
    UiPlayer::Picture("managed");
    UiPlayer::Click(*screen.versusObj->infoPlayer, "bonusEnhance");
    // The tooltip should tell how much is gained. A percent sign is enough to show that it holds
    // an amount, whatever the wording around it.
    EXPECT_NE(UiPlayer::TextOf(*UIManager::GetInstance()->_pnlTooltip, "labelTooltip").find('%'), std::string::npos);
    UiPlayer::Click(*screen.versusObj->infoPlayer, "buttonAbilities");
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("abilities");
    // The popup keeps abilities of the fight and of the manager in two grids, while the yardstick
    // has them in one list, so the two numbers of rows are added.
    EXPECT_EQ(popup->gridDynamicAbilities->Children().size() + popup->gridManagerAbilities->Children().size(),
              told.size());
    // Has to be read while the popup is open. It is compared later with the card that the fighter
    // really holds in the ring.
    const std::string signatures = UiPlayer::TextOf(*popup, "labelMove");
    UiPlayer::Click(*popup, "buttonClose");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*screen.versusObj->infoPlayer, "buttonSynergies");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("synergies");
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    // These are the full texts as shown before the fight. The paused fight must show the same
    // ones, in the same order.
    const std::vector<std::string> all = ReadAbilities(*screen.versusObj->infoPlayer);
    Enter(screen);
    // The fighter in the ring has details of his own by now. They must yield the same list as
    // those of the story team did before.
    EXPECT_EQ(GivenAbilities(*KRN::p1ControlsScript->m_CharacterDetailsRef), told);
    EXPECT_FLOAT_EQ(KRN::p1ControlsScript->m_CharacterDetailsRef->m_enhanceDamageSignature, 1.25f);
    // The signature named in the popup must be the one on this button, so its name is looked up in
    // the current language and searched for in the text from before.
    const Ptr<Card> first = KRN::p1ControlsScript->GetMyMoveMap()->GetCard(eButton::MOVE_2);
    EXPECT_THAT(signatures, testing::HasSubstr(Texts::Get(first->m_name)));

    UiPlayer::RunSeconds(1.0f);
    // Takes half of the opponent's health directly, without a blow. Otherwise the two numbers in
    // the health label could be equal, and the check below would have nothing to tell apart.
    KRN::p2ControlsScript->m_healthManager->m_CurrentHealth *= 0.5f;
    // In a running fight, going back opens the pause, where both sides are listed in grids of
    // their own.
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("paused");
    UiPlayer::Click(*Scenes::FindComponent<PanelGamePauseNew>()->gridPlayers, "objItem");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(ReadAbilities(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfoGame>()), all);
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*Scenes::FindComponent<PanelGamePauseNew>()->gridOpponents, "objItem");
    UiPlayer::RunSeconds(0.5f);
    const auto opponent = PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfoGame>();
    ASSERT_TRUE(opponent) << "also the paused fight tells who they are";
    UiPlayer::Picture("paused_opponent");
    // The label holds two numbers, such as "50 / 100", which gives {"50", "100"}. The size is
    // checked before the parts are used, as another format would leave fewer.
    const std::vector<std::string> health = Text::Split(UiPlayer::TextOf(*opponent, "labelHealth"), " / ");
    ASSERT_EQ(health.size(), 2u);
    EXPECT_NE(health[0], health[1]) << "the opponent has been hit, and should have lost health";
    UiPlayer::Click(*opponent, "buttonAbilities");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>());
    // Closes the list of abilities and leaves the popup about the opponent, which was opened
    // before it and is used again below.
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    // Marks a card of the opponent as stolen before the list of moves opens, so that the list has
    // one to point out.
    KRN::p2ControlsScript->GetMyMoveMap()->GetCard(eButton::MOVE_2)->m_isStolenSignature = true;
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfoGame>(), "buttonMoves");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("moves");
    const auto moves = PopupManager::GetInstance()->GetPopup<PanelPopupMoves>();
    ASSERT_TRUE(moves);
    EXPECT_FALSE(moves->gridSuper->Children().empty());
    EXPECT_THAT(PanelPopupMoves::SignaturesOf(*KRN::p2ControlsScript->GetMyMoveMap()->CurrentDeck()),
                testing::Contains(testing::EndsWith("(stolen)")));
}

// One step must lead to the kits and one step back. The player should find the same screen with
// the same choice, now with a man who can fight.
TEST_F(Prefight, LeadsToKitsAndBackToTheSameChoice)
{
    StartGame();
    // The partner is a woman, and the fight is one between men. So she can't step in when the man
    // in slot 0 is beaten, and nobody is left.
    StoryRoad::Choose(eCharacterNames::Juniper, 1);
    StoryRoad::ToMap();
    StoryTeam().SetHealthForSlot(0.0f, 0);
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.Add({eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::REVIVE_KIT)});
    GoTo(UIManager::MenuState::HOME);
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    UiPlayer::Picture("beaten");
    // The button is green when somebody needs help, and silver when all are healthy, as another
    // test checks.
    EXPECT_EQ(screen.buttonHeal->Get<Button>()->plate->SpriteName(), "ButtonGreen");
    EXPECT_FALSE(UiPlayer::IsShown(screen, "buttonFight")) << "the only man was beaten";
    EXPECT_EQ(UiPlayer::TextOf(screen, "labelFightInvalid"),
              StoryTeam().GetCharacterForSlot(0)->GetNameDisplay() + " has to be revived first");
    UiPlayer::Click(screen, "buttonHeal");
    UiPlayer::RunSeconds(1.5f);
    // The items replace the fight screen, so they are looked up only after the transition has had
    // its time.
    const auto* items = Scenes::FindComponent<PanelMenuItems>();
    ASSERT_TRUE(items);
    UiPlayer::Picture("items");
    auto* kit = items->Object().GetInChildren<PanelMenuItemSelectObject>();
    ASSERT_TRUE(kit);
    EXPECT_EQ(kit->Amount(), 1) << "the only kit should be chosen for the player";
    UiPlayer::Click(*kit, "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("revived");
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("back");
    // The reference from before the visit to the items still serves, because the same screen comes
    // back and is not built anew.
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonFight"));
    EXPECT_GT(StoryTeam().GetCharacterForSlot(0)->m_CurrentHealthFactor, 0.2f);
    // The visit to the items must not remain as a step of its own: one more step back has to lead
    // to the choice of a node.
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(StoryRoad::Story().State(), eMapStep::SELECT_NODE) << "one step back";
}

// With both slots beaten, no choice could lead to a fight. The screen then offers a kit by itself
// as it opens, without a press on the button for healing.
TEST_F(Prefight, OffersAKitWhereNobodyCanStand)
{
    StartGame();
    StoryRoad::ToMap();
    for (int slot : {0, 1}) StoryTeam().SetHealthForSlot(0.0f, slot);
    GoTo(UIManager::MenuState::HOME);
    StoryRoad::ToPrefight(0);
    UiPlayer::Picture("nobody");
    const auto offer = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(offer);
    UiPlayer::Click(*offer, "buttonCost");
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("offered");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::ITEMS)
        << "the player should come to the items, where the kit can be used at once";
}

TEST_F(Prefight, RevivesALoneFighterWithAKitForTeams)
{
    StartGame();
    StoryRoad::ToMap();
    // Empties the second slot, so the team has just one member. The kit for whole teams must be
    // offered and work for him too.
    StoryTeam().m_characterSlots[1].Reset();
    StoryTeam().SetHealthForSlot(0.0f, 0);
    PlayerData::Current().m_inventory->Add(
        {eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::TEAM_REVIVE_KIT)});
    GoTo(UIManager::MenuState::HOME);
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
        << "the player has a kit, and shouldn't be offered another one";
    UiPlayer::Click(screen, "buttonHeal");
    UiPlayer::RunSeconds(1.5f);
    const auto owned = [](const PanelMenuItemSelectObject* row) { return row->GetSupply().owned > 0; };
    // The rows are kept in a variable because the search returns an iterator into them. Into a
    // temporary list, it would be invalid by the next line.
    const auto rows = Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>();
    // The list may also hold kits that the player could buy, so the one that is owned is searched
    // for instead of taking the first.
    const auto kit = std::ranges::find_if(rows, owned);
    ASSERT_NE(kit, rows.end());
    UiPlayer::Click(**kit, "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_GT(StoryTeam().GetCharacterForSlot(0)->m_CurrentHealth, 0.0f);
}

// The items open while a fighter is beaten, and the team recovers while they are shown. The press
// then comes from a row that was right a moment ago, and it must not use up a kit.
TEST_F(Prefight, SpendsNoKitOnATeamThatIsWellByNow)
{
    StartGame();
    StoryRoad::ToMap();
    StoryTeam().SetHealthForSlot(0.0f, 0);
    ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const ItemId kit{eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::REVIVE_KIT), -1};
    items.Add(kit, 1);
    // Counted after the kit was added, since the player may have had some before. Only the
    // difference matters.
    const int before = items.Count(kit);
    PanelMenuItems::Show(0, &StoryTeam(), eItemsState::HEAL_REVIVE);
    UiPlayer::RunSeconds(1.5f);
    // Heals the team behind the open screen. No time is run between this and the press, so the
    // screen gets no pause in which to catch up.
    StoryTeam().ResetCharacters();
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuItemSelectObject>(), "buttonUse");
    EXPECT_EQ(items.Count(kit), before);
}

TEST_F(Prefight, LeadsFromTheTeamsKitsToThoseOfOneWrestler)
{
    StartGame();
    StoryRoad::ToPrefight(3);
    // A slot of -1 opens the items for the whole team, while 0 or 1 opens them for one fighter.
    // The label tells the two apart, as its text speaks of all or of one.
    PanelMenuItems::Show(-1, &StoryTeam(), eItemsState::HEAL_REVIVE);
    UiPlayer::RunSeconds(1.5f);
    const auto& items = *Scenes::FindComponent<PanelMenuItems>();
    EXPECT_EQ(items.labelEmpty->Text(), Texts::Get("k_ALL_WRESTLER_HEALED"));
    UiPlayer::Click(*items.Object().GetAllInChildren<PanelMenuItemTeamObject>()[1], "Squad");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("one");
    EXPECT_EQ(items.labelEmpty->Text(), Texts::Get("k_WRESTLER_HEALED"));
}

TEST_F(Prefight, SpendsOneKitForTwoPresses)
{
    StartGame();
    ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const auto idOf = [](eHealKitType kit) {
        return ItemId{eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(kit), -1};
    };
    const ItemId revives = idOf(eHealKitType::REVIVE_KIT), heals = idOf(eHealKitType::HEAL_KIT);
    StoryRoad::ToMap();
    StoryTeam().SetHealthForSlot(0.0f, 0);
    // Sets both stocks to 5 whatever the player has at the start: with 2 owned, 5 - 2 = 3 are
    // added. So the numbers below can be fixed ones.
    for (const ItemId& kit : {revives, heals}) items.Add(kit, 5 - items.Count(kit));
    PanelMenuItems::Show(0, &StoryTeam(), eItemsState::HEAL_REVIVE);
    UiPlayer::RunSeconds(1.5f);
    // Presses the first row with something in stock. The rows are looked up at each call, because
    // reviving the fighter changes the list, and another kit moves to the top.
    const auto use = [] {
        const auto rows =
            Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>();
        for (const auto* row : rows)
            if (row->GetSupply().owned > 0) return UiPlayer::Click(*row, "buttonUse");
    };
    // The fighter is beaten, so the first row in stock is the kit for reviving, and 5 become 4.
    // The next call finds the kit for healing in its place.
    use();
    UiPlayer::Picture("revived");
    use();
    EXPECT_EQ(items.Count(revives), 4);
    EXPECT_EQ(items.Count(heals), 5) << "the second press has used another kit, which came below the player's finger";
    // After a second, a press is meant for what is shown now. The same call that changed nothing a
    // moment ago takes a healing kit, and 5 become 4.
    UiPlayer::RunSeconds(1.0f);
    use();
    EXPECT_EQ(items.Count(heals), 4);
}

// Goes through what a tap can do in a fight of two against two: tell about a fighter, place one,
// refuse the wrong one, and refuse one who was beaten.
TEST_F(Prefight, PlacesSwapsAndRefusesPartners)
{
    StartGame();
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(3);
    UiPlayer::Picture("tag");
    EXPECT_THAT(Placed(screen), ElementsAre(0, 1)) << "a man against the man";
    EXPECT_EQ(screen.buttonHeal->Get<Button>()->plate->SpriteName(), "ButtonSilver") << "both are healthy";
    // Nobody has been chosen yet, so this tap asks about the fighter instead of moving her.
    TapEntry(screen, 1);
    const auto partner = PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>();
    ASSERT_TRUE(partner);
    UiPlayer::Click(*partner, "buttonDetails");
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("details");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::SQUAD);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_THAT(Placed(screen), ElementsAre(0, 1))
        << "the player's choice should be there again after a look at the details";
    // Now slot 0 is chosen first, so the same tap as before tries to put the man against the
    // woman. The placement has to stay as it was, with the fight still possible.
    TapSlot(screen, 0);
    TapEntry(screen, 1);
    EXPECT_THAT(Placed(screen), ElementsAre(0, 1)) << "a man can't be placed against a woman";
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonFight"));
    StoryTeam().SetHealthForSlot(0.0f, 1);
    StoryTeam().GetCharacters();
    // She is chosen for the place that suits her, so only her health can be the reason for the
    // question that follows.
    TapSlot(screen, 1);
    TapEntry(screen, 1);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()) << "she was beaten";
    UiPlayer::Picture("refused");
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(screen, "buttonHeal");
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("hers");
}

// A fighter who was beaten leaves a gap. Once she is revived, the screen must close it by itself,
// without a tap from the player.
TEST_F(Prefight, AHealedFighterTakesTheEmptyPlace)
{
    StartGame();
    PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(3);
    StoryTeam().SetHealthForSlot(0.0f, 1);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "");
    // The screen was opened while both were healthy. Leaving and entering the node again makes it
    // place the team anew, now with one of them beaten.
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    StoryRoad::Enter(StoryModeProgressionData::Current()->m_currentNodeIndex);
    EXPECT_THAT(Placed(screen), ElementsAre(0, -1));
    EXPECT_EQ(UiPlayer::TextOf(screen, "labelFightInvalid"),
              StoryTeam().GetCharacterForSlot(1)->GetNameDisplay() + " has to be revived first");
    UiPlayer::Click(screen, "buttonHeal");
    UiPlayer::RunSeconds(1.5f);
    // Finds the row at each call instead of keeping it, so that the checks speak about what the
    // list shows at that moment.
    const auto kit = [] {
        return Scenes::FindComponent<PanelMenuItems>()->Object().GetInChildren<PanelMenuItemSelectObject>();
    };
    EXPECT_EQ(kit()->Amount(), 1) << "the kit that the player needs should be chosen already";
    // One fighter needs one kit, so the button for adding more is switched off.
    EXPECT_FALSE(kit()->widgetAdd->Object().Get<TouchArea>()->IsEnabled()) << "more would lie around";
    // Only the button for buying is pressed, and no "Use" follows. The purchase itself must
    // therefore apply the kit.
    UiPlayer::Click(*kit(), "buttonBuy");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("bought");
    EXPECT_GT(StoryTeam().GetCharacterForSlot(1)->m_CurrentHealth, 0.0f)
        << "the kit that the player has bought should revive the fighter";
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_THAT(Placed(screen), ElementsAre(0, 1));
}

/// In an alliance's fight, wrestlers are healed with special kits, which work only there.
TEST_F(Prefight, HealsWithKitsOfAnAlliance)
{
    StartGame();
    const ItemId kit{eItemCategory::ALLIANCE_HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::HEAL_KIT_XXL), -1};
    PlayerData::Current().m_inventory->Add(kit);
    StoryRoad::ToPrefight(3);
    StoryTeam().SetHealthForSlot(1.0f, 0);
    // Opens the items from a given menu and tells whether they offer the alliance's kits. The
    // detour to the energy and back is part of it: after it, the list must still know where it was
    // opened from.
    const auto isOffered = [&](UIManager::MenuState from) {
        GoTo(from);
        PanelMenuItems::Show(0, &StoryTeam(), eItemsState::HEAL_REVIVE);
        UiPlayer::RunSeconds(1.5f);
        // opens the page about energy, as a press on the energy counter does
        PanelMenuEnergy::Show(eEnergyMode::DEFAULT);
        UiPlayer::RunSeconds(0.5f);
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(1.5f);
        const auto rows =
            Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>();
        const auto isOfAlliance = [&](const auto* row) { return row->GetSupply().info.Item == kit.category; };
        // The two kinds must not be mixed. As the list holds either one kind or the other, the
        // first row can answer for all of them.
        EXPECT_TRUE(std::ranges::all_of(rows, isOfAlliance) || std::ranges::none_of(rows, isOfAlliance));
        return !rows.empty() && isOfAlliance(rows.front());
    };
    EXPECT_FALSE(isOffered(UIManager::MenuState::STORY));
    // Ends the test if the kits are missing, since the steps below use one of them from this very
    // list.
    ASSERT_TRUE(isOffered(UIManager::MenuState::ALLIANCE));
    UiPlayer::Picture("kits_of_alliance");
    for (auto* row : Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>())
        if (row->GetSupply().owned > 0) {
            UiPlayer::Click(*row, "buttonUse");
            // One press is enough, and using a kit may change the rows that this loop goes
            // through.
            break;
        }
    UiPlayer::RunSeconds(0.5f);
    EXPECT_GT(StoryTeam().GetCharacterForSlot(0)->m_CurrentHealth, 100.0f);
    EXPECT_EQ(PlayerData::Current().m_inventory->m_ItemsInventory.Count(kit), 0);
}

TEST_F(Prefight, OffersKitsOfAnAllianceToItsTeams)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "TEST");
    StoryRoad::ToMap();
    const auto rows = [] {
        return Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>();
    };
    const auto isOfAlliance = [](const auto* row) {
        return row->GetSupply().info.Item == eItemCategory::ALLIANCE_HEAL_REVIVE_KIT;
    };
    const auto isOwned = [](const auto* row) { return row->GetSupply().owned > 0; };
    for (const eGameMode mode : {eGameMode::ALLIANCE_WAR, eGameMode::ALLIANCE_EVENT}) {
        // Adds the mode to the message of a failed check, as both rounds run the same lines.
        SCOPED_TRACE(EnumText(mode));
        // The alliance's modes have teams of their own. So the health is checked in the team
        // returned here, not in the story team.
        Team& team = StoryRoad::ToPrefightOfAlliance(mode);
        const auto offer = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
        ASSERT_TRUE(offer);
        UiPlayer::Click(*offer, "buttonCost");
        UiPlayer::RunSeconds(2.0f);
        ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::ITEMS)
            << "the player should come to the items, where the kit can be used at once";
        StoryRoad::CloseAll();
        UiPlayer::Picture("offered_" + std::string(EnumText(mode)));
        EXPECT_TRUE(std::ranges::all_of(rows(), isOfAlliance));
        // A call of rows() makes a new list each time, so the search and its end must both belong
        // to this one copy.
        const auto all = rows();
        const auto bought = std::ranges::find_if(all, isOwned);
        ASSERT_NE(bought, all.end());
        UiPlayer::Click(**bought, "buttonUse");
        UiPlayer::RunSeconds(0.5f);
        EXPECT_GT(team.GetCharacterForSlot(0)->m_CurrentHealth, 0.0f);
    }
}

TEST_F(Prefight, ShowsARunningDrinkAsNoStockAndWhatASecondOneDoes)
{
    StartGame();
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1), -1};
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.Add(drink);
    // Uses up the only drink, so it runs while none is left in stock. The tile must then not show
    // a number, as it could be taken for a stock.
    ASSERT_TRUE(inventory.UseBoost(drink));
    PanelMenuItems::Show(0, &StoryTeam(), eItemsState::BOOST);
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("drinks");
    // A running boost shows the time that is left, so the countdowns in this grid tell how many
    // are running. There has to be one before the first can be looked at.
    const auto places =
        Scenes::FindComponent<PanelMenuItems>()->gridActive->Object().GetAllInChildren<CountdownLabel>();
    ASSERT_EQ(places.size(), 1u);
    // The countdown and the picture of the drink lie next to each other under one parent, so the
    // way leads up from the one and down to the other.
    const auto& tile = *places[0]->Object().Parent()->GetInChildren<PanelMenuItemObject>();
    EXPECT_FALSE(tile.objCount->IsActive()) << "1/20 of what?";
    UiPlayer::Click(tile.Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("drink");
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>();
    ASSERT_TRUE(popup);
    EXPECT_TRUE(Text::Contains(popup->labelInfo->Text(), "second one")) << popup->labelInfo->Text();
}

TEST_F(Prefight, AsksBeforeADrinkForExperienceWhereTheStoryBringsNone)
{
    StartGame();
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1), -1};
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.Add(drink);
    const auto story = StoryModeProgressionData::Current();
    // Passes nodes until the story begins to generate its episodes, where the drink brings
    // nothing. The limit of 500 ends the loop if that point isn't reached, and the check after it
    // reports this.
    for (int i = 0; i < 500 && !story->IsDynamicEpisodeGenerationStarted(); ++i) story->PassNode();
    ASSERT_TRUE(story->IsDynamicEpisodeGenerationStarted());
    PanelMenuItems::Show(0, &StoryTeam(), eItemsState::BOOST);
    UiPlayer::RunSeconds(1.5f);
    const auto rows = Scenes::FindComponent<PanelMenuItems>()->Object().GetAllInChildren<PanelMenuItemSelectObject>();
    const auto row = std::ranges::find_if(rows, [](const auto* each) { return each->GetSupply().owned > 0; });
    ASSERT_NE(row, rows.end());
    // the first press selects the boost, the second one uses it
    for (int press = 0; press < 2; ++press) UiPlayer::Click(**row, "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("drink_in_vain");
    // Both presses are done, but the drink is still there: the question has to come before
    // anything is spent. Only the answer "yes" below takes it, and 1 becomes 0.
    EXPECT_EQ(inventory.m_ItemsInventory.Count(drink), 1);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    EXPECT_TRUE(Text::Contains(question->labelInfo->Text(), "all other modes")) << question->labelInfo->Text();
    UiPlayer::Click(*question, "buttonRight");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(inventory.m_ItemsInventory.Count(drink), 0);
}

TEST_F(Prefight, OneFighterLeavesTheStageBeforeTheNextOneComes)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    int slot = 0;
    // Titan goes to slot 0 and Baker to slot 1. The taps below rely on this order.
    for (const eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Baker}) {
        player.AddedCharactersToOwnedList(name, eRarity::STAR_3, 1, {});
        StoryTeam().SetCharacterForSlot(player.FindCharacter(PlayerData::KeyOf(name, eRarity::STAR_3)), slot++);
    }
    const PanelMenuSquadSelect& screen = StoryRoad::ToPrefight(0);
    UiPlayer::RunSeconds(1.0f);
    const auto* stage = Scenes::FindComponent<FightStageController>();
    ASSERT_TRUE(stage);
    // Searches the names of the characters in the scene, as that tells who is really on the stage
    // and not just who is chosen.
    const auto isShown = [](const std::string& name) {
        return std::ranges::any_of(Scenes::FindComponents<MenuCharacterController>(), [&](const auto* unit) {
            return unit->Object().Name().find(name) != std::string::npos;
        });
    };
    // Either of the two may stand there at first, and the rest follows from it. If it is Titan,
    // the next tap goes to slot 1, and Baker has to come.
    const bool hasTitan = isShown("Titan");
    // Exactly one of them may be shown: both together or neither would make the two answers equal.
    EXPECT_NE(hasTitan, isShown("Baker"));
    TapSlot(screen, hasTitan ? 1 : 0);
    EXPECT_TRUE(stage->IsPlayerOut());
    // Shortly after the tap, the old fighter is still the one to be seen, on his way out. The next
    // one may come only when he has gone.
    EXPECT_EQ(isShown("Titan"), hasTitan);
    UiPlayer::Picture("change_out");
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("change_in");
    EXPECT_FALSE(stage->IsPlayerOut());
    EXPECT_NE(isShown("Titan"), hasTitan);
    // If Titan was first, Baker stands there now. The taps go to slot 0 and then to slot 1, so
    // Baker must be left at the end, and Titan must not appear after him.
    TapSlot(screen, hasTitan ? 0 : 1);
    // the player returns to the wrestler from before while the two wrestlers are still changing places
    TapSlot(screen, hasTitan ? 1 : 0);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(stage->IsPlayerOut());
    EXPECT_NE(isShown("Titan"), hasTitan);
    UiPlayer::Picture("change_back");
}

TEST_F(Prefight, SendsOneAgainstThree)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    for (int i = 0; const eCharacterNames name : {eCharacterNames::Oak, eCharacterNames::Baker}) {
        player.AddedCharactersToOwnedList(name, eRarity::STAR_3, 1, {});
        // The slot has to be unlocked to hold a fighter. The index moves on only in the next line,
        // so both lines speak about the same slot.
        StoryTeam().m_characterSlots[static_cast<size_t>(i)].m_SlotUnlocked = 1;
        StoryTeam().SetCharacterForSlot(player.FindCharacter(PlayerData::KeyOf(name, eRarity::STAR_3)), i++);
    }
    // An episode made by hand, with a single node, gives a fight of one against three without
    // searching the story for one. It is shared, because the node is handed on together with it.
    const auto episode = std::make_shared<EpisodeData>();
    EpisodeNode& node = episode->m_difficulty[0].Nodes.emplace_back();
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList[0].m_fightType = eFightType::FIGHT_1v3_HANDICAP;
    node.m_nodeFightList[0].m_opponentList = {
        {.m_eName = eCharacterNames::Falcon}, {.m_eName = eCharacterNames::Polar}, {.m_eName = eCharacterNames::Titan}};
    // Comes after the type and the opponents have been set, as the fights are prepared from them.
    node.SetFights();
    std::vector<CharacterDetails*> fighters;
    GoTo(UIManager::MenuState::STORY);
    auto& story = *Scenes::FindComponent<PanelMenuStory>();
    story.Object().SetActive(false);
    // The function given here only notes who was chosen, so the press on the fight button ends in
    // this list and no fight has to run.
    PanelMenuSquadSelect::Show(
        story, {.mode = eGameMode::STORY_MODE, .episode = episode, .node = EpisodeData::ShareNode(episode, 0, 0)},
        [&](const auto& chosen) { fighters = chosen; });
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSquadSelect& screen = *PanelMenuSquadSelect::Get();
    UiPlayer::Picture("handicap");
    // Either slot may be chosen at first. The slots are 0 and 1, so 1 - first is the other one in
    // both cases.
    const int first = Placed(screen).front();
    // Three opponents give three entries, but the player sends one fighter, who stands at the
    // first entry. The others stay at -1.
    EXPECT_THAT(Placed(screen), ElementsAre(first, -1, -1));
    TapSlot(screen, static_cast<size_t>(1 - first));
    // The new fighter takes the place of the first one instead of standing beside him.
    EXPECT_THAT(Placed(screen), ElementsAre(1 - first, -1, -1));
    UiPlayer::Click(screen, "buttonFight");
    EXPECT_THAT(fighters, ElementsAre(StoryTeam().GetCharacterForSlot(1 - first)));
}

/// The kind of fight must be described in letters that can be read. A fight between mixed teams with a rule of its own
/// has the longest description.
TEST_F(Prefight, SaysWhatKindOfFightComesInLettersThatCanBeRead)
{
    StartGame();
    const auto episode = std::make_shared<EpisodeData>();
    EpisodeNode& node = episode->m_difficulty[0].Nodes.emplace_back();
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList[0].m_fightType = eFightType::FIGHT_2v2_MIX_TAG;
    node.m_nodeFightList[0].m_matchType = eMatchType::ELIMINATION;
    node.m_nodeFightList[0].m_opponentList = {{.m_eName = eCharacterNames::Falcon},
                                              {.m_eName = eCharacterNames::Juniper}};
    node.SetFights();
    GoTo(UIManager::MenuState::STORY);
    auto& story = *Scenes::FindComponent<PanelMenuStory>();
    story.Object().SetActive(false);
    // The length of the description differs between languages, so the screen is shown anew in each
    // of them, with a picture named after the language.
    for (const std::string& language : Texts::Languages()) {
        ASSERT_TRUE(Texts::SetLanguage(language));
        PanelMenuSquadSelect::Show(
            story, {.mode = eGameMode::STORY_MODE, .episode = episode, .node = EpisodeData::ShareNode(episode, 0, 0)},
            {});
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture("kind_" + language);
        const Label& title = *UiPlayer::Find(*PanelMenuSquadSelect::Get(), "labelTitle").Get<Label>();
        // Checks the size at which the title is really printed, as a long text may have to shrink
        // to fit. A failure tells the text that was too long.
        EXPECT_GE(title.PrintedFontSize(), 24.0f) << title.Text();
    }
    // The language is shared by the whole program. Tests that compare English texts would fail
    // after this one if the last language stayed.
    Texts::SetLanguage("English");
}
