#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "nimbus/pages/notices/NoticeOperationMenuView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::nimbus {

class NimbusContext;

// Who did what, when, and to which post or comment, with what can be done about it.
class NoticeDetailCell {
 public:
  struct Actions {
    std::function<void(const Value& notice, const Value& button)> operate;
    std::function<void(const Value& notice, std::string_view part)> tapped;  // "avatar" or "feed", for the statistics
    std::string_view source;                                                 // from where people's cards are opened
  };
  NoticeDetailCell(HostView& cell, NimbusContext& nimbus, const Actions& actions);

  void fillData(const Value& notice);
  void openFeed() const;       // something besides the portrait and the buttons was tapped
  void showThanksTipIfNeed();  // points at the button that thanks: once a day, and three times in all

 private:
  void buildPortrait(HostView& row);
  void buildWords(HostView& row);
  void buildPreview(HostView& row);
  void openProfile() const;
  bool isDeleted() const;
  Value getThankMenuItem() const;
  void showTip();
  void fadeTip();

  NimbusContext& m_nimbus;
  const Actions& m_actions;
  Value m_notice;
  Ref<HostView> m_view;
  Ref<HostImageView> m_avatar, m_emotion, m_picture, m_voice;
  Ref<HostLabel> m_name, m_label, m_content, m_time, m_words;
  Owned<HostView> m_tip;
  std::optional<NoticeOperationMenuView> m_menu;
  Lifetime m_tipLife;
};

}  // namespace kx::nimbus
