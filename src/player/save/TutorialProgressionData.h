// The parts of the tutorials that the player has finished, in order. The game manager owns this list. A new version of
// the game doesn't start unfinished tutorials over: players would lose what they have won in them.
//
//     if (TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) ...
#pragma once

#include "player/save/eTutorial.h"

#include <vector>

class Json;

class TutorialProgressionData
{
public:
    /// Whether the player has finished this part of a tutorial; true if no game is running.
    static bool IsComplete(eTutorial step);

    /// Whether the player has finished this part of a tutorial. Always true for NONE, and in matches against another
    /// device.
    bool GetTutorialComplete(eTutorial step) const;
    void SetTutorialComplete(eTutorial step);
    /// Marks all tutorials as finished, for players who know the game. Only the lesson about alliances still follows.
    void SetTutorialCompleteAll();
    void ResetTutorial(eTutorial step) { std::erase(_tutorialsComplete, step); }
    void ResetAll() { _tutorialsComplete.clear(); }
    /// Returns the part of a tutorial that has this name; NONE if there is none.
    static eTutorial GetTutorial(std::string_view name); // At rest: nothing calls this yet

    Json Pack() const;
    /// Marks the listed parts as finished. Returns false if some are invalid.
    bool Load(const Json& list);
    /// Whether a valid list was loaded.
    bool IsKnown() const { return m_isKnown; }

private:
    bool m_isKnown = false;
    std::vector<eTutorial> _tutorialsComplete;
};
