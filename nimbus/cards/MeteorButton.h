#pragma once
#include <optional>

#include "foundation/widgets/HoldButton.h"
#include "nimbus/cards/CardOwner.h"
#include "nimbus/cards/MeteorShower.h"
#include "nimbus/core/widgets/CounterLabel.h"
#include "platform/views/HostImageView.h"

namespace kx::nimbus {

// Rewards the author of a post: a tap with one meteor, holding it with more and more. They are sent when the finger is
// lifted; until the service has agreed the card only shows what was meant.
class MeteorButton {
 public:
  static constexpr int MostAtOnce = 100;
  MeteorButton(HostView& bar, const CardOwner& owner, CardAct act);

  void setInfo(const Value& post);
  void heard(const Value& news);  // the service's word: "count" more
  void show();                    // what the post has now
  HostLinearLayout& contentView() const { return *m_view; }

 private:
  bool isMember() const;
  bool mayGive();
  void begun();
  void step();
  void released();
  void cancelled();
  void refuse(std::string_view why);
  void tellNoMeteors();
  void startShower();
  void endShower();
  void twinkle();
  Point landing() const;

  const CardOwner& m_owner;
  const CardAct m_act;
  Value m_post;
  int m_count = 0;              // in this press
  std::optional<int> m_remain;  // of the user's meteors, asked once in a press
  bool m_isOver = false;        // this press does nothing more
  bool m_toldNoMeteors = false;
  bool m_awaitsMany = false;  // the result of a long press is on its way
  bool m_justSent = false;
  bool m_isLit = false;   // the star shows that the post was rewarded
  bool m_hasLit = false;  // this press has lit it, and no reward has arrived since

  const Ref<HostView> m_bar;
  Ref<HostLinearLayout> m_view;
  Ref<HostImageView> m_star;
  CounterLabel m_total;
  MeteorShower m_shower;
  HoldButton m_hold;
  Lifetime m_sent;
};

}  // namespace kx::nimbus
