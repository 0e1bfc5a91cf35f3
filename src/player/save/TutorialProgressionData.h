// Which steps of the tutorials the player has finished, in their order. The game manager owns it; everybody asks:
//
//     if (TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) ...
#pragma once

#include "player/save/eTutorial.h"

#include <vector>

class Json;

class TutorialProgressionData
{
public:
    /// Of the game that runs; true without one.
    static bool IsComplete(eTutorial step);

    /// Always true for NONE, and in matches against another device.
    bool GetTutorialComplete(eTutorial step) const;
    void SetTutorialComplete(eTutorial step);
    /// For players who know the game. Only the lesson about alliances still comes.
    void SetTutorialCompleteAll();
    void ResetTutorial(eTutorial step) { std::erase(_tutorialsComplete, step); }
    void ResetAll() { _tutorialsComplete.clear(); }
    /// NONE for any other name.
    static eTutorial GetTutorial(std::string_view name);

    Json Pack() const;
    /// Adds the steps of that list. False where some make no sense.
    bool Load(const Json& list);
    /// A sound list was loaded.
    bool IsKnown() const { return m_isKnown; }

private:
    bool m_isKnown = false;
    std::vector<eTutorial> _tutorialsComplete;
};
