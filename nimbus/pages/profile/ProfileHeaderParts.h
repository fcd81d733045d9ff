#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

// What the heads of pages about somebody are made of.
namespace kx::nimbus {

// How somebody is spoken of; his own page says `self`.
std::string_view genderWord(const Value& profile, std::string_view self);

// A tag that people have given somebody, with how often they did: "温柔  x3".
std::string tagText(const Value& tag);

// How much somebody glows: 2 as soon as one of his waves has been lit, 3 from a threshold that the service sets.
int glowLevel(const Value& profile);
std::string glowText(const Value& lightCount);

// The light around somebody, over the top of his page.
class GlowStar {
 public:
  GlowStar(HostView& parent, PageHost& page);
  void fillData(const Value& profile);
  void scrolled(double by) { m_layer->shift({0, -by}); }  // with the head

 private:
  Ref<HostView> m_layer;
  Ref<HostSvgaPlayer> m_star, m_halo;
};

// Explains the glow value, below the icon that asks for it. It goes by itself.
class GlowTip {
 public:
  GlowTip(PageHost& page, HostView& parent) : m_page(page), m_parent(parent) {}
  void show(const HostView& icon);  // nothing while it stands
  void dismiss();

 private:
  PageHost& m_page;
  HostView& m_parent;
  Owned<HostView> m_bubble;
  bool m_isLeaving = false;
  Lifetime m_shown;
};

// A number over what it counts.
class ProfileTile {
 public:
  explicit ProfileTile(HostView& row);
  void show(std::string_view number, std::string_view caption);

 private:
  Ref<HostLabel> m_number, m_caption;
};

// Asks the user what he would like to tell.
HostView& addPublishPrompt(HostView& parent, std::function<void()> publish);

}  // namespace kx::nimbus
