#include "player/save/ServerSave.h"

#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Encoding.h"
#include "services/utilities/CryptoUtil.h"

static constexpr const char *SERVER_SAVE_COMPRESSED_KEY = "compressed", *SERVER_SAVE_SUMMARY_KEY = "summary",
                            *MY_SUMMARY_DATA = "mysummary", *COMPRESSED_JSON_SAVE_KEY = "JsonSave";

/// Packs the sections into one encrypted text, in which each section is a text of its own. Empty if the encryption
/// fails.
static std::string Encode(const Json& sections)
{
    Json texts = Json::Object();
    for (const auto& [key, value] : sections.AllMembers())
        if (!key.starts_with("ZUV_")) texts.Set(key, value.Write());
    return CryptoUtil::EncryptData(Encoding::ToBase64(Compression::PackLzma(texts.Write()))).value_or("");
}

ServerSave::Fields ServerSave::Pack(const Json& save, const std::string& summary)
{
    std::string packed = Encode(save);
    if (packed.empty()) return {};
    Json summaries = Json::Object();
    summaries.Set(MY_SUMMARY_DATA, summary);
    return {{SERVER_SAVE_KEY, std::move(packed)},
            {SERVER_SAVE_COMPRESSED_KEY, "1"},
            {SERVER_SAVE_SUMMARY_KEY, Encode(summaries)},
            {COMPRESSED_JSON_SAVE_KEY, "1"}};
}

static Result<std::string> Decode(const std::string& text, size_t most)
{
    std::optional<std::string> plain = CryptoUtil::DecryptData(text);
    if (!plain) return Failure{"it isn't encrypted by this game"};
    if (plain->starts_with('{')) return *plain; // some versions didn't compress the text, so it begins with a brace
    std::optional<std::string> bytes = Encoding::FromBase64(*plain);
    if (!bytes) return Failure{"it is damaged"};
    return Compression::UnpackLzma(*bytes, most);
}

static Result<std::string> DecodeField(const ServerSave::Fields& fields, const char* name,
                                       size_t most = Compression::usualLimit)
{
    return Decode(fields.contains(name) ? fields.at(name) : "", most);
}

Result<std::string> ServerSave::UnpackSummary(const Fields& fields)
{
    constexpr size_t longest = 1'000'000; // enough for a thousand wrestlers
    Result<std::string> text = DecodeField(fields, SERVER_SAVE_SUMMARY_KEY, longest);
    if (!text) return text.Why();
    Result<Json> summaries = Json::ParseObject(*text);
    if (!summaries) return summaries.Why();
    Result<Json> summary = Json::Parse((*summaries)[MY_SUMMARY_DATA].Text());
    return summary ? Result<std::string>(summary->Text()) : summary.Why();
}

Result<Json> ServerSave::Unpack(const Fields& fields)
{
    Result<std::string> text = DecodeField(fields, SERVER_SAVE_KEY);
    if (!text) return text.Why();
    Result<Json> sections = Json::ParseObject(*text);
    if (!sections) return sections.Why();
    Json save = Json::Object();
    for (const auto& [key, value] : sections->AllMembers()) {
        Result<Json> section = Json::Parse(value.Text());
        if (!section) return section.Why();
        save.Set(key, std::move(*section));
    }
    return save;
}
