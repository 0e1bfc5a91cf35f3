// A drill: a short fight in which the player must reach one objective after another, against an opponent whose
// behaviour is defined. Drills are defined in the catalogue ScenarioDB.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "player/drills/ObjectiveDef.h"

NAMED_ENUM(Difficulty, Beginner, Standard, Advanced, Expert)
/// How a drill without objectives is won: by enough successful moves, or by enough of them in a row.
NAMED_ENUM(SuccessCondition, Count, Streak)
NAMED_ENUM(OpponentBehaviorProfile,
           TrainingDummy,    // stands still within reach
           PassiveDummy,     // fights a little
           ReactiveDummy,    // reacts for a few seconds after every move of the player
           ScriptedAttacker, // strikes at a steady pace
           VersusSimulation, // fights like any other opponent
           SpecialAttacker   // uses a special whenever there is enough energy
)

/// Rules of a drill. All but `allowHitReceived` only apply to drills without objectives.
struct ConstraintSet
{
    bool allowHitReceived = false; // false: the drill ends with the first hit that the player takes
    bool requireSpecificMove = false;
    std::vector<std::string> allowedMoveNames;
    int targetCount = 0;
    int targetStreak = 0;

    void Describe(Fields& f);
};

/// Help for players who learn.
struct AssistConfig
{
    bool showMoveDisplay = false;       // whether the game shows the key for the move that the drill needs
    bool showReversalIndicator = false; // whether time slows down while the player can reverse a special
    // whether the opponent flashes before a special, and before a hit that the player must dodge
    bool showOpponentFlash = false;

    void Describe(Fields& f);
};

struct ScenarioDef
{
    std::string id;   // identifies the drill in the player's record and in the fight
    std::string name; // name of the drill, if nameKey has no text
    std::string nameKey;
    std::string unlockTitleKey; // key of the title of the popup that shows the new drill
    std::string objective;      // the drill's topic, used if objectiveKey has no text
    std::string objectiveKey;
    OpponentBehaviorProfile opponentProfile = OpponentBehaviorProfile::TrainingDummy;
    Difficulty defaultDifficulty = Difficulty::Beginner;
    ConstraintSet constraints;
    std::vector<FeedbackEntry> feedbackMap;
    SuccessCondition successCondition = SuccessCondition::Count;
    float timeLimit = 0.0f;                   // time limit of the drill in seconds; 0: none
    std::vector<std::string> recommendedNext; // ids of drills to play after this one, the best one first
    AssistConfig assistDefaults;
    // The fighters; None: a suitable one is chosen.
    eCharacterNames overridePlayerCharacter = eCharacterNames::None;
    eCharacterNames overrideOpponentCharacter = eCharacterNames::None;
    eCharacterNames overridePlayerPartner = eCharacterNames::None;
    eCharacterNames overrideOpponentPartner = eCharacterNames::None;
    eRarity playerCharacterRarity = eRarity::STAR_1;
    eRarity opponentCharacterRarity = eRarity::STAR_1;
    int overrideArena = -1; // number of the arena, as in EpisodeData::m_arenaType; -1: the usual arena
    std::vector<ObjectiveDef> objectives;
    float scriptedAttackCadence = 0.0f; // seconds between the blows of a ScriptedAttacker; 0: as usual
    // part of the full health, from 0 to 1, that the player's fighter has at the start and keeps during the drill; 0:
    // full health
    float playerStartHealthPercent = 0.0f;
    int unlockLevel = 0; // level that the player needs for the drill; 0: the drill is always open

    void Describe(Fields& f);
    /// Whether the player has reached the level that the drill needs. False without a player.
    bool IsUnlocked() const;
    /// Whether the drill begins with a player's fighter who has lost much health, and who must get out of the
    /// opponent's first special.
    bool BeginsWithLessHealth() const { return playerStartHealthPercent > 0.0f; }
    /// Whether the player's fighter has a partner, who has to be called into the ring.
    bool IsTagMatch() const;
    std::string GetName() const;
    std::string GetFeedback(FailReason reason) const { return FeedbackEntry::Find(feedbackMap, reason); }
};
