// The campaigns: timed events that are told in chapters. A card unfolds them; each leads to its own events, and from
// there on all goes as with any other event.
#pragma once

#include "screens/events/PanelMenuEvents.h"

class CampaignEventProgressionData;
class Reward;

class PanelMenuCampaignEvents : public PanelMenuEvents
{
public:
    /// A chapter that is open.
    [[clang::no_destroy]] static inline constinit Event<const std::shared_ptr<EventData>&, int> OnCampaignSelectEvent;
    /// A card has opened or closed.
    [[clang::no_destroy]] static inline constinit Event<float> OnCampaignModeShiftEvent; // in seconds

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void RefreshData() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;

    eGameMode Mode() const override;
    const char* EventObjectPath() const override { return "PanelMenuCampaignEventObject"; }
    bool HasCategories() const override { return false; }
    void ExplainClosed(int event) override;
    std::function<void()> Wish() const override;
    Routine ShowWon() override;
    bool IsBackToOverview() const override { return m_isChapterOver; }

private:
    std::shared_ptr<CampaignEventProgressionData> Campaign() const;
    void OnCampaignSelect(const std::shared_ptr<EventData>& event, int chapter);
    std::string EventName(int event) const;
    /// Why it is closed today; empty for an open one.
    std::string ReasonOf(int event) const;
    int64_t OpeningOf(int event) const;
    Routine ShowRewards(std::string title, Reward reward);
    bool WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const override;

    bool m_isChapterOver = false; // by the win that is being shown
    int m_justOpened = -1;        // the event that it has opened; -1 once that was shown
};
