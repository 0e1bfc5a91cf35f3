// All stories: the main one, and tours that open one after the other. The game manager owns it; the save keeps each
// story by itself, so that a damaged one costs nobody another.
//
//     std::shared_ptr<StoryModeProgressionData> story = StoryModeManager::Current().GetStoryModeData();
#pragma once

#include "modes/story/NarrationData.h"
#include "modes/story/StoryModeProgressionData.h"

class Json;

class StoryModeManager
{
public:
    /// Of the game that runs; without a game around, one without stories.
    static StoryModeManager& Current();

    int m_storyIndex = StoryModeProgressionData::mainStory; // the one that the player has chosen
    Narration m_narration;

    /// Null where there is none.
    std::shared_ptr<StoryModeProgressionData> GetStoryModeData(int story) const;
    std::shared_ptr<StoryModeProgressionData> GetStoryModeData() const { return GetStoryModeData(m_storyIndex); }
    int GetExtStoryCount() const { return static_cast<int>(m_tours.size()); }
    bool IsExtendedStory() const { return m_storyIndex >= 0; }

    /// Once the save is there: whatever it lacks begins.
    void Begin();
    void UnlockNextStory();
    int GetExtendedStoryFightsWon() const;

    // --- Saves: stories as they are written first, and then how far the player is with them

    /// Null without one.
    Json PackStory() const;
    bool LoadStory(const std::string& text);
    Json PackStoryExtended_Story() const;
    bool LoadStoryExtended_Story(const std::string& text);
    void PackProgression(Json& sections) const;
    bool LoadProgression(const Json& sections);

private:
    void BeginMainStory();
    void BeginTours();
    void UnlockNewStoryCheck();

    std::shared_ptr<StoryModeProgressionData> m_mainStory;
    std::vector<std::shared_ptr<StoryModeProgressionData>> m_tours;
    std::string m_unreadTours; // further ones than there are today
};
