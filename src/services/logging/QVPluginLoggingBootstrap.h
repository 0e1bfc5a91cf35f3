// Starts logging before the first scene is loaded, with the settings that are shipped with the game if there are any.
#pragma once

namespace QVPluginLoggingBootstrap {

/// Has Init run at its time.
void Register();
void Init();

}
