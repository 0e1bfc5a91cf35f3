// The screens that a mode opens over its own, PanelMenuSquadSelectTeam and PanelMenuSquadSelect, as long as the player
// hasn't decided there.
#pragma once

/// Null where he has, or was never asked.
template <class Screen> Screen* Waiting()
{
    Screen* screen = Screen::Get();
    return screen && screen->IsWaiting() ? screen : nullptr;
}
template <class Screen> void HideWaiting()
{
    if (Screen* screen = Waiting<Screen>()) screen->Disable(false);
}
/// What it was opened for is over: whoever needs the screen next opens it anew.
template <class Screen> void ForgetWaiting()
{
    HideWaiting<Screen>();
    if (Screen* screen = Waiting<Screen>()) screen->StopWaiting();
}
