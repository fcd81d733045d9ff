/*
 * Lays out the author's line of a post once, then fills it for one post after another. `setInfo`
 * keeps the post in `m_post` and watches it under `m_shown`; news of it redraws name, thanks and
 * tag from there. Taps go to the card's `m_act`, except those on the rank or the pill of a hot
 * post, which are recorded and lead to its discussion. `showStyledRow` and `setLabelStyle` stand
 * apart from the class, so that other views can draw rows and marks of the same look.
 */
#include "nimbus/cards/InfoView.h"

#include "foundation/color/darkTwins.h"
#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

// Ranks 1 to 3 get the top picture and 4 to 30 the plain one; from 31 on no rank is shown.
constexpr int LastRank = 30, LastTopRank = 3;
constexpr Color PillGround{255, 238, 219}, PillText{96, 52, 4};

// A clear colour counts as not given, and the caller's own stands in for it.
Color orElse(Color color, Color otherwise) { return color.isClear() ? otherwise : color; }

}  // namespace

void setLabelStyle(HostLabel& label, std::string_view text) {
  // An empty mark leaves the label as it was, old words included, so the caller has to hide it, as
  // `setInfo` does.
  if (text.empty()) return;
  label.background(text == "抱抱团" ? Color(255, 151, 105) : Color(137, 177, 255)).color(textPair(white())).text(text);
}

void showStyledRow(HostLinearLayout& row, const Value& content, const StyledGaps& gaps) {
  row.removeAll();
  for (int i = 0; i < content.size(); ++i) {
    const Value item = content[i];
    // `first` asks the row, `last` the content: an item of another type adds nothing, so the one
    // after it can still be first. With gaps of 4, 4 and 3, the items TEXT, IMG, IMG get 0, 4 and
    // 3.
    const bool first = row.children().empty(), last = i + 1 == content.size();
    const std::string color = item["color"].text(), dark = item["darkColor"].text();
    // A pair has three numbers each, a single colour its alpha too.
    const Color ink = orElse(dark.empty() ? StringRGBA(color) : StringRGB(color), PillText);
    if (item["type"].text() == "TEXT") {
      addText(row, item["text"].text(), 12, dark.empty() ? ink : Color::pair(ink, StringRGB(dark)), Weight::Medium)
          .marginLeft(first ? 0 : gaps.text)
          .centerY();
    } else if (item["type"].text() == "IMG") {
      row.add<HostImageView>()
          .image(item["text"].text(), item["darkText"].text())
          .size(12, 12)
          .marginLeft(first  ? 0
                      : last ? gaps.lastPicture
                             : gaps.picture)
          .centerY();
    }
  }
}

InfoView::InfoView(HostView& parent, NimbusContext& nimbus, CardAct act) : m_nimbus(nimbus), m_act(std::move(act)) {
  // The handlers keep `this` and a mere view of the action's name: the object must stay in place
  // while its views live, and the name must be a lasting constant.
  const auto tapped = [this](std::string_view action) {
    return [this, action] {
      if (m_act) m_act(action, {});
    };
  };
  contentView = parent.add<HostView>().width(Dim::match()).height(40).padding({15, 0, 15, 0});
  imgView = contentView->add<HostImageView>().size(40, 40).corner(20).background(Line).left(0).top(0).onTap(
      tapped(ActionType::avatar));
  attitudeView =
      contentView->add<HostImageView>().size(20.5, 20.5).left(21).bottom(0).gone().onTap(tapped(ActionType::avatar));

  // This row and the one below end 76 before the right edge, which leaves room for what `buildEnd`
  // puts there.
  HostLinearLayout& name = contentView->add<HostLinearLayout>().across().height(22).left(48).right(76).top(0);
  titleLabel = addText(name, "", 16).centerY();
  helpIcon = addBadge(name, "求助者", {137, 177, 255}).gone();
  m_ai = addBadge(name, "AI", Color::pair(Brand, {69, 111, 220})).gone();

  HostLinearLayout& below = contentView->add<HostLinearLayout>().across().height(17).left(48).right(76).bottom(0);
  m_hot = below.add<HostImageView>().image("nimbus_hot").size(12, 12).marginRight(2).centerY().gone();
  subtitleLabel = addText(below, "", 12, Quiet).centerY();
  m_tag = addBadge(below, "", Panel).color(Soft).gone();

  // Creates `m_thank` and `btnAnswer`, so it has to run before their taps are set, and after
  // `contentView` exists.
  buildEnd();
  m_thank->onTap(tapped(ActionType::thank));
  btnAnswer->onTap(tapped(ActionType::answer));
}

void InfoView::buildEnd() {
  const auto button = [this](std::string_view text) -> HostLabel& {
    HostLabel& label = addText(*contentView, text, 14, Soft, Weight::Medium).align(Align::Center);
    return label.height(30).minWidth(58).padding({15, 0, 15, 0}).corner(15).background(Panel).right(0).centerY().gone();
  };
  m_thank = button("感谢").font(14);
  btnAnswer = button("回复");
  m_pill = contentView->add<HostLinearLayout>()
               .across()
               .height(25)
               .padding({9, 0, 5, 0})
               .corner(12.5)
               .right(0)
               .centerY()
               .gone();
  m_pill->onTap([this] { gotoHotDiscussion(); });
  m_rank = contentView->add<HostImageView>().size(28, 30).right(0).top(0).gone().onTap([this] { gotoHotDiscussion(); });
  // As a child of the rank picture the number vanishes with it and needs no hiding of its own.
  m_place = addText(*m_rank, "", 12, PillText, Weight::Semibold).centerX().top(9);
}

// Rank, pill and the marks for hot posts and AI are left alone here, so what HotInfoView has
// hidden stays hidden when news arrives.
void InfoView::heard(const Value& news) {
  if (news["types"].text() == "author") showAuthor();
  showThanks();
  showTag();
}

void InfoView::showAuthor() {
  const Value author = m_post["userVo"];
  imgView->image(pictureOf(m_nimbus, author["photo"].text()));
  titleLabel->text(nameOf(author));
}

void InfoView::setInfo(const Value& post, std::string_view timeText, const InfoRow& row) {
  const Value author = post["userVo"];
  // Without an author nothing changes: the line, its watch and `m_post` stay with the post before.
  if (!author) return;
  m_post = post;
  // The key carries the post's id because the same button serves one post after another.
  m_nimbus.host().lastTap.guard(*m_thank, "thank " + post["feedid"].text());
  // Ends the watch on the post before, whose news would otherwise redraw this line. The new watch
  // must start after it.
  m_shown.restart();
  m_nimbus.posts().watch(post, m_shown, [this](const Value& news) { heard(news); });
  m_logmap = row.logmap;
  m_isTrends = row.source == SourceFrom::trends;
  m_isAlone = row.source == SourceFrom::feed_detail;

  showAuthor();
  const int emotion = int(post["emotion"].num());
  // 1 shows praise and 2 anger; for other values the view is gone, so the picture set then doesn't
  // matter.
  attitudeView->gone(emotion != 1 && emotion != 2).image(emotion == 1 ? "nimbus_praise" : "nimbus_angry");
  const std::string mark = author["label"].text();
  setLabelStyle(*helpIcon, mark);
  helpIcon->gone(mark.empty());
  m_ai->gone(!(author["ext"]["companionAi"] == Value(1)));

  m_hot->gone(!m_isTrends);
  subtitleLabel->text(timeText);
  showTag();
  // A card that offers answering has to show this button again after each `setInfo`.
  btnAnswer->gone();
  showThanks();
  // The line may still show either of them from the last post, and at most one comes back.
  m_pill->gone(), m_rank->gone();
  if (post.has("buttonInfo")) m_isTrends ? showRank(row.index) : showPill();
}

// A thanked post keeps its button, but with other words and disabled.
void InfoView::showThanks() {
  const bool done = bool(m_post["alreadyThanks"]);
  m_thank->gone(!m_post["helpUserView"]).text(done ? "已感谢" : "感谢").enabled(!done);
}

// Shown on a post's own page only. Being on top wins: a private post that is also on top reads
// "置顶".
void InfoView::showTag() {
  const bool top = m_post["top"].num() == 1;
  const bool secret = m_post["isOwner"].num() == 1 && m_post["privacy"].num() == 1;
  m_tag->gone(!m_isAlone || (!top && !secret)).text(top ? "置顶" : "仅自己可见");
}

void InfoView::showRank(int index) {
  const bool top = index <= LastTopRank;
  m_rank->gone(index > LastRank).image(top ? "nimbus_rank_top" : "nimbus_rank");
  // Without "content" the picture stays and just the number is blank.
  m_place->text(m_post["buttonInfo"].has("content") ? std::to_string(index) : "").color(top ? PillText : Quiet);
}

void InfoView::showPill() {
  const Value info = m_post["buttonInfo"];
  m_pill->gone(!info.has("content")).background(orElse(StringRGB(info["bgColor"].text()), PillGround));
  showStyledRow(*m_pill, info["content"], {.text = 9, .picture = 1});
}

// The click is recorded whether or not a page opens. If `openGoto` reports failure, the card is
// asked to show the trends instead.
void InfoView::gotoHotDiscussion() {
  recordClick(m_nimbus.host(), {.requireId = m_isTrends ? "17150" : "17147",
                                .page = m_isTrends ? "orbelle.hotdyn" : "orbelle.home",
                                .action = m_isTrends ? "content.hotdyn" : "list.content",
                                .args = m_logmap ? m_logmap : Value::map()});
  if (!m_nimbus.app().openGoto(m_post["buttonInfo"]["action"].text()) && m_act) m_act(ActionType::trends, {});
}

HotInfoView::HotInfoView(HostView& parent, NimbusContext& nimbus, CardAct act)
    : InfoView(parent, nimbus, std::move(act)) {
  titleLabel->color(Color{50, 51, 51});
}

void HotInfoView::setInfo(const Value& post, std::string_view timeText, std::string_view source) {
  InfoView::setInfo(post, timeText, {.source = source});
  // Has to follow the base call, which may just have shown these four.
  m_ai->gone(), m_hot->gone(), m_pill->gone(), m_rank->gone();
}

}  // namespace kx::nimbus
