/*
 * A grid cell whose dots are looked up again from the stored functions whenever showRedDots is
 * called.
 */
#pragma once
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::hall {

class HallContext;
struct RedDotNews;

// Further functions of the personal centre, four in a row.
class KXWOlfPeresonMoreCell : public Chained<KXWOlfPeresonMoreCell, HostView> {
 public:
  KXWOlfPeresonMoreCell(HallContext& hall, const RedDotNews& news);
  void updateView(const Value& functions);
  void showRedDots() const;

 private:
  void addFunction(const Value& function);

  // The context and the news are only referred to, so both must outlive this cell.
  HallContext& m_hall;
  const RedDotNews& m_news;
  Ref<HostView> m_grid;
  struct Dot {
    Value function;
    Ref<HostView> view;
  };
  std::vector<Dot> m_dots;
};

}  // namespace kx::hall
