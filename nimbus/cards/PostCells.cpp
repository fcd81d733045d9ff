/*
 * Builds the cards for worries, answers, comments, the feature's own account and recommendations
 * on the frame that FeedBaseCell lays out. A constructor adds the views once; fillData may run
 * again with another post, so it calls the base's version first and then overwrites or hides what
 * this kind shows differently. A missing value must hide or reset its view, or the previous post's
 * would stay. Tap handlers set in a constructor ask post(), comment() or m_outer when the finger
 * comes. HelpCell and CommentCell also watch their post until m_shown restarts.
 */
#include "nimbus/cards/PostCells.h"

#include "foundation/color/darkTwins.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"

namespace kx::nimbus {
namespace {

constexpr Color AssistantMark{111, 151, 255};
constexpr double PictureSide = 180, FaceSide = 18, FaceStep = 13;

HostLabel& addWords(HostLinearLayout& column, double size, int lines, Color color = Ink,
                    Weight weight = Weight::Regular) {
  return addText(column, "", size, color, weight).lines(lines).lineSpacing(4).left(Side).right(Side).marginTop(10);
}

// An empty text hides the badge, so a reused card drops the mark of the post before.
void showMark(HostLabel& badge, std::string_view text) {
  badge.text(text).color(textPair(white())).background(AssistantMark).gone(text.empty());
}

void showPicture(HostImageView& view, std::string_view address) { view.gone(address.empty()).image(address); }

}  // namespace

// ---- Worry

HelpCell::HelpCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner, ContentView::Worry) {
  m_row = column().add<HostLinearLayout>().across().height(FaceSide).left(Side).marginTop(10).marginBottom(14);
  m_faces = m_row->add<HostView>().height(FaceSide);
  m_answers = addText(*m_row, "", 12, Quiet).centerY();
  addBottom();
}

void HelpCell::fillData(const Value& item, int row) {
  FeedBaseCell::fillData(item, row);
  hideBottom();
  const Value pictures = post()["answerPics"];
  m_faces->removeAll();
  // Three faces start at 0, 13 and 26, so the last ends at 44 and the width of 48 leaves 4 before
  // the words; one face gets 22. Without faces the whole view goes.
  m_faces->gone(pictures.empty()).width(pictures.size() * FaceStep + 9);
  // Counted down so that the first face, at the left, is added last and lies over its neighbour.
  for (int i = pictures.size(); i-- > 0;) {
    m_faces->add<HostImageView>()
        .image(pictureOf(nimbus(), pictures[i].text()))
        .size(FaceSide, FaceSide)
        .corner(FaceSide / 2)
        .border(1, white())
        .left(i * FaceStep)
        .centerY();
  }
  showAnswers();
  // Ends the watch of the post shown before; otherwise its news would still reach this card.
  m_shown.restart();
  // The news itself is ignored: showAnswers reads the number from the post again.
  nimbus().posts().watch(post(), m_shown, [this](const Value&) { showAnswers(); });
  m_info.btnAnswer->text("回复").gone(false);
  const std::string mark = post()["userVo"]["label"].text();
  setLabelStyle(*m_info.helpIcon, mark.empty() ? "求助者" : mark);
  m_info.helpIcon->gone(false);
}

// ---- Answer

AnswerCell::AnswerCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) {
  m_content.messageLabel().lines(3);
  HostLinearLayout& panel =
      column().add<HostLinearLayout>().across().left(Side).right(Side).marginTop(10).corner(4).background(Panel);
  panel.padding({8, 8, 12, 8}).onTap([this] { openQuestion(); });
  panel.add<HostImageView>().image("nimbus_question").size(40, 40).marginRight(8).centerY();
  m_question = addText(panel, "", 14, Soft).lines(2).centerY();
  addBottom();
}

void AnswerCell::fillData(const Value& item, int row) {
  FeedBaseCell::fillData(item, row);
  m_question->text(post()["title"].text());
}

// The click is recorded whether or not the worry opens. openGoto tells by its result whether it
// led anywhere, and a post without a refGoto ends in the notice that the worry is hidden.
void AnswerCell::openQuestion() const {
  handleClickAreaAction(nimbus().host(), ActionType::recHelp, logmap(), owner().from);
  if (!nimbus().app().openGoto(post()["refGoto"].text())) nimbus().toast("内容已被设置为仅求助者可见", 1);
}

// ---- Comment

CommentCell::CommentCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) {
  // The comment takes the place of the post's own content, which moves to the panel below it.
  m_content.contentView().gone();
  m_text = addWords(column(), 15, 4, Ink, Weight::Medium).emotes();
  // A plain owner would name the constructor's parameter, which this lambda does not capture;
  // this-> reaches the method.
  m_text->onTap([this] { openPost("该评论已删除", ActionType::commentContent, this->owner().from); });
  HostView& panel = column()
                        .add<HostView>()
                        .left(Side)
                        .right(Side)
                        .marginTop(8)
                        .padding({12, 10, 12, 10})
                        .corner(4)
                        .background(Panel);
  m_wave = addText(panel, "", 12, Soft, Weight::Medium).lines(2).lineSpacing(4).width(Dim::match());
  panel.onTap([this] { openPost("该电波已删除", ActionType::text, ""); });
  addBottom();
  m_bottom->aboutComment([this] { requestCommentLike(); });
  m_info.imgView->onTap([this] { openWriter(); });
}

void CommentCell::fillData(const Value& item, int row) {
  FeedBaseCell::fillData(item, row);
  const Value comment = this->comment();
  // Restarted before the early return, so that a post without a comment also ends the watch of the
  // one before. Such a post keeps what the base has put in the author's line and the bar.
  m_shown.restart();
  m_text->gone(!comment);
  m_wave->parent()->gone(!comment);
  if (!comment) return;
  nimbus().posts().watch(post(), m_shown, [this](const Value& news) { heard(news); });
  showWriter();
  const std::string text = comment["content"].text();
  m_info.helpIcon->gone();
  m_text->text(text).gone(text.empty());
  m_wave->text(post()["content"].text());
  // Overwrites what the base showed: with 70 likes on the post and 7 on the comment, the bar says
  // 7.
  m_bottom->showLikes({isOne(comment["isLike"]), int(comment["likeCount"].num())});
  m_bottom->showComments(comment["childCount"].num());
}

// The notice about a missing post and the record of the tap are independent: a tap that opens
// nothing is recorded too.
void CommentCell::openPost(std::string_view missing, std::string_view area, std::string_view source) const {
  if (!nimbus().app().openGoto(post()["detailGoto"].text())) nimbus().toast(missing, 1);
  handleClickAreaAction(nimbus().host(), area, logmap(), source);
}

void CommentCell::openWriter() const {
  const Value id = comment()["user"]["userId"];
  // Also the way out when the post has no comment, since a missing user gives an empty id.
  if (id.text().empty()) return;
  nimbus().open().gotoProfile(id, "nimbus_feed_cell");
  recordCard("16077", "list.avatar");
}

// The line of the post's author shows who wrote the comment.
void CommentCell::showWriter() const {
  const Value user = comment()["user"];
  m_info.imgView->image(pictureOf(nimbus(), user["photo"].text()));
  m_info.titleLabel->text(nameOf(user));
}

void CommentCell::requestCommentLike() {
  if (!comment()) return;
  // Holds the comment that was liked and not this card, which may show another post, or be gone,
  // when the answer comes. The request is tied to the life of the context.
  const auto done = [&posts = nimbus().posts(), liked = comment()](const ApiReply& reply, bool) {
    // An answer without a map in data changes no count. Otherwise Posts takes the change in, and
    // it returns to the bar through heard.
    if (reply.reply["data"].isMap()) posts.commentLiked(liked, reply.data);
  };
  nimbus().posts().likeComment(comment(), "feed", nimbus().life(), done);
}

// The news says what has changed; the numbers are read from the comment. News of other types, such
// as the post's own counts, is left alone here.
void CommentCell::heard(const Value& news) {
  const std::string type = news["types"].text();
  if (type == "author") showWriter();
  if (type == "comment.like") m_bottom->changeLikes({isOne(comment()["isLike"]), int(comment()["likeCount"].num())});
  if (type == "comment.replies") m_bottom->showComments(comment()["childCount"].num());
}

// ---- Assistant

AssistantCell::AssistantCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) {
  m_content.contentView().gone();
  m_text = addWords(column(), 15, 6).foldTail(foldingTail());
  m_picture = column()
                  .add<HostImageView>()
                  .size(PictureSide, PictureSide)
                  .corner(4)
                  .marginLeft(Side)
                  .marginTop(10)
                  .marginBottom(15);
  addBottom();
}

void AssistantCell::fillData(const Value& item, int row) {
  FeedBaseCell::fillData(item, row);
  hideBottom();
  const std::string picture = post()["pics"][0]["small"].text(), button = post()["buttonContent"].text();
  // One view keeps the 15 at the card's end: the picture when there is one, which has it as its
  // own margin, otherwise the text.
  m_text->text(post()["content"].text()).marginBottom(picture.empty() ? 15 : 0);
  showPicture(*m_picture, picture);
  m_info.btnAnswer->text(button.empty() ? "查看" : button).gone(false);
  m_info.btnAnswer->onTap([this] { nimbus().app().openGoto(post()["detailGoto"].text()); });
  showMark(*m_info.helpIcon, post()["userVo"]["label"].text());
}

// ---- Recommendation

Theme8Cell::Theme8Cell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) {
  m_content.contentView().gone();
  m_text = addWords(column(), 15, 6).emotes().foldTail(foldingTail());
  m_text->onTap([this] { openContent(ActionType::text); });
  m_block = column().add<HostLinearLayout>().left(Side).right(Side).marginBottom(15);
  m_party = std::make_unique<FeedAudioPartyView>(*m_block, owner.nimbus);
  m_picture = m_block->add<HostImageView>().size(PictureSide, PictureSide).corner(4).marginTop(10).onTap([this] {
    openContent(ActionType::image);
  });
  m_below = addText(*m_block, "", 12, Quiet).marginTop(10).swallow();
  m_info.btnAnswer->height(25).minWidth(66).corner(12.5).top(0);
  addBottom();
  column().onTap([this] { openContent(ActionType::mask); });
}

void Theme8Cell::fillData(const Value& item, int row) {
  FeedBaseCell::fillData(item, row);
  hideBottom();
  // Kept for openContent, which reads its target from here at the time of a tap.
  m_outer = post()["outerItem"];
  const std::string below = m_outer["leftBottomDesc"].text();
  m_text->text(m_outer["content"].text());
  m_below->text(below).gone(below.empty());
  showPicture(*m_picture, m_outer["pics"][0]["small"].text());
  m_party->fillData(post()["feedVo"], logmap());
  showAuthor(m_outer["userVo"]);
  showButton(m_outer["button"]);
}

void Theme8Cell::showAuthor(const Value& author) {
  m_info.titleLabel->text(author["name"].text());
  m_info.imgView->image(pictureOf(nimbus(), author["photo"].text()));
  m_info.subtitleLabel->text(subtitle());
  showMark(*m_info.helpIcon, author["label"].text());
  // The target belongs to this author, so the handler is made anew with each fill.
  const auto open = [this, to = author["avatarGoto"].text()] {
    recordCard("17219", "list.avatar");
    nimbus().app().openGoto(to);
  };
  for (HostView* part : {static_cast<HostView*>(m_info.contentView.get()), static_cast<HostView*>(m_info.imgView.get()),
                         static_cast<HostView*>(m_info.attitudeView.get())}) {
    part->onTap(open);
  }
}

void Theme8Cell::showButton(const Value& button) {
  const std::string text = button["text"].text(), ground = button["bgColor"].text(), ink = button["textColor"].text();
  m_info.btnAnswer->text(text).gone(text.empty()).font(12, Weight::Medium);
  // Colours are set in both cases, as a reused button may still wear those of another post.
  m_info.btnAnswer->background(ground.empty() ? Brand : StringRGB(ground))
      .color(ink.empty() ? textPair(white()) : StringRGB(ink));
  m_info.btnAnswer->onTap([this, to = button["btnGoto"].text()] { nimbus().app().openGoto(to); });
}

void Theme8Cell::openContent(std::string_view area) const {
  nimbus().app().openGoto(m_outer["contentGoto"].text());
  handleClickAreaAction(nimbus().host(), area, logmap(), SourceFrom::feed);
}

}  // namespace kx::nimbus
