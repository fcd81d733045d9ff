/*
 * Lets the user pick people and a gift and sends it, paying with coins or out of the bag. Opening
 * collects the receivers, builds the board and asks for the list of gifts, whose answer goes to
 * m_shown and is drawn from there. A tap changes m_receivers, m_tab or m_gift, and the views are
 * then painted again from these, with the sum in the foot last. The list and the gifts go out
 * through one method, which counts the coins and decides what a failure tells the user. Answers
 * may come after the board has closed or the shelf is gone, so what they touch depends on that.
 */
#include "desktop/gifts/GiftShelf.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double PeopleHeight = 74, TabHeight = 30, GiftHeight = 104, FootHeight = 58, MoveTime = 0.25;
constexpr double AskAgainAfter = 5;
constexpr std::string_view SendPath = "v1/vgift/shelf/send";
constexpr int InRow = 4, Rows = 2, TooFewCoins = 508;
// The board is stacked by these sums: 74 + 30 puts the gifts at 104, two rows of 104 put the foot
// at 312, and 58 more make 370, to which boardHeight adds the home bar.
constexpr double GiftTop = PeopleHeight + TabHeight, FootTop = GiftTop + Rows * GiftHeight;
constexpr Color Pink{243, 28, 121}, Gold{224, 184, 77};

// The board is white above pages that ask for it, else as blue as the night.
struct Look {
  Color ground, text, quiet, chosen;
};
const Look& lookOf(bool white) {
  static constexpr Look Day{kx::white(), {50, 51, 51}, {155, 155, 155}, {255, 240, 246}};
  static constexpr Look Night{{24, 27, 64}, kx::white(), kx::white(0.55), kx::white(0.1)};
  return white ? Day : Night;
}

}  // namespace

GiftShelf::GiftShelf(Host& host, HostView& in, Made made)
    : m_host(host), m_in(in), m_made(std::move(made)), m_http(host.makeHttp()) {
  m_http->setBaseUrl(m_made.service);
  show = [this](const Target& target) { open(target); };
  hide = [this] { close(); };
  shown = [this] { return bool(m_view); };
  loading = [] { return false; };
  boardHeight = [this] { return FootTop + FootHeight + m_host.system.homeBarHeight; };
  // The number handed in is not used: the foot reads the user's balance in the host, the same one
  // that post counts on.
  setBalance = [this](std::int64_t) { showBalance(); };
  updateSeats = [this](const Value& seated) { keepOnly(seated); };
}

GiftShelf::~GiftShelf() = default;

// ---- Coming and going

void GiftShelf::open(const Target& target) {
  // The page's own function, if it has set one, goes before the seats that came with the target.
  const Value asked = seats ? seats() : target.seats;
  m_receivers.clear();
  for (const Value& user : asked.items()) {
    m_receivers.push_back({user["kanuid"].text(), user["name"].text(), user["avatar"].text()});
  }
  // Somebody without a seat comes first in the row and doesn't sit. With 3 and 4 seated and 7 as
  // the target the row is 7, 3, 4, and "everybody" still means 3 and 4.
  if (std::ranges::find(m_receivers, target.id, &Receiver::id) == m_receivers.end()) {
    m_receivers.insert(m_receivers.begin(), {target.id, target.name, target.avatar, false});
  }
  // The target is in the list by now, so the search finds him. Being meant keeps him chosen if he
  // leaves his seat, and m_isProposed lets the first tap on another face replace him.
  Receiver& proposed = *std::ranges::find(m_receivers, target.id, &Receiver::id);
  proposed.chosen = proposed.isMeant = m_isProposed = true;
  m_offersAll = target.mic && m_receivers.size() > 1;
  if (receivers) receivers();  // the page keeps an eye on them from now on

  // The places are made from m_receivers and the sign for everybody depends on m_offersAll, so
  // both must be settled before.
  build();
  m_in->window()->onAppear(m_open, [this] { showBalance(); });  // he may come back from where coins are sold
  m_host.loop.post(m_life, [this] { onWillShow.fire(); });
  // The board starts one whole height below its place and slides up into it.
  HostAnimation(m_host.animator, *m_board).y(boardHeight(), 0).seconds(MoveTime).curve(Curve::Decel).start();
  load();
}

void GiftShelf::load() {
  // Drops a repeat that is still waiting, so that asking again after a lost gift doesn't leave two
  // timers running.
  m_loading.restart();
  const Value more = listParams ? listParams() : Value();
  post("v1/vgift/shelf/list", Value::map({{"app_id", m_made.list}}), more, 0,
       [this](const Value& data) { fill(data["gift_list"]); });
}

void GiftShelf::close() {
  // Hiding a panel that is already closed does nothing, so that onWillHide is told once for each
  // closing.
  if (!m_view) return;
  m_open.restart();
  m_loading.restart();
  m_question.reset();
  // The view moves to an owner that the end of the animation holds. With m_view empty the panel
  // counts as closed at once, while the old board is still sliding away, and late answers leave it
  // alone.
  const auto view = std::make_shared<Owned<HostView>>(std::move(m_view));
  m_view = {};
  (*view)->touchable(false);
  HostAnimation(m_host.animator, *m_board)
      .y({}, boardHeight())
      .seconds(MoveTime)
      .curve(Curve::Accel)
      .onEnd(m_life, [view](bool) { view->reset(); })
      .start();
  m_host.loop.post(m_life, [this] { onWillHide.fire(); });
}

void GiftShelf::build() {
  m_view = m_in->add<HostView>().fill().onLeave([this] { close(); });
  m_board = m_view->add<HostView>().width(Dim::match()).height(boardHeight()).bottom(0).swallow();
  m_board->background(lookOf(m_made.white).ground).corner(16, Corners::Top);
  addReceivers(*m_board);
  addTabs(*m_board);
  addGifts(*m_board);
  addFoot(*m_board);
  // Comes last, since it paints the tabs, fills m_gifts and may turn to m_send, which the calls
  // above have made. Gifts from an earlier opening are still in m_shown and are seen until the new
  // list replaces them.
  openTab(ForCoins);
}

// ---- Whom it goes to

void GiftShelf::addReceivers(HostView& board) {
  HostScrollView& people = board.add<HostScrollView>().across().indicator(false);
  people.height(PeopleHeight).left(0).right(0).top(0);
  m_people = people.add<HostLinearLayout>().across().gap(4).padding({12, 0, 12, 0}).height(PeopleHeight);
  m_everybody = addPlace("全麦", "gift", 22, [this] { chooseAll(); });
  m_everybody.ring->background(lookOf(m_made.white).chosen);
  for (Receiver& each : m_receivers) {
    // The tap keeps a copy of the id and looks the receiver up again, for m_receivers is filled
    // anew at each opening.
    each.place = addPlace(each.name, each.avatar, 34, [this, id = each.id] { choose(id); });
    each.place.face->corner(17);
  }
  // Decides whether the sign for everybody is hidden, which the next line reads. When it is hidden
  // from the start it takes no room at all.
  showReceivers();
  m_everybody.view->gone(m_everybody.view->isHidden());  // if it goes later, its place stays empty
}

GiftShelf::Place GiftShelf::addPlace(std::string_view name, std::string_view picture, double size,
                                     std::function<void()> tapped) {
  HostView& view = m_people->add<HostView>().size(54, PeopleHeight).onTap(std::move(tapped));
  HostLabel& label = view.add<HostLabel>().text(name).font(10).align(Align::Center).maxWidth(52).centerX().top(54);
  HostView& ring = view.add<HostView>().size(40, 40).centerX().top(10).corner(20);
  HostView& face = ring.add<HostImageView>().image(picture).size(size, size).center();
  // The four views are kept so that a change of choice repaints them where they are and builds
  // nothing anew.
  return {view, ring, face, label};
}

// The places stay: who taps one again takes back what he has chosen there.
void GiftShelf::showReceivers() {
  const auto mark = [&](const Place& place, bool chosen) {
    place.name->color(chosen ? Pink : lookOf(m_made.white).quiet);
    place.ring->border(chosen ? 2 : 0, Pink);
  };
  // The sign needs at least two whom it would mean. With the user, 3 and 4 on the seats that is
  // two, and it shows; once 4 leaves it is one, and it hides.
  const auto all = std::ranges::count_if(m_receivers, [this](const Receiver& each) { return isMeantByAll(each); });
  m_everybody.view->hidden(!m_offersAll || all < 2);
  mark(m_everybody, hasAll());
  for (const Receiver& each : m_receivers) {
    mark(each.place, each.chosen);
    each.place.face->alpha(each.chosen ? 1 : 0.6);
  }
  showSum();
}

// Those on the microphone. The page may offer the user too; whoever means everybody doesn't mean himself.
bool GiftShelf::isMeantByAll(const Receiver& receiver) const { return receiver.sits && receiver.id != m_host.user.id; }

bool GiftShelf::hasAll() const {
  // Compares both ways: a chosen guest without a seat makes it false just as an unchosen person on
  // a seat does.
  return std::ranges::all_of(m_receivers, [this](const Receiver& each) { return each.chosen == isMeantByAll(each); });
}

// Again, and only the first of them stays.
void GiftShelf::chooseAll() {
  const bool onlyOne = hasAll();
  m_isProposed = false;
  bool hasOne = false;
  for (Receiver& each : m_receivers) {
    each.chosen = isMeantByAll(each) && !(onlyOne && hasOne);
    // Chosen as part of everybody, a person loses the gift on leaving. The one who stays alone
    // after the second tap is meant himself and keeps it.
    each.isMeant = onlyOne;
    hasOne |= each.chosen;
  }
  showReceivers();
}

// Several at once only where everybody may be chosen. At least one stays. Whoever chooses first means that one, and not
// also whom the page has proposed.
void GiftShelf::choose(const std::string& receiver) {
  // The exchange stands first so that the proposal is used up even where one person at a time may
  // be chosen. If 9 was proposed, a tap on 4 leaves 4, then a tap on 3 gives 3 and 4, and another
  // on 4 leaves 3.
  const bool isOne = std::exchange(m_isProposed, false) || !m_offersAll;
  // Counted before the loop, which changes the choices. If it is 1, a tap on the chosen one leaves
  // him chosen.
  const auto chosen = std::ranges::count(m_receivers, true, &Receiver::chosen);
  for (Receiver& each : m_receivers) {
    if (each.id == receiver) {
      each.chosen = !each.chosen || chosen == 1;
      each.isMeant = true;
    } else if (isOne) {
      each.chosen = false;
    }
  }
  showReceivers();
}

// Who has left the microphone stays if it is he who was meant, and not everybody there. Else his place stays empty: the
// faces beside it don't move under the finger.
void GiftShelf::keepOnly(const Value& seated) {
  if (!m_view) return;
  const auto users = seated.items();
  for (Receiver& each : m_receivers) {
    // Whoever has once left doesn't sit again until the panel is next opened, even if a later list
    // names him.
    each.sits &= std::ranges::any_of(users, [&](const Value& user) { return sameId(user["kanuid"], each.id); });
    // Needs the new value of sits, and the line after it needs the new choice. If 7 was tapped, 3
    // and 4 came with everybody and 3 alone still sits, then 7 and 3 remain and the place of 4 is
    // hidden.
    each.chosen &= each.sits || each.isMeant;
    each.place.view->hidden(!each.sits && !each.chosen);
  }
  showReceivers();
}

// ---- What there is

void GiftShelf::addTabs(HostView& board) {
  HostLinearLayout& row = board.add<HostLinearLayout>().across().height(TabHeight).left(8).top(PeopleHeight);
  for (const auto& [tab, title] : {std::pair{ForCoins, "礼物"}, {InBag, "背包"}, {Privileged, "特权"}}) {
    HostView& place = row.add<HostView>().size(52, TabHeight).onTap([this, tab = tab] { openTab(tab); });
    m_tabs[tab] = place.add<HostLabel>().text(title).center();
    if (tab == Privileged) m_privileged = place.gone();  // the last one, so that it moves no other when it comes
  }
}

// Whether the chosen gift exists in this tab is settled by showGifts, which takes the tab's first
// one if it doesn't.
void GiftShelf::openTab(Tab tab) {
  m_tab = tab;
  for (const Tab each : Tabs) {
    const bool isOpen = each == tab;
    m_tabs[each]->font(14, isOpen ? Weight::Medium : Weight::Regular).color(isOpen ? Pink : lookOf(m_made.white).quiet);
  }
  showGifts();
}

void GiftShelf::addGifts(HostView& board) {
  HostScrollView& gifts = board.add<HostScrollView>();
  gifts.height(Rows * GiftHeight).left(0).right(0).top(GiftTop);
  m_gifts = gifts.add<HostLinearLayout>().width(Dim::match()).padding({8, 0, 8, 0});
}

// Reached by answers that come while the panel is open, as post leaves the others out, so the
// views used here are there.
void GiftShelf::fill(const Value& tabs) {
  // Emptied first, since a tab that the answer no longer names would otherwise keep its old gifts.
  for (Record& gifts : m_shown) gifts = Value::list();
  for (const Value& tab : tabs.items()) {
    // Several lists may lead to the same tab, and their gifts are then put one after the other.
    Record& gifts = m_shown[tabOf(tab)];
    for (const Value& gift : tab["list"].items()) gifts.add(gift.copy());
  }
  m_privileged->gone(m_shown[Privileged].empty());
  showGifts();
}

GiftShelf::Tab GiftShelf::tabOf(const Value& list) {
  switch (list["tab_id"].whole()) {
    case -1: return InBag;
    case -2: return Privileged;
    // Also takes lists that have no tab_id.
    default: return ForCoins;
  }
}

void GiftShelf::showGifts(bool isChosenAnew) {
  const Record gifts = m_shown[m_tab];
  // Holds after a change of tab, a new list or a used-up gift. A choice that is still in the tab
  // survives the redrawing.
  if (std::ranges::none_of(gifts.items(), [this](const Value& gift) { return sameId(gift["id"], m_gift); })) {
    m_gift = gifts[0]["id"].text();  // none in an empty bag
    m_host.lastTap.renewed(*m_send);
  }
  m_gifts->removeAll();
  Ref<HostLinearLayout> row;
  int count = 0;
  for (const Value& gift : gifts.items()) {
    // Gifts 0, 4, 8 and so on begin a new row.
    if (count++ % InRow == 0) row = m_gifts->add<HostLinearLayout>().across().width(Dim::match()).height(GiftHeight);
    showGift(row->add<HostView>().weight(1).height(GiftHeight), gift, isChosenAnew);
  }
  // Empty cells fill the last row, because the cells share the width by weight: six gifts get two
  // of them, else the fifth and sixth would be twice as wide. Without any gift there is no row and
  // nothing to fill.
  for (; row && count % InRow; ++count) row->add<HostView>().weight(1).height(GiftHeight);
  // Until gifts for coins have come, an empty bag may merely not be known yet, so nothing is said
  // about it.
  const bool isKnown = !m_shown[ForCoins].empty();
  if (m_tab == InBag && gifts.empty() && isKnown) {
    HostView& empty = m_gifts->add<HostView>().width(Dim::match()).height(Rows * GiftHeight);
    empty.add<HostLabel>().text("背包里还没有礼物").font(13).color(lookOf(m_made.white).quiet).center();
  }
  showSum();
}

void GiftShelf::showGift(HostView& cell, const Value& gift, bool isChosenAnew) {
  const Look& look = lookOf(m_made.white);
  const std::string id = gift["id"].text();
  const bool chosen = id == m_gift;
  HostView& card = cell.add<HostView>().left(3).right(3).top(2).bottom(2).corner(10);
  if (chosen) card.background(look.chosen).border(1, Pink);
  HostImageView& picture = card.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit);
  picture.size(50, 50).centerX().top(8);
  card.add<HostLabel>().text(gift["name"].text()).font(12).color(look.text).centerX().top(61);
  HostLinearLayout& price = card.add<HostLinearLayout>().across().gap(2).centerX().top(79);
  // Gifts that carry a number are owned and show it, such as "x3", in place of the coin and the
  // price.
  const bool isOwned = gift.has("num");
  if (!isOwned) price.add<HostImageView>().image("coin").size(11, 11).gravity({Align::Unset, Align::Center});
  price.add<HostLabel>()
      .text(isOwned ? "x" + gift["num"].text() : gift["price"].text())
      .font(10)
      .color(look.quiet)
      .gravity({Align::Unset, Align::Center});
  // The tap redraws all cells, this one too, so it holds the id by value and no view.
  cell.onTap([this, id] {
    m_gift = id;
    showGifts(true);
  });
  if (chosen && isChosenAnew)
    HostAnimation(m_host.animator, picture).scale(0.8, 1).seconds(0.3).curve(Curve::Overshoot).start();
}

// Answers may overtake each other, but by giving there are only ever fewer.
void GiftShelf::given(const std::string& gift, std::int64_t left) {
  Record& owned = m_shown[InBag];
  for (int i = 0; i < owned.size(); ++i) {
    // If three are owned and the answers 1 and 2 arrive in this order, the first sets 1 and the
    // second is passed over, because 1 is not more than 2.
    if (!sameId(owned[i]["id"], gift) || owned[i]["num"].whole() <= left) continue;
    if (left)
      owned.part(i).set("num", left);
    else
      owned.removeAt(i);
    // Leaves the loop after one change, since a removal shifts the places. If the chosen gift was
    // used up, the redrawing picks the next choice.
    return showGifts();
  }
}

// ---- Sending

void GiftShelf::addFoot(HostView& board) {
  const Look& look = lookOf(m_made.white);
  HostView& foot = board.add<HostView>().height(FootHeight).left(0).right(0).top(FootTop);
  foot.add<HostImageView>().image("coin").size(18, 18).left(16).centerY();
  m_balance = foot.add<HostLabel>().font(15, Weight::Medium).color(look.text).left(39).centerY();
  foot.add<HostView>().width(110).left(0).top(0).bottom(0).onTap([this] { buyCoins(); });
  m_send = foot.add<HostView>().size(88, 36).right(16).centerY().corner(18);
  m_send->background(Gradient{{{255, 92, 157}, Pink}}).onTap([this] { send(); });
  m_send->add<HostLabel>().text("赠送").font(15, Weight::Medium).color(white()).center();
  m_host.lastTap.guard(*m_send, "give");  // a page that he has just opened may open the panel, too
  m_sum = foot.add<HostLabel>().font(12).color(look.quiet).right(114).centerY();
  showBalance();
}

std::int64_t GiftShelf::price() const {
  const auto gifts = m_shown[m_tab].items();
  const auto gift = std::ranges::find_if(gifts, [this](const Value& each) { return sameId(each["id"], m_gift); });
  // Gifts from the bag cost no coins. The check for a missing gift must stand before it is read
  // below.
  if (m_tab == InBag || gift == gifts.end()) return 0;
  return (*gift)["price"].whole() * std::ranges::count(m_receivers, true, &Receiver::chosen);
}

// A gift tells its own price; to several people it costs more.
void GiftShelf::showSum() {
  if (!m_sum) return;
  const auto people = std::ranges::count(m_receivers, true, &Receiver::chosen);
  // One person's sum would repeat the price on the card. For a gift of 20 and two people it is 40;
  // out of the bag it is 0 and the text stays empty.
  const std::int64_t sum = people > 1 ? price() : 0;
  m_sum->text(sum ? std::to_string(people) + "人共" + std::to_string(sum) + "缇缇币" : "");
}

void GiftShelf::showBalance() {
  if (m_view) m_balance->text(std::to_string(m_host.user.balance.left()));
}

void GiftShelf::send() {
  std::string receivers;
  for (const Receiver& each : m_receivers) {
    if (each.chosen) receivers += (receivers.empty() ? "" : ",") + each.id;
  }
  // Nothing is chosen while the list is missing or the bag is empty, and the tap then sends
  // nothing.
  if (m_gift.empty()) return;
  if (receivers.empty()) return m_view->window()->page().toast("请选择赠送对象");
  Run& run = *m_made.run;
  // The run hangs on both gift and receivers, so a change of either begins again at 1.
  const int times = run.taps.add(*m_send, m_gift + " to " + receivers);
  // The first of a run makes its id from the user and the time in milliseconds; the repeats send
  // the same id with a higher count.
  if (times == 1) run.id = m_host.user.id + "-" + std::to_string(std::int64_t(m_host.now() * 1000));
  Record fields = Value::map({{"app_id", m_made.list},
                              {"gift_id", m_gift},
                              {"remote_id", receivers},
                              {"num", 1},
                              {"repeat_id", run.id},
                              {"repeat_times", times}});
  if (m_tab == InBag) fields.set("is_package", 1);
  // The gift is kept by value, as another may be chosen before the answer comes. What is left
  // changes the bag.
  post(SendPath, fields, sendParams ? sendParams() : Value(), price(), [this, gift = m_gift](const Value& paid) {
    if (paid.has("left")) given(gift, paid["left"].whole());
  });
  // post has already set the price aside, so the foot shows the lower balance before any answer.
  showBalance();
}

void GiftShelf::offerCoins() {
  // Further refusals leave a question that is still on the screen as it is.
  if (m_question && m_question->isShown()) return;
  m_question = std::make_unique<HostAlert>(m_view->window()->page());
  m_question->title("缇缇币不足，是否充值？").button("取消").button("确认", m_life, [this] { buyCoins(); }).show();
}

void GiftShelf::buyCoins() const { m_host.navigator.open("[充值|goto_buy_kanu_gold_model|]"); }

// The user's coins are counted also when the shelf has closed meanwhile, and a refused gift is told wherever he is.
void GiftShelf::post(std::string_view path, Record fields, const Value& more, std::int64_t price,
                     std::function<void(const Value&)> done) {
  // The host is held apart from this, because the answer may find the shelf gone. The price is set
  // aside here, before the request leaves.
  const auto answered = [this, &host = m_host, shelf = LifeSign(m_life), isGift = path == SendPath,
                         coins = m_host.user.balance.spend(price), done = std::move(done)](const HttpReply& reply) {
    const Value data = reply.data["data"];
    const bool isLost = !reply.ok && !reply.data;  // it may have been paid
    // Stands before every return, so that coins are counted for a closed shelf too. The flag is
    // true for a clear refusal; a lost answer is not one, and its price stays spent until a
    // balance arrives.
    coins(data["balance"], !reply.ok && !isLost);
    // The sign of life is asked first: m_view belongs to the shelf and can't be read once that is
    // gone.
    const bool isOpen = shelf.on() && m_view;
    const bool isPoor = reply.error["errcode"].whole() == TooFewCoins;
    // Too few coins bring the question while the panel is open. Any other refused or lost gift is
    // told in words, open or not. A list that fails is told to an open panel if the server did
    // answer, and a lost one is quietly asked for again.
    if (!reply.ok && isOpen && isGift && isPoor) {
      offerCoins();
    } else if (!reply.ok && (isGift || (isOpen && !isLost))) {
      host.navigator.toast(reply.error["errmsg"].text("网络异常，重新赠送前请先查看余额"));
    }
    if (!isOpen) return;
    showBalance();
    // The list's answer carries a balance as well, which settles whether the lost gift was paid.
    if (isLost && isGift) load();
    // Waits on m_loading, which closing restarts, so that a closed panel stops asking.
    if (isLost && !isGift) m_host.loop.after(AskAgainAfter, m_loading, [this] { load(); });
    if (reply.ok && done) done(data);
  };
  // Bound to the host's life and not to the shelf's, else the answer to a gift would be dropped
  // with the shelf and its coins never settled.
  m_http->post(path, fields.merge(more), m_host.life(), answered);
}

}  // namespace kx
