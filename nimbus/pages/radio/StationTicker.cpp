/*
 * Rolls short lines through a small window, one entry at a time. The constructor starts a timer
 * that renews itself through tick(), and show() swaps the entries without touching that timer. The
 * entries, m_at and m_line belong together: m_line is the view written for the entry at m_at, or
 * empty when there are none.
 */
#include "nimbus/pages/radio/StationTicker.h"

#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr double LineHeight = 30.5, LineTime = 4, RollTime = 0.3;
constexpr double FaceSize = 20, FaceStep = 16, SenderSize = 24;

HostImageView& addFace(HostView& parent, const NimbusContext& nimbus, const Value& avatar, double size) {
  HostImageView& face = parent.add<HostImageView>().image(pictureOf(nimbus, avatar.text()));
  return face.size(size, size).corner(size / 2).centerY();
}

}  // namespace

StationTicker::StationTicker(HostView& place, NimbusContext& nimbus) : m_nimbus(nimbus), m_place(place) {
  // Clipping hides a line while it lies a full height below or above the place, where its roll
  // begins or ends.
  place.height(LineHeight).clip().touchable(false);
  nimbus.page().after(LineTime, m_life, [this] { tick(); });
}

void StationTicker::show(std::vector<Value> entries) {
  m_entries = std::move(entries);
  m_at = 0;
  // Also takes away an old line that is still rolling out.
  m_place->removeAll();
  m_line = m_entries.empty() ? Ref<HostView>() : Ref<HostView>(write(m_entries.front()));
}

void StationTicker::tick() {
  // Renewed before the check below, so the ticker keeps running with nothing to roll and picks up
  // entries that show() brings later.
  m_nimbus.page().after(LineTime, m_life, [this] { tick(); });
  // Besides sparing a lone line from rolling, this keeps the modulo from dividing by zero and
  // m_line from being used while empty.
  if (m_entries.size() < 2) return;
  m_at = (m_at + 1) % m_entries.size();
  PageHost& page = m_nimbus.page();
  // The old line is captured by value as gone, since m_line already names the new one when the
  // roll ends.
  page.animate(*m_line)
      .y(0, -LineHeight)
      .seconds(RollTime)
      .onEnd(m_life, [gone = m_line](bool) { gone->removeFromParent(); })
      .start();
  m_line = write(m_entries[m_at]);
  page.animate(*m_line).y(LineHeight, 0).seconds(RollTime).start();
}

HostView& StationTicker::write(const Value& entry) {
  HostView& line = m_place->add<HostView>().fill();
  if (entry.has("audienceAvatars")) {
    writeAudience(line, entry);
  } else {
    writeMessage(line, entry);
  }
  return line;
}

// The first face lies on top of the others.
void StationTicker::writeAudience(HostView& line, const Value& audience) {
  double left = 0;
  for (const Value& avatar : audience["audienceAvatars"].items()) {
    addFace(line, m_nimbus, avatar, FaceSize).border(1, white()).left(left).sendToBack();
    left += FaceStep;
  }
  // After three faces left is 48, while the last face ends at 32 + 20 = 52; adding 4 + 6 puts the
  // text at 58. Without faces it starts at 0.
  if (left > 0) left += FaceSize - FaceStep + 6;
  addText(line, audience["audienceDesc"].text(), 12, Quiet).left(left).right(0).centerY();
}

void StationTicker::writeMessage(HostView& line, const Value& message) {
  addFace(line, m_nimbus, message["avatar"], SenderSize).left(0);
  HostView& room = line.add<HostView>().left(SenderSize + 6).right(0).top(0).bottom(0);
  HostLabel& text = addText(room, message["msg"].text(), 12).left(0).centerY().padding({12, 6, 12, 7}).corner(8);
  text.background(Color::pair(Brand.withAlpha(0.05), white(0.08)));
}

}  // namespace kx::nimbus
