/*
 * Keeps the arrows in step with a promotion's popup by listening to PopupManager. Enabling the
 * panel clears m_promotion, the next popup to open is taken for the promotion, and closing that
 * one disables the panel. ShowPopupHandler therefore has to run first, or the promotion's popup
 * isn't the one remembered.
 */
#include "screens/promotions/PanelPromotionPopUpHandler.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "screens/promotions/PromotionEvent.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

LISTED_COMPONENT(PanelPromotionPopUpHandler);

void PanelPromotionPopUpHandler::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, buttonHandler, &PanelPromotionPopUpHandler::OnButton_Left, &PanelPromotionPopUpHandler::OnButton_Right);
    SKIPPED(f, m_promotion);
}

void PanelPromotionPopUpHandler::ShowPopupHandler()
{
    UIManager* screens = UIManager::GetInstance();
    if (screens && screens->_pnlPopupHandler) screens->_pnlPopupHandler->Enable(true);
}

void PanelPromotionPopUpHandler::PrepareEnablePanel(bool)
{
    m_promotion.clear();
    buttonHandler->SetActive(false);
}

void PanelPromotionPopUpHandler::RegisterListeners()
{
    whileShown.Add(PopupManager::OnPopupEnableEvent, this,
                   [this](const std::string&, const std::string& popup) { OnPopupOpen(popup); });
    whileShown.Add(PopupManager::OnPopupCloseEvent, this,
                   [this](const std::string&, const std::string& popup) { OnPopupClose(popup); });
}

void PanelPromotionPopUpHandler::OnPopupOpen(const std::string& popup)
{
    // Only the first popup after enabling is remembered. Another one that opens over it has a
    // different name and hides the arrows. A single promotion gets none, as there is nothing to
    // turn to.
    if (m_promotion.empty()) m_promotion = popup;
    buttonHandler->SetActive(popup == m_promotion && PromotionEvent::Current().GetPromoItemCount() > 1);
}

void PanelPromotionPopUpHandler::OnPopupClose(const std::string& popup)
{
    if (popup == m_promotion) Disable(true);
}

void PanelPromotionPopUpHandler::OnButton_Left() { PromotionEvent::Current().ShowPrevPromoOffer(); }
void PanelPromotionPopUpHandler::OnButton_Right() { PromotionEvent::Current().ShowNextPromoOffer(); }
