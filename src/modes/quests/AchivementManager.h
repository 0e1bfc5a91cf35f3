// Achievements: five levels of each kind. They count for as long as the player plays the game. Their gold is sent to
// the player's inbox. The game manager owns them.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/Event.h"
#include "engine/data/DataAsset.h"
#include "engine/data/Json.h"
#include "player/save/NamedRecords.h"

#include <string>
#include <vector>

class PackedText;
struct Happening;

/// The definition of one achievement.
struct AchData
{
    int type = 0; // number of the achievement among all levels of all kinds, from 1 on
    int threshold = 1;
    int goldRwd = 0;

    void Describe(Fields& f);
};
class AchievementList : public DataAsset
{
public:
    static constexpr const char* AssetPath = "25_Achievements/AchievementConfigData";
    std::vector<AchData> m_lstAchievements;

    void Describe(Fields& f) override;
};

class AchivementBase : public PackedRecord
{
public:
    explicit AchivementBase(const AchData& data) : m_data(data) {}

    int Count = 0;

    /// Whether the achievement is completed: the RewardLedger then notes its gold as paid.
    bool IsComplete() const;
    std::string Name() const; // for example "Starman4"; used by saves, reports and the inbox
    std::string Key() const { return "achievements/" + Name(); }
    int Threshold() const { return m_data.threshold; }
    int GoldReward() const { return m_data.goldRwd; }
    float Progress() const;
    /// Returns the achievement's place in lists.
    int Order() const;
    std::string GetAchHeadingText() const;
    /// Returns a text that says what the player must do for the achievement, or has done if it is complete.
    std::string GetAchObjectiveText() const { return GetAchObjectiveText(IsComplete()); }
    std::string GetAchObjectiveText(bool isDone) const;
    /// Returns the key of a help text; empty if there is none.
    std::string InfoKey() const;

    const AchData& Data() const { return m_data; }
    void Pack(PackedText& f);

private:
    AchData m_data;
};

class AchivementManager
{
public:
    /// Returns the running game's manager; without a game, one that has no achievements.
    static AchivementManager& Current();
    AchivementManager();
    AchivementManager(const AchivementManager&) = delete;
    AchivementManager& operator=(const AchivementManager&) = delete;

    /// Starts counting. Called once the save is loaded. What the player owns may complete some achievements at once.
    void Begin();

    std::vector<AchivementBase> m_achListWithProgress;

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Count(const Happening& happening);
    void CountCharacters();
    void Complete(size_t place);

    NamedRecords m_unread; // saved records of achievements that this version of the game lacks
    Connection m_listening, m_roster;
};
