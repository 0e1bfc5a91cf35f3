#include "fight/moves/MoveLibrary.h"

#include "engine/anim/Clip.h"
#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/OfPackages.h"
#include "engine/data/ResourceCopies.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"

#include <cmath>
#include <unordered_map>

namespace {

/// The file that is being read.
struct Reading
{
    std::string path;
    bool isSound = true; // whether the file has had no error so far
};

struct Library
{
    Heap heap;
    // definitions by the paths of their files; null: the file doesn't exist
    std::unordered_map<std::string, HeapObject*> byPath;
    Reading reading;
};
Library& TheLibrary()
{
    static auto& library = *new OfPackages<Library>;
    return library.GetOrMake();
}

std::string FolderOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

void SetLength(MoveInfo& move)
{
    move.totalFrames = static_cast<int>(std::lround(move.animationClip->Length() * static_cast<float>(move.fps)));
}

void Complete(MoveInfo& move, const Json& json, const std::string& path)
{
    move.name = path.substr(path.rfind('/') + 1);
    if (move.moveName.empty()) move.moveName = move.name;
    if (move.animationClip && !json.Has("totalFrames")) SetLength(move);
}

void Complete(BasicMoves& moves, const Json&, const std::string&)
{
    for (const BasicMoves::Slot& slot : BasicMoves::Slots()) {
        Ptr<BasicMoveInfo>& move = moves.*slot.move;
        if (!move) move = TheLibrary().heap.Make<BasicMoveInfo>();
        move->name = slot.name;
        move->reference = slot.reference;
    }
}

bool CanBePlayed(const MoveInfo& move) { return move.animationClip != nullptr; }
bool CanBePlayed(const BasicMoves& moves) { return moves.idle->clip1 != nullptr; }

/// Fills the object from the file that is being read.
void Fill(Described& object, const Json& json)
{
    Reading& reading = TheLibrary().reading;
    Remarks remarks;
    if (Result<void> filled = FromJson(json, object, &remarks); !filled) {
        remarks.push_back(filled.Error());
        reading.isSound = false;
    }
    for (const std::string& remark : remarks) Log::Error(reading.path + ": " + remark);
}

/// Fills the object from the file's content. Returns false if the file has an error.
template <class T> bool Read(T& object, const std::string& bytes)
{
    Reading& reading = TheLibrary().reading;
    const Result<Json> json = Json::Parse(bytes);
    if (!json) Log::Error(reading.path + ": " + json.Error());
    if (!json) return false;
    reading.isSound = true;
    object = T();
    Fill(object, *json);
    Complete(object, *json, reading.path);
    return reading.isSound && CanBePlayed(object);
}

/// Returns the object that a file defines, and reads the file if necessary. The object is registered before it is
/// filled, since moves can refer to each other in circles. Several packages of game data may contain the file: the
/// latest one without errors counts, or else the last one that was read.
template <class T> HeapObject* Find(const std::string& path)
{
    Library& library = TheLibrary();
    const auto [known, isNew] = library.byPath.try_emplace(path);
    HeapObject*& found = known->second;
    if (!isNew) return found;
    const Reading outer = std::exchange(library.reading, {path});
    Resources::AnyCopy(path + ".json", [&](const std::string& bytes) {
        if (!found) found = library.heap.Make<T>().Target();
        return Read(static_cast<T&>(*found), bytes);
    });
    library.reading = outer;
    if (outer.path.empty()) library.heap.Freeze();
    return found;
}

/// The object whose path is in the JSON value.
template <class T> HeapObject* Named(const Json& json)
{
    const std::string& name = json.Text();
    const std::string path = name.find('/') == std::string::npos ? FolderOf(TheLibrary().reading.path) + name : name;
    HeapObject* found = Find<T>(path);
    if (!found) Log::Error("A move is named that isn't there: " + path);
    return found;
}

/// An object that is written out within the file.
template <class T> HeapObject* Part(const Json& json)
{
    Ptr<T> object = TheLibrary().heap.Make<T>();
    Fill(*object, json);
    return object.Target();
}

}

Ptr<MoveInfo> MoveLibrary::Load(const std::string& path) { return static_cast<MoveInfo*>(Find<MoveInfo>(path)); }

std::vector<Ptr<MoveInfo>> MoveLibrary::LoadAll(const std::string& folder)
{
    std::vector<Ptr<MoveInfo>> moves;
    for (const std::string& file : Resources::ListFiles(folder))
        if (file.ends_with(".json")) moves.push_back(Load(file.substr(0, file.size() - 5)));
    return moves;
}

void MoveLibrary::RegisterReaders()
{
    RegisterPtrReader<MoveInfo>(Named<MoveInfo>);
    RegisterPtrReader<BasicMoves>(Named<BasicMoves>);
    RegisterPtrReader<BasicMoveInfo>(Part<BasicMoveInfo>);
    RegisterPtrReader<Hit>(Part<Hit>);
    RegisterPtrReader<FrameLink>(Part<FrameLink>);
}
