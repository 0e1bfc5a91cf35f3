#include "ui/framework/input/ScreenKeyboard.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointers.h"
#include "engine/render/Window.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/input/VirtualCursorController.h"

#include <algorithm>

LISTED_COMPONENT(ScreenKeyboard);

void ScreenKeyboard::Describe(Fields& f)
{
    MEMBERS(f, frame, letters, &ScreenKeyboard::OnButton_Shift, &ScreenKeyboard::OnButton_Space,
            &ScreenKeyboard::OnButton_Delete, &ScreenKeyboard::OnButton_Done);
    SKIPPED(f, m_input, m_keys, m_presses, m_areLarge);
}

/// Whether the player uses a finger or a gamepad. With a mouse, there is usually a keyboard, too.
static bool HasNoKeysAtHand()
{
    const VirtualCursorController* cursor = VirtualCursorController::GetInstance();
    const bool isFinger = std::ranges::any_of(Pointers::All(), [](const Pointer& pointer) { return pointer.id >= 0; });
    return isFinger || (cursor && cursor->IsShown());
}

/// Whether the language has capital letters. If not, the key for them switches to Latin letters, which are needed for
/// other players' names, and which stay until they are switched back.
static bool HasCapitals()
{
    const std::string letters = Texts::GetPlain("k_KEYBOARD_LETTERS");
    return Text::ToUpper(letters) != letters;
}

void ScreenKeyboard::Start()
{
    static Connection& selections = *new Connection;
    selections = TextInput::Selected.Connect([](TextInput& input) {
        if (!HasNoKeysAtHand() || Window::ShowsKeyboard()) return;
        if (!s_instance)
            s_instance = Templates::Make<ScreenKeyboard>("Component/ScreenKeyboard", UiRoot::Get().Object());
        if (s_instance) s_instance->Open(input);
    });
    static Connection& languages = *new Connection;
    // another language has other letters, so the keyboard is created anew when it is opened next
    languages = Texts::Changed().Connect([] {
        if (s_instance) s_instance->Object().DestroyNow();
    });
}

bool ScreenKeyboard::Close()
{
    if (!s_instance || !s_instance->Object().IsActive()) return false;
    if (s_instance->m_input && s_instance->m_input->IsSelected()) UiPointer::Select(nullptr);
    s_instance->Object().SetActive(false);
    return true;
}

/// Opens the keyboard above or below the text field, in the full width of the screen, so that a finger that misses a
/// key presses nothing else.
void ScreenKeyboard::Open(TextInput& input)
{
    m_input = &input;
    Object().SetActive(true);
    frame->SetWidth(static_cast<int>(UiRoot::Width()));
    const float edge = 0.5f * (UiRoot::Height - static_cast<float>(frame->Height()));
    const bool isLow = UiRoot::Get().Object().ToLocal(input.Object().Position()).y < 0.0f;
    frame->Object().SetLocalPosition({0.0f, isLow ? edge : -edge, 0.0f});
    ShowLetters(input.Value().empty() && HasCapitals());
}

void ScreenKeyboard::OnFrame()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const bool hasKeys = keyboard && keyboard->AnyKey().WasPressed();
    if (!m_input || !m_input->IsSelected() || hasKeys) Object().SetActive(false);
}

// --- The keys

/// Shows the letters in the rows that the player's language uses. The keys stay the same while their letters change,
/// since another finger may be on one of them.
void ScreenKeyboard::ShowLetters(bool areLarge)
{
    constexpr float width = 104.0f, height = 90.0f;
    const std::string all = Texts::GetPlain(areLarge ? "k_KEYBOARD_CAPITALS" : "k_KEYBOARD_LETTERS");
    m_areLarge = areLarge;
    size_t count = 0;
    float y = 0.0f;
    for (const std::string& row : Text::Split(all, " ")) {
        const std::u32string characters = Text::ToCharacters(row);
        float x = -0.5f * width * static_cast<float>(characters.size() - 1);
        for (char32_t character : characters) {
            const Button& key = KeyAt(count++);
            key.Object().SetLocalPosition({x, y, 0.0f});
            key.Object().GetInChildren<Label>(true)->SetText(Text::FromCharacters({&character, 1}));
            x += width;
        }
        y -= height;
    }
    for (size_t i = 0; i < m_keys.size(); ++i) m_keys[i]->Object().SetActive(i < count);
}

Button& ScreenKeyboard::KeyAt(size_t index)
{
    if (index < m_keys.size()) return *m_keys[index];
    Button& key = *Templates::Make<Button>("Component/ScreenKey", *letters);
    const Label& letter = *key.Object().GetInChildren<Label>();
    m_presses.push_back(key.clicked.Connect([this, &letter] { Type(letter.Text()); }));
    return *m_keys.emplace_back(key);
}

void ScreenKeyboard::Type(const std::string& letter)
{
    m_input->Type(letter);
    if (HasCapitals()) ShowLetters(false);
}

void ScreenKeyboard::OnButton_Shift() { ShowLetters(!m_areLarge); }
void ScreenKeyboard::OnButton_Space() { m_input->Type(" "); }
void ScreenKeyboard::OnButton_Delete() { m_input->Strike(Key::Backspace); }

void ScreenKeyboard::OnButton_Done()
{
    const Ref<TextInput> input = m_input;
    Close();
    if (input) input->Submit();
}
