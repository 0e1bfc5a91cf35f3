#include "screens/chat/ChatRows.h"

#include "engine/ui/Widgets.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "ui/shared/Rows.h"

void ChatRows::Show(Table& table, ScrollView& scroll, const std::vector<TalkLine>& lines)
{
    const auto rows = Rows::For<PanelMenuAllianceChatObject>(
        table.Object(), "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceChatObject", lines.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableMessage(lines[i]);
    table.Reposition();
    scroll.ResetPosition();
    if (scroll.CanScroll()) scroll.SetProgress({scroll.Progress().x, 1.0f});
}
