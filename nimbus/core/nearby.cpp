/*
 * Serves the posts that stand among the news from nearby: it records taps on them, announces that
 * the reader leaves and builds the entrance button. The functions need just a host or a parent
 * view, not a NimbusContext, so they work outside these pages.
 */
#include "nimbus/core/nearby.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

void recordNearbyClick(const Host& host, const Value& post, NearbyArea area, std::string_view source) {
  // The area goes out as its number, from 1 for Author to 5 for Entrance, so reordering the enum
  // would change the statistics. Status is 1 only if `loginNimbusUser` equals true.
  recordClick(host, {.requireId = "13566",
                     .page = "nearbyfeed.wave_detail",
                     .action = "content.wave",
                     .args = Value::map({{"doc_id", post["feedid"].text()},
                                         {"avatar_id", post["userId"].text()},
                                         {"area", int(area)},
                                         {"source", source},
                                         {"status", post["loginNimbusUser"] == Value(true) ? 1 : 0}})});
}

void leaveNearby(const Host& host) { host.events.post(Noti::NearbyClose, eventMessage()); }

void addNearbyEntrance(HostView& parent, std::function<void()> tapped) {
  HostLinearLayout& button = parent.add<HostLinearLayout>().across().gap(6).height(55).left(15).right(15).bottom(35);
  // The corner is half the height of 55, which makes the ends round.
  button.corner(27.5).border(0.5, Line).background(Box).contentGravity({Align::Center, Align::Center});
  button.onTap(std::move(tapped));
  button.add<HostImageView>().image("nimbus_entrance").size(24, 24);
  addText(button, "进入小云穹查看更多", 14, Ink, Weight::Medium);
}

}  // namespace kx::nimbus
