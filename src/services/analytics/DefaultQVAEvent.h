// What every run reports of itself before anything has happened.
#pragma once

namespace DefaultQVAEvent {

/// Once for each installation.
void SendFirstLaunch();
/// Once for each run.
void SendGameLaunch();
/// Whenever the installation has got another random id than before, as with a copied data folder.
void SendDeviceIdChanged();

}
