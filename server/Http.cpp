#include "server/Http.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"

std::vector<HttpRequest::Field> HttpRequest::Fields() const
{
    std::vector<Field> fields;
    const bool isForm = Text::Contains(headers.Get("Content-Type"), "x-www-form-urlencoded");
    for (const std::string& pair : Text::SplitWithoutEmpty(query + "&" + (isForm ? body : ""), "&")) {
        const size_t equals = std::min(pair.find('='), pair.size());
        fields.emplace_back(Encoding::FromUrl(pair.substr(0, equals)),
                            Encoding::FromUrl(std::string_view(pair).substr(std::min(equals + 1, pair.size()))));
    }
    return fields;
}
