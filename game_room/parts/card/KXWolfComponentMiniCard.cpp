/*
 * Builds the whole card in its constructor, from the ground to the corner labels, and afterwards
 * answers the taps on it. m_masked is settled once from the data and picks what is shown and what
 * can be tapped. Taps go out through m_in, and those that leave the card end in removeCard(),
 * which dismisses the sheet around it. Delayed work hangs on m_life and on the life inside
 * m_effects, and both restart in silenced().
 */
#include "game_room/parts/card/KXWolfComponentMiniCard.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/toast/KZToast.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/card/cardBadges.h"
#include "game_room/parts/card/cardSections.h"
#include "game_room/parts/card/coupleBanner.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr Color Charcoal{48, 48, 48}, MaskGold{255, 208, 75}, ButtonDivider{236, 236, 240};
// CornerTop is 102 / 2 + 15 = 66, which is 15 below the upper edge of the ground.
constexpr double AvatarSize = 80, RowHeight = 55, CornerTop = KXWolfComponentMiniCard::HeadSize / 2 + 15;

HostLabel& addLine(HostLinearLayout& column, std::string_view text, double size, Color color) {
  return column.add<HostLabel>().text(text).font(size).color(color).align(Align::Center).centerX();
}

}  // namespace

// The answer is a set of CardButton bits. One's own card in TYPE_ROOM with a leaveSeatFlag and
// sendsOwnGifts gives 4 | 8 = 12; outside the two room types it gives 0. A card of type 0 goes
// through the switch even when it is one's own.
unsigned cardButtons(const MiniCardData& card, bool sendsOwnGifts) {
  const bool inRoom = card.type == TYPE_ROOM || card.type == TYPE_ROOM_LMXW;
  if (card.type != 0 && card.isSelf) {
    const bool leaves = card.type == TYPE_ROOM && card.opened.leaveSeatFlag.has_value();
    return GiftButton * unsigned(inRoom && sendsOwnGifts) | LeaveButton * unsigned(leaves);
  }
  switch (card.type) {
    case TYPE_ROOM_LMXW: return FollowButton | GiftButton;
    case TYPE_HALL:
    case TYPE_ROOM_RANK: return FollowButton;
    case TYPE_WOLF_FAMILY_IM: return MentionButton | FollowButton;
    default: return MentionButton | FollowButton | GiftButton;
  }
}

// The type decides first, then the subtype. The three managing subtypes look at the game alone and
// not at isSelf, so one's own card can offer the menu while no game is played. Other subtypes,
// apart from the two for nobody, need another user's card.
bool showsManage(const MiniCardData& card, bool playsGame) {
  if (card.type != TYPE_ROOM && card.type != TYPE_ROOM_LMXW && card.type != TYPE_WOLF_FAMILY_IM) return false;
  switch (card.subtype) {
    case NobodyOnSelf:
    case NobodyOnUser: return false;
    case ManagingSelf:
    case ManagerOnOwner:
    case ManagerOnManager: return !playsGame;
    default: return !card.isSelf;
  }
}

// Members are initialized in the order of their declaration, so m_data has to stay declared above
// m_masked and m_menu, which read it after `data` has been moved away.
KXWolfComponentMiniCard::KXWolfComponentMiniCard(const MiniCardPage& in, PopoverContainerView& sheet, MiniCardData data)
    : m_in(in),
      m_sheet(sheet),
      m_data(std::move(data)),
      m_masked(m_data.person.isMasked()),
      m_scale(ScreenMetrics::of(in.page).scale),
      m_effects(in, *this),
      m_menu(in, m_data, [this] { removeCard(); }) {
  width(Dim::match());
  // The ground goes in before the column, and the corner after it, so that the later views lie
  // over the earlier ones.
  addGround();
  HostLinearLayout& column = add<HostLinearLayout>().width(Dim::match());
  addHead(column);
  addName(column);
  if (m_masked) {
    addMaskNotes(column);
  } else {
    addFacts(column);
    addSections(column);
  }
  addCouple(column);
  addButtons(column);
  addCorner();
  if (!m_masked) addNobility();
}

// The effects keep a life of their own, so restarting m_life alone would let a delayed entrance
// still begin.
void KXWolfComponentMiniCard::silenced() {
  m_life.restart();
  m_effects.stop();
}

// ---- Who he is

void KXWolfComponentMiniCard::addGround() {
  add<HostView>()
      .left(0)
      .right(0)
      .top(HeadSize / 2)
      .bottom(0)
      .background(m_masked ? Charcoal : white())
      .corner(10, Corners::Top);
  const std::string skin = m_data.reply["nobility_infos"]["card_skin"]["big_card_pic"].text();
  // The skin starts at 30, which is 21 above the ground's upper edge at 51. A masked card goes
  // without it even when the reply names one.
  if (!m_masked && !skin.empty())
    add<HostImageView>().image(skin).fit(PictureFit::Fill).width(Dim::match()).height(170).top(30);
}

void KXWolfComponentMiniCard::addHead(HostLinearLayout& column) {
  HostView& head = column.add<HostView>().size(HeadSize, HeadSize).centerX();
  if (!m_masked) {
    // A circle of 82 behind the avatar of 80: it shows as a white ring 1 wide and casts the
    // shadow.
    HostView& disc = head.add<HostView>().size(AvatarSize + 2, AvatarSize + 2).corner(AvatarSize / 2 + 1).center();
    disc.background(white()).shadow({black(0.12), {0, 2}, 8});
  }
  const std::string picture = m_in.pictureUrl(m_data.person.avatar);
  HostImageView& avatar = head.add<HostImageView>().image(picture.empty() ? "avatar_placeholder" : picture);
  avatar.size(AvatarSize, AvatarSize).corner(AvatarSize / 2).center();
  // Neither the picture nor the name of a masked user takes a tap, so the card does not lead to
  // his profile.
  if (!m_masked) avatar.onTap([this] { openProfile(); });
  m_frame.emplace(m_in.page, head, AvatarSize);
  m_frame->show(m_data.user()["headFrame"]);
}

void KXWolfComponentMiniCard::addName(HostLinearLayout& column) {
  HostLabel& name =
      addLine(column, m_data.person.name, 17, TITLE_COL).font(17, Weight::Bold).height(24).maxWidth(240 * m_scale);
  if (m_masked) {
    name.gradientText({{237, 178, 42}, {255, 226, 159}, {239, 185, 53}});
  } else {
    name.onTap([this] { openProfile(); });
  }
}

void KXWolfComponentMiniCard::addFacts(HostLinearLayout& column) {
  HostLinearLayout& badges = column.add<HostLinearLayout>().across().gap(5).height(18).marginTop(8).centerX();
  addCardBadges(badges, m_in.page, m_data, [this](const HostView& charm) { showCharm(charm); });

  const Value user = m_data.user();
  const std::string city = user["city"].text(), distance = user["distance"].text();
  // Each half has its own substitute: an empty city with the distance "2km" reads "未知 · 2km".
  const std::string place = (city.empty() ? "未知" : city) + " · " + (distance.empty() ? "隐身" : distance);
  addLine(column, place, 12, Muted).height(18).marginTop(7.5);
  // Records belong to cards of TYPE_ROOM; elsewhere the text stays empty and no line is added, so
  // no gap is left either.
  const std::string record = m_data.type == TYPE_ROOM ? recordText(user["record"]) : "";
  if (!record.empty()) addLine(column, record, 12, Muted).height(18).marginTop(7.5);
}

void KXWolfComponentMiniCard::addMaskNotes(HostLinearLayout& column) {
  const bool own = m_data.isSelf;
  const auto addNote = [&column](std::string_view text, Insets around, double height) {
    addLine(column, text, 12, white(0.35)).padding(around).height(height);
  };
  addNote(own ? "您已开启蒙面人身份，可在特权设置页关闭" : "该用户已达到星沙夜局皇帝等级以上", {0, 50, 0, 0}, 68);
  // On one's own card this note is empty but keeps its height of 44, so the notes take 68 + 44 =
  // 112 on both kinds of masked card.
  addNote(own ? "" : "已开启尊贵蒙面人身份", {0, 0, 0, 26}, 44);
}

// ---- What he has

void KXWolfComponentMiniCard::addSections(HostLinearLayout& column) {
  const std::vector<CardSection> sections = sectionsOf(m_data);
  if (sections.empty()) return;
  const double height = 45 * m_scale;
  HostView* row = nullptr;
  // Up to three sections stand centred; from the fourth on they scroll sideways, and the margin at
  // both ends moves into the row as padding so that it scrolls along.
  if (sections.size() > 3) {
    HostScrollView& scroll = column.add<HostScrollView>()
                                 .across()
                                 .indicator(false)
                                 .width(Dim::match())
                                 .height(height)
                                 .margin({0, 7.5, 0, 7.5});
    row = &scroll.add<HostLinearLayout>().across().gap(5.5 * m_scale).height(height).padding({19.5, 0, 19.5, 0});
  } else {
    row = &column.add<HostLinearLayout>().across().gap(5.5 * m_scale).height(height).margin({0, 7.5, 0, 7.5}).centerX();
  }
  for (const CardSection& section : sections) {
    HostView& card = addSection(*row, m_in.page, section, m_scale);
    // The section is captured by value, since the vector is gone when this method returns. One
    // without target, relations or statistic takes no tap.
    if (!section.gotoText.empty() || section.relations || !section.statistic.empty())
      card.onTap([this, section] { open(section); });
  }
}

// The steps do not exclude each other: one section may show relations, log, open a page and close
// the card. Closing comes last, after everything that starts from the card. Relations without a
// user id are passed over, and not logged.
void KXWolfComponentMiniCard::open(const CardSection& section) {
  if (section.relations) {
    const std::string user = m_data.user()["kanuid"].text();
    if (!user.empty()) {
      m_in.clickLog("newpaimai011");
      m_in.showRelations(user);
    }
  }
  if (!section.statistic.empty()) m_in.clickLog(section.statistic);
  open(section.gotoText);
  if (section.closes) removeCard();
}

// A masked user's pair stays hidden with him: its animation would show his face.
void KXWolfComponentMiniCard::addCouple(HostLinearLayout& column) {
  // An empty CardCouple has no record, so a masked card takes the same way out as a user without a
  // pair: straight to the top bar.
  const CardCouple couple = m_masked ? CardCouple{} : coupleOf(m_data, m_in.page.host().user.id);
  const auto topBar = [this] { m_effects.playTopBar(m_data.reply["nobility_infos"]["profile_topbar"]); };
  if (!couple.record) return topBar();
  m_in.clickLog("zlkcp_show");
  addCoupleBanner(column, m_in, couple, m_scale, [this] { removeCard(); });
  // topBar is handed over and not called here, so that the ornament does not run into the pair's
  // SVGA animation.
  m_effects.playEntrance(couple.record, topBar);
}

void KXWolfComponentMiniCard::addNobility() {
  const Value user = m_data.user();
  const int level = int(user["nobility_level"].num());
  const NobilityIcon icon = GetNobilityLevelIcon(level, NobilityIconType::Small, int(user["super_level"].num()));
  // A level up to level_0 leaves the corner bare, and so does one for which no icon path is found.
  if (level <= NobleLevel::level_0 || icon.path.empty()) return;
  HostImageView& view =
      add<HostImageView>().image(icon.path).size(icon.size.width, icon.size.height).left(15).top(CornerTop);
  const std::string page = m_data.reply["nobility_infos"]["nobility_goto"].text();
  if (!page.empty()) view.onTap([this, page] { open(page); });
}

// Below the badge, or above it where the screen ends. A tap anywhere takes it away.
void KXWolfComponentMiniCard::showCharm(const HostView& badge) {
  constexpr Size Box{174, 56};
  constexpr double ArrowLeft = 115, RoomNeeded = 80;
  const Color ground = m_in.isHall() ? Azure : Blue;
  m_charmCover = m_sheet.add<HostView>().fill().onLeave([this] { m_charmCover.reset(); });
  const Ref<HostLabel> words = makeRef<HostLabel>();
  words->text(charmText(m_data.user(), m_in.isHall() ? "人气魅力值" : "魅力值"))
      .font(13)
      .color(white())
      .align(Align::Center)
      .lines(2)
      .padding({5, 10, 5, 10});
  words->size(Box.width, Box.height).corner(5).background(ground);
  // The middle of the badge's upper edge, taken through window coordinates because badge and tip
  // lie in different branches of the sheet.
  const Point at = m_sheet.fromWindow(badge.toWindow({badge.size().width / 2, 0}));
  // The 80 cover the offset of 14 and the box of 56. In a sheet 800 high, a badge at 700 gets its
  // tip below, at 714; one at 730 would need 810 and gets it above, at 729.
  const bool isBelow = at.y + RoomNeeded <= m_sheet.size().height;
  m_charmTip.emplace(*m_charmCover);
  m_charmTip->show(words, {.at = {at.x, at.y + (isBelow ? 14 : -1)},
                           .type = isBelow ? BubbleTipView::upType : BubbleTipView::downType,
                           .relativeX = ArrowLeft,
                           .color = ground});
  // The tip goes when the phone is folded; its cover would take the next tap.
  if (PageWindow* window = m_charmCover->window())
    window->onSizeChanged(*m_charmCover, [this](Size) { m_charmCover.reset(); });
}

// ---- What one may do

HostLabel& KXWolfComponentMiniCard::addButton(HostLinearLayout& row, std::string_view text, Color color,
                                              std::function<void()> tapped) {
  // A divider goes before every button but the first, so callers only add buttons in order. Equal
  // weights then share out the width.
  if (!row.children().empty())
    row.add<HostView>().size(0.5, 35).background(m_masked ? white(0.1) : ButtonDivider).centerY();
  HostLabel& button = row.add<HostLabel>().text(text).font(15).color(color).align(Align::Center);
  return button.height(RowHeight).weight(1).onTap(std::move(tapped));
}

void KXWolfComponentMiniCard::addButtons(HostLinearLayout& column) {
  constexpr unsigned Anywhere = FollowButton;  // nobody is mentioned, or given anything, without a room
  // Outside a room only the follow bit can survive: 7 & 2 leaves 2, and the 12 of one's own card
  // becomes 0.
  const unsigned buttons = cardButtons(m_data, m_in.sendsOwnGifts()) & (m_in.isInRoom() ? ~0U : Anywhere);
  const Color ink = m_masked ? MaskGold : TITLE_COL;
  // Without buttons the line turns clear but stays, so the space above the foot remains the same.
  column.add<HostView>()
      .width(Dim::match())
      .height(0.5)
      .marginTop(16)
      .background(!buttons   ? clear()
                  : m_masked ? white(0.1)
                             : ButtonDivider);
  HostLinearLayout& row = column.add<HostLinearLayout>().across().width(Dim::match());
  if (buttons & MentionButton) {
    // A masked user is written "@他" in any case, so the label does not tell that she is a woman.
    const bool isWoman = !m_masked && m_data.person.isWoman();
    addButton(row, isWoman ? "@她" : "@他", ink, [this] {
      if (!m_in.mention(m_data)) return;
      m_in.page.window().statusBarLight(true);
      removeCard();
    });
  }
  if (buttons & FollowButton) {
    // m_follow has to be set before showFollowed(), which writes to it. It stays empty on a card
    // without this button.
    m_follow = addButton(row, "加关注", ink, [this] { follow(); });
    if (m_data.user()["is_follow"].num() == 1) showFollowed();
  }
  if (buttons & GiftButton) addButton(row, "送礼物", m_masked ? MaskGold : Magenta, [this] { sendGift(); });
  // cardButtons() sets this bit only when leaveSeatFlag has a value, which is what allows the
  // handler to dereference it.
  if (buttons & LeaveButton) {
    addButton(row, "离座", ink, [this] {
      if (m_in.leaveSeat(*m_data.opened.leaveSeatFlag)) removeCard();
    });
  }
  // This button does not depend on the bits above, so it also appears where the row is empty. Its
  // tap closes the card even without a setting_goto, since open() passes over an empty text.
  if (m_masked && m_data.isSelf) {
    HostLabel& settings = column.add<HostLabel>()
                              .text("设置")
                              .font(15)
                              .color(TITLE_COL)
                              .align(Align::Center)
                              .width(Dim::match())
                              .height(RowHeight);
    settings.background({255, 218, 73}).onTap([this] {
      open(m_data.reply["setting_goto"].text());
      removeCard();
    });
  }
  // On iOS the card grows by the height of the home bar, which keeps the last buttons clear of it.
  if (m_in.page.host().system.isIos()) column.add<HostView>().height(m_in.page.window().homeBarHeight());
}

void KXWolfComponentMiniCard::addCorner() {
  // 5 from the right and the label's own padding of 10 put the text 15 from the edge, as far as
  // the nobility badge is on the left.
  HostLinearLayout& row = add<HostLinearLayout>().across().top(CornerTop).right(5);
  const auto addLabel = [&row](std::string_view text, std::function<void()> tapped) {
    if (!row.children().empty()) row.add<HostView>().size(0.5, 14).background(Muted.withAlpha(0.5)).centerY();
    row.add<HostLabel>().text(text).font(13).color(Muted).height(20).padding({10, 0, 10, 0}).onTap(std::move(tapped));
  };
  // One's own card never offers a report, though it may offer the menu; if neither label applies,
  // the row stays empty.
  const bool canReport =
      m_data.type == TYPE_ROOM || m_data.type == TYPE_ROOM_LMXW || m_data.type == TYPE_WOLF_FAMILY_IM;
  if (showsManage(m_data, m_in.playsGame())) addLabel("管理", [this] { m_menu.show(); });
  if (canReport && !m_data.isSelf) addLabel("举报", [this] { report(); });
}

void KXWolfComponentMiniCard::follow() {
  // The button stands on masked cards too, so the refusal comes here, before any request is sent.
  if (m_masked) return KZToast(m_in.page, "对方已隐藏身份，无法关注", {.seconds = 1});
  // The request gets the host's life, so it does not depend on the card staying open. Changing the
  // button hangs on m_life, because it touches views that go with the card.
  m_in.provider.call(addFollowAPI, {{"remoteid", m_data.opened.kanuid}}, m_in.page.host().life(),
                     sayAnswer(m_in.page, "关注成功"), m_life, [this](const ApiReply& reply) {
                       if (isDone(reply)) showFollowed();
                     });
}

void KXWolfComponentMiniCard::showFollowed() {
  // Runs while the card is built for a user already followed, and again after a successful
  // request. Taking the handler away keeps a second tap from sending another.
  m_follow->text("已关注").color(m_masked ? MaskGold.withAlpha(0.4) : Quiet).onTap(nullptr);
}

void KXWolfComponentMiniCard::sendGift() {
  m_in.clickLog("zlkgift");
  // The tap is logged in either case, but the card stays when openGifts() answers false.
  if (m_in.openGifts(m_data)) removeCard();
}

void KXWolfComponentMiniCard::report() {
  const MiniCardRequest& of = m_data.opened;
  const std::string page = m_in.appAddress + "inc/report/center/index?type=" + std::to_string(of.roomtype) +
                           "&cid=" + of.roomid + "&kanuid=" + of.kanuid;
  // The page has a query of its own, so it is encoded whole: a bare "&cid=" would end redirect_uri
  // and count as a parameter of authorize, while "%26cid%3D" stays inside it.
  open("[查看详情|url|" + m_in.appAddress + "authorize?redirect_uri=" + urlEncoded(page) + ']');
  removeCard();
}

void KXWolfComponentMiniCard::open(const std::string& gotoText) const {
  if (!gotoText.empty()) m_in.open(gotoText);
}

// The card lives until the running event has ended, so that whoever closes it may go on.
void KXWolfComponentMiniCard::removeCard() {
  // This Ref has to be taken before dismiss(): the tap handlers that lead here are owned by views
  // inside the sheet, and would otherwise be destroyed while they run.
  m_in.page.loop().retire(std::make_shared<Ref<HostView>>(m_sheet));
  m_sheet.dismiss(false);
}

}  // namespace kx::room
