/*
 * Shows the vote of a wave in small and opens its editor on a tap. bindData() keeps the setup in
 * m_setup and draws the options as lines of words for type 0, while showPictures() draws them as
 * tiles for type 1. The tiles are drawn again when the window changes its size, because their
 * width is computed from it. The owner learns through closed that the vote was taken away.
 */
#include "nimbus/pages/composer/NimbusVoteDetailView.h"

#include <algorithm>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/composer/NimbusVoteMainView.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Gap = 3, Around = 60;  // beside all tiles

}  // namespace

NimbusVoteDetailView::NimbusVoteDetailView(NimbusContext& nimbus, std::function<void()> closed) : m_nimbus(nimbus) {
  corner(10).background(Color::pair({240, 244, 255}, white(0.06))).onTap([this] { edit(); });
  HostLinearLayout& column = add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 15});
  HostLinearLayout& head = column.add<HostLinearLayout>().across().width(Dim::match()).height(44).gap(5);
  head.add<HostImageView>().image("nimbus_vote").size(16, 16).centerY();
  addText(head, "小云穹投票", 13, Soft).weight(1).centerY();
  // The negative margin cancels the column's padding of 15, so the tap area reaches the edge of
  // the card. Its mark of 14 is centred in 44 and thus still ends 15 from the edge, in line with
  // the rest.
  HostView& close = head.add<HostView>().size(44, 44).marginRight(-15);
  close.onTap([this, closed = std::move(closed)] {
    gone();
    closed();
  });
  close.add<HostImageView>().image("close_gray").size(14, 14).center();
  m_title = addText(column, "", 16, Ink, Weight::Medium).marginBottom(10);
  m_texts = column.add<HostLinearLayout>().width(Dim::match()).gap(5);
  m_pictures = column.add<HostLinearLayout>().across().width(Dim::match()).gap(Gap);
  nimbus.page().window().onSizeChanged(*this, [this](Size) { showPictures(); });
}

void NimbusVoteDetailView::bindData(const Value& setup) {
  m_setup = setup;
  gone(false);
  if (const std::string title = setup["title"].text(); !title.empty()) m_title->text(title);
  // Cleared for both types, so a vote that was changed from words to pictures leaves no lines
  // behind.
  m_texts->removeAll();
  const Value options = setup["voteInfo"];
  for (int i = 0; setup["type"] == Value(0) && i < std::min(options.size(), MostVoteOptions); ++i) addLine(options[i]);
  showPictures();
}

void NimbusVoteDetailView::showPictures() {
  m_pictures->removeAll();
  const Value options = m_setup["voteInfo"];
  for (int i = 0; m_setup["type"] == Value(1) && i < std::min(options.size(), MostVoteOptions); ++i)
    addTile(options[i], options.size());
}

void NimbusVoteDetailView::addLine(const Value& option) {
  HostView& line = m_texts->add<HostView>().width(Dim::match()).height(36).corner(6).background(Brand.withAlpha(0.08));
  addText(line, option["text"].text(), 14).left(12).right(12).centerY();
}

void NimbusVoteDetailView::addTile(const Value& option, int tiles) {
  // What the margins and gaps leave is shared equally: a window of 375 with three tiles gives (375
  // - 60 - 6) / 3 = 103.
  const double side = (m_nimbus.page().window().size().width - Around - Gap * (tiles - 1)) / tiles;
  const double margin = tiles < MostVoteOptions ? 9 : 6.5;
  HostLinearLayout& tile = m_pictures->add<HostLinearLayout>().width(side).corner(6).background(Box);
  tile.add<HostImageView>().image(option["image"].text()).size(side, side).corner(6, Corners::Top);
  addText(tile, option["text"].text(), 12)
      .align(Align::Center)
      .width(Dim::match())
      .marginTop(margin)
      .marginBottom(margin);
}

void NimbusVoteDetailView::edit() const {
  const Host& host = m_nimbus.host();
  const Value look = Value::map({{"pushType", 0}, {"gotoType", host.system.isIos() ? 2 : 1}, {"showLoading", 0}});
  // The whole setup travels under the name voteInfo and has a list of that name inside. The edited
  // vote does not come back from here but through the event event_publish_vote_finish.
  host.navigator.open(m_nimbus.app().gotoVelaString("NimbusVoteDialog.vela", Value::map({{"voteInfo", m_setup}}), look),
                      PageAnimation::BottomToTop);
}

}  // namespace kx::nimbus
