/*
 * Ties a game service to a phone's host. Speakers and cameras of a room go to the phone's media
 * engines, news of the hall and the feed go to its event channel, and a test phone's requests and
 * packets go to the service. serve builds the service from the phone's own user and clock, calls
 * attachVoices and then routes HTTP and sockets; attachHall is separate and has to be called by
 * itself. Engines are held weakly, so listening doesn't keep them alive.
 */
#include "local_service/attach.h"

#include <map>
#include <utility>
#include <vector>

#include "local_service/room/Voices.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"

namespace kx::service {
namespace {

using Engines = std::vector<std::weak_ptr<HostMediaEngine>>;

// Keeps an eye on the engines that a phone makes from now on.
template <class Make>
void watch(Make& make, const std::shared_ptr<Engines>& engines) {
  // An empty factory stays empty: a wrapper around it would look callable and fail only when used.
  if (!make) return;
  // The old factory moves into the wrapper that takes its place. Callers get the same engine as
  // before, but engines made earlier are not in the list.
  make = [make = std::move(make), engines](auto&&... arguments) {
    auto engine = make(std::forward<decltype(arguments)>(arguments)...);
    // Clearing out here keeps the list from growing with engines that are long gone.
    std::erase_if(*engines, [](const auto& each) { return each.expired(); });
    engines->push_back(engine);
    return engine;
  };
}

Record personOf(const HostUserProfile& user) {
  return Value::map({{"kanuid", user.id},
                     {"uid", Value(user.id).whole(1)},
                     {"name", user.nickname},
                     {"avatar", user.avatar},
                     {"sex", user.gender},
                     {"balance", user.balance.left()}});
}

// What a task brings can be spent at once.
void tellMeteors(GameService& service, Host& host) {
  host.user.meteors = service.answer("v4/nimbus/star/task", Value::map())["data"]["totalStarCount"].whole();
  // The host's own number is set first, so that whoever is told here finds the same number there.
  if (const auto& tell = host.nimbus.setStars) tell(int(host.user.meteors.left()));
}

}  // namespace

void attachVoices(GameService& service, Host& host) {
  // Both factories and both subscriptions share this one list.
  const auto engines = std::make_shared<Engines>();
  watch(host.makeMediaEngine, engines);
  watch(host.makeLiveEngine, engines);
  service.onVoices(host.life(), [engines](const std::vector<Voice>& voices) {
    std::vector<HostMediaEngine::Speaking> speaking;
    for (const Voice& voice : voices) speaking.push_back({voice.uid, voice.volume});
    // Goes through a copy, because a listener that makes an engine changes the list while this
    // loop runs.
    for (const auto& each : Engines(*engines)) {
      if (const auto engine = each.lock()) engine->onVolumes.fire(speaking);
    }
  });
  service.onCamera(host.life(), [engines](std::int64_t uid, bool on) {
    for (const auto& each : Engines(*engines)) {
      const auto engine = each.lock();
      // A camera turned on fires the first video and then muted = false; one turned off fires only
      // muted = true.
      if (engine && on) engine->onFirstVideo.fire(uid);
      if (engine) engine->onRemoteMuted.fire(HostMediaEngine::Stream::Video, !on, uid);
    }
  });
}

void attachHall(GameService& service, Host& host) {
  service.onHallNews(host.life(), [&host](const Value& data) {
    host.events.post("kBusinessGameReceivedMessage",
                     eventMessage(Value::map({{"event", "wolf_hall"}, {"data", data}})));
  });
  service.onFeedNews(host.life(), [&service, &host](std::string_view event) {
    // The stars are brought up to date before the event is posted, so its listeners find the new
    // number.
    if (event == "event_task_finish") tellMeteors(service, host);
    host.events.post(event);
  });
  // The app shares posts itself, and lets the service count them.
  host.events.on("NIMBUS_BUSINESS_FEED_STATUS", host.life(), [&service](const Value& message) {
    const Value news = payloadOf(message);
    if (news["types"].text() == "share") service.answer("v4/nimbus/feed/share", news);
  });
}

std::shared_ptr<GameService> serve(TestHost& phone, ServiceSettings settings) {
  // Replaces the whole default person, so age, profile and badge are gone too. A person, clock or
  // time zone passed in by the test is overwritten as well.
  settings.person = personOf(phone.host.user);
  // Reads the phone's clock through a reference, so the phone has to outlive the service.
  settings.unixTime = [&host = phone.host] { return host.unixTime(); };
  settings.secondsEastOfUtc = phone.host.system.secondsEastOfUtc;
  const auto service = std::make_shared<GameService>(phone.host.loop, std::move(settings));
  attachVoices(*service, phone.host);
  phone.http.otherwise([service](const SimulatedHttp::Request& request) {
    return service->answer(request.path, HttpForm::read(request.body));
  });
  const auto open = std::make_shared<std::map<int, int>>();  // the service's sockets by the phone's
  phone.sockets.onPacket = [service, &phone, open](const SimulatedSockets::Packet& packet) {
    // A socket is opened at its first packet, not when it connects. Packets from 7, 7 and 9 open
    // two sockets of the service.
    const auto [socket, isNew] = open->try_emplace(packet.socket);
    if (isNew) {
      socket->second =
          service->open([&phone, number = packet.socket](const Value& reply) { phone.sockets.pushTo(number, reply); });
    }
    service->receive(socket->second, packet.type, packet.body);
  };
  phone.sockets.onClose = [service, open](int number) {
    // Taking the entry out lets a later packet with the same number open a new socket. A socket
    // that never sent a packet has no entry, and nothing is closed.
    if (const auto socket = open->extract(number)) service->close(socket.mapped());
  };
  return service;
}

}  // namespace kx::service
