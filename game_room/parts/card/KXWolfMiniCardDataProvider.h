#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx::room {

inline constexpr ToastLook CardToast{.seconds = 2};

// What the user's card asks. The caller says what came of it.
inline constexpr Operation loadUserProfileAPI{"/v2/wolf/user/profile", "remoteid roomid type nowposition", Toast::None,
                                              StaysTrue},
    addFollowAPI{"/v2/wolf/user/follow", "remoteid", Toast::None, Once},
    // "type" 1 makes a manager, 2 takes the role away
    setManagerAPI{"/v2/wolf/room/manager", "roomid remoteid type", Toast::None, Once},
    addBlackAPI{"/v2/wolf/room/block", "roomid remoteid type", Toast::None, Once},
    kicKRoomAPI{"/v2/wolf/room/kick", "roomid remoteid", Toast::None, Once},
    cardClickAPI{"/v2/wolf/data/appLog", "buttonid"};

// The user card's own way to the game's servers: cards also open where there is no room.
//
//   provider.call(kicKRoomAPI, {{"roomid", room}, {"remoteid", user}}, m_life, [](const ApiReply& reply) { ... });
class KXWolfMiniCardDataProvider final : public ServiceClient {
 public:
  struct Build {  // of the package, sent with every request
    std::int64_t version = 0;
    int model = 0;
  };
  KXWolfMiniCardDataProvider(PageHost& page, std::unique_ptr<HostHttpClient> http, Build build);

  // These show a refusal themselves. An invitation that was sent gives the server's words about it.
  void inviteMicAPI(const Value& roomid, int flag, const Value& remoteid, const Value& inviteFrom,
                    const LifeSign& owner, std::function<void(const std::string& words)> invited) const;
  // Master and apprentice: "type", "flag", "remoteid" change what two users are to each other; "type", "sect_id",
  // "remoteid", "roomid" greet somebody of the same sect. Nothing: it was refused.
  using Sect = std::function<void(const Value& data)>;
  void sectRelationApply(const Value& fields, const LifeSign& owner, Sect done) const;
  void sameSectInteraction(const Value& fields, const LifeSign& owner, Sect done) const;

 private:
  Record baseParams() const override;
  Value known(std::string_view) const override { return {}; }
  void askSect(const Operation& operation, const Value& fields, const LifeSign& owner, Sect done) const;

  PageHost& m_page;
  const Build m_build;
};

// The server has done what it was asked; else what it says of that, if anything.
bool isDone(const ApiReply& reply);
std::string refusalOf(const ApiReply& reply);
// For a wish that was made on a card, kept by the phone's life: the page says what the server answers, and the phone
// does when that has gone. Silent without an answer, and about a success without `done`.
ServiceClient::Done sayAnswer(PageHost& page, std::string_view done = "");

}  // namespace kx::room
