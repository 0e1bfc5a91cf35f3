// A log of fights for developers: a line for every move, block and hit, and a table of all fights. Kept until it is
// cleared.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/Result.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <span>
#include <string>
#include <vector>

class CharacterDetails;

class GameplayDebugLogger
{
public:
    NAMED_MEMBER_ENUM(eLogsType, Move, Ability)
    NAMED_MEMBER_ENUM(eLogsModifierType, Damage, Trigger, Stop)

    struct GameplayLogEntry
    {
        float Timestamp = 0.0f; // seconds since the round began
        int playerNo = 1;
        eCharacterNames PlayerChar{};
        eLogsType ELogsType = eLogsType::Move;
        std::string MoveName;
        eRarity Star = eRarity::NONE;
        int Rank = 0;
        int Level = 0;
        eLogsModifierType ELogsModifierType = eLogsModifierType::Damage;
        int Damage = 0;
        int CurrentHealth = 0;
    };
    /// The result for one fighter.
    struct FightEndLogEntry
    {
        int PlayerNo = 1;
        std::string PlayerChar;
        int InitialHealth = 0;
        int TotalDamageDone = 0; // damage that this fighter has taken
        int TotalCritNumber = 0;
        int TotalCritDamage = 0;
    };

    static inline bool isOn = false;          // set in the developers' menu
    static inline std::string eventName = ""; // the current event and its difficulty, from the server

    // describes the computer opponent, which installs this function itself
    static inline std::string (*tellOfComputer)() = nullptr;

    static void AddCombatEntry(float timestamp, int playerNo, eLogsType type, const std::string& moveName,
                               eLogsModifierType modifier, const CharacterDetails& character, float currentHealth,
                               float damage);
    static void SetFightEndLog(std::span<const FightEndLogEntry> entries);
    static void ClearLogs();

    // At rest: nothing calls this function
    static const std::vector<GameplayLogEntry>& CombinedCombatLogs() { return m_entries; }
    // Plain lines of one side, or of both.
    // At rest: nothing calls the functions for one side yet.
    static std::string Player1LogsStr() { return LinesOf(1); }
    static std::string Player2LogsStr() { return LinesOf(2); }
    static std::string CombinedLogsStr();

    /// Writes a table into the game's data folder. Returns the file's name.
    static Result<std::string> GenerateCSV();

private:
    static std::string LinesOf(int playerNo);
    static std::string GetPath();

    static inline auto& m_entries = *new std::vector<GameplayLogEntry>;
    static inline auto& m_fightEndLogsStr = *new std::string;
};
