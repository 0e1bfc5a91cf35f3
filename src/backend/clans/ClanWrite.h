// The one way to change what the members of the player's clan share. Two may want it at once, so it takes the lock,
// reads what is there by then, has the caller's change put into that, writes it, gives the lock back and tells the
// others:
//
//     ClanWrite::Run("RivalData", {"RivalData"}, [points](const auto& saved) { ... return changed; }, OnWritten);
#pragma once

#include "engine/base/OrderedMap.h"

#include <functional>
#include <string>
#include <vector>

namespace ClanWrite {

using Texts = OrderedMap<std::string, std::string>;
/// Of what they share. Empty where there is none.
std::string TextAt(const Texts& saved, const std::string& key);
/// What is to be written, by its keys, from what is there. An empty text deletes its key; no text at all: nothing is to
/// do.
using Merge = std::function<Texts(const Texts& saved)>;
/// Comes exactly once, never before the caller has gone on: at the latest when the lock ends.
using Callback = std::function<void(bool isWritten)>;

void Run(const std::string& lock, const std::vector<std::string>& keys, Merge merge, Callback callback);

}
