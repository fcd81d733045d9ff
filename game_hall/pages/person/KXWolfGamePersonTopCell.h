#pragma once
#include <vector>

#include "game_hall/core/widgets/KXWolfFullTagLayout.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

class HallContext;
struct RedDotNews;

// The user's card in the personal centre: picture, name, tags and four chips, all in the colours of his nobility.
class KXWolfGamePersonTopCell : public Chained<KXWolfGamePersonTopCell, HostView> {
 public:
  KXWolfGamePersonTopCell(HallContext& hall, const RedDotNews& news);

  void updateView(const Value& profile, const Value& chips);  // absent ones change nothing
  void showRedDots() const;
  void showSanAnimation();  // light sweeps over the card

 private:
  void fit();
  void showProfile(const Value& profile);
  void addChip(const Value& chip);

  HallContext& m_hall;
  const RedDotNews& m_news;
  int m_level = 0;  // of nobility, from 1
  double m_chipWidth = 0;
  Ref<HostView> m_panel, m_chips, m_frame;
  Ref<HostImageView> m_avatar, m_badge;
  Ref<HostLabel> m_name;
  Ref<KXWolfFullTagLayout> m_tags;
  struct Dot {
    Value chip;
    Ref<HostView> view;
  };
  std::vector<Dot> m_dots;
};

}  // namespace kx::hall
