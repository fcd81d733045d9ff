/*
 * Runs the radio shows: the one the person is in goes on by a timer, while the others stand still
 * and are caught up when he leaves or enters one. The shows share one town, through which they ask
 * for stories and for whether a guest is free to come. At most one show is the current one, and
 * entering or creating another leaves it first. A show hosted by the person lasts only until he
 * leaves it.
 */
#include "local_service/feed/Radio.h"

#include <algorithm>
#include <utility>

#include "platform/time/Loop.h"

namespace kx::service {
namespace {

constexpr double Pace = 3;  // seconds between two things that happen

}  // namespace

// The callbacks in m_town hold `this`, so a Radio must stay where it was made. The shows are added
// in the body, when the town they are given is complete.
Radio::Radio(Loop& loop, const Value& data, const std::string& me, RadioShow::People people,
             std::function<std::string()> nod, unsigned draw)
    : m_loop(loop),
      m_data(data),
      m_draw(draw),
      m_town{.people = std::move(people),
             .me = me,
             .nextStory = [this](std::string_view id) { return nextStory(std::string(id)); },
             .comes = [this](std::string_view id, const RadioShow& show) { return comes(id, show); },
             .nod = std::move(nod),
             .chatter = SmallTalk(data["chatter"], draw),
             .touched = SmallTalk(data["touched"], draw),
             .greetings = SmallTalk(data["own"]["greetings"], draw),
             .requests = SmallTalk(data["own"]["requests"], draw),
             .awaits = SmallTalk(data["own"]["awaits"], draw),
             .chance = std::minstd_rand(draw + 1)},
      m_caughtUpAt(loop.now()) {
  for (const Value& file : data["shows"].items()) add(file);
}
Radio::~Radio() = default;

double Radio::now() const { return m_loop.now(); }

// The shows are held by pointer, so the RadioShow* that is returned stays valid when the vector
// grows.
RadioShow* Radio::add(const Value& file) {
  return m_shows.emplace_back(std::make_unique<RadioShow>(file, m_town, m_loop.now())).get();
}

// In each show another one, as long as he has any.
Value Radio::nextStory(const std::string& user) {
  const Value stories = m_data["stories"][user];
  // With a draw of 7 and three stories he tells number 1, then 2, then 0, and after that begins
  // again.
  return stories.empty() ? Value() : stories[int(m_draw + unsigned(m_told[user]++)) % stories.size()];
}

// Whoever comes to the person's own show leaves another one for it, unless he is speaking there.
bool Radio::comes(std::string_view user, const RadioShow& to) {
  // This doesn't only ask: for the person's own show the guest is taken out of the other show by
  // leave(), and he is kept back only if that fails. For any other show it is enough that he is
  // somewhere else.
  return std::ranges::none_of(m_shows, [&](const auto& show) {
    return show.get() != &to && show->has(user) && (to.role() != RadioShow::Host || !show->leave(user));
  });
}

// Of a long time only so much that all that is kept of a talk is new.
void Radio::catchUp() {
  constexpr int Most = 800;
  // Only whole steps are counted, and the rest stays for the next time: after 10 seconds 3 steps
  // are made, m_caughtUpAt moves by 9 and 1 second remains.
  const int missed = int((m_loop.now() - m_caughtUpAt) / Pace);
  m_caughtUpAt += missed * Pace;
  for (const auto& show : m_shows) {
    // The current show is left out, as its timer has already moved it on.
    for (int i = 0; show.get() != m_show && i < std::min(missed, Most); ++i) show->goOnAlone();
  }
}

Value Radio::stations() const {
  Record list = Value::list();
  for (const auto& show : m_shows) list.add(show->station());
  return list.add(Value::map({{"type", 1}, {"title", m_data["invitation"]}, {"host", me()}}));
}

bool Radio::isOnAir(std::string_view user) const {
  return std::ranges::any_of(m_shows, [user](const auto& show) { return show->isHostedBy(user); });
}

RadioShow* Radio::show(std::string_view roomId) const {
  const auto found = std::ranges::find_if(m_shows, [roomId](const auto& show) { return show->id() == roomId; });
  if (found != m_shows.end()) return found->get();
  if (!roomId.empty()) return nullptr;
  // Without an id it is the current show, else the first one, or null when there are none. An
  // unknown id gives null above and no substitute.
  return m_show || m_shows.empty() ? m_show : m_shows.front().get();
}

RadioShow* Radio::create(std::string_view title, std::string_view desc) {
  leave();
  const Value companies = m_data["own"]["guests"];  // each evening others come
  // Chosen before m_hosted is raised, so the first show, fm_own1, gets the guests at index 0, and
  // the list starts over when it is used up.
  const Value guests = companies.empty() ? Value::list() : companies[m_hosted % companies.size()];
  const std::string id = "fm_own" + std::to_string(++m_hosted);
  add(Value::map({{"roomId", id},
                  {"title", title},
                  {"desc", desc},
                  {"host", m_town.me},
                  {"role", int(RadioShow::Host)},
                  {"guests", guests}}));
  return enter(id);
}

RadioShow* Radio::enter(std::string_view roomId) {
  // Whoever is already there neither joins again nor starts a second timer.
  if (m_show && m_show->id() == roomId) return m_show;
  leave();
  // Looked up only after leave(), which may remove a show and which clears m_show, so that an
  // empty id means the first show here. An unknown id still ends the earlier visit.
  m_show = show(roomId);
  if (!m_show) return nullptr;
  m_show->join(me());
  m_loop.after(Pace, m_visit, [this] { goOn(); });
  return m_show;
}

// Uses m_show unchecked, so the timer must not outlive the visit; hence m_visit is restarted
// wherever m_show is cleared.
void Radio::goOn() {
  m_show->goOn();
  m_loop.after(Pace, m_visit, [this] { goOn(); });
}

Value Radio::leave() {
  // Must run while m_show is still set, or the show he is leaving would live through the same time
  // twice.
  catchUp();
  if (!m_show) return {};
  const bool isHost = m_show->role() == RadioShow::Host;
  // Taken before he leaves and before end() destroys the show.
  const Value summary = isHost ? m_show->summary(m_loop.now()) : Value();
  m_show->leave(m_town.me);
  const RadioShow& left = *std::exchange(m_show, nullptr);
  m_visit.restart();
  if (isHost) end(left);
  return summary;
}

// `show` is destroyed here, so a caller must not use its reference afterwards.
void Radio::end(const RadioShow& show) {
  if (m_show == &show) {
    m_show = nullptr;
    m_visit.restart();
  }
  std::erase_if(m_shows, [&show](const auto& each) { return each.get() == &show; });
}

}  // namespace kx::service
