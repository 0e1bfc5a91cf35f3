// Base of all popups. The PopupManager creates a popup from its template, shows it when its turn comes, and destroys it
// when it is closed. The buttons only call the opener's callback, which closes the popup.
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/PopupButtonClick.h"

class Widget;

class PopUpBase : public PanelBase
{
public:
    bool dontQueue = false;            // shown at once, outside of the queue
    float priorityOrder = 0.0f;        // higher ones come first, if the queue is sorted by priority
    bool forceOrderbyPriority = false; // whether creating this popup sorts the queue by priority
    float delayClosepopup = 0.0f;      // seconds
    bool restrictBackbutton = false;   // whether the back key can't close it
    bool isQuiet = false;              // whether it opens without a sound
    std::string callbackTag;
    int creationOrder = 0; // a number that grows with each popup, from 1
    PopupManagerButtonDelegate callback;

    void Describe(Fields& f) override;

    void ClosePopup(bool isImmediate);
    /// Puts the popup over the loading screen, for problems that keep the game from going on.
    void PutOverLoading();

    // Called by the buttons of the layout. Subclasses extend them, and call the base class to report the press.
    virtual void OnButton_Left();
    virtual void OnButton_Center();
    virtual void OnButton_Right();
    /// Reports the button, then closes the popup.
    virtual void OnButton_Close();
    /// Called when the back key is pressed; does the same as the popup's cross.
    virtual void EscapeKeyHandler();
    /// Turns to the next page (1) or the previous one (-1), for the arrow keys. False if there is none.
    virtual bool Leaf(int) { return false; }
    /// The widget that darkens everything behind the popup; null if there is none.
    const Widget* Shade() const;
    bool StillHolds() const { return !callback.stillHolds || callback.stillHolds(); }

    void OnLateFrame() final;
    void OnDeactivated() override;

protected:
    /// Called once, before the popup is drawn for the first time. The opener has filled it by then. Animations and
    /// rewards should begin here.
    virtual void OnOpened() {}
    /// Called when another popup that covered this one has closed. That has stopped all routines of this popup: what
    /// had begun must now be completed, and what lasts as long as the popup is visible must begin again.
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
