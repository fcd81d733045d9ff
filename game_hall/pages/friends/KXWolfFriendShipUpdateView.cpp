#include "game_hall/pages/friends/KXWolfFriendShipUpdateView.h"

#include <utility>

#include "foundation/color/ink.h"
#include "foundation/widgets/PagedGrid.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/cards.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/time/dateText.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
namespace {

constexpr Color Quiet{170, 170, 170}, Blue{78, 127, 255};

bool isMovie(const Value& wing) { return wing["previewType"].text() == "2"; }

}  // namespace

std::string wingExpiry(const Value& milliseconds, int secondsEastOfUtc) {
  if (milliseconds.num(-1) == -1) return "永久";
  return dateText(milliseconds.num() / 1000 + secondsEastOfUtc, "%m-%d %H-%M") + "到期";
}

void changeWings(HallContext& hall, const Value& friend_, std::function<void()> saved) {
  PopoverContainerView& sheet = openCard(hall.page(), "");
  HostCell& body = sheet.panel().add<HostCell>("").width(Dim::match());
  body.make<KXWolfFriendShipUpdateView>(sheet, hall, friend_, std::move(saved));
}

KXWolfFriendShipUpdateView::KXWolfFriendShipUpdateView(HostView& body, PopoverContainerView& sheet, HallContext& hall,
                                                       const Value& friend_, std::function<void()> saved)
    : m_hall(hall),
      m_sheet(sheet),
      m_friend(friend_),
      m_wings(friend_["wings"]),
      m_saved(std::move(saved)),
      m_cells(std::size_t(m_wings.size())) {
  for (int wing = m_wings.size(); wing-- > 0;) {
    if (m_wings[wing]["selected"].num() == 1) m_chosen = wing;
  }
  HostLinearLayout& column = body.add<HostLinearLayout>().width(Dim::match()).contentGravity({.x = Align::Center});
  addPreview(column);
  addWings(column);
  HostLabel& button = column.add<HostLabel>().text("保存").font(16, Weight::Medium).color(white()).align(Align::Center);
  button.size(240, 46).corner(23).background(Blue).marginTop(16).marginBottom(24).onTap([this] { save(); });
  preview(0);
}

void KXWolfFriendShipUpdateView::addPreview(HostView& column) {
  HostView& area = column.add<HostView>().size(200, 130).marginTop(-26);
  m_picture = area.add<HostImageView>().fill().fit(PictureFit::Fit);
  m_movie = area.add<HostSvgaPlayer>(m_hall.page()).fill().loops(3).keepLastFrame();
  m_name = column.add<HostLabel>().font(16, Weight::Medium).color(Ink).marginTop(6);
  column.add<HostLabel>().text("修改密友翅膀").font(13).color(Quiet).marginTop(12).marginBottom(8);
}

void KXWolfFriendShipUpdateView::preview(int wing) const {
  const Value shown = m_wings[wing];
  const std::string source = shown["resourceMini"].text();
  m_name->text(shown["name"].text());
  m_picture->gone(isMovie(shown)).image(isMovie(shown) ? "" : source);
  m_movie->gone(!isMovie(shown));
  isMovie(shown) ? m_movie->play(source) : m_movie->stop();
}

// ---- The wings

void KXWolfFriendShipUpdateView::addWings(HostView& column) {
  constexpr double Gap = 7.5, Left = 15, Height = 120.5;
  const PagedGrid::Look look{.rows = 1,
                             .columns = 3,
                             .item = {(315 - 2 * Left - 2 * Gap) / 3, Height},
                             .acrossGap = Gap,
                             .left = Left,
                             .top = 0,
                             .dotsBottom = 0,
                             .dotsForOne = false,
                             .currentDot = Blue.withAlpha(0.6),
                             .otherDots = Blue.withAlpha(0.1)};
  column.add<PagedGrid>(look, m_wings.size(), [this](HostView& cell, int wing) { showWing(cell, wing); })
      .width(Dim::match())
      .height(Height + 16);
}

void KXWolfFriendShipUpdateView::showWing(HostView& cell, int wing) {
  const Value shown = m_wings[wing];
  cell.corner(10).background(Color{246, 247, 250}).onTap([this, wing] { choose(wing); });
  if (isMovie(shown)) {
    cell.add<HostSvgaPlayer>(m_hall.page()).size(60, 60).centerX().top(8).play(shown["resourceMini"].text());
  } else {
    cell.add<HostImageView>().image(shown["resourceMini"].text()).fit(PictureFit::Fit).size(60, 60).centerX().top(8);
  }
  const int east = m_hall.host().system.secondsEastOfUtc;
  cell.add<HostLabel>().text(shown["name"].text()).font(13).color(Ink).maxWidth(80).centerX().top(74);
  cell.add<HostLabel>().text(wingExpiry(shown["expireTime"], east)).font(9).color(Quiet).maxWidth(88).centerX().top(97);
  cell.border(wing == m_chosen ? 1.5 : 0, Blue);
  m_cells[std::size_t(wing)] = cell;
}

void KXWolfFriendShipUpdateView::choose(int wing) {
  m_chosen = wing;
  for (int each = 0; each < int(m_cells.size()); ++each) {
    if (const auto& cell = m_cells[std::size_t(each)]) cell->border(each == wing ? 1.5 : 0, Blue);
  }
  preview(wing);
}

void KXWolfFriendShipUpdateView::save() {
  if (m_chosen < 0) return;
  m_hall.api().call(op::selectWings, {{"type", m_wings[m_chosen]["wingType"]}, {"friendKanuid", m_friend["kanuid"]}},
                    m_hall.life(), [&hall = m_hall, saved = m_saved](const ApiReply& reply) {
                      if (!reply.message.empty()) hall.toast(reply.message, 2);
                      if (!reply.ok) return;
                      if (const std::string word = reply.reply["em"].text(); !word.empty()) hall.toast(word);
                      saved();
                    });
  m_sheet.dismiss();
}

}  // namespace kx::hall
