// The events that every run sends at its start.
#pragma once

namespace DefaultQVAEvent {

/// Sent once for each installation.
void SendFirstLaunch();
/// Sent once for each run.
void SendGameLaunch();
/// Sent if the installation's random id has changed, for example because the data folder was copied.
void SendDeviceIdChanged();

}
