#pragma once
#include "nimbus/cards/MeteorButton.h"

namespace kx::nimbus {

// The bar under a card. It never counts on its own: what the service has agreed to comes back as `Noti::FeedStatus`,
// and the bar that showed the post last takes it in.
class FeedCellBottomView {
 public:
  static constexpr std::string_view BarKey = "v_target";  // in a post: the bar that shows it

  FeedCellBottomView(HostView& parent, const CardOwner& owner, CardAct act);

  void setInfo(const Value& post, const Value& logmap);
  HostView& contentView() const { return *m_view; }
  bool shows(const Value& post) const;  // nobody has shown it since

  // ---- For cards that are about a comment
  struct Likes {
    bool liked = false;
    int count = 0;  // -1: one more, or one less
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
  void showShares();
  void showDislike();

  const CardOwner& m_owner;
  const CardAct m_act;
  const std::shared_ptr<int> m_sign = std::make_shared<int>();  // what a post keeps of the bar that shows it
  Value m_post, m_logmap;
  bool m_likeBusy = false, m_isAboutComment = false;
  std::function<void()> m_like;

  Ref<HostView> m_view;
  Ref<HostLinearLayout> m_buttons, m_likeButton, m_dislikeButton, m_commentButton, m_shareButton;
  CounterLabel m_likes;
  Ref<HostLabel> m_dislikes, m_comments, m_shares;
  MeteorButton m_meteors;
  Lifetime m_life;
};

}  // namespace kx::nimbus
