/*
 * Builds the texts that lead to other pages, as JSON whose "prm" is itself JSON in a string. The
 * builders in `gotos` use only their arguments, while VelaPageManager also reads the open page's
 * script address and parameters and wraps its result with gotos::action. Whoever reads such a text
 * has to parse it twice, as marked() does.
 */
#include "foundation/page/Gotos.h"

#include "foundation/page/PageParams.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr std::string_view OpenPage = "goto_universal_velapage";

// What a page was opened with, for the next one: a text or a whole map.
Value handedOn(const PageParams& given, std::string_view key) {
  const Value found = given.find(key);
  // An absent parameter becomes an empty text, so its key still appears in the goto.
  return found ? found : Value("");
}

}  // namespace

namespace gotos {

std::string action(std::string_view action, const Value& prm) {
  return toJson(Value::map({{"m", Value::map({{"a", action}, {"prm", toJson(prm)}})}}));
}

std::string entry(std::string_view url, std::string_view entry, const Value& params) {
  Record prm = Value::map({{"url", url}, {"entry", entry}});
  prm.merge(params);
  // Set after the merge, so a "fold" among the caller's parameters is replaced, while "url" and
  // "entry" from the caller stay.
  prm.set("fold", Value::map({{"compat", 1}, {"color", "#66000000"}, {"clickable", 1}}));
  return toJson(Value::map(
      {{"m", Value::map({{"a", OpenPage}, {"t", ""}, {"prm", toJson(prm)}})}, {"cb_prm", ""}, {"cb_path", ""}}));
}

std::string web(std::string_view url, bool fullScreen) {
  if (fullScreen) return "[|url|" + std::string(url) + ']';
  const Value prm = Value::map({{"web_url", url}, {"android_status_bar", "transparent"}});
  return toJson(Value::map({{"m", Value::map({{"t", ""}, {"a", "goto_show_web_panel"}, {"prm", toJson(prm)}})}}));
}

std::string coinShop() {
  const Value prm = Value::map({{"source", "wolf"}, {"product_charge", "0"}});
  const Value action = Value::map({{"t", ""}, {"a", "goto_buy_kanu_gold_model"}, {"prm", toJson(prm)}, {"a_id", ""}});
  return toJson(Value::map({{"m", action}, {"cb_prm", Value::map()}, {"cb_path", ""}, {"cb_url", ""}}));
}

// Unpacks both layers, changes the inner map and packs them again. The result is written anew from
// the parsed values, so it need not match the input letter by letter even when no mark is given.
std::string marked(std::string_view gotoText, const Marks& marks) {
  Record whole = parseJson(gotoText);
  Record action = whole.part("m");
  Record prm = parseJson(action["prm"].text());
  // Covers texts that are no JSON as well as actions whose "prm" holds no map.
  if (!prm.isMap()) return std::string(gotoText);
  const auto mark = [&prm](std::string_view key, const std::optional<std::string>& text) {
    if (text) prm.set(key, *text);
  };
  mark("source", marks.source);
  mark("ext", marks.ext);
  mark("inner_source", marks.innerSource);
  // `action` is a part of `whole`, so this change shows in what is returned.
  action.set("prm", toJson(prm));
  return toJson(whole);
}

}  // namespace gotos

std::string VelaPageManager::addressOf(std::string_view page, const Value& gotoType) const {
  std::string url = m_page.window().scriptUrl();
  if (const std::size_t query = url.find('?', 1); query != url.npos) url.resize(query);
  url = replaced(url, url.substr(url.rfind('/') + 1), std::string(page) + ".vela");
  // The bundle comes first and brings the "?", so whatever follows can start with "&".
  url += "?_bid=" + std::string(m_page.host().system.isIos() ? m_bundle.ios : m_bundle.android);
  const Value given = m_page.window().params()["urlParams"];
  for (const std::string_view key : {"_iproj", "_aproj", "_iver", "_aver", "_abid", "_ibid"}) {
    if (const Value value = given[key]) url += '&' + std::string(key) + '=' + value.text();
  }
  if (gotoType) url += "&gotoType=" + gotoType.text();
  return url;
}

std::string VelaPageManager::getActionMap(std::string_view page, const Value& params, const Value& gotoType) const {
  if (page.empty()) return "";
  // Merging into a fresh map leaves the caller's `params` without the added keys.
  Record own = Value::map();
  own.merge(params);
  const PageParams given(m_page);
  for (const std::string_view key : {"source", "m_ext", "ext"}) {
    // Asks whether the key is there, not what it holds, so a caller can keep the page's value out
    // by giving an empty one.
    if (!own.has(key)) own.set(key, handedOn(given, key));
  }
  return gotos::action(OpenPage, Value::map({{"url", addressOf(page, gotoType)}, {"params", own}}));
}

std::string VelaPageManager::buildRoomGoto(std::string_view page, const Value& params, const RoomId& roomId,
                                           std::string_view url) const {
  if (page.empty()) return "";
  const PageParams given(m_page);
  // Here "source" and "ext" come from the open page alone; equal keys in `params` stay inside
  // their own map and don't replace them.
  Record prm = Value::map({{"source", handedOn(given, "source")},
                           {"ext", handedOn(given, "ext")},
                           {"inner_source", "hall_pop-ups"},
                           {"roomid", roomId}});
  if (params.isMap()) prm.set("params", params);
  if (!url.empty()) prm.set("url", url);
  return gotos::action(OpenPage, prm);
}

}  // namespace kx
