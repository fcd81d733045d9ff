/*
 * Shows pictures in a turning pager and decides what a tap on one does. fillData() replaces the
 * list and reloads the pager, whose callbacks read m_list when they are called. tapped() then
 * either opens the target or shows it as a large picture in a sheet.
 */
#include "game_hall/rooms/BannerCell.h"

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/Host.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

struct BannerCell::Picture {
  explicit Picture(HostView& page) : view(page.add<HostImageView>().fill().corner(15)) {}
  Ref<HostImageView> view;
};

BannerCell::BannerCell(HostView& cell, const ListPlace& place) : m_hall(place.hall) {
  m_pager = cell.add<HostViewPager>().size(m_hall.width() - 30, heightIn(m_hall)).left(15).top(11).loop().autoTurn();
  m_pager->pages<Picture>(
      m_life, [this] { return m_list.size(); },
      [this](Picture& picture, int at) {
        const Value shown = m_list[at];
        if (const Value address = shown["img"]) picture.view->image(address.text());
        // Holds its own Value, so a tap acts on the picture shown even if m_list has been replaced
        // since.
        picture.view->onTap([this, shown] { tapped(shown); });
        m_hall.host().lastTap.guard(*picture.view, shown["gotoUrl"].text());
      });
}

void BannerCell::fillData(const Value& row) {
  m_list = row["list"];
  m_pager->reload();
}

void BannerCell::tapped(const Value& picture) {
  // A picture without a type counts as a link. Types other than "url" and "pic" do nothing.
  const std::string target = picture["gotoUrl"].text(), type = picture["type"].text("url");
  if (type == "url") m_hall.open(target);
  if (type == "pic" && !target.empty()) dialogueShow(target);
}

void BannerCell::dialogueShow(std::string_view picture) {
  PopoverContainerView& sheet = openSheet(m_hall.page(), nullptr, AnimationDirection::Center).ground(black(0.5));
  const double width = m_hall.width() - 60;
  // At a hall width of 375 the content is 315 by 362.
  HostView& content = sheet.panel().width(width).add<HostView>().size(width, width * 362 / 315);
  content.add<HostImageView>().image(picture).fill();
  content.add<HostImageView>().image("close").size(24, 24).top(12).right(12).onTap([&sheet] { sheet.dismiss(); });
  m_hall.page().window().onSizeChanged(sheet, [&sheet](Size) { sheet.dismiss(); });  // it no longer fits
}

}  // namespace kx::hall
