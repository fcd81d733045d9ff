/*
 * Builds the bar's second row and keeps it current: at the left the ranks, the notice banner and
 * the chip that explains the game, at the right four tags, each in a turning box of its own. The
 * game's mode and the romantic info decide which boxes show. Both then go through
 * refreshRightScrollStatus, which finds out whether gift wishes are offered and has
 * showGiftWishEntrance set the rows. Taps leave through the clicked callback, the board callbacks
 * or the host's navigator.
 */
#include "game_room/parts/top_bar/TopBarLowerRow.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr double NoticeWidth = 73.5;
enum BoardTab : int { WorldRecord = 1, BestOfToday = 2 };

std::string giftWishPage(const RoomContext& room) {
  const std::string& address = serviceAddress(room, room.settings().scripts);
  const Value prm = Value::map({
      {"ext", ""},
      {"fold", Value::map({{"compat", 1}, {"color", "#66000000"}, {"clickable", 1}})},
      {"entry", "activitySweet"},
      {"m_ext", Value::map()},
      {"source", ""},
      {"url", address + "KXWolfMain.vela?_bid=1001852&showLoading=0&gotoType=2&type=1"},
  });
  // prm goes in as a string of JSON, not as a map, and so does cb_prm below; the action itself
  // stays a map until the whole is written out.
  const Value action =
      Value::map({{"a", "goto_universal_velapage"}, {"t", "礼物心愿页"}, {"a_id", ""}, {"prm", toJson(prm)}});
  return toJson(
      Value::map({{"cb_path", " "}, {"cb_url", " "}, {"cb_prm", toJson(Value::map({{"source", ""}}))}, {"m", action}}));
}

}  // namespace

TopBarLowerRow::TopBarLowerRow(RoomContext& room, HostView& row, TopBar::Clicked clicked, TopBarBoards boards)
    : m_room(room), m_clicked(std::move(clicked)), m_boards(std::move(boards)) {
  // Where there isn't room for all, the left half gives way.
  HostLinearLayout& halves = row.add<HostLinearLayout>().across().gap(5).left(10).right(10).centerY();
  // The weight gives this half the width that the right one leaves, and clip cuts off what doesn't
  // fit.
  addLeft(halves.add<HostView>().weight(1).height(LowerRowHeight).clip());
  addRight(halves);
  room.events().on<LuckyGiftEntrance>(m_life, [this](const LuckyGiftEntrance& gift) { luckyGift(gift.data); });
}

// ---- Building it

void TopBarLowerRow::safely(HostView& view, std::function<void()> tapped) const {
  // The handler belongs to the view, so a plain reference to it is enough; a Ref would make the
  // view keep itself alive.
  view.onTap([&page = m_room.page(), &view, tapped = std::move(tapped)] {
    safeClick(page, view);
    tapped();
  });
}

void TopBarLowerRow::addLeft(HostView& row) {
  HostLinearLayout& left = row.add<HostLinearLayout>().across().gap(5).centerY();
  m_rank = left.add<KXWolfRoomCpnRankVerticalScrollView>(m_room, [this] {
    m_room.api().DDStatistic("room005");
    m_clicked(TopBar::Boards, Value::map());
  });

  const Ref<HostView> notice = makeChip("房间公告", [this] {
    m_room.api().DDStatistic("room004");
    m_clicked(TopBar::Notice, Value::map());
  });
  m_luckyGift = makeRef<HostImageView>();
  m_luckyGift->image("lucky_gift").size(NoticeWidth, LowerRowHeight);
  m_noticeBanner = left.add<KXNoticeBannerView>(m_room.page(), LowerRowHeight);
  // The notice comes first because reset returns to the first row; the gift picture has its turn
  // only after luckyGift has started the banner.
  m_noticeBanner->width(NoticeWidth).setRows({notice, m_luckyGift});

  m_howToPlay = makeChip("玩法说明", [this] { m_clicked(TopBar::Introduction, Value::map()); });
  m_howToPlay->gone();
  left.insert(m_howToPlay);
}

void TopBarLowerRow::addRight(HostView& row) {
  const Ref<HostLinearLayout> charm = makeChip("魅力之星", [this] { m_clicked(TopBar::CharmStar, Value::map()); });
  // Relies on makeChip adding the label before the arrow. Another first child there would make
  // this cast wrong.
  m_charmText = Ref<HostLabel>(static_cast<HostLabel&>(*charm->children().front()));
  m_tags[charmStar].view = charm;
  m_tags[romantic].view = makeRomanticTag();
  m_tags[todayCouple].view =
      makeBoardTag("今日情侣", {80, LowerRowHeight}, {{{255, 94, 148}, {196, 70, 226}}}, m_boards.lovers);
  for (const Align side : {Align::Start, Align::End}) {
    HostView& heart = m_tags[todayCouple].view->add<HostImageView>().image("heart_white").size(8, 8);
    heart.gravity({side, Align::Center}).margin({6.5, 0, 6.5, 0});
  }
  m_tags[bestHunter].view =
      makeBoardTag("今日最佳猎人", {102, 18}, {{{62, 140, 206}, {86, 92, 226}}}, m_boards.hunters);

  HostLinearLayout& right = row.add<HostLinearLayout>().across().gap(5).centerY();
  // The order of m_tags is the order of the boxes from left to right.
  for (Tag& tag : m_tags) tag.box = right.add<KXWolfUnlimitedVerticalScrollView>(m_room.page(), LowerRowHeight);
  // These wait for the mode or the romantic info. The charm star's box isn't hidden here;
  // updateCharmRank decides on it.
  for (const CPNTopFlag tag : {romantic, todayCouple, bestHunter}) m_tags[tag].box->gone();
}

Ref<HostLinearLayout> TopBarLowerRow::makeChip(std::string_view text, std::function<void()> tapped,
                                               double textAlpha) const {
  const Ref<HostLinearLayout> chip = makeRef<HostLinearLayout>();
  chip->across().gap(3).height(LowerRowHeight).padding({7, 0, 5, 0}).corner(LowerRowHeight / 2).background(black(0.2));
  chip->add<HostLabel>().text(text).font(11, Weight::Medium).color(white(textAlpha)).centerY();
  chip->add<HostImageView>().image("arrow_right").size(12, 12).centerY();
  safely(*chip, std::move(tapped));
  return chip;
}

Ref<HostLinearLayout> TopBarLowerRow::makeRomanticTag() {
  constexpr double Side = 17;
  const Ref<HostLinearLayout> tag = makeChip(
      "zire", [this] { m_clicked(TopBar::LoveRooms, Value::map()); }, 1);
  tag->padding({5, 0, 5, 0}).background(Gradient{{{187, 30, 237}, {163, 72, 255}}});
  for (std::size_t i = 0; i < 2; ++i) {
    const Ref<HostImageView> avatar = m_romanticAvatars[i] = makeRef<HostImageView>();
    // The margin of -8 pulls the second picture over the first; with the chip's gap of 3 they
    // overlap by 5. Both stay gone until refreshRomanticTag has an address for them.
    avatar->size(Side, Side).corner(Side / 2).centerY().marginLeft(i == 0 ? 0 : -8).gone();
    // Places 0 and 1 put the pictures before the chip's label and arrow.
    tag->insert(avatar, int(i));
  }
  return tag;
}

Ref<HostView> TopBarLowerRow::makeBoardTag(std::string_view text, Size size, Gradient ground,
                                           std::function<void(int)> open) const {
  const Ref<HostView> tag = makeRef<HostView>();
  tag->size(size.width, size.height).centerY().corner(size.height / 2).background(std::move(ground));
  tag->add<HostLabel>().text(text).font(11).color(white()).align(Align::Center).center();
  // A tap leads to tab 2, while autoOpenRankListPage asks for tab 1.
  safely(*tag, [open = std::move(open)] { open(BestOfToday); });
  return tag;
}

Ref<HostView> TopBarLowerRow::makeWishTag() const {
  // The empty action only fills makeChip's parameter; the real one is set below.
  const Ref<HostLinearLayout> tag = makeChip(
      "心愿礼物", [] {}, 1);
  tag->gap(5).background(Gradient{{{255, 60, 144}, Magenta}}).onTap([&room = m_room] {
    room.host().navigator.open(giftWishPage(room));
  });
  return tag;
}

// ---- At the left

void TopBarLowerRow::refreshRoomRank(const Value& record) const { m_rank->refreshRankData(record); }
void TopBarLowerRow::refreshHeadlinesEntry(const Value& entrance) const { m_rank->refreshHeadlinesData(entrance); }

void TopBarLowerRow::luckyGift(const Value& entrance) const {
  // Any value but 1 brings the banner back to the notice and stops it there.
  if (entrance["isShow"].num() != 1) return m_noticeBanner->reset();
  // The address is copied into the handler, which outlives the message. It is set before the
  // start, so that the picture leads to the right page by the time it slides in.
  m_luckyGift->onTap([&room = m_room, gotoUrl = entrance["gotoStr"].text()] { room.host().navigator.open(gotoUrl); });
  m_noticeBanner->start();
}

// ---- At the right

void TopBarLowerRow::updateCharmRank() {
  const GameMode::Star star = gameMode(m_room.store().getGameMode()).star;
  const std::string_view charm = getModeRankEntranceInfo(m_room);
  m_charmText->text(charm);
  // A mode has one star, so at most one of these three boxes shows. The charm star also needs a
  // text: in a charm mode with an empty one, none of them does. The romantic box is left to
  // refreshRomanticTag.
  m_tags[charmStar].box->gone(star != GameMode::Star::Charm || charm.empty());
  m_tags[todayCouple].box->gone(star != GameMode::Star::Couple);
  m_tags[bestHunter].box->gone(star != GameMode::Star::Hunter);
  refreshRightScrollStatus();
}

void TopBarLowerRow::refreshRomanticTag(const Value& info) {
  const bool hidden = info["hidden"].flag();
  m_tags[romantic].box->gone(hidden);
  if (hidden) return;
  refreshRightScrollStatus();
  constexpr std::pair<std::string_view, std::string_view> people[] = {{"dating_guest", "datingGuestAvatar"},
                                                                      {"dating_object", "datingObjectAvatar"}};
  for (std::size_t i = 0; i < 2; ++i) {
    // The avatar inside dating_guest goes first, and datingGuestAvatar stands in when it is
    // absent; the second person works the same way.
    const std::string avatar = info[people[i].first]["avatar"].text(info[people[i].second].text());
    m_romanticAvatars[i]->image(avatar.empty() ? "" : m_room.bridge().pictureUrl(avatar)).gone(avatar.empty());
  }
}

// Another mode may have begun before the answer for the one before.
void TopBarLowerRow::refreshRightScrollStatus() {
  // Ends what still hangs on m_wishes, both a call under way and a wait of 0.1 seconds, so that
  // only the latest request sets the rows.
  m_wishes.restart();
  const auto answered = [this](bool offered) {
    m_room.page().after(0.1, m_wishes, [this, offered] { showGiftWishEntrance(offered); });
  };
  // A mode without gift wishes needs no call, but its tags still have to get their rows, so it
  // takes the same path with false.
  if (!gameMode(m_room.store().getGameMode()).is(GameMode::GiftWishes)) return answered(false);
  // A failed call or a reply without data counts as not offered, and the tags are shown without
  // the wish.
  m_room.api().call(op::requestGiftWishEntrance, {}, m_wishes,
                    [answered](const ApiReply& reply) { answered(reply.ok && bool(reply.reply["data"])); });
}

// Two tags side by side lead there once.
void TopBarLowerRow::showGiftWishEntrance(bool offered) {
  for (const CPNTopFlag flag : {charmStar, romantic, todayCouple, bestHunter}) {
    // A hidden box keeps its former rows; it gets new ones from the next refresh that finds it
    // shown.
    if (!shows(flag)) continue;
    const Tag& tag = m_tags[flag];
    KXWolfUnlimitedVerticalScrollView::Rows rows{tag.view};
    // With charm star and romantic tag both shown, only the romantic one gets the wish; a charm
    // star alone gets it itself. Each box needs a wish tag of its own, because a view can hang in
    // one parent only.
    if (offered && !(flag == charmStar && shows(romantic))) rows.push_back(makeWishTag());
    tag.box->setRows(rows);
    // With a single row start runs no timer, so the tag just stands there.
    tag.box->start();
  }
}

void TopBarLowerRow::autoOpenRankListPage(int honeyPage, int hunterPage) const {
  // The couples' board goes first: if both pages are 1, the hunters' board isn't opened. Each
  // board opens only while its tag is shown.
  if (honeyPage == 1) {
    if (shows(todayCouple)) m_boards.lovers(WorldRecord);
  } else if (hunterPage == 1 && shows(bestHunter)) {
    m_boards.hunters(WorldRecord);
  }
}

}  // namespace kx::room
