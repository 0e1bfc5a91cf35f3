// The numbers that the game is balanced by. They ship with it and can be replaced by a file from the server.
#pragma once

#include "core/balancing/ABILITY_VARIABLES.h"
#include "core/balancing/CARD_DAMAGE_DATA.h"
#include "core/balancing/GAMEPLAY_VARIABLES.h"

#include <string>

struct TEAM_MANAGER_DATA
{
    int POWERSTAT_COMBO_ACTION_COUNT_LIMIT = 5;
    std::string m_TeamManagerCollectionSet;

    void Describe(Fields& f);
};

struct CHAR_DATA
{
    float OVERDRIVE_LEVEL_PERCENT = 2.0f;
    int MAX_OVERDRIVE_COUNT = 50;
    int MAX_OVERDRIVE_ITEM_COUNT = 10;
    int MAX_SMASH_SKILL_PER_CHAR = 10;
    int MAX_STEAL_SKILL_PER_CHAR = 10;
    int MAX_FREE_AGENT_PER_CHAR = 1;

    void Describe(Fields& f);
};

struct CHARACTER_SETUP_DATA
{
    float m_characterScaleFactor = 1.0f;
    float m_characterScaleFactorLow = 2.0f;

    void Describe(Fields& f);
};

struct MOVE_DATA
{
    float WINDOW_DURATION_TIME = 1.0f;
    int LOOP_OVERLAP_FRAMES = 0;

    void Describe(Fields& f);
};

// At rest: the sections that no fight reads.
class GameVariables
{
public:
    static GameVariables& Instance();
    /// Takes what the remote file names over what is there, once, when the game starts.
    void Load();

    TEAM_MANAGER_DATA TeamManagerData;
    CHAR_DATA CharData;
    MOVE_DATA MoveData;
    GAMEPLAY_VARIABLES GameplayVariables;
    CARD_DAMAGE_DATA CardDamageVariables;
    ABILITY_VARIABLES AbilityVariables;
    CHARACTER_SETUP_DATA CharacterSetupData;

    void Describe(Fields& f);
};
