// A packaged picture over the whole screen, for the time before the game's own screens stand.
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
    /// By the name of a file that ships with the game. It shows once it is displayed.
    static void InitializeImage(const std::string& imgName, onImageInitializationComplete callback);
    static bool IsImageAlreadyInitialized();
    static void DisplayImage();
    /// What was initialised, else that one.
    static void ShowImage(const std::string& imgName);
    static void HideAndDestroyImage();

    void Describe(Fields& f) override;
    void OnLateFrame() override;

private:
    static bool Read(const std::string& imgName);
    static inline Ref<EngineBGImageManager> instance;

    Ref<Picture> picture;
};
