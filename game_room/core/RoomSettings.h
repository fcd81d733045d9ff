#pragma once
#include <map>
#include <string>
#include <vector>

namespace kx::room {

// What an operator of the game sets: addresses, ids of outside services and keys. None of them is built in elsewhere.
struct RoomSettings {
  // Base addresses of the services that the room itself calls.
  std::string game = "https://wolf.starnight.example/";
  std::string gift = "https://gift.starnight.example/";
  std::string unions = "https://union.starnight.example/";
  std::string monitor = "https://monitor.starnight.example/";

  // Base addresses with their twins for test pages.
  struct Service {
    std::string address;
    std::string testAddress;
  };
  Service games{"https://games.starnight.example/", "https://test-games.starnight.example/"};  // of other makers
  Service app{"https://app.starnight.example/", "https://test-app.starnight.example/"};  // of the app around the game
  Service scripts{"https://scripts.starnight.example/", "https://test-scripts.starnight.example/"};
  Service resources{"https://resources.starnight.example/", "https://test-resources.starnight.example/"};

  // The web page of the super pet.
  Service superPet{"https://pages.starnight.example/super_pet", "https://test-pages.starnight.example/super_pet"};

  // The folder of the web pages about contests between two users.
  Service userPk{"https://pages.starnight.example/user_pk/", "https://test-pages.starnight.example/user_pk/"};

  // Where users prove their identity.
  std::string identityPage = "https://m.starnight.example/s/certificate/zhima_certificate.html?_bid=1104&source=game";

  // Where users give their telephone number, before they may open a room.
  std::string phonePage = "https://m.starnight.example/s/phone.html?_bid=1001283&_ui=256&_ui_aspect_ratio=0.5";

  // Where users ask for help, and where they report what happens in a room.
  std::string servicePage = "https://m.starnight.example/s/service.html";
  std::string reportPage = "https://m.starnight.example/s/report.html";

  // Users who see the wolf baby in every room.
  std::vector<std::string> wolfBabyUsers;

  // Application ids of the voice and video makers, by the media server's type.
  std::map<int, std::string> mediaAppIds{{1, "media-app-1"}, {3, "media-app-3"}, {5, "media-app-5"}};

  // Hides the ids of users from the makers of hosted games. The games' service knows it too.
  int gameUserMask = 98'765;

  // The message socket's signature, where the app gives no salt of its own.
  std::string signatureSalt = "starnight";
  std::string signatureSeparator = "_&&_";

  // Page parameters may put a page into the test environment, with its debug panel.
  bool allowsTestPages = true;
};

}  // namespace kx::room
