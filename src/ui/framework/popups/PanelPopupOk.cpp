/*
 * Fills a message popup in one of several ways and handles its center button. The two Open
 * functions obtain a popup and pass the texts on to ShowPopup, whose forms write them through
 * helpers that skip parts the layout lacks. With a callback, closing is left to the callback;
 * without one, the button closes the popup.
 */
#include "ui/framework/popups/PanelPopupOk.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupOk);

void PanelPopupOk::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelButton, buttonClose, buttonCenter, scrollView, buttonCenterDisabled,
            ObjTimer, labelTimer, labelNext, labelWatch);
}

static void SetText(const Ref<Label>& label, const std::string& text)
{
    if (label) label->SetText(text);
}
static void Show(const Ref<SceneObject>& object, bool isShown)
{
    if (object) object->SetActive(isShown);
}

void PanelPopupOk::Fill(const std::string& title, const std::string& info)
{
    SetText(labelTitle, title);
    SetText(labelInfo, info);
}

void PanelPopupOk::OpenLong(const std::string& title, const std::string& info)
{
    // The same class serves this second template.
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOkScroll");
    if (popup) popup->ShowPopup(title, info, true);
}

void PanelPopupOk::OpenOverOthers(const std::string& title, const std::string& info)
{
    Popups::OverOthers([&] { Popups::Open<PanelPopupOk>(title, info, false); });
}

void PanelPopupOk::ShowPopup(const std::string& title, const std::string& info, bool scrolltoTop)
{
    Fill(title, info);
    SetText(labelButton, Texts::Get("k_BUTTON_OK"));
    // Comes after Fill, when the label already holds the new text.
    if (scrolltoTop && scrollView) scrollView->ResetPosition();
}

void PanelPopupOk::ShowPopup(const std::string& title, const std::string& info, const std::string& button,
                             bool ShowCloseButton)
{
    Fill(title, info);
    SetText(labelButton, button);
    // True doesn't show the cross but leaves it as the layout has it.
    if (!ShowCloseButton) Show(buttonClose, false);
}

void PanelPopupOk::ShowWatchAdPopup(const std::string& title, const std::string& info, bool adAvailable,
                                    const std::string& timerText)
{
    Fill(title, info);
    // If adAvailable is false, the disabled button and the timer take the place of the center
    // button.
    Show(buttonCenter, adAvailable);
    Show(buttonCenterDisabled, !adAvailable);
    Show(ObjTimer, !adAvailable);
    SetText(labelNext, Texts::Get("k_BUTTON_NEXT"));
    SetText(labelTimer, timerText);
    SetText(labelWatch, Texts::Get("k_WATCH"));
}

// Takes the label by value, since the routine goes on after its caller has returned and needs a
// reference of its own.
static Routine TryAgain(Ref<Label> label)
{
    constexpr float secondsToRead = 1.0f;
    SetText(label, Texts::Get("k_POP_NETWORK_CONNECT"));
    co_await RealSeconds(secondsToRead);
    SetText(label, Texts::Get("k_POP_NETWORK_INACTIVE"));
}

void PanelPopupOk::ShowNewAttempt() { StartRoutine(TryAgain(labelInfo)); }
void PanelPopupOk::HideButton() { Show(buttonCenter, false); }

void PanelPopupOk::OnButton_Center()
{
    // Report alone wouldn't close a popup that has no callback and still holds.
    if (callback)
        PopUpBase::OnButton_Center();
    else
        ClosePopup(true);
}
