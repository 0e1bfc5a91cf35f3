// The only way to change what the members of the player's clan share. Since two members may want to change it at once,
// this takes the lock, reads the current data, lets the caller merge its change, writes the result, releases the lock,
// and tells the other members' games:
//
//     ClanWrite::Run("RivalData", {"RivalData"}, [points](const auto& saved) { ... return changed; }, OnWritten);
#pragma once

#include "engine/base/OrderedMap.h"

#include <functional>
#include <string>
#include <vector>

namespace ClanWrite {

using Texts = OrderedMap<std::string, std::string>;
/// Returns a text from the shared data; empty if there is none.
std::string TextAt(const Texts& saved, const std::string& key);
/// Receives the current texts and returns those to be written, by key. An empty text deletes its key; if the result is
/// empty, nothing is written.
using Merge = std::function<Texts(const Texts& saved)>;
/// Reports whether the change was written. Called exactly once, never before Run has returned, and at the latest when
/// the lock expires.
using Callback = std::function<void(bool isWritten)>;

void Run(const std::string& lock, const std::vector<std::string>& keys, Merge merge, Callback callback);

}
