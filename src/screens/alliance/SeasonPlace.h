// How an alliance does in the season of alliances that runs, or has done in the last one.
#pragma once

#include "engine/base/Ref.h"

class Label;
class QV_Clan;

namespace SeasonPlace {

/// In a line, as soon as the servers tell it. Empty until then, and where there has been no season.
void Show(const Ref<Label>& label, const QV_Clan& clan);

}
