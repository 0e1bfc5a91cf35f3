// Motion tables that ship with the game, one file for each fighter's model. No build of the game ships any so far, so
// nobody looks here for a table; the reader stands ready for the day that one does.
#pragma once

#include "determinism/tables/MotionTable.h"
#include "engine/base/Result.h"

#include <array>
#include <map>
#include <memory>
#include <optional>

class Animator;
struct TableFigure;

struct StoreModel
{
    std::string Key;        // the model's
    std::string Controller; // of the animator that the tables were made with
    Vec3 Scale{1.0f};
    std::vector<std::string> BonePaths; // in the order of the bone tables' columns
    std::map<std::string, std::shared_ptr<const ClipTable>> Roots;
    std::map<std::string, std::array<std::shared_ptr<const BoneTable>, 4>> Bones; // by variant
};

namespace TableStore {

/// Read once; null when there is none for the animator's model.
const StoreModel* StoreFor(const Animator& live);
/// Null for a file of another format, a failure for a damaged one.
Result<std::shared_ptr<const StoreModel>> ReadStore(std::string_view packed);

/// For each of the fighter's bones its column in the model's tables; empty when they stand in the same order. Absent
/// when the two have other bones.
std::optional<std::vector<int>> PermFor(const TableFigure& figure, const StoreModel& model);
std::shared_ptr<const BoneTable> Permuted(const BoneTable& table, const std::vector<int>& perm);

void StoreResetCounters();
std::string StoreDescribe();

}
