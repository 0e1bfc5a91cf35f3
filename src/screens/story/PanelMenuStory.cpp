#include "screens/story/PanelMenuStory.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuStory);

void PanelMenuStory::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetContent, labelNode, labelFight, objEnergy, labelEnergy, gridOpponents,
            &PanelMenuStory::OnButton_Fight, &PanelMenuStory::OnButton_Team);
    SKIPPED(f, m_story, m_opponents);
}

/// The screen in which the player hasn't decided yet, if any.
template <class Decide> static bool WhereHeWaits(const Decide& decide)
{
    PanelMenuSquadSelectTeam* builder = PanelMenuSquadSelectTeam::Get();
    PanelMenuSquadSelect* prefight = PanelMenuSquadSelect::Get();
    const bool isBuilding = builder && builder->IsWaiting(), isChoosing = prefight && prefight->IsWaiting();
    if (isBuilding)
        decide(*builder);
    else if (isChoosing)
        decide(*prefight);
    return isBuilding || isChoosing;
}

void PanelMenuStory::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::STORY), this, [] {
        if (!WhereHeWaits([](auto& screen) { screen.OnButton_Back(); }))
            PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME);
    });
}

/// Whoever opens his story for the first time finds his best in the team.
static void FillTeam(const PlayerData& player, Team& team)
{
    if (team.GetNonEmptySlotCount() > 0) return;
    int slot = 0;
    for (const auto& owned : player.GetTopCharacters(team.GetUnlockedSlotCount()))
        team.SetCharacterForSlot(owned->m_character, slot++);
}

void PanelMenuStory::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    UIManager::OnMenuSubstateChangeEvent(1);
    const PlayerData& player = PlayerData::Current();
    GameManager::SetMode(eGameMode::STORY_MODE);
    FillTeam(player, player.m_teamSystem->m_pveStoryTeam);
    if (WhereHeWaits([](auto& screen) { screen.Enable(false); })) return widgetContent->SetActive(false);
    m_story = StoryModeProgressionData::Current();
    ShowNode();
}

/// He comes back to where he was.
void PanelMenuStory::PrepareDisablePanel(bool)
{
    WhereHeWaits([](auto& screen) { screen.Disable(false); });
}

/// What lies before it is picked up on the way.
static std::shared_ptr<EpisodeNode> ComeToFight(StoryModeProgressionData& story)
{
    while (true) {
        std::shared_ptr<EpisodeNode> node = story.PrepareNode(story.m_currentNodeIndex);
        if (node->HasFight()) return node;
        story.PassNode();
    }
}

void PanelMenuStory::ShowNode()
{
    widgetContent->SetActive(m_story != nullptr);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    if (!m_story) return;
    const std::shared_ptr<EpisodeNode> node = ComeToFight(*m_story);
    const NodeFight& fight = node->m_nodeFightList.front();
    labelNode->SetText(Texts::Format("k_STORY_NODE", m_story->m_currentNodeIndex + 1,
                                     m_story->Episode()->GetDifficulty(m_story->m_currentDifficultyIndex)->GetTotalFights()));
    labelFight->SetText(GameTexts::GetMatchFightName(fight.m_fightType));
    const int cost = m_story->GetTraversalCost(m_story->m_currentNodeIndex);
    objEnergy->SetActive(cost > 0);
    labelEnergy->SetText(std::to_string(cost));
    for (const auto& card : m_opponents) card->Object().DestroyNow();
    const auto opponents = fight.m_fight->GetAllOpponents();
    m_opponents = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject",
                                                            gridOpponents->Object(), opponents.size(), "Opponent_{0}");
    for (size_t i = 0; i < opponents.size(); ++i) m_opponents[i]->EnableSquad(eSquadState::ALL, *opponents[i]);
    gridOpponents->Reposition();
}

void PanelMenuStory::OnButton_Fight()
{
    if (GetInTransition()) return;
    const int cost = m_story->GetTraversalCost(m_story->m_currentNodeIndex);
    if (!m_story->EnterNode(m_story->m_currentNodeIndex)) return PanelMenuEnergy::Show(eEnergyMode::DEFAULT);
    if (cost > 0) PanelMenuPlayer::OnEnergyConsumeEvent(cost, eEnergyMode::DEFAULT);
    widgetContent->SetActive(false);
    PanelMenuSquadSelect::Show({.mode = eGameMode::STORY_MODE,
                                .progression = m_story,
                                .episode = m_story->Episode(),
                                .difficulty = m_story->m_currentDifficultyIndex,
                                .node = m_story->PrepareNode(m_story->m_currentNodeIndex)},
                               Bind(this, &PanelMenuStory::OnSquadSelect));
}

void PanelMenuStory::OnButton_Team()
{
    if (GetInTransition()) return;
    widgetContent->SetActive(false);
    PanelMenuSquadSelectTeam::Show({.mode = eGameMode::STORY_MODE,
                                    .episode = m_story->Episode(),
                                    .difficulty = m_story->m_currentDifficultyIndex,
                                    .energy = m_story->GetTraversalCost(m_story->m_currentNodeIndex)},
                                   Bind(this, &PanelMenuStory::OnTeamSelect));
}

void PanelMenuStory::OnTeamSelect(const std::vector<SquadInfo>& ids)
{
    if (ids.empty())
        ShowNode();
    else
        OnButton_Fight();
}

void PanelMenuStory::OnSquadSelect(const std::vector<CharacterDetails*>& fighters)
{
    if (fighters.empty()) return ShowNode();
    MatchSetUp{.mode = eGameMode::STORY_MODE,
               .progression = m_story,
               .episode = m_story->Episode(),
               .node = EpisodeData::ShareNode(m_story->Episode(), m_story->m_currentDifficultyIndex,
                                              m_story->m_currentNodeIndex),
               .players = MatchSetUp::ForFight(fighters)}
        .Begin();
}
