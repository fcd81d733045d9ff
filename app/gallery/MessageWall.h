#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostActionSheet.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostDialog.h"

namespace kx {
class HostView;
class PageHost;
}  // namespace kx

namespace kx::gallery {

// What a page says above itself, and other pages that it opens.
class MessageWall {
 public:
  MessageWall(HostView& in, PageHost& page);

 private:
  void buildDialog();
  void load();

  PageHost& m_page;
  HostAlert m_alert;
  HostActionSheet m_sheet;
  HostDialog m_dialog;
  Lifetime m_life;
};

}  // namespace kx::gallery
