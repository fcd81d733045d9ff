#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "live_feed/cells/FriendsAvatar.h"
#include "live_feed/cells/RowContent.h"
#include "live_feed/cells/buttons.h"
#include "live_feed/core/liveType.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {

HostImageView& addAvatar(HostView& parent);

// One streamer, or one recommended room, in a row of its own. The looks together make six kinds of rows.
class StreamerCell final : public RowContent {
 public:
  static constexpr double Height = 73, Avatar = 55;
  enum Look : std::uint8_t {
    Normal = 0,
    New = 1,          // the state on the picture, and a button to enter
    WithFriends = 2,  // their pictures in place of the streamer's
    Recommended = 4,  // and a button to follow
  };
  StreamerCell(HostView& cell, LiveContext& live, int look);

  void fillData(const Record& row) override;
  void appear() override;
  void disappear() override;

 private:
  bool is(Look look) const { return m_look & look; }
  void addTexts(HostView& row);
  void addRightPart(HostView& row, LiveContext& live);
  void showSubTitle(const Value& row);
  void showLabel(const Value& label);
  void showState(const Value& row);
  void showPredictions(const Value& predictions);

  const int m_look;
  Ref<HostImageView> m_avatar;
  std::optional<FriendsAvatar> m_friends;
  Ref<LiveBadge> m_badge;
  Ref<HostImageView> m_relation, m_subImage, m_subRightImage;
  Ref<HostLabel> m_title, m_subTitle, m_subRightTitle;
  Ref<HostLabel> m_liveStatusText, m_topLiveStatusText, m_enterText;
  std::optional<FollowButton> m_follow;
  Ref<HostLabel> m_predictions;
};

}  // namespace kx::live
