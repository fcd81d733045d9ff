#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostLabel.h"

namespace kx {

// Tools of pages under development: a small version label in a corner and, when it is tapped, a panel that says what
// the page is connected to and clears what the phone has kept. `PageParams::showsDebugView` says which pages have them.
class DebugView {
 public:
  struct Options {
    std::string packageId;   // to ask for a newer version
    std::string version;     // as people read it
    std::string appService;  // the service that knows the newest version
    std::string branch;      // from which it was built
    std::string_view words[3] = {"version: ", " \n branch：", " \n user："};
    std::string_view offlineAndroid = "file://op/", offlineIos = "/Documents/KQIVela/Offline";  // kept scripts
    // The label is red and lies at the top; the panel begins with the marks, and knows neither coverage nor engines.
    bool older = false;

    // ---- What the page knows of itself; all may be missing.
    std::function<std::string()> roomId, uid, vendor;
    std::function<bool()> isNewMedia;
    std::function<void()> clearMarks;
    std::function<void(HostView& area)> more;  // the package's own part of the panel
  };
  DebugView(PageHost& page, Options options);

  void showEntrance();
  void showDebugView();

 private:
  std::string entranceText(bool hasNewVersion) const;
  void check();
  void checked(const std::string& version, const std::string& newest);
  void build(HostView& column);
  HostLabel& addRow(HostView& column, std::string_view text, std::function<void()> action);
  void addCoverage(HostView& column);
  void addMemory(HostView& column);
  void addMarks(HostView& column);
  void removeOfflineScripts();
  std::string deviceLines() const;

  PageHost& m_page;
  const Options m_options;
  Owned<HostLabel> m_entrance;
  HostDialog m_panel;
  Ref<HostLabel> m_version;  // in the panel, while it is open
  bool m_coverageOff = false;
  Lifetime m_life;
};

}  // namespace kx
