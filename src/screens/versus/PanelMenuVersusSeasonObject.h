// The season, below the versus hub's cards: how much respect the player has earned in it, how far the next prize is,
// and how long it goes on.
#pragma once

#include "engine/scene/SceneObject.h"

class CountdownLabel;
class EventData;
class Label;
class ProgressBar;

class PanelMenuVersusSeasonObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<CountdownLabel> labelTimer;
    Ref<Label> labelRespect;
    Ref<ProgressBar> barMilestone;
    Ref<SceneObject> buttonLeaderboard;

    void Describe(Fields& f) override;
    /// Null while none runs: it hides.
    void EnableSeason(std::shared_ptr<EventData> season);
    void OnButton_Rewards();
    void OnButton_Leaderboard();

private:
    std::shared_ptr<EventData> m_data;
};
