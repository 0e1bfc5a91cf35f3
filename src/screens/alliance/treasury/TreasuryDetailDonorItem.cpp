/*
 * Fills one row of the donor list with a member's name and the amounts they gave, and hides the
 * currencies they didn't give.
 */
#include "screens/alliance/treasury/TreasuryDetailDonorItem.h"

#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"

LISTED_COMPONENT(TreasuryDetailDonorItem);

void TreasuryDetailDonorItem::Describe(Fields& f) { MEMBERS(f, labelName, labelCash, labelHustle, labelMatchChips); }

void TreasuryDetailDonorItem::EnableDonorMember(const WalletDonation& donation)
{
    // The temporary pointer to the alliance lives until the end of this statement, so the raw
    // pointer is valid during the call.
    labelName->SetText(AllianceNames::OfMember(PanelMenuAllianceBase::MyClan().get(), donation.userName));
    const DonationStats& given = donation.m_Credit;
    for (const auto& [label, amount] :
         {std::pair(labelCash, given.m_cash), {labelHustle, given.m_hustle}, {labelMatchChips, given.m_matchChips}})
        label->SetText(Texts::Fill("{0:n0}", amount));
    // Cash stays visible even at 0. A donor of 500 cash alone gets a row with just that amount.
    labelHustle->Object().SetActive(given.m_hustle > 0);
    labelMatchChips->Object().SetActive(given.m_matchChips > 0);
}
