#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "nimbus/pages/profile/ProfileHeaderParts.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;
struct RoleChoices;

inline constexpr std::string_view ProfilePageName = "orbelle.profile";  // in records

// The head of somebody's page: who he is, how much he glows, and how long he has been here or how much he takes part.
// It shares the record of the page, and writes into it what changes here.
class ProfileNewHeaderView {
 public:
  struct Actions {
    std::function<void()> tags, rename;
  };
  // His photo lies on `ground`, which reaches up behind the page's bar.
  ProfileNewHeaderView(HostView& parent, HostView& ground, NimbusContext& nimbus, Actions actions);

  void fillData(Record profile);  // which it keeps up to date
  void updateAccompanyTime(std::int64_t seconds);
  void updateName();  // of the profile that it shows

 private:
  void addPerson(HostView& column);
  void addWords(HostView& column);
  void updateStar();
  void updateProfileBG();
  void updateProfileTag();
  void shimmer();
  void photoMade(const Value& news);
  void makeAvatar();
  void avatarTapped();
  bool isUser() const;  // of the phone
  bool showsCounts() const;

  NimbusContext& m_nimbus;
  const Actions m_actions;
  Record m_model = Value::map();
  std::string m_shownGlow;

  Ref<HostImageView> m_picture, m_avatar;
  Ref<HostView> m_mask, m_badge, m_explain;
  Ref<HostLabel> m_name, m_switch, m_glow, m_tagText, m_floated;
  Ref<HostImageView> m_edit;
  Ref<HostLinearLayout> m_view, m_tag;
  std::vector<ProfileTile> m_tiles;
  GlowTip m_tip;
  Lifetime m_blurred;  // a photo that waits for its blur
  const std::shared_ptr<RoleChoices> m_choices;
  Lifetime m_life;
};

}  // namespace kx::nimbus
