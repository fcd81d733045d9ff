/*
 * Builds the parts of a worry's page: the head with the worry itself, a row for an answer, and the
 * bar of buttons at the foot. The two cells create their views once in the constructor and keep
 * references to them; fillData then only changes texts, pictures and visibility, so a cell can be
 * filled again with other data. Tap handlers read the stored worry or answer when tapped and so
 * act on what was filled in last. The head also watches the shown post and refreshes itself on
 * news, while choices of order or emotion leave through the callbacks given to the constructors.
 */
#include "nimbus/pages/questions/NimbusHelpRows.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/ContentView.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/Tip.h"
#include "nimbus/pages/questions/MsgTypeSwitchPopView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"

namespace kx::nimbus {
namespace {

// Indexed by the value of AnswerSortType, so the entries must keep the order of the enum: New is 1
// and gives "new" and "最新".
constexpr struct { std::string_view name, title; } Sorts[] = {{"default", "默认"}, {"new", "最新"}};

HostLinearLayout& addRow(HostLinearLayout& column, double above) {
  return column.add<HostLinearLayout>().across().width(Dim::match()).padding({Side, 0, Side, 0}).marginTop(above);
}

// Half the size as corner radius makes the picture round: size 40 gets a corner of 20.
HostImageView& addAvatar(HostView& row, double size) {
  return row.add<HostImageView>().size(size, size).corner(size / 2).background(Line).centerY();
}

// Of both kinds, those that somebody has given.
std::string emotionsOf(const Value& worry) {
  std::string all;
  for (const auto& [key, words] : {std::pair{"comfortNum", "人摸摸头"}, {"angerNum", "人很生气"}}) {
    const double count = worry[key].num();
    // The separator goes in only before a second part, so with comfortNum 0 and angerNum 2 the
    // text starts with the anger count and has no stray dot. With neither above zero the result is
    // empty.
    if (count > 0) all += (all.empty() ? "" : " · ") + countText(count) + words;
  }
  return all;
}

}  // namespace

std::string_view nameOf(AnswerSortType sort) { return Sorts[int(sort)].name; }
std::string_view titleOf(AnswerSortType sort) { return Sorts[int(sort)].title; }

// ---- NimbusHelpHeaderCell

NimbusHelpHeaderCell::NimbusHelpHeaderCell(HostView& cell, NimbusContext& nimbus,
                                           std::function<void(AnswerSortType)> sorts)
    : m_nimbus(nimbus), m_sorts(std::move(sorts)) {
  HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match());
  column.add<HostImageView>().image("nimbus_letter_edge", "nimbus_letter_edge_dark").width(Dim::match()).height(10);
  buildAuthor(column);
  // WorryText adds its own views to this column, so it has to be created between the author row
  // and the counts to stand there on the page.
  m_text = std::make_unique<WorryText>(column, nimbus);
  buildCounts(column);
  column.add<HostView>().width(Dim::match()).height(8).background(Panel).marginTop(12);
  buildSection(column);
}

void NimbusHelpHeaderCell::buildAuthor(HostLinearLayout& column) {
  HostLinearLayout& row = addRow(column, 12);
  // The id is looked up at the tap, since m_worry is still empty while the row is being built.
  row.onTap([this] { m_nimbus.open().gotoProfile(m_worry["userId"], ""); });
  m_avatar = addAvatar(row, 40);
  HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).marginLeft(8).centerY();
  m_name = addText(words, "", 16);
  HostLinearLayout& below = words.add<HostLinearLayout>().across().marginTop(3);
  m_time = addText(below, "", 12, Quiet).centerY();
  m_private = addBadge(below, "仅自己可见", Panel).color(Soft).gone();
}

void NimbusHelpHeaderCell::buildCounts(HostLinearLayout& column) {
  HostLinearLayout& row = addRow(column, 14).height(30);
  HostView& left = row.add<HostView>().weight(1).height(30);
  m_counts = addText(left, "", 13, Quiet).left(0).centerY();
  // Stays gone until fillData finds the worry's "share" flag set.
  m_share = row.add<HostLinearLayout>().across().height(30).gap(4).centerY().gone().onTap([this] { share(); });
  m_share->add<HostImageView>().image("nimbus_share").size(20, 20).centerY();
  m_shares = addText(*m_share, "", 13, Quiet).centerY();
}

void NimbusHelpHeaderCell::buildSection(HostLinearLayout& column) {
  HostLinearLayout& row = addRow(column, 0).height(50);
  m_answers = addText(row, "", 15, Ink, Weight::Medium).weight(1).centerY();
  m_sortButton =
      row.add<HostLinearLayout>().across().height(50).gap(4).centerY().gone().onTap([this] { chooseSort(); });
  m_sortButton->add<HostImageView>().image("nimbus_sort").size(16, 16).centerY();
  m_sortName = addText(*m_sortButton, "", 13, Soft).centerY();
}

// The order is stored and shown before the check for an empty worry, so a change of order is
// visible even without a worry at hand. In that case all the rest, the running watch included,
// stays as it was.
void NimbusHelpHeaderCell::fillData(const Value& worry, int listed, AnswerSortType sort) {
  m_sort = sort;
  m_sortName->text(titleOf(sort));
  if (worry.empty()) return;

  m_worry = worry;
  // Takes the larger number, so the title never states fewer answers than are listed below it:
  // answerNum 3 with 5 listed gives 5, answerNum 40 with 20 listed gives 40.
  const std::int64_t answers = std::max<std::int64_t>(worry["answerNum"].whole(), listed);
  m_answers->text("全部回复 (" + std::to_string(answers) + ")");
  m_sortButton->gone(answers <= 0);
  const Value author = worry["userVo"];
  // Without a photo the picture set before remains.
  if (author.has("photo")) m_avatar->image(pictureOf(m_nimbus, author["photo"].text()));
  m_name->text(nameOf(author));
  if (worry.has("createTimeFormat")) m_time->text(worry["createTimeFormat"].text());
  // The badge needs both conditions: privacy is 1 and the user looking at the page wrote the
  // worry.
  m_private->gone(worry["privacy"].num() != 1 || !sameId(worry["userId"], m_nimbus.user().id()));
  m_text->fillData(worry);
  m_counts->text(emotionsOf(worry));
  m_share->gone(!worry["share"].flag());
  showShares();
  // The watch hangs on m_shown, which is restarted before each new one. Otherwise every refill,
  // including those started by the watch itself, would leave one more watch behind.
  m_shown.restart();
  m_nimbus.posts().watch(worry, m_shown, [this, listed](const Value& news) {
    const std::string type = news["types"].text();
    if (type == "share") showShares();
    // News of shares touch one label, but counts and author appear in several, hence the full
    // refill. It draws from m_worry and takes m_sort as it is by then; `listed` is still the
    // number from the fill that set up this watch.
    if (type == "counts" || type == "author") fillData(m_worry, listed, m_sort);
  });
}

void NimbusHelpHeaderCell::showShares() {
  const double count = m_worry["shareNum"].num();
  // Without shares the label reads as the name of the button instead of a zero.
  m_shares->text(count > 0 ? countText(count) : "转发");
}

void NimbusHelpHeaderCell::share() {
  recordClick(m_nimbus.host(), {.requireId = "16014", .page = "orbelle.content_detail", .action = "list.repost"});
  m_nimbus.actions().handleFeedAction(ActionType::share, m_worry);
}

void NimbusHelpHeaderCell::chooseSort() {
  const Rect button = m_sortButton->frameInWindow();
  // The titles stand in the order of the enum, so the chosen position converts straight back to a
  // sort, 1 being New. The callback uses this cell and is therefore guarded by m_life.
  openTypeSwitch(m_nimbus.page(), {button.right(), button.bottom()},
                 {titleOf(AnswerSortType::Default), titleOf(AnswerSortType::New)}, int(m_sort),
                 m_life.guard([this](int chosen) {
                   // Picking the shown order again does nothing. m_sort is not changed here: that
                   // waits until the owner of the callback calls fillData with the new order.
                   if (AnswerSortType(chosen) != m_sort) m_sorts(AnswerSortType(chosen));
                 }));
}

// ---- NimbusHelpAnswerCell

NimbusHelpAnswerCell::NimbusHelpAnswerCell(HostView& cell, NimbusContext& nimbus) : m_nimbus(nimbus) {
  // Makes a tap handler from a function that picks a user id out of an answer. The id is picked at
  // the tap, so one handler serves each answer the cell is filled with.
  const auto opens = [this](auto whose) { return [this, whose] { m_nimbus.open().gotoProfile(whose(m_answer), ""); }; };
  HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match()).padding({0, 0, 0, 14});
  m_line = column.add<HostView>().height(0.5).left(Side).right(Side).background(Line);

  HostLinearLayout& author = addRow(column, 14);
  // The avatar gets a frame of its own so that the small emotion picture can be pinned to its
  // corner, reaching 3 beyond the right edge and 1 below.
  HostView& face = author.add<HostView>().size(36, 36);
  m_avatar = addAvatar(face, 36);
  m_emotion = face.add<HostImageView>().size(16, 16).right(-3).bottom(-1);
  m_name = addText(author, "", 15).marginLeft(8).centerY();
  for (HostView* part : {&face, static_cast<HostView*>(m_name.get())})
    part->onTap(opens([](const Value& answer) { return answer["userId"]; }));

  // The left inset of 59 lines the text up with the name above if Side is 15: 15 + 36 for the
  // avatar + 8 of margin.
  m_text = addText(column, "", 15).lines(3).lineSpacing(5).foldTail(foldingTail(14)).left(59).right(Side);
  m_text->marginTop(6);
  m_box = column.add<HostLinearLayout>().across().height(36).left(59).right(Side).marginTop(10).corner(18).background(
      Panel);
  m_box->padding({8, 0, 12, 0});
  m_asker = addAvatar(*m_box, 20);
  m_asker->onTap(opens([](const Value& answer) { return answer["commentList"][0]["user"]["userId"]; }));
  m_label = addText(*m_box, "", 13, Soft, Weight::Medium).marginLeft(6).centerY().priority(1);
  m_reply = addText(*m_box, "", 13, Soft).weight(1).centerY();

  HostLinearLayout& info = column.add<HostLinearLayout>().across().left(59).right(Side).marginTop(10);
  m_info = addText(info, "", 12, Quiet).weight(1).centerY();
  m_thanked = addText(info, "求助者感谢了该回复", 12, Quiet).centerY().priority(1);
}

void NimbusHelpAnswerCell::fillData(const Value& answer, bool isFirst) {
  // Set before the check below, so the line follows the cell's position even when the answer is
  // not a map and the old content stays.
  m_line->hidden(isFirst);
  if (!answer.isMap()) return;
  m_answer = answer;
  // Only the first comment is shown in the box; if there is none, the box is hidden further down.
  const Value author = answer["userVo"], reply = answer["commentList"][0];
  m_avatar->image(pictureOf(m_nimbus, author["photo"].text()));
  m_name->text(nameOf(author));
  const int emotion = int(answer["emotion"].num());
  // 1 shows the praise picture and 2 the angry one. Other values also select the angry picture,
  // but the view is gone then.
  m_emotion->gone(emotion != 1 && emotion != 2).image(emotion == 1 ? "nimbus_praise" : "nimbus_angry");
  m_text->text(answer["content"].text());

  m_box->gone(!reply);
  m_asker->image(pictureOf(m_nimbus, reply["user"]["photo"].text()));
  const std::string label = reply["label"].text();
  // A reply without a label is introduced as "求助者：".
  m_label->text((label.empty() ? "求助者" : label) + "：");
  m_reply->text(reply["content"].text());

  m_info->text(answer["createTimeFormat"].text() + " · " + answer["likeNum"].text("0") + "赞同 · " +
               answer["commentNum"].text("0") + "评论");
  m_thanked->gone(!answer["alreadyThanks"].flag());
}

// ---- NimbusHelpAnswerOperationView

NimbusHelpAnswerOperationView::NimbusHelpAnswerOperationView(NimbusContext& nimbus,
                                                             std::function<void(int emotion)> answers) {
  // Two pills of equal weight share the row. The first is split between comfort and anger, the
  // second belongs to the plain reply, which therefore gets twice the width of either.
  height(Height).background(Paper);
  HostLinearLayout& row = add<HostLinearLayout>().across().gap(10).left(Side).right(Side).top(10).height(46);
  const auto pill = [&row]() -> HostLinearLayout& {
    return row.add<HostLinearLayout>().across().weight(1).height(46).corner(23).background(Panel);
  };
  // The tap handler keeps its own copy of `answers`, because the constructor's parameter is gone
  // by the time somebody taps.
  const auto button = [&answers](HostLinearLayout& parent, std::string_view icon, std::string_view text, int emotion) {
    HostView& part = parent.add<HostView>().weight(1).height(46).onTap([answers, emotion] { answers(emotion); });
    HostLinearLayout& words = part.add<HostLinearLayout>().across().gap(5).center();
    words.add<HostImageView>().image(icon).size(20, 20).centerY();
    addText(words, text, 14, Ink, Weight::Medium).centerY();
    return Ref<HostView>(part);
  };
  HostLinearLayout& emotions = pill();
  const Ref<HostView> comfort = button(emotions, "nimbus_praise", "摸头", 1);
  emotions.add<HostView>().size(0.5, 16).centerY().background(Faint);
  button(emotions, "nimbus_angry", "气愤", 2);
  button(pill(), "nimbus_comment", "回复", 0);

  // Waits half a second before pointing at the comfort button. The timer hangs on m_life, and the
  // key is written only when it fires, so a page left earlier does not mark the guide as seen.
  nimbus.page().after(0.5, m_life, [&nimbus, comfort] {
    constexpr std::string_view Key = "key_guide_help_detail_page";
    showTipOnce(nimbus, *comfort, {Key, "点击表达你的态度", 152});
    nimbus.host().preferences.set(Key, "1");
  });
}

}  // namespace kx::nimbus
