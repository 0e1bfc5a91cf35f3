// Tasks besides matches: those of the season, quests of events, challenges, achievements and drills. Each kind has a
// tab if there are any.
#pragma once

#include "engine/base/NamedEnum.h"
#include "screens/quests/PanelTaskList.h"

/// The tabs of the screen.
NAMED_ENUM(eObjectivesState, NONE = -1, SEASON, QUEST, EXCURSION_QUEST, ALLIANCE_QUEST, ACHIEVEMENTS, TRAINING)

class PanelMenuObjectivesTraining;
enum class eQuestType : int;

class PanelMenuObjectives : public PanelTaskList
{
public:
    Ref<PanelMenuObjectivesTraining> panelTraining;

    static void ShowObjectives(eObjectivesState tab);
    /// Opens the tab or the popup with quests of this type.
    static void ShowQuests(eQuestType type);
    static std::vector<TaskView> Achievements();

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    using Tasks = std::vector<TaskView>;

    void UpdateTasks();
    void ShowTabs();
    void ShowDrills(bool isShown);
    void AskStandings();
    bool ChangeState(eObjectivesState tab);
    void LoadTasks();
    Tasks Season();
    void FollowDays();
    void ClaimDay(size_t day);

    eObjectivesState m_state = eObjectivesState::SEASON;
    bool m_isEarly = false;       // whether seasons weren't open to the player yet at the last visit
    int64_t m_hoursToLastDay = 0; // the hours until the season's last day, as they were when the list was last filled
};
