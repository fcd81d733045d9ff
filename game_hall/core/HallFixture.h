#pragma once
#include <gmock/gmock.h>

#include "game_hall/pages.h"
#include "local_service/attach.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::hall {

// A phone with the hall's pages and the game service. `answer` gives a test's own reply in place of the service's.
class HallFixture : public testing::Test {
 protected:
  // No room is recommended, as its card would cover the page.
  HallFixture() {
    addGameHallPages(phone.host);
    answer("v2/wolf/center/extraInfo", "{}");
  }

  PageHost& open(std::string_view entry = "davo_rure_main", Record params = Value::map()) {
    PageHost& page = phone.open("DavoRureHall.vela", params.set("entry", entry));
    phone.advance(0.1);
    return page;
  }
  void answer(std::string_view path, std::string_view data) {
    phone.http.on(path, Value::map({{"ec", 0}, {"data", parseJson(data)}}));
  }
  Value lastClick() const { return phone.lastCall("statistics.click"); }

  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

}  // namespace kx::hall
