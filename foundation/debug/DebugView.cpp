/*
 * Draws a small version label on a page and, when it is tapped, a panel that shows device data and
 * clears what the phone has kept. Showing either one asks the service for the newest version; the
 * answer reaches checked, which marks the label and, while the panel is open, rewrites the panel's
 * version line. The panel is built anew at each opening, as its rows depend on the options and on
 * figures of the moment. The rows' actions hold this and are therefore bound to m_life.
 */
#include "foundation/debug/DebugView.h"

#include <malloc.h>

#include <cstdio>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/debug/versionCheck.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr Color Faded{130, 132, 140}, Red{230, 62, 62}, Yellow{255, 214, 84};
constexpr std::string_view Unknown = "未知";
constexpr std::string_view CoverageKey = "isForceCloseRunner";

// What this process holds: there is no smaller measure of one page.
std::string memoryText(std::string_view before) {
  // The fixed words take 24 bytes in UTF-8 and the closing null one, which leaves 39 for the
  // number; snprintf would cut a longer text instead of overrunning the buffer. 2048 bytes in use
  // read as 2.0 KB.
  char text[64];
  std::snprintf(text, sizeof text, "(当前 vela 占用:%.1f KB)", double(mallinfo2().uordblks) / 1024);
  return std::string(before) + text;
}

// A missing hook gives the word for unknown, but a hook that returns an empty text leaves the
// place after its label empty.
std::string askedOf(const std::function<std::string()>& hook) { return hook ? hook() : std::string(Unknown); }

}  // namespace

DebugView::DebugView(PageHost& page, Options options) : m_page(page), m_options(std::move(options)), m_panel(page) {
  // Once the panel is gone, m_version is empty, so an answer that comes late skips the panel's
  // line.
  m_panel.dim(0.2).onGone(m_life, [this] { m_version = {}; });
}

std::string DebugView::entranceText(bool hasNewVersion) const {
  const auto& [version, branch, user] = m_options.words;
  const auto known = [](const std::string& word) { return word.empty() ? "unknown" : word; };
  std::string text(version);
  text += known(m_options.version) + (hasNewVersion ? " *" : "");
  // The host may have no config reader; the builder is then empty and reads "unknown", as an empty
  // version or branch does.
  const auto& setting = m_page.host().config.text;
  const std::string builder = setting ? setting("default", "BUILD_USER").text() : "";
  return text.append(branch).append(known(m_options.branch)).append(user).append(known(builder));
}

void DebugView::showEntrance() {
  const HostSystem& system = m_page.host().system;
  HostLabel& label = m_page.window().add<HostLabel>().text(entranceText(false)).font(9).left(6).padding(Insets::all(4));
  if (m_options.older) {
    label.color(Red).lines(10).top(system.statusBarHeight);
  } else {
    label.color(Yellow).lines(3).background(black(0.4)).corner(4);
    label.bottom(system.isIos() ? m_page.window().homeBarHeight() / 2 : 0);
  }
  // Kept before check runs, because checked needs this label to add the star for a newer version.
  m_entrance = Owned<HostLabel>(label);
  label.onTap([this] { showDebugView(); });
  check();
}

// ---- Newer versions

void DebugView::check() {
  checkVelaUpdate(m_page, {m_options.appService, m_options.packageId, m_options.older}, m_life,
                  [this](const std::string& version, const std::string& newest) { checked(version, newest); });
}

void DebugView::checked(const std::string& version, const std::string& newest) {
  // An answer that lacks either number says nothing about being up to date, so both labels stay as
  // they are.
  if (version.empty() || newest.empty()) return;
  // Compares the two texts of the answer for equality, not for order: any difference counts as a
  // newer version.
  const bool isNewest = version == newest;
  if (!isNewest && m_entrance) m_entrance->text(entranceText(true));
  if (!m_version) return;
  m_version->color(isNewest ? Blue : Red)
      .text(isNewest ? "恭喜你，当前 vela 代码已经是最新版了~"
                     : "当前版本号是：" + version + "\n最新版本号是：" + newest);
}

// ---- The panel

void DebugView::showDebugView() {
  if (m_panel.isShown()) return;
  HostView& card = m_panel.content();
  // The dialog's content is used again at the next opening; without this the old rows would stay
  // under the new ones.
  card.removeAll();
  card.size(300, 360).background(white()).corner(15);
  HostScrollView& scroll = card.add<HostScrollView>().fill();
  build(scroll.add<HostLinearLayout>().width(Dim::match()).gap(9).padding(Insets::all(14)));
  m_panel.show();
  // Asked after build, which sets m_version, so that the answer finds a line to write its verdict
  // in.
  check();
}

void DebugView::build(HostView& column) {
  if (m_options.older) {
    addMarks(column);
  } else {
    addCoverage(column);
  }
  addRow(column, "点击删除本地 vela 离线包", [this] { removeOfflineScripts(); });
  addMemory(column);
  if (m_options.more) m_options.more(column.add<HostView>().width(Dim::match()));
  // Older panels have had their marks row at the top already; the others get it here, after the
  // package's own part.
  if (!m_options.older) addMarks(column);
  m_version = column.add<HostLabel>().text(m_options.version).font(12).color(Faded).lines(2).width(Dim::match());
  column.add<HostLabel>().text(deviceLines()).font(11).color(Faded).lines(0).lineSpacing(2).width(Dim::match());
}

HostLabel& DebugView::addRow(HostView& column, std::string_view text, std::function<void()> action) {
  HostLabel& row = column.add<HostLabel>().text(text).font(13).color(Ink).width(Dim::match());
  return row.onTap(m_life.guard(std::move(action)));
}

void DebugView::addCoverage(HostView& column) {
  // Says what a tap will do, not what holds now, and is worked out again after each change of
  // m_coverageOff.
  const auto text = [this] { return m_coverageOff ? "点击打开覆盖率" : "强制关闭Vela覆盖率"; };
  HostLabel& row = column.add<HostLabel>().text(text()).font(13).color(Ink).width(Dim::match());
  row.onTap(m_life.guard([this, &row, text] {
    m_coverageOff = !m_coverageOff;
    m_page.host().preferences.set(CoverageKey, m_coverageOff ? "1" : "0");
    row.text(text());
  }));
}

void DebugView::addMemory(HostView& column) {
  HostLabel& row = column.add<HostLabel>().text(memoryText("点击执行内存回收")).font(13).color(Ink).width(Dim::match());
  row.onTap(m_life.guard([this, &row] {
    malloc_trim(0);
    m_page.toast("内存回收完成，请查看页面显示是否有异常", 2);
    // Measures again, so the row shows the figure after the trim instead of the one from when the
    // panel was built.
    row.text(memoryText("内存回收完成"));
  }));
}

void DebugView::addMarks(HostView& column) {
  addRow(column, "点击清理本地标记", [this] {
    if (m_options.clearMarks) m_options.clearMarks();
    m_page.toast("本地标记清理成功~", 2);
  });
}

void DebugView::removeOfflineScripts() {
  HostFiles& files = m_page.host().files;
  // On iOS the folder lies below the root of the app's files; the Android one is a full address
  // and is used as it stands.
  const std::string folder = m_page.host().system.isIos() ? files.root() + std::string(m_options.offlineIos)
                                                          : std::string(m_options.offlineAndroid);
  // With nothing kept, a tap ends here without a message.
  if (!files.exists(folder)) return;
  files.remove(folder, m_life, [this](int code, const std::string&) {
    if (code == HostFiles::Success) return m_page.toast("删除成功，请重启缇缇后再试~", 3);
    m_page.toast("删除失败，errorCode：" + std::to_string(code), 5);
  });
}

std::string DebugView::deviceLines() const {
  const HostSystem& system = m_page.host().system;
  std::string lines = "kanid:" + m_page.host().user.id + "\nuid:" + askedOf(m_options.uid) +
                      "\nroomid:" + askedOf(m_options.roomId) + "\n运营商:" + askedOf(m_options.vendor) + '\n';
  if (!m_options.older) {
    // Without the hook the page counts as one with old media.
    lines += m_options.isNewMedia && m_options.isNewMedia() ? "媒体类型:新媒体\n" : "媒体类型:老媒体\n";
  }
  return lines + system.device + " OS: " + system.osVersion + "\nAPP: " + system.appVersionText + '(' +
         std::to_string(system.appVersion) + ") velaSDK: " + system.engineVersion;
}

}  // namespace kx
