#include "app/gallery/ReadyWall.h"

#include "app/gallery/livePieces.h"
#include "app/gallery/look.h"
#include "game_hall/pages/friends/relationEntries.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::gallery {

ReadyWall::ReadyWall(HostView& in, PageHost& page) : m_hall(page, m_settings) {
  // Pages of the hall are white; this one stays as it is.
  PageWindow& window = page.window();
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom});
  window.onAppear(m_life, [&window] { window.statusBarLight(true); });
  HostView& column = addColumn(in);
  addRelationEntries(addCard(column, "密友菜单里的关系"));
  addLivePieces(column);
}

void ReadyWall::addRelationEntries(HostView& card) {
  HostLinearLayout& menu = card.add<HostLinearLayout>().width(105).corner(12).background(white());
  const Value friend_ = Value::map({{"kanuid", "5"}, {"name", "南乔"}, {"relation", 2}, {"follow", 1}, {"sex", "F"}});
  hall::modifyRelationShip(m_hall, menu, friend_);
  hall::customRelationShip(m_hall, menu, friend_["kanuid"].text());
}

}  // namespace kx::gallery
