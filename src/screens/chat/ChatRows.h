// Shows a chat as a list. New lines scroll into view, unless the player is reading older ones.
#pragma once

#include "screens/chat/TalkLine.h"

#include <vector>

class ScrollView;
class Table;

namespace ChatRows {

void Show(Table& table, ScrollView& scroll, const std::vector<TalkLine>& lines);
/// For lists that also have other rows: call IsAtEnd before the rows change, and Place afterwards.
bool IsAtEnd(const ScrollView& scroll);
void Place(Table& table, ScrollView& scroll, bool atEnd);

}
