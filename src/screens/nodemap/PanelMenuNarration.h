// The dialogue before a fight, whose lines type themselves out. A tap completes the line, the next tap shows the
// following one. After the last line the screen closes and calls the opener, unless the player has left meanwhile.
//
//     PanelMenuNarration::Show(*this, lines, Bind(this, &PanelMenuMapMode::OnNarrationDisplay));
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/shared/effects/TypedText.h"

#include <string>
#include <vector>

class CharacterDetails;
class Label;
class Picture;

class PanelMenuNarration : public PanelBase
{
public:
    struct Line
    {
        const CharacterDetails* speaker = nullptr; // the wrestler who speaks; null: no speaker is shown
        std::string name;                          // the name of a speaker who isn't shown
        std::string text;                          // the translated text
    };
    using Lines = std::vector<Line>;
    using NarrationCallback = std::function<void()>;

    Ref<SceneObject> objCharacter;
    Ref<Picture> textureCharacter;
    Ref<Label> labelCharacterName, labelDialogue;
    Ref<SceneObject> labelContinue;

    void Describe(Fields& f) override;
    static void Show(PanelBase& mode, Lines lines, NarrationCallback callback);
    /// Returns the open dialogue; null if there is none.
    static PanelMenuNarration* Get();
    void OnButton_Skip();

protected:
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;
    void CompleteDisablePanel() override;

private:
    void ShowSpeaker(const Line& line);
    Routine DelayedUpdateNarration();

    Lines m_lines;
    NarrationCallback m_callback;
    TypedText m_typed;
    bool m_textSkip = false; // whether the player has tapped to leave the line, after reading it
    bool m_isHeard = false;  // whether the player has read all lines
};
