#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"

namespace kx {

class PageHost;

// A choice from the lower edge. A choice closes it first; "cancel", the back key and a tap beside it choose nothing.
class HostActionSheet {
 public:
  explicit HostActionSheet(PageHost& page);
  ~HostActionSheet();

  HostActionSheet& items(std::vector<std::string> items);
  HostActionSheet& cancel(std::string_view text);                                           // "取消" by default
  HostActionSheet& onChoose(const LifeSign& owner, std::function<void(int item)> handler);  // counts from 0

  void show();
  void dismiss();
  bool isShown() const;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
