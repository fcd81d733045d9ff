/*
 * Builds and fills a row with a picture, texts, a state and buttons, in variants given by the bits
 * of look. The constructor chooses by them which views exist, and the show methods choose by the
 * same bits what is seen, so the two must change together. fillData hands the row's parts to these
 * methods; appear and disappear start and stop the friends' pictures.
 */
#include "live_feed/cells/StreamerCell.h"

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "foundation/text/colorText.h"
#include "live_feed/core/LiveContext.h"

namespace kx::live {
namespace {

constexpr double BadgeOverlap = 8;  // between the row's lower edge and a badge on the picture

// An empty address hides the view, so callers pass an empty Value to switch a picture off.
void showPicture(HostImageView& view, const Value& address) { view.image(address.text()).gone(address.text().empty()); }

HostLabel& addQuietText(HostView& parent) { return parent.add<HostLabel>().font(13).color(textPair(Quiet)).centerY(); }

}  // namespace

HostImageView& addAvatar(HostView& parent) {
  HostImageView& avatar = parent.add<HostImageView>();
  avatar.size(StreamerCell::Avatar, StreamerCell::Avatar).corner(StreamerCell::Avatar / 2).center();
  avatar.background(Color::pair({240, 240, 240}, black(0.1)));
  addDarkMask(avatar, StreamerCell::Avatar / 2);
  return avatar;
}

StreamerCell::StreamerCell(HostView& cell, LiveContext& live, int look) : m_look(look) {
  auto& all = cell.add<HostLinearLayout>().width(Dim::match());
  auto& row = all.add<HostLinearLayout>().across().width(Dim::match()).height(Height);

  HostView& head = row.add<HostView>().size(Avatar, Height).clip();
  // Only one of m_friends and m_avatar is ever set; fillData tells by m_friends which one to fill.
  if (is(WithFriends)) {
    m_friends.emplace(head, live.page());
  } else {
    m_avatar = addAvatar(head);
  }
  addTexts(row);
  addRightPart(row, live);
  // The picture ends (73 - 55) / 2 = 9 above the row's lower edge, so at 8 the badge reaches 1
  // below it. Rows without New get theirs in addRightPart, so m_badge is set for each look.
  if (is(New)) m_badge = head.add<LiveBadge>().centerX().bottom(BadgeOverlap);

  m_predictions = all.add<HostLabel>().font(13).lines(0).lineSpacing(5).corner(6).padding({10, 8, 10, 8}).gone();
  // Begins at 65 or 62, near the texts at 55 + 8 = 63; the negative margin pulls it 10 up into the
  // row.
  m_predictions->margin({is(New) ? Avatar + 10 : Avatar + 7, -10, 0, 11});
  m_predictions->color(Color::pair({130, 130, 130}, white(0.4))).background(Color::pair({249, 249, 249}, white(0.1)));
}

void StreamerCell::addTexts(HostView& row) {
  auto& texts = row.add<HostLinearLayout>().gap(4).weight(1).marginLeft(8).centerY();
  m_title = texts.add<HostLabel>().font(16).color(textPair(Ink));
  auto& line = texts.add<HostLinearLayout>().across().gap(4);
  m_relation = line.add<HostImageView>().height(16).centerY().gone();
  m_subImage = line.add<HostImageView>().height(13).centerY().gone();
  m_subTitle = line.add<HostLabel>().font(13).centerY();
  m_subRightTitle = addQuietText(line).priority(1);
  m_subRightImage = line.add<HostImageView>().height(13).priority(1).centerY().gone();
}

void StreamerCell::addRightPart(HostView& row, LiveContext& live) {
  auto& right = row.add<HostLinearLayout>().across().gap(8).priority(10).marginLeft(10).centerY();
  if (!is(New)) m_badge = right.add<LiveBadge>().centerY();
  m_liveStatusText = addQuietText(right);
  m_topLiveStatusText = right.add<HostLabel>().font(13).color(white()).background(Azure).centerY();
  m_topLiveStatusText->height(30).corner(15).padding({10, 0, 10, 0});
  if (is(Recommended)) m_follow.emplace(right, live, FollowButton::Outlined);
  // Added for each look; showState hides it unless New is set.
  m_enterText = addEnterButton(right);
}

// ---- A row

void StreamerCell::fillData(const Record& row) {
  m_title->text(row["first_title"].text());
  if (m_friends) {
    m_friends->show(row["friendImgs"]);
  } else {
    m_avatar->image(row["living_img"].text());
  }
  showSubTitle(row);
  showLabel(is(WithFriends) ? Value() : row["label"]);
  showState(row);
  showPredictions(is(Recommended) ? Value() : row["prediction"]);
  if (m_follow) m_follow->fillData(row);
}

void StreamerCell::showSubTitle(const Value& row) {
  const std::string picture = row["second_title_img"].text();
  showPicture(*m_subImage, row["second_title_img"]);
  // A second_title_img takes the place of both the words and this icon, which is otherwise for New
  // rows without friends.
  showPicture(*m_relation, picture.empty() && is(New) && !is(WithFriends) ? row["relationTypeIcon"] : Value());
  m_subTitle->text(picture.empty() ? row["second_title"].text() : "");
  m_subTitle->color(textPair(colorText('#' + row["second_gradient_start"].text(), Quiet)));
}

void StreamerCell::showLabel(const Value& label) {
  showPicture(*m_subRightImage, label["label_img"]);
  const std::string words = label["label_img"].text().empty() ? label["label_desc"].text() : "";
  m_subRightTitle->text(words).gone(words.empty());
}

// Those on top of the list show their own words and nothing else.
void StreamerCell::showState(const Value& row) {
  const bool isTop = !is(WithFriends) && row["is_top_list"].flag();
  const LiveType type = liveTypeOf(row);
  // A New row without friends that is live shows the badge and the button to enter. With
  // is_top_list set, isLive turns false: the badge gets Unknown, the words go into the filled
  // label and, unless Recommended is set too, the button goes. The range test below depends on the
  // order of the values in LiveType.
  const bool isLive = !isTop && type != LiveType::NotLive;
  // Rows with friends have no words for the others.
  const bool isSaid = !is(WithFriends) || (type >= LiveType::Official && type <= LiveType::Linking);
  const std::string words = row["living_text"].text();
  m_badge->show(isLive && isSaid ? type : LiveType::Unknown);
  m_topLiveStatusText->text(words).gone(!isTop);
  // Left for rows that are not live: top rows have the filled label, live ones the badge, and
  // Recommended rows do without.
  m_liveStatusText->text(words).gone(isTop || isLive || is(Recommended));
  m_enterText->gone(!is(New) || !(is(Recommended) || (isLive && isSaid)));
}

void StreamerCell::showPredictions(const Value& predictions) {
  std::string all;
  // Three spaces follow each entry and keep it apart from the next; an empty list leaves no text
  // and hides the label.
  for (const Value& prediction : predictions.items()) all += prediction.text() + "   ";
  m_predictions->text(all).gone(all.empty());
}

void StreamerCell::appear() {
  if (m_friends) m_friends->startMove();
}

void StreamerCell::disappear() {
  if (m_friends) m_friends->stopMove();
}

}  // namespace kx::live
