// The definition of a campaign. It has chapters; each chapter is an episode, and each difficulty of the episode is an
// "event" with fights of its own. An event opens at a set time, once the player has won the one before in a certain
// way.
#pragma once

#include "items/Reward.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eDifficulty.h"
#include "roster/kinds/eCharacterAbility.h"
#include "roster/kinds/eShowType.h"

#include <memory>

class CharacterDetails;
class EpisodeData;
class PackedText;
class TagTeam;
enum class eMoveType : int;

enum class eDiffUnlockConditions : int
{
    NONE = -1,
    ALL_UNLOCKED,
    PROGRESSIVE_UNLOCKING // a chapter opens once the player has finished the one before
};

/// When an event opens, and how the player must have won the event before it.
struct CampaignEventData
{
    std::string m_EventName;
    int m_TimeValue = -1; // hours from the league's start until the event opens; -1: it opens at once
    // the wrestler who must have been first in the winning team, in any variant
    eCharacterNames m_SuperStarValue = eCharacterNames::None;
    // class that the winning team's first wrestler must have; MAX: any
    eCharacterColors m_ClassValue = eCharacterColors::MAX;
    // show to which the winning team's first wrestler must belong; -1: any
    eShowType m_brandValue = static_cast<eShowType>(-1);
    // least overdrive level of the winning team's first wrestler; -1: any
    int m_OverdriveValue = -1;
    eMoveType m_MoveTypeValue; // the move that must have ended the fight; MAX: any
    int m_DamageValue = -1;    // At rest: an event that asks for a certain damage
    // effects that must have been active in the fight
    eCharacterAbility m_BuffValue = eCharacterAbility::NONE, m_DebuffValue = eCharacterAbility::NONE;

    CampaignEventData();
    bool IsSuperStarConditions() const;
    bool IsAttackConditions() const;
    bool IsBuffConditions() const
    {
        return m_BuffValue != eCharacterAbility::NONE || m_DebuffValue != eCharacterAbility::NONE;
    }
    bool HasConditions() const { return IsSuperStarConditions() || IsAttackConditions() || IsBuffConditions(); }
    bool IsAskedFor(const CharacterDetails& who) const;

    /// The conditions that the player's win hasn't met.
    struct Missed
    {
        bool superStar = false, ability = false, attack = false;
        bool Any() const { return superStar || ability || attack; }
    };
    /// Returns which of the event's conditions the winning team has missed. The superstar must have been first in the
    /// ring; the abilities may be those of any member of the team.
    Missed MissedBy(const TagTeam& winners) const;

    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct CampaignDifficultyData
{
    // difficulty of the whole chapter; MAX: it follows from the chapter's place in the campaign
    eDifficulty m_difficulty = eDifficulty::MAX;
    std::vector<CampaignEventData> m_CampaignEventData; // one event for each difficulty of the chapter's episode
    std::string m_episodeFile; // file with the episode, if the campaign is packaged with the game
    std::shared_ptr<EpisodeData> m_CampaignDiffEpisodeData;
    Reward m_campaignDiffReward, m_completionReward100;

    eDifficulty GetTargetDifficulty(eDifficulty played) const
    {
        return m_difficulty == eDifficulty::MAX ? played : m_difficulty;
    }
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct CampaignData
{
    std::string m_campaignDescription; // key of the description's text
    eDiffUnlockConditions m_eDiffUnlockCondition = eDiffUnlockConditions::ALL_UNLOCKED;
    int maxReplayRewards = 1; // how often the player can earn the rewards of an event
    std::vector<CampaignDifficultyData> m_CampaignDiffData;
    Reward m_campaignReward, m_completionReward100;

    /// Reads a campaign. Null if the text or the file has no chapters that can be played.
    static std::shared_ptr<CampaignData> Create(const std::string& packed);
    static std::shared_ptr<CampaignData> LoadFromFile(const std::string& name);

    std::string PackForEvent() const; // At rest: a tool that writes campaigns for the servers
    void Pack(PackedText& f);
    void Describe(Fields& f);

private:
    bool IsPlayable() const;
};
