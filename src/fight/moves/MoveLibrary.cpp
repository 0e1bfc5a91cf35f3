#include "fight/moves/MoveLibrary.h"

#include "engine/anim/Clip.h"
#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"

#include <cmath>
#include <unordered_map>

namespace {

struct Library
{
    Heap heap;
    std::unordered_map<std::string, HeapObject*> byPath; // null: there is no such file
    std::string path;                                    // of the file that is being read
};
Library& TheLibrary()
{
    static auto& library = *new Library;
    return library;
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

/// From the file that is being read.
void Fill(Described& object, const Json& json)
{
    Remarks remarks;
    if (Result<void> filled = FromJson(json, object, &remarks); !filled) remarks.push_back(filled.Error());
    for (const std::string& remark : remarks) Log::Error(TheLibrary().path + ": " + remark);
}

/// It is known before it is filled, since moves may name each other in circles.
template <class T> HeapObject* Read(const std::string& path, const std::string& bytes)
{
    Library& library = TheLibrary();
    Ptr<T> object = library.heap.Make<T>();
    library.byPath[path] = object.Target();

    const std::string outer = std::exchange(library.path, path);
    Result<Json> json = Json::Parse(bytes);
    if (json)
        Fill(*object, *json);
    else
        Log::Error(path + ": " + json.Error());
    if (json) Complete(*object, *json, path);
    library.path = outer;
    if (outer.empty()) library.heap.Freeze();
    return object.Target();
}

template <class T> HeapObject* Find(const std::string& path)
{
    Library& library = TheLibrary();
    auto known = library.byPath.find(path);
    if (known != library.byPath.end()) return known->second;
    std::optional<std::string> bytes = Resources::ReadFile(path + ".json");
    return bytes ? Read<T>(path, *bytes) : library.byPath[path] = nullptr;
}

/// By its path.
template <class T> HeapObject* Named(const Json& json)
{
    const std::string& name = json.Text();
    const std::string path = name.find('/') == std::string::npos ? FolderOf(TheLibrary().path) + name : name;
    HeapObject* found = Find<T>(path);
    if (!found) Log::Error("A move is named that isn't there: " + path);
    return found;
}

/// A part of the file that is being read.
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
