// Marks that scenes may contain for the tutorials of the first matches. Only IngameFtue, the mark in the ring, has
// values: how many attacks and blocks of each kind the tutorial allows, and factors for energy and health. At rest:
// scenes that contain these marks; the lessons find the widgets in the menus without them.
#pragma once

#include "engine/scene/Component.h"

class IngameFtue : public Component
{
public:
    int m_maxTapAttacks = 4;
    int m_maxSwipeAttacks = 3;
    int m_maxBlocks = 2;
    int m_maxCharge = 2;
    int m_energyMultiplier = 2;
    int m_healthMultiplier = 2;

    void Describe(Fields& f) override;
};

class SquadSelectFtue : public Component
{};
class TeamSelectFtue : public Component
{};
class UpgradeFtue : public Component
{};

void RegisterFtueMarkers();
