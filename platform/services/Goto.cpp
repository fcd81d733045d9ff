/*
 * Reads a goto text into its parts and works out from them which page, package and parameters are
 * meant. Bracketed text is cut at its bars; other text is parsed as JSON, whose parameters may be
 * JSON text again. Page and package are then looked up in the address that the parameters hold.
 */
#include "platform/services/Goto.h"

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

constexpr std::string_view PageByAddress = "goto_universal_velapage";
constexpr std::string_view PageByName = "goto_vela_page";
constexpr std::string_view HalfScreenPage = "goto_Half_ScrollBase";
constexpr std::string_view PageEnding = ".vela";

// Without the mark this returns the whole text, as `substr` stops at the end, whereas `after`
// returns nothing. So a field `a` without `=` gets the key `a` and an empty value.
std::string_view before(std::string_view text, std::string_view mark) { return text.substr(0, text.find(mark)); }

std::string_view after(std::string_view text, std::string_view mark) {
  const auto at = text.find(mark);
  return at == text.npos ? std::string_view() : text.substr(at + mark.size());
}

std::string pageOfAddress(std::string_view address) {
  const std::string_view place = address.substr(0, address.find_first_of("?#"));
  // Without a slash `rfind` gives `npos`, and adding 1 wraps to 0, so a bare file name is kept
  // whole.
  const std::string_view file = place.substr(place.rfind('/') + 1);
  return std::string(file.ends_with(PageEnding) ? file : "");
}

Value queryOf(std::string_view address) {
  Record fields = Value::map();
  for (const std::string& field : split(before(after(address, "?"), "#"), "&")) {
    const std::string_view key = before(field, "=");
    // Decoding comes after splitting, so `?a=x%26y` stays one field with the value `x&y`.
    if (!key.empty()) fields.set(urlDecoded(key), urlDecoded(after(field, "=")));
  }
  return fields;
}

std::optional<Goto> readAction(std::string_view text) {
  const Value action = parseJson(text)["m"];
  if (action["a"].text().empty()) return std::nullopt;
  const Value written = action["prm"];
  const Value params = written.isText() ? parseJson(written.text()) : written;
  // Text that holds no JSON map is kept as written, so a plain address still reaches `addressOf`.
  return Goto{action["a"].text(), action["t"].text(), params.isMap() ? params : written, std::string(text)};
}

std::optional<Goto> readBracketText(std::string_view text) {
  // The caller has seen both brackets, so there are at least two characters and the size can't
  // wrap below zero.
  const std::string_view inner = text.substr(1, text.size() - 2);
  const std::string_view action = before(after(inner, "|"), "|");
  if (action.empty()) return std::nullopt;
  std::string_view param = after(after(inner, "|"), "|");
  if (param.ends_with('|')) param.remove_suffix(1);  // some texts have an empty fourth part
  return Goto{std::string(action), std::string(before(inner, "|")), param, std::string(text)};
}

std::string addressOf(const Goto& to) { return to.params.isMap() ? to.params["url"].text() : to.params.text(); }

}  // namespace

std::optional<Goto> readGoto(std::string_view text) {
  const std::string plain = trimmed(text);
  return plain.starts_with('[') && plain.ends_with(']') ? readBracketText(plain) : readAction(plain);
}

std::string Goto::page() const {
  const bool named = action == PageByName || action == HalfScreenPage;
  if (named && title.ends_with(PageEnding)) return title;
  return named || action == PageByAddress ? pageOfAddress(addressOf(*this)) : "";
}

std::string Goto::package() const { return queryOf(addressOf(*this))["_bid"].text(); }

// Pages look in different places: some only under "urlParams", others beside it or under "params" too.
Value Goto::pageParams() const {
  Record all = params.isMap() ? params.copy() : Value::map({{"url", params}});
  Record named = Value::map();
  named.merge(params["params"]).merge(params).merge(params["urlParams"]).merge(queryOf(addressOf(*this)));
  // Merging `params` whole also brought in its nested maps and the address; they must not appear
  // again among the single parameters.
  named.remove("params").remove("urlParams").remove("url");
  return all.set("urlParams", named);
}

}  // namespace kx
