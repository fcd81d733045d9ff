/*
 * Asks the server for the game tabs and builds a strip with one room list per tab. Replies go
 * through `came`, which settles where the tabs come from, to `show`, which builds the views, and
 * then to `chosen`, which tells the owner the tab's name. `m_tabs` and `m_tab` belong together:
 * the second is a place in the first. A set `m_view` means that tabs are on screen already.
 */
#include "game_hall/rooms/GameZone.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/KZContainerController.h"
#include "game_hall/core/widgets/tabStrips.h"
#include "game_hall/rooms/WolfCommonPresent.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::hall {
namespace {

constexpr std::string_view TabsKey = "game_tab_config";
constexpr std::string_view BuiltIn =
    R"([{"all":1,"name":"全部"},{"name":"台球","tabKey":"snooker"},{"name":"狼人杀","tabKey":"wolf"},{"name":"趣味玩法","tabKey":"sudGame"}])";
constexpr std::string_view AllRooms = "/v2/wolf/center/hall", RoomsOfGame = "/v3/wolf/center/gameList";

bool isAll(const Value& tab) { return tab["all"] == 1; }

// The tab of all rooms has its own path and always asks with "wolf"; another tab sends its
// `tabKey`, or "wolf" when it has none.
Value configOf(const Value& tab) {
  return Value::map({{"title", tab["name"]},
                     {"path", isAll(tab) ? AllRooms : RoomsOfGame},
                     {"tabkey", isAll(tab) ? "wolf" : tab["tabKey"].text("wolf")},
                     {"logPrefix", "datingtab0"},
                     {"logNum", 4},
                     {"countType", 1}});
}

// Among newer tabs; the first one when it has gone.
int placeOf(const Value& tab, const Value& tabs) {
  const std::string key = tab["tabKey"].text();
  for (int at = 0; at < tabs.size(); ++at) {
    if (tabs[at]["tabKey"].text() == key) return at;
  }
  return 0;
}

}  // namespace

GameZone::GameZone(HostView& parent, HallContext& hall, Options options)
    : m_hall(hall), m_options(std::move(options)), m_parent(parent) {
  const std::string path = m_hall.params().text("path", AllRooms), key = m_hall.params().text("tabKey", "wolf");
  m_hall.api().loadList(op::refreshData, path, {{"tabkey", key}}, m_life,
                        [this](const ApiReply& reply) { came(reply); });
}

GameZone::~GameZone() = default;

void GameZone::came(const ApiReply& reply) {
  if (!reply.ok) {
    if (m_view) return;  // what the phone had kept can be read
    if (m_options.failed) return m_options.failed();
    return show(parseJson(m_hall.host().preferences.get(TabsKey, BuiltIn)));
  }
  // The tab of all rooms is put in front here, so there is one tab even if the server names none.
  // It is stored along with the others, which is why the kept list can go to `show` as it is.
  Record tabs = Value::list({Value::map({{"all", 1}, {"name", "全部"}})});
  for (const Value& tab : reply.data["gameTabList"].items()) tabs.add(tab);
  m_hall.host().preferences.set(TabsKey, toJson(tabs));
  show(tabs);
}

// The server's own answer often says what a kept one has said: then everything stays.
void GameZone::show(Value tabs) {
  if (!tabs.isList() || (m_view && Value::sameContent(tabs, m_tabs))) return;
  // This must come before `m_tabs` is replaced, because `m_tab` still counts in the old list. A
  // reader at "snooker" in place 1 moves to place 2 if a new tab has come before it.
  m_tab = placeOf(m_tabs[m_tab], tabs);
  m_tabs = std::move(tabs);
  m_lists.clear();
  std::vector<KZContainerController::Page> pages;
  for (const Value& tab : m_tabs.items()) {
    const Ref<HostView> view = makeRef<HostView>();
    const std::string name = tab["name"].text();
    const Value config = configOf(tab);
    ListPlace place{m_hall, config["tabkey"].text(), m_options.homeTab, name, m_options.isPage};
    m_lists.push_back(std::make_unique<WolfCommonPresent>(*view, std::move(place), config, !isAll(tab)));
    pages.push_back({name, view});
  }
  const auto strip = m_options.isPage ? addLinedTabs : addRoundTabs;
  KZContainerController& view = m_parent.add<KZContainerController>(std::move(pages), strip).fill();
  m_view = view.setSelectedIndex(m_tab).onSelected(m_life, [this](int tab) { chosen(tab); });
  // The handler is attached only after the index has been set, so the tab shown first is reported
  // by this call.
  chosen(m_tab);
}

void GameZone::chosen(int tab) {
  m_tab = tab;
  if (m_options.tabChanged) m_options.tabChanged(m_tabs[tab]["name"].text());
}

}  // namespace kx::hall
