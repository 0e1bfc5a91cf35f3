#include "screens/nodemap/PanelMenuNodeSelectLineObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/nodemap/NodeColors.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuNodeSelectLineObject);

void PanelMenuNodeSelectLineObject::Describe(Fields& f)
{
    MEMBERS(f, spriteLine, spriteLineComplete, spriteLineLink, textureArrowLink);
    SKIPPED(f, m_width, m_widthComplete, m_status, m_completePrevious);
}

void PanelMenuNodeSelectLineObject::EnableLine(Vec3 start, Vec3 target)
{
    // distance from the middle of a node to the end of the line, and to the end of the part that the player has taken
    constexpr float gap = 56.0f, gapComplete = 46.0f;
    const Vec3 way = start - target;
    const float width = glm::length(way);
    m_width = ToInt(width - 2.0f * gap);
    m_widthComplete = ToInt(width - 2.0f * gapComplete);
    spriteLine->SetWidth(m_width);
    spriteLine->Object().SetLocalX(-gap);
    spriteLineComplete->SetWidth(m_widthComplete);
    spriteLineComplete->Object().SetLocalX(gapComplete - width); // the sprite grows from the far end
    Object().SetLocalRotation(FromEuler({0.0f, 0.0f, glm::degrees(std::atan2(way.y, way.x))}));
    for (const auto& part : {spriteLineLink, textureArrowLink}) part->SetEnabled(false);
    Object().SetActive(true);
}

void PanelMenuNodeSelectLineObject::EnableLinkLine(Vec3 start, Vec3 target)
{
    EnableLine(start, target);
    for (const auto& part : {spriteLine, spriteLineComplete}) part->SetEnabled(false);
    for (const auto& part : {spriteLineLink, textureArrowLink}) part->SetEnabled(true);
    spriteLineLink->SetWidth(m_width);
    spriteLineLink->Object().SetLocalX(spriteLine->Object().LocalPosition().x);
    textureArrowLink->Object().SetLocalX(spriteLine->Object().LocalPosition().x - static_cast<float>(m_width));
}

void PanelMenuNodeSelectLineObject::ToggleLine(eStatus parent, eStatus status)
{
    const bool isClosed = parent == eStatus::INVALID || status == eStatus::INVALID;
    const bool isTaken = parent != eStatus::LOCKED && status >= eStatus::ACTIVE;
    SetStatus(isClosed ? eStatus::INVALID : isTaken ? status : eStatus::LOCKED);
}

void PanelMenuNodeSelectLineObject::SetStatus(eStatus status)
{
    m_status = status;
    const bool isTaken = status >= eStatus::ACTIVE && status != eStatus::INVALID;
    spriteLine->SetEnabled(!isTaken);
    spriteLineComplete->SetEnabled(isTaken);
    spriteLine->SetColor(NodeColors::Open(status, m_completePrevious));
    spriteLine->SetSpriteName(m_completePrevious ? "NodeLineInactive" : "NodeLineInactiveDashed");
    spriteLine->SetType(m_completePrevious ? PictureType::Sliced : PictureType::Tiled);
}

void PanelMenuNodeSelectLineObject::SetLineCompletePrevious(bool isComplete)
{
    m_completePrevious = isComplete;
    SetStatus(m_status);
}

void PanelMenuNodeSelectLineObject::Fill(float seconds)
{
    SetStatus(eStatus::ACTIVE);
    const auto height = static_cast<float>(spriteLineComplete->Height());
    spriteLineComplete->SetWidth(0);
    TweenSize::Begin(spriteLineComplete->Object(), seconds, {static_cast<float>(m_widthComplete), height});
}
