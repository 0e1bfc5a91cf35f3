/*
 * Plays a dialogue in one coroutine that advances when the skip button sets a flag. Show stores
 * the lines and the callback, the enabling hooks reset the flags and start the coroutine, and the
 * coroutine marks the dialogue as heard before it disables the panel. The disabling hooks stop the
 * coroutine and use that mark to decide whether the callback runs.
 */
#include "screens/nodemap/PanelMenuNarration.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/MenuScreens.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuNarration);

void PanelMenuNarration::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objCharacter, textureCharacter, labelCharacterName, labelDialogue, labelContinue,
            &PanelMenuNarration::OnButton_Skip);
    SKIPPED(f, m_lines, m_callback, m_typed, m_textSkip, m_isHeard);
}

PanelMenuNarration* PanelMenuNarration::Get() { return MenuScreens::Get<PanelMenuNarration>(); }

void PanelMenuNarration::Show(PanelBase& mode, Lines lines, NarrationCallback callback)
{
    MenuScreens::OpenOver<PanelMenuNarration>(mode, [=](PanelMenuNarration& panel) {
        // Must be set before Enable, since PrepareEnablePanel already shows the first line's
        // speaker.
        panel.m_lines = lines;
        panel.m_callback = callback;
        panel.Enable(false);
    });
}

void PanelMenuNarration::PrepareEnablePanel(bool)
{
    labelDialogue->SetText("");
    labelContinue->SetActive(false);
    m_typed.Forget();
    m_textSkip = m_isHeard = false;
    if (!m_lines.empty()) ShowSpeaker(m_lines.front());
}

void PanelMenuNarration::CompleteEnablePanel() { StartRoutine(DelayedUpdateNarration()); }

void PanelMenuNarration::PrepareDisablePanel(bool) { StopAllRoutines(); }

void PanelMenuNarration::CompleteDisablePanel()
{
    // Emptied before the call, so that a callback which opens another dialogue doesn't lose the
    // new handler.
    const NarrationCallback callback = std::exchange(m_callback, nullptr);
    if (m_isHeard && callback) callback();
}

void PanelMenuNarration::ShowSpeaker(const Line& line)
{
    objCharacter->SetActive(line.speaker != nullptr);
    labelCharacterName->SetText(line.speaker ? line.speaker->GetNameDisplay() : line.name);
    if (line.speaker) textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(line.speaker));
}

Routine PanelMenuNarration::DelayedUpdateNarration()
{
    for (const Line& line : m_lines) {
        ShowSpeaker(line);
        co_await m_typed.Type(labelDialogue, line.text);
        // Still true from the tap that ended the previous line; without this, the next line would
        // pass unread.
        m_textSkip = false;
        co_await Until([this] { return m_typed.CanBeRead(); });
        labelContinue->SetActive(true);
        co_await Until([this] { return m_textSkip; });
        labelContinue->SetActive(false);
    }
    // With no lines the loop is passed over, and the callback still runs.
    m_isHeard = true;
    Disable(false);
}

void PanelMenuNarration::OnButton_Skip()
{
    // A tap after the typing but before the line can be read stores false, so it is dropped, not
    // remembered.
    if (m_typed.IsTyping())
        m_typed.Finish();
    else
        m_textSkip = m_typed.CanBeRead();
}
