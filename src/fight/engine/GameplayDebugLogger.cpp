/*
 * Collects combat entries in a static list and turns them into text, either readable lines or a
 * comma-separated table. AddCombatEntry cleans the name and rounds the values once, when an entry
 * is stored, so the writers can print them as they are. SetFightEndLog appends a summary to a
 * second static text, which CombinedLogsStr and GenerateCSV put behind the entries. Neither of
 * these empties the two stores, which grow until ClearLogs is called.
 */
#include "fight/engine/GameplayDebugLogger.h"

#include "engine/data/DateTime.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>

namespace {

using Logger = GameplayDebugLogger;
using Entry = Logger::GameplayLogEntry;
using Modifier = Logger::eLogsModifierType;

// Rounds up so that a fraction of damage still counts as a hit: 0.2 becomes 1, not 0.
int RoundedUp(float value) { return static_cast<int>(std::ceil(value)); }

// Any number other than 1 counts as the opponent. The space at the end is part of the text.
const char* SideOf(int player) { return player == 1 ? "Player " : "Opponent "; }

/// Returns the name in small letters and without commas, for a table.
std::string Plain(std::string name)
{
    std::erase(name, ',');
    // The letter is taken as unsigned char because std::tolower is undefined for the negative
    // values that a plain char may have.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

/// Keeps only letters, digits, "_" and "-", which are safe in a file's name.
std::string ForFileName(std::string name)
{
    std::erase_if(name, [](unsigned char letter) {
        return letter >= 0x80 || (!std::isalnum(letter) && letter != '_' && letter != '-');
    });
    return name;
}

// Stop never shows an amount, Damage shows it even when it is 0, and Trigger only when it isn't 0.
std::string ModifierText(const Entry& entry)
{
    if (entry.ELogsModifierType == Modifier::Stop) return "Stop";
    if (entry.ELogsModifierType == Modifier::Damage) return Text::Format("Damage {0}", entry.Damage);
    return entry.Damage == 0 ? "Trigger " : Text::Format("Trigger {0}", entry.Damage);
}

std::string Line(const Entry& entry)
{
    return Text::Format("TimeStamp: {0:0.00} {1} {2} {3} {4} {5} {6} Current Health:{7} Rank: {8} Level: {9}",
                        entry.Timestamp, SideOf(entry.playerNo), entry.PlayerChar, entry.Star, entry.ELogsType,
                        entry.MoveName, ModifierText(entry), entry.CurrentHealth, entry.Rank, entry.Level) +
           "\n";
}

// The ten values must keep the order of the heading in GenerateCSV. Damage of 0 leaves its cell
// empty.
std::string Row(const Entry& entry)
{
    return Text::Format("{0:0.00},{1},{2},{3},{4},{5},{6},{7},{8},{9}\n", entry.Timestamp, SideOf(entry.playerNo),
                        entry.PlayerChar, entry.Star, entry.MoveName, entry.ELogsModifierType,
                        entry.Damage == 0 ? "" : std::to_string(entry.Damage), entry.CurrentHealth, entry.Rank,
                        entry.Level);
}

/// Returns a table of how often each fighter has hit with each move, and how hard altogether.
std::string DamageTable(const std::vector<Entry>& entries)
{
    struct Sum
    {
        // Points into the caller's list, which must not change while the table is built; the
        // fields of this entry are the key of its group.
        const Entry* first;
        int count = 0;
        int damage = 0;
    };
    std::vector<Sum> sums;
    for (const Entry& entry : entries) {
        if (entry.Damage <= 0) continue;
        const auto isSame = [&](const Sum& sum) {
            return sum.first->playerNo == entry.playerNo && sum.first->PlayerChar == entry.PlayerChar &&
                   sum.first->Star == entry.Star && sum.first->MoveName == entry.MoveName;
        };
        auto found = std::ranges::find_if(sums, isSame);
        // The insertion may move the whole vector, so the search result is replaced by the
        // iterator that insert returns.
        if (found == sums.end()) found = sums.insert(sums.end(), {&entry});
        // Two hits of 12 and 8 with the same move end as count 2 and damage 20.
        ++found->count;
        found->damage += entry.Damage;
    }
    // The sort is stable, so within one side the moves stay in the order in which they first hit.
    std::ranges::stable_sort(sums, {}, [](const Sum& sum) { return sum.first->playerNo; });
    std::string table;
    for (const Sum& sum : sums)
        table += Text::Format("{0},{1},{2},{3},{4}\n", SideOf(sum.first->playerNo), sum.first->PlayerChar,
                              sum.first->MoveName, sum.count, sum.damage);
    return table;
}

}

void GameplayDebugLogger::AddCombatEntry(float timestamp, int playerNo, eLogsType type, const std::string& moveName,
                                         eLogsModifierType modifier, const CharacterDetails& character,
                                         float currentHealth, float damage)
{
    m_entries.push_back({timestamp, playerNo, character.m_eNames, type, Plain(moveName), character.m_characterRarity,
                         character.m_currentRank, character.m_currentLevel, modifier, RoundedUp(damage),
                         RoundedUp(currentHealth)});
}

// Appends to the text of earlier fights, so several summaries can follow one another until the
// logs are cleared.
void GameplayDebugLogger::SetFightEndLog(std::span<const FightEndLogEntry> entries)
{
    const auto side = [](const FightEndLogEntry& entry) { return entry.PlayerNo == 1 ? "Player" : "Opponent"; };
    if (tellOfComputer) m_fightEndLogsStr += tellOfComputer();
    for (const FightEndLogEntry& entry : entries)
        m_fightEndLogsStr += Text::Format("{0} Char: {1} Initial Health:{2} Total Damage Taken: {3} \n", side(entry),
                                          entry.PlayerChar, entry.InitialHealth, entry.TotalDamageDone);
    m_fightEndLogsStr += "\nPlayer,Character,Damage Type,Damage Count,Damage Total\n";
    for (const FightEndLogEntry& entry : entries)
        m_fightEndLogsStr += Text::Format("{0},{1},critical,{2},{3}\n", side(entry), entry.PlayerChar,
                                          entry.TotalCritNumber, entry.TotalCritDamage);
}

void GameplayDebugLogger::ClearLogs()
{
    m_entries.clear();
    m_fightEndLogsStr.clear();
}

std::string GameplayDebugLogger::LinesOf(int playerNo)
{
    std::string lines;
    for (const GameplayLogEntry& entry : m_entries)
        if (entry.playerNo == playerNo) lines += Line(entry);
    return lines;
}

std::string GameplayDebugLogger::CombinedLogsStr()
{
    std::string lines;
    for (const GameplayLogEntry& entry : m_entries) lines += Line(entry);
    // The blank lines only appear when there is a summary to set apart.
    return m_fightEndLogsStr.empty() ? lines : lines + "\n\n" + m_fightEndLogsStr;
}

std::string GameplayDebugLogger::GetPath()
{
    const std::string event = ForFileName(eventName);
    // The filter runs before the test for an empty name, so an event name without a single
    // permitted character also becomes NotAnEvent.
    return "GameplayLogs_" + EnumText(GameManager::Mode()) + "_" + (event.empty() ? "NotAnEvent" : event) + "_" +
           DateTime::Now().ToText("_MM-dd-yy_HH-mm-ss") + ".csv";
}

Result<std::string> GameplayDebugLogger::GenerateCSV()
{
    std::string table = "TimeStamp,Player/Opponent,Character,Star,Move,Move Type,Damage,Current Health,Rank,Level,\n";
    for (const GameplayLogEntry& entry : m_entries) table += Row(entry);
    table += m_fightEndLogsStr + DamageTable(m_entries);
    // Asked for only once, since the name holds the current second and another call could give a
    // different one.
    const std::string path = GetPath();
    if (!Storage::Write(path, table)) return Failure{"the combat log could not be written"};
    return path;
}
