/*
 * Fills the popup from a BeltBonus and ties its life to the bonus's countdown.
 */
#include "screens/nodemap/popups/PanelPopupBeltBonus.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/passes/BeltBonusList.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelPopupBeltBonus);

void PanelPopupBeltBonus::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, beltSprite, multiplier, aboutBelt, timer);
}

void PanelPopupBeltBonus::ShowPopup(const BeltBonus& bonus)
{
    // At most two decimals are shown: 1.5 gives X1.5, and 2 gives X2.
    multiplier->SetText(Texts::Fill("X{0:0.##}", bonus.m_multiplier));
    aboutBelt->SetText(Texts::Get(bonus.KeyOf("k_BELT_ABOUT")));
    // The end of the countdown takes the same way out as the close button.
    timer->Show(bonus.m_beltTimer.m_TimeInSeconds, [this] { OnButton_Close(); });
}
