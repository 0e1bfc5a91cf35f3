// All stories: the main one, and tours that open one after another. The game manager owns the stories. The save keeps
// each of them separately, so that damage to one doesn't affect the others.
//
//     std::shared_ptr<StoryModeProgressionData> story = StoryModeManager::Current().GetStoryModeData();
#pragma once

#include "modes/story/NarrationData.h"
#include "modes/story/StoryModeProgressionData.h"

class Json;

class StoryModeManager
{
public:
    /// Returns the running game's manager; without a game, one that has no stories.
    static StoryModeManager& Current();

    int m_storyIndex = StoryModeProgressionData::mainStory; // the story that the player has chosen
    Narration m_narration;

    /// Returns the player's progress in this story; null if there is no such story.
    std::shared_ptr<StoryModeProgressionData> GetStoryModeData(int story) const;
    std::shared_ptr<StoryModeProgressionData> GetStoryModeData() const { return GetStoryModeData(m_storyIndex); }
    int GetExtStoryCount() const { return static_cast<int>(m_tours.size()); }
    bool IsExtendedStory() const { return m_storyIndex >= 0; }

    /// Starts the stories that the save lacks, and adds what a new version of the game has written for the main story.
    /// Called once the save is loaded.
    void Begin();
    void UnlockNextStory();
    int GetExtendedStoryFightsWon() const;

    // --- Saves: first the stories' definitions, then the player's progress in them

    /// The main story's seasons and episodes as text; null if there is no main story.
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
    std::string m_unreadTours; // saved progress of tours that this version doesn't have
};
