/*
 * Builds the strips that greet people who enter the room. entryBannerOf picks one of three looks
 * from what the entry brings, and makeEntryBanner builds it; friends have a strip of their own.
 * Each strip lays out its content in its constructor, while the movement comes from
 * WelcomeBanner::slide. The nobles' strips come from the right and override arrived() to bring in
 * their car, if there is one, once they are in place.
 */
#include "game_room/parts/notices/entryBanners.h"

#include <optional>
#include <string>
#include <string_view>

#include "foundation/notices/Film.h"
#include "foundation/notices/linkedPicture.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/widgets/looks.h"
#include "platform/values/Numbers.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Left = 10;
constexpr Color EntryGold{255, 226, 159};

HostLinearLayout& addRow(HostView& to, double gap = 4) {
  return to.add<HostLinearLayout>().across().gap(gap).contentGravity({Align::Start, Align::Center});
}

HostLabel& addText(HostView& to, std::string_view text, double size = 12, Color color = white()) {
  return to.add<HostLabel>().text(text).font(size, Weight::Medium).color(color);
}

HostImageView& addPortrait(HostView& to, const std::string& address, double side) {
  return to.add<HostImageView>()
      .image(address.empty() ? "avatar_placeholder" : address)
      .size(side, side)
      .corner(side / 2);
}

// Guests who hide their fortune, or have no icon for it, get no gap either, since nothing is added
// to the row.
void addFortune(HostView& row, const ChatSender& guest) {
  if (guest.hiddenFortune || guest.fortuneIcon.empty()) return;
  const Size size = getFortuneIconSize(guest.fortune);
  row.add<HostImageView>().image(guest.fortuneIcon).fit(PictureFit::Fit).size(size.width, size.height);
}

// ---- Wealthy users, and friends of somebody here: from the left edge of the page, which may lie beyond their layer

class KXWolfComponentWelcomeView final : public WelcomeBanner {
  // The y of a place counts from the bottom of the layer, because WelcomeBanner lays its strips
  // out that way.
  static constexpr Rect Place{Left, 215, 134, 22};

 public:
  // The strip ends at 10 + 134 = 144, so a shift of -154 hides it with 10 to spare. The space
  // beside the column is added because the strip has to start beyond the page and not just beyond
  // its layer.
  KXWolfComponentWelcomeView(RoomContext& room, const ChatSender& guest)
      : WelcomeBanner(room.page(), Place, {.from = -154 - room.screen().besideColumn()}) {
    corner(Place.height / 2).background(Gradient{{{201, 138, 40}, {122, 78, 34, 0.9}}});
    HostLinearLayout& row = addRow(*this).fill().padding({8, 0, 8, 0});
    addFortune(row, guest);
    addText(row, guest.name).maxWidth(50);
    addText(row, "来了", 12, EntryGold);
  }
};

class KXWolfComponentFriendWelcomeView final : public WelcomeBanner {
  static constexpr Rect Place{Left, 262, 191.5, 49};

 public:
  // The right edge is at 10 + 191.5 = 201.5, so this shift puts it exactly on the edge of the
  // page.
  KXWolfComponentFriendWelcomeView(RoomContext& room, const AddUserToWelcomeQueue& entry)
      : WelcomeBanner(room.page(), Place, {.from = -Place.right() - room.screen().besideColumn()}) {
    const KXWolfBridge& app = room.bridge();
    const ChatSender& guest = entry.guest;
    corner(Place.height / 2).background(Gradient{{{243, 28, 121}, {98, 52, 196, 0.95}}});
    addPortrait(*this, app.pictureUrl(guest.avatar), 35).left(7).centerY();
    addPortrait(*this, app.pictureUrl(entry.friendAvatar), 17).left(29).bottom(5).border(1, white());

    HostLinearLayout& lines = add<HostLinearLayout>().gap(3).left(54).centerY();
    HostLinearLayout& first = addRow(lines, 3).height(18);
    addText(first, guest.name, 13).maxWidth(66.5);
    addFortune(first, guest);
    if (guest.charmLevel > 0) {
      const std::string charm = room.resource("custom/charm/" + std::to_string(guest.charmLevel) + ".png");
      first.add<HostImageView>().image(charm).fit(PictureFit::Fit).size(30, 12);
    }
    addText(lines, entry.friendName + "的亲密好友", 11, white(0.8)).maxWidth(128);
  }
};

// ---- Nobles: from the right, with a skin and a car

class NobleBanner : public WelcomeBanner {
 protected:
  NobleBanner(RoomContext& context, const std::string& car, const Rect& place, const Way& way)
      : WelcomeBanner(context.page(), place, way), room(context), m_car(car) {}

  bool hasCar() const { return !m_car.empty(); }
  // A skin from the entry goes before the usual picture, which is stretched over the same area.
  void addSkin(std::string_view skin, std::string_view usual) {
    addLinkedPicture(page, *this, skin.empty() ? usual : skin, PictureFit::Stretch).fill();
  }
  // An mp4 plays as a film in the still place, an svga gets the movie place, and any other picture
  // the still one. Without a car nothing happens. Called from arrived(), so that the car does not
  // play while the strip is still outside.
  void showCar(const Rect& movie, const Rect& still) {
    if (m_car.ends_with(".mp4")) {
      m_film.emplace(room.page(), room.files(), *this, still);
      m_film->play(m_car);
    } else if (hasCar()) {
      addLinkedPicture(page, *this, m_car).placeAt(m_car.ends_with(".svga") ? movie : still);
    }
  }
  RoomContext& room;

 private:
  const std::string m_car;
  std::optional<Film> m_film;
};

class KXWolfComponentNobilityWelcomeView final : public NobleBanner {
  static constexpr double Height = 55, CarSide = 55, Drift = 10;

 public:
  // The shift takes the left edge of the strip from 10 to the right edge of the page: with a
  // column of 375 and nothing beside it, that is 365. It comes to rest 10 short of its place, and
  // arrived() covers that rest slowly. A car makes the strip 25 wider.
  KXWolfComponentNobilityWelcomeView(RoomContext& context, const AddNormalUserToWelcomeQueue& entry)
      : NobleBanner(context, entry.carSmallSource, {Left, 198.5, entry.carSmallSource.empty() ? 160. : 185., Height},
                    {.from = context.screen().column + context.screen().besideColumn() - Left,
                     .to = Drift,
                     .in = 0.2,
                     .leaveAfter = 2.3}) {
    addSkin(hasCar() ? entry.welcomeBgSkinCar : entry.welcomeBgSkin, "welcome_noble");
    HostLinearLayout& row = addRow(*this).fill().padding({16, 0, 0, 0});
    addBadge(row, entry.guest);
    addText(row, entry.guest.name, 13, EntryGold).maxWidth(45);
    addText(row, "来了", 13);
  }

 private:
  // Guests without a noble level show their fortune instead. A masked guest with an avatar gets
  // that picture in place of the level's icon, but only if the level has an icon at all.
  void addBadge(HostView& row, const ChatSender& guest) const {
    if (guest.nobleLevel <= NobleLevel::level_0) return addFortune(row, guest);
    const NobilityIcon icon = GetNobilityLevelMiniIcon(guest.nobleLevel, guest.superKingRank);
    if (icon.path.empty()) return;
    if (guest.isMasked() && !guest.avatar.empty()) {
      addPortrait(row, room.bridge().pictureUrl(guest.avatar), 18);
    } else {
      row.add<HostImageView>().image(icon.path).fit(PictureFit::Fit).size(icon.size.width, icon.size.height);
    }
  }
  // Replaces the bounce with a slow drift. It ends 0.2 + 2 = 2.2 seconds after the start, just
  // before the strip leaves at 2.3; a longer one would run into the way out, which begins at a
  // shift of 0.
  void arrived() override {
    page.animate(*this).x(Drift, 0).seconds(2).curve(Curve::Linear).start();
    const Rect place{size().width - CarSide, 0, CarSide, CarSide};
    showCar(place, place);
  }
};

class KXWolfComponentNewNobilityWelcomeView final : public NobleBanner {
  static constexpr double Width = 315, Height = 145, Strip = 62.5;  // what it says stands on a strip in its middle

  // The strip begins where the chat does.
  static double bottomIn(const RoomContext& room) {
    // The top of the strip lies (145 + 62.5) / 2 = 103.75 above the bottom of the banner. On a
    // screen 812 high with the chat at 400 the banner stands at 308.25, which puts that top level
    // with the chat's. While chatViewTop is 0, a fixed height is used.
    const double chat = room.store().chat.chatViewTop;
    return chat == 0 ? 198.5 : room.screen().height - chat - (Height + Strip) / 2;
  }

 public:
  KXWolfComponentNewNobilityWelcomeView(RoomContext& context, const AddNormalUserToWelcomeQueue& entry)
      : NobleBanner(context, entry.carSmallSource,
                    // It comes out of the screen's edge, also where that is far from the column in the middle.
                    {-context.screen().besideColumn(), bottomIn(context), Width, Height},
                    {.from = context.screen().width, .in = 0.5, .leaveAfter = 2.5, .out = 0.5}) {
    const ChatSender& guest = entry.guest;
    // The background for entries with a car is a different one from that without, so the choice
    // must agree with what showCar will do.
    addSkin(hasCar() ? entry.nobleWelcomeBgNoIcon : entry.nobleWelcomeBgWithIcon, "welcome_noble_large");
    addPortrait(*this, room.bridge().pictureUrl(guest.avatar), 47).left(22).centerY();
    HostLinearLayout& lines = add<HostLinearLayout>().gap(3).left(78).centerY();
    addText(lines, guest.name, 15, EntryGold).maxWidth(110);
    const std::string_view level = GetNobleLevelName(guest.nobleLevel, guest.superKingRank);
    addText(lines, std::string(level) + "进入了房间", 12);
  }

 private:
  // The movie begins at 315 - 119 + 42.5 = 238.5 and reaches 42.5 beyond the banner's right edge;
  // a still picture stays inside the strip, 10 from its end. Both are centered in height. There is
  // no bounce here.
  void arrived() override {
    constexpr double Movie = 119, Overhang = 42.5;
    showCar({Width - Movie + Overhang, (Height - Movie) / 2, Movie, Movie},
            {Width - Strip - 10, (Height - Strip) / 2, Strip, Strip});
  }
};

}  // namespace

// Joining the two texts asks whether either is filled. The large look needs both a noble level and
// one of its backgrounds. The smaller one needs only a car or a skin, so a guest without a level
// can get it too, while a noble who brings none of these is greeted plainly.
EntryBanner entryBannerOf(const AddNormalUserToWelcomeQueue& entry) {
  const bool isNoble = entry.guest.nobleLevel > NobleLevel::level_0;
  if (isNoble && !(entry.nobleWelcomeBgWithIcon + entry.nobleWelcomeBgNoIcon).empty()) return EntryBanner::NewNobility;
  return (entry.carSmallSource + entry.welcomeBgSkin).empty() ? EntryBanner::Plain : EntryBanner::Nobility;
}

Ref<WelcomeBanner> makeEntryBanner(RoomContext& room, const AddNormalUserToWelcomeQueue& entry) {
  switch (entryBannerOf(entry)) {
    case EntryBanner::NewNobility: return makeRef<KXWolfComponentNewNobilityWelcomeView>(room, entry);
    case EntryBanner::Nobility: return makeRef<KXWolfComponentNobilityWelcomeView>(room, entry);
    // Plain entries end here; their strip needs only the guest, not the skins or the car.
    default: return makeRef<KXWolfComponentWelcomeView>(room, entry.guest);
  }
}

Ref<WelcomeBanner> makeFriendBanner(RoomContext& room, const AddUserToWelcomeQueue& entry) {
  return makeRef<KXWolfComponentFriendWelcomeView>(room, entry);
}

}  // namespace kx::room
