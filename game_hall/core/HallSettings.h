#pragma once
#include <string>

namespace kx::hall {

// What an operator of the game sets: addresses of services and of pages outside the app.
struct HallSettings {
  std::string game = "https://wolf.starnight.example/";
  std::string unions = "https://union.starnight.example/";
  std::string app = "https://app.starnight.example/";  // of the app around the game

  // Where page scripts lie, and where those of test pages do; then the scripts of other packages that the hall knows.
  std::string scripts = "https://scripts.starnight.example/", testScripts = "https://test-scripts.starnight.example/";
  std::string roomScript =
      "KXWolfMain.vela?_ibid=1000537&_abid=1000538&_iproj=starnight_room&_aproj=starnight_room&_iver=1.x&_aver=1.x"
      "&allowSlideBack=0";
  std::string ruleScript = "rules/KXWolfMain.vela?_bid=1001852&showLoading=0&gotoType=1";

  // Where users prove their identity.
  std::string identityPage = "https://m.starnight.example/s/certificate/zhima_certificate.html?_bid=1104&source=game";

  // Where users bind their phone's number.
  std::string phonePage = "https://m.starnight.example/s/phone.html?_bid=1001283&_ui=256&_ui_aspect_ratio=0.5";

  // Films and other large files of the game.
  std::string resources = "https://resources.starnight.example/";

  // The page with a host's income from gifts, and the page that signs him in there.
  std::string incomePage =
                  "https://m.starnight.example/s/gift/my_gift_list.html?_bid=1157&cate=wolf&tab=1&_ui=256&_wk=1",
              authorizePage = "https://account.starnight.example/authorize";

  // Page parameters may put a page into the test environment, with its debug panel.
  bool allowsTestPages = true;
};

}  // namespace kx::hall
