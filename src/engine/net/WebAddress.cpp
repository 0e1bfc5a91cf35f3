/*
 * Takes web addresses apart and puts them together with libcurl's URL parser, without any network
 * traffic. KeepsSecrets builds on Parse and IsThisMachine, while OnlySafe looks only at how the
 * text begins.
 */
#include "engine/net/WebAddress.h"

#include <curl/curl.h>
#include <memory>

std::optional<WebAddress> WebAddress::Parse(const std::string& url)
{
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    // Accepts schemes that libcurl itself can't transfer, and escapes characters such as spaces
    // instead of refusing them.
    constexpr unsigned lenient = CURLU_NON_SUPPORT_SCHEME | CURLU_URLENCODE;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), lenient) != CURLUE_OK) return std::nullopt;
    auto part = [&](CURLUPart which) {
        char* text = nullptr;
        if (curl_url_get(parts.get(), which, &text, 0) != CURLUE_OK) return std::string();
        std::string copy = text;
        curl_free(text);
        return copy;
    };
    return WebAddress{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PATH)};
}

bool WebAddress::IsThisMachine() const
{
    // "127.example.com" isn't an IP address
    const bool isNumber = host.find_first_not_of("0123456789.") == std::string::npos;
    return host == "localhost" || host == "[::1]" || (isNumber && host.starts_with("127."));
}

std::string WebAddress::OnlySafe(std::string url) { return url.starts_with("https://") ? std::move(url) : ""; }

bool WebAddress::KeepsSecrets(const std::string& url)
{
    const std::optional<WebAddress> address = Parse(url);
    return address && (address->scheme == "https" || address->IsThisMachine());
}

std::string WebAddress::WithQuery(const std::string& url, const std::vector<std::pair<std::string, std::string>>& query)
{
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return url;
    // Appending keeps an existing query, and the first "=" stays unescaped: "?x=1" with the field
    // q and the value "a&b" becomes "?x=1&q=a%26b".
    for (const auto& [name, value] : query)
        curl_url_set(parts.get(), CURLUPART_QUERY, (name + "=" + value).c_str(), CURLU_APPENDQUERY | CURLU_URLENCODE);
    char* text = nullptr;
    if (curl_url_get(parts.get(), CURLUPART_URL, &text, 0) != CURLUE_OK) return url;
    const std::unique_ptr<char, decltype(&curl_free)> whole(text, curl_free);
    return whole.get();
}
