// Shows a living wrestler in a picture of a page, from the knees up. The wrestler stands alone, far from all other
// scenery, in light that suits a portrait. Sits on the picture.
#pragma once

#include "fight/presentation/LiveStage.h"

#include <memory>
#include <string>
#include <vector>

class CharacterDetails;

class LiveFigure : public Component
{
public:
    enum class Mood
    {
        Wins, // celebrates in this wrestler's own way
        Loses,
        Dares, // stands in guard, turned to an opponent on the right
        Waits
    };
    bool isWhole = false; // shows the wrestler from head to foot, not only from the knees up
    // where the wrestler stands in a picture that begins at the knees: 0 is its left side, 1 its right side
    float standsAt = 0.5f;

    void Show(const CharacterDetails& wrestler, Mood mood);
    /// From now on, living wrestlers stand beside popups and pages that have a LivingGuest.
    static void VisitPages();

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;

private:
    void Face(const CharacterDetails& wrestler);
    bool IsOnRight() const;
    void ChangeOutfitIfSame(const std::vector<LiveFigure*>& sides);
    void PlaceCamera(float headHeight, float above, float hidden);
    Vec2 Sides() const;
    float Aspect() const;
    float Middle() const;
    /// The camera's place for a picture of the whole wrestler.
    Vec3 WholeView();

    LiveStage m_stage;
    std::shared_ptr<CharacterDetails> m_duelist; // who faces an opponent on the same page, as dressed at home
    std::string m_worn;                          // the name of the model that is shown
    Ref<SceneObject> m_hips, m_head;
    float m_reach = 0.0f; // the height that the picture shows, in metres
};
