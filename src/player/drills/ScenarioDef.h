// A drill: a short fight against an opponent who does what it says, in which the player has one thing after another to
// do. Written in the catalogue of drills, ScenarioDB.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "player/drills/ObjectiveDef.h"

NAMED_ENUM(Difficulty, Beginner, Standard, Advanced, Expert)
/// How a drill without objectives is won.
NAMED_ENUM(SuccessCondition, Count, Streak)
NAMED_ENUM(OpponentBehaviorProfile,
           TrainingDummy,    // stands there, within reach
           PassiveDummy,     // fights a little
           ReactiveDummy,    // answers for a few seconds whatever the player does
           ScriptedAttacker, // taps at a steady pace
           VersusSimulation, // fights like anybody else
           SpecialAttacker   // plays a special whenever there is enough energy
)

/// The rules of a drill without objectives; the first one holds for all.
struct ConstraintSet
{
    bool allowHitReceived = false; // otherwise one hit taken ends it
    bool requireSpecificMove = false;
    std::vector<std::string> allowedMoveNames;
    int targetCount = 0;
    int targetStreak = 0;

    void Describe(Fields& f);
};

/// What helps the player who learns.
struct AssistConfig
{
    bool showMoveDisplay = false;       // the key that does it
    bool showReversalIndicator = false; // time goes slowly while a special can be turned round
    bool showOpponentFlash = false;     // and while a blow comes that is to be dodged

    void Describe(Fields& f);
};

struct ScenarioDef
{
    std::string id;   // by which the player's record and the fight know it
    std::string name; // where nameKey has no text
    std::string nameKey;
    std::string unlockTitleKey; // of the popup that tells of it
    std::string objective;      // what it is about, where objectiveKey has no text
    std::string objectiveKey;
    OpponentBehaviorProfile opponentProfile = OpponentBehaviorProfile::TrainingDummy;
    Difficulty defaultDifficulty = Difficulty::Beginner;
    ConstraintSet constraints;
    std::vector<FeedbackEntry> feedbackMap;
    SuccessCondition successCondition = SuccessCondition::Count;
    float timeLimit = 0.0f;                   // seconds; 0: none
    std::vector<std::string> recommendedNext; // ids, the best first
    AssistConfig assistDefaults;
    // Who fights; None: somebody who fits.
    eCharacterNames overridePlayerCharacter = eCharacterNames::None;
    eCharacterNames overrideOpponentCharacter = eCharacterNames::None;
    eCharacterNames overridePlayerPartner = eCharacterNames::None;
    eCharacterNames overrideOpponentPartner = eCharacterNames::None;
    eRarity playerCharacterRarity = eRarity::STAR_1;
    eRarity opponentCharacterRarity = eRarity::STAR_1;
    int overrideArena = -1; // as in EpisodeData::m_arenaType; -1: the usual one
    std::vector<ObjectiveDef> objectives;
    float scriptedAttackCadence = 0.0f;    // seconds between the blows of a ScriptedAttacker; 0: as usual
    float playerStartHealthPercent = 0.0f; // a part of 1; 0: all of it
    int unlockLevel = 0;                   // of the player; 0: always open

    void Describe(Fields& f);
    /// False without a player.
    bool IsUnlocked() const;
    /// The player is worn out, and has to get out of the opponent's first special.
    bool BeginsInTrouble() const { return playerStartHealthPercent > 0.0f; }
    /// A partner has to be called in.
    bool IsTagMatch() const;
    std::string GetName() const;
    std::string GetFeedback(FailReason reason) const { return FeedbackEntry::Find(feedbackMap, reason); }
};
