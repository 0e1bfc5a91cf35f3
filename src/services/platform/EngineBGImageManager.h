// A packaged picture that covers the screen until the game's own screens are ready.
// At rest: a start that takes long; the game's own title stands at once.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class Picture;

class EngineBGImageManager : public Component
{
public:
    using onImageInitializationComplete = std::function<void(bool isRead)>;
    /// Loads the picture with this name, which is that of a file that is shipped with the game. It isn't shown yet.
    static void InitializeImage(const std::string& imgName, onImageInitializationComplete callback);
    static bool IsImageAlreadyInitialized();
    static void DisplayImage();
    /// Shows the picture that was loaded, or else the one with that name.
    static void ShowImage(const std::string& imgName);
    static void HideAndDestroyImage();

    void Describe(Fields& f) override;
    void OnLateFrame() override;

private:
    static bool Read(const std::string& imgName);
    static inline Ref<EngineBGImageManager> instance;

    Ref<Picture> picture;
};
