// The player's progress through an event whose episode is crossed node by node, at several difficulties. Each
// difficulty can be chosen by itself; some open only once the one before is won, and some can be played again and
// again.
//
//     std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
//     if (way) way->EnterDifficulty(0, [](bool isThere) { ... });
#pragma once

#include "core/data/PackedRecord.h"
#include "modes/story/MapProgression.h"

#include <functional>
#include <vector>

class EventData;
class MapPayments;
class PackedText;
struct Currency;

class PvEProgressionData : public MapProgression, public PackedRecord
{
public:
    static constexpr int none = -1;
    using Episodes = std::vector<std::shared_ptr<EpisodeData>>;
    using Answer = std::function<void(bool isThere)>;

    /// Returns the player's progress through the event, which keeps the event alive; null if the event has no such
    /// episode.
    static std::shared_ptr<PvEProgressionData> Of(const std::shared_ptr<EventData>& event);
    /// A function that makes the player's progress in an event. Other folders install one for each of their game modes.
    using Maker = std::shared_ptr<PvEProgressionData> (*)(EventData& event, std::shared_ptr<EpisodeData> episode);
    static void Install(eGameMode mode, Maker maker);
    /// Whether this version of the game has the map that the event needs. True for events without a map.
    static bool HasMap(const EventData& event);
    /// Makes a progress through the event that isn't the player's own, such as that of the rival in a war. It begins at
    /// the start.
    static std::shared_ptr<PvEProgressionData> MakeForOther(const std::shared_ptr<EventData>& event);
    /// Creates the progress of a player who hasn't begun the event.
    PvEProgressionData(EventData& event, Episodes episodes);

    std::vector<EpisodeProgressionData> m_episodes; // progress in each episode; only campaigns have several
    int difficultyCostData = 0;                     // one bit for each difficulty whose entry price was paid

    /// Gives this event the player's team for events. Wrestlers who were under way in another event are free again.
    void TakeTeamFromLastEvent();
    /// Frees the team's wrestlers. If its event had rules for wrestlers, the team is emptied, since the next event may
    /// not admit them.
    static void ReleaseTeam(Team& team);
    /// Takes the player out of the present event of that mode: the team's wrestlers are free for other events again.
    /// The progress in the event stays.
    static void LeaveEvent(eGameMode mode);

    // --- Difficulties

    virtual bool IsOpen(int difficulty) const;
    /// Whether the player has begun the event, and has neither finished it nor given it up.
    virtual bool IsUnderWay() const;
    /// Whether the event has nothing left to be played.
    bool IsCompleted() const;
    /// The price for entering the difficulty. It has no type if the player continues the difficulty, or has paid for it
    /// already.
    Currency GetEntryCost(int difficulty) const;
    /// Pays the entry price and puts the player on the difficulty's map: where they left it, or at its start if they
    /// play it again. If the player can't or doesn't want to enter, nothing is paid. `answer` is always called.
    void EnterDifficulty(int difficulty, const Answer& answer);
    int GetCompletions(int difficulty) const;
    /// How often the difficulty can be played and pays rewards; 0 if it can't be played again.
    int ReplayMax(int difficulty) const;
    bool PaysAgain(int difficulty) const { return GetCompletions(difficulty) < MostPayments(difficulty); }
    /// Whether the player can play the difficulty again, but won't get its reward another time.
    bool IsOnlyRepeated(int difficulty) const;

    // --- Functions of MapProgression

    eGameMode Mode() const override;
    eSave Section() const override;
    std::shared_ptr<EpisodeData> Episode() const override;
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    int MostPayments(int difficulty) const override;
    bool PassNode() override;
    void ResetProgression() override;
    /// If the event follows the player's choice of a show, gives the map the loot cases and damage bonuses of that
    /// show.
    void UpdateForShow();

    // --- Functions of ModeProgression

    Place GetPlace() const override;
    Streak GetStreak() const override;
    float GetOpponentMultiplier(int difficulty) const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Routine AwaitPayment(bool& goesOn) override;
    Routine CheckMayPass(bool& mayPass) override;
    /// Pays the rewards of a node that weren't paid before the game was last closed. Call it once the server has the
    /// save.
    void PayLeftNode();
    Team* GetWoundedTeam() override;
    bool AllowsHealing() const override;

    virtual std::string Pack() const;
    /// Reads the saved progress. Must be called before the player does anything in the event.
    virtual bool Load(const std::string& text);

    /// Returns the difficulty whose balancing and rewards this one uses.
    virtual eDifficulty TargetOf(int difficulty) const;

protected:
    static constexpr std::string_view fieldEnd = "33;";

    /// Whether the difficulty is over and can't be played again.
    virtual bool IsDone(int difficulty) const;
    /// Whether a won fight is paid even if the player hasn't won it in the way that its node asks for. In that case,
    /// the player can't go on to the next node.
    virtual bool PaysWinWithoutMove() const { return false; }
    virtual void FinishDifficulty(MapPayments& payments);
    /// The title of the reward for a finished map; empty if it is shown with the other rewards.
    virtual std::string CompletionTitle() const { return ""; }
    /// Puts the player on the difficulty's map. `isPaid`: the player has paid the entry price, so the first node costs
    /// no energy.
    virtual void Stand(int difficulty, bool isPaid);
    /// Pays the node's rewards, at once or as soon as the server has the save.
    virtual MatchOutcome PayNode();

    const DifficultyProgressionData* Map(int difficulty) const;
    EpisodeProgressionData& Record() { return m_episodes[static_cast<size_t>(m_currentEpisodeIndex)]; }
    const EpisodeProgressionData& Record() const { return m_episodes[static_cast<size_t>(m_currentEpisodeIndex)]; }
    /// Corrects the player's place after loading, so that they can go on whatever the saved text contains.
    void CorrectPlace();
    std::string PackEpisodes() const;
    bool LoadEpisodes(const std::string& text);

    EventData& m_event;
    Episodes m_written; // definitions of the episodes, one for each record in `m_episodes`

private:
    friend class PackedText;

    std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() override { return &m_titleOfferItem; }

    void Pack(PackedText& f);
    bool IsPaid(int difficulty) const;
    void ResetTitleFights();
    bool Advance(MapPayments& payments);
    void RepeatNode(MapPayments& payments);
    bool WaitsForServer() const;
    Routine SendToServer(bool& isThere);

    // what the player can buy before a title match; null until there is an offer
    std::shared_ptr<TitleMatchOfferItem> m_titleOfferItem;
};
