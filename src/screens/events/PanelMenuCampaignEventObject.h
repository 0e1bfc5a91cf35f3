// The card of a campaign, with its chapters beside it. A tap enters the next chapter.
#pragma once

#include "screens/events/PanelMenuEventsObject.h"

#include <vector>

class Grid;
class PanelMenuCampaignEventDataObject;

class PanelMenuCampaignEventObject : public PanelMenuEventsObject
{
public:
    static constexpr float seasonsWidth = 660.0f;

    Ref<Widget> widgetSeasons;
    Ref<Grid> gridSeasons;

    void Describe(Fields& f) override;
    void EnableEvent(const std::shared_ptr<EventData>& event) override;
    float Width() const override { return cardWidth + (m_expanded ? seasonsWidth : 0.0f); }
    void ExpandMode(bool expand, float seconds);
    PanelMenuCampaignEventDataObject* GetSeasonObject(size_t chapter) const; // for tests

    void OnButton_Select() override;
    void OnButton_Rewards() override;
    /// Explains the campaign.
    void OnButton_Story();

protected:
    std::optional<float> Progress() const override;
    int Percent(float progress) const override;

private:
    PanelMenuCampaignEventDataObject* NextChapter() const;

    bool m_expanded = true; // whether the chapters are shown
    std::vector<Ref<PanelMenuCampaignEventDataObject>> m_seasons;
};
