/*
 * Start registers one loader that makes a TextAsset from files with five text endings, then starts
 * the preferences; End saves the preferences.
 */
#include "engine/data/DataSystems.h"

#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/TextAsset.h"

void DataSystems::Start()
{
    auto load = [](const std::string&, const std::string& bytes) { return std::make_shared<TextAsset>(bytes); };
    for (const char* ending : {".txt", ".json", ".xml", ".csv", ".bytes"})
        Resources::RegisterLoader<TextAsset>(ending, load);
    Preferences::Start();
}

void DataSystems::End() { Preferences::Save(); }
