#include "screens/alliance/players/PanelPlayerBubble.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "screens/alliance/players/PanelPlayerBubbleObject.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/SmallMenu.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelPlayerBubble);

void PanelPlayerBubble::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetBubble, gridButtons, &PanelPlayerBubble::OnButton_Disable);
    SKIPPED(f, m_anchor, m_anchorPlace);
}

void PanelPlayerBubble::InitializePanel()
{
    _instance = this;
    untilDestroyed.Add(PopupManager::OnPopupEnableEvent, this,
                       [this](const std::string&, const std::string&) { OnButton_Disable(); });
    untilDestroyed.Add(UIManager::OnMenuUITransitionEvent, this, [this](UIManager::MenuState) { OnButton_Disable(); });
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, [this] { OnButton_Disable(); });
    untilDestroyed.Add(SmallMenu::OnBackEvent, this, [this](bool& isClosed) {
        isClosed |= IsOpen();
        OnButton_Disable();
    });
}

void PanelPlayerBubble::DestroyPanel()
{
    if (_instance == this) _instance = nullptr;
}

void PanelPlayerBubble::ShowPlayerBubble(SceneObject& anchor, Buttons buttons)
{
    if (_instance) _instance->Show(anchor, std::move(buttons));
}

/// Places the buttons in the middle of the row, within the screen.
void PanelPlayerBubble::Show(SceneObject& anchor, Buttons buttons)
{
    constexpr int padding = 20;
    constexpr float edge = 16.0f;
    PanelTooltip::AttemptHideTooltip(); // hides the tooltip, which would cover the buttons
    Enable(true);                       // the panel must be enabled before it can be placed
    m_anchor = anchor;
    m_anchorPlace = anchor.Position();
    const auto rows = Rows::MakeRows<PanelPlayerBubbleObject>(
        *gridButtons, "03_UI_Assets/Prefabs/PanelPlayerBubbleObject", buttons.size());
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i]->SetupButton(buttons[i].buttonName, [row = m_anchor, press = buttons[i].onButtonPressed] {
            // handles the press as if the player's row had been pressed: if the row is in a popup, further popups that
            // the button opens appear above the row's popup
            UiPointer::HandleFor(row, press);
        });
    const int height = static_cast<int>(gridButtons->cellHeight) * static_cast<int>(rows.size()) + 2 * padding;
    widgetBubble->SetSize(widgetBubble->Width(), height);
    gridButtons->Reposition();
    const Vec3 at = Object().ToLocal(*m_anchorPlace);
    const float room = (static_cast<float>(UiRoot::Height) - static_cast<float>(height)) / 2.0f - edge;
    widgetBubble->Object().SetLocalPosition({at.x, std::clamp(at.y, -room, room), 0.0f});
}

/// Closes the buttons when the row has moved or disappeared.
void PanelPlayerBubble::OnLateFrame()
{
    constexpr float still = 0.05f;
    if (!m_anchorPlace || (m_anchor && glm::distance(m_anchor->Position(), *m_anchorPlace) <= still)) return;
    m_anchorPlace.reset();
    OnButton_Disable();
}

void PanelPlayerBubble::OnButton_Disable()
{
    if (GetActive()) Disable(true);
}
