#include "server/Http.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"

bool HttpRequest::HasForm() const
{
    // games also send JSON that they call a form
    return Text::Contains(headers.Get("Content-Type"), "x-www-form-urlencoded") && !body.starts_with('{');
}

std::vector<HttpRequest::Field> HttpRequest::Fields(size_t most) const
{
    std::vector<Field> fields;
    for (std::string_view rest : {std::string_view(query), HasForm() ? std::string_view(body) : std::string_view()})
        while (!rest.empty() && fields.size() < most) {
            const std::string_view pair = rest.substr(0, rest.find('&'));
            rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
            const size_t equals = std::min(pair.find('='), pair.size());
            if (!pair.empty())
                fields.emplace_back(Encoding::FromUrl(pair.substr(0, equals)),
                                    Encoding::FromUrl(pair.substr(std::min(equals + 1, pair.size()))));
        }
    return fields;
}
