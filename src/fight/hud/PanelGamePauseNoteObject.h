// A note about the match's rules or opponent, in the menu of a paused fight.
#pragma once

#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"

#include <string>

class Label;
class Sprite;

class PanelGamePauseNoteObject : public Component
{
public:
    struct Note
    {
        std::string title, text;
        eNodeBadgeType badge = eNodeBadgeType::NONE; // the note's badge, which looks as on the modes' maps
        std::string icon{};                          // sprite beside the note; may be empty
    };

    Ref<Label> labelTitle, labelText;
    Ref<Sprite> spriteIcon;
    Ref<PanelMenuNodeSelectBadgeObject> badge;

    void Show(const Note& note);
    void Describe(Fields& f) override;
};
