/*
 * Edits the title and the options of a vote and announces the result once it is complete. All rows
 * are built at the start, and use() shows the first m_rows of them; adding or removing an option
 * moves contents and visibility, never the views. fill() takes in an earlier setup. confirm()
 * reads the fields back, has faultOf() name what is missing, and turns the rest into a setup with
 * voteSetup(), which the composer receives as an event.
 */
#include "nimbus/pages/composer/NimbusVoteMainView.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/safeClick.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/composer/Wave.h"
#include "platform/Host.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int FewestOptions = 2, LongestTitle = 15, LongestOption = 5;
constexpr double FormSide = 20, RowHeight = 60, FieldHeight = 50, DeleteSize = 44, ButtonArea = 90, ClickTime = 0.1;

// Spaces alone count as nothing, for titles, options and picture paths alike.
bool isBlank(std::string_view text) { return trimmed(text).empty(); }

int picturesOf(const std::vector<VoteOption>& options) {
  return int(std::ranges::count_if(options, [](const VoteOption& option) { return !isBlank(option.image); }));
}

}  // namespace

// Either all options are words or all are pictures, which need none.
std::string_view faultOf(std::string_view title, const std::vector<VoteOption>& options) {
  const int all = int(options.size()), pictures = picturesOf(options);
  if (all < FewestOptions) return "请至少填写两个选项";
  const auto isNamed = [](const VoteOption& option) { return !isBlank(option.text); };
  // One picture among three options is a fault even if all three have words, as 1 is not 3. Three
  // pictures without a word pass.
  const bool isWhole = pictures > 0 ? pictures == all : std::ranges::all_of(options, isNamed);
  return isWhole && !isBlank(title) ? "" : "请完善投票信息";
}

Value voteSetup(std::string_view title, const std::vector<VoteOption>& options) {
  Record list = Value::list();
  for (const VoteOption& option : options) {
    // After faultOf() only an option with a picture can be nameless. It is named by its place, so
    // the third becomes 选项3. The list has not grown yet, hence the 1.
    const std::string text = isBlank(option.text) ? "选项" + std::to_string(list.size() + 1) : option.text;
    list.add(Value::map({{"text", text}, {"image", option.image}}));
  }
  return Value::map({{"title", title}, {"voteInfo", list}, {"type", picturesOf(options) > 0 ? 1 : 0}});
}

// ---- NimbusVoteOptionsView

NimbusVoteOptionsView::NimbusVoteOptionsView(HostView& column, NimbusContext& nimbus, int index,
                                             std::function<void()> deleted)
    : m_nimbus(nimbus) {
  m_view = column.add<HostView>().width(Dim::match()).height(RowHeight);
  m_delete = m_view->add<HostView>().size(DeleteSize, DeleteSize).left(8).centerY().onTap(std::move(deleted));
  HostView& minus = m_delete->add<HostView>().size(18, 18).corner(9).background(Alarm).center();
  minus.add<HostView>().size(8, 1.5).background(white()).center();
  m_field = m_view->add<HostView>().height(FieldHeight).right(FormSide).centerY().corner(8).background(Panel);
  // The 60 on the right keep the words clear of the picture, which takes 38 and stands 6 from the
  // edge.
  m_text = m_field->add<HostEditText>().fill().padding({15, 0, 60, 0}).font(15).color(Ink).cursorColor(Brand);
  m_text->maxLength(LongestOption).singleLine().returnKey(ReturnKey::Done);
  m_text->placeholder("选项" + std::to_string(index + 1) + "，限5字", Quiet);
  m_picture = m_field->add<HostImageView>().size(38, 38).corner(4).right(6).centerY().onTap([this] { tapped(); });
  m_forget = m_field->add<HostView>().size(16, 16).corner(8).background(black(0.5)).right(0).top(0);
  m_forget->add<HostImageView>().image("close").size(8, 8).center();
  m_forget->onTap([this] {
    // The path has to reach the app before showImage() empties it.
    if (const auto& forget = m_nimbus.host().nimbus.deleteImage) forget(Value::map({{"path", m_path}}));
    showImage("");
  });
  // Comes last, since it touches both the picture and its delete mark.
  showImage("");
}

void NimbusVoteOptionsView::show(const VoteOption& option) {
  m_text->text(option.text);
  showImage(option.image);
}

void NimbusVoteOptionsView::use(bool isUsed, bool canDelete) {
  m_view->gone(!isUsed);
  m_delete->gone(!canDelete);
  // With a delete button the field begins at 8 + 44 = 52, without one at 20.
  m_field->left(canDelete ? 8 + DeleteSize : FormSide);
  // A hidden row is emptied, so it comes back blank when an option is added again.
  if (!isUsed) show({});
}

void NimbusVoteOptionsView::showImage(const std::string& path) {
  // The path is the row's only record of its picture: tapped() decides by it, and read() has to
  // match what is seen here.
  m_path = path;
  m_picture->image(path.empty() ? "nimbus_photo" : path).fit(path.empty() ? PictureFit::Fit : PictureFit::Fill);
  m_forget->gone(path.empty());
}

void NimbusVoteOptionsView::tapped() {
  if (!m_path.empty()) return previewPicture(m_nimbus, m_path, m_picture->frameInWindow());
  // Reached only without a picture, so an answer with no path just shows the placeholder again.
  if (const auto& pick = m_nimbus.host().nimbus.pickImage)
    pick(m_life, [this](const Value& picked) { showImage(picked["path"].text()); });
}

// ---- NimbusVoteMainView

NimbusVoteMainView::NimbusVoteMainView(NimbusContext& nimbus, HostView& parent, const Value& setup,
                                       std::function<void()> close)
    : m_nimbus(nimbus), m_close(std::move(close)) {
  PageWindow& window = nimbus.page().window();
  HostView& sheet = parent.add<HostView>().left(0).right(0).bottom(0);
  // Leaves the upper tenth of the page free: 80 of 800.
  window.onSize(m_life, [&sheet](Size page) { sheet.top(0.1 * page.height); });
  sheet.corner(15, Corners::Top).background(Box).onTap([&window] { window.dropFocus(); });
  // A setup with a list of options means an existing vote; it changes the heading, the button and
  // what the rows begin with.
  const bool isEdited = setup["voteInfo"].isList();
  m_scroll = sheet.add<HostScrollView>().width(Dim::match()).top(50).bottom(ButtonArea).indicator(false);
  m_scroll->onTap([&window] { window.dropFocus(); });
  HostLinearLayout& column = m_scroll->add<HostLinearLayout>().width(Dim::match());
  HostLinearLayout& heading = column.add<HostLinearLayout>().across().gap(8).left(FormSide).marginTop(10);
  heading.add<HostImageView>().image("nimbus_vote").size(22, 22).centerY();
  addText(heading, isEdited ? "编辑投票" : "创建投票", 22, Ink, Weight::Semibold).centerY();
  buildTitle(column);
  buildOptions(column);
  buildHead(sheet, isEdited);
  // Both ways end in use(), which needs the rows and the add button to be built.
  if (isEdited) {
    fill(setup);
  } else {
    use(FewestOptions);
  }

  nimbus.page().after(0.5, m_life, [this, &window] {
    // Somebody who is already writing in an option keeps the focus.
    if (!window.typing()) m_title->field().showKeyboard();
  });
  window.onKeyboard(m_life, sheet, [this](PageWindow::Keyboard now) {
    if (now.isUp) return avoidKeyboard(now.height);
    m_scroll->contentInset({});
    m_scroll->scrollToStart(true);
  });
}

void NimbusVoteMainView::buildHead(HostView& sheet, bool isEdited) {
  sheet.add<HostView>().size(36, 4).corner(2).background(Faint).centerX().top(8);
  HostView& close = sheet.add<HostView>().size(44, 44).left(8).top(8).onTap([this] { m_close(); });
  close.add<HostImageView>().image("close_gray").size(16, 16).center();
  m_confirm = sheet.add<HostView>().height(50).left(FormSide).right(FormSide).bottom(30).corner(25).background(Brand);
  m_confirm->onTap([this] { confirm(); });
  addText(*m_confirm, isEdited ? "保存" : "创建", 16, white(), Weight::Medium).center();
}

void NimbusVoteMainView::buildTitle(HostView& column) {
  addText(column, "有趣的标题更能吸引人", 13, Quiet).left(FormSide).marginTop(6);
  m_title = column.add<CountedField>("填写投票标题，限15字", LongestTitle).left(FormSide).right(FormSide).marginTop(20);
}

void NimbusVoteMainView::buildOptions(HostView& column) {
  addText(column, "", 15).text(StyledText("投票选项").add(" *", Alarm)).left(FormSide).marginTop(24).marginBottom(6);
  // The index stays right after removals, because a row keeps its place and only its content
  // moves.
  for (int i = 0; i < MostVoteOptions; ++i)
    m_options.push_back(std::make_unique<NimbusVoteOptionsView>(column, m_nimbus, i, [this, i] { removeOption(i); }));
  m_add = column.add<HostView>().height(FieldHeight).left(FormSide).right(FormSide).marginTop(5);
  m_add->onTap([this] {
    m_nimbus.page().window().dropFocus();
    use(m_rows + 1);
  });
  HostLinearLayout& words = m_add->add<HostLinearLayout>().across().gap(6).left(0).centerY();
  words.add<HostImageView>().image("nimbus_add").size(20, 20).centerY();
  addText(words, "添加选项", 15, Brand).centerY();
}

void NimbusVoteMainView::fill(const Value& setup) {
  const Value options = setup["voteInfo"];
  m_title->write(setup["title"].text());
  // Before the loop, because it sets m_rows. Options beyond MostVoteOptions are left out.
  use(std::min(options.size(), MostVoteOptions));
  for (int i = 0; i < m_rows; ++i)
    m_options[std::size_t(i)]->show({options[i]["text"].text(), options[i]["image"].text()});
}

void NimbusVoteMainView::use(int rows) {
  m_rows = rows;
  // Two arguments: whether this row is shown, and whether it can be deleted. With three rows each
  // of them has a delete button; at two the buttons go, so a vote cannot fall below FewestOptions
  // by deleting.
  for (int i = 0; i < MostVoteOptions; ++i) m_options[std::size_t(i)]->use(i<rows, rows> FewestOptions);
  m_add->gone(rows >= MostVoteOptions);
}

// Those below it move up: a second tap at the same place is not for them, nor is what somebody was writing there.
void NimbusVoteMainView::removeOption(int index) {
  m_nimbus.host().lastTap.renewed(*m_scroll);
  for (int i = index; i < m_rows; ++i) m_options[std::size_t(i)]->input().hideKeyboard();
  // Each row takes over the content of the next. Removing the second of A, B, C puts C in its
  // place, and use() then hides and empties the third row.
  for (int i = index; i + 1 < m_rows; ++i) m_options[std::size_t(i)]->show(m_options[std::size_t(i) + 1]->read());
  use(m_rows - 1);
}

// The line that is written in stays in sight, and the next one too.
void NimbusVoteMainView::avoidKeyboard(double height) {
  const double window = m_nimbus.page().window().size().height;
  for (const auto& option : m_options) {
    if (!option->input().isFocused()) continue;
    // With a window of 800, a keyboard of 300 and a row that ends at 520, this is 520 + 60 + 300 -
    // 800 = 80. At 440 or less nothing has to move.
    const double missing = option->view().frameInWindow().bottom() + RowHeight + height - window;
    if (missing <= 0) return;
    // The inset comes first, as it makes the room at the end that the last rows need to scroll
    // this far.
    m_scroll->contentInset({0, 0, 0, height});
    m_scroll->scrollTo(m_scroll->offset() + missing, true);
  }
}

void NimbusVoteMainView::confirm() {
  safeClick(m_nimbus.page(), *m_confirm, ClickTime);
  recordClick(m_nimbus.host(),
              {.requireId = "17615", .page = "orbelle.publishment", .action = "content.create_button"});
  std::vector<VoteOption> options;
  for (int i = 0; i < m_rows; ++i) options.push_back(m_options[std::size_t(i)]->read());
  const std::string title = m_title->read();
  // The editor stays open with everything written in it, so the user can fill in what is missing.
  if (const std::string_view fault = faultOf(title, options); !fault.empty()) return m_nimbus.toast(fault);
  // Announced before the page closes; closing itself carries no result.
  announce(m_nimbus.host(), "event_publish_vote_finish", voteSetup(title, options));
  m_close();
}

}  // namespace kx::nimbus
