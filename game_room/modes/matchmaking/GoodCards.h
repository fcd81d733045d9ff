#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXModeCommonBaseHead;
class KXWolfRoomSSXLDialogRefuse;
class RoomContext;
struct KXWolfRoomModeSSXLDataPool;

// What sets the good-guy cards of the two shows apart.
struct GoodCardForm {
  int giftAppId;  // the list of the gift service that holds them
  std::string_view
      gift;  // the one that is sent, among the room's special gifts; the price stands in one for both shows
  bool asksInOneSentence;  // the question, with the gift's own picture; else a heading and a message
  bool logsFailures;       // the log counts them, and is silent without any; else it counts the cards that arrived

  // The flight to those who court. It ends before the picture goes, and the seats change in between.
  Size card;
  double dialogHeight, cardTop;  // from where the question showed a card; 0: from the one who chooses
  double scale, degrees, seconds, changeSeats, gone;
};

// Whoever chooses may refuse all who court him, with a card for each. When some cards are refused, he is asked again
// for the others alone.
class GoodCards {
 public:
  GoodCards(RoomContext& room, const KXWolfRoomModeSSXLDataPool& pool, const GoodCardForm& form, HostView& layer);
  ~GoodCards();

  void offer();
  void choiceChanged();  // the question was about those who sat there, and nobody had been chosen
  // The first head is that of the one who chooses. `landed` may end this object.
  void fly(const std::vector<KXModeCommonBaseHead*>& heads, std::function<void()> landed);

 private:
  // What the question was about. Special gifts may get other prices while it stands.
  struct Offer {
    std::string suitors;  // as the server lists them
    std::vector<UserId> receivers;
    Value price, card;
  };

  std::vector<UserId> lackingCards() const;
  void askForBalance();
  void pay(const Value& account);
  void send() const;

  RoomContext& m_room;
  const KXWolfRoomModeSSXLDataPool& m_pool;
  const GoodCardForm& m_form;
  const Ref<HostView> m_layer;
  Offer m_offer;
  const std::shared_ptr<std::set<UserId>> m_served = std::make_shared<std::set<UserId>>();  // or soon
  std::unique_ptr<KXWolfRoomSSXLDialogRefuse> m_question;
  Lifetime m_asking;  // an answer to a question that was called off pays for no later one
  Lifetime m_life;
};

}  // namespace kx::room
