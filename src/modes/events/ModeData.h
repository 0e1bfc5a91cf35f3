// An event's entry price, its conditions for taking part, and its looks.
#pragma once

#include "engine/base/Result.h"
#include "fight/episodes/EntryEligibilty.h"
#include "items/kinds/eTitle.h"

class Json;

struct ModeData
{
    // --- The entry price

    eCurrency costType = eCurrency::None;
    int cost = 0;
    int disc_cost = -1; // price while the event is discounted; -1: there is none
    bool IsDiscounted = false;

    int Cost() const { return IsDiscounted && disc_cost >= 0 ? disc_cost : cost; }

    // --- Conditions for taking part

    EntryEligibilty entry; // conditions that a wrestler must meet
    // least level that the player needs; all conditions below are for the player, not for a wrestler
    int unlockLevel = 0;
    int stageUnlockLevel = 0;
    int memberCountRestriction = 0;
    bool season_pass = false, vip_pass = false;
    eTitle ShowForTitle = eTitle::NONE;     // only players with this title see the event
    eTitle EligibleForTitle = eTitle::NONE; // only players with this title may enter

    bool GetEligible(const CharacterDetails& character) const; // whether the character may take part
    /// Whether the event has rules for the characters' stars, overdrive, class, show, name or gender, or only admits
    /// players who have a certain title.
    bool GetEligibilityActive() const;
    /// Whether the event is listed. It is hidden from players who can't enter it and couldn't do anything about that.
    bool IsShown() const;
    bool HasTitle() const;
    /// Whether the player has reached the VIP stage that the event asks for.
    bool HasVipStage() const;
    /// Whether the player has reached the VIP stage, and their VIP pass admits them.
    bool HasVipAccess() const;
    /// Whether the player has a wrestler whom the event admits, and the title and passes that it asks for.
    bool CanEnter() const;

    // --- Place and looks

    double latitude = 0.0, longitude = 0.0, radius = 0.0;
    std::string locationStr; // name of the event's location
    std::string location;
    std::string iconName, bgName;

    bool GetEligibilityLocation() const { return latitude != 0.0 && longitude != 0.0 && radius != 0.0; }

    /// Reads the settings; those that the data lacks stay unchanged.
    Result<void> CopyFrom(const Json& data);

private:
    Result<void> ReadEligibility(const Json& data);
};
