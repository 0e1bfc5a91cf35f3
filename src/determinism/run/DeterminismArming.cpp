/*
 * Maps file names to paths through Storage, and reads and writes the arm file as JSON. Loading
 * goes from text to JSON to the struct and stops at the first step that fails, and TryLoad adds
 * the file's path to that reason.
 */
#include "determinism/run/DeterminismArming.h"

#include "determinism/run/RunFailures.h"
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Storage.h"

std::string DeterminismArming::PathFor(std::string_view fileName) { return Storage::PathOf(fileName); }
std::string DeterminismArming::PathForRun(const std::string& fileName)
{
    if (!Files::IsInside(fileName)) throw InvalidOperation("no place for a file named " + fileName);
    return PathFor(fileName);
}

std::string DeterminismArming::ArmFilePath() { return PathFor(ArmFileName); }
bool DeterminismArming::Exists() { return Storage::Exists(ArmFileName); }

bool DeterminismArming::ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild)
{
    return isLocalMpMatch || developmentBuild;
}

static Result<DeterminismArmFile> Load()
{
    Result<std::string> text = Storage::Read(DeterminismArming::ArmFileName);
    if (!text) return Failure{text.Error()};
    Result<Json> json = Json::Parse(*text);
    if (!json) return Failure{json.Error()};
    // Text can be valid JSON and still be a list or a bare number, which has no members to fill
    // the settings from.
    if (!json->IsObject()) return Failure{"no object"};
    DeterminismArmFile arm;
    if (Result<void> filled = FromJson(*json, arm); !filled) return filled.Why();
    return arm;
}

Result<DeterminismArmFile> DeterminismArming::TryLoad()
{
    // Checked before Load, so that a caller can tell a missing file, which is normal, from one
    // that can't be read.
    if (!Exists()) return Failure{};
    Result<DeterminismArmFile> arm = Load();
    return arm ? arm : Failure{"arm file unreadable (" + arm.Error() + "): " + ArmFilePath()};
}

bool DeterminismArming::Save(const DeterminismArmFile& arm)
{
    return Storage::Write(ArmFileName, ToJson(arm).WriteIndented());
}

void DeterminismArming::Delete() { Storage::Delete(ArmFileName); }
