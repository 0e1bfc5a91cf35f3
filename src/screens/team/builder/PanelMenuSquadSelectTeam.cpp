/*
 * Sets up the team builder and fills its view of the slots: the team, the opponents who are still
 * ahead, and the ratings that compare the two. Show() stores what the mode asks for, and
 * PrepareEnablePanel() then counts the opponents before it shows the team, because the ratings and
 * the advice depend on these counts. Later changes to the save lead to ShowTeam() again, and from
 * there to RefreshTeam(), which works out ratings, advice and the state of the confirming button.
 * The team itself belongs to the player's TeamSystem; the slots only mirror it.
 */
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/story/MapProgression.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/team/builder/PanelMenuSquadSelectOpponentObject.h"
#include "screens/team/builder/SelectCards.h"
#include "shop/Till.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/Duelist.h"
#include "ui/shared/cards/Stranger.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadSelectTeam);

void PanelMenuSquadSelectTeam::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelTeam, lblTeamDesc, gridTeam, objTeamManagerSection, teamManager, objBench, gridBench, gridMiddle,
            panelRating, panelOpponents, panelRecord, gridRecord, captain, stranger, firstOpponent, objVersus, oppReq,
            oppMale, oppFemale, gridOpponents, gridRating, objRatingTarget, labelRatingTarget, labelRatingTotal,
            labelRatingWhose, labelRatingRecommended, colorRatingValid, colorRatingInvalid, widgetButton, gridButtons,
            buttonRewards, buttonPreview, buttonWish, gridFeatured, buttonFeaturedSuperstar, managerBonusInfoBtn,
            labelButton, buttonFree, buttonEnergy, buttonCost, labelEnergy, spriteEnergy, priceCost);
    MEMBERS(f, panelList, labelInfo, objInfoButton, objSuperstarSection, objManagerSection, scrollList,
            managerScrollList, gridList, managerGridList, gridSelected, selectedManager, buttonList,
            buttonManagerSelect, labelManagerSelect, objManagerEmpty);
    MEMBERS(f, &PanelMenuSquadSelectTeam::OnButton_Back, &PanelMenuSquadSelectTeam::OnButton_SelectTeam,
            &PanelMenuSquadSelectTeam::OnButton_SelectList, &PanelMenuSquadSelectTeam::OnButton_ManagerSelect,
            &PanelMenuSquadSelectTeam::OnButton_Rewards, &PanelMenuSquadSelectTeam::OnButton_Preview,
            &PanelMenuSquadSelectTeam::OnButton_Wish, &PanelMenuSquadSelectTeam::OnButton_FeaturedCharacter,
            &PanelMenuSquadSelectTeam::OnButton_ManagerBonus, &PanelMenuSquadSelectTeam::OnButton_Info,
            &PanelMenuSquadSelectTeam::OnButton_ReqInfo, &PanelMenuSquadSelectTeam::OnButton_ClassInfo,
            &PanelMenuSquadSelectTeam::OnButton_GetMore, &PanelMenuSquadSelectTeam::OnButton_GetManager,
            &PanelMenuSquadSelectTeam::OnButton_Manager);
    // These fields are filled by code while the screen runs, for example m_opening by Show(),
    // m_slots by MakeSlots() and m_men by ShowOpponents().
    SKIPPED(f, m_opening, m_callback, m_listState, m_slots, m_opponents, m_bench, m_record, m_men, m_women,
            m_ratingOfMen, m_ratingOfWomen, m_opponentsRating, m_ratings, m_advice, m_filter, m_listCharacters,
            m_listObjects, m_row, m_teamIndex, m_teamMax, m_listManagers, m_managerObjects);
}

PanelMenuSquadSelectTeam* PanelMenuSquadSelectTeam::Get() { return MenuScreens::Get<PanelMenuSquadSelectTeam>(); }

void PanelMenuSquadSelectTeam::Show(PanelBase& screen, Opening opening, TeamSelectCallback callback)
{
    // The lambda holds its own copies of the opening and the callback. It must store them before
    // Enable(), since PrepareEnablePanel() reads them.
    MenuScreens::OpenOver<PanelMenuSquadSelectTeam>(screen, [=](PanelMenuSquadSelectTeam& panel) {
        panel.m_opening = opening;
        panel.m_callback = callback;
        // The panel is reused, so a list left open the last time must not come back.
        panel.m_listState = List::None;
        // Has to happen before Enable() too, or the slots would show the team as it was before the
        // reset.
        if (opening.mode == eGameMode::PVP_EVENT || opening.mode == eGameMode::PVP_RIVAL)
            PlayerData::Current().m_teamSystem->ResetPvPCharacters(opening.mode, opening.slots);
        panel.Enable(false);
    });
}

// --- Set-up

void PanelMenuSquadSelectTeam::InitializePanel()
{
    MakeSlots();
    MakeBench();
    MakeFilter();
    // Called directly once, because the event below only reports later changes of the size. This
    // call also makes the lists for the first time.
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuSquadSelectTeam::FitWindow);
}

void PanelMenuSquadSelectTeam::MakeSlots()
{
    // Makes all five slots whatever the mode needs, as the mode isn't known yet. ShowTeam() hides
    // those beyond its number.
    m_slots = Templates::MakeMany<PanelMenuSquadSelectTeamObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectTeamObject", gridTeam->Object(), INIT_TEAM, "{0}_Team");
    for (size_t i = 0; i < m_slots.size(); ++i) {
        // The handlers hold the index of the slot, not its member, so they stay right when
        // somebody else fills the slot.
        m_slots[i]->OnSelect = [this, i] { OnTeamSelect(i); };
        m_slots[i]->OnSynergy = [this, i] { OnTeamSynergy(i); };
    }
    teamManager->OnSelect = [this] { OnButton_Manager(); };
    // Class 0 gets no line, hence one less than MAX. Line i stands for class i + 1, and
    // ShowOpponents() relies on the same shift.
    constexpr size_t classes = static_cast<size_t>(eCharacterColors::MAX) - 1;
    m_opponents = Templates::MakeMany<PanelMenuSquadSelectOpponentObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuSquadSelectOpponentObject", gridOpponents->Object(), classes,
        "{0}_Opponent");
    gridOpponents->Reposition();
}

void PanelMenuSquadSelectTeam::FitWindow()
{
    // the widths that the view with the team and the row of picked wrestlers need, in units of the layout; in narrower
    // windows, both are scaled down
    constexpr float wide = 1840.0f, chosen = 1780.0f;
    panelTeam->SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
    gridSelected->Object().Parent()->SetLocalScale(Vec3(UIManager::ScaleToFit(chosen)));
    MakeLists();
    // While the screen is closed, the new lists can stay empty: PrepareEnablePanel() fills them on
    // opening.
    if (IsOpen()) FillList();
}

void PanelMenuSquadSelectTeam::DestroyPanel()
{
    if (m_filter) m_filter->DestroyFilters();
}

// --- Opening

Team& PanelMenuSquadSelectTeam::ModeTeam() const
{
    // A mode without a team of its own uses the training team, so callers get a valid reference
    // for every mode.
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    Team* team = teams.GetTeam(m_opening.mode);
    return team ? *team : teams.m_trainingTeam;
}

bool PanelMenuSquadSelectTeam::Opening::IsAhead(const EpisodeNode& node) const
{
    // Without progress, nothing can have been won yet, so every node counts as ahead. The same
    // goes for a difficulty without data, below.
    if (!progression) return true;
    ModeProgression::Place place = progression->GetPlace();
    // Asks about the difficulty chosen for this opening, which may differ from the one where the
    // player's progress stands.
    place.difficulty = difficulty;
    const DifficultyProgressionData* map = std::as_const(*progression).GetDifficultyData(place);
    return !map || map->IsAhead(node.m_id);
}

// Null means that the opponents aren't known. Callers must check for it.
EpisodeDifficulty* PanelMenuSquadSelectTeam::Difficulty() const
{
    return m_opening.episode ? m_opening.episode->GetDifficulty(m_opening.difficulty) : nullptr;
}

void PanelMenuSquadSelectTeam::PrepareEnablePanel(bool)
{
    if (m_opening.mode == eGameMode::NONE) return; // tests and tools open each screen by itself, without a mode
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    // With 5 slots in the mode and 3 unlocked ones, the team is full at 3. RefreshTeam() needs
    // this number, so it is set before ShowTeam().
    m_teamMax = std::min(m_opening.slots, ModeTeam().GetUnlockedSlotCount());
    // Must come before ShowTeam(), whose ratings, advice and duel use the counts and the first
    // opponent that are set here.
    ShowOpponents();
    ShowTeam();
    ShowButtons();
    EnableList(m_listState);
    FillList(); // the player may have got more wrestlers elsewhere
    // The kind of save is ignored: each one may have changed the team, a member or the manager.
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { ShowTeam(); });
    sinceFilled.Add(Till::OnStoreItemPurchaseSuccessEvent, this, [this](const auto&...) { FillList(); });
    sinceFilled.Add(COwnedCharacter::OnAuthorityCharacterUpdatedEvent, this,
                    &PanelMenuSquadSelectTeam::OnAuthorityCharacterUpdated);
}

void PanelMenuSquadSelectTeam::PrepareDisablePanel(bool)
{
    // Otherwise the filter would still count as active when the screen opens again.
    if (m_filter && m_filter->FilterActive()) m_filter->FilterToggle(true);
}

void PanelMenuSquadSelectTeam::ShowTeam()
{
    Team& team = ModeTeam();
    // For a mode with 4 slots of which 2 are unlocked, slots 0 and 1 open, slot 2 shows how to
    // unlock it, slot 3 is hidden because slot 2 is locked as well, and slot 4 is hidden because
    // the mode doesn't use it.
    for (size_t i = 0; i < m_slots.size(); ++i) {
        const int slot = static_cast<int>(i);
        // A member who isn't eligible here appears as an empty slot but stays in the stored team,
        // which this loop only reads.
        const CharacterDetails* member = team.GetCharacterForSlot(slot);
        if (slot >= m_opening.slots)
            m_slots[i]->DisableTeam();
        else if (!team.IsSlotUnlocked(slot) && slot > 0 && !team.IsSlotUnlocked(slot - 1))
            m_slots[i]->DisableTeam(); // the player only sees the next slot to unlock
        else if (!team.IsSlotUnlocked(slot))
            m_slots[i]->LockTeam(team.GetSlotUnlock(slot));
        else
            m_slots[i]->OpenTeam(member && IsCharacterEligible(*member) ? member->Info() : SquadInfo());
    }
    gridTeam->Reposition();
    // In these modes, the team is shown without a manager.
    constexpr eGameMode without[] = {eGameMode::PVP_DEFENSE, eGameMode::PVP_EVENT, eGameMode::LOCAL_MULTIPLAYER};
    const bool hasManager = std::ranges::find(without, m_opening.mode) == std::end(without);
    objTeamManagerSection->SetActive(hasManager);
    const SceneObject& row = gridTeam->Object();
    const float slots = static_cast<float>(gridTeam->Children().size());
    // Places the section right behind the last cell. The cells are scaled with the row, but the
    // section isn't part of it: a row at x = 100 with 4 cells of 200 and a scale of 0.5 puts it at
    // 100 + 4 * 200 * 0.5 = 500.
    objTeamManagerSection->SetLocalX(row.LocalPosition().x + slots * gridTeam->cellWidth * row.LocalScale().x);
    const std::shared_ptr<TeamManager> manager = team.GetTeamManager();
    teamManager->EnableTeam(manager ? ManagerInfo{manager->m_eNames} : ManagerInfo());
    // Has to follow the loop over the slots, because Members() reads who is shown there.
    RefreshTeam();
    ShowRecord();
    ShowBench();
}

std::vector<SquadInfo> PanelMenuSquadSelectTeam::Members() const
{
    std::vector<SquadInfo> members;
    // Empty slots are left out, so a place in the result isn't a slot number: with A in slot 0 and
    // B in slot 2, B comes second.
    for (const auto& slot : m_slots)
        if (slot->Who().Valid()) members.push_back(slot->Who());
    return members;
}

/// Computes the team's rating and the recommended one. Men only fight men and women only fight women, so if the
/// opponents are of both genders, the team's men and women must each be strong enough. If one of these groups isn't,
/// and nobody in it is as good as its average opponent, both ratings are those of this group. Returns the key of the
/// advice for it; null if the team is strong enough, or too weak as a whole.
const char* PanelMenuSquadSelectTeam::CountFighters(const CharacterDetails::Squad& fighters)
{
    const auto ratingOf = [](const auto& squad) { return ToInt(CharacterDetails::GetTeamRating(squad)); };
    m_ratings = {.total = ratingOf(fighters), .recommended = m_opponentsRating};
    // The groups are only compared if there are opponents of both genders, which also keeps the
    // divisions below from dividing by zero. A team that is too weak as a whole keeps its overall
    // ratings.
    if (m_men == 0 || m_women == 0 || m_ratings.total < m_ratings.recommended) return nullptr;
    // Men are checked first, so if both groups are too weak, the ratings and the advice are about
    // the men.
    for (const bool isMale : {true, false}) {
        CharacterDetails::Squad side = fighters;
        std::erase_if(side, [=](const CharacterDetails* who) { return who->m_IsMale != isMale; });
        const int opponents = isMale ? m_men : m_women, rating = ratingOf(side);
        // The group's share of the recommended rating, by number of opponents: of 1000 against 3
        // men and 2 women, the men need 600 and the women 400. Multiplying first matters, since
        // the integer division 3 / 5 would give 0.
        const int needed = m_opponentsRating * opponents / (m_men + m_women);
        const float average = (isMale ? m_ratingOfMen : m_ratingOfWomen) / static_cast<float>(opponents);
        const auto isEqual = [&](const CharacterDetails* who) { return who->m_CharRatingSynergy >= average; };
        // One strong member makes up for a weak group: if 3 men have ratings that add up to 900, a
        // man with 300 or more is enough, even if the group misses its share.
        if (rating >= needed || std::ranges::any_of(side, isEqual)) continue;
        m_ratings = {.total = rating,
                     .recommended = needed,
                     .whose = isMale ? "k_TEAM_RATING_MEN" : "k_TEAM_RATING_WOMEN",
                     .target = "k_TEAM_RATING_NEEDED"};
        if (side.empty()) return isMale ? "k_POP_SQUAD_NO_MALE_TITLE" : "k_POP_SQUAD_NO_FEMALE_TITLE";
        return isMale ? "k_TEAM_EDIT_WEAK_MEN" : "k_TEAM_EDIT_WEAK_WOMEN";
    }
    return nullptr;
}

bool PanelMenuSquadSelectTeam::OnlyWatches(const CharacterDetails& who) const
{
    // While no opponents are known, both counts are 0 and nobody is ruled out. Against 3 men and
    // no women, a woman only watches.
    return m_men + m_women > 0 && (who.m_IsMale ? m_men : m_women) == 0;
}

/// Lets the first member who can fight there face the first opponent, or a stranger as long as no opponent is known.
void PanelMenuSquadSelectTeam::ShowDuel()
{
    // ShowOpponents() hides this card without emptying it, so a character on a hidden card may
    // stem from an earlier opening.
    const CharacterDetails* opponent =
        firstOpponent->Object().IsSetActive() ? firstOpponent->ShownCharacter() : nullptr;
    const auto isMember = [](const auto& slot) { return slot->Who().Valid() && slot->ShownCharacter(); };
    const auto canFight = [&](const auto& slot) {
        return isMember(slot) && (!opponent || slot->ShownCharacter()->m_IsMale == opponent->m_IsMale);
    };
    auto place = std::ranges::find_if(m_slots, canFight);
    // If nobody can face the opponent, a member who only watches is shown rather than no one. Only
    // a team without members leaves the place empty.
    if (place == m_slots.end()) place = std::ranges::find_if(m_slots, isMember);
    captain->Object().SetActive(place != m_slots.end());
    objVersus->SetActive(place != m_slots.end());
    stranger->Object().SetActive(!opponent);
    if (place == m_slots.end()) return;
    const auto slot = static_cast<size_t>(place - m_slots.begin());
    const CharacterDetails& member = *m_slots[slot]->ShownCharacter();
    captain->EnableSquadInfo(member);
    // A defending team is rated by slot, so the rating that the card has just shown is overwritten
    // with the one for this slot.
    if (m_opening.mode == eGameMode::PVP_DEFENSE)
        captain->WriteRating(ModeTeam().m_characterSlots[slot].DefenseRating(member));
    // Bound anew each time, since the captain may now stand for another slot.
    captain->OnSelect = [this, slot] { OnTeamSelect(slot); };
    stranger->SetOpponentOf(member);
}

/// Updates the members' synergies (bonuses for certain partners), and the team's rating.
void PanelMenuSquadSelectTeam::RefreshTeam()
{
    const PlayerData& player = PlayerData::Current();
    const CharacterDetails::Squad squad = ModeTeam().GetCharacters();
    // A single fighter has no partners, and a sponsor's event grants no synergies.
    const bool haveSynergies = m_teamMax > 1 && !IsSponsored();
    // The squad is indexed by slot. A slot gets null, and thus no synergy, if it shows nobody,
    // lies beyond the squad, or if synergies don't apply at all.
    for (size_t i = 0; i < m_slots.size(); ++i)
        if (!m_slots[i]->Locked())
            m_slots[i]->CheckSynergy(
                haveSynergies && i < squad.size() && m_slots[i]->Who().Valid() ? squad[i] : nullptr, m_opening.mode);
    if (m_opening.mode == eGameMode::PVP_DEFENSE)
        for (size_t i = 0; i < std::min(m_slots.size(), ModeTeam().m_characterSlots.size()); ++i)
            m_slots[i]->ShowBonus(ModeTeam().m_characterSlots[i]);
    ShowDuel();
    // Takes those whom the slots show, not the stored team, so members who aren't eligible here
    // don't add to the rating.
    CharacterDetails::Squad members;
    for (const SquadInfo& who : Members())
        if (CharacterDetails* details = player.GetOwnedCharacterDetails(who.ID, who.Rarity)) members.push_back(details);
    const bool isForAll = (m_opening.mode == eGameMode::STORY_MODE || m_opening.mode == eGameMode::PVE_EVENT ||
                           m_opening.mode == eGameMode::CAMPAIGN_EVENT) &&
                          // In the story and in these events, wrestlers who are busy elsewhere can fight, too. So the
                          // player can choose from all wrestlers, unless there are entry rules.
                          !HasEntryRules();
    CharacterDetails::Squad fighters = members;
    // Members who can't fight any of the opponents would make the team look stronger than it is.
    std::erase_if(fighters, [this](const CharacterDetails* who) { return OnlyWatches(*who); });
    const auto isHelped = [](const auto& slot) { return !slot->Locked() && slot->objSynergy->Object().IsSetActive(); };
    const bool isFull = static_cast<int>(members.size()) >= m_teamMax;
    // Needed for more than the key: it also sets m_ratings, which the labels below show.
    const char* weak = CountFighters(fighters);
    // The first case that fits wins, so problems come before hints for improvement. If somebody
    // only watches, all opponents are of one gender, and m_men tells which: against 3 men, a team
    // of 2 men and a woman is advised to pick men.
    m_advice = fighters.size() < members.size() ? (m_men > 0 ? "k_TEAM_EDIT_MEN" : "k_TEAM_EDIT_WOMEN")
               : weak                           ? weak
               : isFull && isForAll && player.HasBetterThan(members) ? "k_TEAM_EDIT_BETTER"
               : isFull && std::ranges::any_of(m_slots, isHelped)    ? "k_TEAM_EDIT_SYNERGY"
               : isFull                                              ? "k_MATCH_CHANGE"
                                                                     : "k_TEAM_EDIT";
    ShowInfo();
    // Replaces the total from CountFighters() before the labels read it.
    if (m_opening.mode == eGameMode::PVP_DEFENSE) m_ratings.total = ToInt(ModeTeam().GetTotalRating(true));
    labelRatingWhose->SetText(Texts::Get(m_ratings.whose));
    labelRatingRecommended->SetText(Texts::Get(m_ratings.target));
    labelRatingTarget->SetText(Texts::Fill("{0:n0}", m_ratings.recommended));
    labelRatingTotal->SetText(Texts::Fill("{0:n0}", m_ratings.total));
    labelRatingTotal->SetColor(m_ratings.total < m_ratings.recommended ? colorRatingInvalid : colorRatingValid);
    // In a PVP_EVENT, the button only looks ready if nothing speaks against the team. Elsewhere,
    // one member is enough.
    const bool isReady = m_opening.mode == eGameMode::PVP_EVENT ? !RefusalOf(Members()).has_value() : !members.empty();
    MainButton::ShowReady(*widgetButton, isReady);
    const auto isEmpty = [](const auto& slot) {
        return slot->Object().IsActive() && !slot->Locked() && !slot->Who().Valid();
    };
    // Just one button is the main one: the first open slot that is still empty while the team
    // isn't ready, otherwise the button that confirms. The latter also takes over if the team
    // isn't ready but has no empty slot.
    const auto empty = isReady ? m_slots.end() : std::ranges::find_if(m_slots, isEmpty);
    for (auto slot = m_slots.begin(); slot != m_slots.end(); ++slot) (*slot)->Get<Button>()->isMain = slot == empty;
    widgetButton->Object().GetInChildren<Button>(true)->isMain = empty == m_slots.end();
}

void PanelMenuSquadSelectTeam::ShowOpponents()
{
    // The panel is reused, so the sums start anew. If the opponents aren't known, they stay 0,
    // which OnlyWatches() and CountFighters() take as "no limits".
    m_men = m_women = m_opponentsRating = 0;
    m_ratingOfMen = m_ratingOfWomen = 0.0f;
    std::array<int, static_cast<size_t>(eCharacterColors::MAX)> ofClass{};
    EpisodeDifficulty* difficulty = Difficulty();
    for (const auto& known : {panelOpponents, objRatingTarget, Ref<SceneObject>(firstOpponent->Object())})
        known->SetActive(difficulty != nullptr);
    gridRating->Reposition();
    if (!difficulty) return;
    // The loop below reads the fights of each node, so they are set first.
    difficulty->SetFights();
    int demanding = 0;
    const CharacterDetails* first = nullptr;
    for (EpisodeNode& node : difficulty->Nodes) {
        // Only nodes that the team still has to win count, so the numbers and ratings shrink as
        // the player advances.
        if (!m_opening.IsAhead(node)) continue;
        demanding += node.m_entryEligibility.GetValid();
        const auto& fights = node.m_nodeFightList;
        // The first fight decides for the whole node. Hidden opponents still count in the numbers
        // and ratings; they just can't become the one who is shown.
        const bool isHidden = !fights.empty() && PanelMenuNodeSelectObject::Hides(fights.front());
        for (const OpponentData* opponent : node.GetAllOpponentsList()) {
            const CharacterDetails& who = *opponent->m_characterDetails;
            if (!first && !isHidden) first = &who;
            // at() throws if a class is out of range, where [] would write past the array.
            ++ofClass.at(static_cast<size_t>(who.m_characterColors));
            ++(who.m_IsMale ? m_men : m_women);
            (who.m_IsMale ? m_ratingOfMen : m_ratingOfWomen) += who.m_CharRating;
        }
    }
    firstOpponent->Object().SetActive(first != nullptr);
    if (first) {
        firstOpponent->InitSquad(*first, false);
        firstOpponent->EnableSquadInfo(*first);
    }
    oppReq->Object().SetActive(demanding > 0);
    oppReq->SetOpponent(demanding);
    oppMale->SetOpponent(m_men);
    oppFemale->SetOpponent(m_women);
    // Skips ofClass[0], as MakeSlots() made no line for it.
    for (size_t i = 0; i < m_opponents.size(); ++i)
        m_opponents[i]->SetOpponent(static_cast<eCharacterColors>(i + 1), ofClass[i + 1]);
    const float strength =
        m_opening.progression ? m_opening.progression->GetOpponentMultiplier(m_opening.difficulty) : 1.0f;
    // The recommended rating gets the same factor, so both stay comparable: with a strength of
    // 1.5, a sum of 900 for 3 men becomes 1350, and their average 450 instead of 300.
    m_ratingOfMen *= strength;
    m_ratingOfWomen *= strength;
    m_opponentsRating = difficulty->RecommendedRating(strength);
}

/// Shows one of three buttons, which confirm the team: with a price, with the energy that the way over the map takes,
/// or with neither.
void PanelMenuSquadSelectTeam::ShowButtons()
{
    // A price goes before energy: with both set, only the button with the price appears. A price
    // of 0 counts as none.
    const bool costs = m_opening.cost && m_opening.cost->Amount > 0.0f, takesEnergy = !costs && m_opening.energy > 0;
    buttonCost->SetActive(costs);
    buttonEnergy->SetActive(takesEnergy);
    buttonFree->SetActive(!costs && !takesEnergy);
    labelButton->SetText(Texts::Get(m_opening.mode == eGameMode::PVP_EVENT ? "k_BUTTON_FINDMATCH"
                                    : costs                                ? "k_BUTTON_ENTER"
                                                                           : "k_BUTTON_CONTINUE"));
    // The cast drops any fraction, so 2.5 is shown as 2.
    if (costs) priceCost->Show(m_opening.cost->Type, static_cast<int64_t>(m_opening.cost->Amount));
    labelEnergy->SetText(std::to_string(m_opening.energy));
    PlayerModeEnergy& energies = PlayerData::Current().m_PlayerModeEnergy;
    spriteEnergy->SetSpriteName(
        PanelMenuItemObject::GetEnergyIcon(energies.GetModeSpecificEnergy(m_opening.mode).m_eModeType));
    const EpisodeDifficulty* map = Difficulty();
    buttonRewards->SetActive(map && map->HasRewards());
    buttonPreview->SetActive(m_opening.onPreview != nullptr);
    buttonWish->SetActive(m_opening.onWish != nullptr);
    // Follows the changes above, so that the row is laid out for the buttons that are visible now.
    gridButtons->Reposition();
    buttonFeaturedSuperstar->SetActive(m_opening.season && m_opening.season->featuredCharacter.IsValid());
    managerBonusInfoBtn->SetActive(m_opening.season && m_opening.season->featuredManager.IsValid());
    gridFeatured->Reposition();
}

void PanelMenuSquadSelectTeam::OnButton_Back()
{
    // A second tap while the screen is still opening or closing is ignored.
    if (GetInTransition()) return;
    // Each press closes one layer only: the filter, then the list, and the screen last.
    if (m_filter && m_filter->FilterActive()) return m_filter->FilterToggle(false);
    if (ListActive()) return EnableList(List::None);
    Disable(false);
    // Clears m_callback before calling it, so that IsWaiting() is already false in the callback.
    // If the callback opens this screen again, the new callback isn't erased afterwards. The empty
    // team tells the mode that the player went back.
    if (const TeamSelectCallback callback = std::exchange(m_callback, nullptr)) callback({});
}
