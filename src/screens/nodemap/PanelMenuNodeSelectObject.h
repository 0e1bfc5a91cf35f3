// One node of a map: who or what waits there, and how far the player is with it. The map keeps one for each of its
// nodes and fills it anew for every episode.
#pragma once

#include "engine/scene/SceneObject.h"
#include "fight/episodes/EpisodeKinds.h"
#include "fight/episodes/eNodeType.h"
#include "modes/story/eStatus.h"

#include <vector>

class Button;
class CharacterDetails;
class CountdownLabel;
class EpisodeData;
class EpisodeDifficulty;
class EpisodeNode;
class Grid;
class Label;
class PanelMenuItemObject;
class PanelMenuNodeSelectBadgeObject;
class PanelMenuNodeSelectLineObject;
class PanelMenuNodeSelectObjectRequirement;
class PanelMenuSquadObject;
class Picture;
class Reward;
class Sprite;
class Texture;
class Widget;
struct NodeFight;

class PanelMenuNodeSelectObject : public Component
{
public:
    static constexpr float WIDTH_DEFAULT = 512.0f; // room that a node takes on a map in a line
    static constexpr float WIDTH_TAG = 256.0f;     // for each of several opponents
    static constexpr float WIDTH_GIANT = 576.0f;
    static constexpr float WIDTH_CARD = 768.0f;

    Ref<SceneObject> objLine;
    Ref<Button> objButton;
    Ref<SceneObject> objScale;  // what stands on the node
    Ref<SceneObject> objMarker; // points at the node that is next
    Ref<SceneObject> objBeam;   // and shines on it
    Ref<Sprite> spriteNode, spriteNodeGlow;
    Ref<Label> labelNode; // what the way there costs
    Ref<SceneObject> objCost;
    Ref<Sprite> spriteCost;
    Ref<Widget> widgetItem;
    Ref<PanelMenuItemObject> itemObject;
    Ref<SceneObject> objIsCollected;
    Ref<Widget> widgetFight;
    Ref<Grid> gridFight;
    Ref<PanelMenuNodeSelectBadgeObject> badgeMatch, badgeFight, badgeTimer;
    Ref<Sprite> spriteFightTitle;
    Ref<Sprite> vfxFinalNode;                 // shines behind the last one, in the style of its episode
    Ref<SceneObject> badgeAbility;            // in alliance wars, what it gives the opponents
    Ref<SceneObject> badgeAbilityEnhancement; // the fight gives somebody something; a tap tells what
    Ref<SceneObject> widgetRequirement;       // who may come
    Ref<Label> labelRequirement;
    Ref<SceneObject> objRequirement; // the same in pictures, which take turns with the node's face
    Ref<SceneObject> widgetAbility;  // in its place where nothing is asked: an ability that the node gives
    Ref<Sprite> spriteAbility;
    Ref<Label> labelAbility;
    Ref<SceneObject> winConditionIcon; // it must end with a certain move
    Ref<Widget> rtgCardObj;
    Ref<Picture> textureCardInfo;
    Ref<SceneObject> objComplete;
    Ref<Widget> widgetChoice, widgetGate;
    Ref<Sprite> spriteChoice, spriteGate;
    Ref<SceneObject> widgetWar; // in a war, who is there
    Ref<Label> labelNodeOwner;
    Ref<SceneObject> objUsersAtNode;
    Ref<Label> labelUserCount;
    Ref<Picture> textureUser; // the first of them
    Ref<SceneObject> objInfight;
    Ref<Label> labelInFightUser;
    Ref<CountdownLabel> labelFightLockTime;
    Ref<SceneObject> objPlaceMarker; // nobody defends it yet

    void Describe(Fields& f) override;

    /// Once.
    void InitNode();
    void DisableNode();
    /// On the road to glory: a picture beside the fight.
    struct Card
    {
        std::shared_ptr<Texture> picture; // null: there is none
        eRoadToGloryCardPivot side{};
    };
    /// Where it stands is told by its data, or by the node before it.
    void EnableNode(int index, EpisodeData& episode, int difficulty, const PanelMenuNodeSelectObject* previous,
                    Card card);
    /// At once, or so that the player sees the change.
    void UpdateNode(eStatus status, bool progress);
    struct War
    {
        std::string owner;                // of the defender; empty where nobody defends it
        size_t users = 0;                 // who have come there
        std::string fighter = {};         // who fights there now
        int64_t fightEnds = 0;            // in seconds since 1970; 0 where that isn't told
        bool isPlacement = false;         // defenders are put up there
        std::shared_ptr<Texture> picture; // of the first who came
    };
    void SetWarNode(const War& war);
    /// Somebody else waits there by now.
    void RefreshFight(int arena);
    /// Its kind has changed since it was enabled: a gift lies where a fight was, say.
    bool HasOtherFace() const { return m_face != &Face(); }
    /// The lines to those before it, once their status is known.
    void UpdateLines(const std::vector<eStatus>& parents);
    /// The nodes of ways that have been taken to their end.
    void SetLinesCompletePrevious(const std::vector<int>& completed);
    /// The player comes along that line.
    void TransitionNode(float seconds, int line);
    void SetInstantRewardBoxCollectedState();
    void OnButton_Select();
    void OnButton_AbilityBadge();
    void OnButton_EnhancementBadge();
    void OnButton_Users();
    /// Arrows to the nodes that change with this one.
    void UpdateInfluenceLinkLines(const std::vector<Vec3>& influenced);

    // --- What it asks for, until the player has been there

    bool GetRequirements() const { return m_requirementCount > 0; }
    /// Whether the player's team may come.
    void ValidateRequirements(bool valid);
    /// The next picture, or its face again.
    void ToggleRequirements();
    void ResetRequirements();

    int Index() const { return m_index; } // -1: not in use
    EpisodeNode* Data() const { return m_node; }
    eNodeType Type() const;
    eStatus Status() const { return m_status; }
    Vec3 Pos() const { return m_pos; }
    float NodeWidth() const { return m_width; }

private:
    void EnableNodeFight(NodeFight& fight, int arena);
    void InitRtgCard();
    void EnableNodeReward(const Reward& reward);
    /// Somebody is still shown the way: signs that he can't press yet would only make him wonder.
    static bool IsLed();
    void LoadRequirements();
    void LoadAbilities();
    void ShowFinalStyle(const EpisodeData& episode, bool isFinal);
    Widget& Face() const;
    SceneObject& Shown(size_t turn) const;
    void ShowOpponents(eStatus status);
    void ShowGiant(PanelMenuSquadObject& card, const CharacterDetails& opponent, eStatus status) const;
    bool IsGiantNode() const;
    void PlaceNode(EpisodeDifficulty& map, const PanelMenuNodeSelectObject* previous);
    PanelMenuNodeSelectLineObject& GetLineObject(size_t line);
    void UpdateNodeType(eStatus status);
    void HighlightNode(eStatus status);
    void FadeFaces(float alpha, float seconds);
    void SetButtonColliderEnabled(bool enabled);

    EpisodeNode* m_node = nullptr;
    const Widget* m_face = nullptr;
    std::vector<Ref<PanelMenuNodeSelectLineObject>> m_lines;               // one for each node that leads here
    std::vector<Ref<PanelMenuNodeSelectLineObject>> m_links;               // to those that change with this one
    std::vector<Ref<PanelMenuSquadObject>> m_squad, m_giants;              // of both kinds, as many as were ever needed
    std::vector<Ref<PanelMenuNodeSelectObjectRequirement>> m_requirements; // so too
    size_t m_requirementCount = 0;
    size_t m_turn = 0; // 0: its face
    int m_index = -1;
    float m_width = WIDTH_DEFAULT;
    Card m_card;
    Vec3 m_pos{0.0f};
    eStatus m_status = eStatus::LOCKED;
    bool m_completePrevious = false;
};
