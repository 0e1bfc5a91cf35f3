// The reports that the game sends at each start.
#pragma once

namespace DefaultQVAEvent {

/// Reports the first start after the installation.
void SendFirstLaunch();
/// Reports each start of the game.
void SendGameLaunch();
/// Reports that the installation's random id has changed, for example because the data folder was copied.
void SendDeviceIdChanged();

}
