#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// A card in the middle of its page, on a dim ground. It zooms in, and out again when it is dismissed. The view tree
// owns it.
class ZoomCard : public Chained<ZoomCard, HostView> {
 public:
  struct Look {
    Dim width = Dim::wrap(), height = Dim::wrap();
    bool inColumn = false;  // 30 points from both edges of the page's column; `width` has no effect
    double shape = 0;       // with `inColumn`: the height, as a part of the width
    double from = 0.4;      // the size at which it comes and goes
    double dim = 0.3;
    bool closesOutside = true;  // by the back key too
  };
  ZoomCard(PageHost& page, const Look& look);

  HostLinearLayout& card() const { return *m_card; }  // a column whose children stand in the middle
  void dismiss();                                     // does nothing while it closes

 private:
  void fitColumn();
  void zoom(bool in);

  PageHost& m_page;
  const Look m_look;
  bool m_isLeaving = false;
  Ref<HostLinearLayout> m_card;
  Lifetime m_life;
};

ZoomCard& openZoomCard(PageHost& page, const ZoomCard::Look& look);

}  // namespace kx::nimbus
