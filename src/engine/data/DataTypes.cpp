/*
 * Registers one loader for five text endings, so that such files can be loaded as TextAsset
 * objects.
 */
#include "engine/data/DataTypes.h"

#include "engine/data/Resources.h"
#include "engine/data/TextAsset.h"

void RegisterDataTypes()
{
    auto load = [](const std::string&, const std::string& bytes) { return std::make_shared<TextAsset>(bytes); };
    for (const char* ending : {".txt", ".json", ".xml", ".csv", ".bytes"})
        Resources::RegisterLoader<TextAsset>(ending, load);
}
