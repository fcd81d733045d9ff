/*
 * Builds the wing dialog and sends its result. changeWings() opens a sheet and makes the view
 * inside a cell of it; the view stacks preview, wing pages and save button in one column, while
 * WingChoice is given the preview's views and asked for the chosen wing. save() sends that choice,
 * closes the sheet at once and leaves the rest to the reply.
 */
#include "game_hall/pages/friends/KXWolfFriendShipUpdateView.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/PagedGrid.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/cards.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
void changeWings(HallContext& hall, const Value& friend_, std::function<void()> saved) {
  PopoverContainerView& sheet = openCard(hall.page(), "").ground(black(0.7));
  HostCell& body = sheet.panel().add<HostCell>("").width(Dim::match());
  body.make<KXWolfFriendShipUpdateView>(sheet, hall, friend_, std::move(saved));
}

// m_wings is built from addPreview(), which already uses m_hall and m_column, so both must stay
// declared before it. This also puts the preview above the wings.
KXWolfFriendShipUpdateView::KXWolfFriendShipUpdateView(HostView& body, PopoverContainerView& sheet, HallContext& hall,
                                                       const Value& friend_, std::function<void()> saved)
    : m_hall(hall),
      m_sheet(sheet),
      m_friend(friend_),
      m_saved(std::move(saved)),
      m_column(body.add<HostLinearLayout>().width(Dim::match()).contentGravity({.x = Align::Center})),
      m_wings(hall, friend_, addPreview()) {
  addWings();
  HostLabel& button = m_column.add<HostLabel>().text("保存").font(16, Weight::Medium).color(white());
  button.align(Align::Center).size(240, 46).corner(23).background(Blue).marginTop(16).marginBottom(24);
  button.onTap([this] { save(); });
}

WingChoice::Preview KXWolfFriendShipUpdateView::addPreview() {
  HostView& area = m_column.add<HostView>().size(200, 130).marginTop(-26);
  // Braces evaluate left to right, so the player is added after the picture, and both fill the
  // same area.
  const WingChoice::Preview preview{area.add<HostImageView>().fill().fit(PictureFit::Fit),
                                    area.add<HostSvgaPlayer>(m_hall.page()).fill(),
                                    m_column.add<HostLabel>().font(16, Weight::Medium).color(Ink).marginTop(6)};
  m_column.add<HostLabel>().text("修改密友翅膀").font(13).color(Quiet).marginTop(12).marginBottom(8);
  return preview;
}

void KXWolfFriendShipUpdateView::addWings() {
  constexpr double Gap = 7.5, Left = 15, Height = 120.5;
  // Three items of (315 - 30 - 15) / 3 = 90 fill a width of 315 together with gaps and margins.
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
  m_column.add<PagedGrid>(look, m_wings.count(), [this](HostView& cell, int wing) { m_wings.showWing(cell, wing); })
      .width(Dim::match())
      .height(Height + 16);
}

void KXWolfFriendShipUpdateView::save() {
  const Value wing = m_wings.chosen();
  // With nothing chosen the sheet stays open.
  if (!wing) return;
  // The sheet is dismissed without waiting for the reply, so the call runs on the hall's life and
  // the callback holds `hall` and a copy of `m_saved`, not `this`.
  m_hall.api().call(op::selectWings, {{"type", wing["wingType"]}, {"friendKanuid", m_friend["kanuid"]}}, m_hall.life(),
                    [&hall = m_hall, saved = m_saved](const ApiReply& reply) {
                      if (!reply.ok) return;
                      if (const std::string word = reply.reply["em"].text(); !word.empty()) hall.toast(word);
                      saved();
                    });
  m_sheet.dismiss();
}

}  // namespace kx::hall
