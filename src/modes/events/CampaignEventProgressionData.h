// The player's progress through a campaign, chapter by chapter. A chapter is an episode, and each of its difficulties
// is one of the chapter's events. Which events are open follows from the clock, the player's level and the player's
// wins, so nothing has to be refreshed.
#pragma once

#include "modes/events/CampaignData.h"
#include "modes/events/PvEProgressionData.h"

class CampaignEventProgressionData : public PvEProgressionData
{
public:
    /// The player's progress in the event; null if it is no campaign.
    static std::shared_ptr<CampaignEventProgressionData> Of(const std::shared_ptr<EventData>& event);
    CampaignEventProgressionData(EventData& event, std::shared_ptr<CampaignData> campaign);

    const CampaignData& Campaign() const { return *m_campaignData; }
    const CampaignDifficultyData& Chapter(int chapter) const
    {
        return m_campaignData->m_CampaignDiffData[static_cast<size_t>(chapter)];
    }

    // --- Chapters

    eDifficulty GetChapterDifficulty(int chapter) const;
    int GetChapterLevel(int chapter) const;
    // Whether the chapter is closed because the player hasn't finished the previous one.
    bool IsChapterMissing(int chapter) const;
    bool IsChapterOpen(int chapter) const;
    /// The player's progress in the chapter, from 0 to 1.
    float GetProgressTotal(int chapter) const;
    /// Changes to another chapter; the player starts there from the beginning.
    void SelectChapter(int chapter);

    // --- The events of the player's current chapter

    /// When the event opens, in seconds since 1970; 0 if it doesn't wait for a time.
    int64_t GetTimeValueForEvent(int event) const;
    /// Whether the event before this one was won in the way that this one asks for.
    bool IsEarned(int event) const;
    bool IsOpen(int event) const override;
    /// Whether the player is on a map, or has won one of a chapter's events without finishing the chapter.
    bool IsUnderWay() const override;
    /// The conditions under which the event opens; null if it has none.
    const CampaignEventData* GetConditions(int event) const;

    // --- News that the campaign's screen has still to show

    std::optional<CampaignEventData::Missed> missed; // which of the next event's conditions the player's win hasn't met
    int RecentlyUnlockedDiffIndex = none;
    bool showDiffRwdPopup = false; // whether the player has just finished the chapter
    bool hasPaidChapter = false;   // whether the chapter's reward was paid just now, not earlier
    bool showCampRwdPopup = false; // whether the player has just finished the campaign and got its reward

    std::string Pack() const override;
    bool Load(const std::string& text) override;
    eDifficulty TargetOf(int event) const override;
    int MostPayments(int event) const override;

protected:
    bool PaysWinWithoutMove() const override { return true; }
    // no event of the campaign is ever done, since it can be played again and again; only one without a map, which
    // doesn't exist, counts as done
    bool IsDone(int event) const override { return !Map(event); }
    void FinishDifficulty(MapPayments& payments) override;

private:
    friend class PackedText;

    void Pack(PackedText& f);
    void EarnNext(int event);
    void FinishChapter();
    std::string GetAllMaxEvtStatus() const;
    void SetAllMaxEvtStatus(const std::string& text);

    std::shared_ptr<CampaignData> m_campaignData;
    std::vector<int> m_earned; // number of the last event that the player has earned, for each chapter
};
