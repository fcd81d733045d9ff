/*
 * Adds two cards to a column: a tick box whose text follows its state, and two white screens
 * filled with loading placeholders.
 */
#include "app/gallery/livePieces.h"

#include "app/gallery/look.h"
#include "live_feed/cells/KZSwitch.h"
#include "live_feed/page/KaLiveSkeletonScreen.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

void addSwitch(HostView& card) {
  auto& row = card.add<HostLinearLayout>().across().gap(10).height(24);
  live::KZSwitch& box = row.add<live::KZSwitch>().size(24, 24).centerY();
  const Ref<HostLabel> words = addText(row, "开播时提醒我").centerY();
  // Holds the label by Ref and by value, because the handler runs long after this function has
  // returned.
  box.onChanged([words](bool isOn) { words->text(isOn ? "开播时会提醒你" : "开播时提醒我"); });
}

void addPlaceholders(HostView& card) {
  constexpr double Width = 150, Height = 280;
  auto& row = card.add<HostLinearLayout>().across().gap(11);
  const auto addScreen = [&row]() -> HostView& {
    // Two screens and the gap make 2 * 150 + 11 = 311, just the inside of a card on a page 375
    // wide. The clip cuts the content off at the round corners.
    return row.add<HostView>().size(Width, Height).corner(10).clip().background(white());
  };
  live::showCollectionScreen(addScreen(), Width);
  live::showSkeletonPicture(addScreen());
}

}  // namespace

void addLivePieces(HostView& column) {
  addSwitch(addCard(column, "直播提醒"));
  addPlaceholders(addCard(column, "直播页加载中"));
}

}  // namespace kx::gallery
