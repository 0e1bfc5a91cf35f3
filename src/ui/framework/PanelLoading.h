// Covers the screen while one scene replaces another, and shows a tip.
#pragma once

#include "ui/framework/LoadingTipScript.h"
#include "ui/framework/PanelBase.h"

#include <array>

class Label;
class Picture;
class Sprite;
class Texture;

class PanelLoading : public PanelBase
{
public:
    static constexpr const char* PATH_TEXTURE = "03_UI_Assets/Textures/Menu/Loading/{0}";

    /// The progress of the game's start, from 0 to 1, which the first loading screen shows.
    static inline float Progress = 0.0f;
    /// The pictures of both fighters on the way into a fight. Null if a fighter isn't known or has no picture.
    static inline auto& Fighters = *new std::array<std::shared_ptr<Texture>, 2>;

    Ref<Label> labelLoading;
    Ref<Label> labelTip;
    Ref<SceneObject> textureGame; // the loading screen's background before a fight
    Ref<Picture> pictureFighter, pictureOpponent;
    Ref<SceneObject> textureMenu; // the loading screen's background in all other cases
    Ref<Sprite> spriteProgress;   // the progress bar, hidden once the game has started
    // the picture of the menus' theme; if the theme has none, another picture after each fight
    Ref<Picture> pictureMenu;

    /// Sets the picture of the menus' theme; empty if it has none.
    void SetThemeTexture(const std::string& name);
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void UpdateCenterLoadingText();
    void ShowTip();
    void ShowPictureAfterFight();
    void AskForRemotePicture();
    bool ShowPicture(std::shared_ptr<Texture> texture);

    // name of the picture that the game's present theme has chosen; empty if it has chosen none
    std::string textureMenuLoaded;
    std::string textureMenuURL; // address of the picture that the server wants to show
    int m_fightsBefore = 0;
};
