// What is said before a fight: line after line, each typing itself out. A tap finishes the line, the next one goes on;
// after the last line the screen closes and whoever opened it goes on. Where he has left meanwhile, nobody does.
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
        const CharacterDetails* speaker = nullptr; // null: nobody is seen
        std::string name;                          // of somebody who isn't seen
        std::string text;                          // as it is told
    };
    using Lines = std::vector<Line>;
    using NarrationCallback = std::function<void()>;

    Ref<SceneObject> objCharacter;
    Ref<Picture> textureCharacter;
    Ref<Label> labelCharacterName, labelDialogue;
    Ref<SceneObject> labelContinue;

    void Describe(Fields& f) override;
    static void Show(PanelBase& mode, Lines lines, NarrationCallback callback);
    /// Null while it isn't there.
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
    bool m_textSkip = false; // the player wants to go on
    bool m_isHeard = false;  // to the end
};
