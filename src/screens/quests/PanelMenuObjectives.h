// What there is to do besides matches: the season's tasks, the quests of events, challenges, achievements and drills, a
// tab for each that has something.
#pragma once

#include "engine/base/NamedEnum.h"
#include "screens/quests/PanelTaskList.h"

/// Its tabs.
NAMED_ENUM(eObjectivesState, NONE = -1, SEASON, QUEST, EXCURSION_QUEST, ALLIANCE_QUEST, ACHIEVEMENTS, TRAINING)

class PanelMenuObjectivesTraining;
enum class eQuestType : int;

class PanelMenuObjectives : public PanelTaskList
{
public:
    Ref<PanelMenuObjectivesTraining> panelTraining;

    static void ShowObjectives(eObjectivesState tab);
    /// The tab that has those, or the popup.
    static void ShowQuests(eQuestType type);
    static std::vector<TaskView> Achievements();

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    using Tasks = std::vector<TaskView>;

    void Follow();
    void ShowTabs();
    void ShowDrills(bool isShown);
    void AskStandings();
    bool ChangeState(eObjectivesState tab);
    void LoadTasks();
    Tasks Season();
    void FollowDays();
    void ClaimDay(size_t day);

    eObjectivesState m_state = eObjectivesState::SEASON;
    bool m_isEarly = false;       // when he was here last, seasons weren't open to him
    int64_t m_hoursToLastDay = 0; // of the season, as the screen says it
};
