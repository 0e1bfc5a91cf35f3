/*
 * Shows the balances of the alliance's treasury and a list of its donors, and keeps both up to
 * date while the panel is open. The panel is filled once at the start; after that, events about
 * the wallet refresh the balances, and an event about the donation statistics reloads the donors.
 * Two routines keep asking for news in the background. The donate buttons open a popup for one
 * currency.
 */
#include "screens/alliance/treasury/PanelMenuAllianceTreasury.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"
#include "screens/alliance/treasury/TreasuryDetailDonorItem.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuAllianceTreasury);

void PanelMenuAllianceTreasury::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, clanWalletCash, clanWalletHustle, clanWalletMatchChips, donorScrollView, donorGrid, objNoDonors,
            objHustle, objMatchChips, &PanelMenuAllianceTreasury::OnButton_Donate);
}

/// Reloads the alliance regularly, to notice the donations of other members, which the servers don't report.
static Routine PollDonors()
{
    constexpr float pause = 10.0f;
    // Asks for the alliance anew in each round, so the routine follows a change of alliance and
    // ends once the player has none.
    while (const auto clan = PanelMenuAllianceBase::MyClan()) {
        QV_AsyncMultiplayer::Instance()->clans.GetClanInfo(clan->id, true, {});
        co_await Seconds(pause);
    }
}

void PanelMenuAllianceTreasury::PrepareEnablePanel(bool)
{
    RefreshTreasuryPanel();
    LoadDonorMembers();
    // The list goes back to its top only here. Later reloads through `LoadDonorMembers` keep the
    // player's place in it.
    donorScrollView->ResetPosition();
    sinceFilled.Add(QV_AsyncMultiplayer::OnClanWalletUpdatedEvent, this,
                    [this](const QV_ClanWallet&, const std::string&) { RefreshTreasuryPanel(); });
    sinceFilled.Add(QV_AsyncMultiplayer::OnGetClanWalletSuccessEvent, this,
                    [this](const QV_ClanWallet&, const std::string&) { RefreshTreasuryPanel(); });
    sinceFilled.Add(MemberDonationStats::MemberStatsRefreshed, this, &PanelMenuAllianceTreasury::LoadDonorMembers);
    // Without an alliance there is nothing to poll. The panel is still filled and still listens to
    // the events.
    if (!MyClan()) return;
    StartRoutine(AllianceWallet::KeepBalanceUpdated());
    StartRoutine(PollDonors());
}

void PanelMenuAllianceTreasury::RefreshTreasuryPanel()
{
    using enum eCurrency;
    for (const auto& [label, currency] :
         {std::pair(clanWalletCash, Cash), {clanWalletHustle, Hustle}, {clanWalletMatchChips, MatchChips}})
        label->SetText(Texts::Fill("{0:n0}", AllianceWallet::Balance(currency)));
    // A row also shows if only the player owns the currency: with 0 in the treasury and 5 in the
    // player's wallet it is visible, so they can give the first amount. Cash has no such
    // condition.
    for (const auto& [row, currency] : {std::pair(objHustle, Hustle), {objMatchChips, MatchChips}})
        row->SetActive(AllianceWallet::Balance(currency) > 0 || PlayerData::Current().m_wallet.Balance(currency) > 0);
}

void PanelMenuAllianceTreasury::LoadDonorMembers()
{
    const AllianceManager* alliance = AllianceManager::Instance();
    std::vector<WalletDonation> donors;
    if (alliance) donors = alliance->wallet.m_MemberDonationStats.List();
    // Entries without a donation time don't count as donors. They must go before the rows are
    // made, since row and donor share an index.
    std::erase_if(donors, [](const WalletDonation& donor) { return donor.m_Credit.timestamp == 0; });
    const auto rows =
        Rows::MakeRows<TreasuryDetailDonorItem>(*donorGrid, "Component/TreasuryDetailDonorItem", donors.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableDonorMember(donors[i]);
    donorGrid->Reposition();
    // The number of rows may have changed, so the bounds are measured again before the list is
    // pulled back into them.
    donorScrollView->InvalidateBounds();
    donorScrollView->RestrictWithinBounds(true);
    objNoDonors->SetActive(donors.empty());
}

void PanelMenuAllianceTreasury::OnButton_Donate(const std::string& currency)
{
    // The button must pass a text that `EnumFrom` knows as a currency, since `value()` throws on
    // an empty result.
    if (!GetInTransition()) Popups::Open<PanelPopupAllianceDonate>(EnumFrom<eCurrency>(currency).value());
}
