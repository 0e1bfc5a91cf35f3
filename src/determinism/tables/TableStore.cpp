#include "determinism/tables/TableStore.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/tables/TableFigure.h"
#include "determinism/tables/TableFile.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLog.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/TextAsset.h"
#include "engine/data/bytes/ByteReader.h"
#include "engine/data/bytes/Compression.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <stdexcept>

constexpr const char* StoreResourceFolder = "DeterminismTables";
constexpr int32_t StoreMagic = 0x31425444; // the letters "DTB1", with which a file of tables begins
constexpr int32_t StoreVersion = 1;

namespace {

// the tables of each model, by its key; null if the file is missing or damaged
std::map<std::string, std::shared_ptr<const StoreModel>> storeModels;

struct StoreCounts
{
    int files = 0;
    double loadMs = 0.0;
    std::string notes;
};
StoreCounts storeCounts;

void StoreNote(const std::string& what)
{
    constexpr size_t mostLetters = 299;
    if (storeCounts.notes.size() <= mostLetters) storeCounts.notes += (storeCounts.notes.empty() ? "" : ",") + what;
}

/// Reads values that are stored as differences: each from the one `stride` places before it.
void ReadDeltas(ByteReader& reader, std::span<int32_t> values, size_t stride)
{
    for (size_t i = 0; i < values.size(); ++i) {
        auto before = static_cast<uint32_t>(i < stride ? 0 : values[i - stride]);
        values[i] = static_cast<int32_t>(before + static_cast<uint32_t>(reader.ReadPackedSigned()));
    }
}

void ReadValues(ByteReader& reader, MotionTable& table)
{
    bool isSane = table.N >= 0 && table.N <= TableFile::MostIntervals && table.Bones >= 0 &&
                  table.Bones <= TableFile::MostBones && table.ValueCount() <= reader.Rest().size();
    if (!isSane) throw std::runtime_error("bad table header");
    table.values.resize(table.ValueCount());
    size_t runLength = table.kind == TableKind::Root ? table.values.size() / 3 : table.values.size();
    for (size_t from = 0; from < table.values.size(); from += runLength)
        ReadDeltas(reader, std::span(table.values).subspan(from, runLength), table.Stride());
}

}

static std::shared_ptr<const StoreModel> ReadModel(ByteReader& reader)
{
    auto model = std::make_shared<StoreModel>();
    model->Key = reader.ReadText();
    model->Controller = reader.ReadText();
    for (int axis = 0; axis < 3; ++axis) model->Scale[axis] = reader.Read<float>();
    for (auto left = reader.Read<int32_t>(); left > 0 && reader.IsWhole(); --left)
        model->BonePaths.push_back(reader.ReadText());
    for (auto left = reader.Read<int32_t>(); left > 0 && reader.IsWhole(); --left) {
        std::string clip = reader.ReadText();
        bool isRoot = reader.Read<uint8_t>() == 0;
        auto intervals = reader.Read<int32_t>();
        auto step = reader.Read<float>(), length = reader.Read<float>();
        if (isRoot) {
            auto table = std::make_shared<ClipTable>(length);
            table->N = intervals;
            table->Step = step;
            ReadValues(reader, *table);
            model->Roots[clip] = table;
        } else {
            size_t variant = reader.Read<uint8_t>();
            auto table = std::make_shared<BoneTable>(length, reader.Read<int32_t>());
            table->N = intervals;
            table->Step = step;
            ReadValues(reader, *table);
            model->Bones[clip].at(variant) = table;
        }
    }
    if (!reader.IsWhole()) throw std::runtime_error("the file ends too early");
    return model;
}

Result<std::shared_ptr<const StoreModel>> TableStore::ReadStore(std::string_view packed)
{
    Result<std::string> bytes = Compression::Inflate(packed, Compression::Wrapper::Gzip);
    if (!bytes) return Failure{bytes.Error()};
    ByteReader reader(*bytes);
    for (int32_t expected : {StoreMagic, StoreVersion, int32_t{MotionTable::SamplesPerSecond}, 65536})
        if (reader.Read<int32_t>() != expected) return std::shared_ptr<const StoreModel>();
    try {
        return ReadModel(reader);
    } catch (const std::exception& failure) {
        return Failure{failure.what()};
    }
}

static std::shared_ptr<const StoreModel> Load(const std::string& key)
{
    auto file = Resources::Load<TextAsset>(std::string(StoreResourceFolder) + "/" + key);
    if (!file) {
        StoreNote("nofile:" + key);
        return nullptr;
    }
    auto model = TableStore::ReadStore(file->Text());
    if (!model) {
        StoreNote("threw:" + key);
        TableLog::Fail("table store " + key + " threw " + model.Error());
        return nullptr;
    }
    if (!*model || (*model)->Key != key) {
        StoreNote("badfile:" + key);
        return nullptr;
    }
    return *model;
}

const StoreModel* TableStore::StoreFor(const Animator& live)
{
    std::string key = TableKeys::ModelKey(live);
    auto [entry, isNew] = storeModels.try_emplace(key);
    if (!isNew) return entry->second.get();
    double start = Time::RealSinceStart();
    entry->second = Load(key);
    double ms = (Time::RealSinceStart() - start) * 1000.0;
    storeCounts.loadMs += ms;
    const StoreModel* model = entry->second.get();
    if (!model) return nullptr;
    ++storeCounts.files;
    TableLog::Note("tablesStore",
                   Text::Format("loaded {0} roots={1} boneClips={2} ms={3:0.0} F={4}", key, model->Roots.size(),
                                model->Bones.size(), ms, DeterminismMode::FixedFrame));
    return model;
}

std::optional<std::vector<int>> TableStore::PermFor(const TableFigure& figure, const StoreModel& model)
{
    if (figure.Paths == model.BonePaths) return std::vector<int>();
    std::vector<int> perm;
    for (const std::string& path : figure.Paths) {
        auto found = std::find(model.BonePaths.begin(), model.BonePaths.end(), path);
        if (found != model.BonePaths.end()) perm.push_back(static_cast<int>(found - model.BonePaths.begin()));
    }
    if (perm.size() == figure.Paths.size() && perm.size() == model.BonePaths.size()) return perm;
    StoreNote("bonePathsDiffer:" + model.Key);
    return std::nullopt;
}

std::shared_ptr<const BoneTable> TableStore::Permuted(const BoneTable& table, const std::vector<int>& perm)
{
    auto permuted = std::make_shared<BoneTable>(table);
    for (size_t i = 0; i < table.values.size(); ++i) {
        size_t column = i / 3 % perm.size(), sample = i / table.Stride();
        permuted->values[i] = table.values[sample * table.Stride() + static_cast<size_t>(perm[column]) * 3 + i % 3];
    }
    return permuted;
}

void TableStore::StoreResetCounters() { storeCounts = {}; }

std::string TableStore::StoreDescribe()
{
    std::string text = Text::Format("store: files={0} loadMs={1:0.0} rootHits=0 rootMisses=0 boneHits=0 boneMisses=0 "
                                    // these numbers are always 0, since the fight doesn't read tables from this store
                                    "bonePermuted=0",
                                    storeCounts.files, storeCounts.loadMs);
    return storeCounts.notes.empty() ? text : text + " notes=" + storeCounts.notes;
}
