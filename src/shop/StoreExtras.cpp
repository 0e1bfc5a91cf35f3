/*
 * Lays up to three texts of a price list entry over a product of the catalogue. Each text is split
 * at its semicolons and a reader moves through the fields one by one, so the order of the calls is
 * the format of the text: a call that is added, removed or moved shifts the meaning of those after
 * it. A field that can't be read leaves its value as it was and marks the text as unsound, yet
 * reading goes on. A false result therefore doesn't mean that the product is unchanged.
 */
#include "shop/StoreExtras.h"

#include "engine/data/Text.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTitle.h"
#include "services/pricing/PricingItem.h"
#include "shop/StoreDataItem.h"

namespace {

/// Reads the fields of one of the price list's texts, one after the other. An empty or missing field changes nothing,
/// unless it stands for "none".
class ExtraText
{
public:
    explicit ExtraText(const std::string& text)
    {
        // A text of "-1" leaves no fields, just like an empty one, so later reads change nothing.
        if (text != "-1" && !text.empty()) m_parts = Text::Split(text, ";");
    }

    void Skip() { ++m_place; }
    void Flag(bool& flag)
    {
        Read(flag, [](const std::string& part) { return std::optional(Text::Contains(part, "YES")); });
    }
    void FlagOrNone(bool& flag)
    {
        // This must look at the field before the read below moves on to the next one.
        if (IsPartEmpty()) flag = false;
        Flag(flag);
    }
    void StringOrNone(std::string& text)
    {
        if (IsPartEmpty()) text.clear();
        String(text);
    }
    void String(std::string& text)
    {
        Read(text, [](const std::string& part) { return std::optional(part); });
    }
    template <class Number> void operator()(Number& number)
    {
        Read(number, [](const std::string& part) { return ToNumber<Number>(part); });
    }
    template <class Number> void OrNone(Number& number)
    {
        if (IsPartEmpty()) number = -1;
        (*this)(number);
    }
    /// Reads an enumerator, given by name or number.
    template <class E> void Enum(E& value) { Read(value, Parse<E>); }
    /// Reads an enumerator. One that only a later version knows is replaced by `none`.
    template <class E> void EnumOrNone(E& value, E none)
    {
        Read(value, [none](const std::string& part) { return std::optional(Parse<E>(part).value_or(none)); });
    }
    template <class E> void EnumNumber(int& value)
    {
        Read(value, [](const std::string& part) {
            std::optional<E> read = Parse<E>(part);
            return read ? std::optional(static_cast<int>(*read)) : std::nullopt;
        });
    }
    template <class E> void List(std::vector<E>& list)
    {
        // One unknown name rejects the whole list, and the product keeps its old one.
        Read(list, [](const std::string& part) -> std::optional<std::vector<E>> {
            std::vector<E> values;
            for (const std::string& name : Text::SplitWithoutEmpty(part, ",")) {
                std::optional<E> value = Parse<E>(Text::Trim(name));
                if (!value) return std::nullopt;
                values.push_back(*value);
            }
            return values;
        });
    }

    bool IsEmpty() const { return m_parts.empty(); }
    size_t Count() const { return m_parts.size(); }
    bool isSound = true;

private:
    // A missing field isn't empty here: the "none" readers reset a value only if its field is
    // present but blank, so a short text keeps what the catalogue says.
    bool IsPartEmpty() const { return m_place < m_parts.size() && Text::Trim(m_parts[m_place]).empty(); }
    template <class Number> static std::optional<Number> ToNumber(const std::string& part)
    {
        std::optional<int64_t> number = Text::ToInt64(part);
        return number ? std::optional(static_cast<Number>(*number)) : std::nullopt;
    }
    template <class E> static std::optional<E> Parse(const std::string& part)
    {
        // Numbers come first and are cast as they are; just other text has to match a name.
        if (std::optional<int> number = Text::ToInt(part)) return static_cast<E>(*number);
        return EnumFrom<E>(part);
    }
    template <class Value, class Reading> void Read(Value& value, const Reading& reading)
    {
        std::string part = m_place < m_parts.size() ? Text::Trim(m_parts[m_place]) : "";
        // The place moves on before any return, so each read uses up exactly one field even if
        // that is empty or unreadable.
        ++m_place;
        if (part.empty()) return;
        if (auto read = reading(part))
            value = *read;
        else
            isSound = false;
    }

    std::vector<std::string> m_parts;
    size_t m_place = 0;
};

bool ReadSale(StoreDataItem& product, const std::string& text)
{
    ExtraText f(text);
    constexpr size_t least = 7;
    if (f.IsEmpty()) return true;
    // The first seven fields, up to m_CustomTag, are required; a shorter text is refused before it
    // changes anything. With "0;YES;;100;200;;SALE" the timer type stays, the start is 100, the
    // end 200, the bonus becomes -1 and the purchase limits keep their values.
    if (f.Count() < least) return false;
    f(product.m_ReleaseTime);
    f.FlagOrNone(product.m_IsFeatured);
    f.Enum(product.m_eItemTimerType);
    f.OrNone(product.m_StartTime);
    f.OrNone(product.m_EndTime);
    f.OrNone(product.m_QtyBonus);
    f.StringOrNone(product.m_CustomTag);
    f.OrNone(product.m_PurchaseLimitCount);
    f.OrNone(product.m_PurchaseEligibleMinXpLevel);
    f.OrNone(product.m_PurchaseEligibleMaxXpLevel);
    f.FlagOrNone(product.m_IsAvailableOnAds);
    f.OrNone(product.m_PurchaseLimitId);
    f.String(product.m_incrementalPriceGroup);
    f.OrNone(product.m_PurchaseLimitDurationHrs);
    f.Flag(product.m_forceDisplay_minXP);
    return f.isSound;
}

bool ReadPlayers(StoreDataItem& product, const std::string& text)
{
    ExtraText f(text);
    f.Enum(product.m_playerSpenderType);
    for (int* number :
         {&product.m_spendingMin, &product.m_spendingMax, &product.m_InstallDaysMin, &product.m_InstallDaysMax})
        f(*number);
    f.Enum(product.m_dayOfWeek);
    f.EnumNumber<eRarity>(product.m_charRarity);
    f.EnumNumber<eCharacterColors>(product.m_charColor);
    f(product.m_charRank);
    f.List(product.countryTierList);
    f(product.m_NewsFeedID);
    for (int i = 0; i < 2; ++i) f.Skip(); // skips the next two fields, which the game doesn't need
    f.Flag(product.m_IsHomeWidgetOffer);
    for (int* title : {&product.ShowOnTitle, &product.HideOnTitle}) {
        // Starts from the present title, so that an empty field writes the same one back.
        auto known = static_cast<eTitle>(*title);
        f.EnumOrNone(known, eTitle::NONE);
        *title = static_cast<int>(known);
    }
    return f.isSound;
}

bool ReadVip(StoreDataItem& product, const std::string& text)
{
    ExtraText f(text);
    f(product.m_UnLockVipStage);
    f(product.m_VipPointBonus);
    f.EnumOrNone(product.m_RequieredVipPass, eSubscriptionVipPassType::NONE);
    return f.isSound;
}

}

bool StoreExtras::Apply(StoreDataItem& product, const PricingItem& entry)
{
    // Stops at the first unsound text, so later ones aren't applied, while changes from earlier
    // ones stay.
    return ReadSale(product, entry.GetExtra(1)) && ReadPlayers(product, entry.GetExtra(2)) &&
           ReadVip(product, entry.GetExtra(3));
}
