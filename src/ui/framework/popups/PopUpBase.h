// Base of every popup. The PopupManager makes it from its template, shows it when its turn comes and destroys it when
// it is closed; its buttons only report to the opener's callback, which closes it.
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/framework/popups/PopupButtonClick.h"

class Widget;

class PopUpBase : public PanelBase
{
public:
    bool dontQueue = false;            // shows at once, beside the queue
    float priorityOrder = 0.0f;        // higher ones first, when the queue is ordered by priority
    bool forceOrderbyPriority = false; // creating it orders the queue by priority
    float delayClosepopup = 0.0f;      // seconds
    bool restrictBackbutton = false;   // the back key must not close it
    bool isQuiet = false;              // no sound tells that it opens
    std::string callbackTag;
    int creationOrder = 0; // from 1
    PopupManagerButtonDelegate callback;

    void Describe(Fields& f) override;

    void ClosePopup(bool isImmediate);
    /// What keeps the game from going on is told over its loading screen.
    void PutOverLoading();

    // What the buttons of its layout call. Subclasses add to them and call the base to report the press.
    virtual void OnButton_Left();
    virtual void OnButton_Center();
    virtual void OnButton_Right();
    /// Reports, then closes the popup.
    virtual void OnButton_Close();
    /// The back key was pressed: it does what the popup's cross does.
    virtual void EscapeKeyHandler();
    /// An arrow key: one page on, or back where that is -1. False where there is none.
    virtual bool Leaf(int) { return false; }
    /// What darkens all behind it; null where nothing does.
    const Widget* Shade() const;
    bool StillHolds() const { return !callback.stillHolds || callback.stillHolds(); }

    void OnLateFrame() final;
    void OnDeactivated() override;

protected:
    /// Once, before it is drawn: its opener has filled it by then. The place to begin what moves or gives something.
    virtual void OnOpened() {}
    /// Another popup has covered it, which ended all of its routines, and has gone. What had begun by then is now
    /// brought to its end; what lasts as long as the popup is seen begins again.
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
