// Starts logging before the first scene loads, with the settings that ship with the game if there are any.
#pragma once

namespace QVPluginLoggingBootstrap {

/// Has Init run at its time.
void Register();
void Init();

}
