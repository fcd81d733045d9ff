#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/page/Postponed.h"
#include "foundation/text/UnsentLines.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"

namespace kx {

struct ApiReply;

// The app's own room around a radio show, in the place of the phone app's: who speaks, who listens and what is written.
// Everything else that happens in a show has a page of the feature, which opens from here.
class RadioRoomPage final : public Page {
 public:
  // Nobody is in two shows: where the person is now.
  struct Radio {
    RadioRoomPage* room = nullptr;
  };
  RadioRoomPage(PageHost& page, const nimbus::NimbusSettings& settings, std::shared_ptr<Radio> radio);
  ~RadioRoomPage() override;

  // Whoever hosts a show comes back to it from the pages above. False when he doesn't host one.
  bool callHostBack();
  bool isHosting() const;

 private:
  // ---- Views
  void build();
  void buildFoot();
  void placeSpeakers();
  void makeRoom(bool isWriting);
  void show(const Value& live);
  void showMessages(const Value& messages);
  void showPeople(const Value& live);
  void showVote(const Value& vote);
  void closeVotes() const;
  bool isBusy() const;
  void showSpeakers(const Value& speakers);

  // ---- What the service says
  void giveWay();
  std::string roomId() const;
  void enter();
  void refresh();
  void take(const ApiReply& reply);
  void say(const std::string& text, std::function<void()> unheard = {});
  void offerUnsent();  // what nobody has heard, to go on with
  void leave();
  void end();

  // ---- Pages above the room
  void open(std::string_view file, const Value& params) const;
  void openMenu();
  void openCard(const Value& person) const;
  void openVote();

  nimbus::NimbusContext m_nimbus;
  const std::shared_ptr<Radio> m_radio;
  Value m_live;         // as it was last told
  int m_elsewhere = 0;  // so many answers in a row were about another show
  std::vector<Value> m_messages;
  UnsentLines m_unsent;
  int m_seenVote = 0;
  bool m_isLeaving = false;
  Postponed m_menu{m_nimbus.page()};  // of a show that is still on its way
  Ref<HostLabel> m_title, m_desc, m_heardBy, m_voteTitle, m_toVote, m_waiting;
  Ref<HostLinearLayout> m_speakers, m_listeners;
  Ref<HostView> m_vote, m_queue, m_foot;
  Ref<HostTableView> m_table;
  Ref<HostEditText> m_field;
  Lifetime m_life;
};

// The room is known by the actions that lead there: to a show that is on the air, and to one's own new one.
void addRadioRoom(Host& host, const nimbus::NimbusSettings& settings = {});

}  // namespace kx
