#include "fight/hud/PanelGamePauseNoteObject.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"

void PanelGamePauseNoteObject::Describe(Fields& f) { MEMBERS(f, labelTitle, labelText, spriteIcon, badge); }

void PanelGamePauseNoteObject::Show(const Note& note)
{
    labelTitle->SetText(note.title);
    labelText->SetText(note.text);
    spriteIcon->SetSpriteName(note.icon);
    badge->EnableBadge(note.badge, note.title);
}
