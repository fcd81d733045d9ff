#include <malloc.h>

#include <QApplication>
#include <QDir>
#include <QFileInfo>
#include <QIcon>
#include <QStandardPaths>
#include <QThreadPool>
#include <QTimer>
#include <cstdio>
#include <exception>

#include "app/CommandLine.h"
#include "app/LocalService.h"
#include "app/gallery/pages.h"
#include "app/helpText.h"
#include "app/home/HomePage.h"
#include "app/home/addCoinShop.h"
#include "app/knownPages.h"
#include "app/live/LiveRoomPage.h"
#include "app/nimbus/ChatPage.h"
#include "app/nimbus/RadioRoomPage.h"
#include "app/nimbus/addEncounters.h"
#include "app/nimbus/addFeedHome.h"
#include "app/nimbus/addVotes.h"
#include "app/room/addClanChat.h"
#include "app/room/addLanternWish.h"
#include "app/room/visitRoom.h"
#include "app/tellOfElsewhere.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneGlass.h"
#include "desktop/PhoneVisit.h"
#include "desktop/PhoneWindow.h"
#include "desktop/QtPlayer.h"
#include "desktop/findFolder.h"
#include "desktop/games/offerGames.h"
#include "desktop/gifts/offerGifts.h"
#include "foundation/logs/watchErrors.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "live_feed/pages.h"
#include "nimbus/pages.h"
#include "platform/PageHost.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostPackageManager.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"

namespace {

using namespace kx;

// A phone with its service and all pages.
struct Phone : DesktopPhone {
  explicit Phone(const Settings& settings) : DesktopPhone(settings), service(*this, !settings.folder.empty()) {
    watchErrors(host);
    addGalleryPages(host, service.address());
    room::addGameRoomPages(host, roomSettings(service.address()));
    hall::addGameHallPages(host, {.game = service.address(),
                                  .unions = service.address(),
                                  .app = service.address(),
                                  .resources = service.address()});
    nimbus::addNimbusPages(host, {.service = service.address(), .gifts = service.address()});
    // There is no other composer here than the feature's own.
    host.config.integer = [](std::string_view key, std::string_view) {
      return key.ends_with("key_nimbus_publish_feed_vela") ? 1 : 0;
    };
    host.packages.version = [](std::string_view) { return "1.4.0"; };
    host.config.text = [](std::string_view, std::string_view key) {
      return key == "BUILD_USER" ? Value(BUILD_USER) : Value();
    };
    offerGifts(host, service.address());
    offerGames(host, service.address());
    addRadioRoom(host, {.service = service.address()});
    addPrivateChats(host, {.service = service.address()});
    addVotes(host, {.service = service.address()});
    addEncounters(host);
    addFeedHome(host);
    live::addLiveFeedPages(host, {.api = service.address()});
    addLiveRoom(host, service.address());
    addHomePage(host);
    const auto say = [this](const std::string& note) { screen.glass().say(note); };
    tellOfElsewhere(host, say);
    addCoinShop(host, service.address(), say);
    addClanChat(host);
    addLanternWish(host);
  }
  LocalService service;
};

void addMenu(PhoneWindow& window, Host& host) {
  std::vector<PhoneWindow::MenuEntry> menu;
  for (const HomeIcon& icon : homeIcons())
    menu.push_back({std::string(icon.title), [&host, &icon] { goToKnownPage(host, icon.page); }});
  window.offer(std::move(menu));
}

// Nobody guesses that Escape means "back". The first page says it; whoever begins with another one is told once, when
// that page's own tips have gone.
void giveHint(Phone& phone) {
  constexpr std::string_view Given = "window_hint_given";
  constexpr double AfterTips = 6;
  if (phone.host.preferences.get(Given)) return;
  phone.host.preferences.set(Given, "1");
  phone.host.loop.after(AfterTips, phone.host.life(), [&phone] {
    const PageHost* const page = phone.host.navigator.top();  // back on the first one he reads it there
    if (page && page->window().scriptUrl() != findPage("home")->script) phone.screen.glass().say(HomePage::Hint);
  });
}

int showWindow(const CommandLine::Page& page) {
  Phone phone({.folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation).toStdString()});
  PhoneWindow window(phone);
  window.setWindowTitle("星沙夜局");
  window.setWindowIcon(QIcon(findFolder("assets") + "/app_icon.svg"));
  addMenu(window, phone.host);
  window.show();
  phone.clock.act([&] {
    beginWith(phone.host, page.name, page.params);
    if (page.name != "home") giveHint(phone);
  });
  QTimer::singleShot(1000, &window, &QtPlayer::prepare);  // once the page is there
  return QApplication::exec();
}

// False, and a line about it, when something has gone wrong.
bool attempt(const std::string& what, const Task& act) {
  try {
    act();
    return true;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", what.c_str(), error.what());
    return false;
  }
}

// With a phone of its own. False when the visit ended early; a last picture then shows where.
bool visitPage(const CommandLine& line, const CommandLine::Page& page, const QString& folder, int& pictures) {
  Phone phone({.keyboard = true});
  if (line.screen) phone.screen.resize(*line.screen, phone.host.system.scale);
  phone.turnDark(line.dark);
  PhoneVisit visit(phone, folder, line.nameOf(page));
  const bool isWhole = attempt("The visit of " + page.name + " ended early", [&] {
    phone.clock.act([&] { openKnownPage(phone.host, page.name, page.params); });
    if (const auto look = findPage(page.name)->visit)
      look(visit);
    else
      visit.picture("first");
  });
  if (!isWhole) attempt("No picture shows where", [&] { visit.picture("where_it_ended"); });
  pictures += visit.pictures();
  return isWhole;
}

// What goes wrong on one page keeps nobody from the others.
int takePictures(const CommandLine& line, const QString& folder) {
  if (!QDir().mkpath(folder) || !QFileInfo(folder).isWritable())
    return std::fprintf(stderr, "No picture can be written to %s\n", qPrintable(folder)), 1;
  int pictures = 0;
  bool isWhole = true;
  for (const CommandLine::Page& page : line.pages) {
    const bool began = attempt("The visit of " + page.name + " can't begin",
                               [&] { isWhole = visitPage(line, page, folder, pictures) && isWhole; });
    isWhole = isWhole && began;
  }
  std::printf("%d pictures are in %s\n", pictures, qPrintable(QDir(folder).absolutePath()));
  return isWhole ? 0 : 1;
}

bool hasDisplay() {
  const QByteArray chosen = qgetenv("QT_QPA_PLATFORM");
  if (!chosen.isEmpty()) return chosen != "offscreen" && chosen != "minimal";
  return !qEnvironmentVariableIsEmpty("DISPLAY") || !qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY");
}

// Films and pictures come and go in large pieces, on many threads. What has gone is given back to the system at once,
// and the threads share their stores.
void keepMemorySmall() {
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  mallopt(M_TRIM_THRESHOLD, 128 << 10);
  mallopt(M_ARENA_MAX, 2);
}

// The painter cuts each shape of some size into slices and hands them to all threads. To wake these costs several times
// what they paint; with one of them a shape takes an eighth.
void paintOnOneThread() { QThreadPool::globalInstance()->setMaxThreadCount(1); }

}  // namespace

int main(int count, char** words) {
  keepMemorySmall();
  CommandLine line = CommandLine::read({words + 1, words + count});
  const bool all = !line.pictures.empty() && line.pages.size() == 1 && line.pages.front().name == "all";
  if (all) {
    line.pages.clear();
    for (const KnownPage& page : knownPages()) line.pages.push_back({std::string(page.name)});
  }
  for (const CommandLine::Page& page : line.pages) {
    if (line.fault.empty() && !findPage(page.name)) line.fault = page.name;
  }
  if (line.help) {
    const QCoreApplication application(count, words);
    return std::fputs(helpText().c_str(), stdout), 0;
  }
  if (!line.fault.empty()) {
    std::fprintf(stderr, "Not understood: %s\n./run --help names all pages.\n", line.fault.c_str());
    return 2;
  }
  if (line.pages.empty()) line.pages.push_back({"room"});

  const bool inWindow = line.pictures.empty() && hasDisplay();
  if (!inWindow) qputenv("QT_QPA_PLATFORM", "offscreen");
  QCoreApplication::setAttribute(Qt::AA_ForceRasterWidgets);  // else films take a way that guesses their colours
  QApplication application(count, words);
  application.setApplicationName("starnight");
  paintOnOneThread();
  if (inWindow) return showWindow(line.pages.front());
  if (line.pictures.empty())
    std::fputs("There is no display for a window. Taking pictures instead, which may take a minute.\n", stderr);
  return takePictures(line, line.pictures.empty() ? application.applicationDirPath() + "/pictures"
                                                  : QString::fromStdString(line.pictures));
}
