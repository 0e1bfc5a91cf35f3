// The beginning of a row about another player: picture, name, title and passes.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Picture;
class PlayerProfileData;
class SceneObject;
class Sprite;
class Title;
struct QV_User;

enum class eSubscriptionVipPassType : int;

class UserLine : public Component
{
public:
    Ref<Sprite> spriteFrame;
    Ref<Picture> texturePicture;
    Ref<Label> labelName, labelTitle;
    Ref<SceneObject> objSeasonPass;
    Ref<Sprite> objVipPass, spriteTitle;

    void Describe(Fields& f) override;
    /// Shows a player according to the servers' data.
    void Show(const QV_User& user, const PlayerProfileData& profile);
    void OnButton_SeasonPass();
    void OnButton_VipPass();

    // --- For screens that show players in another way

    /// Shows a player's title; null hides the sign and the name.
    static void ShowTitle(Sprite& sign, Label& name, const Title* title);
    static void ShowVipPass(Sprite& badge, eSubscriptionVipPassType pass);
    /// Makes a tap on the badge explain the pass for which the badge stands.
    static void ExplainSeasonPass(SceneObject& badge);
    static void ExplainVipPass(SceneObject& badge);

private:
    void ShowPicture(const PlayerProfileData& profile);
};
