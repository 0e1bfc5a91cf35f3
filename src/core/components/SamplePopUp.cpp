/*
 * Opens a popup with OnCommand as its listener, and shows the command it receives as a notice for
 * three seconds.
 */
#include "core/components/SamplePopUp.h"

#include "core/components/Notification.h"
#include "core/components/PopUp.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"

void SamplePopUp::Describe(Fields& f) { MEMBERS(f, &SamplePopUp::ShowPopUp, &SamplePopUp::OnCommand); }

void SamplePopUp::ShowPopUp(std::string name) { PopUp::Show(std::move(name), Bind(this, &SamplePopUp::OnCommand)); }

void SamplePopUp::OnCommand(std::string command)
{
    // Any other command goes to the right panel, such as "escape" or the empty text of a popup
    // closed without a choice.
    const char* panel = command == "no"    ? Notification::SlideDown
                        : command == "yes" ? Notification::SlideLeft
                                           : Notification::SlideRight;
    Notification::Show(panel, {"Received Command = " + command}, 3.0f);
}
