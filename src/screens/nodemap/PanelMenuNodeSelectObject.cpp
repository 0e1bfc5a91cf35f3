#include "screens/nodemap/PanelMenuNodeSelectObject.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"
#include "fight/texts/AbilityTexts.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "roster/CharacterDetails.h"
#include "screens/nodemap/NodeColors.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelectLineObject.h"
#include "screens/nodemap/PanelMenuSquadGiantObject.h"
#include "ui/framework/Guide.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/RemotePicture.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelectObject);

void PanelMenuNodeSelectObject::Describe(Fields& f)
{
    MEMBERS(f, objLine, objButton, objScale, objMarker, objBeam, spriteNode, spriteNodeGlow, labelNode, objCost,
            spriteCost, widgetItem, itemObject, objIsCollected, widgetFight, gridFight, badgeMatch, badgeFight,
            badgeTimer, spriteFightTitle, vfxFinalNode, widgetChoice, widgetGate, spriteChoice, spriteGate,
            badgeAbility, badgeAbilityEnhancement, widgetRequirement, labelRequirement, objRequirement, widgetAbility,
            spriteAbility, labelAbility, winConditionIcon, rtgCardObj, textureCardInfo, objComplete, widgetWar,
            labelNodeOwner, objUsersAtNode, labelUserCount, textureUser, objInfight, labelInFightUser,
            labelFightLockTime, objPlaceMarker, &PanelMenuNodeSelectObject::OnButton_AbilityBadge,
            &PanelMenuNodeSelectObject::OnButton_EnhancementBadge, &PanelMenuNodeSelectObject::OnButton_Users,
            &PanelMenuNodeSelectObject::OnButton_Select);
    SKIPPED(f, m_node, m_face, m_lines, m_links, m_squad, m_giants, m_requirements, m_requirementCount, m_turn, m_index,
            m_width, m_card, m_pos, m_status, m_completePrevious);
}

static constexpr float timeChange = 0.25f;

eNodeType PanelMenuNodeSelectObject::Type() const { return m_node ? m_node->m_nodeType : eNodeType::EMPTY_NODE; }

void PanelMenuNodeSelectObject::InitNode()
{
    itemObject->InitItem(false);
    itemObject->ToggleInput(false);
    DisableNode();
}

void PanelMenuNodeSelectObject::DisableNode()
{
    m_index = -1;
    m_node = nullptr;
    Object().SetActive(false);
}

// --- Opponents and rewards

void PanelMenuNodeSelectObject::EnableNode(int index, EpisodeData& episode, int difficulty,
                                           const PanelMenuNodeSelectObject* previous, Card card)
{
    using enum eNodeType;
    EpisodeDifficulty& map = *episode.GetDifficulty(difficulty);
    EpisodeNode& node = *map.GetNode(index);
    m_index = index;
    m_node = &node;
    m_width = WIDTH_DEFAULT;
    const eNodeType type = node.m_nodeType;
    for (const auto& face : {widgetItem, widgetFight, widgetChoice, widgetGate}) face->Object().SetActive(false);
    m_face = &WidgetOfNode();
    WidgetOfNode().Object().SetActive(type != EMPTY_NODE && type != ONE_AT_A_TIME);
    objIsCollected->SetActive(false);
    widgetWar->SetActive(false);
    objPlaceMarker->SetActive(false);
    if (widgetItem->Object().IsSetActive()) EnableNodeReward(node.m_nodeReward);
    if (widgetFight->Object().IsSetActive()) EnableNodeFight(node.m_nodeFightList.front(), episode.m_arenaType);
    winConditionIcon->SetActive(node.HasFight() && !node.m_exitEligibility.winMoveType2.empty());
    m_card = std::move(card);
    InitRtgCard();
    LoadRequirements();
    ShowFinalStyle(episode, map.IsLastNode(index, episode.m_IsBranchNode));
    PlaceNode(map, previous);
    Object().SetLocalPosition(m_pos);
    // the marker stands lower on maps with branches, since the cards are smaller there
    objMarker->SetLocalY(node.BranchValid() ? 336.0f : 356.0f);
    objBeam->SetLocalScale({1.0f, node.BranchValid() ? 0.7f : 1.0f, 1.0f});
    const int ofNode = node.m_overridenTraversalCost;
    const auto& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(GameManager::Mode());
    const int cost = energy.CostOf(ofNode >= 0 ? ofNode : episode.TraversalCost);
    labelNode->SetText(index == 0 || cost == 0 ? "" : std::to_string(cost));
    spriteCost->SetSpriteName(PanelMenuItemObject::GetEnergyIcon(energy.m_eModeType));
    Object().SetActive(true);
}

/// Returns the widget that shows the node, according to its kind.
Widget& PanelMenuNodeSelectObject::WidgetOfNode() const
{
    switch (Type()) {
    case eNodeType::REWARD_ONLY:
    case eNodeType::REWARD_BOX:
    case eNodeType::INSTANT_REWARD_BOX:
        return *widgetItem;
    case eNodeType::CHOICE_NODE:
        return *widgetChoice;
    case eNodeType::GATE_NODE:
        return *widgetGate;
    default:
        return *widgetFight;
    }
}

/// Places the picture beside the opponents, leaning towards them. A white frame makes it look like a photograph.
void PanelMenuNodeSelectObject::InitRtgCard()
{
    constexpr float beside = 310.0f, forPartner = 103.0f, above = 20.0f, degrees = 4.0f;
    constexpr float edge = 84.0f, besideFace = 26.0f, besideName = -46.0f;
    const bool isRight = m_card.picture && m_card.side == eRoadToGloryCardPivot::RIGHT_OR_DOWN;
    winConditionIcon->SetLocalPosition({isRight ? -edge : edge, m_card.picture ? besideFace : besideName, 0.0f});
    rtgCardObj->Object().SetActive(m_card.picture != nullptr);
    if (!m_card.picture) return;
    const size_t opponents = m_node->m_nodeFightList.front().m_fight->GetAllOpponents().size();
    const float partners = forPartner * static_cast<float>(std::max<size_t>(opponents, 1) - 1);
    const float side = isRight ? 1.0f : -1.0f;
    m_width = std::max(m_width, WIDTH_CARD + 2.0f * partners);
    rtgCardObj->Object().SetLocalPosition({side * (beside + partners), above, 0.0f});
    rtgCardObj->Object().SetLocalRotation(FromEuler({0.0f, 0.0f, -side * degrees}));
    textureCardInfo->SetTexture(m_card.picture);
    RemotePicture::Show(*textureCardInfo, m_node->m_rtgCardTexture);
}

/// Shows the light behind the last node: blue, violet or gold, depending on the stars of the node's first opponent.
void PanelMenuNodeSelectObject::ShowFinalStyle(const EpisodeData& episode, bool isFinal)
{
    constexpr Color styles[] = {{0.35f, 0.6f, 1.0f, 0.8f}, {0.75f, 0.4f, 1.0f, 0.9f}, {1.0f, 0.75f, 0.25f, 1.0f}};
    eFinalNodeVisualStyle style = isFinal ? episode.FinalNodeStyle : eFinalNodeVisualStyle::NONE;
    vfxFinalNode->Object().SetActive(style != eFinalNodeVisualStyle::NONE);
    if (style == eFinalNodeVisualStyle::NONE) return;
    const auto opponents = m_node->HasFight() ? m_node->m_nodeFightList.front().m_fight->GetAllOpponents()
                                              : std::vector<std::shared_ptr<CharacterDetails>>();
    if (!opponents.empty()) {
        const eRarity rarity = opponents.front()->m_characterRarity;
        const bool isHigh = rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6;
        style = rarity == eRarity::STAR_7 ? eFinalNodeVisualStyle::STYLE_3
                : isHigh                  ? eFinalNodeVisualStyle::STYLE_2
                                          : eFinalNodeVisualStyle::STYLE_1;
    }
    vfxFinalNode->SetColor(styles[static_cast<size_t>(style) - 1]);
}

bool PanelMenuNodeSelectObject::IsLessonRunning() { return Guide::current && Guide::current->LeadsOn(); }

/// Shows the first ability that the node gives. If the node has requirements, they take this place.
void PanelMenuNodeSelectObject::LoadAbilities()
{
    const std::vector<DynamicAbilityGroup>& given = m_node->m_dynamicAbility.m_abilityGroupList;
    const AbilityDefinition* ability = nullptr;
    if (!given.empty() && !GetRequirements() && !IsLessonRunning())
        ability = AbilityCollection::Current().GetDefinition(given.front().m_ability);
    widgetAbility->SetActive(ability != nullptr);
    badgeAbility->SetActive(ability && widgetFight->Object().IsSetActive() &&
                            GameVariables::Instance().m_AllianceWarConstants.EnableWarTab);
    if (!ability) return;
    using Look = PanelGamePlayerAbilityObject;
    labelAbility->SetText(Text::ToUpper(GameTexts::GetGameplayAbilityName(ability->m_eAbility)));
    spriteAbility->SetSpriteName(Look::GetAbilitySpriteName(ability->m_eAbilityType));
    spriteAbility->SetColor(Look::GetAbilityFillColor(ability->m_eAbilityType));
}

// --- In a war

void PanelMenuNodeSelectObject::SetWarNode(const War& war)
{
    // height at which the marker lies on the card; above the card, it would lie on the name of the next defender
    constexpr float onCard = 282.0f;
    constexpr float besideCard = 352.0f, besideLamp = 136.0f;
    widgetWar->SetActive(true);
    labelNodeOwner->SetText(war.owner);
    if (!war.owner.empty()) objMarker->SetLocalY(onCard);
    objUsersAtNode->SetActive(war.users > 0);
    objUsersAtNode->SetLocalY(m_status == eStatus::INACTIVE ? besideLamp : besideCard);
    labelUserCount->SetText(Text::Format("x{0}", war.users));
    textureUser->Object().SetActive(war.picture != nullptr);
    textureUser->SetTexture(war.picture);
    objInfight->SetActive(!war.fighter.empty());
    labelInFightUser->SetText(war.fighter);
    labelFightLockTime->Object().SetActive(war.fightEnds > 0);
    if (war.fightEnds > 0) labelFightLockTime->Show(war.fightEnds);
    objPlaceMarker->SetActive(war.isPlacement && war.owner.empty());
    if (war.isPlacement) widgetFight->Object().SetActive(!war.owner.empty());
}

void PanelMenuNodeSelectObject::RefreshFight(int arena)
{
    if (!m_node->HasFight()) return;
    EnableNodeFight(m_node->m_nodeFightList.front(), arena);
    ShowOpponents(m_status);
}

void PanelMenuNodeSelectObject::EnableNodeReward(const Reward& reward)
{
    if (reward.m_ItemList.empty())
        itemObject->DisableItem();
    else
        itemObject->EnableItem(ItemInfo(reward.m_ItemList.front()), false);
}

void PanelMenuNodeSelectObject::EnableNodeFight(NodeFight& fight, int arena)
{
    const auto opponents = fight.m_fight->GetAllOpponents();
    const bool isTitle = FightBase::GetFightTitle(fight.m_fightType) && fight.m_matchType != eMatchType::EVENT_C;
    if (FightBase::GetFightTagAny(fight.m_fightType))
        m_width = std::max(WIDTH_DEFAULT, WIDTH_TAG * static_cast<float>(opponents.size()));
    if (IsGiantNode()) m_width = WIDTH_GIANT;
    constexpr int button = 300, partner = 206; // width of the first opponent's card, and of each further one's
    Widget& area = *objButton->Get<Widget>();
    area.SetWidth(button + partner * std::max(static_cast<int>(opponents.size()) - 1, 0));
    area.ResizeTouchArea();
    badgeMatch->EnableBadge(fight.m_matchType, arena);
    badgeFight->EnableBadge(fight.m_fightType);
    badgeTimer->EnableTimer(fight.m_matchType, fight.m_matchTime);
    spriteFightTitle->Object().SetActive(isTitle);
    if (isTitle)
        spriteFightTitle->SetSpriteName(BeltBonus::GetBeltSprite(opponents.empty() || opponents.front()->m_IsMale));
}

static bool IsBeaten(eStatus status) { return status == eStatus::COMPLETED || status == eStatus::INVALID; }

bool PanelMenuNodeSelectObject::IsGiantNode() const
{
    // all members of the alliance fight down one opponent's health together
    if (Type() == eNodeType::ALLIANCE_COOP_NODE) return true;
    return std::ranges::any_of(m_node->m_nodeFightList.front().m_fight->GetAllOpponents(), [](const auto& opponent) {
        return opponent->m_StatOverride != eOpponentOverride::NONE;
    });
}

void PanelMenuNodeSelectObject::ShowGiant(PanelMenuSquadObject& card, const CharacterDetails& opponent,
                                          eStatus status) const
{
    auto& giant = *card.Get<PanelMenuSquadGiantObject>();
    giant.EnableSquadInfo(opponent);
    giant.UpdateHealth(opponent.m_CurrentHealth, opponent.m_Health, IsBeaten(status));
    giant.EnableBadge(Type(), opponent.m_StatOverride);
    giant.UpdateStatus(Type(), status);
}

bool PanelMenuNodeSelectObject::Hides(const NodeFight& fight)
{
    return fight.m_matchType == eMatchType::EVENT_A || fight.hiddenThumbnail;
}

void PanelMenuNodeSelectObject::ShowOpponents(eStatus status)
{
    const NodeFight& fight = m_node->m_nodeFightList.front();
    const auto opponents = fight.m_fight->GetAllOpponents();
    const bool isHidden = Hides(fight);
    const bool isGiant = IsGiantNode();
    for (const auto& card : isGiant ? m_squad : m_giants) card->Object().SetActive(false);
    auto& cards = isGiant ? m_giants : m_squad;
    while (cards.size() < opponents.size()) {
        cards.push_back(Templates::Make<PanelMenuSquadObject>(std::string("03_UI_Assets/Prefabs/Menu/PanelMenuSquad") +
                                                                  (isGiant ? "GiantObject" : "Object"),
                                                              gridFight->Object()));
        // taps on the card go to the node
        if (auto* area = cards.back()->Object().Get<TouchArea>()) area->SetEnabled(false);
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        PanelMenuSquadObject& card = *cards[i];
        card.Object().SetActive(i < opponents.size());
        if (i >= opponents.size()) continue;
        card.InitSquad(*opponents[i], false);
        if (isGiant)
            ShowGiant(card, *opponents[i], status);
        else if (IsBeaten(status))
            card.EnableSquadInactive(*opponents[i]);
        else if (isHidden)
            card.EnableSquadHidden(*opponents[i], fight.hiddenThumbnail);
        else
            card.EnableSquadInfo(*opponents[i]);
    }
    gridFight->Reposition();
}

// --- The ways to it

PanelMenuNodeSelectLineObject& PanelMenuNodeSelectObject::GetLineObject(size_t line)
{
    while (m_lines.size() <= line)
        m_lines.push_back(Templates::Make<PanelMenuNodeSelectLineObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuNodeSelectLineObject", *objLine));
    return *m_lines[line];
}

void PanelMenuNodeSelectObject::PlaceNode(EpisodeDifficulty& map, const PanelMenuNodeSelectObject* previous)
{
    for (const auto& line : m_lines) line->DisableLine();
    if (m_node->BranchValid()) {
        m_pos = Vec3(m_node->m_positions, 0.0f);
        for (size_t i = 0; i < m_node->m_parentID.size(); ++i)
            if (const EpisodeNode* parent = map.GetNode(m_node->m_parentID[i]))
                GetLineObject(i).EnableLine(m_pos, Vec3(parent->m_positions, 0.0f));
        return;
    }
    // additional distance between two nodes, if the pictures of both fights stand between them
    constexpr float secondCard = 300.0f;
    const bool areTwo = previous && previous->m_card.picture && m_card.picture &&
                        previous->m_card.side == eRoadToGloryCardPivot::RIGHT_OR_DOWN &&
                        m_card.side != previous->m_card.side;
    const float way = previous ? std::max(previous->NodeWidth(), m_width) + (areTwo ? secondCard : 0.0f) : 0.0f;
    m_pos = previous ? previous->Pos() + Vec3(way, 0.0f, 0.0f) : Vec3(0.0f);
    if (previous) GetLineObject(0).EnableLine(m_pos, previous->Pos());
}

void PanelMenuNodeSelectObject::UpdateLines(const std::vector<eStatus>& parents)
{
    for (size_t i = 0; i < parents.size(); ++i) GetLineObject(i).ToggleLine(parents[i], m_status);
}

void PanelMenuNodeSelectObject::SetLinesCompletePrevious(const std::vector<int>& completed)
{
    const auto isOnWay = [&](int node) { return std::ranges::find(completed, node) != completed.end(); };
    m_completePrevious = isOnWay(m_index);
    for (size_t i = 0; i < m_lines.size(); ++i)
        m_lines[i]->SetLineCompletePrevious(m_completePrevious && i < m_node->m_parentID.size() &&
                                            isOnWay(m_node->m_parentID[i]));
    HighlightNode(m_status);
}

void PanelMenuNodeSelectObject::UpdateInfluenceLinkLines(const std::vector<Vec3>& influenced)
{
    while (m_links.size() < influenced.size())
        m_links.push_back(Templates::Make<PanelMenuNodeSelectLineObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuNodeSelectLineObject", *objLine));
    for (size_t i = 0; i < m_links.size(); ++i)
        if (i < influenced.size())
            m_links[i]->EnableLinkLine(m_pos, influenced[i]);
        else
            m_links[i]->DisableLine();
}

void PanelMenuNodeSelectObject::TransitionNode(float seconds, int line)
{
    if (static_cast<size_t>(line) < m_lines.size()) m_lines[static_cast<size_t>(line)]->Fill(seconds);
}

// --- The player's progress

void PanelMenuNodeSelectObject::UpdateNode(eStatus status, bool progress)
{
    const float seconds = progress ? timeChange : 0.0f;
    const bool isNext = status == eStatus::UNLOCKED || status == eStatus::ACTIVE;
    const bool mayGrow = !m_node->BranchValid(); // on maps with branches, a larger node would cover the one above
    ResetRequirements();
    UpdateNodeType(status);
    HighlightNode(status);
    TweenScale::Begin(*objScale, seconds, Vec3(isNext && mayGrow ? 1.2f : 1.0f), {.ease = Ease::BackOut});
    FadeFaces(status == eStatus::INACTIVE ? 0.0f : 1.0f, seconds);
    if (status >= eStatus::COMPLETED) {
        m_requirementCount = 0;
        for (const auto& sign : {widgetRequirement, widgetAbility, badgeAbility, badgeAbilityEnhancement})
            sign->SetActive(false);
    }
    SetButtonColliderEnabled(status != eStatus::INACTIVE && status != eStatus::INVALID);
    m_status = status;
}

void PanelMenuNodeSelectObject::UpdateNodeType(eStatus status)
{
    const bool isDim = IsBeaten(status);
    const float light = isDim ? 0.5f : 1.0f;
    const Color shade{light, light, light, 1.0f};
    if (widgetItem->Object().IsSetActive()) itemObject->SetInactive(isDim || objIsCollected->IsSetActive());
    if (widgetFight->Object().IsSetActive()) ShowOpponents(status);
    spriteChoice->SetColor(shade);
    spriteGate->SetColor(shade);
    spriteGate->SetSpriteName(status == eStatus::COMPLETED ? "IconLockOpen" : "IconLock");
    spriteFightTitle->SetColor(shade);
    textureCardInfo->SetColor(shade);
    objComplete->SetActive(status == eStatus::COMPLETED);
    badgeMatch->SetInactive(isDim);
    badgeFight->SetInactive(isDim);
    badgeTimer->SetInactive(isDim);
}

void PanelMenuNodeSelectObject::HighlightNode(eStatus status)
{
    const bool isNext = status == eStatus::UNLOCKED || status == eStatus::ACTIVE;
    const bool isDone = status >= eStatus::ACTIVE && status != eStatus::INVALID;
    const bool hasBelt = widgetFight->Object().IsSetActive() && spriteFightTitle->Object().IsSetActive();
    objMarker->SetActive(isNext && !hasBelt); // a belt hangs in the marker's place, and marks the next node as well
    objBeam->SetActive(isNext);
    spriteNode->SetSpriteName(isDone && !isNext ? "NodeActive" : "NodeInactive");
    spriteNode->SetColor(isDone ? Color() : NodeColors::Open(status, m_completePrevious));
    spriteNodeGlow->SetEnabled(isNext);
    objCost->SetActive(!isDone && status != eStatus::INVALID && !labelNode->Text().empty());
}

void PanelMenuNodeSelectObject::FadeFaces(float alpha, float seconds)
{
    for (const auto& face : {widgetItem, widgetFight, widgetChoice, widgetGate})
        TweenAlpha::Begin(face->Object(), seconds, alpha);
}

void PanelMenuNodeSelectObject::SetButtonColliderEnabled(bool enabled)
{
    objButton->Object().Get<TouchArea>()->SetEnabled(enabled);
}

void PanelMenuNodeSelectObject::SetInstantRewardBoxCollectedState()
{
    objIsCollected->SetActive(true);
    itemObject->SetInactive(true);
}

void PanelMenuNodeSelectObject::OnButton_Select() { PanelMenuNodeSelect::OnSelectNodeEvent(m_index); }

void PanelMenuNodeSelectObject::OnButton_AbilityBadge() { PanelMenuNodeSelect::OnSelectNodeAbilityBadgeEvent(m_index); }
void PanelMenuNodeSelectObject::OnButton_Users() { PanelMenuNodeSelect::OnDisplayPlayerListEvent(m_index); }

void PanelMenuNodeSelectObject::OnButton_EnhancementBadge()
{
    PanelMenuNodeSelect::OnSelectNodeEnhancementBadgeEvent(m_index);
}
