// Motion tables that ship with the game, one file for each fighter's model.
// At rest: a build that ships any.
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
    std::string Key;        // name of the fighter's model, by which its file is found
    std::string Controller; // name of the animator controller with which the tables were made
    Vec3 Scale{1.0f};
    std::vector<std::string> BonePaths; // paths of the bones, in the order of the bone tables' columns
    std::map<std::string, std::shared_ptr<const ClipTable>> Roots;
    // the four bone tables of each clip: mirrored or not, with root motion or without
    std::map<std::string, std::array<std::shared_ptr<const BoneTable>, 4>> Bones;
};

namespace TableStore {

/// Returns the tables of the animator's model, which are read at the first call; null if there are none.
const StoreModel* StoreFor(const Animator& live);
/// Reads a file of tables. Returns null if it has another format, a failure if it is damaged.
Result<std::shared_ptr<const StoreModel>> ReadStore(std::string_view packed);

/// Returns for each of the fighter's bones its column in the model's tables; an empty list if both have the same order.
/// Absent if the bones differ.
std::optional<std::vector<int>> PermFor(const TableFigure& figure, const StoreModel& model);
std::shared_ptr<const BoneTable> Permuted(const BoneTable& table, const std::vector<int>& perm);

void StoreResetCounters();
std::string StoreDescribe();

}
