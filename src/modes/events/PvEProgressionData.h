// The player's way through an event whose episode is crossed node by node, at several difficulties. Each can be chosen
// by itself; some only once the one before is won, and some again and again.
//
//     std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
//     if (way) way->EnterDifficulty(0, [](bool isThere) { ... });
#pragma once

#include "modes/story/MapProgression.h"

#include <functional>
#include <vector>

class EventData;
class MapPayments;
class PackedText;
struct Currency;

class PvEProgressionData : public MapProgression
{
public:
    static constexpr int none = -1;
    using Episodes = std::vector<std::shared_ptr<EpisodeData>>;
    using Answer = std::function<void(bool isThere)>;

    /// The player's way through the event, which keeps the event alive. Null for an event without such an episode.
    static std::shared_ptr<PvEProgressionData> Of(const std::shared_ptr<EventData>& event);
    /// Whoever lies above says how the ways through events of his mode are made.
    using Maker = std::shared_ptr<PvEProgressionData> (*)(EventData& event, std::shared_ptr<EpisodeData> episode);
    static void Install(eGameMode mode, Maker maker);
    /// A server may have events whose map this version doesn't know. True for those without one.
    static bool HasMap(const EventData& event);
    /// Another way through it, before its first step, beside the player's own.
    static std::shared_ptr<PvEProgressionData> MakeOther(const std::shared_ptr<EventData>& event);
    /// Before the first step.
    PvEProgressionData(EventData& event, Episodes episodes);

    std::vector<EpisodeProgressionData> m_episodes; // one, but for campaigns
    int difficultyCostData = 0;                     // a bit for each difficulty whose price was paid

    /// Its team is the player's for events from now on: whoever was on his way through another one is free again.
    void TakeTeam();
    /// Whoever was only chosen because his event admitted nobody else stays behind.
    static void ReleaseTeam(Team& team);
    /// The player is on his way through no event of that mode any more.
    static void LeaveWay(eGameMode mode);

    // --- Its difficulties

    virtual bool IsOpen(int difficulty) const;
    /// He has set out, and neither come to the end nor given up.
    virtual bool IsUnderWay() const;
    /// Nothing of it is left to be played.
    bool IsCompleted() const;
    /// The price has no type where the player goes on, or has paid it already.
    Currency GetEntryCost(int difficulty) const;
    /// Pays for it and stands on its map: where he left it, or at the start of one that he plays again. Where he can't,
    /// or doesn't want to, nothing is paid. The answer always comes.
    void EnterDifficulty(int difficulty, const Answer& answer);
    int GetCompletions(int difficulty) const;
    /// How often it pays, and can be played; 0 where it isn't played again.
    int ReplayMax(int difficulty) const;
    /// The player would set out again, although the difficulty's reward doesn't come a second time.
    bool IsOnlyRepeated(int difficulty) const;

    // --- As a mode with maps

    eGameMode Mode() const override;
    eSave Section() const override;
    std::shared_ptr<EpisodeData> Episode() const override;
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    bool PaysAgain(int difficulty) const override;
    bool PassNode() override;
    void ResetProgression() override;
    /// Where its event is for shows: whose loot cases it gives, and whose blows count for more.
    void FollowShow();

    // --- As the progression of a match

    Place GetPlace() const override;
    Streak GetStreak() const override;
    float GetOpponentMultiplier(int difficulty) const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Routine AwaitPayment(bool& goesOn) override;
    Routine AskToPass(bool& mayPass) override;
    /// Pays for a node that an earlier start of the game has left unpaid: the server knows of it by now.
    void PayLeftNode();
    Team* GetWoundedTeam() override;
    bool AllowsHealing() const override;

    virtual std::string Pack() const;
    /// Into a record before its first step.
    virtual bool Load(const std::string& text);

    /// What it stands for.
    virtual eDifficulty TargetOf(int difficulty) const;

protected:
    static constexpr std::string_view fieldEnd = "33;";

    /// The difficulty is over, and can't be played again.
    virtual bool IsDone(int difficulty) const;
    /// A fight that was won in another way than its node asks for is paid, although it leads nowhere.
    virtual bool PaysMissedMove() const { return false; }
    virtual void FinishDifficulty(MapPayments& payments);
    /// What the reward for all of a map is for; empty where it comes with the others.
    virtual std::string CompletionTitle() const { return ""; }
    /// Whoever has paid for the way pays no energy for its first step.
    virtual void Stand(int difficulty, bool isPaid);
    /// What he has won there: at once, or as soon as a server knows of it.
    virtual MatchOutcome PayNode();

    const DifficultyProgressionData* Map(int difficulty) const;
    EpisodeProgressionData& Record() { return m_episodes[static_cast<size_t>(m_currentEpisodeIndex)]; }
    const EpisodeProgressionData& Record() const { return m_episodes[static_cast<size_t>(m_currentEpisodeIndex)]; }
    /// Wherever the text has led, he can go on from there.
    void StandSomewhere();
    std::string PackEpisodes() const;
    bool LoadEpisodes(const std::string& text);

    EventData& m_event;
    Episodes m_written; // as many as there are records

private:
    friend class PackedText;

    std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() override { return &m_titleOfferItem; }

    void Pack(PackedText& f);
    bool IsPaid(int difficulty) const;
    void ResetTitleFights();
    bool Advance(MapPayments& payments);
    void StayThere(MapPayments& payments);
    bool WaitsForServer() const;
    Routine BringToServer(bool& isThere);

    std::shared_ptr<TitleMatchOfferItem> m_titleOfferItem; // null until there is one
};
