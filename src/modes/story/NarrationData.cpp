#include "modes/story/NarrationData.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "services/logging/GameLog.h"

#include <algorithm>

const StoryLineData* NarrationData::GetStoryLineData(eStoryLineTypes storyLine) const
{
    const auto found = std::ranges::find(m_storyLineDataList, storyLine, &StoryLineData::m_storyLineType);
    return found == m_storyLineDataList.end() ? nullptr : &*found;
}

void Narration::Load()
{
    const auto read = [](const char* name, auto& data) {
        if (!iCDNEngineJSON().GetObject(std::string("20_Narration/") + name + ".txt", data))
            GameLog::Warn(std::string("Nobody talks: there is no ") + name);
    };
    read("NarrationData", m_fixedSeasons);
    read("EventNarrationData", m_events);
    read("SeasonNarrationData", m_seasons);
    read("EpisodeNarrationData", m_episodes);
}

void MessageData::Describe(Fields& f) { MEMBERS(f, m_messageType, m_listofMessageList); }
void CharacterNarrationData::Describe(Fields& f) { MEMBERS(f, m_speakerType, m_messageData); }
void StoryLineData::Describe(Fields& f) { MEMBERS(f, m_storyLineType, m_characterList); }
void NarrationData::Describe(Fields& f) { MEMBERS(f, m_storyLineDataList); }
void SeasonNarrationAttributes::Describe(Fields& f) { MEMBERS(f, m_Category, m_Probability, m_MessageList); }
void EpisodeNarrationAttributes::Describe(Fields& f)
{
    MEMBERS(f, m_FightType, m_MatchType, m_Probability, m_MessageList);
}
template <class Attributes> void SpeakerDetails<Attributes>::Describe(Fields& f)
{
    MEMBERS(f, m_SpeakerType, m_Attributes);
}
template <class Attributes> void StoryDetails<Attributes>::Describe(Fields& f)
{
    MEMBERS(f, m_storyLineType, m_Details);
}
template <class Attributes> void MadeNarrationData<Attributes>::Describe(Fields& f) { MEMBERS(f, m_Stories); }
