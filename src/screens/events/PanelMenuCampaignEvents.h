// The campaigns: timed events with chapters. A campaign's card shows its chapters, each of which leads to events that
// are played like any others.
#pragma once

#include "screens/events/PanelMenuEvents.h"

class CampaignEventProgressionData;
class Reward;
struct CampaignEventData;

class PanelMenuCampaignEvents : public PanelMenuEvents
{
public:
    /// Raised when the player chooses an open chapter.
    [[clang::no_destroy]] static inline constinit Event<const std::shared_ptr<EventData>&, int> OnCampaignSelectEvent;
    /// Raised when a card opens or closes its chapters.
    // the argument: how many seconds the opening or closing takes
    [[clang::no_destroy]] static inline constinit Event<float> OnCampaignModeShiftEvent;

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
    std::function<void()> GetWinExplainer() const override;
    Routine ShowWonRewards() override;
    bool IsBackToOverview() const override { return m_isChapterOver; }

private:
    std::shared_ptr<CampaignEventProgressionData> Campaign() const;
    void OnCampaignSelect(const std::shared_ptr<EventData>& event, int chapter);
    std::string EventName(int event) const;
    /// Returns what a victory must be like to open the event; null if any victory does, or if the player has done it.
    const CampaignEventData* ConditionsFor(int event) const;
    /// Why the event is closed; empty if it is open.
    std::string ReasonOf(int event) const;
    int64_t OpeningOf(int event) const;
    Routine ShowRewards(std::string title, Reward reward);
    bool WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const override;

    bool m_isChapterOver = false; // whether the victory that is being shown has finished the chapter
    int m_justOpened = -1;        // the event that the victory has opened; -1 when that has been shown
};
