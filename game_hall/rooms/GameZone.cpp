#include "game_hall/rooms/GameZone.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/rooms/WolfCommonPresent.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::hall {
namespace {

constexpr std::string_view TabsKey = "game_tab_config";
constexpr std::string_view BuiltIn =
    R"([{"all":1,"name":"全部"},{"name":"台球","tabKey":"snooker"},{"name":"狼人杀","tabKey":"wolf"},{"name":"趣味玩法","tabKey":"sudGame"}])";
constexpr std::string_view AllRooms = "/v2/wolf/center/hall", RoomsOfGame = "/v3/wolf/center/gameList";
constexpr double TitlesHeight = 50;
constexpr Color Ink{50, 51, 51};

bool isAll(const Value& tab) { return tab["all"] == 1; }

Value configOf(const Value& tab) {
  return Value::map({{"title", tab["name"]},
                     {"path", isAll(tab) ? AllRooms : RoomsOfGame},
                     {"tabkey", isAll(tab) ? "wolf" : tab["tabKey"].text("wolf")},
                     {"logPrefix", "datingtab0"},
                     {"logNum", 4},
                     {"countType", 1}});
}

// A page of the pager only gives a list its place: all lists load at once.
struct Place {
  explicit Place(HostView& view) : view(view) {}
  HostView& view;
};

}  // namespace

GameZone::GameZone(HallContext& hall, HostView& parent, Options options)
    : m_hall(hall), m_options(std::move(options)), m_parent(parent) {
  const std::string path = hall.params().text("path", AllRooms), key = hall.params().text("tabKey", "wolf");
  hall.api().loadList(op::refreshData, path, {{"tabkey", key}}, m_life, [this](const ApiReply& reply) { came(reply); });
}

GameZone::~GameZone() = default;

void GameZone::came(const ApiReply& reply) {
  if (!reply.ok) {
    if (m_options.failed) return m_options.failed();
    return show(parseJson(m_hall.host().preferences.get(TabsKey, BuiltIn)));
  }
  Value tabs = Value::list({Value::map({{"all", 1}, {"name", "全部"}})});
  for (const Value& tab : reply.data["gameTabList"].items()) tabs.add(tab);
  m_hall.host().preferences.set(TabsKey, toJson(tabs));
  show(tabs);
}

// The server's own answer often says what a kept one has said: then everything stays.
void GameZone::show(Value tabs) {
  if (!tabs.isList() || (m_view && Value::sameContent(tabs, m_tabs))) return;
  m_tabs = std::move(tabs);
  m_lists.clear();
  m_titles.clear();
  m_view = m_parent.add<HostView>().fill();
  addLists();
  addTitles();
  chosen(0);
}

void GameZone::addLists() {
  for (const Value& tab : m_tabs.items()) {
    const Ref<HostView> view = makeRef<HostView>();
    const Value config = configOf(tab);
    ListPlace place{m_hall, config["tabkey"].text(), m_options.homeTab, tab["name"].text(), m_options.isPage};
    m_lists.push_back(
        {view->fill(), std::make_unique<WolfCommonPresent>(*view, std::move(place), config, !isAll(tab))});
  }
  m_pager = m_view->add<HostViewPager>().width(Dim::match()).top(TitlesHeight).bottom(0);
  m_pager->pages<Place>(
      m_life, [this] { return int(m_lists.size()); },
      [this](Place& place, int at) {
        place.view.removeAll();
        place.view.insert(m_lists[std::size_t(at)].view);
      });
  m_pager->onPageChanged(m_life, [this](int page) { chosen(page); });
}

void GameZone::addTitles() {
  HostScrollView& scroll =
      m_view->add<HostScrollView>().across().indicator(false).width(Dim::match()).height(TitlesHeight).top(0);
  HostLinearLayout& row = scroll.add<HostLinearLayout>().across().gap(10).height(Dim::match()).padding({15, 0, 15, 0});
  for (int tab = 0; tab < m_tabs.size(); ++tab) {
    HostLabel& title = row.add<HostLabel>().text(m_tabs[tab]["name"].text()).color(Ink).align(Align::Center).centerY();
    title.height(32).corner(16).border(1, black(0.05)).padding({15, 0, 15, 0}).onTap([this, tab] {
      m_pager->scrollTo(tab, true);
    });
    m_titles.push_back(title);
  }
}

void GameZone::chosen(int tab) {
  for (std::size_t i = 0; i < m_titles.size(); ++i) {
    const bool isChosen = int(i) == tab;
    m_titles[i]->font(14, isChosen ? Weight::Bold : Weight::Regular).color(Ink.withAlpha(isChosen ? 1 : 0.4));
  }
  if (m_options.tabChanged) m_options.tabChanged(m_tabs[tab]["name"].text());
}

}  // namespace kx::hall
