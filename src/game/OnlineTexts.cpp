/*
 * Turns up to three remote tables into texts: each column whose language the game knows goes to
 * Texts::Add as a map from key to text.
 */
#include "game/OnlineTexts.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "services/remotedata/CSVFileReader.h"
#include "services/remotedata/GameBalancingPlugin.h"

#include <algorithm>

/// Adds the texts of a table. Its first row names the languages, its first column the texts' keys. Empty cells change
/// nothing.
static void Add(const std::string& table)
{
    std::vector<CSVFileReader::Row> rows = CSVFileReader::ReadCSV(table);
    if (rows.empty()) return;
    const std::vector<std::string> languages = Texts::Languages();
    for (size_t column = 1; column < rows[0].size(); ++column) {
        // A column headed by an unknown language is skipped as a whole.
        if (std::ranges::count(languages, Text::Trim(rows[0][column])) == 0) continue;
        std::map<std::string, std::string> texts;
        // The first row is recognised by its address. Later rows may be shorter than it, and if a
        // key occurs twice in a table, the lower row wins.
        for (const CSVFileReader::Row& row : rows)
            if (&row != &rows[0] && column < row.size() && !row[column].empty()) texts[row[0]] = row[column];
        Texts::Add(Text::Trim(rows[0][column]), texts);
    }
}

void OnlineTexts::Load()
{
    const std::string& offers = GameVariables::Instance().m_VUD_Variable.VudLocalizationCSV;
    // The third name may be empty; then two tables are read.
    for (const std::string& name : {std::string("LocalizationCSV"), std::string("LocalizationLiteCSV"), offers})
        if (!name.empty()) Add(GameBalancingPlugin::GetFileData("LocalizationData/" + name + ".csv"));
}
