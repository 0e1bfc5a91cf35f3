// Base of all popups. The PopupManager creates a popup from its template, shows it when its turn comes, and destroys it
// when it is closed. The buttons only call the callback of the code that has opened the popup, and the callback closes
// it.
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/PopupButtonClick.h"

class Widget;

class PopUpBase : public PanelBase
{
public:
    bool dontQueue = false;            // whether the popup is shown at once, without waiting in the queue
    float priorityOrder = 0.0f;        // popups with a higher value come first, if the queue is sorted by priority
    bool forceOrderbyPriority = false; // whether creating this popup sorts the queue by priority
    float delayClosepopup = 0.0f;      // seconds between the command to close the popup and its end
    bool restrictBackbutton = false;   // whether the back key leaves the popup open
    bool isQuiet = false;              // whether the popup opens without a sound
    std::string callbackTag;
    int creationOrder = 0; // number of the popup: each new one gets the next number, beginning with 1
    PopupManagerButtonDelegate callback;

    void Describe(Fields& f) override;

    void ClosePopup(bool isImmediate);
    /// Shows the popup above the loading screen. Used for problems that keep the game from going on.
    void PutOverLoading();

    // Called by the buttons of the layout. Subclasses extend them, and call the base class to report the press.
    virtual void OnButton_Left();
    virtual void OnButton_Center();
    virtual void OnButton_Right();
    /// Reports the press to the code that has opened the popup, then closes the popup.
    virtual void OnButton_Close();
    /// Called when the back key is pressed; does the same as the popup's cross.
    virtual void EscapeKeyHandler();
    /// Turns to the next page (1) or the previous one (-1), for the arrow keys. False if there is none.
    virtual bool TurnPagesBy(int) { return false; }
    /// The widget that darkens everything behind the popup; null if there is none.
    const Widget* Shade() const;
    bool StillHolds() const { return !callback.stillHolds || callback.stillHolds(); }

    void OnLateFrame() final;
    void OnDeactivated() override;

protected:
    /// Called once, before the popup is drawn for the first time. The code that has opened the popup has filled it by
    /// then. Animations and rewards should begin here.
    virtual void OnOpened() {}
    /// Called when another popup that has covered this one is closed. All routines of this popup were stopped when it
    /// was covered. So what they had begun must be completed here, and what should go on as long as the popup is
    /// visible must begin again.
    virtual void OnUncovered() {}
    void InitializePanel() override;
    void CompleteEnablePanel() override;
    void CompleteDisablePanel() override;
    void DestroyPanel() override;

private:
    void Report(PopupButtonClick click);
    Routine ClosePopupwithDelay();

    bool isOnScreen = false;
    bool wasOpened = false;
};
