#include "screens/story/StoryNarration.h"

#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/StoryModeManager.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

namespace {

struct Speaker
{
    const CharacterDetails* character = nullptr;
    eSpeakerType type{};   // the speaker's role, by which the tables list the lines
    std::string name = {}; // the name of a speaker without a picture, who has no `character`
    bool IsThere() const { return character || !name.empty(); }
};
using Keys = std::vector<std::string>;

const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }

Speaker SpeakerOf(const StoryModeProgressionData& story, const NodeFight& fight, const NarrationNode& line)
{
    const auto is = [](eCharacterNames name) { return static_cast<eSpeakerType>(name); };
    if (line.m_speakerType == eSpeakerType::RIVAL) {
        const SquadInfo& rival = story.m_currentRival;
        const bool isPart = !story.IsDynamicEpisodeGenerationStarted() && line.m_messageType >= eMessageType::GENERIC_1;
        return {Roster().GetCharacter(rival.ID, rival.Rarity), isPart ? eSpeakerType::RIVAL : is(rival.ID)};
    }
    if (line.m_speakerType == eSpeakerType::OPPONENT) {
        if (fight.m_opponentList.empty()) return {};
        const OpponentData& opponent = fight.m_opponentList.front();
        return {Roster().GetCharacter(opponent.m_eName, opponent.m_eRarityType), is(opponent.m_eName)};
    }
    if (line.m_speakerType == eSpeakerType::YOU) return {nullptr, line.m_speakerType, Texts::Get("k_NARRATION_YOU")};
    if (line.m_speakerType == eSpeakerType::QUESTION_MARK)
        return {nullptr, line.m_speakerType, Texts::Get("k_NARRATION_UNKNOWN")};
    const bool isSurprise = fight.m_fightType == eFightType::FIGHT_SURPRISE;
    const auto name = static_cast<eCharacterNames>(line.m_speakerType);
    return {isSurprise ? Roster().GetCharacter(fight.m_surpriseID, fight.m_surpriseRarity)
                       : Roster().GetCharacterByCharacterName(name),
            line.m_speakerType};
}

/// Returns the name that speakers use for a wrestler: the nickname, if there is one.
std::string NameUsedBySpeakers(eCharacterNames name, eRarity rarity)
{
    const CharacterDetails* who = Roster().GetCharacter(name, rarity);
    return who && !who->m_nickName.empty() ? Texts::Get(who->m_nickName) : Roster().GetCharacterNameDisplay(name);
}

std::string Opponent(const NodeFight& fight)
{
    if (fight.m_opponentList.empty()) return {};
    const OpponentData& opponent = fight.m_opponentList.front();
    return NameUsedBySpeakers(opponent.m_eName, opponent.m_eRarityType);
}
/// Returns the name of the wrestler about whom the speakers talk: before the first fight of an episode, the rival;
/// otherwise the opponent.
std::string NameOfOpponent(const StoryModeProgressionData& story, const NodeFight& fight)
{
    const bool isAboutRival = story.m_currentNodeIndex == 0 && story.CurrentRivalCharacterValid();
    return isAboutRival ? NameUsedBySpeakers(story.m_currentRival.ID, story.m_currentRival.Rarity) : Opponent(fight);
}

/// Returns the key of the line that this speaker says on this occasion.
std::string Written(const NarrationData& data, eStoryLineTypes storyLine, eSpeakerType speaker, eMessageType message)
{
    std::string key;
    const StoryLineData* lines = data.GetStoryLineData(storyLine);
    for (const CharacterNarrationData& character :
         lines ? lines->m_characterList : std::vector<CharacterNarrationData>())
        for (const MessageData& said : character.m_messageData)
            if (character.m_speakerType == speaker && said.m_messageType == message &&
                !said.m_listofMessageList.empty())
                key = said.m_listofMessageList[static_cast<size_t>(
                    Random::Range(0, static_cast<int>(said.m_listofMessageList.size())))];
    return key;
}

/// Returns the keys of a speaker's lines, for a season that the game has put together by itself. An opponent says a
/// general line for his role, then one of his own; a rival says only one line.
template <class Stories, class Suits> Keys KeysOfGeneratedLines(const Stories& stories, size_t storyLine,
                                                                const Speaker& speaker, const NarrationNode& line,
                                                                const Suits& suits)
{
    std::string ofPart, own;
    if (storyLine >= stories.size()) return {};
    const auto message = static_cast<size_t>(line.m_messageType);
    for (const auto& details : stories[storyLine].m_Details) {
        const bool isPart = details.m_SpeakerType == line.m_speakerType;
        if (details.m_SpeakerType != speaker.type && !isPart) continue;
        std::string& key = isPart && line.m_speakerType == eSpeakerType::OPPONENT ? ofPart : own;
        for (const auto& lines : details.m_Attributes)
            if (suits(lines) && message < lines.m_MessageList.size()) key = lines.m_MessageList[message];
    }
    return {ofPart, own};
}

NarrationCategory CategoryOf(const StoryModeProgressionData& story)
{
    if (story.m_currentEpisodeIndex == 0) return NarrationCategory::Season_Intro;
    const bool isLast = story.m_currentEpisodeIndex + 1 == story.m_currentSeasonLength;
    return isLast ? NarrationCategory::Season_Outro : NarrationCategory::Season_Generic;
}

eStoryLineTypes StoryLineOf(const EpisodeData& episode)
{
    const eStoryLineTypes told = episode.m_storyLine;
    return told == eStoryLineTypes::NONE || told == eStoryLineTypes::MAX ? eStoryLineTypes::STORY_1 : told;
}

Keys KeysOf(const StoryModeProgressionData& story, const NodeFight& fight, const NarrationNode& line,
            const Speaker& speaker)
{
    const Narration& narration = StoryModeManager::Current().m_narration;
    const eStoryLineTypes storyLine = StoryLineOf(*story.Episode());
    if (story.IsTour() || !story.IsDynamicEpisodeGenerationStarted())
        return {Written(narration.m_fixedSeasons, storyLine, speaker.type, line.m_messageType)};
    const auto place = static_cast<size_t>(storyLine);
    if (story.m_currentNodeIndex == 0)
        return KeysOfGeneratedLines(narration.m_seasons.m_Stories, place, speaker, line,
                                    [&](const auto& lines) { return lines.m_Category == CategoryOf(story); });
    return KeysOfGeneratedLines(narration.m_episodes.m_Stories, place, speaker, line, [&](const auto& lines) {
        return lines.m_FightType == fight.m_fightType && lines.m_MatchType == fight.m_matchType;
    });
}

/// Returns the lines of a dialogue. `keysFor` returns the keys of each speaker's texts.
template <class KeysFor> PanelMenuNarration::Lines Tell(const StoryModeProgressionData& story, const NodeFight& fight,
                                                        const std::string& foe, const KeysFor& keysFor)
{
    PanelMenuNarration::Lines lines;
    for (const NarrationNode& line : fight.m_narrationNodeList) {
        const Speaker speaker = SpeakerOf(story, fight, line);
        for (const std::string& key : speaker.IsThere() ? keysFor(line, speaker) : Keys())
            if (!key.empty()) lines.push_back({speaker.character, speaker.name, Texts::Format(key, foe)});
    }
    return lines;
}

}

PanelMenuNarration::Lines StoryNarration::GetNarrationData(const StoryModeProgressionData& story,
                                                           const NodeFight& fight)
{
    if (story.m_currentLosingStreak != 0) return {};
    return Tell(story, fight, NameOfOpponent(story, fight),
                [&](const NarrationNode& line, const Speaker& speaker) { return KeysOf(story, fight, line, speaker); });
}

PanelMenuNarration::Lines StoryNarration::GetEventNarrationData(const EpisodeData& episode, const NodeFight& fight)
{
    const NarrationData& said = StoryModeManager::Current().m_narration.m_events;
    return Tell(*StoryModeProgressionData::Current(), fight, Opponent(fight),
                [&](const NarrationNode& line, const Speaker& speaker) {
                    return Keys{Written(said, StoryLineOf(episode), speaker.type, line.m_messageType)};
                });
}
