// Shows notices for a few seconds. Notices on one panel follow each other; different panels show theirs at the same
// time. The layout has a GroupConstructor with the panels, whose widgets read the text and the image from here.
//
//     Notification::Show(Notification::SlideDown, {"Hit Streak"}, 3.0f);
#pragma once

#include "core/components/SingletonBehaviour.h"

#include <deque>
#include <map>
#include <memory>
#include <string>

class Texture;

class Notification : public SingletonBehaviour<Notification>
{
public:
    static constexpr const char* ClassTag = "Popups & Notifications/Canvas-Notification";
    // Names of the panels that show notices
    static constexpr const char* SlideDown = "slidedown";
    static constexpr const char* SlideLeft = "slideleft";
    static constexpr const char* SlideRight = "slideright";

    struct Content
    {
        std::string text;
        std::shared_ptr<Texture> image = nullptr;
    };

    /// Shows a notice on the panel of that name. If there is no such panel, the notice is dropped.
    static void Show(const std::string& name, Content content, float seconds);

    // The text of the notice shown last.
    std::string text;
    std::shared_ptr<Texture> image;

    void Describe(Fields& f) override;
    void OnDeactivated() override;

private:
    struct Notice
    {
        Content content;
        float seconds;
    };
    void Add(const std::string& name, Notice notice);
    Routine ShowAll(std::string name);

    std::map<std::string, std::deque<Notice>> processDic; // waiting notices by panel; the first one of each is visible
};
