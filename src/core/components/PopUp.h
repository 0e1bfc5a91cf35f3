// A queue of named popups, of which one is shown at a time. The layout shows the widgets that belong to the current
// name. The game's own screens use another queue, the PopupManager.
//
//     PopUp::Show(PopUp::Yes_NO, [](const std::string& command) { if (command == "yes") ... });
#pragma once

#include "core/components/SingletonBehaviour.h"

#include <deque>
#include <functional>
#include <string>

class PopUp : public SingletonBehaviour<PopUp>
{
public:
    static constexpr const char* ClassTag = "Popups & Notifications/Canvas-PopUp";
    static constexpr const char* OK = "okpopup";
    static constexpr const char* Yes_NO = "yesnopopup";

    /// Called with the player's choice; with an empty text if the popup was closed without a choice.
    using Callback = std::function<void(const std::string& command)>;

    std::string currentPopUpName; // name of the popup that is shown; empty: none
    float delay = 1.0f;           // seconds between two checks whether a popup waits

    static void Show(std::string name, Callback callback = {});
    static void Close();
    // Closes the popup as if the player had chosen this command in it. At rest: a screen that does so.
    static void CloseWithCommand(const std::string& command);

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnLateFrame() override;

    // Shows a popup. Layouts can call this function by its name.
    void ShowByName(std::string name) { Add(std::move(name), {}); }
    void CloseLast();
    void SetCommand(std::string command);
    void Answer(std::string command);

private:
    struct Record
    {
        std::string name;
        Callback callback;
        std::string command;
    };
    void Add(std::string name, Callback callback);
    Routine ShowQueue();

    std::deque<Record> queue; // the popups that were requested; the first one is visible
    RoutineHandle m_showing;
};
