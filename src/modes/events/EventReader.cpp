#include "modes/events/EventReader.h"

std::string EventReader::TextOf(const Json& value)
{
    if (value.IsBool()) return value.Bool() ? "True" : "False";
    return value.IsText() ? value.Text() : value.Write();
}

eCurrency EventReader::CurrencyOf(std::string_view name, bool anyCase)
{
    using enum eCurrency;
    for (eCurrency currency : {Gold, Cash, Hustle, MatchChips, Respect, Special, Special2, Special3, Special4, Special5,
                               Special6, Currency1})
        if (const std::string known = EnumText(currency);
            known == name || (anyCase && ::Text::EqualsIgnoringCase(known, name)))
            return currency;
    return None;
}

const Json* EventReader::Find(const char* key) const
{
    const Json* value = m_data.Find(key);
    return value && !value->IsNull() ? value : nullptr;
}

void EventReader::Text(const char* key, std::string& field) const
{
    if (const Json* value = Find(key)) field = value->Text();
}

void EventReader::AnyText(const char* key, std::string& field) const
{
    if (const Json* value = Find(key)) field = TextOf(*value);
}

void EventReader::Flag(const char* key, bool& field) const
{
    if (const Json* value = Find(key); value && !TextOf(*value).empty())
        field = ::Text::EqualsIgnoringCase(TextOf(*value), "true");
}

void EventReader::Number(const char* key, double& field)
{
    const Json* value = Find(key);
    if (!value) return;
    const std::optional<double> number = value->IsText() ? ::Text::ToDouble(value->Text()) : 0.0;
    if (!number) return Fail(key);
    field = *number;
}

void EventReader::Number(const char* key, int& field)
{
    double number = field;
    Number(key, number);
    field = Json(number).Int();
}

void EventReader::Fail(const std::string& key)
{
    if (m_failed.empty()) m_failed = "\"" + key + "\" makes no sense";
}
