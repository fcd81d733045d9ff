#pragma once
#include <memory>

#include "local_service/GameService.h"

namespace kx {
class Host;
class TestHost;
}  // namespace kx

namespace kx::service {

// The phone's voice channel hears those who speak in the person's room, and sees their cameras.
void attachVoices(GameService& service, Host& host);
// What the game tells the hall, and the service the feed's app, reaches the phone as its app hands it on. The service
// hears from the app which posts are shared.
void attachHall(GameService& service, Host& host);

// A game service for the phone of a test, whose user is the person. It answers all requests for which the test has no
// rules of its own, and all sockets:
//
//   TestHost phone;
//   const auto service = serve(phone);
//
// Other people only do what the test lets them do, unless the settings ask for the crowd.
std::shared_ptr<GameService> serve(TestHost& phone, ServiceSettings settings = {.crowd = false});

}  // namespace kx::service
