/*
 * Builds the views for a chat line with a sender once, in the constructor, and refills them
 * whenever show() brings another line. show() stores the line and whether it is the system's, and
 * the later steps read both. The name is set before the badges because their places depend on its
 * width, and the rows they take decide where the words begin. Badges and dice are made anew at
 * each show. Taps and long presses end in report(), which passes a ChatCell to the owner. That a
 * dice has been seen is kept in the line's data, so it outlasts the cell.
 */
#include "game_room/parts/chat/ChatUserCell.h"

#include <algorithm>

#include "foundation/logs/RecordUtils.h"
#include "foundation/text/colorText.h"
#include "foundation/widgets/HeadFrame.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/KXDiceView.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

// Compared as numbers with "text_type" in a line's data, so the order counts. Tool (2) and
// Expression (3) replace the words with a picture or a dice; other values leave the words in
// place.
enum TextType : int { Plain, Emote, Tool, Expression };

constexpr double AvatarSize = 35, TagsLeft = 50, TagsRight = 7, ToolSize = 60;
constexpr double SystemLeft = 8, SystemRight = 3, SystemTip = 31;  // of lines without a picture
constexpr double AroundNobility = 18;                              // kept free beside its icon in the system's row
constexpr int MostBadges = 6;

// None is tested first, so a room without a game gets the werewolf rules and gameMode() is not
// asked about it. The constructor stores the result, so a cell keeps its rules even if the game
// changes later.
TagRules rulesFor(const RoomContext& room) {
  const GameType type = room.store().getGameMode();
  const bool werewolf = type == GameType::None || gameMode(type).is(GameMode::Werewolf);
  return werewolf ? TagRules{1, 0.4} : TagRules{2, 0.6};
}

// A game may give its players an edge in place of the picture that they have bought.
bool isColor(std::string_view border) { return border.starts_with('#'); }

ChatBadge roleBadge(int role) { return {.text = role == 2 ? "房主" : "管理", .size = {28, 12}}; }

// Lets the shown badges after the moved one close up, then puts the moved one behind them. Its own
// x serves as the running position: from x 100, followers of 39 and 38.5 points land at 100 and
// 142, and it ends at 183.5. The loop stops at the first hidden badge, and y is left alone, so
// this suits a single row.
void moveToEnd(TagPlaces& places, const std::vector<double>& badges, std::size_t moved) {
  constexpr double Gap = 3;
  double& left = places.at[moved + 1].x;  // the name is the first place
  for (std::size_t next = moved + 1; next < badges.size() && places.shown[next + 1]; ++next) {
    places.at[next + 1].x = left;
    left += badges[next] + Gap;
  }
}

// The width belongs to the kind of medal: type 1 is a still picture, and other types play an
// animation.
ChatBadge medalBadge(const GiftMedal& medal) {
  if (medal.type == 1) return {.picture = medal.icon, .size = {39, 12}};
  return {.svga = medal.svga, .size = {48, 12}};
}

}  // namespace

// The order here is the order beside the name, and it also decides who loses when there are more
// than six, since add() drops what comes after the sixth. Callers may pass a badge without
// checking its source, because one with no picture, animation, text or family is skipped and takes
// no place.
std::vector<ChatBadge> badgesOf(const ChatLine& line, const RoomContext& room) {
  const ChatSender& who = line.from;
  std::vector<ChatBadge> badges;
  const auto add = [&badges](ChatBadge badge) {
    const bool empty = badge.picture.empty() && badge.svga.empty() && badge.text.empty() && badge.family.empty();
    if (!empty && badges.size() < MostBadges) badges.push_back(std::move(badge));
  };
  if (line.kind == NORMAL_MSG && who.role > 0) add(roleBadge(who.role));
  // A masked sender gets at most the role pill; the badges below are drawn from the account behind
  // the mask.
  if (who.isMasked()) return badges;
  if (who.nobleLevel > NobleLevel::level_0) {
    const NobilityIcon icon = GetNobilityLevelMiniIcon(who.nobleLevel, who.superKingRank);
    add({.picture = icon.path, .size = icon.size, .opensNobility = true});
  }
  if (!who.hiddenFortune && who.fortune > 0) add({.picture = who.fortuneIcon, .size = getFortuneIconSize(who.fortune)});
  ChatBadge flush{.picture = who.flushLevel > 0 ? who.flushIcon : "", .size = {30, 12}};
  // In the system's row this badge is added early, so that it is placed before the medal and those
  // after it, and showBadges() later moves it behind them. In other lines it simply takes its turn
  // after the lucky gift icon.
  flush.standsLast = line.kind == SYSTEM_SPECAIL_MSG;
  if (flush.standsLast) add(flush);
  if (who.medal.level > 0) add(medalBadge(who.medal));
  add({.picture = line.data["msgData"]["luckyGiftIcon"].text(), .size = {38.5, 12}});
  if (!flush.standsLast) add(flush);
  if (!who.family["text"].text().empty()) add({.family = who.family});
  if (who.charmLevel > 0)
    add({.picture = room.resource("custom/charm/" + std::to_string(who.charmLevel) + ".png"), .size = {30, 12}});
  add({.picture = line.data["msgData"]["userPkIcon"].text(), .size = {30, 12}});
  return badges;
}

// The rules are read through m_facts because the parameter has already been moved from. That
// relies on m_facts being declared before m_rules in the class.
ChatUserCell::ChatUserCell(HostView& cell, ChatFacts facts)
    : m_facts(std::move(facts)), m_rules(rulesFor(m_facts.room)) {
  HostLinearLayout& column = cell.add<HostLinearLayout>().gap(2).wrap().left(0).top(0).marginBottom(5);
  m_bubble = column.add<HostView>().wrap().corner(10).background(black(0.29));
  m_border = m_bubble->add<HostImageView>().fit(PictureFit::Stretch).left(1).right(3.5).top(0).bottom(0);
  m_diamond = m_bubble->add<HostImageView>().fit(PictureFit::Stretch).left(0).right(0).top(0).bottom(0);

  m_head = m_bubble->add<HostView>().size(AvatarSize, AvatarSize).left(7).top(7).marginBottom(8);
  m_avatar = m_head->add<HostImageView>().fill().corner(AvatarSize / 2);
  m_frame = std::make_unique<HeadFrame>(m_facts.room.page(), *m_head, AvatarSize, HeadFrame::Name);
  m_tags = m_bubble->add<HostView>().top(7);
  m_system = m_tags->add<HostLabel>().text("系统").font(9, Weight::Bold).color(white(0.6)).align(Align::Center);
  m_system->size(28, 16).left(0).top(1).corner(8).background(white(0.2));
  m_name = m_tags->add<HostLabel>().font(12, Weight::Bold).color(white(0.6));
  m_words = m_bubble->add<HostLabel>().font(14, Weight::Bold).color(white()).lines(0).emotes().minHeight(20);
  m_tool = m_bubble->add<HostView>().size(ToolSize, ToolSize).left(52).marginRight(10).marginBottom(10);

  m_tail = column.add<HostLinearLayout>().across().minHeight(13).corner(6.5).background(black(0.1));
  m_tailIcon = m_tail->add<HostImageView>().size(8, 11).marginLeft(5).centerY();
  m_tailText = m_tail->add<HostLabel>().font(9).color(white()).lines(0).margin({3, 0, 6, 0}).centerY();

  // This and the handlers below read the line at the moment of the tap, not at construction, so
  // they follow a reused cell. m_line is null until the first show().
  m_bubble->onTap([this] {
    if (m_ofSystem) report(ChatCell::SystemAction);
  });
  m_avatar->onTap([this] { report(ChatCell::Sender); });
  m_tags->onTap([this] { report(m_ofSystem ? ChatCell::SystemAction : ChatCell::Mention); });
  m_words->onTap([this] {
    report(m_ofSystem ? ChatCell::SystemAction : m_line->asksForAnswer ? ChatCell::Mention : ChatCell::Bubble);
  });
  for (HostView* view :
       {m_bubble.get(), static_cast<HostView*>(m_avatar.get()), m_tags.get(), static_cast<HostView*>(m_words.get())}) {
    view->onLongPress([this] { held(); });
  }
}

ChatUserCell::~ChatUserCell() = default;

// Holding a line mentions its sender, which makes no sense for one's own lines or the system's.
void ChatUserCell::held() const {
  const bool own = m_line->from.kanuid == m_facts.room.bridge().getCurrentKanuId();
  if (!own && !m_ofSystem) report(ChatCell::Mention);
}

// A tap on the nobility icon is recorded and then reported like the others.
void ChatUserCell::report(ChatCell::Code code) const {
  const ChatSender& who = m_line->from;
  ChatCell tapped{.code = code, .kanuid = who.kanuid, .name = who.name};
  if (code == ChatCell::Nobility) {
    recordClick(m_facts.room.host(), {.requireId = "13277",
                                      .page = "wolf.nobles",
                                      .action = "detail_page_button_click",
                                      .args = Value::map({{"button", "click_chatTagbutton"}})});
  }
  // A bubble tap counts only when the border is a bought picture; with no border, or a colour such
  // as "#ff0000", nothing is reported.
  if (code == ChatCell::Bubble && (who.bubble.border.empty() || isColor(who.bubble.border))) return;
  if (code == ChatCell::SystemAction) tapped.action = asInt(m_line->data["text_type"]);
  m_facts.report(tapped);
}

// The order matters: m_ofSystem steers the steps after it, showBadges() measures the name that
// showSender() has set, and it also places the words and the tool. Each step sets both of its
// states, shown and gone, since the cell may have held another kind of line before.
void ChatUserCell::show(const ChatLinePtr& line) {
  m_line = line;
  m_ofSystem = line->kind == SYSTEM_SPECAIL_MSG;
  placeParts();
  showSender(*line);
  showBadges(*line);
  showWords(*line);
  showBubble(*line);
  showTail(line->from.tail);
}

// The system shows no picture of whom it speaks about.
void ChatUserCell::placeParts() {
  m_head->gone(m_ofSystem);
  m_system->gone(!m_ofSystem);
  m_tags->left(m_ofSystem ? SystemLeft : TagsLeft).marginRight(m_ofSystem ? SystemRight : TagsRight);
  m_tags->top(m_ofSystem ? 6 : 7);  // its row is 16 points high, in the middle of the usual 18
  m_words->left(m_ofSystem ? SystemLeft : 52).marginRight(m_ofSystem ? 5 : 10).marginBottom(m_ofSystem ? 7 : 5);
}

void ChatUserCell::showSender(const ChatLine& line) {
  const ChatSender& who = line.from;
  // Head frames are left out of werewolf and undercover games, even if the sender has one. The
  // mode is read at every show, unlike m_rules.
  const Value frame = gameMode(m_facts.room.store().getGameMode()).is(GameMode::Werewolf | GameMode::Undercover)
                          ? Value()
                          : who.headFrame;
  m_avatar->image(m_facts.room.bridge().pictureUrl(who.avatar));
  m_frame->show(frame);
  std::vector<Color> colors;
  if (who.isMasked()) {
    colors = MaskedNameColors;
  } else {
    for (const Value& color : parseJson(who.nameColors).items()) colors.push_back(colorText(color.text(), white()));
  }
  m_name->text(who.name).gradientText(colors);
}

void ChatUserCell::showBadges(const ChatLine& line) {
  const std::vector<ChatBadge> badges = badgesOf(line, m_facts.room);
  // The badges of the line shown before still hang in m_tags and must leave it before new ones are
  // added.
  for (const Ref<HostView>& old : m_badges) old->removeFromParent();
  m_badges.clear();
  std::vector<double> widths;
  for (const ChatBadge& badge : badges) {
    m_badges.push_back(Ref<HostView>(viewOf(badge)));
    // A family badge has no size until its view is filled, so the views are made before the places
    // are worked out.
    widths.push_back(badge.family ? m_badges.back()->naturalWidth() : badge.size.width);
  }
  TagPlaces places = placesOf(widths);
  for (std::size_t i = 0; i < badges.size(); ++i) {
    if (badges[i].standsLast) moveToEnd(places, widths, i);
  }
  // Place 0 is the name's, so badge i stands at place i + 1 throughout.
  m_name->width(places.nameWidth).left(places.at[0].x).top(0).height(18);
  for (std::size_t i = 0; i < m_badges.size(); ++i) {
    const double height = badges[i].family ? 16 : badges[i].size.height;
    // Centres the badge in a row of 18 points: one 12 high starts 3 points down, a family badge of
    // 16 starts 1 down. Badges without room stay in the list, hidden, to keep the indices in step.
    m_badges[i]->left(places.at[i + 1].x).top(places.at[i + 1].y + (18 - height) / 2).gone(!places.shown[i + 1]);
  }
  // One row of tags puts the words of a user's line at 24 and two rows at 42; the tool starts 10
  // points lower.
  const double top = 18 * places.rows + (m_ofSystem ? 7 : 6);
  m_words->top(top);
  m_tool->top(top + 10);
}

// Where the system's one row is too short, the name is cut first.
TagPlaces ChatUserCell::placesOf(const std::vector<double>& badges) {
  // In a cell 260 points wide, a user's name and badges share 260 - 50 - 7 = 203 points.
  if (!m_ofSystem) return placeTags(m_name->naturalWidth(), badges, m_facts.width - TagsLeft - TagsRight, m_rules);
  const bool isNoble = !m_line->from.isMasked() && m_line->from.nobleLevel > NobleLevel::level_0;
  // At the same width the system's row has 249 points, or 231 when a nobility icon needs its free
  // space. SystemTip starts the name behind the 28-point label.
  const double row = m_facts.width - SystemLeft - SystemRight - (isNoble ? AroundNobility : 0);
  const TagPlaces whole = placeInALine(SystemTip, m_name->naturalWidth(), badges, row);
  // If the last entry is shown, the row is accepted as it is. Otherwise the label itself gets a
  // shortened name and is measured again; badges that still do not fit stay hidden. The next
  // showSender() restores the full name.
  if (whole.shown.back()) return whole;
  m_name->text(m_facts.room.bridge().substringToIndex(4, m_line->from.name));
  return placeInALine(SystemTip, m_name->naturalWidth(), badges, row);
}

// The fields are tried in the order family, text, animation, picture, and the first one filled
// decides the view. The view is added to m_tags here, while its position is left to showBadges().
HostView& ChatUserCell::viewOf(const ChatBadge& badge) {
  if (badge.family) {
    KXWolfFamilyBadgeTagView& tag = m_tags->add<KXWolfFamilyBadgeTagView>();
    tag.update(badge.family);
    return tag;
  }
  if (!badge.text.empty()) {
    HostLabel& pill = m_tags->add<HostLabel>().text(badge.text).font(9).color(white()).align(Align::Center);
    return pill.size(badge.size.width, badge.size.height).corner(6).background({224, 184, 77});
  }
  if (!badge.svga.empty()) {
    HostSvgaPlayer& medal = m_tags->add<HostSvgaPlayer>(m_facts.room.page()).size(badge.size.width, badge.size.height);
    medal.play(badge.svga);
    return medal;
  }
  HostImageView& picture =
      m_tags->add<HostImageView>().image(badge.picture).fit(PictureFit::Fit).size(badge.size.width, badge.size.height);
  // In the system's row the icon has no tap of its own.
  if (badge.opensNobility && !m_ofSystem)
    picture.onTap([this] { report(ChatCell::Nobility); }).onLongPress([this] { held(); });
  return picture;
}

void ChatUserCell::showWords(const ChatLine& line) {
  const int type = int(line.data["text_type"].num());
  const bool tool = !m_ofSystem && (type == Tool || type == Expression);
  m_words->gone(tool).text(line.text).color(colorText(line.color, white()));
  m_tool->gone(!tool).removeAll();
  // Drops the dice of the previous line, so a line of plain words does not keep one.
  m_dice.reset();
  if (tool) showTool(line);
}

// A dice rolls once; a line that comes back shows what it has fallen on.
void ChatUserCell::showTool(const ChatLine& line) {
  const Value tool = line.data["text_extra"];
  m_dice = std::make_unique<KXDiceView>(m_facts.room, *m_tool, Size{ToolSize, ToolSize});
  const std::string movie = tool["svga_url"].text(), picture = tool["icon_url"].text();
  const bool seen = line.data["dice_show_num"].num() == 1;
  // A tool with both an animation and a picture plays the first and ends on the second, for 2
  // seconds if no time is given. Without both, an Expression shows its picture, and anything else
  // is a dice whose face is 1 by default.
  if (!movie.empty() && !picture.empty()) {
    if (seen) {
      m_dice->showImage(picture);
    } else {
      m_dice->updateImage(movie, picture, tool["time"].num(2));
    }
  } else if (int(line.data["text_type"].num()) == Expression) {
    m_dice->showImage(picture);
  } else {
    const int face = int(tool["dice_num"].num(1));
    if (seen) {
      m_dice->showDiceImage(face);
    } else {
      m_dice->update(face);
    }
  }
}

// A border is either a picture's address or a colour starting with '#'. A picture replaces the
// dark background, while a colour keeps it and draws a line of 1.5 points around it.
void ChatUserCell::showBubble(const ChatLine& line) {
  const std::string &border = line.from.bubble.border, &diamond = line.from.bubble.diamond;
  const bool isPicture = !border.empty() && !isColor(border);
  m_border->gone(!isPicture).image(isPicture ? border : "");
  m_diamond->gone(diamond.empty()).image(diamond);
  m_bubble->background(isPicture ? clear() : black(0.29));
  m_bubble->border(isColor(border) ? 1.5 : 0, colorText(border, clear()));
}

// The text decides: without it the whole tail goes, even if there is an icon.
void ChatUserCell::showTail(const ChatTail& tail) {
  m_tail->gone(tail.text.empty()).background(colorText(tail.backColor, black(0.1)));
  m_tailIcon->image(tail.icon);
  m_tailText->text(tail.text).color(colorText(tail.textColor, white()));
}

// May be called before the first show(), hence the check for a line.
void ChatUserCell::updateShowing(bool shown) {
  if (!m_line) return;
  // Marks the line itself as seen once it leaves the screen, so showTool() shows the result
  // whichever cell the line returns in. It is set on lines of every kind and read for tools alone.
  if (!shown) m_line->data.set("dice_show_num", 1);
  for (const Ref<HostView>& badge : m_badges) {
    if (auto* medal = dynamic_cast<HostSvgaPlayer*>(badge.get())) shown ? medal->stepTo(0, true) : medal->stop();
  }
  if (shown) m_frame->playAgain();
}

}  // namespace kx::room
