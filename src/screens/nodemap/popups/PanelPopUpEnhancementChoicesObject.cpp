/*
 * Draws one enhancement as a row, and builds whole lists of such rows. AddActive makes rows that
 * merely inform. AddChoices makes rows tied to a node: a tap stores the choice in the node, and
 * then all rows take their state from it again. The node is thus the only place that holds the
 * choice.
 */
#include "screens/nodemap/popups/PanelPopUpEnhancementChoicesObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/texts/BonusTexts.h"
#include "ui/framework/MainButton.h"

LISTED_COMPONENT(PanelPopUpEnhancementChoicesObject);

void PanelPopUpEnhancementChoicesObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelName, labelActive, buttonUse, &PanelPopUpEnhancementChoicesObject::OnButton_Select);
    SKIPPED(f, m_choose);
}

void PanelPopUpEnhancementChoicesObject::EnableEnhancementChoiceObject(const EnhancementData& enhancement, State state,
                                                                       std::function<void()> choose)
{
    const auto& [type, value, player] = enhancement;
    labelTitle->SetText(GameTexts::GetGameplayEnhancementTitle(type, value));
    labelName->SetText(GameTexts::GetGameplayEnhancementDesc(type, value, player));
    m_choose = std::move(choose);
    SetState(state);
}

// An active row shows its label in place of the button. An unavailable row keeps the button
// visible, but it doesn't look ready and takes no touches.
void PanelPopUpEnhancementChoicesObject::SetState(State state)
{
    labelActive->SetActive(state == State::Active);
    buttonUse->Object().SetActive(state != State::Active);
    MainButton::ShowReady(*buttonUse, state == State::Selectable);
    buttonUse->Object().Get<TouchArea>()->SetEnabled(state == State::Selectable);
}

void PanelPopUpEnhancementChoicesObject::OnButton_Select()
{
    // Rows from AddActive, and those of a node that is no longer open, have no function.
    if (m_choose) m_choose();
}

// --- In a list

using Row = PanelPopUpEnhancementChoicesObject;

static std::vector<Ref<Row>> MakeRows(Grid& grid, size_t count, const char* names)
{
    return Templates::MakeMany<Row>("03_UI_Assets/Prefabs/Popup/PanelPopUpEnhancementChoicesObject", grid.Object(),
                                    count, names);
}

void PanelPopUpEnhancementChoicesObject::AddActive(Grid& grid, const std::vector<EnhancementData>& enhancements)
{
    const auto rows = MakeRows(grid, enhancements.size(), "Enhancement_{0}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableEnhancementChoiceObject(enhancements[i], State::Active);
}

void PanelPopUpEnhancementChoicesObject::AddChoices(Grid& grid, const std::shared_ptr<EpisodeNode>& node, bool isOpen)
{
    const std::vector<EnhancementData>& choices = node->m_EnhancementChoices;
    const auto rows = MakeRows(grid, choices.size(), "Choice_{0}");
    // Captures copies of the rows' references and of the shared pointer, because it runs again on
    // taps, long after AddChoices has returned. Say the second of three choices is chosen: it is
    // Active, and the others are Selectable if `isOpen`, otherwise Unavailable. Without a choice
    // no row is Active.
    const auto show = [=] {
        for (size_t i = 0; i < rows.size(); ++i)
            rows[i]->SetState(node->m_EnhancementChoices[i] == node->m_UserChosenEnhancement ? State::Active
                              : isOpen                                                       ? State::Selectable
                                                                                             : State::Unavailable);
    };
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto choose = [=, chosen = choices[i]] {
            node->m_UserChosenEnhancement = chosen;
            // Updates all rows, not just the tapped one, so that the row chosen before becomes
            // selectable again.
            show();
        };
        // The state is only provisional; show() below sets the real one once every row is filled.
        rows[i]->EnableEnhancementChoiceObject(choices[i], State::Unavailable,
                                               isOpen ? choose : std::function<void()>());
    }
    show();
}
