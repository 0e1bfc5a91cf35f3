// Something that a player should know of his match, in the menu of a paused one.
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
        eNodeBadgeType badge = eNodeBadgeType::NONE; // as on maps
        std::string icon{};                          // may be empty
    };

    Ref<Label> labelTitle, labelText;
    Ref<Sprite> spriteIcon;
    Ref<PanelMenuNodeSelectBadgeObject> badge;

    /// Hidden without one.
    void Show(const Note* note);
    void Describe(Fields& f) override;
};
