#pragma once
#include "nimbus/cards/FeedBaseCell.h"

// The kinds of cards, by the theme of a post.
namespace kx::nimbus {

class TextCell final : public FeedBaseCell {  // also of pictures and votes: what a post has is shown
 public:
  TextCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) {
    addExtras();
    addBottom();
  }
};

// A worry, which strangers may answer.
class HelpCell final : public FeedBaseCell {
 public:
  HelpCell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  void showAnswers() { m_answers->text(post()["answerNum"].text("0") + "人回复"); }
  Ref<HostLinearLayout> m_row;
  Ref<HostView> m_faces;
  Ref<HostLabel> m_answers;
  Lifetime m_shown;  // as long as it shows this post
};

// An answer, with the worry that it is about.
class AnswerCell final : public FeedBaseCell {
 public:
  AnswerCell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  void openQuestion() const;
  Ref<HostLabel> m_question;
};

// Something that somebody wrote about another post.
class CommentCell final : public FeedBaseCell {
 public:
  CommentCell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  void openWriter() const;
  void showWriter() const;
  void requestCommentLike();
  void heard(const Value& news);
  void openPost(std::string_view missing, std::string_view area, std::string_view source) const;
  Value comment() const { return post()["commentItem"]; }
  Ref<HostLabel> m_text, m_wave;
  Lifetime m_shown;  // as long as it shows this post
  Lifetime m_life;
};

// The feature's own account.
class AssistantCell final : public FeedBaseCell {
 public:
  AssistantCell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  Ref<HostLabel> m_text;
  Ref<HostImageView> m_picture;
};

// A recommendation, which says all by itself and may hold somebody's post.
class Theme8Cell final : public FeedBaseCell {
 public:
  Theme8Cell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  std::string subtitle() const override { return post()["outerItem"]["recommendFormat"].text(); }
  void showAuthor(const Value& outer);
  void showButton(const Value& button);
  void openContent(std::string_view area) const;
  Value m_outer;
  Ref<HostLinearLayout> m_block;
  Ref<HostLabel> m_text, m_below;
  Ref<HostImageView> m_picture;
  std::unique_ptr<FeedAudioPartyView> m_party;
};

}  // namespace kx::nimbus
