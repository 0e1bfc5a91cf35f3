// Leads a new player through the game.
#pragma once

// At rest: the tutorial.
class TutorialManager
{
public:
    static bool TutorialActive() { return false; }
};
