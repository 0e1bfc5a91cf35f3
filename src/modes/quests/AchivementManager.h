// Achievements: five levels of each kind, which count for as long as somebody plays. Their gold waits in his inbox. The
// game manager owns them.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/DataAsset.h"
#include "engine/data/Json.h"
#include "player/save/NamedRecords.h"

#include <string>
#include <vector>

class PackedText;
struct Happening;

/// Which there are.
struct AchData
{
    int type = 0; // five levels of the first kind, then those of the next: see AchivementManager.cpp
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

class AchivementBase
{
public:
    explicit AchivementBase(const AchData& data) : m_data(data) {}

    int Count = 0;

    /// It is done, and the ledger knows that its gold has come.
    bool IsComplete() const;
    std::string Name() const; // "Starman4", as saves, reports and the inbox know it
    std::string Key() const { return "achievements/" + Name(); }
    int Threshold() const { return m_data.threshold; }
    int GoldReward() const { return m_data.goldRwd; }
    float Progress() const;
    /// Its place in lists.
    int Order() const;
    std::string GetAchHeadingText() const;
    /// What is to be done, or what the player has done.
    std::string GetAchObjectiveText() const { return GetAchObjectiveText(IsComplete()); }
    std::string GetAchObjectiveText(bool isDone) const;
    /// The key of a text that helps; empty where none is needed.
    std::string InfoKey() const;

    const AchData& Data() const { return m_data; }
    void Pack(PackedText& f);

private:
    AchData m_data;
};

class AchivementManager
{
public:
    /// Of the game that runs; without a game around, one without any.
    static AchivementManager& Current();
    AchivementManager();
    AchivementManager(const AchivementManager&) = delete;
    AchivementManager& operator=(const AchivementManager&) = delete;

    /// Once the save is there: what he owns may be enough already.
    void Begin();

    std::vector<AchivementBase> m_achListWithProgress;

    Json Pack() const;
    bool Load(const Json& saved);

private:
    void Count(const Happening& happening);
    void CountCharacters();
    void Complete(size_t place);

    NamedRecords m_unread; // of those that the list lacks
    Connection m_listening, m_roster;
};
