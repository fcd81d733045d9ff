#pragma once
#include <memory>
#include <string>

#include "nimbus/cards/AudioView.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/core/FeedConfig.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

// A wave that drifted here, on a sheet above the page, with a line to answer its author in private. The feed shows one
// a day by itself; the attraction page shows those that the user asked for. The view tree owns it.
class AttractionFeedDialog : public Chained<AttractionFeedDialog, HostView> {
 public:
  // `drift` is what the service gave: the post, "feed", and what belongs to it. `from` is the feed that shows it.
  AttractionFeedDialog(NimbusContext& nimbus, const Value& drift, PageFrom from);
  void show();

 private:
  void buildTitle();
  void buildPost();
  void buildInput();

  void followKeyboard();
  void rise(double seconds);
  void place(double bottom, double height, double inputMargin);

  void textChanged(const std::string& text);
  void send();
  void comment(const std::string& text);
  void preview();
  void report();
  void throwBack();
  void slideAway();
  void dismiss();
  void closeGravity() const;

  Value aboutPost() const;
  void recordGravity(std::string_view requireId, std::string_view action) const;
  bool isGravity() const { return m_from != PageFrom::Default; }

  NimbusContext& m_nimbus;
  const Value m_drift, m_feed;
  const PageFrom m_from;
  bool m_isClosing = false;
  bool m_hasCommented = false;  // in public, also when the private message is refused and sent once more
  double m_keyboard = 0;        // its height
  double m_bottom = 0, m_height = 0, m_inputMargin = 0;
  Ref<HostLinearLayout> m_sheet;
  Ref<HostScrollView> m_scroll;
  Ref<HostView> m_box;
  Ref<HostImageView> m_picture;
  Ref<HostEditText> m_input;
  Ref<HostLabel> m_send;
  std::unique_ptr<InfoView> m_author;
  std::unique_ptr<AudioView> m_voice;
  HostAnimation::Running m_ride;
  Lifetime m_life;
};

void openDriftDialog(NimbusContext& nimbus, const Value& drift, PageFrom from);

}  // namespace kx::nimbus
