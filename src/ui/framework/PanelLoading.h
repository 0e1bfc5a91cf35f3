// Covers the screen while a scene is left and another one comes, with a tip to read.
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

    /// How far the start of the game is; the first loading screen shows it.
    static inline float Progress = 0.0f;
    /// Who meets in the fight that loads, one on each side. Null: nobody is known yet, or has a picture.
    static inline auto& Fighters = *new std::array<std::shared_ptr<Texture>, 2>;

    Ref<Label> labelLoading;
    Ref<Label> labelTip;
    Ref<SceneObject> textureGame; // behind them on the way into a fight
    Ref<Picture> pictureFighter, pictureOpponent;
    Ref<SceneObject> textureMenu; // and on any other way
    Ref<Sprite> spriteProgress;   // in a bar that goes once the game has started
    Ref<Picture> pictureMenu;     // the theme's; where it has none, another one after each fight

    /// Empty: the theme has none.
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

    std::string textureMenuLoaded; // the theme's
    std::string textureMenuURL;    // what the server wants to be shown
    int m_fightsBefore = 0;
};
