// A node of a map: its opponents or rewards, and the player's progress. The map keeps one object for each node, and
// fills it again for every episode.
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
    static constexpr float WIDTH_DEFAULT = 512.0f; // width of an ordinary node, in the layout's units
    static constexpr float WIDTH_TAG = 256.0f;     // additional room for each further opponent
    static constexpr float WIDTH_GIANT = 576.0f;
    static constexpr float WIDTH_CARD = 768.0f;

    Ref<SceneObject> objLine;
    Ref<Button> objButton;
    Ref<SceneObject> objScale;  // everything that stands on the node
    Ref<SceneObject> objMarker; // points at the next node
    Ref<SceneObject> objBeam;   // shines on the next node
    Ref<Sprite> spriteNode, spriteNodeGlow;
    Ref<Label> labelNode; // the energy for the way to the node
    Ref<SceneObject> objCost;
    Ref<Sprite> spriteCost;
    Ref<Widget> widgetItem;
    Ref<PanelMenuItemObject> itemObject;
    Ref<SceneObject> objIsCollected;
    Ref<Widget> widgetFight;
    Ref<Grid> gridFight;
    Ref<PanelMenuNodeSelectBadgeObject> badgeMatch, badgeFight, badgeTimer;
    Ref<Sprite> spriteFightTitle;
    Ref<Sprite> vfxFinalNode;      // light behind the last node, in the style of the episode
    Ref<SceneObject> badgeAbility; // in alliance wars, an ability that the node gives to the opponents
    // shown if the node gives an ability, or changes the fighters' numbers; a tap explains it
    Ref<SceneObject> badgeAbilityEnhancement;
    Ref<SceneObject> widgetRequirement; // names the requirements
    Ref<Label> labelRequirement;
    // shows the requirements as pictures, which take turns with the opponents or rewards at the node
    Ref<SceneObject> objRequirement;
    // shows an ability that the node gives, but only if the node has no requirements, which would stand in the same
    // place
    Ref<SceneObject> widgetAbility;
    Ref<Sprite> spriteAbility;
    Ref<Label> labelAbility;
    Ref<SceneObject> winConditionIcon; // shown if the fight must end with a certain move
    Ref<Widget> rtgCardObj;
    Ref<Picture> textureCardInfo;
    Ref<SceneObject> objComplete;
    Ref<Widget> widgetChoice, widgetGate;
    Ref<Sprite> spriteChoice, spriteGate;
    Ref<SceneObject> widgetWar; // shows who is at the node, in a war
    Ref<Label> labelNodeOwner;
    Ref<SceneObject> objUsersAtNode;
    Ref<Label> labelUserCount;
    Ref<Picture> textureUser; // the first player at the node
    Ref<SceneObject> objInfight;
    Ref<Label> labelInFightUser;
    Ref<CountdownLabel> labelFightLockTime;
    Ref<SceneObject> objPlaceMarker; // shown if nobody defends the place yet

    /// Whether the map hides the fight's opponents.
    static bool Hides(const NodeFight& fight);
    void Describe(Fields& f) override;

    /// Prepares the object. Called once, when it is created.
    void InitNode();
    void DisableNode();
    /// A picture beside a fight. Only maps of a road to glory have them: an event for a single wrestler.
    struct Card
    {
        std::shared_ptr<Texture> picture; // the picture; null if there is none
        eRoadToGloryCardPivot side{};
    };
    /// Shows a node. Its place comes from its data, or follows from the previous node.
    void EnableNode(int index, EpisodeData& episode, int difficulty, const PanelMenuNodeSelectObject* previous,
                    Card card);
    /// Changes the status, with an animation if `progress` is set.
    void UpdateNode(eStatus status, bool progress);
    struct War
    {
        std::string owner;                // the player who defends the node; empty if nobody does
        size_t users = 0;                 // how many players have come to the node
        std::string fighter = {};         // the player who fights there now
        int64_t fightEnds = 0;            // when this fight ends, in seconds since 1970; 0 if that isn't known
        bool isPlacement = false;         // whether this is a place for a defender
        std::shared_ptr<Texture> picture; // picture of the first player who came there
    };
    void SetWarNode(const War& war);
    /// Updates the fight after its opponents have changed.
    void RefreshFight(int arena);
    /// Whether the node has become another kind since it was enabled, such as a gift in place of a fight.
    bool HasOtherFace() const { return m_face != &WidgetOfNode(); }
    /// Updates the lines to the previous nodes, once their status is known.
    void UpdateLines(const std::vector<eStatus>& parents);
    /// Marks the lines of ways that the player has finished before. `completed` lists the nodes of these ways.
    void SetLinesCompletePrevious(const std::vector<int>& completed);
    /// Moves the player to the node, along the line with the index `line`.
    void TransitionNode(float seconds, int line);
    void SetInstantRewardBoxCollectedState();
    void OnButton_Select();
    void OnButton_AbilityBadge();
    void OnButton_EnhancementBadge();
    void OnButton_Users();
    /// Draws arrows to the places of the nodes whose fights also get this node's abilities.
    void UpdateInfluenceLinkLines(const std::vector<Vec3>& influenced);

    // --- Requirements, shown until the player has been at the node

    bool GetRequirements() const { return m_requirementCount > 0; }
    /// Shows whether the player's team meets the requirements.
    void ValidateRequirements(bool valid);
    /// Shows the next picture of a requirement or, after the last one, the node's opponents or rewards again.
    void ToggleRequirements();
    void ResetRequirements();

    int Index() const { return m_index; } // The node's index on the map; -1: the object isn't in use.
    EpisodeNode* Data() const { return m_node; }
    eNodeType Type() const;
    eStatus Status() const { return m_status; }
    Vec3 Pos() const { return m_pos; }
    float NodeWidth() const { return m_width; }

private:
    void EnableNodeFight(NodeFight& fight, int arena);
    void InitRtgCard();
    void EnableNodeReward(const Reward& reward);
    /// Whether a lesson is running. It hides signs that the player can't press yet.
    static bool IsLessonRunning();
    void LoadRequirements();
    void LoadAbilities();
    void ShowFinalStyle(const EpisodeData& episode, bool isFinal);
    Widget& WidgetOfNode() const;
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
    std::vector<Ref<PanelMenuNodeSelectLineObject>> m_lines; // one line for each node that leads here
    // one arrow for each node whose fights also get this node's abilities
    std::vector<Ref<PanelMenuNodeSelectLineObject>> m_links;
    // cards of ordinary and of stronger opponents, kept for later episodes
    std::vector<Ref<PanelMenuSquadObject>> m_squad, m_giants;
    // pictures of requirements, kept for later episodes
    std::vector<Ref<PanelMenuNodeSelectObjectRequirement>> m_requirements;
    size_t m_requirementCount = 0;
    size_t m_turn = 0; // which requirement's picture is visible, counted from 1; 0: the node's opponents or rewards
    int m_index = -1;
    float m_width = WIDTH_DEFAULT;
    Card m_card;
    Vec3 m_pos{0.0f};
    eStatus m_status = eStatus::LOCKED;
    bool m_completePrevious = false;
};
