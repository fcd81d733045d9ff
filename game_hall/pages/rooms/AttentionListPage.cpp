/*
 * Asks for the followed people and rooms, keeps them without repeats and shows them as cards in a
 * grid of two columns. The page is the grid's own adapter: each reload reads m_entries and
 * m_nothing for the number, size and content of the rows, so came() sets both before it reloads.
 * Pulling down runs the same path again through load().
 */
#include "game_hall/pages/rooms/AttentionListPage.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/rooms/WolfNoResultView.h"
#include "game_hall/rooms/followed.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double Gap = 7, Edge = 15;

}  // namespace

struct AttentionListPage::Card {
  // Only the icon and the name's width scale; the gaps are fixed. At scale 1 the icon reaches from
  // 15 to 80, the name starts at 87 and the line below it at 107.
  Card(HostView& cell, double scale) {
    cell.corner(10).background(Gradient{{Color{240, 243, 255}, Color{250, 247, 255}}});
    icon = cell.add<HostImageView>()
               .size(65 * scale, 65 * scale)
               .corner(32.5 * scale)
               .background(Color{243, 243, 243})
               .top(15)
               .centerX();
    name = cell.add<HostLabel>().font(15, Weight::Bold).color(Ink).top(22 + 65 * scale).centerX().maxWidth(140 * scale);
    HostLinearLayout& line = cell.add<HostLinearLayout>().across().gap(3).top(42 + 65 * scale).centerX();
    video = line.add<HostImageView>().image("camera_dark").size(18, 18).centerY();
    desc = line.add<HostLabel>().font(12).color(Color{50, 51, 51, 0.5}).centerY();
  }
  Ref<HostImageView> icon, video;
  Ref<HostLabel> name, desc;
};

AttentionListPage::AttentionListPage(PageHost& page, const HallSettings& settings) : m_hall(page, settings) {
  HostView& window = page.window();
  window.add<NavigationBar>(page, "关注的人和房间").titleSize(17);
  m_grid = window.add<HostCollectionView>().grid({.span = 2, .itemGap = Gap, .lineGap = Gap}).indicator(false);
  m_grid->left(Edge).right(Edge).top(NavigationBar::heightOn(page) + Edge).bottom(0).adapter(m_life, *this);
  // An empty value lets the server's own list count from now on.
  m_grid->onRefresh(m_life, [this] { load({}); });

  // Recommended people stay until the user asks for others.
  const Value focus = toTable(m_hall.params().find("focus"));
  // The list from the page's parameters is used only if its first entry says recommend 1. The
  // server is asked even then, and the list appears once it has answered.
  load(focus[0]["recommend"].num() == 1 ? focus : Value());
}

void AttentionListPage::load(const Value& instead) {
  m_question.restart();  // an earlier answer would be older
  m_hall.api().call(op::myFocus, {}, m_question, [this, instead](const ApiReply& reply) { came(reply, instead); });
}

// A failed reply leaves the old entries in place and puts its notice below them. Without entries,
// the notice is the only row.
void AttentionListPage::came(const ApiReply& reply, const Value& instead) {
  m_grid->stopRefreshing();
  m_nothing = {};
  if (reply.ok) m_entries = withoutRepeats(instead ? instead : reply.data["list"]);
  if (!reply.ok) {
    showNothing("加载失败, 下拉重试");
  } else if (m_entries.empty()) {
    showNothing("暂无关注", "当前没有关注的人和房间 ~ ");
  }
  m_grid->sayEnd(m_nothing.isNone());  // they all come at once
  m_grid->reload();
}

void AttentionListPage::showNothing(std::string_view title, std::string_view description) {
  m_nothing = Value::map({{"title", title}, {"description", description}});
}

// ---- Cells

Dim AttentionListPage::width(RowAt at) { return isEntry(at) ? m_grid->columnWidth() : m_grid->size().width; }
// A card keeps the ratio 338 to 280, so a column 169 wide gives a height of 140. The notice fills
// the whole grid.
Dim AttentionListPage::height(RowAt at) {
  return isEntry(at) ? m_grid->columnWidth() * 280 / 338 : m_grid->size().height;
}

// The reuse id decides what a cell holds for good; fill() relies on it when it casts the content.
void AttentionListPage::create(HostCell& cell) {
  if (cell.reuseId() == "entry")
    cell.make<Card>(m_hall.scale());
  else
    cell.add<WolfNoResultView>();
}

void AttentionListPage::fill(HostCell& cell, RowAt at) {
  if (!isEntry(at)) {
    auto& view = static_cast<WolfNoResultView&>(*cell.children().front());
    view.title(m_nothing["title"].text()).description(m_nothing["description"].text());
    return;
  }
  const Value& entry = m_entries[std::size_t(at.row)];
  Card& card = cell.as<Card>();
  m_hall.host().lastTap.guard(cell, entry["gotoStr"].text());
  card.icon->image(m_hall.app().pictureUrl(entry["icon"].text()));
  card.name->text(entry["name"].text());
  // The camera stands only on rooms in video mode.
  card.video->gone(entry["gameinfo"]["mode"].num() != VideoMode);
  card.desc->text(entry["gameinfo"]["desc"].text());
}

void AttentionListPage::selected(HostCell&, RowAt at) {
  if (isEntry(at)) m_hall.open(m_entries[std::size_t(at.row)]["gotoStr"].text());
}

}  // namespace kx::hall
