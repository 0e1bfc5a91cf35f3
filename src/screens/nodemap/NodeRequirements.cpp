// What a node asks of the player's team. A strip names these requirements, and pictures of them take turns with the
// opponents or rewards at the node.
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/nodemap/PanelMenuNodeSelectObjectRequirement.h"

void PanelMenuNodeSelectObject::LoadRequirements()
{
    const EntryEligibilty& entry = m_node->m_entryEligibility;
    // unfolds the pictures for all kinds of nodes, since the previous episode may have left some of them folded
    for (const auto& face : {widgetItem, widgetChoice, widgetGate, widgetFight})
        TweenScale::Begin(face->Object(), 0.0f, Vec3(1.0f));
    m_requirementCount = PanelMenuNodeSelectObjectRequirement::CountOf(entry);
    m_turn = 0;
    while (m_requirements.size() < m_requirementCount)
        m_requirements.push_back(Templates::Make<PanelMenuNodeSelectObjectRequirement>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuNodeSelectObjectRequirement", *objRequirement));
    for (size_t i = 0; i < m_requirements.size(); ++i) {
        if (i < m_requirementCount) m_requirements[i]->EnableRequirement(entry, i);
        m_requirements[i]->Object().SetActive(false);
    }
    widgetRequirement->SetActive(GetRequirements());
    if (GetRequirements())
        labelRequirement->SetText(m_node->GetEligibilityInfo(m_node->m_nodeType == eNodeType::GATE_NODE));
    const bool gives = !m_node->CertainEnhancements().empty() || !m_node->m_EnhancementChoices.empty() ||
                       !m_node->m_dynamicAbility.m_abilityGroupList.empty();
    badgeAbilityEnhancement->SetActive(gives && !IsLessonRunning() && widgetFight->Object().IsSetActive());
    LoadAbilities();
}

void PanelMenuNodeSelectObject::ValidateRequirements(bool valid)
{
    constexpr Color met{253 / 255.0f, 183 / 255.0f, 0.0f, 1.0f}, missing{1.0f, 0.3f, 0.3f, 1.0f};
    labelRequirement->SetColor(valid ? met : missing);
}

SceneObject& PanelMenuNodeSelectObject::Shown(size_t turn) const
{
    return turn == 0 ? WidgetOfNode().Object() : m_requirements[turn - 1]->Object();
}

/// Folds up the visible picture, and unfolds the next one.
void PanelMenuNodeSelectObject::ToggleRequirements()
{
    constexpr float half = 0.375f;
    const Vec3 folded(0.0f, 1.0f, 1.0f);
    SceneObject& before = Shown(m_turn);
    m_turn = (m_turn + 1) % (m_requirementCount + 1);
    SceneObject& next = Shown(m_turn);
    const auto unfold = [&before, &next, folded] {
        before.SetActive(false);
        next.SetActive(true);
        next.SetLocalScale(folded);
        TweenScale::Begin(next, half, Vec3(1.0f), {.isScaled = true});
    };
    TweenScale::Begin(before, half, folded, {.isScaled = true, .then = unfold});
}

void PanelMenuNodeSelectObject::ResetRequirements()
{
    if (!GetRequirements()) return;
    m_turn = 0;
    for (size_t turn = 0; turn <= m_requirementCount; ++turn) {
        TweenScale::Begin(Shown(turn), 0.0f, Vec3(1.0f));
        Shown(turn).SetActive(turn == 0);
    }
}
