#pragma once
#include <memory>
#include <string>

#include "nimbus/cards/CommentViews.h"
#include "nimbus/cards/ContentView.h"
#include "nimbus/cards/FeedCellBottomView.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/cards/PartyViews.h"

namespace kx::nimbus {

// Anything that a row of a feed may be shown as. It is made once for a cell and filled for each row that the cell
// shows.
class FeedRow {
 public:
  virtual ~FeedRow() = default;
  virtual void fillData(const Value& item, int row) = 0;
};

// A post: its author, what it says, and what can be done about it. A kind of card derives from it, calls the builders
// below in its constructor, with its own views between them, and fills those after the base has filled its parts:
//
//   AnswerCell::AnswerCell(HostView& cell, const CardOwner& owner) : FeedBaseCell(cell, owner) { addQuestion();
//   addBottom(); }
class FeedBaseCell : public FeedRow {
  const CardOwner& m_owner;
  const Ref<HostLinearLayout> m_column;

 public:
  void fillData(const Value& item, int row) override;

 protected:
  FeedBaseCell(HostView& cell, const CardOwner& owner, ContentView::Kind kind = ContentView::Wave);
  ~FeedBaseCell() override;
  void addExtras();  // discussion, picked comment and tail, where a post has them
  void addBottom();

  NimbusContext& nimbus() const { return m_owner.nimbus; }
  const CardOwner& owner() const { return m_owner; }
  const Value& post() const { return m_post; }
  const Value& logmap() const { return m_logmap; }
  HostLinearLayout& column() const { return *m_column; }
  void act(std::string_view action, const Value& info = {});
  void recordCard(std::string_view requireId, std::string_view action) const;
  void hideBottom();                     // for cards that nobody likes or comments on
  virtual std::string subtitle() const;  // below the author's name: when the post was written

  InfoView m_info;
  ContentView m_content;
  std::unique_ptr<FeedCellBottomView> m_bottom;

 private:
  struct Extras;
  CardAct acting() {
    return [this](std::string_view action, const Value& info) { act(action, info); };
  }
  void cardTapped();
  void fillExtras(const Value& item);
  void recordComments() const;

  Value m_post;
  Record m_logmap;
  std::string m_logid;
  std::unique_ptr<Extras> m_extras;
  std::unique_ptr<FeedCellBottomCommentView> m_comments;
  Lifetime m_current;  // as long as it shows this post
};

}  // namespace kx::nimbus
