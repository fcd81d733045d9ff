/*
 * Declares the list that shows a post and its comments in one table and serves that table as its
 * adapter. The post is handed over with fillData(), and update() is called after the comments have
 * changed. The comments are held by reference and must outlive the list.
 */
#pragma once
#include "nimbus/cards/CardOwner.h"
#include "nimbus/pages/detail/CommentRows.h"
#include "nimbus/pages/detail/PostComments.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {

// A post with all that was written about it, in one list.
class DetailList : private HostListAdapter {
 public:
  struct Actions {
    std::function<void(std::string_view action, const Value& info)> post;
    std::function<void(CommentAction action, const Value& comment, const Value& thread)> comment;
    std::function<void()> refresh;
  };
  DetailList(HostView& parent, NimbusContext& nimbus, PostComments& comments, bool isAnswerPage, Actions actions);

  void fillData(const Value& post);
  void update(PostComments::Change change);
  // Leads the reader to the comment for which he came.
  void highlightFirst(bool glows);
  HostTableView& tableView() const { return *m_table; }

 private:
  // The order is that on the screen, and the code also compares by it. Sections is the number of
  // those before it; NoResult stands behind it, as it is only the id of a cell.
  enum Section : std::uint8_t { Question, Post, Count, Comments, Fold, Folded, End, Sections, NoResult };

  void refill();
  void keepPlace();
  int sections() override { return Sections; }
  int rows(int section) override;
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;

  NimbusContext& m_nimbus;
  PostComments& m_comments;
  // The order of these members matters: m_owner is made from m_actions, and m_table from m_cards.
  const Actions m_actions;
  const CardOwner m_cards;
  const CommentOwner m_owner;
  Value m_post;
  Owned<HostTableView> m_table;
  // Declared last, so it is destroyed first, before the members that its callbacks use.
  Lifetime m_life;
};

}  // namespace kx::nimbus
