/*
 * Chooses the tabs to show from the kept configuration or the built-in pair, then lets a server
 * answer replace or thin them out. Versions are compared with what was kept when the object was
 * made, not with an answer taken since.
 */
#include "game_hall/pages/home/HomeTabs.h"

#include <algorithm>

#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::hall {
namespace {

Value builtIn() {
  const Value common =
      Value::map({{"type", 1}, {"path", "/v2/wolf/center/hall"}, {"logNum", 4}, {"search", 0}, {"hidden", 0}});
  const auto tab = [&common](std::string_view title, std::string_view key, std::string_view prefix, int countType) {
    return common.copy().set("title", title).set("tabkey", key).set("logPrefix", prefix).set("countType", countType);
  };
  return Value::list({tab("游戏", "wolf", "datingtab0", 1).set("default", 0),
                      tab("推荐", "friend", "datingtab1", 2).set("default", 1).set("kingKong", 1)});
}

}  // namespace

// hasKept reads m_kept, so that member has to be declared before m_list.
HomeTabs::HomeTabs(TextStore& preferences)
    : m_preferences(preferences),
      m_kept(parseJson(preferences.get(Key, ""))),
      m_list(hasKept() ? m_kept["config"] : builtIn()) {}

bool HomeTabs::take(const Value& data) {
  const Value hidden = data["hiddenTabKey"], sent = data["config"];
  const bool isFirst = !hasKept();
  const bool isNewer = isFirst || m_kept["version"].num() < data["version"].num();
  if (!isNewer) {
    const Value shown = withoutHidden(m_list, hidden);
    // Tabs are only ever dropped here, so equal sizes mean equal lists. The thinner list is not
    // stored.
    if (shown.size() == m_list.size()) return false;
    m_list = shown;
    return true;
  }
  // Stored even without tabs; the next start then falls back to the built-in pair.
  m_preferences.set(Key, toJson(data));
  if (sent.empty()) return false;
  // The first configuration is shown whole, even where it names hidden tabs.
  m_list = isFirst ? sent : withoutHidden(sent, hidden);
  return true;
}

Value HomeTabs::withoutHidden(const Value& tabs, const Value& hidden) {
  Record shown = Value::list();
  for (const Value& tab : tabs.items()) {
    const auto keys = hidden.items();
    if (std::ranges::none_of(keys, [&tab](const Value& key) { return key.text() == tab["tabkey"].text(); }))
      shown.add(tab);
  }
  return shown;
}

}  // namespace kx::hall
