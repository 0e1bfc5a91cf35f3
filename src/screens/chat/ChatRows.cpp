/*
 * Fills a table with one row per line and settles where the list stands afterwards. Show asks
 * IsAtEnd before it makes the rows, because new rows change the progress, and passes the answer on
 * to Place.
 */
#include "screens/chat/ChatRows.h"

#include "engine/ui/Widgets.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "ui/shared/Rows.h"

void ChatRows::Show(Table& table, ScrollView& scroll, const std::vector<TalkLine>& lines)
{
    const bool wasAtEnd = IsAtEnd(scroll);
    const auto rows = Rows::MakeRows<PanelMenuAllianceChatObject>(
        table.Object(), "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceChatObject", lines.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableMessage(lines[i]);
    Place(table, scroll, wasAtEnd);
}

bool ChatRows::IsAtEnd(const ScrollView& scroll)
{
    constexpr float end = 0.99f;
    // A list too short to scroll counts as being at its end, so the first line that overflows it
    // comes into view.
    return !scroll.CanScroll() || scroll.Progress().y >= end;
}

void ChatRows::Place(Table& table, ScrollView& scroll, bool atEnd)
{
    table.Reposition();
    if (!atEnd) {
        scroll.InvalidateBounds();
        scroll.RestrictWithinBounds(true);
        return;
    }
    // A list that can't scroll stays at its beginning; only a longer one moves on to its end.
    scroll.ResetPosition();
    if (scroll.CanScroll()) scroll.SetProgress({scroll.Progress().x, 1.0f});
}
