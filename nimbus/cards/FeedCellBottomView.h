#pragma once
#include "nimbus/cards/MeteorButton.h"

namespace kx::nimbus {

// The bar under a card. It never counts on its own: what the service has agreed to stands in the post, and the bar
// shows it, with a movement for what has just happened.
class FeedCellBottomView {
 public:
  FeedCellBottomView(HostView& parent, const CardOwner& owner, CardAct act);

  void setInfo(const Value& post, const Value& logmap);
  HostView& contentView() const { return *m_view; }

  // ---- For cards that are about a comment
  struct Likes {
    bool liked = false;
    int count = 0;
  };
  void aboutComment(std::function<void()> like);
  void showLikes(Likes likes);
  void changeLikes(Likes likes);  // with a movement
  void showComments(double count);

 private:
  HostLinearLayout& addButton(std::string_view icon, std::string_view action);
  HostLabel& addCount(HostView& button);
  void tapped(std::string_view action);
  void heard(const Value& news);
  void showCounts();
  void showShares();
  void showDislike();

  const CardOwner& m_owner;
  const CardAct m_act;
  Value m_post, m_logmap;
  bool m_likeBusy = false;
  std::function<void()> m_like;  // of the comment, if the card is about one

  Ref<HostView> m_view;
  Ref<HostLinearLayout> m_buttons, m_likeButton, m_dislikeButton, m_commentButton, m_shareButton;
  CounterLabel m_likes;
  Ref<HostLabel> m_dislikes, m_comments, m_shares;
  MeteorButton m_meteors;
  Lifetime m_shown;  // as long as it shows this post
  Lifetime m_life;
};

}  // namespace kx::nimbus
