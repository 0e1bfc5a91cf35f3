// Finds alliances: at first some with room for the player, then those that match the search. A tap on one shows its
// details. If the player is in an alliance, this page opens on top of that alliance's page.
#pragma once

#include "backend/async/QV_AsyncMultiplayer.h"
#include "screens/alliance/PanelMenuAllianceBase.h"

class Grid;
class Label;
class Picture;
class ScrollView;
class TextInput;

class PanelMenuAllianceClanSearch : public PanelMenuAllianceBase
{
public:
    Ref<TextInput> inputName, inputTag, inputMembers;
    Ref<Picture> textureCountry;
    Ref<Label> labelCountryCode, labelPrivacy, labelEmpty;
    Ref<ScrollView> scrollClans;
    Ref<Grid> gridClans;
    Ref<SceneObject> objBlocker; // covers the page below

    void Describe(Fields& f) override;
    void OnClanNameChange(const std::string& text);
    void OnClanTagChange(const std::string& text);
    void OnMemberCountSelected(const std::string& text);
    void OnCountryFilter(const std::string& country);
    void OnButton_Filter();
    void OnButton_FlagSelect();
    void OnButton_Search();
    void OnButton_Close();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    using Queries = QV_AsyncMultiplayer::TextMap;
    using Clans = std::vector<Clan>;

    void AttemptFetchRecommendedAlliances();
    Queries QueriesOfPlayer() const;
    void SearchClans(const Queries& queries, bool isRecommended);
    void ReportSearch() const;
    void OnSearchResults(const Clans* found, bool isRecommended);
    void LoadClans(const Clans& clans);
    void ShowPrivacy();

    ClanPrivacy m_privacy = ClanPrivacy::none; // the type of alliance to search for; none: any type
    int m_search = 0;                          // number of the last search; answers to earlier ones are ignored
    std::string selectedCountryCode;           // the country to search in; empty: any country
};
