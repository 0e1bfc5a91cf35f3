// Pictures of files are read in the background, side by side, while the game goes on making what shows them.
#pragma once

namespace TextureUploads {

/// Waits for what is left of them, and hands them to the graphics side: for the renderer, before each frame.
void Finish();

}
