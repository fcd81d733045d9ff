#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "platform/services/HostHttpClient.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// The user card's own way to the game's servers: cards also open where there is no room.
//
//   provider.wolfPost(kicKRoomAPI, {{"roomid", room}, {"remoteid", user}}, m_life, [](const HttpReply& reply) { ... });
inline constexpr std::string_view loadUserProfileAPI = "/v2/wolf/user/profile",  // remoteid roomid type nowposition
    addFollowAPI = "/v2/wolf/user/follow",                                       // remoteid
    setManagerAPI = "/v2/wolf/room/manager",       // roomid remoteid type: "1" makes a manager, "2" takes the role away
    addBlackAPI = "/v2/wolf/room/block",           // roomid remoteid type
    kicKRoomAPI = "/v2/wolf/room/kick",            // roomid remoteid
    charmGuardsAPI = "/v2/wolf/rank/charmGuards";  // index remoteid count

class KXWolfMiniCardDataProvider {
 public:
  using Done = std::function<void(const HttpReply& reply)>;
  struct Build {  // of the package, sent with every request
    std::int64_t version = 0;
    int model = 0;
  };
  KXWolfMiniCardDataProvider(PageHost& page, std::unique_ptr<HostHttpClient> http, Build build);

  void wolfPost(std::string_view path, const Value& fields, const LifeSign& owner, Done done) const;
  void wolfPost(std::string_view path, std::initializer_list<std::pair<std::string_view, Value>> fields,
                const LifeSign& owner, Done done) const {
    wolfPost(path, Value::map(fields), owner, std::move(done));
  }

  // These show a refusal themselves. An invitation that was sent gives the server's words about it.
  void inviteMicAPI(const Value& roomid, int flag, const Value& remoteid, const Value& inviteFrom,
                    const LifeSign& owner, std::function<void(const std::string& words)> invited) const;
  // Master and apprentice: "type", "flag", "remoteid" change what two users are to each other; "type", "sect_id",
  // "remoteid", "roomid" greet somebody of the same sect. Nothing: it was refused.
  using Sect = std::function<void(const Value& data)>;
  void sectRelationApply(const Value& fields, const LifeSign& owner, Sect done) const;
  void sameSectInteraction(const Value& fields, const LifeSign& owner, Sect done) const;

 private:
  Record baseParams() const;
  void askSect(std::string_view path, const Value& fields, const LifeSign& owner, Sect done) const;

  PageHost& m_page;
  const std::unique_ptr<HostHttpClient> m_http;
  const Build m_build;
};

// The server has done what it was asked; else what it says of that, if anything.
bool isDone(const HttpReply& reply);
std::string refusalOf(const HttpReply& reply);

}  // namespace kx::room
