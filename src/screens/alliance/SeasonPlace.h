// Shows an alliance's rank in the running season of alliances, or in the last one.
#pragma once

#include "engine/base/Ref.h"

class Label;
class QV_Clan;

namespace SeasonPlace {

/// Writes the rank to the label when the servers have answered. The label is empty until then, and if there was no
/// season.
void Show(const Ref<Label>& label, const QV_Clan& clan);

}
