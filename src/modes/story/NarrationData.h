// What characters say before fights: tables of lines by speaker and occasion. A fight refers to its lines by speaker
// and index (NarrationNode); the screen looks up the keys of the texts here.
#pragma once

#include "fight/episodes/EpisodeKinds.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"

#include <string>
#include <vector>

class Fields;

// --- Lines for written seasons and events

struct MessageData
{
    eMessageType m_messageType = eMessageType::NONE;
    std::vector<std::string> m_listofMessageList; // keys of texts, of which one is chosen

    void Describe(Fields& f);
};
struct CharacterNarrationData
{
    eSpeakerType m_speakerType = eSpeakerType::RIVAL;
    std::vector<MessageData> m_messageData;

    void Describe(Fields& f);
};
struct StoryLineData
{
    eStoryLineTypes m_storyLineType = eStoryLineTypes::STORY_1;
    std::vector<CharacterNarrationData> m_characterList;

    void Describe(Fields& f);
};
struct NarrationData
{
    std::vector<StoryLineData> m_storyLineDataList;

    bool IsInitialized() const { return !m_storyLineDataList.empty(); }
    /// Returns the story line of this type; null if there is none.
    const StoryLineData* GetStoryLineData(eStoryLineTypes storyLine) const;
    void Describe(Fields& f);
};

// --- Lines for generated seasons: at an episode's first node, and at all others

enum class NarrationCategory : int
{
    None,
    Season_Intro,   // the first episode of a season
    Season_Generic, // all other episodes of a season
    Season_Outro    // the last episode
};

struct SeasonNarrationAttributes
{
    NarrationCategory m_Category = NarrationCategory::None;
    float m_Probability = 0.0f; // how likely it is that a line is said, in percent
    std::vector<std::string> m_MessageList;

    void Describe(Fields& f);
};
struct EpisodeNarrationAttributes
{
    eFightType m_FightType = eFightType::FIGHT_1v1;
    eMatchType m_MatchType = eMatchType::STANDARD;
    float m_Probability = 0.0f; // how likely it is that a line is said, in percent
    std::vector<std::string> m_MessageList;

    void Describe(Fields& f);
};

template <class Attributes> struct SpeakerDetails
{
    eSpeakerType m_SpeakerType = eSpeakerType::RIVAL;
    std::vector<Attributes> m_Attributes;

    void Describe(Fields& f);
};
template <class Attributes> struct StoryDetails
{
    eStoryLineTypes m_storyLineType = eStoryLineTypes::STORY_1;
    std::vector<SpeakerDetails<Attributes>> m_Details;

    void Describe(Fields& f);
};
template <class Attributes> struct MadeNarrationData
{
    std::vector<StoryDetails<Attributes>> m_Stories;

    void Describe(Fields& f);
};
using SeasonNarrationData = MadeNarrationData<SeasonNarrationAttributes>;
using EpisodeNarrationData = MadeNarrationData<EpisodeNarrationAttributes>;

/// All tables of lines. StoryModeManager owns them.
struct Narration
{
    NarrationData m_fixedSeasons, m_events;
    SeasonNarrationData m_seasons;
    EpisodeNarrationData m_episodes;

    /// Reads the tables. Lines that can't be read are left out.
    void Load();
};
