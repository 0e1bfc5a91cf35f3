/*
 * Reads clips, skeletons and notes, and refuses data that the rest of the engine couldn't index or
 * blend. ReadNodes numbers the joints, ReadTrack checks and unpacks the keys of one channel, and
 * Resample evaluates all tracks at common moments to fill the frames. ReadClip runs these in that
 * order, because tracks refer to joints by number. ReadNotes is separate and adds to a clip that
 * exists already.
 */
#include "engine/anim/ClipFile.h"

#include "engine/anim/Turns.h"
#include "engine/data/Gltf.h"

#include <glm/gtc/type_ptr.hpp>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>
#include <set>

namespace {

constexpr float framesPerSecond = 30.0f;
constexpr float longestSeconds = 120.0f;
constexpr int mostJoints = 256;
constexpr size_t mostKeys = 30'000; // largest number of key poses that a joint may have

/// The file's nodes without a mesh, which become joints; parents first.
struct Nodes
{
    Joints joints;
    std::vector<Pose> rest;
    std::vector<int> jointOf; // each node's joint, by the node's index in the file; -1: not a joint
};

// Adds the node and then everything below it, so a parent's index is always lower than its
// children's. Returning early leaves out the whole branch: joints below a mesh node are skipped
// too, unless another way leads to them.
void AddNode(const Gltf& file, const Json& index, int parent, Nodes& into)
{
    const Json& node = file.At("nodes", index);
    // Skips nodes that show a mesh, since these aren't joints. Below, also skips a node that is a joint already: a
    // damaged file may make a node its own ancestor.
    if (!node.IsObject() || node.Has("mesh") || into.joints.size() >= mostJoints) return;
    int& joint = into.jointOf[static_cast<size_t>(index.Int())];
    if (joint >= 0) return;
    // The number is noted before the children are visited, which is what ends a circle of nodes.
    // `joint` stays a valid reference meanwhile, because ReadNodes has given `jointOf` its full
    // size.
    int own = joint = static_cast<int>(into.joints.size());
    into.joints.push_back({node["name"].Text(), parent});
    into.rest.push_back(Gltf::PoseOf(node));
    for (const Json& child : node["children"].AllItems()) AddNode(file, child, own, into);
}

Nodes ReadNodes(const Gltf& file)
{
    Nodes nodes;
    nodes.jointOf.resize(file.json["nodes"].Count(), -1);
    const Json& scene = file.json["scenes"][file.json["scene"].Int(0)];
    for (const Json& root : scene["nodes"].AllItems()) AddNode(file, root, -1, nodes);
    return nodes;
}

struct Track
{
    int joint = -1;
    std::vector<float> times;
    std::vector<float> values;
    bool isStepped = false;
};

/// The key poses before and after a moment, and the moment's place between them, from 0 to 1.
struct Between
{
    size_t from = 0, to = 0;
    float weight = 0.0f;
};
// Before the first key, both indices are 0; after the last key, or in a stepped track, both are
// the key last reached. With keys at 0, 0.5 and 1, the time 0.6 gives keys 1 and 2 and the weight
// 0.2. The divisor can't be 0, since the next key lies strictly after `time`.
Between Around(const Track& track, float time)
{
    auto next = std::upper_bound(track.times.begin(), track.times.end(), time);
    if (next == track.times.begin()) return {};
    size_t from = static_cast<size_t>(next - track.times.begin()) - 1;
    if (next == track.times.end() || track.isStepped) return {from, from, 0.0f};
    return {from, from + 1, (time - track.times[from]) / (*next - track.times[from])};
}

Quat TurnAt(const Track& track, float time)
{
    Between keys = Around(track, time);
    auto at = [&](size_t key) {
        const float* v = &track.values[key * 4];
        // The file stores x, y, z, w, but the constructor takes w first.
        return Gltf::FromFile(Quat(v[3], v[0], v[1], v[2]));
    };
    return Mix(at(keys.from), at(keys.to), keys.weight);
}

Vec3 PlaceAt(const Track& track, float time)
{
    Between keys = Around(track, time);
    auto at = [&](size_t key) { return Gltf::FromFile(glm::make_vec3(&track.values[key * 3])); };
    return glm::mix(at(keys.from), at(keys.to), keys.weight);
}

// Reads the keys of one channel, with `width` numbers per pose. The joint stays -1 until ReadClip
// sets it.
std::optional<Track> ReadTrack(const Gltf& file, const Json& sampler, size_t width)
{
    auto times = file.Floats(sampler["input"], 1), values = file.Floats(sampler["output"], width);
    if (!times || !values || times->size() > mostKeys) return std::nullopt;
    Track track{-1, std::move(*times), std::move(*values), sampler["interpolation"].Text() == "STEP"};
    if (sampler["interpolation"].Text() == "CUBICSPLINE") {
        // Cubic tracks have three values per key: the middle one is the pose, the others are tangents.
        size_t keys = track.values.size() / (3 * width);
        // Moves the poses to the front in place. This works from the first key on, because each
        // pose is read from behind the place where it is written: with a width of 3, values 3 to 5
        // go to 0 to 2, then 12 to 14 go to 3 to 5.
        for (size_t i = 0; i < keys; ++i)
            std::copy_n(&track.values[(i * 3 + 1) * width], width, &track.values[i * width]);
        track.values.resize(keys * width);
    }
    bool isOrdered = std::is_sorted(track.times.begin(), track.times.end()) && track.times.front() >= 0.0f;
    // TurnAt and PlaceAt index the values by key without a check, so the counts must match here.
    // The limit on the last time also limits how many frames Resample makes.
    if (!isOrdered || track.values.size() != track.times.size() * width || track.times.back() > longestSeconds)
        return std::nullopt;
    return track;
}

bool HasSoundTurns(const Track& track)
{
    for (size_t i = 0; i < track.values.size(); i += 4) {
        const float* v = &track.values[i];
        // Compares the squared length with 1, so lengths from about 0.995 to 1.005 pass.
        if (std::abs(v[0] * v[0] + v[1] * v[1] + v[2] * v[2] + v[3] * v[3] - 1.0f) > 0.01f) return false;
    }
    return true;
}

/// Whether the clip moves the joint away from its rest position. If not, the joint keeps that of the figure which plays
/// the clip.
bool IsMoving(const Track& track, const Pose& rest)
{
    // One key that is off by more than 0.0001 is enough to keep the track.
    for (size_t i = 0; i < track.values.size(); i += 3)
        if (glm::distance(Gltf::FromFile(glm::make_vec3(&track.values[i])), rest.position) > 1e-4f) return true;
    return false;
}

/// Clips with the same joints share one list of them, so that it is matched with a figure only once.
std::shared_ptr<const Joints> Shared(Joints joints)
{
    static std::mutex lock;
    // Allocated and never deleted, so that the list outlives all other static objects. It holds
    // weak pointers and so doesn't keep joints alive by itself.
    static auto& known = *new std::vector<std::weak_ptr<const Joints>>;
    std::lock_guard guard(lock);
    std::erase_if(known, [](const auto& list) { return list.expired(); });
    // A list may lose its last owner even after the clean-up above, so each one is locked before
    // it is compared.
    for (const auto& list : known)
        if (auto alive = list.lock(); alive && *alive == joints) return alive;
    auto made = std::make_shared<const Joints>(std::move(joints));
    known.push_back(made);
    return made;
}

// Evaluates every track at the same moments. The clip is as long as its longest track; shorter
// ones hold their last pose.
ClipTracks Resample(const Nodes& nodes, const std::vector<Track>& turns, const std::vector<Track>& moves)
{
    ClipTracks tracks;
    for (const auto* list : {&turns, &moves})
        for (const Track& track : *list) tracks.length = std::max(tracks.length, track.times.back());
    // The small deduction keeps a rounding error from adding a step: 30.001 still gives 30 steps,
    // thus 31 frames. Other lengths round up, so 1.01 seconds get 31 slightly shorter steps. With
    // a length of 0, one frame remains.
    int steps = static_cast<int>(std::ceil(tracks.length * framesPerSecond - 0.01f));
    tracks.frames = std::max(steps, 0) + 1;

    size_t jointCount = nodes.joints.size();
    for (const Track& move : moves) tracks.movers.push_back(move.joint);
    for (const Pose& rest : nodes.rest) tracks.rest.push_back(rest.position);
    for (int frame = 0; frame < tracks.frames; ++frame) {
        float time = steps > 0 ? tracks.length * static_cast<float>(frame) / static_cast<float>(steps) : 0.0f;
        // Joints without a rotation track keep their rest rotation. The row's address is taken
        // after this loop, since adding elements may move the vector's memory.
        for (const Pose& rest : nodes.rest) tracks.rotations.push_back(rest.rotation);
        Quat* row = &tracks.rotations[static_cast<size_t>(frame) * jointCount];
        for (const Track& turn : turns) row[turn.joint] = TurnAt(turn, time);
        // Follows the order of `movers`, by which positions are looked up later.
        for (const Track& move : moves) tracks.positions.push_back(PlaceAt(move, time));
    }
    return tracks;
}

}

Result<std::shared_ptr<Clip>> ClipFile::ReadClip(std::string_view bytes)
{
    Result<Gltf> file = Gltf::Open(bytes);
    if (!file) return file.Why();
    Nodes nodes = ReadNodes(*file);
    const Json& animation = file->json["animations"][0];
    std::vector<Track> turns, moves;
    // joints whose rotations (true) or positions (false) were read already. A joint that comes twice is an error:
    // otherwise, a small file could fill the memory by naming the same keys again and again.
    std::set<std::pair<int, bool>> isKnown;
    for (const Json& channel : animation["channels"].AllItems()) {
        // A negative number becomes a huge one in this cast and fails the size check below.
        size_t node = static_cast<size_t>(Gltf::Whole(channel["target"]["node"]));
        const std::string& path = channel["target"]["path"].Text();
        bool isTurn = path == "rotation";
        if (node >= nodes.jointOf.size() || nodes.jointOf[node] < 0 || (!isTurn && path != "translation")) continue;
        const Json& sampler = animation["samplers"][static_cast<size_t>(Gltf::Whole(channel["sampler"]))];
        std::optional<Track> track = ReadTrack(*file, sampler, isTurn ? 4 : 3);
        if (!track || (isTurn && !HasSoundTurns(*track))) return Failure{"the keys of a joint are broken"};
        track->joint = nodes.jointOf[node];
        // Checked before IsMoving, so a second position track is an error even if the first one
        // was dropped.
        if (!isKnown.emplace(track->joint, isTurn).second) return Failure{"a joint is moved twice"};
        if (isTurn)
            turns.push_back(std::move(*track));
        else if (IsMoving(*track, nodes.rest[static_cast<size_t>(track->joint)]))
            moves.push_back(std::move(*track));
    }
    if (turns.empty() && moves.empty()) return Failure{"it has no animation"};

    ClipTracks tracks = Resample(nodes, turns, moves);
    // Needs the joints, which the next line moves away. They must in turn be in the tracks before
    // the Clip is made, since its constructor counts them.
    float hipHeight = Skeleton(nodes.joints, nodes.rest).HipHeight();
    tracks.joints = Shared(std::move(nodes.joints));
    auto clip = std::make_shared<Clip>(std::move(tracks));
    clip->hipHeight = hipHeight;
    return clip;
}

Result<std::shared_ptr<Skeleton>> ClipFile::ReadSkeleton(std::string_view bytes)
{
    Result<Gltf> file = Gltf::Open(bytes);
    if (!file) return file.Why();
    Nodes nodes = ReadNodes(*file);
    if (nodes.joints.empty()) return Failure{"it has no joints"};
    return std::make_shared<Skeleton>(std::move(nodes.joints), std::move(nodes.rest));
}

// Without grips or contacts the result is null, and the other notes about two figures are ignored.
static std::shared_ptr<const ClipTouches> ReadTouches(const Json& notes)
{
    if (!notes.Has("grips") && !notes.Has("contacts")) return nullptr;
    auto touches = std::make_shared<ClipTouches>();
    touches->figure = notes["figure"].Text();
    touches->apart = notes["apart"].Float();
    touches->isAttacker = notes["attacks"].Bool();
    for (const Json& grip : notes["grips"].AllItems())
        touches->grips.push_back({grip[0].Text(), grip[1].Text(), grip[2].Float(), grip[3].Float()});
    for (const Json& contact : notes["contacts"].AllItems())
        touches->contacts.push_back({contact[0].Float(), contact[1].Text(), contact[2].Text()});
    return touches;
}

// Everything that can fail is read into local variables first; from the first assignment to `clip`
// on, nothing returns false.
bool ClipFile::ReadNotes(Clip& clip, std::string_view json)
{
    Result<Json> notes = Json::Parse(json);
    if (!notes || !notes->IsObject()) return false;
    ClipEvents events;
    for (const Json& event : (*notes)["events"].AllItems()) {
        const Json &text = event["text"], &number = event["number"];
        Argument argument = text.IsText() ? Argument(text.Text()) : Argument();
        // A number takes the place of a text if the event has both.
        if (number.IsNumber()) argument = number.IsInt() ? Argument(number.Int64()) : Argument(number.Double());
        if (!event["time"].IsNumber() || event["function"].Text().empty()) return false;
        events.push_back({event["time"].Float(), event["function"].Text(), std::move(argument)});
    }
    std::vector<Vec2> ownSize;
    for (const Json& key : (*notes)["ownSize"].AllItems()) ownSize.emplace_back(key[0].Float(), key[1].Float());
    // OwnSizeAt searches this list by halves. Two keys may share a time, which makes the size
    // jump.
    if (!std::ranges::is_sorted(ownSize, {}, &Vec2::x)) return false;
    clip.ownSize = std::move(ownSize);
    clip.touches = ReadTouches(*notes);
    clip.blows.clear();
    for (const Json& blow : (*notes)["blows"].AllItems())
        clip.blows.push_back({blow[0].Float(), blow[1].Text(), blow[2].Text()});
    clip.faces.clear();
    for (const Json& face : (*notes)["faces"].AllItems()) clip.faces.push_back({face[0].Float(), face[1].Text()});
    // Without "loop", or with false, the clip keeps its wrap mode. Likewise, a missing or zero hip
    // height keeps the one that ReadClip measured.
    if ((*notes)["loop"].Bool()) clip.wrapMode = WrapMode::Loop;
    if (float hips = (*notes)["hipHeight"].Float(); hips > 0.0f) clip.hipHeight = hips;
    // Adds to the events that the clip has, whereas blows and faces are replaced. The notes may
    // list events in any order, since AddEvent sorts them in.
    for (ClipEvent& event : events) clip.AddEvent(std::move(event));
    return true;
}
