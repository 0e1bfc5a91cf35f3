#include "screens/nodemap/PanelMenuNarration.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/MenuScreens.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNarration);

void PanelMenuNarration::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objCharacter, textureCharacter, labelCharacterName, labelDialogue, labelContinue,
            &PanelMenuNarration::OnButton_Skip);
    SKIPPED(f, m_lines, m_callback, m_textActive, m_textSkip);
}

PanelMenuNarration* PanelMenuNarration::Get()
{
    const UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = manager ? manager->GetMenuScreen("PanelMenuNarration") : nullptr;
    return panel ? panel->Object().Get<PanelMenuNarration>() : nullptr;
}

void PanelMenuNarration::Show(Lines lines, NarrationCallback callback)
{
    MenuScreens::Use<PanelMenuNarration>([=](PanelMenuNarration& panel) {
        panel.m_lines = lines;
        panel.m_callback = callback;
        panel.Enable(false);
    });
}

void PanelMenuNarration::PrepareEnablePanel(bool)
{
    labelDialogue->SetText("");
    labelContinue->SetActive(false);
    m_textActive = m_textSkip = false;
    if (!m_lines.empty()) ShowSpeaker(m_lines.front());
}

void PanelMenuNarration::CompleteEnablePanel() { StartRoutine(DelayedUpdateNarration()); }

void PanelMenuNarration::PrepareDisablePanel(bool) { StopAllRoutines(); }

void PanelMenuNarration::CompleteDisablePanel()
{
    if (const NarrationCallback callback = std::exchange(m_callback, nullptr)) callback();
}

void PanelMenuNarration::ShowSpeaker(const Line& line)
{
    const TextAlign align = Texts::IsRightToLeft() ? TextAlign::Right : TextAlign::Left;
    for (const auto& label : {labelCharacterName, labelDialogue}) label->SetAlign(align);
    objCharacter->SetActive(line.speaker != nullptr);
    labelCharacterName->SetText(line.speaker ? line.speaker->GetNameDisplay() : line.name);
    if (line.speaker) textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(line.speaker));
}

Routine PanelMenuNarration::DelayedUpdateNarration()
{
    for (const Line& line : m_lines) {
        ShowSpeaker(line);
        co_await DelayedUpdateText(line.text);
        labelContinue->SetActive(true);
        m_textSkip = false;
        co_await Until([this] { return m_textSkip; });
        labelContinue->SetActive(false);
    }
    Disable(false);
}

/// Behind the letter that begins there.
static size_t NextLetter(const std::string& text, size_t at)
{
    do ++at;
    while (at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80);
    return at;
}

/// The end of a sentence or of a line is a moment to breathe.
static bool IsPause(const std::string& text, size_t end)
{
    const char last = text[end - 1];
    const bool isBeforeSpace = end == text.size() || static_cast<unsigned char>(text[end]) <= ' ';
    return last == '\n' || (isBeforeSpace && std::string_view("!,?.").find(last) != std::string_view::npos);
}

Routine PanelMenuNarration::DelayedUpdateText(std::string text)
{
    constexpr float breath = 0.5f;
    m_textActive = true;
    for (size_t shown = 0; shown < text.size() && m_textActive;) {
        bool isPause = false;
        for (int letters = std::max(ToInt(CHARS_PER_SECOND * Time::UnscaledDelta()), 1);
             letters > 0 && shown < text.size() && !isPause; --letters) {
            shown = NextLetter(text, shown);
            isPause = shown < text.size() && IsPause(text, shown);
        }
        labelDialogue->SetText(text.substr(0, shown));
        float rest = isPause ? breath : 0.0f;
        do {
            co_await NextFrame();
            rest -= Time::UnscaledDelta();
        } while (rest > 0.0f && m_textActive);
    }
    m_textActive = false;
    labelDialogue->SetText(text);
}

void PanelMenuNarration::OnButton_Skip()
{
    if (m_textActive)
        m_textActive = false;
    else
        m_textSkip = true;
}
