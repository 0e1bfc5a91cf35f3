// A talk as a list, with what was said last in sight, unless he reads what was said before.
#pragma once

#include "screens/chat/TalkLine.h"

#include <vector>

class ScrollView;
class Table;

namespace ChatRows {

void Show(Table& table, ScrollView& scroll, const std::vector<TalkLine>& lines);
/// For a list with other rows, too: asked before they change, and told after that.
bool IsAtEnd(const ScrollView& scroll);
void Place(Table& table, ScrollView& scroll, bool atEnd);

}
