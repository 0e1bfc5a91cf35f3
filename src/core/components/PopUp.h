// A queue of named popups, of which one shows at a time. Its layout shows what belongs to the current name. Screens of
// the game have their own queue, the PopupManager.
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

    /// Receives what the player chose; empty when the popup was only closed.
    using Callback = std::function<void(const std::string& command)>;

    std::string currentPopUpName; // empty when none shows
    float delay = 1.0f;           // seconds between two looks into the queue

    static void Show(std::string name, Callback callback = {});
    static void Close();
    static void CloseWithCommand(const std::string& command); // At rest: a caller

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnLateFrame() override;

    // Shows a popup; layouts can call this by name.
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

    std::deque<Record> queue; // the visible one comes first
    RoutineHandle m_showing;
};
