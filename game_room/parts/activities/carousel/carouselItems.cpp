/*
 * Decides which kind an activity entry is and makes the page that draws it. typeOf() sorts by id
 * and flags, and makeCarouselItem() builds the matching item into the given page. An item makes
 * its views in its constructor; updateUI() fills them from a whole entry and onTick(), where a
 * kind has it, renews what depends on time. Items do not count themselves: the time comes with the
 * entry at each call.
 */
#include "game_room/parts/activities/carousel/carouselItems.h"

#include <cmath>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityRankView.h"
#include "game_room/parts/activities/web/RoomWebPage.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr int Monster = 10;                     // its kind of entry
// A large view hangs at the lower right corner, so it reaches 20 beyond the page on the left and
// 25.5 at the top.
constexpr Size Page{90, 42}, Large{110, 67.5};  // of which a page shows the lower right part
// (110 - 90) / 2 = 10. The visible part runs from 20 to 110 with its middle at 65, while the large
// view's own middle is at 55, so texts move right by 10.
constexpr double AboveDots = 9, InMiddle = (Large.width - Page.width) / 2;

int secondsOf(const Value& entry) { return asInt(entry["remain_time"]); }

HostImageView& addPicture(HostView& view) { return view.add<HostImageView>().fill(); }
HostView& addLarge(HostView& page) { return page.add<HostView>().size(Large.width, Large.height).right(0).bottom(0); }

// Hides the view when there is no address, so a reused page does not keep showing the picture of
// its last entry.
void showIfAny(HostImageView& view, const Value& address) { view.image(address.text()).hidden(address.text().empty()); }

// A picture, with the time that is left below it.
class KXWolfRoomCpnAcitvityCommonsItem final : public CarouselItem {
 public:
  explicit KXWolfRoomCpnAcitvityCommonsItem(HostView& page) : m_picture(addPicture(page)) {
    m_row = page.add<HostLinearLayout>().across().gap(4).centerX().bottom(AboveDots);
    m_text = m_row->add<HostLabel>().font(12).color(Color::rgb(0xf2d7fe));
    m_time = m_row->add<HostLabel>().font(12).color(Color::rgb(0xf2d7fe));
  }
  void updateUI(const Value& entry) override {
    const int left = secondsOf(entry);
    const Value running = entry["remain_icon"], text = entry["remain_text"];
    // The special picture shows only while time is left; at zero, or if none is given, the plain
    // icon stands in.
    showIfAny(*m_picture, left > 0 && !running.text().empty() ? running : entry["icon"]);
    m_row->gone(left <= 0);
    m_text->text(text.text()).gone(text.text().empty());
    m_time->text(daysText(std::max(left, 0)));
  }
  // Everything is set again because the end of the time changes the picture and hides the row, not
  // just the digits.
  void onTick(const Value& entry) override { updateUI(entry); }

 private:
  Ref<HostImageView> m_picture;
  Ref<HostLinearLayout> m_row;
  Ref<HostLabel> m_text, m_time;
};

class KXWolfRoomCpnAcitvityNewPlayerGift final : public CarouselItem {
 public:
  explicit KXWolfRoomCpnAcitvityNewPlayerGift(HostView& page) : m_picture(addPicture(page)) {
    m_time = page.add<HostLabel>().font(11, Weight::Bold).centerX().bottom(AboveDots);
  }
  void updateUI(const Value& entry) override {
    // Without an icon the picture from before stays.
    if (const std::string icon = entry["icon"].text(); !icon.empty()) m_picture->image(icon);
    m_time->color(entry["type"].num() == 1 ? white() : Color{127, 13, 0});
    onTick(entry);
  }
  void onTick(const Value& entry) override {
    const int left = secondsOf(entry);
    // At zero the text is emptied and the picture remains until the carousel removes the entry.
    m_time->text(left > 0 ? clockText(left) : "");
  }

 private:
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_time;
};

// The carousel counts for it under "left": news that comes late must not turn it back.
class KXWolfRoomCpnAcitvityNoobItem final : public CarouselItem {
 public:
  explicit KXWolfRoomCpnAcitvityNoobItem(HostView& page) {
    HostView& view = addLarge(page);
    m_picture = addPicture(view);
    m_time = view.add<HostLabel>().font(13, Weight::Bold).color({19, 87, 92}).centerX(InMiddle).bottom(AboveDots);
  }
  void updateUI(const Value& entry) override {
    if (const std::string icon = entry["icon"].text(); !icon.empty()) m_picture->image(icon);
    onTick(entry);
  }
  void onTick(const Value& entry) override {
    const int left = asInt(entry["left"]);
    // At zero the label says that the reward can be taken, so this page stays useful after its
    // time has run out.
    m_time->text(left > 0 ? minutesText(left) : "可领取");
  }

 private:
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_time;
};

// What the host has won.
class KXWolfRoomCpnAcitvitySpringHostItem final : public CarouselItem {
 public:
  explicit KXWolfRoomCpnAcitvitySpringHostItem(HostView& page) {
    HostView& view = addLarge(page);
    m_picture = addPicture(view);
    m_reward = view.add<HostLabel>().font(20, Weight::Semibold).color({254, 199, 80}).centerX(InMiddle).bottom(7);
  }
  void updateUI(const Value& entry) override {
    if (const std::string icon = entry["icon"].text(); !icon.empty()) m_picture->image(icon);
    // A negative reward is shown as 0.
    const double reward = std::max(entry["reward"].num(), 0.);
    // Cut to one decimal and not rounded: 12.39 gives 123.9, then 123, then 12.3. The tiny
    // addition keeps a product that falls just short of a whole number from losing a tenth.
    StyledText text(Value(std::floor(reward * 10 + 1e-6) / 10).text());
    m_reward->text(text.add("元", clear(), 16));
  }

 private:
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_reward;
};

class KXWolfRoomCpnActivityNearbyItem final : public CarouselItem {
 public:
  explicit KXWolfRoomCpnActivityNearbyItem(HostView& page) {
    // Narrower than the page: the plate takes the right 60 of 90 and the rest stays empty.
    HostView& plate = page.add<HostView>().size(60, Page.height).right(0).bottom(0).corner(10).clip();
    m_ground = addPicture(plate);
    m_gift = plate.add<HostImageView>().fit(PictureFit::Fit).size(24, 24).centerX().top(0);
    m_time = plate.add<HostLabel>()
                 .font(10)
                 .color(white())
                 .background(black(0.2))
                 .corner(8)
                 .padding({5, 1, 5, 1})
                 .centerX()
                 .bottom(AboveDots);
  }
  void updateUI(const Value& entry) override {
    showIfAny(*m_ground, entry["entry_icon"]);
    showIfAny(*m_gift, entry["icon"]);
    onTick(entry);
  }
  void onTick(const Value& entry) override {
    const int left = secondsOf(entry);
    // The label goes away at zero, so that no empty dark pill is left.
    m_time->text(daysText(std::max(left, 0), true)).gone(left <= 0);
  }

 private:
  Ref<HostImageView> m_ground, m_gift;
  Ref<HostLabel> m_time;
};

// Nothing on it can be touched.
class KXWolfRoomCpnActivityWebItem final : public CarouselItem {
 public:
  KXWolfRoomCpnActivityWebItem(HostView& page, RoomContext& room) : m_web(room, page) {
    // There may be no web view, hence the check. When the web page closes itself, it is taken down
    // here while the item lives on.
    if (m_web.view()) m_web.view()->touchable(false).onClose(m_life, [this] { m_web.destroy(); });
  }
  void updateUI(const Value& entry) override {
    // An entry without an address leaves the loaded page as it is.
    if (const std::string address = entry["goto_url"].text(); !address.empty()) m_web.loadForUser(address);
  }

 private:
  RoomWebPage m_web;
  // Declared after m_web and so destroyed before it: the close handler is cut off before the page
  // it refers to goes.
  Lifetime m_life;
};

}  // namespace

acivity_type typeOf(const Value& entry) {
  using enum acivity_type;
  // Known ids win over the flags: an entry with the id NearbyTask stays that kind even with
  // is_webview 1. Among the flags, is_webview comes before is_quarter.
  switch (asInt(entry["activity_id"])) {
    case NoobTasks: return noob;
    case NewPlayerGift: return newPlayerGift;
    case SpringHost: return spring;
    case NearbyTask: return nearbyTask;
    default: break;
  }
  if (entry["is_webview"].num() == 1) return webView;
  if (entry["is_quarter"].num() == 1) return jds;
  return entry["entry_type"].num() == Monster ? monster : common;
}

std::unique_ptr<CarouselItem> makeCarouselItem(acivity_type type, HostView& page, RoomContext& room,
                                               const CarouselJump& jump) {
  switch (type) {
    case acivity_type::noob: return std::make_unique<KXWolfRoomCpnAcitvityNoobItem>(page);
    case acivity_type::newPlayerGift: return std::make_unique<KXWolfRoomCpnAcitvityNewPlayerGift>(page);
    case acivity_type::spring: return std::make_unique<KXWolfRoomCpnAcitvitySpringHostItem>(page);
    case acivity_type::nearbyTask: return std::make_unique<KXWolfRoomCpnActivityNearbyItem>(page);
    case acivity_type::webView: return std::make_unique<KXWolfRoomCpnActivityWebItem>(page, room);
    case acivity_type::jds: return std::make_unique<KXWolfRoomCpnActivityRankView>(page, jump);
    // Takes common and monster entries alike; they look the same and differ only in that the
    // carousel ignores taps on a monster.
    default: return std::make_unique<KXWolfRoomCpnAcitvityCommonsItem>(page);
  }
}

}  // namespace kx::room
