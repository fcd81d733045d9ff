#pragma once
#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/HostGiftPanel.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"
#include "platform/views/TapCount.h"

namespace kx {

class Host;
class HostAlert;
class HostHttpClient;
class HostLabel;
class HostLinearLayout;

// The app's gift panel on this computer: the gifts of a list, those that only some may give and those in the user's
// bag, whom they can go to, and the coins that are left. The same gift to the same people, again within three seconds,
// goes on with its run.
class GiftShelf : public HostGiftPanel {
 public:
  struct Run {  // goes on when the panel is closed and opened again
    explicit Run(Loop& loop) : taps(loop) {}
    TapCount taps;
    std::string id;
  };
  struct Made {
    std::string service;  // the gift service's address
    std::int64_t list = 0;
    bool white = false;
    std::shared_ptr<Run> run;
  };
  GiftShelf(Host& host, HostView& in, Made made);
  ~GiftShelf();

 private:
  struct Place {
    Ref<HostView> view, ring, face;
    Ref<HostLabel> name;
  };
  struct Receiver {
    std::string id, name, avatar;
    bool sits = true, chosen = false;
    bool isMeant = false;  // himself, and not as one of all
    Place place = {};
  };
  enum Tab : int { ForCoins, InBag, Privileged };
  static constexpr Tab Tabs[] = {ForCoins, InBag, Privileged};

  void open(const Target& target);
  void close();
  void load();
  void build();
  void addReceivers(HostView& board);
  Place addPlace(std::string_view name, std::string_view picture, double size, std::function<void()> tapped);
  void showReceivers();
  void addTabs(HostView& board);
  void openTab(Tab tab);
  void addGifts(HostView& board);
  void fill(const Value& tabs);
  static Tab tabOf(const Value& list);
  void showGifts(bool isChosenAnew = false);
  void showGift(HostView& cell, const Value& gift, bool isChosenAnew);
  void given(const std::string& gift, std::int64_t left);
  void addFoot(HostView& board);
  void showBalance();
  std::int64_t price() const;  // for all who are chosen
  void showSum();

  bool isMeantByAll(const Receiver& receiver) const;
  bool hasAll() const;
  void chooseAll();
  void choose(const std::string& receiver);
  void keepOnly(const Value& seated);
  void send();
  void offerCoins();  // there are too few
  void buyCoins() const;
  void post(std::string_view path, Record fields, const Value& more, std::int64_t price,
            std::function<void(const Value& data)> done = {});

  Host& m_host;
  const Ref<HostView> m_in;
  const Made m_made;
  const std::unique_ptr<HostHttpClient> m_http;
  std::vector<Receiver> m_receivers;
  Place m_everybody;
  bool m_offersAll = false;
  Record m_shown[std::size(Tabs)] = {Value::list(), Value::list(), Value::list()};  // the gifts of each tab
  Tab m_tab = ForCoins;
  std::string m_gift;         // the chosen one
  bool m_isProposed = false;  // by the page, who gets it
  Owned<HostView> m_view;
  Ref<HostView> m_board, m_send;
  Ref<HostView> m_privileged;  // its tab is there only with such gifts
  Ref<HostLinearLayout> m_people, m_gifts;
  Ref<HostLabel> m_tabs[std::size(Tabs)], m_balance, m_sum;
  std::unique_ptr<HostAlert> m_question;
  Lifetime m_open, m_loading, m_life;
};

}  // namespace kx
