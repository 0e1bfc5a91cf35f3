// The defenders whom members put up for a war. Each member has a text about their own, whose places on the map others
// may change.
#pragma once

#include "server/clans/SharedTexts.h"

namespace Servers::DefenderTexts {

bool Are(const TextChange& change);
bool MayWrite(const TextChange& change);
/// Games delete what earlier wars have left.
bool MayDelete(const TextChange& change);

/// Returns why the sent texts can't be stored together; null if they can. They must neither take defenders of other
/// members off the map, nor change it during the battle.
const char* WhyRefused(const Call& call, const Json& kept, const Json& sent);
/// Deletes the defenders that members have put up under former user names, since each has one team in a war.
void DropFormer(const Call& call, const Json& sent);

}
