/*
 * Builds one banner as a pill and hands it to `cross`, which moves it over the page and gets the
 * caller's `end`. A banner with "texts" shows coloured pieces beside an icon; one that has only
 * "text" shows a name and its words, without an icon. The words are measured before the run
 * starts, because the movement depends on how far they stick out of their window.
 */
#include "foundation/notices/BroadcastItem.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "foundation/notices/crossing.h"
#include "foundation/notices/linkedPicture.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/colorText.h"
#include "foundation/widgets/safeClick.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {
namespace {

constexpr double Left = 15;  // it lies so far left of the middle, and comes to rest in it
constexpr double TextLeft = 30, IconLeft = 5, ArrowRight = 8;
constexpr Color Dark{6, 6, 6, 0.7};
const Gradient WorldBlue{{{78, 125, 255}, {78, 181, 255}}};

enum Type : int { Room = 1, Hunt = 2, RoomAgain = 4 };

// Some types have a look of their own; all others bring theirs along.
bool hasOwnLook(int type) { return type != Room && type != Hunt && type != RoomAgain; }

// Types 1, 2 and 4 have fixed icons, whatever the banner names: the trophy for 2, the notice for 1
// and 4. For other types the banner's icon counts, or the sparkles if it is empty.
std::string iconOf(const Value& banner) {
  const int type = int(banner["type"].num());
  const std::string icon = banner["icon"].text();
  if (hasOwnLook(type)) return icon.empty() ? "sparkles" : icon;
  return type == Hunt ? "trophy" : "notice";
}

bool isWorldWord(const Value& banner) { return !banner["texts"] && banner["text"]; }

void addGround(PageHost& page, HostView& pill, const Value& banner) {
  const std::string picture = banner["background"].text();
  // A picture goes before both colours, also for a banner with a name and words.
  if (!picture.empty()) {
    addLinkedPicture(page, pill.clip(), picture, PictureFit::Fill).fill();
  } else if (isWorldWord(banner)) {
    pill.background(WorldBlue);
  } else {
    constexpr std::size_t OpaqueColor = 7;  // "#" and six digits
    const std::string color = banner["bgColor"].text();
    // The banner's colour counts only for types other than 1, 2 and 4, and only in the long form:
    // "#FF8800" has 7 characters and is taken, "#F80" has 4 and gives the dark ground.
    const bool hasGround = hasOwnLook(int(banner["type"].num())) && color.size() == OpaqueColor;
    pill.background(hasGround ? colorText(color, Dark) : Dark);
  }
}

StyledText wordsOf(const Value& banner) {
  StyledText words;
  if (isWorldWord(banner)) return words.add(banner["name"].text() + " : " + banner["text"].text());
  for (const Value& piece : banner["texts"].items()) words.add(piece["text"].text(), colorText(piece["color"].text()));
  return words;
}

}  // namespace

Ref<HostView> playBroadcast(PageHost& page, HostView& layer, const BroadcastItem& item, const LifeSign& owner,
                            std::function<void()> end) {
  const Value& banner = item.banner;
  const ScreenMetrics screen = ScreenMetrics::of(page);
  const double width = screen.column - 60, height = 24 * screen.scale, area = width - 50;
  HostView& pill = layer.add<HostView>().size(width, height).centerX(-Left).top(item.top).corner(height / 2);
  addGround(page, pill, banner);
  if (banner["texts"])
    pill.add<HostImageView>().image(iconOf(banner)).fit(PictureFit::Fit).size(height, height).left(IconLeft);

  HostView& window =
      pill.add<HostView>().size(area, height).left(isWorldWord(banner) ? 35 * screen.scale : TextLeft).clip();
  HostLabel& words =
      window.add<HostLabel>().text(wordsOf(banner)).font(14, Weight::Bold).color(white()).left(0).centerY();
  const double length = words.naturalWidth();
  // Fixed at its full length, the label may be wider than the window, which clips it, and can be
  // moved through it.
  words.width(length);

  if (const std::string target = banner["gotoUrl"].text(); !target.empty()) {
    pill.add<HostImageView>()
        .image("arrow_right")
        .fit(PictureFit::Fit)
        .size(height / 2, height / 2)
        .right(ArrowRight)
        .centerY();
    // Callback and texts are copied, since `item` may be gone at the tap: `BroadcastQueue` passes
    // a temporary.
    window.onTap([&page, &window, tapped = item.tapped, target, to = banner["extra"]["cid"].text()] {
      safeClick(page, window);
      tapped(target, to);
    });
  }
  const Value extra = banner["extra"];
  // Without "loop" the words pass once. With it a count of 3 gives three passes, and a count of 0
  // or less still gives one.
  const int passes = extra["loop"] ? std::max(1, int(extra["loopNum"].num())) : 1;
  // On a column of 375 the pill is 315 wide and its window 265. Words of 300 then overflow by 300
  // + 15 - 265 = 50: the 35 that are hidden and a gap of 15 behind the last word. A negative
  // overflow means that they fit.
  cross(
      page, pill, words,
      {.rest = Left, .overflow = length + Left - area, .enter = 2, .passAfter = 0.5, .stayAfter = 1, .passes = passes},
      owner, std::move(end));
  return pill;
}

}  // namespace kx
