#include <QApplication>
#include <QDir>
#include <QStandardPaths>
#include <cstdio>
#include <exception>

#include "app/CommandLine.h"
#include "app/LocalService.h"
#include "app/gallery/pages.h"
#include "app/knownPages.h"
#include "app/nimbus/ChatPage.h"
#include "app/nimbus/RadioRoomPage.h"
#include "app/nimbus/openPage.h"
#include "app/room/visitRoom.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "desktop/PhoneWindow.h"
#include "desktop/games/offerGames.h"
#include "desktop/gifts/offerGifts.h"
#include "foundation/logs/watchErrors.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "live_feed/pages.h"
#include "nimbus/pages.h"
#include "platform/PageHost.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace {

using namespace kx;

const KnownPage* findPage(std::string_view name) {
  const auto found = std::ranges::find(knownPages(), name, &KnownPage::name);
  return found == knownPages().end() ? nullptr : &*found;
}

int explain(const std::string& fault) {
  std::string names;
  for (const KnownPage& page : knownPages()) names += ' ' + std::string(page.name);
  std::fprintf(stderr,
               "Not understood: %s\nstarnight [PAGE [key=value ...]]\nstarnight --pictures DIR [PAGE [key=value ...] "
               "...]\nPages:%s\n",
               fault.c_str(), names.c_str());
  return 2;
}

std::string halfPage(std::string_view script, const Value& params) {
  return toJson(
      Value::map({{"m", Value::map({{"a", "goto_Half_ScrollBase"}, {"t", script}, {"prm", toJson(params.copy())}})}}));
}

// A phone with its service and all pages.
struct Phone : DesktopPhone {
  explicit Phone(Settings settings) : DesktopPhone(std::move(settings)) {
    watchErrors(host);
    addGalleryPages(host);
    room::addGameRoomPages(host, roomSettings(service.address()));
    hall::addGameHallPages(host, {.game = service.address(), .unions = service.address(), .app = service.address()});
    nimbus::addNimbusPages(host, {.service = service.address()});
    // There is no other composer here than the feature's own.
    host.config.integer = [](std::string_view key, std::string_view) {
      return key.ends_with("key_nimbus_publish_feed_vela") ? 1 : 0;
    };
    offerGifts(host, service.address());
    offerGames(host, service.address());
    addRadioRoom(host, {.service = service.address()});
    addPrivateChats(host, {.service = service.address()});
    live::addLiveFeedPages(host, {.api = service.address()});
  }
  LocalService service{*this};

  void open(const CommandLine::Page& page) {
    const KnownPage& known = *findPage(page.name);
    Value params = parseJson(known.params).copy();
    params.merge(page.params);
    if (!known.entry.empty()) params.set("entry", known.entry);
    // Such as "experiment=whiteSimpleMode".
    if (params.has("experiment")) joinExperiment(host, params["experiment"].text());
    clock.act([&] {
      if (known.isHalf) return host.navigator.open(halfPage(known.script, params));
      host.openPage({std::string(known.script), params.copy().set("urlParams", params), ""});
    });
  }
};

int showWindow(const CommandLine::Page& page) {
  Phone phone({.folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation).toStdString()});
  PhoneWindow window(phone);
  window.setWindowTitle("星沙夜局");
  window.show();
  phone.open(page);
  return QApplication::exec();
}

// Each page is visited with a phone of its own.
int takePictures(const CommandLine& line, const QString& folder) {
  QDir().mkpath(folder);
  int pictures = 0;
  for (const CommandLine::Page& page : line.pages) {
    Phone phone({.keyboard = true});
    PhoneVisit visit(phone, folder, page.name);
    try {
      phone.open(page);
      if (const auto look = findPage(page.name)->visit)
        look(visit);
      else
        visit.picture("first");
    } catch (const std::exception& error) {
      std::fprintf(stderr, "The visit of %s ended early: %s\n", page.name.c_str(), error.what());
      return 1;
    }
    pictures += visit.pictures();
  }
  std::printf("%d pictures are in %s\n", pictures, qPrintable(QDir(folder).absolutePath()));
  return 0;
}

bool hasDisplay() {
  const QByteArray chosen = qgetenv("QT_QPA_PLATFORM");
  if (!chosen.isEmpty()) return chosen != "offscreen" && chosen != "minimal";
  return !qEnvironmentVariableIsEmpty("DISPLAY") || !qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY");
}

}  // namespace

int main(int count, char** words) {
  CommandLine line = CommandLine::read({words + 1, words + count});
  for (const CommandLine::Page& page : line.pages) {
    if (line.fault.empty() && !findPage(page.name)) line.fault = page.name;
  }
  if (!line.fault.empty()) return explain(line.fault);
  if (line.pages.empty()) line.pages.push_back({"room", Value::map({{"roomid", "1001"}})});

  const bool inWindow = line.pictures.empty() && hasDisplay();
  if (!inWindow) qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(count, words);
  application.setApplicationName("starnight");
  if (inWindow) return showWindow(line.pages.front());
  return takePictures(line, line.pictures.empty() ? application.applicationDirPath() + "/pictures"
                                                  : QString::fromStdString(line.pictures));
}
