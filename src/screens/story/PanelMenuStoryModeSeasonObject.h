// The card of a tour. A tap shows its seasons beside it.
#pragma once

#include "screens/story/PanelMenuStoryModeObject.h"

#include <vector>

class Grid;
class PanelMenuStoryModeSeasonDataObject;
class ProgressBar;

class PanelMenuStoryModeSeasonObject : public PanelMenuStoryModeObject
{
public:
    static constexpr float seasonsWidth = 660.0f;

    Ref<SceneObject> objProgress;
    Ref<ProgressBar> barProgress;
    Ref<Label> labelProgress;
    Ref<Label> labelLocked; // names the tour that the player has to finish first
    Ref<Widget> widgetSeasons;
    Ref<Grid> gridSeasons;

    void Describe(Fields& f) override;
    void EnableMode(const StoryModeProgressionData& story, bool isMain) override;
    void OnButton_Select() override;
    void OnButton_Rewards();
    float Width() const override { return cardWidth + (m_expanded ? seasonsWidth : 0.0f); }

    void ExpandMode(bool expand, float seconds);

private:
    bool m_expanded = false;
    int m_next = none; // the season in which the player goes on; `none` if it belongs to another tour
    std::vector<Ref<PanelMenuStoryModeSeasonDataObject>> m_seasons;
};
