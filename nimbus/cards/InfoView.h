#pragma once
#include "nimbus/cards/CardOwner.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// Where a post stands, as far as its author's line shows it.
struct InfoRow {
  std::string_view source = "";  // the list, of SourceFrom
  Value logmap = {};
  int index = 0;  // in the hot list, from 1
};

// The author of a post: picture, name with its marks, time, and what can be done at the right end. Cards and pages
// restyle its parts after `setInfo`.
class InfoView {
 public:
  InfoView(HostView& parent, NimbusContext& nimbus, CardAct act);

  void setInfo(const Value& post, std::string_view timeText, const InfoRow& row = {});

  Ref<HostView> contentView;
  Ref<HostImageView> imgView, attitudeView;
  Ref<HostLabel> titleLabel, subtitleLabel, helpIcon, btnAnswer;

 protected:
  Ref<HostLinearLayout> m_pill;
  Ref<HostImageView> m_hot, m_rank;
  Ref<HostLabel> m_ai;

 private:
  void buildEnd();
  void showAuthor();
  void heard(const Value& news);
  void showThanks();
  void showTag();
  void showRank(int index);
  void showPill();
  void gotoHotDiscussion();

  NimbusContext& m_nimbus;
  const CardAct m_act;
  Value m_post, m_logmap;
  bool m_isTrends = false, m_isAlone = false;  // on a page of its own

  Ref<HostLabel> m_tag, m_thank, m_place;
  Lifetime m_shown;  // as long as it shows this post
};

// The same line without marks of hot posts and of AI companions.
class HotInfoView : public InfoView {
 public:
  HotInfoView(HostView& parent, NimbusContext& nimbus, CardAct act);
  void setInfo(const Value& post, std::string_view timeText, std::string_view source = "");
};

// What the service styles itself: words and small pictures in a row, each in its colour.
struct StyledGaps {
  double text = 0, picture = 0, lastPicture = picture;  // before each but the first
};
void showStyledRow(HostLinearLayout& row, const Value& content, const StyledGaps& gaps);

// A user's mark, such as "求助者" and "抱抱团", in its own colour.
void setLabelStyle(HostLabel& label, std::string_view text);

}  // namespace kx::nimbus
