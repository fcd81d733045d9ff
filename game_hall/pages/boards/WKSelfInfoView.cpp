/*
 * Lays out the bar with the user's own place at the bottom of a board and fills it from an answer.
 * The constructor sets the look of an unranked user, which stays until fillSelfData gets a value
 * that isn't empty.
 */
#include "game_hall/pages/boards/WKSelfInfoView.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/core/HallContext.h"

namespace kx::hall {
namespace {

constexpr Color Rose{255, 61, 124};
constexpr int LastPlace = 200;

}  // namespace

WKSelfInfoView::WKSelfInfoView(const HallContext& hall) : m_hall(hall) {
  // The margin adds to the bar's height but not to the row's, so the content stays above it.
  const double margin = hall.app().windowBottomMargin();
  left(0).right(0).bottom(0).height(Height + margin).background(white()).swallow();
  shadow({.color = black(0.05), .offset = {0, -4}, .blur = 10});
  HostView& row = add<HostView>().left(0).right(0).top(0).height(Height);
  m_rank = row.add<HostLabel>().width(60).align(Align::Center).color(Ink).left(0).centerY();
  m_rank->text("未上榜").font(13);
  m_face = row.add<HostImageView>().size(55, 55).corner(27.5).image("avatar_placeholder").left(60).centerY();
  m_name = row.add<HostLabel>().font(16, Weight::Medium).color(Ink).maxWidth(107).left(127).centerY(-11);
  m_city =
      row.add<HostLabel>().font(10).color(white()).background(Color{105, 170, 255}).corner(8).padding({6, 2, 6, 2});
  m_city->left(127).centerY(13).gone();
  m_value = row.add<HostLabel>().font(11).color(Rose).maxWidth(92).right(15).centerY();
}

void WKSelfInfoView::fillSelfData(const Value& own, std::string_view unit) {
  if (own.empty()) return;
  const std::int64_t rank = own["rank"].whole();
  // Ranks 1 to 200 show as numbers; 0 and 201 both read as unranked, in the smaller font.
  const bool isRanked = rank >= 1 && rank <= LastPlace;
  m_rank->text(isRanked ? std::to_string(rank) : "未上榜").font(isRanked ? 17 : 13, Weight::Semibold);
  // A missing avatar keeps the present picture, an empty one brings the placeholder.
  if (const Value face = own["avatar"])
    m_face->image(face.text().empty() ? "avatar_placeholder" : m_hall.app().pictureUrl(face.text()));
  m_name->text(own["name"].text());
  // The city hides when maskState is 1 or when there is no text for it.
  m_city->text(own["city"].text()).gone(own["maskState"].num() == 1 || own["city"].text().empty());
  m_value->text(own["value"].text("0") + std::string(unit));
}

}  // namespace kx::hall
