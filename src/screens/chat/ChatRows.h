// A talk as a list, with what was said last in sight.
#pragma once

#include "screens/chat/TalkLine.h"

#include <vector>

class ScrollView;
class Table;

namespace ChatRows {

void Show(Table& table, ScrollView& scroll, const std::vector<TalkLine>& lines);

}
