/*
 * Shows a square cover with a strip of avatar, texts and badge below it, and can run a live
 * preview on the cover. fillData only remembers the source and type; showPreview() decides from
 * them whether to play. The preview player belongs to the context and is shared, so the cell
 * always names its own cover when it asks about, starts or stops one.
 */
#include "live_feed/cells/LivePreviewCell.h"

#include "foundation/color/darkTwins.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/VideoViewWrapper.h"

namespace kx::live {

LivePreviewCell::LivePreviewCell(HostView& cell, LiveContext& live) : m_live(live) {
  constexpr double Below = 77, TextLeft = 48, TextRight = 60;
  const double side = live.rowWidth();
  auto& all = cell.add<HostView>().size(side, side + Below);
  auto& video = all.add<HostView>()
                    .size(side, side)
                    .corner(LiveContext::PreviewCorner)
                    .background(Color::pair({200, 200, 200}, black()));
  m_cover = video.add<HostImageView>()
                .fill()
                .corner(LiveContext::PreviewCorner)
                .background(Color::pair({242, 242, 242}, black()));

  auto& bottom = all.add<HostView>().width(Dim::match()).height(Below).bottom(0);
  m_avatar = bottom.add<HostImageView>().size(40, 40).left(0).top(10).corner(20).background(
      Color::pair({240, 240, 240}, black(0.1)));
  // The text starts at 48, which leaves 8 after the avatar's 40.
  m_title =
      bottom.add<HostLabel>().font(16).color(textPair({50, 51, 51})).left(TextLeft).top(10).marginRight(TextRight);
  m_desc =
      bottom.add<HostLabel>().font(13).color(textPair({170, 170, 170})).left(TextLeft).top(33).marginRight(TextRight);
  m_badge = bottom.add<LiveBadge>().right(0).top(22);
}

void LivePreviewCell::fillData(const Record& row) {
  m_source = row["tap_goto"].text();
  m_type = liveTypeOf(row);
  m_cover->image(row["cover"].text());
  m_avatar->image(row["living_img"].text());
  m_title->text(row["first_title"].text());
  m_desc->text(row["second_title"].text());
  // A top-list row hands Unknown to the badge, while m_type keeps the real type because
  // showPreview() still needs it.
  m_badge->show(row["is_top_list"].flag() ? LiveType::Unknown : m_type);
}

// Radio and chat rooms have nothing to see, and a goto text in brackets is no stream.
void LivePreviewCell::showPreview() {
  // Comes before the checks below, so that a preview under another cover ends even when this room
  // has nothing to play.
  if (!m_live.preview().isUnder(*m_cover)) m_live.preview().stop();
  if (m_type == LiveType::Radio || m_type == LiveType::Chatting || m_source.starts_with('[')) return;
  m_live.preview().play(*m_cover, m_source);
}

void LivePreviewCell::stopPreview() { m_live.preview().stopUnder(*m_cover); }

}  // namespace kx::live
