#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/widgets/SwitchButton.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/chats/HeaderView.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// What can be done about a private chat. The chat itself belongs to the app, which pins and clears it.
class NimbusIMSettingPage final : public Page {
 public:
  NimbusIMSettingPage(PageHost& page, const NimbusSettings& settings);

 private:
  void listen();
  void load();
  void showError();

  // ---- Rows
  void showRows();
  HostView& addRow(std::string_view title, std::function<void()> tapped = {});
  void addPinRow();

  // ---- What they do
  void openRemarks() const;
  void remarked(const Value& news);
  void askIfPinned(std::function<void(bool isPinned)> then);
  void togglePin();
  void askToClear();
  void clear();
  void report() const;

  NimbusContext m_nimbus;
  const std::string m_userId;
  Record m_profile;
  bool m_isPinning = false;
  Ref<HostLinearLayout> m_rows;
  Ref<HeaderView> m_header;
  Ref<SwitchButton> m_pin;
  Lifetime m_clearing, m_life;
};

}  // namespace kx::nimbus
