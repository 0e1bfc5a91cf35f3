// Reads picture files in the background, several at a time, while the game creates the objects that show them.
#pragma once

namespace TextureUploads {

/// Waits for the remaining pictures, and uploads them. Called by the renderer before each frame.
void Finish();

}
