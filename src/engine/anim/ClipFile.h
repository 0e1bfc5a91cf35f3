// Clips and skeletons from glTF 2.0 binary files, with a clip's notes from the .json file beside it:
//
//     {"loop": true, "hipHeight": 0.98, "blows": [[0.44, "FootR", "Chest.front"]],
//      "faces": [[0, "Strain"], [0.44, "Shout"]],
//      "events": [{"time": 0.4, "function": "OnLand", "text": "heavy", "number": 2}]}
//
// Clips in which two figures move together also have:
//
//     "figure": "Falcon", "apart": 1.2, "attacks": true, "ownSize": [[0, 1], [0.5, 0]],
//     "grips": [["HandL", "Chest.back", 0.4, 1.8]], "contacts": [[0.9, "Chest.front", "Spine.front"]]
//
// Clip.h says what each note is for.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/base/Result.h"

#include <string_view>

namespace ClipFile {

/// Reads the file's first animation. Its keys become frames at even intervals, 30 a second.
Result<std::shared_ptr<Clip>> ReadClip(std::string_view bytes);
/// Makes a skeleton of the nodes that have no mesh.
Result<std::shared_ptr<Skeleton>> ReadSkeleton(std::string_view bytes);
/// Reads a clip's notes. False if the text can't be read; then the clip stays unchanged.
[[nodiscard]] bool ReadNotes(Clip& clip, std::string_view json);

}
