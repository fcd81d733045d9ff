#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

class PageHost;

// A strip of news: each message rolls up into it, moves on sideways if it is too long, and the next follows.
class KXWolfMarqueeView : public Chained<KXWolfMarqueeView, HostView> {
 public:
  enum Scroll : bool { BothWays, OnlyVertical };  // the second centres its messages and cuts long ones
  KXWolfMarqueeView(PageHost& page, Size size, std::string_view defaultText = "", Scroll scroll = BothWays);

  void setShowMessages(std::vector<std::string> messages);  // the first of them counts as shown
  // Inserts after the shown message, or at `position`, counted from 1. A position outside the list means its start.
  void insertMessage(const std::vector<std::string>& messages, std::optional<int> position = {});

  void setNoticeIcon(std::string_view address);
  void showNoticeIcon(bool shown);
  void setDefaultText(std::string_view text);  // before the first message
  void setTextColor(Color color);

  void startAnimation();                           // nothing while it runs, or without messages
  void stopAnimation() { m_isAnimating = false; }  // after the step that is due

 private:
  double roomForText() const;
  double fitToText(HostLabel& label) const;
  const std::string& message() const { return m_messages[std::size_t(m_position - 1)]; }
  void show(HostLabel& label, std::string_view text) const;
  void rest();
  void passBy();
  void roll();
  void then(double seconds, void (KXWolfMarqueeView::*step)());

  PageHost& m_page;
  const Size m_size;
  const Scroll m_scroll;
  const double m_scale;
  Ref<HostImageView> m_icon;
  Ref<HostView> m_textArea;
  Ref<HostLabel> m_top, m_bottom;  // they take turns
  std::vector<std::string> m_messages;
  int m_position = 1;  // of the message on show
  bool m_isAnimating = false;
  Lifetime m_cycle;
};

}  // namespace kx
