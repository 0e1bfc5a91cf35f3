// Starts logging before the first scene is loaded, with the settings that are shipped with the game if there are any.
#pragma once

namespace QVPluginLoggingBootstrap {

/// Registers Init to be called before the first scene is loaded.
void Register();
void Init();

}
